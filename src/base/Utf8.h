// Texts are UTF-8; this takes them apart into characters.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

// Bytes of the character that begins a text; 0 when they are none.
inline size_t CharacterLength(std::string_view text) {
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    const uint8_t first = byte(0), second = byte(1);
    const size_t length = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    for (size_t i = 1; i < length; ++i)
        if ((byte(i) & 0xC0) != 0x80) return 0;
    const bool overlong = (first == 0xE0 && second < 0xA0) || (first == 0xF0 && second < 0x90);
    const bool outside = (first == 0xED && second > 0x9F) || (first == 0xF4 && second > 0x8F) || first > 0xF4;
    return text.empty() || overlong || outside ? 0 : length;
}

// Takes the first character off a text that isn't empty. A byte that begins no valid character gives U+FFFD.
inline char32_t TakeChar(std::string_view& text) {
    const size_t length = CharacterLength(text);
    char32_t code = length == 1 ? uint8_t(text[0]) : uint8_t(text[0]) & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) code = code << 6 | (uint8_t(text[i]) & 0x3F);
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
