// The first minutes of a new player, walked with the pointer on the real program and data:
// everything that the tutorial asks for, and much that it doesn't. A picture of every step is
// left in build/pictures/tutorial_*.png.
#include "tutorial/Tutorial.h"

#include <gtest/gtest.h>

#include <set>

#include "aquarium/AquaShop.h"
#include "aquarium/Tanks.h"
#include "aquarium/WinM3ShopBuy.h"
#include "aquarium/WinM3ShopIcon.h"
#include "aquarium/WinM3ShopTab.h"
#include "match3_view/WinM3Map.h"
#include "platform/GlStage.h"
#include "platform/GpuShutter.h"
#include "screens/GameScreen.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3NoTurns.h"
#include "screens/WinM3OptionsLang.h"
#include "screens/WinM3PlayButton.h"
#include "screens/WinM3PlayPanel.h"
#include "tutorial/WinM3Tutorial.h"
#include "tutorial/WinM3TutorialArrow.h"
#include "ui/WinText.h"

namespace {

constexpr int kLevels[] = {1, 2, 3, 4, 5, 6, 7, 10, 11, 30, 41};

RECT PlaceOf(const WinG& win) {
    return {win.screen_pos.x, win.screen_pos.y, win.screen_pos.x + win.lWidth,
            win.screen_pos.y + win.lHeight};
}

class Newcomer {
public:
    explicit Newcomer(int width = 1920, int height = 1080, Gpu* gpu = nullptr,
                      std::map<std::string, Bytes> saved = {})
        : game(width, height, gpu, kNetStore, std::move(saved)) {
        if (!game.IsReady()) return;
        game->StartTutorial();
        game.Run(1);
    }

    std::string Step() const { return game->winTutorial ? game->winTutorial->CurrentState->sID : ""; }
    const M3TutorialState& State() const { return *game->winTutorial->CurrentState; }

    // Does what the step asks for. The tutorial must go on by that, not by its clock.
    void Obey() {
        const M3TutorialState step = State();
        if (game->winmap && !bHasty) game.WaitFor([&] { return game->winmap->board.IsAtRest(); }, 20);
        if (Step() != step.sID) return;
        Touch(step);
        for (int i = 0; bHasty && i < 200 && Step() == step.sID; i++) Touch(step);
        EXPECT_TRUE(game.WaitFor([&] { return Step() != step.sID; }, 4)) << step.sID << " awaits its event";
    }
    void Touch(const M3TutorialState& step) {
        if (step.sEventBlock == "id_shop_buy_button") game.Run(0.4);  // the dialog lets a moment pass
        if (const WinG* target = Target())
            game.Click(*target);
        else if (step.HasSwap() && step.lNode0 == step.lNode1)
            Tap(step.lNode0), Tap(step.lNode0);
        else if (step.HasSwap())
            Drag(step.lNode0, step.lNode1);
        else
            Tap(step.LitNodes.empty() ? 0 : step.LitNodes[step.LitNodes.size() / 2]);
    }
    void ObeyUntil(const std::string& step) {
        for (int i = 0; i < 40 && Step() != step && !Step().empty() && !testing::Test::HasFailure(); i++)
            Obey();
        ASSERT_EQ(Step(), step);
    }

    void Play(int level) {
        if (game.geo.lCurrentLevel != level) game->SetLevel(level);
        game.geo.lLivesNum = 5;
        game.Click(*game->winPlay);
        game.Run(1.5);
        if (game->winLevelTask) game.Click(*game->winLevelTask->winPlay);
        ASSERT_TRUE(game->winmap) << "level " << level;
        ASSERT_EQ(Step(), "open_level_" + std::to_string(level));
    }

    // The control that the step waits for; null on the board
    const WinG* Target() const {
        const std::string& awaited = State().sEventBlock;
        if (awaited == "event_lang_selected") return game->winOptionsLang->ButtonsList[0].get();
        if (awaited == "tutorial_next") return game->winMessage->winOk.get();
        if (awaited == "id_open_shop_buy") return game->winShop->GetTutorialShopItem();
        return Window(awaited);
    }
    const WinG* Window(const std::string& id) const { return static_cast<WinG*>(game.geo.ui->GetByID(id)); }

    // What the step lights up or points at
    std::vector<RECT> Holes() const {
        std::vector<RECT> holes;
        for (const int node : State().LitNodes) {
            const WinG::Point centre = game->winmap->CentreOf(node);
            const double half = game->winmap->board.node_size / 2.;
            holes.emplace_back(centre.x - half, centre.y - half, centre.x + half, centre.y + half);
        }
        for (const std::string& id : State().LitWindows) holes.push_back(PlaceOf(*Window(id)));
        return holes;
    }

