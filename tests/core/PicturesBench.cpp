// What the pictures of the game take of memory while a player goes round: on the GPU, and decoded beside it.
#include <gtest/gtest.h>

#include <set>

#include "platform/Bench.h"
#include "screens/GameScreen.h"

namespace {

double PictureMegabytes(const GeoS& geo) {
    double bytes = 0;
    std::set<std::shared_ptr<const Bitmap>> decoded;  // a texture shares its picture with the file's
    for (const auto& [name, texture] : geo.TexturesList) {
        if (texture->bValid) bytes += 4. * texture->lWidth * texture->lHeight * (texture->bMips ? 4. / 3 : 1);
        decoded.insert(texture->bitmapData);
    }
    for (const auto& [name, entry] : geo.BitmapsList)
        if (const auto image = entry.lock()) decoded.insert(image->GetBitmapData());
    for (const auto& picture : decoded)
        if (picture) bytes += double(picture->Bytes().size());
    return bytes / 1e6;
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

}  // namespace

// A further place of the game is a further call of `report`.
TEST(Bench, PictureMemory) {
    if (!IsMeasuring() || !GameScreen::HasData()) GTEST_SKIP();
    GameScreen game;
    const auto report = [&](const char* subject, const char* aim = "") {
        game.Run(2);
        Report(subject, PictureMegabytes(game.geo), "MB", aim);
    };
    report("pictures in memory, on the main screen");
    PassLevel(game, 1);
    report("after the first level, with its effects");
    for (int level = 2; level <= 60; ++level) PassLevel(game, level);
    report("after 60 levels", "the same, with the pieces of what breaks");
}
