/*
 * Runs tables of values through ToInt and ToNumber and compares the results exactly.
 */
#include "base/Numbers.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

TEST(Numbers, RealsBecomeIntegers) {
    const struct {
        double value;
        // The fraction is dropped and the rest wraps modulo 2^32: 4294967297.5 becomes 4294967297,
        // and less 4294967296 that leaves 1.
        int32_t expected;
    } cases[] = {
        {2.9, 2},          {-2.9, -2},          {2147483648.0, INT32_MIN},
        {4294967297.5, 1}, {-4294967297.0, -1}, {1e300, 0},
        {NAN, 0},          {INFINITY, 0},
    };
    for (const auto& c : cases) EXPECT_EQ(ToInt(c.value), c.expected) << c.value;
}

TEST(Numbers, TextsBecomeNumbers) {
    const struct {
        const char* text;
        double expected;
    } cases[] = {{"", 0}, {"  ", 0}, {" 12.5\n", 12.5}, {"-3e2", -300}, {"+7", 7}, {"0x1F", 31}, {".5", 0.5}};
    for (const auto& c : cases) EXPECT_EQ(ToNumber(c.text), c.expected) << c.text;
    // NaN equals nothing, itself included, so these need isnan instead of EXPECT_EQ.
    for (const char* text : {"abc", "12a", "1 2", "--1", "0x", "nan", "inf", "-", "0x-1"})
        EXPECT_TRUE(std::isnan(ToNumber(text))) << text;
}
