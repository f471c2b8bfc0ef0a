// A line of text that somebody edits: the text, the place where the next letter goes, what is selected, and
// what keys do. It neither draws itself nor knows who listens.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "platform/Stage.h"

class TextInput {
public:
    explicit TextInput(std::string text = "",
                       int lMaxLen = 0);  // in 16-bit units (see Utf8.h); 0: any length

    // Each returns whether the text changed.
    bool Insert(std::string_view typed);  // in place of the selection, without control characters
    bool Key(StageKey key);
    bool ClipboardKey(StageKey key, Stage& stage);  // copies, cuts and pastes

    void SetText(std::string text);
    const std::string& Text() const { return text; }

    // Places are bytes, always between two letters.
    size_t Cursor() const { return cursor; }
    size_t Anchor() const { return anchor; }  // the selection's other end; at the cursor: there is none
    size_t SelectionBegin() const { return std::min(anchor, cursor); }
    size_t SelectionEnd() const { return std::max(anchor, cursor); }
    void Select(size_t from, size_t to);  // leaves the cursor at `to`
    void SelectAll() { Select(0, text.size()); }

    static size_t LetterBefore(const std::string& text, size_t at);
    static size_t LetterAfter(const std::string& text, size_t at);

private:
    bool Move(StageKey key);
    bool EraseSelection();

    std::string text;  // UTF-8
    size_t cursor = 0, anchor = 0;
    int lMaxLen;
};
