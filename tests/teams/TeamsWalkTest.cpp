// Through all of the teams' windows with one finger, on three screens. A picture of every tab, view and popup
// is left in build/pictures/teams_*.png.
#include <gtest/gtest.h>

#include "platform/GlStage.h"
#include "platform/GpuShutter.h"
#include "screens/GameScreen.h"
#include "screens/TextPlaces.h"
#include "teams/WinM3TeamCreate.h"
#include "teams/WinM3TeamCreateBlock.h"
#include "teams/WinM3TeamEvents.h"
#include "teams/WinM3TeamFind.h"
#include "teams/WinM3TeamInfo.h"
#include "teams/WinM3TeamLeaderboard.h"
#include "teams/WinM3TeamMailbox.h"
#include "teams/WinM3Teams.h"

namespace {

// Each pair is the width and height of a screen; the whole walk runs once for each.
class TeamsWalk : public GameTest, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    void Picture(GameScreen& game, const std::string& name, WinM3TeamFrame* frame = nullptr) {
        if (frame) {
            auto* list = dynamic_cast<WinM3TeamListFrame*>(frame);
            // A list frame is checked by its content, any other frame as a whole. The cast gives
            // both branches of the condition one common type.
            ExpectTextsInPlace(list ? static_cast<Core&>(*list->winList->winContent) : *frame, name);
        }
        // The shutter is open for two frames only: the first lets rows in sight ask for their
        // pictures, the second is the one saved. The 3 s between them run with it shut.
        gpu.bOpen = true;
        game.Frame();  // rows come into sight and ask for their pictures
        gpu.bOpen = false;
        game.Run(3);  // and get them, one in a frame
        gpu.bOpen = true;
        game.Frame();
        gpu.bOpen = false;
        gl.Save("teams_" + name + "_" + std::to_string(width));
    }
    template <class Frame>
    Frame& OpenTab(GameScreen& game, int tab) {
        // A tap at a point of the screen, 60 scaled pixels from the tab's left edge, has to find
        // the tab itself. The cast throws if another frame turns up.
        const WinG& button = *game->winTeams->TabsList[tab];
        game.Click(button.screen_pos.x + game.geo.fScreenScale * 60,
                   button.screen_pos.y + button.lHeight / 2.);
        return dynamic_cast<Frame&>(*game->winTeams->winFrame);
    }
    void Touch(GameScreen& game, const std::string& command) {
        game.Run(0.2);
        WinG* button = game.FindButton(command);
        // A fatal assertion leaves only this function, not the test, but it keeps a null button
        // from being clicked.
        ASSERT_TRUE(button) << "no button for " << command;
        game.Click(*button);
    }

    // Members are built in this order: the stage needs the size, and the shutter needs the stage's
    // gpu.
    const int width = GetParam().first, height = GetParam().second;
    GlStage gl{width, height};
    GpuShutter gpu{*gl.gpu, false};
};

// Every kind of bubble
void Write(Teams& game) {
    // The indexes go up to 4, so the player's team must have at least five members. The walk joins
    // a big one before it calls this.
    const auto mate = [&](size_t i) { return game.GetTeam(game.lTeamID)->list[i].id; };
    const std::string story =
        "Any tips for the level with the crabs? I always run out of moves right before the last one.";
    game.TeamEventsList.resize(8);
    // The times fall from 99 to 92, so the feed shows the events in the order written here.
    game.TeamEventsList[0].Set(M3TeamEvent::TYPE_CHAT_MESSAGE, 0, mate(0), 99, "Welcome aboard!");
    game.TeamEventsList[1].Set(M3TeamEvent::TYPE_CHAT_MESSAGE, 1, game.lMLinkID, 98, "Hello everybody!");
    game.TeamEventsList[2].Set(M3TeamEvent::TYPE_LIVE_REQUEST, 2, mate(1), 97, "", 3);
    game.TeamEventsList[3].Set(M3TeamEvent::TYPE_CHAT_MESSAGE, 3, mate(2), 96, story);
    game.TeamEventsList[4].Set(M3TeamEvent::TYPE_LIVE_REQUEST, 4, game.lMLinkID, 95, "", 1);
    game.TeamEventsList[5].Set(M3TeamEvent::TYPE_CHAT_MESSAGE, 5, game.lMLinkID, 94, story);
    game.TeamEventsList[6].Set(M3TeamEvent::TYPE_LIVE_REQUEST, 6, mate(3), 93, "", 5);
    game.TeamEventsList[7].Set(M3TeamEvent::TYPE_LIVE_REQUEST, 7, mate(4), 92, "", 0);
}

}  // namespace

