// What the pictures of the game take of memory while a player goes round: on the GPU, and decoded beside it.
#include <gtest/gtest.h>

#include <set>

#include "aquarium/AquaShop.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3ShopTab.h"
#include "platform/Bench.h"
#include "screens/GameScreen.h"
#include "ui/WinButton.h"

namespace {

using Pictures = std::set<std::shared_ptr<const Bitmap>>;  // a texture shares its own with the file's

double Megabytes(const Pictures& pictures) {
    double bytes = 0;
    for (const auto& picture : pictures)
        if (picture) bytes += double(picture->Bytes().size());
    return bytes / 1e6;
}

double MegabytesInUse(const GeoS& geo) {
    double texels = 0;
    Pictures decoded;
    const auto add = [&](const std::shared_ptr<GBitmap>& image) {
        if (image) decoded.insert(image->GetBitmapData());
    };
    for (const auto& [name, texture] : geo.TexturesList) {
        if (texture->bValid) texels += texture->lWidth * texture->lHeight * (texture->bMips ? 4. / 3 : 1);
        decoded.insert(texture->bitmapData);
        add(texture->g_bitmap);
        add(texture->g_bitmap_alpha);
    }
    for (const auto& image : geo.KeptImages) add(image);
    return 4 * texels / 1e6 + Megabytes(decoded);
}

// Goals, board, result, and back to the tank
void PassLevel(GameScreen& game, int level) {
    game->SetLevel(level);
    game->OpenLevelTask(true);
    game.Run(0.5);
    game->OpenLevelTask(false);
    game.OpenLevel(level);
    game.Run(1);
    game->OpenLevelResult(true);
    game.Run(0.5);
    game.CloseLevel();
}

void VisitTanks(GameScreen& game) {
    const int home = game.geo.lCurrentAquariumID;
    for (const auto& tank : game->AquariumsList) {
        game->ShowEmptyAquarium(tank->id);
        game.Run(1);
    }
    game->ShowEmptyAquarium(home);
}

void LeafThroughShop(GameScreen& game) {
    game->OpenShop(true);
    for (int tab = 0; tab < int(game->winShop->TabsList.size()); ++tab) {
        game->winShop->SetActiveTab(tab);
        for (int page = 0; page < 10; ++page) {
            game.Run(0.5);
            game.Click(*game->winShop->winNextButton);
        }
    }
}

}  // namespace

// A further place of the game is a further call of `report`.
TEST(Bench, PictureMemory) {
    if (!IsMeasuring()) GTEST_SKIP();
    GameScreen game;
    const auto report = [&](const char* subject, const char* aim = "") {
        game.Run(2);
        Report(subject, MegabytesInUse(game.geo), "MB", aim);
    };
    report("pictures in use on the main screen");
    PassLevel(game, 1);
    report("after the first level: its effects stay");
    for (int level = 2; level <= 60; ++level) PassLevel(game, level);
    report("after 60 levels: so do the pieces of all that breaks", "below 5 more");
    VisitTanks(game);
    report("after all tanks", "the same");
    LeafThroughShop(game);
    report("with the shop open, after all its pages");
    game->OpenShop(false);
    report("after the shop", "the same");

    Pictures recent;
    for (const auto& image : game.geo.RecentImages) recent.insert(image->GetBitmapData());
    Report("let go, and still there for a while", Megabytes(recent), "MB", "below 17");
}
