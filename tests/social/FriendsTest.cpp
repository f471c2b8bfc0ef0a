/*
 * Tests the ranking and friend loading in Friends without a full game screen. The stage supplies
 * the player's level, while the leaderboard, friends and request callback are set directly on the
 * game object. Time passes only through explicit calls, so the batching of requests can be checked
 * frame by frame.
 */
#include "social/Friends.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"

namespace {

struct FriendsAlone : Friends {  // the game core without its other parts
    const TokenDescs& GetTokenDescs() override { return tokens; }
    TokenDescs tokens;
};

struct FriendsTest : testing::Test {
    // Declared before game, so it is built first and destroyed last.
    UiStage stage;
    FriendsAlone game;
};

}  // namespace

TEST_F(FriendsTest, TheServerHearsOfThePlayerWhenTheOwnEntryChanges) {
    EXPECT_FALSE(game.IsNeedLeaderboardUpdate("7")) << "without a server";
    game.DataServer = std::make_unique<IServer>();
    stage.geo.lCurrentLevel = 20;
    game.sPlayerName = "Mia";
    EXPECT_TRUE(game.IsNeedLeaderboardUpdate("7")) << "there is room";

    game.LeaderboardAddUser("7", 20, 0, 1, "Mia", "-");
    EXPECT_FALSE(game.IsNeedLeaderboardUpdate("7"));
    game.sPlayerName = "Mia L.";
    EXPECT_TRUE(game.IsNeedLeaderboardUpdate("7"));
    // The check itself stores the new name in the entry, which is why asking again gives false.
    EXPECT_EQ(game.LeaderboardList[0].name, "Mia L.");
    EXPECT_FALSE(game.IsNeedLeaderboardUpdate("7")) << "once";

    while (game.LeaderboardList.size() < 100) game.LeaderboardAddUser("0", 250, 0, 1, "", "-");
    // Lifts the level 20 entry, leaving 250 as the lowest: 249 is refused, a tie at 250 is
    // accepted.
    game.LeaderboardList[0].level = 300;
    stage.geo.lCurrentLevel = 249;
    EXPECT_FALSE(game.IsNeedLeaderboardUpdate("8")) << "a full list of better players";
    stage.geo.lCurrentLevel = 250;
    EXPECT_TRUE(game.IsNeedLeaderboardUpdate("8"));
}

TEST_F(FriendsTest, OfALeaderboardOfAnyLengthTheBestAreKept) {
    for (int i = 0; i < 150'000; ++i)
        game.LeaderboardAddUser(std::to_string(i), i % 5000, i % 7, 1, "", "-");
    const auto ranking = game.GetLeaderboardRanking();
    ASSERT_EQ(ranking.size(), 100u);
    EXPECT_EQ(ranking.front()->level, 4999);
    // Levels 4999 to 4997 fill 90 places, so 4996 gets the last 10.
    EXPECT_EQ(ranking.back()->level, 4996) << "30 players on each level";
}

TEST_F(FriendsTest, FriendsInSightAreAskedForTogether) {
    std::vector<std::vector<std::string>> requests;
    game.pExconGetUsersData = [&](const auto& netids) { requests.push_back(netids); };
    for (const char* netid : {"a", "b", "c"}) game.AddFriendData("0", netid, netid, 1);
    const auto wait = [&](int frames) {  // of 0.05 s
        for (int i = 0; i < frames; ++i) game.ProcessSocialDataLoad();
    };
    EXPECT_FALSE(game.LoadSocialData("a"));
    EXPECT_FALSE(game.LoadSocialData("a"));
    EXPECT_FALSE(game.LoadSocialData("nobody"));
    wait(6);
    game.LoadSocialData("c");
    wait(9);
    EXPECT_TRUE(requests.empty());
    // Nothing is sent 0.45 s after "c" was asked for; by 0.6 s one request holds both names,
    // without the repeated "a" or the unknown id.
    wait(3);
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0], (std::vector<std::string>{"a", "c"}));
    game.FindFriendDataByNetID("a")->bSocialDataRecieved = true;
    EXPECT_TRUE(game.LoadSocialData("a"));
}
