// What the teams' windows show, on the whole game.
#include "teams/Teams.h"

#include <gtest/gtest.h>

#include <set>

#include "screens/GameScreen.h"
#include "teams/WinM3TeamCreate.h"
#include "teams/WinM3TeamCreateBlock.h"
#include "teams/WinM3TeamEvents.h"
#include "teams/WinM3TeamEventsBlock.h"
#include "teams/WinM3TeamEventsPlayerIcon.h"
#include "teams/WinM3TeamFind.h"
#include "teams/WinM3TeamIcon.h"
#include "teams/WinM3TeamInfo.h"
#include "teams/WinM3TeamLeaderboard.h"
#include "teams/WinM3TeamRow.h"
#include "teams/WinM3Teams.h"
#include "ui/UiStage.h"

namespace {

// The values are the indexes given to SetActiveTab, so their order must stay that of the tabs.
enum Tab { kLeaderboard, kMyTeam, kCreate, kFind, kEvents };

class TeamsTest : public GameTest {
protected:
    // Opens the window on a tab and returns its frame. The cast to a reference throws if the tab
    // holds another type, so a wrong index fails at once.
    template <class Frame>
    static Frame& Open(GameScreen& game, Tab tab) {
        game->OpenTeams(true);
        game->winTeams->SetActiveTab(tab);
        return dynamic_cast<Frame&>(*game->winTeams->winFrame);
    }
    static std::vector<std::string> Names(const WinM3TeamListFrame& frame) {
        std::vector<std::string> names;
        for (const auto& row : frame.winList->winContent->List)
            names.push_back(dynamic_cast<const WinM3TeamRow&>(*row).winName->sText);
        return names;
    }
};

struct TeamsAlone : Teams {  // the game core without its other parts
    const TokenDescs& GetTokenDescs() override { return tokens; }
    TokenDescs tokens;
};

// The stage comes first and gets its seed before any team is made, since the samples draw from its
// generator. The second call must add nothing, which the count of 100 in the test below proves.
std::vector<M3TeamInfo> MakeSamples(int seed) {
    UiStage stage;
    stage.machine.random = Random(seed);
    TeamsAlone game;
    game.MakeTestTeams();
    game.MakeTestTeams();
    return game.TeamsList;
}

}  // namespace

TEST(TeamSamples, ASeedGivesTheSameTeams) {
    const std::vector<M3TeamInfo> teams = MakeSamples(7), same = MakeSamples(7);
    ASSERT_EQ(teams.size(), 100u) << "made once";
    std::set<int> ids;
    for (size_t i = 0; i < teams.size(); ++i) {
        const M3TeamInfo& team = teams[i];
        EXPECT_EQ(team.rating, same[i].rating);
        EXPECT_EQ(team.GetRanking().back()->level, same[i].GetRanking().back()->level);
        EXPECT_EQ(int(team.list.size()), team.members_num);
        // The pointer to the member serves as a projection: it counts the mates whose bLeader is
        // true, and each team must have exactly one.
        EXPECT_EQ(std::ranges::count(team.list, true, &M3TeamMate::bLeader), 1);
        ids.insert(team.id);
    }
    EXPECT_EQ(ids.size(), 100u);
    EXPECT_FALSE(ids.contains(0)) << "0 means no team";
    EXPECT_NE(MakeSamples(8)[0].rating, teams[0].rating);
}

TEST_F(TeamsTest, TheRealLeaderboardIsAskedForAgain) {
    GameScreen game;
    // The flag is set as if the request had already been made; opening the window has to clear it,
    // or the list would stay as it was.
    game->DataServer->bLeaderboardRequest = true;
    game->OpenTeams(true);
    EXPECT_FALSE(game->DataServer->bLeaderboardRequest);
}

TEST_F(TeamsTest, TheLeaderboardRanksAndKeepsThePlaceOfEachView) {
    GameScreen game;
    auto& frame = Open<WinM3TeamLeaderboard>(game, kLeaderboard);
    game->TeamsList.resize(9);
    // The ratings come out as 0, 0, 100, 100, 900, 200, 300, 300, 400. Sorted from the highest,
    // the teams are 4, 8, 6, 7, 5, 2, 3, 0, 1, so places 2 and 3 hold an equal pair.
    for (int i = 0; i < 9; ++i) game->TeamsList[i].rating = i == 4 ? 900 : 100 * (i / 2);
    frame.winList->ScrollTo(-500.6);
    // The click builds the rows from the changed teams, so the ratings have to be set before it.
    game.Click(*frame.ButtonsList[1]);
    const std::vector<std::string> names = Names(frame);
    ASSERT_EQ(names.size(), 9u);
    EXPECT_EQ(names[0], "Team_Name_4");
    EXPECT_EQ(names[2], "Team_Name_6") << "equal ones in their order";
    EXPECT_EQ(names[3], "Team_Name_7");
    EXPECT_EQ(frame.winList->scroll.Offset(), 0);
    frame.winList->ScrollTo(-100);
    game.Click(*frame.ButtonsList[0]);
    // The first view was left at -500.6 and comes back at -500: its place is kept as a whole
    // number, apart from that of the second view.
    EXPECT_EQ(frame.winList->scroll.Offset(), -500);
    game.Click(*frame.ButtonsList[1]);
    EXPECT_EQ(frame.winList->scroll.Offset(), -100);
    game.Click(*frame.ButtonsList[1]);
    EXPECT_EQ(frame.winList->scroll.Offset(), 0) << "the present view goes back to its top";
}

