// The panel beside the board, in the running game: a player's taps on it, and what it shows of a level.
#include <gtest/gtest.h>

#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Energy.h"
#include "screens/WinM3PlayPanel.h"
#include "screens/WinM3PlayPanelBonus.h"
#include "screens/WinM3PlayPanelTask.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

namespace {

class PlayPanel : public SharedGameTest<> {
protected:
    void TearDown() override {
        if (game) game->CloseLevel();
    }

    WinM3PlayPanel& Open(int level, int harpoons = 3, int tridents = 3, int gloves = 3) {
        game->geo.BonusNum = {harpoons, tridents, 0, 0, 0, gloves};
        game->OpenLevel(level);
        return *(*game)->winpanel;
    }
    // Above the middle, where no badge lies
    static void Tap(const WinG& win) {
        game->Click(win.screen_pos.x + win.lWidth / 3., win.screen_pos.y + win.lHeight / 3.);
    }
};

}  // namespace

TEST_F(PlayPanel, ATapPicksAToolAndTheNextOnePutsItBack) {
    WinM3PlayPanel& panel = Open(12, 3, 1, 0);
    const auto& [harpoon, trident, glove] =
        std::tie(panel.BonusList[0], panel.BonusList[1], panel.BonusList[2]);
    const int32_t& selected = game->geo.lSelectedBonus;

    Tap(*harpoon);
    EXPECT_EQ(selected, M3_BONUS_1);
    Tap(*trident);
    EXPECT_EQ(selected, M3_BONUS_2);
    EXPECT_FALSE(harpoon->bActive);
    Tap(*glove);
    EXPECT_TRUE((*game)->winBuyBonus);
    EXPECT_EQ(selected, M3_BONUS_2);
    (*game)->OpenBuyBonus(false);
    Tap(*trident);
    EXPECT_EQ(selected, -1);
    EXPECT_FALSE(trident->bActive);
}

TEST_F(PlayPanel, TheBadgeShowsTheToolsOwned) {
    WinM3PlayPanel& panel = Open(12, 3, 1, 0);
    const WinM3PlayPanelBonus& trident = *panel.BonusList[1];
    ASSERT_TRUE(trident.winValue);
    EXPECT_EQ(trident.winValue->winText->sText, "1");
    game->geo.BonusNum[M3_BONUS_2] = 0;
    (*game)->Update();
    EXPECT_FALSE(trident.winValue);
    EXPECT_TRUE(trident.winPlusIcon);
}

TEST_F(PlayPanel, AToolIsLockedBelowItsLevel) {
    WinM3PlayPanel& panel = Open(6);
    const WinM3PlayPanelBonus& trident = *panel.BonusList[1];
    EXPECT_TRUE(panel.BonusList[0]->winValue);
    EXPECT_FALSE(trident.winValue || trident.winPlusIcon);
    Tap(trident);
    EXPECT_EQ(game->geo.lSelectedBonus, -1);
    panel.SelectBonus(M3_BONUS_2);
    EXPECT_EQ(game->geo.lSelectedBonus, -1);
}

TEST_F(PlayPanel, OnlyTheAwaitedToolReactsDuringTheTutorial) {
    WinM3PlayPanel& panel = Open(12);
    (*game)->bTutorial = (*game)->bTutorialControlLock = true;
    (*game)->sTutorialButtonID = "id_panel_bonus_1";
    Tap(*panel.BonusList[1]);
    EXPECT_EQ(game->geo.lSelectedBonus, -1);
    game->Click(panel.screen_pos.x + 80, panel.winButtonOptions->screen_pos.y + 15);
    EXPECT_FALSE((*game)->winOptionsLevelExit);
    Tap(*panel.BonusList[0]);
    EXPECT_EQ(game->geo.lSelectedBonus, M3_BONUS_1);

    (*game)->SetTutorialState();
    game->Click(panel.screen_pos.x + 80, panel.winButtonOptions->screen_pos.y + 15);
    EXPECT_TRUE((*game)->winOptionsLevelExit);
}

TEST_F(PlayPanel, TurnsAndTimeFitBesideTheirPicture) {
    WinM3PlayPanel& panel = Open(12);
    const struct {
        int value;
        bool bTime;
        const char* text;
    } cases[] = {
        {5, false, "5"}, {120, false, "120"}, {9, true, "0:09"}, {60, true, "1:00"}, {605, true, "10:05"}};
    for (const auto& [value, bTime, text] : cases) {
        panel.SetTurns(value, bTime);
        EXPECT_EQ(panel.winTurns->sText, text);
        EXPECT_GE(panel.winTurns->x, panel.winTurnsIcon->x + panel.winTurnsIcon->lWidth) << text;
        EXPECT_LE(panel.winTurns->x + panel.winTurns->lWidth, panel.lWidth) << text;
    }
}

TEST_F(PlayPanel, AGoalCountsDownToItsCheckMark) {
    WinM3PlayPanel& panel = Open(12);
    panel.SetTaskIcon1(1);
    panel.SetTaskIcon2(0);
    EXPECT_FALSE(panel.winTask2);
    panel.SetTaskProgress2(1, 2);

    const WinM3PlayPanelTask& task = *panel.winTask1;
    panel.SetTaskProgress1(0, 0);
    EXPECT_FALSE(task.winProgress || task.winIconCheck);
    panel.SetTaskProgress1(3, 20);
    EXPECT_EQ(task.winProgress->sText, "17");
    panel.SetTaskProgress1(20, 20);
    EXPECT_EQ(task.winProgress->sText, "");
    EXPECT_TRUE(task.winIconCheck);
    panel.ClearChecks();
    EXPECT_FALSE(task.winIconCheck);

    game->Run(WinM3PlayPanelTask::fCollectAnimTimeMax + 0.1);
    EXPECT_EQ(task.winIcon->fImageScale, 1);
    EXPECT_EQ(task.winIcon->fImageBrightness, 1);
}

TEST_F(PlayPanel, TheChargeFillsForwardsAndStartsAgainWhenFull) {
    WinM3PlayPanel& panel = Open(12);
    const WinM3Energy& dial = *panel.winChargeBack;
    EXPECT_EQ(dial.ShownCharge(), 0);
    panel.SetCharge(0.6);
    game->Run(1);
    EXPECT_NEAR(dial.ShownCharge(), 0.5, 0.03);
    game->Run(1);
    EXPECT_EQ(dial.ShownCharge(), 0.6);

    panel.SetCharge(0.2);
    game->Run(0.7);
    EXPECT_GT(dial.ShownCharge(), 0.9);
    game->Run(0.2);
    EXPECT_LT(dial.ShownCharge(), 0.2);
    game->Run(1.5);
    EXPECT_EQ(dial.ShownCharge(), 0.2);
}

TEST_F(PlayPanel, TapsBesideTheButtonsEndOnThePanel) {
    WinM3PlayPanel& panel = Open(12);
    for (const WinG* place :
         {static_cast<WinG*>(panel.winTask1.get()), static_cast<WinG*>(panel.winChargeBack.get())})
        Tap(*place);
    EXPECT_EQ(game->geo.lSelectedBonus, -1);
    EXPECT_FALSE((*game)->winOptionsLevelExit || (*game)->winBuyBonus);
}
