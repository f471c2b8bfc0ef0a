#include "ui/TextLayout.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"

namespace {
// The lines as texts, "|" between them.
std::string Lines(const TextLayout& layout) {
    std::string lines;
    double y = 0;
    for (const auto& letter : layout.letters) {
        for (; y < letter.y; y += 10) lines += '|';
        lines += char(letter.sym->code);
    }
    return lines;
}
}  // namespace

TEST(TextLayout, BreaksLines) {
    UiStage stage;
    const struct {
        const char* text;
        int width;  // a letter takes 4, and one more at the end of a line
        bool words;
        const char* expected;
        int lines;
    } cases[] = {
        {"ab\ncd", 100, true, "ab|cd", 2},
        {"ab\n", 100, true, "ab", 2},
        {"aa bbb cc", 24, true, "aa |bbb |cc", 3},      // a word moves as a whole, its space stays behind
        {"aa bbb cc", 24, false, "aa bb|b cc", 2},      //
        {"aa bbbb cc", 29, true, "aa bbbb |cc", 2},     // a space may hang over the edge
        {"aa bbbbbbbb", 17, true, "aa |bbbb|bbbb", 3},  // a word wider than a line is broken
        {" aaaaaa", 17, true, " aaa|aaa", 2},           //
        {"a1b2", 100, true, "ab", 1},                   // the font has no digits
        {"aa  bb", 17, true, "aa  |bb", 2},             //
    };
    TextLayout layout;
    for (const auto& c : cases) {
        layout.Run(*stage.geo.fmsdf,
                   {.scale = 0.125,
                    .inspace = 8,
                    .multiline = true,
                    .width = c.width,
                    .lineStep = 10,
                    .wordWrap = c.words},
                   c.text);
        EXPECT_EQ(Lines(layout), c.expected) << c.text;
        EXPECT_EQ(layout.lines, c.lines) << c.text;
    }
}

TEST(TextLayout, CentresEachLineWithoutItsLastSpace) {
    UiStage stage;
    TextLayout layout;
    layout.Run(*stage.geo.fmsdf,
               {.scale = 0.5,
                .inspace = 8,
                .overhang = 4,
                .multiline = true,
                .width = 100,
                .lineStep = 10,
                .wordWrap = true,
                .center = true},
               "aaa aaaa");
    // Advances of 16, then 4 for the last letter's overhang and 1: lines of 53 and 69 pixels.
    EXPECT_EQ(layout.letters[0].x, 23.5);
    EXPECT_EQ(layout.letters[4].x, 15.5);
    EXPECT_EQ(layout.lastLineEnd, 84.5);
}
