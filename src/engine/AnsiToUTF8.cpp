/*
 * Turns single-byte Russian text into UTF-8, one byte at a time through ConvertByte. ConvertS
 * first unpacks text whose bytes had been taken for letters.
 */
#include "engine/AnsiToUTF8.h"

#include "base/Utf8.h"

namespace {

// From 0x80 to 0xBF; the Russian alphabet follows in its order.
constexpr char16_t win_cp1251[] =
    u"\u0402\u0403\u201A\u0453\u201E\u2026\u2020\u2021\u20AC\u2030\u0409\u2039\u040A\u040C\u040B\u040F"
    u"\u0452\u2018\u2019\u201C\u201D\u2022\u2013\u2014\uFFFD\u2122\u0459\u203A\u045A\u045C\u045B\u045F"
    u"\u00A0\u040E\u045E\u0408\u00A4\u0490\u00A6\u00A7\u0401\u00A9\u0404\u00AB\u00AC\u00AD\u00AE\u0407"
    u"\u00B0\u00B1\u0406\u0456\u0491\u00B5\u00B6\u00B7\u0451\u2116\u0454\u00BB\u0458\u0405\u0455\u0457";

}  // namespace

std::string AnsiToUTF8::ConvertByte(uint8_t sym) {
    if (sym < 0x80) return std::string(1, char(sym));
    // The last 64 bytes need no table: 0xDB gives 0x410 + 0x1B = 0x42B.
    const unsigned code = sym < 0xC0 ? win_cp1251[sym - 0x80] : 0x410u + sym - 0xC0;
    const char last = char(0x80 | (code & 0x3F));
    // Two bytes hold 11 bits, so 0x42B becomes D0 AB; 0x20AC needs three, E2 82 AC. No code here
    // needs four.
    if (code < 0x800) return {char(0xC0 | code >> 6), last};
    return {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 0x3F)), last};
}

std::string AnsiToUTF8::Convert(std::string_view textdata) {
    std::string text;
    for (const char byte : textdata) text += ConvertByte(uint8_t(byte));
    return text;
}

// Letters that are no bytes stay as they are.
std::string AnsiToUTF8::ConvertS(std::string_view textdata) {
    std::string text;
    while (!textdata.empty()) {
        const std::string_view before = textdata;
        const char32_t code = TakeChar(textdata);
        // TakeChar has shortened the view, so the difference in size is the letter's own bytes,
        // copied unchanged.
        text += code < 0x100 ? ConvertByte(uint8_t(code))
                             : std::string(before.substr(0, before.size() - textdata.size()));
    }
    return text;
}
