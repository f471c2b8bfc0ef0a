#include "engine/TextInput.h"

#include <algorithm>
#include <iterator>

#include "base/Utf8.h"

namespace {
bool IsFollower(char c) {  // of the first byte of a letter
    return (c & 0xC0) == 0x80;
}
size_t Before(const std::string& text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && IsFollower(text[at])) --at;
    return at;
}
size_t After(const std::string& text, size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && IsFollower(text[at])) ++at;
    return at;
}
}  // namespace

TextInput::TextInput(std::string text, int lMaxLen) : lMaxLen(lMaxLen) {
    SetText(std::move(text));
}

void TextInput::SetText(std::string newText) {
    text = std::move(newText);
    cursor = text.size();
}

bool TextInput::Insert(std::string_view typed) {
    std::string letters;
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(letters),
                 [](char c) { return uint8_t(c) >= ' ' && c != 0x7F; });
    if (lMaxLen > 0) letters.resize(FirstUnits(letters, lMaxLen - CountUnits(text)).size());
    text.insert(cursor, letters);
    cursor += letters.size();
    return !letters.empty();
}

bool TextInput::Key(StageKey key) {
    const size_t length = text.size();
    switch (key) {
        case StageKey::Left:
            cursor = Before(text, cursor);
            break;
        case StageKey::Right:
            cursor = After(text, cursor);
            break;
        case StageKey::Home:
            cursor = 0;
            break;
        case StageKey::End:
            cursor = length;
            break;
        case StageKey::Delete:
            text.erase(cursor, After(text, cursor) - cursor);
            break;
        case StageKey::Backspace: {
            const size_t from = Before(text, cursor);
            text.erase(from, cursor - from);
            cursor = from;
            break;
        }
        default:
            break;
    }
    return text.size() != length;
}
