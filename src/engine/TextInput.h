// A line of text that the player edits: the text, the place where the next letter goes, and what keys do. It
// neither draws itself nor knows who listens.
#pragma once

#include <string>
#include <string_view>

#include "platform/Stage.h"

class TextInput {
public:
    explicit TextInput(std::string text = "",
                       int lMaxLen = 0);  // in 16-bit units (see Utf8.h); 0: any length

    // Each returns whether the text changed.
    bool Insert(std::string_view typed);  // line ends and control characters are dropped
    bool Key(StageKey key);

    void SetText(std::string text);
    const std::string& Text() const { return text; }
    size_t Cursor() const { return cursor; }  // in bytes, always between two letters

private:
    std::string text;  // UTF-8
    size_t cursor;
    int lMaxLen;
};
