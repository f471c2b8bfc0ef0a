/*
 * Makes one swap that brings 1 1 1 together, then prints the settled board.
 */
#include <gtest/gtest.h>

#include "match3/TestBoard.h"

TEST(M3Board, Smoke) {
    TestBoard test(
        "1 2 3 4 5\n"
        "2 1 1 3 4\n"
        "1 2 3 4 5\n"
        "3 4 5 1 2\n");
    EXPECT_TRUE(test.Swap(10, 5));
    puts(test.Picture().c_str());
}