TEST_P(TeamsWalk, EveryTabAndPopup) {
    GameScreen game(width, height, &gpu);
    ASSERT_TRUE(game.IsReady());
    // A new player's portrait is drawn by chance; a fixed one keeps the pictures comparable.
    game->lPlayerIconCode = 7;
    game->OpenTeams(true);
    Picture(game, "leaderboard_players", game->winTeams->winFrame.get());
    auto& leaderboard = dynamic_cast<WinM3TeamLeaderboard&>(*game->winTeams->winFrame);
    game->TeamsList[0].rating = 290000;  // the player's own one
    game.Click(*leaderboard.ButtonsList[1]);
    EXPECT_EQ(leaderboard.sTabMode, "teams");
    Picture(game, "leaderboard_teams", &leaderboard);

    OpenTab<WinM3TeamFind>(game, 3);
    Picture(game, "find", game->winTeams->winFrame.get());
    Touch(game, "open_soft_keyboard");
    game.entry.OnText("The slow but very determined sea snails of the northern reef");
    Picture(game, "find_typing");
    game.entry.OnKey(StageKey::Enter);
    Touch(game, "join");
    ASSERT_TRUE(game->winTeamInfo);
    Picture(game, "info", game->winTeamInfo->winFrame.get());
    Touch(game, "join_team");
    Touch(game, "close");
    EXPECT_FALSE(game->winTeamInfo);
    EXPECT_EQ(game->winTeams->winTeamName->sText, game->GetTeam(game->lTeamID)->name);

    // It joins every team of more than 20 in turn and stays in the last, which gives the next tab
    // a long list.
    for (const M3TeamInfo& team : game->TeamsList)
        if (team.members_num > 20) game->JoinTeam(team.id);
    OpenTab<WinM3TeamListFrame>(game, 1);
    Picture(game, "my_team", game->winTeams->winFrame.get());
    Touch(game, "open_my_team_info");
    Picture(game, "my_team_info");
    Touch(game, "close");

    auto& form = OpenTab<WinM3TeamCreate>(game, 2);
    for (int i = 0; i < 20; ++i) game.Click(*form.BlocksList[4]->winSpinnerNext);
    // Twenty presses from 1: nine by 1 reach 10, nine by 10 reach 100, two by 100 reach 300.
    EXPECT_EQ(form.BlocksList[4]->winSpinnerText->sText, "300");
    Picture(game, "create", &form);

    auto& events = OpenTab<WinM3TeamEvents>(game, 4);
    Write(*game.entry.gamecore);
    events.MakeObjectsList();
    Picture(game, "events", &events);
    // Far beyond the length of the feed, so that its last bubbles are in the picture.
    events.winList->ScrollTo(-10000);
    Picture(game, "events_end");
    events.winList->ScrollTo(-300 * game.geo.fScreenScale);
    Touch(game, "open_team_mailbox");
    ASSERT_TRUE(game->winTeamMailbox);
    Picture(game, "mailbox");
    // Two windows are open, one above the other, and both have a "close": the first touch takes
    // the mailbox, the second the teams.
    Touch(game, "close");
    Touch(game, "close");
    EXPECT_FALSE(game->winTeamMailbox || game->winTeams);
}

// The width names each case and ends the names of its pictures, so two screens of equal width
// would clash.
INSTANTIATE_TEST_SUITE_P(Screens, TeamsWalk,
                         testing::Values(std::pair(1920, 1080), std::pair(1024, 600), std::pair(2400, 1080)),
                         [](const auto& info) { return std::to_string(info.param.first); });