TEST_F(TeamsTest, PicturesOfRowsOutOfSightStayAway) {
    GameScreen game;
    const auto& frame = Open<WinM3TeamFind>(game, kFind);
    game.Run(0.5);
    int loaded = 0;
    for (const auto& row : frame.winList->winContent->List)
        loaded += dynamic_cast<const WinM3TeamRow&>(*row).winTeamIcon->WinTexture != nullptr;
    EXPECT_EQ(frame.winList->winContent->List.size(), 100u);
    // A range rather than a number, because rows cut by the edges of the opening count too.
    // Loading all 100 at once is what must not happen.
    EXPECT_GE(loaded, 6);
    EXPECT_LE(loaded, 9);
}

TEST_F(TeamsTest, TheLevelOfANewTeamGrowsFasterAndFaster) {
    GameScreen game;
    // The limit is set before the form opens and is no round number, so the last step of 100 has
    // to be cut short.
    game.geo.lMaxGameLevel = 450;
    auto& blocks = Open<WinM3TeamCreate>(game, kCreate).BlocksList;
    WinM3TeamCreateBlock &type = *blocks[3], &level = *blocks[4];
    // It returns the level whichever button is pressed; for the buttons of the type below the
    // result is simply ignored.
    const auto press = [&](const WinG& button, int times) {
        for (int i = 0; i < times; ++i) game.Click(button);
        return level.lSpinnerVal;
    };
    EXPECT_EQ(press(*level.winSpinnerPrev, 1), 1);
    // Nine steps of 1 lead from 1 to 10, nine of 10 to 100 and three of 100 to 400. Two more would
    // make 600, so the limit of 450 holds.
    EXPECT_EQ(press(*level.winSpinnerNext, 9), 10);
    EXPECT_EQ(press(*level.winSpinnerNext, 9), 100);
    EXPECT_EQ(press(*level.winSpinnerNext, 3), 400);
    EXPECT_EQ(press(*level.winSpinnerNext, 2), 450) << "it stops at the last level";
    EXPECT_EQ(press(*level.winSpinnerPrev, 1), 449) << "another direction begins with 1";
    EXPECT_EQ(press(*level.winSpinnerNext, 1), 450);

    press(*type.winSpinnerPrev, 1);
    EXPECT_EQ(type.winSpinnerText->sText, "Closed");
    press(*type.winSpinnerPrev, 1);
    EXPECT_EQ(type.winSpinnerText->sText, "Open");
}

TEST_F(TeamsTest, ATextIsCutBetweenLetters) {
    GameScreen game;
    WinM3TeamCreateBlock& name = *Open<WinM3TeamCreate>(game, kCreate).BlocksList[0];
    EXPECT_EQ(name.winInput->sText, "The Best of the Bests Te");
    name.SetInputText("The fish of the corals 🐟🐟");  // 24 units end within the first fish
    // The text before the fish has 23 units. The fish would take the 24th and 25th, so it is
    // dropped whole and the space before it stays.
    EXPECT_EQ(name.winInput->sText, "The fish of the corals ");
}

TEST_F(TeamsTest, TheSearchFollowsEveryKeyAndCanBeCleared) {
    GameScreen game;
    const auto& frame = Open<WinM3TeamFind>(game, kFind);
    game.Click(*game.FindButton("open_soft_keyboard"));
    game.entry.OnText("Sea");
    EXPECT_EQ(frame.winSearchText->sText, "Sea");
    game.entry.OnKey(StageKey::Backspace);
    EXPECT_EQ(frame.winSearchText->sText, "Se");
    game.Click(*game.FindButton("reset_search_text"));
    EXPECT_FALSE(game.geo.IsSoftKeyboardOpen());
    // The hint is only shown, never searched for: the buffer is empty while the label has a text,
    // and all 100 teams are listed again.
    EXPECT_EQ(frame.sSearchBuffer, "");
    EXPECT_EQ(frame.winSearchText->sText, "Type team name");
    EXPECT_EQ(Names(frame).size(), 100u);
}

