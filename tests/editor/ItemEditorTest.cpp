// The editor of shop items, beside the dialog that sells them.
#include <gtest/gtest.h>

#include "aquarium/AquaShop.h"
#include "aquarium/WinM3ShopBuy.h"
#include "aquarium/WinM3ShopIcon.h"
#include "editor/WinM3EditorButton.h"
#include "editor/WinM3ItemEditor.h"
#include "screens/GameScreen.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

// Goes from a shop tile through the buying dialog into the item editor, types new values there and
// checks the item's record, the dialog and the tile one frame later. The editor depends on the
// dialog: it opens from the dialog's winDevOptions button and goes when its own close button is
// pressed or the dialog closes.
TEST(ItemEditor, ANewPriceShowsAtOnceInDialogAndTiles) {
    GameScreen game(1920, 1080, nullptr, kNetDevelopment);
    ASSERT_TRUE(game.IsReady());
    game.geo.bShowDevOptions = true;
    game->OpenShop(true);
    game.Run(0.5);
    const WinM3ShopIcon& tile = *game->winShop->GetTutorialShopItem();
    const ItemDesc& item = *tile.Desc;
    const std::string id = item.Text("id");
    game->OpenShopBuy(true, id);
    game.Run(0.5);
    game.Click(*game->winShopBuy->winDevOptions);
    ASSERT_TRUE(game->winItemEditor);

    const auto type = [&](const char* command, const char* text) {
        game.Click(*game->winItemEditor->GetButton(command));
        game.machine.stage.Type(text);
        game.machine.stage.events.push_back([](StageListener& stage) { stage.OnKey(StageKey::Enter); });
        game.Frame();
        // The number on the button, which can differ from what the record holds.
        return game->winItemEditor->GetButton(command)->lNumValue;
    };
    EXPECT_EQ(type("edit_price", "250"), 250);
    EXPECT_EQ(item.Text("price"), "250");
    EXPECT_EQ(item.Text("sp"), "60");
    EXPECT_EQ(game->winShopBuy->winPrice->sText, "250");
    EXPECT_TRUE(game->winShopBuy->winSP->sText.starts_with("+60 "));
    EXPECT_EQ(tile.winPrice->sText, "250");
    // The button keeps the typed 5, while the record's field becomes 1.
    EXPECT_EQ(type("edit_shop", "5"), 5);
    EXPECT_EQ(item.Text("shop"), "1");

    game.Click(*game->winItemEditor->GetButton("close_editor"));
    EXPECT_FALSE(game->winItemEditor);
    game.Click(*game->winShopBuy->winDevOptions);
    EXPECT_TRUE(game->winItemEditor);
    // The editor is open again here, so closing the dialog has to take it along.
    game->OpenShopBuy(false);
    EXPECT_FALSE(game->winItemEditor);
}
