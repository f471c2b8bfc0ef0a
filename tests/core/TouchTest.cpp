// What presses, double taps, the wheel and a key do to the whole game, whatever window is there.
#include <gtest/gtest.h>

#include "aquarium/AquaShop.h"
#include "aquarium/WinM3Aquariums.h"
#include "aquarium/WinM3ShopIcon.h"
#include "core/Vuda.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Options.h"
#include "ui/WinButton.h"

namespace {

class Touch : public GameTest {
protected:
    void SetUp() override {
        game = std::make_unique<GameScreen>();
        ASSERT_TRUE(game->IsReady());
        game->EndTutorial();
        game->Run(1);
    }
    Vuda& Core() { return *game->entry.gamecore; }

    std::unique_ptr<GameScreen> game;
};

}  // namespace

// The buttons come back under the finger.
TEST_F(Touch, WakesAnIdleTankWithoutPressingItsButtons) {
    const WinG& shop = *Core().winShopButton;
    const double x = shop.screen_pos.x + shop.lWidth / 2., y = shop.screen_pos.y + shop.lHeight / 2.;
    game->Run(6);
    ASSERT_FALSE(shop.IsCursorOver(int(x), int(y))) << "it has slid away";
    game->entry.OnPointerDown(x, y);
    game->Run(0.5);
    ASSERT_TRUE(shop.IsCursorOver(int(x), int(y)));
    game->entry.OnPointerUp(x, y);
    game->Run(0.1);
    EXPECT_FALSE(Core().winShop);
}

TEST_F(Touch, TheSecondTapOfADoubleTapIsNotForWhatLayBehind) {
    Core().OpenAquariums(true);
    game->Run(1);
    const WinG& back = *Core().winAquariums->winCloseButton;
    const double x = back.screen_pos.x + back.lWidth / 2., y = back.screen_pos.y + back.lHeight / 2.;
    game->Click(x, y);
    ASSERT_FALSE(Core().winAquariums);
    game->Run(0.15);
    game->Click(x, y);
    EXPECT_FALSE(Core().winShop);
    game->Run(0.5);
    game->Click(x, y);
    EXPECT_TRUE(Core().winShop) << "a tap of its own";
}

TEST_F(Touch, TheSecondClickOfADoubleClickDoesntCloseWhatTheFirstHasOpened) {
    const struct {
        const char* button;
        bool (*isOpen)(const Vuda&);
    } toggles[] = {
        {"leaderboard", [](const Vuda& core) { return bool(core.winLeaderboard); }},
        {"social", [](const Vuda& core) { return bool(core.winNews); }},
        {"open_options", [](const Vuda& core) { return core.winEdit->bShowButtons; }},
        {"player_profile", [](const Vuda& core) { return bool(core.winPlayerProfile); }},
    };
    for (const auto& toggle : toggles) {
        const WinG* button = game->FindButton(toggle.button);
        ASSERT_TRUE(button) << toggle.button;
        for (const double gap : {0.1, 0.3}) {
            game->Run(0.5);
            game->Click(*button);
            game->Run(gap);
            game->Click(*button);
            EXPECT_TRUE(toggle.isOpen(Core())) << toggle.button << ", again after " << gap << " s";
            game->Run(0.5);
            game->Click(*button);
            EXPECT_FALSE(toggle.isOpen(Core())) << toggle.button;
        }
        game->Run(0.5);
        game->Click(*button);
    }
}

TEST_F(Touch, AButtonThatIsHeldStaysUnderTheFinger) {
    game->Click(*game->FindButton("open_options"));
    const WinG& music = *game->FindButton("toggle_music");
    const bool before = game->geo.bMusic;
    const double x = music.screen_pos.x + music.lWidth / 2., y = music.screen_pos.y + music.lHeight / 2.;
    game->Run(3.5);
    game->entry.OnPointerDown(x, y);
    game->Run(6);
    game->entry.OnPointerUp(x, y);
    game->Run(0.1);
    EXPECT_NE(game->geo.bMusic, before);
}

TEST_F(Touch, TheWheelMovesTheListThatIsShown) {
    game->entry.OnWheel(-1);
    game->Run(0.1);
    Core().OpenShop(true);
    game->Run(0.5);
    const double before = Core().winShop->GetTutorialShopItem()->screen_pos.x;
    game->entry.OnWheel(-1);
    game->Run(0.1);
    EXPECT_LT(Core().winShop->GetTutorialShopItem()->screen_pos.x, before);
}