    void Drag(int from, int to) { game.Drag(game->winmap->CentreOf(from), game->winmap->CentreOf(to)); }
    void Tap(int node) {
        const WinG::Point place = game->winmap->CentreOf(node);
        game.Click(place.x, place.y);
        game.Frame();
    }

    // Nothing of the tutorial is left, and the game obeys again.
    void ExpectFree() {
        game.Run(1);
        EXPECT_FALSE(game->bTutorial);
        EXPECT_FALSE(game->bTutorialControlLock);
        EXPECT_EQ(game->sTutorialButtonID, "");
        EXPECT_EQ(game->GetTutorial().lTutorialNode0, -1);
        EXPECT_FALSE(game->winTutorial || game->winTutorialArrow || game->winMessage);
        EXPECT_FALSE(game->winAreaShade) << "it is still dark";
    }

    GameScreen game;
    bool bHasty = false;  // touches again and again, and doesn't wait until the board is still
};

// --- What a player sees of a step

void ExpectWellLaidOut(Newcomer& player) {
    const Vuda& game = *player.game.entry.gamecore;
    ASSERT_TRUE(game.winMessage);
    std::vector<RECT> free = player.Holes();
    const std::string& step = player.Step();
    const WinG* target = player.Target();
    if (target && target != game.winMessage->winOk.get()) free.push_back(PlaceOf(*target));
    if (!player.State().sArrowTarget.empty())
        free.push_back(PlaceOf(*player.Window(player.State().sArrowTarget)));
    const RECT text = PlaceOf(*game.winMessage), screen(0, 0, game.geo.lWidth, game.geo.lHeight);
    EXPECT_TRUE(screen.InsideRect(text)) << "the text leaves the screen";
    const bool bMayCover = step == "level_7_use_trident" || step == "open_level_41";
    for (const RECT& place : free)
        EXPECT_TRUE(bMayCover || !text.Cross(place))
            << "the text (" << text.x1 << " " << text.y1 << " " << text.x2 << " " << text.y2 << ") hides ("
            << place.x1 << " " << place.y1 << " " << place.x2 << " " << place.y2 << ")";
}

void ExpectWellLaidOutInAllLanguages(Newcomer& player) {
    for (const char* language : {"de", "fr", "es", "pt", "it", "ru", "pl", "en"}) {
        SCOPED_TRACE(language);
        bool bLoaded = false;
        player.game.geo.SetLang(language, [&] { bLoaded = true; });
        ASSERT_TRUE(player.game.WaitFor([&] { return bLoaded; }, 1));
        player.game->OnMessageClosed();
        ExpectWellLaidOut(player);
    }
}

void ExpectArrowAtTarget(Newcomer& player) {
    const Vuda& game = *player.game.entry.gamecore;
    const M3TutorialState& step = player.State();
    const WinG* target = step.sArrowTarget.empty() ? player.Target() : player.Window(step.sArrowTarget);
    const bool bArrow = step.lArrowAngleCode >= 0;
    EXPECT_TRUE(bArrow || !game.winTutorialArrow);
    if (!bArrow || !target || step.sID == "start") return;
    ASSERT_TRUE(game.winTutorialArrow);
    const WinG::Point tip = game.winTutorialArrow->screen_pos;
    const RECT place = PlaceOf(*target), middle(place.x1 + 2, place.y1 + 2, place.x2 - 2, place.y2 - 2);
    EXPECT_TRUE(place.Inside(tip.x, tip.y)) << "the arrow points beside its target";
    EXPECT_TRUE(!dynamic_cast<const WinText*>(target) || !middle.Inside(tip.x, tip.y))
        << "the arrow hides what the text says";
}

// On a narrow screen the text lies behind the dialog.
void ExpectEveryLanguageInReach(Newcomer& player) {
    if (player.Step() != "select_lang") return;
    for (const auto& button : player.game->winOptionsLang->ButtonsList) {
        const RECT place = PlaceOf(*button);
        for (const double x : {place.x1 + 9, place.x2 - 9})
            EXPECT_EQ(
                static_cast<WinG&>(*player.game.geo.ui).GetCursorWin(int(x), int(place.y1 + place.y2) / 2),
                button.get())
                << button->sCommand;
    }
}

// Exactly the holes stay light: the dark parts overlap neither them nor each other, and fill the rest.
void ExpectShadeAroundHoles(Newcomer& player) {
    const auto& shade = player.game->winAreaShade;
    std::vector<RECT> parts = player.Holes();
    EXPECT_EQ(shade != nullptr, !parts.empty());
    if (!shade || parts.empty()) return;
    EXPECT_EQ(shade->lMode, WinM3AreaShade::MODE_IDLE);
    parts.insert(parts.end(), shade->CoverRectsList.begin(), shade->CoverRectsList.end());
    double covered = 0;
    for (size_t i = 0; i < parts.size(); i++) {
        covered += parts[i].Square();
        for (size_t j = 0; j < i; j++) EXPECT_FALSE(parts[i].Cross(parts[j])) << i << " and " << j;
    }
    EXPECT_NEAR(covered, double(player.game.geo.lWidth) * player.game.geo.lHeight, 1);
}

// --- What a player does that the step doesn't ask for

void CollectControls(WinG& win, std::vector<std::shared_ptr<Core>>& controls) {
    for (const auto& child : win.List) {
        auto& control = static_cast<WinG&>(*child);
        if (!control.bVisible) continue;
        if (control.bMouse && !control.sCommand.empty()) controls.push_back(child);
        CollectControls(control, controls);
    }
}

void TouchAllOthers(Newcomer& player) {
    const std::string step = player.Step();
    if (step == "select_lang") return;  // all that can be reached are the languages
    GameScreen& game = player.game;
    const WinG* target = player.Target();
    const RECT allowed = target ? PlaceOf(*target) : RECT();
    const size_t windows = game.geo.ui->List.size();
    std::vector<std::shared_ptr<Core>> controls;
    CollectControls(static_cast<WinG&>(*game.geo.ui), controls);
    for (const auto& core : controls) {
        const WinG& control = static_cast<WinG&>(*core);
        const RECT place = PlaceOf(control);
        const double x = (place.x1 + place.x2) / 2, y = (place.y1 + place.y2) / 2;
        const bool bOnBoard = game->winmap && PlaceOf(*game->winmap).Inside(x, y);
        if (&control == target || allowed.Inside(x, y) || bOnBoard) continue;
        game.Click(x, y);
        game.Run(0.1);
        ASSERT_EQ(player.Step(), step) << "moved on by " << control.sCommand << " " << control.id;
        ASSERT_EQ(game.geo.ui->List.size(), windows) << "opened by " << control.sCommand << " " << control.id;
    }
}

// A match that would be as good
void TryAnotherSwap(Newcomer& player) {
    const M3TutorialState& step = player.State();
    if (!player.game->winmap || !step.HasSwap() || step.sEventBlock == "event_map_action") return;
    M3Board& board = player.game->winmap->board;
    for (int node = 0; node + 1 < int(board.map_config.size()); node++) {
        const bool bAwaited = std::set{node, node + 1} == std::set{step.lNode0, step.lNode1};
        if (bAwaited || (node + 1) % board.map_nodes_x == 0 || !board.GetToken(node) ||
            !board.GetToken(node + 1) || board.TestSwapNodesComboX(node, node + 1).value <= 0)
            continue;
        const M3Token* token = board.GetToken(node);
        player.Drag(node, node + 1);
        EXPECT_EQ(board.GetToken(node), token) << "the board allows " << node << " to " << node + 1;
        return;
    }
}

class FirstMinutes : public GameTest, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    void Picture(Newcomer& player) {
        gpu.bOpen = true;
        player.game.Frame();
        gpu.bOpen = false;
        const int number = int(FindTutorialStep(player.Step()) - TutorialSteps().data()) + 1;
        gl.Save("tutorial_" + std::to_string(width) + "_" + std::to_string(100 + number).substr(1) + "_" +
                player.Step());
    }
    // Looks at a step, tries everything else, then does what it asks for; to the end of the tutorial.
    void Walk(Newcomer& player, std::set<std::string>& seen) {
        while (!player.Step().empty() && !HasFatalFailure()) {
            const std::string step = player.Step();
            SCOPED_TRACE(step);
            seen.insert(step);
            player.game.Run(player.State().fShadeWait + 1.2);
            ExpectShadeAroundHoles(player);
            ExpectArrowAtTarget(player);
            ExpectEveryLanguageInReach(player);
            Picture(player);
            ExpectWellLaidOutInAllLanguages(player);
            const auto bMade = [&] {
                return !player.game->winmap || player.game->winmap->board.TutorialDropList.empty();
            };
            EXPECT_TRUE(player.game.WaitFor(bMade, 3)) << "the forced tokens haven't come";
            TryAnotherSwap(player);
            TouchAllOthers(player);
            if (HasFatalFailure()) return;
            player.Obey();
            ASSERT_NE(player.Step(), step);
        }
    }

