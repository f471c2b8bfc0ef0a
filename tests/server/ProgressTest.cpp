// Which of two states of an aquarium goes on.
#include "server/Progress.h"

#include <gtest/gtest.h>

TEST(Progress, NothingThatSomebodyWouldMissGivesWayUnasked) {
    const auto state = [](const char* deeds, int coins, int gems = 10, int harpoons = 3) {
        return Progress{.deeds = deeds, .gains = {coins, gems, harpoons}};
    };
    const Progress since = state("a fish", 500), gift = state("a fish", 900);
    const Progress lost = state("a fish", 500, 10, 2), gems = state("a fish", 500, 1);
    const Progress snail = state("a fish, a snail", 200), level = state("a fish, a level", 700);
    const struct {
        const char* what;
        Progress here, there, since;
        Verdict verdict;
    } cases[] = {
        {"a look around", since, since, since, Verdict::SAME},
        {"the same deeds", snail, snail, since, Verdict::SAME},
        {"a deed here", snail, since, since, Verdict::KEEP},
        {"a deed there", since, snail, since, Verdict::TAKE},
        {"a deed on both", snail, level, since, Verdict::ASK},
        {"a gift here", gift, since, since, Verdict::TAKE},
        {"a gift there", since, gift, since, Verdict::TAKE},
        {"a level here, a gift there", level, gift, since, Verdict::KEEP},
        {"a level here, one lost there", level, lost, since, Verdict::KEEP},
        {"a level lost here, one won there", lost, level, since, Verdict::TAKE},
        {"gems spent here, a level there", gems, level, since, Verdict::TAKE},
        {"coins spent here", state("a fish", 100), gift, since, Verdict::KEEP},
        {"nothing in common", snail, level, Progress(), Verdict::ASK},
        {"nothing here that anybody would miss", snail, level, snail, Verdict::TAKE},
    };
    for (const auto& c : cases) EXPECT_EQ(Judge(c.here, c.there, c.since), c.verdict) << c.what;
}
