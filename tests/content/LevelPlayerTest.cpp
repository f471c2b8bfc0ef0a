// What the automatic player tells about a board besides who wins.
#include "levels/LevelPlayer.h"

#include <gtest/gtest.h>

#include "match3/TestBoard.h"

namespace {

LevelPlayer::Result Play(const std::string& picture, const TestBoard::Keys& keys, uint64_t seed = 1,
                         const LevelPlayer::Skill& skill = LevelPlayer::kCasual) {
    ItemDesc level = TestBoard::Draw(picture);
    level.Set("turns", "20");
    level.Set("play_tokens", "5");
    level.Set("task1", "1000");
    level.Set("task1_id", "1");
    for (const auto& [key, value] : keys) level.Set(key, value);
    return LevelPlayer(TestTokens(), level, seed).Play(skill);
}

// Two rows have no move every other time. A player who thought first would find most of them shuffled.
TEST(LevelPlayer, CountsTheShufflesThatItWaitsForOnTheClock) {
    constexpr int kGames = 20;
    int waits = 0;
    for (int seed = 0; seed < kGames; ++seed)
        waits += Play("1 2 1 3 4 5\n4 1 5 2 3 4\n", {{"time_level", "1"}, {"turns", "60"}}, seed).waits;
    EXPECT_GE(waits, kGames * 5);
}

TEST(LevelPlayer, TellsThatABoardNeverComesToRest) {
    const std::string picture = "1 2 3 4\n3 0 5 1\n2 3 1 5\n4 5 2 3\n";
    EXPECT_TRUE(Play(picture, {}).isAtRest);
    EXPECT_FALSE(Play(picture, {{"teleports", "0,5,9,"}}).isAtRest);  // the exit right over its entrance
}

TEST(LevelPlayer, ABeginnerTapsBombsButDoesNotSwapThem) {
    const TestBoard::Keys stone{{"task1", "1"}, {"task1_id", "54"}};
    const std::string above = "68 1\n3 4\n54 5\n", beside = "1 68\n3 4\n54 5\n";
    EXPECT_TRUE(Play(above, stone, 1, LevelPlayer::kBeginner).isWon);
    EXPECT_FALSE(Play(beside, stone, 1, LevelPlayer::kBeginner).isWon);
    EXPECT_TRUE(Play(beside, stone, 1, LevelPlayer::kPerfect).isWon);
}

}  // namespace