TEST_F(TeamsTest, TheFeedShowsTheNewestOfItsMembersFirst) {
    GameScreen game;
    auto& frame = Open<WinM3TeamEvents>(game, kEvents);
    M3TeamInfo& team = game->TeamsList[0];
    team.list.clear();
    team.AddTeamMate("Mia", 3);
    // The player joins under the id used for the own message below; an event whose sender isn't
    // among the members gets no row.
    team.AddTeamMate("Jo", game->lMLinkID);
    std::string story;
    while (story.size() < 200) story += "word ";
    game->TeamEventsList.resize(3);
    // The fourth argument orders the feed: 30, 20, 10 from the top. The stranger's 30 is left out,
    // since 77 is no member, so the player's 20 comes before Mia's 10.
    game->TeamEventsList[0].Set(M3TeamEvent::TYPE_JOIN, 0, 3, 10, story);
    game->TeamEventsList[1].Set(M3TeamEvent::TYPE_CHAT_MESSAGE, 1, 77, 30, "of a stranger");
    game->TeamEventsList[2].Set(M3TeamEvent::TYPE_CHAT_MESSAGE, 2, game->lMLinkID, 20, "Hi");
    // The events were changed behind the frame's back, so its rows are rebuilt by hand.
    frame.MakeObjectsList();
    const auto& rows = frame.winList->winContent->List;
    ASSERT_EQ(rows.size(), 2u);
    const auto& own = dynamic_cast<const WinM3TeamEventsBlock&>(*rows[0]);
    const auto& other = dynamic_cast<const WinM3TeamEventsBlock&>(*rows[1]);
    EXPECT_EQ(own.winName->sText, "You");
    EXPECT_EQ(other.winName->sText, "Mia");
    // The player's own bubbles have their portrait in the right half, those of others in the left.
    EXPECT_GT(own.winPlayerIcon->x, own.lWidth / 2);
    EXPECT_LT(other.winPlayerIcon->x, other.lWidth / 2);
    EXPECT_EQ(own.lHeight, 134) << "as high as the portrait needs";
    EXPECT_GT(other.lHeight, other.winMessage->y + 4 * 45) << "as high as its text";
    EXPECT_GT(other.y, own.y + own.lHeight);
}

TEST_F(TeamsTest, JoiningChangesTheBadgeAtOnce) {
    GameScreen game;
    game->OpenTeams(true);
    EXPECT_EQ(game->winTeams->winTeamIcon->WinTexture->sFilename, "teams_icons/team_icon_default.jpg");
    // Ids count from 1 and the list from 0, so this is the team with id 12, named Team_Name_11.
    // Its badge code has no picture and must fall back to the first one.
    game->TeamsList[11].icon_code = 69;
    game->OpenTeamInfo(true, 12);
    game->OpenTeamInfo(true, 13);
    EXPECT_EQ(game->winTeamInfo->team_id, 12) << "an open popup keeps its team";
    game.Click(*game.FindButton("join_team"));
    EXPECT_EQ(game->lTeamID, 12);
    EXPECT_EQ(game->winTeams->winTeamName->sText, "Team_Name_11");
    EXPECT_EQ(game->winTeams->winTeamIcon->WinTexture->sFilename, "teams_icons/team_icon_1.jpg")
        << "there is no badge 69";
}

TEST_F(TeamsTest, NoTeamShowsNothing) {
    GameScreen game;
    // The teams are made here so that one can be emptied before a window opens; opening doesn't
    // make them again.
    game->MakeTestTeams();
    game->TeamsList[1].list.clear();
    // No team, a negative id, one past the last of 100, and a team that exists but has no members.
    // Only the last gives the popup a row.
    for (int team : {0, -1, 101, 2}) {
        game->lTeamID = team;
        for (Tab tab : {kMyTeam, kEvents}) {
            EXPECT_TRUE(Names(Open<WinM3TeamListFrame>(game, tab)).empty());
            game.Frame();
        }
        game->OpenTeamInfo(true, team);
        game.Frame();
        EXPECT_EQ(game->winTeamInfo->winFrame->winList->winContent->List.size(), team == 2 ? 1u : 0u);
        game->OpenTeamInfo(false);
        game->OpenTeams(false);
    }
}

TEST_F(TeamsTest, ABoardClosesThemAll) {
    GameScreen game;
    game->OpenTeams(true);
    game->OpenTeamInfo(true, 3);
    game->OpenTeamMailbox(true);
    game.OpenLevel(5);
    EXPECT_FALSE(game->winTeams || game->winTeamInfo || game->winTeamMailbox);
}
