// Texts are UTF-8; this takes them apart into characters.
#pragma once

#include <cstdint>
#include <string_view>

// Takes the first character off a text that isn't empty. A byte that begins no valid character gives U+FFFD.
inline char32_t TakeChar(std::string_view& text) {
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    const uint8_t first = byte(0);
    const int length = first < 0x80   ? 1
                       : first < 0xC2 ? 0
                       : first < 0xE0 ? 2
                       : first < 0xF0 ? 3
                       : first < 0xF5 ? 4
                                      : 0;
    char32_t code = length == 1 ? first : first & (0x7F >> length);
    for (int i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) {
            text.remove_prefix(1);
            return 0xFFFD;
        }
        code = code << 6 | (byte(i) & 0x3F);
    }
    text.remove_prefix(length ? length : 1);
    return length ? code : 0xFFFD;
}

// Lengths of names count 16-bit units, as the game's servers and other platforms do: an emoji has two.
inline std::string_view FirstUnits(std::string_view text, int count) {  // whole characters, as many as fit
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view next = rest;
        count -= TakeChar(next) > 0xFFFF ? 2 : 1;
        if (count < 0) break;
        rest = next;
    }
    return text.substr(0, text.size() - rest.size());
}
inline int CountUnits(std::string_view text) {
    int count = 0;
    while (!text.empty()) count += TakeChar(text) > 0xFFFF ? 2 : 1;
    return count;
}