    const int width = GetParam().first, height = GetParam().second;
    GlStage gl{width, height};
    GpuShutter gpu{*gl.gpu, false};
};

}  // namespace

TEST_P(FirstMinutes, EveryStepShowsWhatToDoAndAllowsNothingElse) {
    Newcomer player(width, height, &gpu);
    ASSERT_TRUE(player.game.IsReady());
    std::set<std::string> seen;
    Walk(player, seen);
    ASSERT_FALSE(HasFatalFailure());
    EXPECT_EQ(player.game->FishList.size(), 1u);
    ASSERT_TRUE(player.game->winmap) << "the play button has opened the first level";
    for (const int level : kLevels) {
        SCOPED_TRACE("level " + std::to_string(level));
        if (level == 5 || level == 7) player.game.geo.BonusNum = {};
        if (level > 1) player.Play(level);
        gpu.bOpen = true;  // the tank behind the level
        player.game.Run(0.3);
        gpu.bOpen = false;
        const auto& owned = player.game.geo.BonusNum;
        EXPECT_TRUE(level != 5 || owned[M3_BONUS_1] == 3) << "harpoons";
        EXPECT_TRUE(level != 7 || (owned[M3_BONUS_2] == 3 && owned[M3_BONUS_5] == 3)) << "tridents, prisms";
        Walk(player, seen);
        if (HasFatalFailure()) return;
        player.ExpectFree();
        player.game.CloseLevel();
    }
    EXPECT_EQ(seen.size(), TutorialSteps().size());
}

