#include "ui/FontSdf.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"

TEST(FontSdf, KeepsWhatACutFileHoldsInFull) {
    UiStage stage(false);
    const Bytes whole = BoxFont("abca");
    for (size_t size = 0; size <= whole.size(); ++size) {
        FontSdf font(stage.geo);
        font.onDataLoad(std::make_shared<Bytes>(whole.begin(), whole.begin() + size));
        EXPECT_EQ(font.bLoaded, size >= 20);
        EXPECT_EQ(font.bLoadError, size < 20);
        EXPECT_EQ(font.SymList.size(), size < 20 ? 0 : (size - 20) / 24);
    }
}

TEST(FontSdf, LeavesOutLettersThatItsPictureCantHold) {
    UiStage stage(false);
    Bytes table = BoxFont("abcd");
    const auto cell = [&](int letter, int field) { return &table[20 + letter * 24 + 8 + field * 4]; };
    std::fill_n(cell(0, 0), 4, 0xFF);  // x
    std::fill_n(cell(1, 2), 4, 0xFF);  // width
    std::fill_n(cell(2, 2), 4, 0);
    FontSdf font(stage.geo);
    font.onDataLoad(std::make_shared<Bytes>(table));
    EXPECT_FALSE(font.Find('a') || font.Find('b') || font.Find('c'));
    EXPECT_TRUE(font.Find('d'));
}

TEST(FontSdf, LoadsAndTellsThoseWhoWait) {
    UiStage stage(false);
    Bytes table = BoxFont(
        "ab\xFF"
        "a");
    table[20 + 2 * 24] = 0xD0, table[20 + 2 * 24 + 1] = 0x96;  // Ж
    table[20 + 3 * 24 + 16] = 99;                              // a second "a" is never found
    stage.machine.transport.files["interface/font.sdf"] = table;

    const auto font = std::make_shared<FontSdf>(stage.geo);
    std::string calls;
    font->PushCallBack([&](FontSdf&) { calls += '1'; });
    font->PushCallBack([&](FontSdf&) { calls += '2'; });
    font->Load("interface/font.sdf");
    stage.machine.workers.Deliver();
    font->PushCallBack([&](FontSdf&) { calls += '3'; });
    EXPECT_EQ(calls, "123");
    EXPECT_EQ(font->lFontHeight, 100);
    ASSERT_TRUE(font->Find(U'Ж') && font->Find('a'));
    EXPECT_EQ(font->Find('a')->w, 40u);
    EXPECT_FALSE(font->Find('c') || font->Find(0x10FFFF));
}
