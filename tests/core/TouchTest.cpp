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

// Presses, turns the wheel and waits in a running game, then checks which windows have opened,
// what has moved and what was clicked. The fixture starts each test with a fresh GameScreen whose
// tutorial has ended and which has run for a second. Tests send events straight to game->entry or
// through Click, and let time pass with Run, as several rules depend on the gap between two taps.
// For the order of presses across windows, two Pads write into one shared string.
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

// Writes down what it hears: "a" pressed, "A" clicked, "~a" a press dragged onto it, "." a frame without one.
class Pad : public WinG {
public:
    Pad(GeoS& geo, char name, std::string& heard) : WinG(geo), name(name), heard(heard) {
        bMouse = true;
        SetSize(300, 300);
        // Pad a covers 100 to 400 and pad b 1500 to 1800, so the middle of one, 150 in from its
        // corner, is far from the other.
        Move(name == 'a' ? 100 : 1500, 400);
    }
    void onMouseDown(int, int) override { heard += name; }
    void onMouseMove(int, int) override {
        // bLMBOn is asked first, as heard may still be empty before a press. Afterwards the last
        // letter tells where the press is, so further moves on the same pad add nothing.
        if (geo.bLMBOn && heard.back() != name) heard += {'~', name};
    }
    void ProcessClick(int, int) override { heard += char(std::toupper(name)); }
    void ProcessFrame(bool) override {
        // Idle frames in a row add one full stop together, so the expected text does not depend on
        // how many frames a Run takes.
        if (!geo.bLMBOn && !heard.ends_with('.')) heard += '.';
    }

private:
    const char name;
    std::string& heard;
};

}  // namespace

// The buttons come back under the finger.
TEST_F(Touch, WakesAnIdleTankWithoutPressingItsButtons) {
    const WinG& shop = *Core().winShopButton;
    const double x = shop.screen_pos.x + shop.lWidth / 2., y = shop.screen_pos.y + shop.lHeight / 2.;
    game->Run(6);
    ASSERT_FALSE(shop.IsCursorOver(int(x), int(y))) << "it has slid away";
    // The press lands while the button is away and is held until it has come back. The release
    // then happens over the button, but the shop must stay closed because the press did not begin
    // there.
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
    // This button lies where the tank has its shop button, as the last click shows. The tap 0.15 s
    // after the closing one must therefore be dropped, while the one half a second later opens the
    // shop.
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
        // Both gaps must count as one double click, after which the window is still open. The half
        // seconds set the next click apart, and that one closes it.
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
        // Opens it once more, so the next button in the list is tried with this one open.
        game->Click(*button);
    }
}

// "+a" presses the pad a, ">a" moves there, "-a" lets go there; each text is what comes between two frames.
TEST_F(Touch, WhatTwoThumbsDoBetweenTwoFramesStaysApart) {
    std::string heard;
    const auto left = game->entry.ui->NewChild<Pad>('a', heard);
    const auto right = game->entry.ui->NewChild<Pad>('b', heard);
    const struct {
        std::vector<std::string> frames;
        const char* heard;
    } cases[] = {
        {{"+a-a"}, "aA."},
        {{"+a", ">b-b"}, "a~b."},
        {{"+a", "-a+b", "-b"}, "aA.bB."},
        {{"+a", "-a+b", "-b+a", "-a+b", "-b"}, "aA.bB.aA.bB."},
        {{"+a", "-a+b-b"}, "aA.bB."},
        {{"+a", ">b-b+a>b", "-b"}, "a~b.a~b."},
        {{"+a-a+a", "-a"}, "aA.aA."},
        {{"+a-a+a-a"}, "aA.aA."},
        {{"+a-a+b-b+a-a+b-b"}, "aA.bB."},  // a frame so long that nobody knows what the middle was meant for
    };
    for (const auto& c : cases) {
        std::string all;
        heard = "";
        for (const std::string& events : c.frames) {
            all += events + " ";
            // Events are pairs of a sign and a pad. In "+a", "-a+b", "-b" the second frame brings
            // a release and a press, yet "aA.bB." has a full stop between them: a frame with
            // nothing pressed must lie between the two.
            for (size_t i = 0; i < events.size(); i += 2) {
                const WinG& pad = events[i + 1] == 'a' ? *left : *right;
                const double x = pad.x + 150, y = pad.y + 150;
                if (events[i] != '-') game->entry.OnPointerMove(x, y);
                if (events[i] == '+') game->entry.OnPointerDown(x, y);
                if (events[i] == '-') game->entry.OnPointerUp(x, y);
            }
            game->Frame();
        }
        // One Frame may leave some of the events for later ones, so a little more time passes
        // before the text is compared.
        game->Run(0.1);
        EXPECT_EQ(heard, c.heard) << all;
    }
}

TEST_F(Touch, AButtonThatIsHeldStaysUnderTheFinger) {
    game->Click(*game->FindButton("open_options"));
    const WinG& music = *game->FindButton("toggle_music");
    const bool before = game->geo.bMusic;
    const double x = music.screen_pos.x + music.lWidth / 2., y = music.screen_pos.y + music.lHeight / 2.;
    game->Run(3.5);
    game->entry.OnPointerDown(x, y);
    // Six seconds without a touch hide the tank's shop button in the first test; a held finger
    // must keep this button in place for as long.
    game->Run(6);
    game->entry.OnPointerUp(x, y);
    game->Run(0.1);
    EXPECT_NE(game->geo.bMusic, before);
}

TEST_F(Touch, QuickPressesOfTheShopsArrowsAddUp) {
    Core().SetLevel(5000);
    Core().OpenShop(true);
    AquaShop& shop = *Core().winShop;
    const auto press = [&](const std::string& arrows) {
        shop.scroll.MoveTo(0);
        for (const char arrow : arrows) {
            game->Click(arrow == '>' ? *shop.winNextButton : *shop.winPrevButton);
            game->Run(0.1);
        }
        game->Run(2);
        return shop.scroll.Offset();
    };
    const double page = press(">"), end = shop.scroll.End();
    // Offsets go down as the list moves on, so this says that one page does not reach the end.
    // Otherwise 2 * page would lie beyond it.
    ASSERT_GT(page, end);
    EXPECT_EQ(press(">>"), 2 * page);
    EXPECT_EQ(press("><"), 0);
    EXPECT_EQ(press("><<>"), page);
    EXPECT_EQ(press(">>>>>>>>>"), end);
    // If the presses beyond the end were counted, the single press back would take one of those
    // off and the list would stay at end.
    EXPECT_EQ(press(">>>>>>>>><"), page) << "presses at the end leave nothing to take back";
}

TEST_F(Touch, TheWheelMovesTheListThatIsShown) {
    game->entry.OnWheel(-1);
    game->Run(0.1);
    Core().OpenShop(true);
    game->Run(0.5);
    // Read after the first turn of the wheel, which came before the shop was open, so that the
    // comparison covers the second turn alone.
    const double before = Core().winShop->GetTutorialShopItem()->screen_pos.x;
    game->entry.OnWheel(-1);
    game->Run(0.1);
    EXPECT_LT(Core().winShop->GetTutorialShopItem()->screen_pos.x, before);
}