INSTANTIATE_TEST_SUITE_P(Screens, FirstMinutes,
                         testing::Values(std::pair(960, 540), std::pair(800, 600), std::pair(1200, 540)),
                         [](const auto& info) { return "At" + std::to_string(info.param.first); });

// --- Nobody gets stuck

class NewPlayer : public GameTest {
protected:
    void ExpectPlayable(Newcomer& player) {
        player.ExpectFree();
        player.Play(player.game.geo.lCurrentLevel);
    }
};

TEST_F(NewPlayer, MayLeaveLoseOrWinALevelAtEveryStep) {
    const struct {
        const char* what;
        void (*happen)(Newcomer&);
    } kEnds[] = {
        {"left", [](Newcomer& player) { player.game.CloseLevel(); }},
        {"lost",
         [](Newcomer& player) {
             player.game->winmap->board.lTurnsNum = 0;
             ASSERT_TRUE(player.game.WaitFor([&] { return player.game->winNoTurns != nullptr; }, 20));
             player.ExpectFree();
             player.game.Click(*player.game->winNoTurns->winCloseButton);
         }},
        {"won by a cascade",
         [](Newcomer& player) {
             M3Board& board = player.game->winmap->board;
             board.lLevelTask1Num = board.lLevelDefaultTask1Num;
             board.lLevelTask2Num = board.lLevelDefaultTask2Num;
             board.TestLevelComplete();
             ASSERT_TRUE(player.game.WaitFor([&] { return board.IsWon() && !player.game->bTutorial; }, 20));
             player.ExpectFree();
             ASSERT_TRUE(player.game.WaitFor([&] { return !player.game->winmap; }, 20));
             player.game.CloseLevel();
         }},
    };
    Newcomer player;
    player.game.EndTutorial();
    for (const char* step :
         {"open_level_2", "level_2_map_bonus", "level_2_map_bonus_3", "level_2_complete_level"})
        for (const auto& end : kEnds) {
            SCOPED_TRACE(std::string(step) + " " + end.what);
            player.game->SetLevel(2);
            player.Play(2);
            player.ObeyUntil(step);
            end.happen(player);
            ExpectPlayable(player);
            player.game.CloseLevel();
            if (HasFailure()) return;
        }
}

TEST_F(NewPlayer, FindsAWayOnWhenTheTankIsFull) {
    Newcomer player;
    player.game->lAquariumFishesMax = 0;
    player.ObeyUntil("aquarium_stars");
    WinM3Message& message = *player.game->winMessage;
    ASSERT_EQ(message.winTextBlock->sText, player.game->GetString("sid_fishes_max"));
    player.game.Click(*message.winOk);
    ASSERT_TRUE(player.game->winMessage);
    EXPECT_EQ(player.game->winMessage->winTextBlock->sText,
              player.game->GetString("tutorial_aquarium_stars"));
    player.ObeyUntil("play_level");
    player.Obey();
    EXPECT_TRUE(player.game->winmap);
}

