/*
 * Edits a line of UTF-8 text, with the cursor and anchor as byte offsets into it. Typing, pasting,
 * deleting and cutting all remove the selection through EraseSelection, which leaves both offsets
 * at the gap. Movement keys are looked up in kMoves and change the offsets alone.
 */
#include "engine/TextInput.h"

#include <iterator>

#include "base/Utf8.h"

namespace {
bool IsFollower(char c) {  // of the first byte of a letter
    return (c & 0xC0) == 0x80;
}
size_t Begin(const std::string&, size_t) {
    return 0;
}
size_t End(const std::string& text, size_t) {
    return text.size();
}

constexpr struct {
    StageKey move, select;
    size_t (*to)(const std::string& text, size_t at);
} kMoves[] = {
    {StageKey::Left, StageKey::SelectLeft, TextInput::LetterBefore},
    {StageKey::Right, StageKey::SelectRight, TextInput::LetterAfter},
    {StageKey::Home, StageKey::SelectHome, Begin},
    {StageKey::End, StageKey::SelectEnd, End},
    {StageKey::Up, StageKey::SelectUp, Begin},
    {StageKey::Down, StageKey::SelectDown, End},
};
}  // namespace

// From 3 in the bytes 61 C3 A9 it steps to 2, finds the follower A9 and goes on to 1, the start of
// the two-byte letter.
size_t TextInput::LetterBefore(const std::string& text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && IsFollower(text[at])) --at;
    return at;
}

size_t TextInput::LetterAfter(const std::string& text, size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && IsFollower(text[at])) ++at;
    return at;
}

TextInput::TextInput(std::string text, int lMaxLen) : lMaxLen(lMaxLen) {
    SetText(std::move(text));
}

void TextInput::SetText(std::string newText) {
    text = std::move(newText);
    cursor = anchor = text.size();
}

void TextInput::Select(size_t from, size_t to) {
    anchor = std::min(from, text.size());
    cursor = std::min(to, text.size());
}

bool TextInput::EraseSelection() {
    const size_t begin = SelectionBegin(), length = SelectionEnd() - begin;
    text.erase(begin, length);
    cursor = anchor = begin;
    return length > 0;
}

bool TextInput::Insert(std::string_view typed) {
    std::string letters;
    // The cast matters where char is signed: bytes of non-ASCII letters would be negative there
    // and drop out as control characters.
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(letters),
                 [](char c) { return uint8_t(c) >= ' ' && c != 0x7F; });
    // Input of control characters alone leaves the selection in place.
    if (letters.empty()) return false;
    const bool bErased = EraseSelection();
    // Counted after the erasure, so the units of the replaced selection are free again: with a
    // limit of 10, 10 used and 3 selected, 3 fit.
    if (lMaxLen > 0) letters.resize(FirstUnits(letters, lMaxLen - CountUnits(text)).size());
    text.insert(cursor, letters);
    cursor = anchor = cursor + letters.size();
    return bErased || !letters.empty();
}

bool TextInput::Key(StageKey key) {
    if (key == StageKey::SelectAll) SelectAll();
    if (key != StageKey::Backspace && key != StageKey::Delete) return Move(key);
    // Without a selection, one letter is selected here for EraseSelection to remove; at the text's
    // edge nothing is, and the result is false.
    if (anchor == cursor)
        cursor = key == StageKey::Delete ? LetterAfter(text, cursor) : LetterBefore(text, cursor);
    return EraseSelection();
}

// A plain move drops the selection; to the left and right it goes to that end of it.
bool TextInput::Move(StageKey key) {
    for (const auto& row : kMoves) {
        if (key != row.move && key != row.select) continue;
        const bool bDrops = key == row.move && anchor != cursor;
        if (bDrops && key == StageKey::Left)
            cursor = SelectionBegin();
        else if (bDrops && key == StageKey::Right)
            cursor = SelectionEnd();
        else
            cursor = row.to(text, cursor);
        // A select key leaves the anchor where it was, so the selection stretches.
        if (key == row.move) anchor = cursor;
    }
    return false;
}

bool TextInput::ClipboardKey(StageKey key, Stage& stage) {
    if (key == StageKey::Paste) return Insert(stage.Clipboard());
    if ((key != StageKey::Copy && key != StageKey::Cut) || anchor == cursor) return false;
    stage.SetClipboard(text.substr(SelectionBegin(), SelectionEnd() - SelectionBegin()));
    return key == StageKey::Cut && EraseSelection();
}
