/*
 * Takes texts apart with TakeChar until nothing is left and compares the code points.
 */
#include "base/Utf8.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

TEST(Utf8, TakesCharactersAndReplacesBytesThatAreNone) {
    // Expected once for each byte rejected, so the two bytes E2 82 give two of them.
    constexpr char32_t kNone = 0xFFFD;
    const struct {
        const char* what;
        std::string_view text;
        std::vector<char32_t> characters;
    } cases[] = {
        {"one to four bytes", "a\xC3\xA4\xE2\x82\xAC\xF0\x9F\x98\x80", {'a', 0xE4, 0x20AC, 0x1F600}},
        {"cut short", "\xE2\x82", {kNone, kNone}},
        {"half of a pair", "\xED\xA0\x80", {kNone, kNone, kNone}},
        {"too long a form", "\xE0\x80\x80", {kNone, kNone, kNone}},
        {"beyond the last", "\xF4\x90\x80\x80", {kNone, kNone, kNone, kNone}},
    };
    for (const auto& c : cases) {
        std::vector<char32_t> taken;
        // TakeChar must shorten rest on each call, bad bytes included, or this loop never ends.
        for (std::string_view rest = c.text; !rest.empty();) taken.push_back(TakeChar(rest));
        EXPECT_EQ(taken, c.characters) << c.what;
    }
}