TEST_F(NewPlayer, MayCloseTheGameAtEveryStep) {
    for (const char* step : {"start", "buy_fish", "coins", "open_level_1", "level_1_clear_plates"}) {
        SCOPED_TRACE(step);
        Newcomer player;
        player.ObeyUntil(step);
        player.game.entry.OnQuit();
        Newcomer again(1920, 1080, nullptr, player.game.machine.storage.files);
        ASSERT_TRUE(again.game.IsReady());
        if (again.game->bTutorial) again.ObeyUntil("open_level_1");
        if (again.game->bTutorial) again.ObeyUntil("");
        again.game.CloseLevel();
        ExpectPlayable(again);
    }
}

TEST_F(NewPlayer, MayChooseAnotherLanguageInTheMiddle) {
    Newcomer player;
    const auto speak = [&](int language) {
        player.game->OpenOptionsLang(true);
        player.game.Frame();
        player.game.Click(*player.game->winOptionsLang->ButtonsList[language]);
        player.game.Run(0.3);
        player.game->OpenOptionsLang(false);
    };
    player.ObeyUntil("open_buy_fish");
    speak(1);
    EXPECT_EQ(player.Step(), "start") << "the tank's steps begin anew";
    player.ObeyUntil("open_level_1");
    speak(2);
    ASSERT_EQ(player.Step(), "open_level_1");
    EXPECT_EQ(player.game->winMessage->winTextBlock->sText, player.game->GetString("tutorial_combo_3"));
    player.ObeyUntil("");
    player.ExpectFree();
}

// The language chosen last time can come after the first text.
TEST_F(NewPlayer, IsGreetedInTheirLanguage) {
    Newcomer player;
    const std::string english(player.game->winMessage->winTextBlock->sText);
    player.game->SetLang("de");
    player.game.Run(0.3);
    const std::string_view shown = player.game->winMessage->winTextBlock->sText;
    EXPECT_EQ(shown, player.game->GetString(player.State().sText));
    EXPECT_NE(shown, english);
}

TEST_F(NewPlayer, GoesOnWithATapOnATextThatOnlyTells) {
    Newcomer player;
    player.game.EndTutorial();
    player.Play(4);
    player.game.Run(1);
    ASSERT_TRUE(player.game->winMessage);
    player.game.Click(*player.game->winMessage);
    EXPECT_NE(player.Step(), "open_level_4");
}

TEST_F(NewPlayer, KeepsTheBoostersOfALesson) {
    Newcomer player;
    player.game.EndTutorial();
    player.Play(7);
    EXPECT_EQ(player.game.geo.BonusNum[M3_BONUS_5], 3);
    player.game.entry.OnQuit();
    const GameScreen again(1920, 1080, nullptr, kNetStore, player.game.machine.storage.files);
    EXPECT_EQ(again.geo.BonusNum[M3_BONUS_5], 3);
}

// A copy of the game that arrives from the server sets the level anew.
TEST_F(NewPlayer, IsLedAgainFromWhereverTheyAre) {
    Newcomer player;
    player.game.EndTutorial();
    player.game->OpenShop(true);
    player.game.Frame();
    player.game.Click(*player.game->winShop->TabsList[3]);
    player.game->SetLevel(1);
    player.ObeyUntil("open_level_1");
    player.game->SetLevel(1);
    EXPECT_EQ(player.Step(), "open_level_1") << "not over a running level";
}

TEST_F(NewPlayer, IsLeftAloneInOtherLevels) {
    Newcomer player;
    player.game.EndTutorial();
    player.game->SetLevel(8);
    player.ExpectFree();
    player.game->MessageBox("a message", "close_message_box");
    player.game.Click(*player.game->winPlay);
    EXPECT_TRUE(player.game->winmap);
    player.ExpectFree();
}

// Who drags before the board is still, and touches everything twice
TEST_F(NewPlayer, MayBeHasty) {
    Newcomer player;
    player.bHasty = true;
    player.ObeyUntil("open_level_1");
    for (const int level : kLevels) {
        SCOPED_TRACE(level);
        if (level > 1) player.Play(level);
        player.ObeyUntil("");
        player.ExpectFree();
        player.game.CloseLevel();
        if (HasFailure()) return;
    }
}
