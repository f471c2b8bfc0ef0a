/*
 * Plays keys, typing and clipboard commands on a text field, then compares text, cursor and
 * selection drawn as one string. A selection runs from the anchor to the cursor, and either may
 * come first.
 */
#include "engine/TextInput.h"

#include <gtest/gtest.h>

#include "platform/TestPlatform.h"

// A text with "|" at the cursor and "[" or "]" at the other end of the selection
static std::string Show(const TextInput& input) {
    std::string text = input.Text();
    const size_t cursor = input.Cursor(), anchor = input.Anchor();
    text.insert(cursor, "|");
    // The bar has moved what follows the cursor by one byte: with cursor 1 and anchor 3 in aéc,
    // the bracket goes in at 4.
    if (anchor != cursor) text.insert(anchor + (anchor > cursor), anchor < cursor ? "[" : "]");
    return text;
}

TEST(TextInput, Keys) {
    using K = StageKey;
    // The cursor starts at the end. Left or Right on a selection only drops it and goes to the
    // edge on that side.
    const struct {
        std::vector<K> keys;
        const char* shown;
    } cases[] = {
        {{K::Left, K::SelectLeft}, "a|é]c"},
        {{K::SelectLeft, K::SelectLeft, K::Left}, "a|éc"},
        {{K::SelectHome, K::Right}, "aéc|"},
        {{K::Home, K::SelectRight, K::SelectRight, K::Backspace}, "|c"},
        {{K::Home, K::Right, K::Delete}, "a|c"},
        {{K::Left, K::SelectEnd, K::Delete}, "aé|"},
        {{K::SelectAll}, "[aéc|"},
        {{K::SelectAll, K::Delete, K::Delete, K::Backspace}, "|"},
        {{K::Up, K::SelectDown}, "[aéc|"},
    };
    for (const auto& c : cases) {
        TextInput input("aéc");
        for (const K key : c.keys) input.Key(key);
        EXPECT_EQ(Show(input), c.shown);
    }
}

TEST(TextInput, WhatIsTypedOrPastedTakesThePlaceOfTheSelection) {
    TestStage stage;
    TextInput input("1234", 5);
    input.Select(1, 3);
    // The result tells whether the text has changed, so a copy gives false even when it succeeds.
    EXPECT_FALSE(input.ClipboardKey(StageKey::Copy, stage));
    EXPECT_EQ(stage.clipboard, "23");
    EXPECT_FALSE(input.Insert("\n"));  // nothing to type: the selection stays
    EXPECT_EQ(Show(input), "1[23|4");
    // Taking out 23 leaves two of the five places filled, so only abc fits.
    EXPECT_TRUE(input.Insert("abcdef"));  // five letters at most
    EXPECT_EQ(Show(input), "1abc|4");
    input.Select(4, 0);
    EXPECT_TRUE(input.ClipboardKey(StageKey::Cut, stage));
    EXPECT_EQ(Show(input), "|4");
    EXPECT_TRUE(input.ClipboardKey(StageKey::Paste, stage));
    EXPECT_EQ(Show(input), "1abc|4");
    stage.clipboard = "kept";
    EXPECT_FALSE(input.ClipboardKey(StageKey::Copy, stage));  // nothing is selected
    EXPECT_EQ(stage.clipboard, "kept");
}
