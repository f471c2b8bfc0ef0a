#include "ui/TextLayout.h"

#include "base/Numbers.h"
#include "base/Utf8.h"
#include "ui/Font.h"

void TextLayout::Run(const Font& font, const Style& textStyle, std::string_view text) {
    style = textStyle;
    characters.clear();
    while (!text.empty()) characters.push_back(TakeChar(text));
    letters.clear();
    lines = 1;
    lineStart = 0;
    penX = penY = lastLineEnd = 0;

    constexpr size_t kNone = size_t(-1);
    size_t word = kNone;    // where the current word begins in the text
    size_t wordLetter = 0;  // and its first letter
    for (size_t i = 0; i < characters.size(); ++i) {
        const char32_t c = characters[i];
        if (c == ' ') {
            word = kNone;
        } else if (word == kNone) {
            word = i;
            wordLetter = letters.size();
        }
        if (c == '\n' && style.multiline) {
            EndLine(style.center);
            continue;
        }
        const FontSymDesc* sym = font.Find(c);
        if (!sym) continue;

        // A space may hang over the edge: nobody sees it, and a line never begins with it.
        const bool hangs = c == ' ' && style.wordWrap;
        if (style.multiline && !hangs && penX + sym->w * style.scale > style.width) {
            if (style.wordWrap && word >= 2 && wordLetter > lineStart) {
                letters.resize(wordLetter);
                EndLine(style.center);
                i = word - 1;
                word = kNone;
                continue;
            }
            EndLine(false);
        }
        letters.push_back({sym, penX, penY});
        penX += Advance(*sym, style);
    }
    if (style.multiline && style.center) CenterLine();
}

void TextLayout::EndLine(bool centered) {
    if (centered) CenterLine();
    lineStart = letters.size();
    penX = 0;
    penY += style.lineStep;
    ++lines;
}

void TextLayout::CenterLine() {
    double advances = 0;
    for (size_t i = lineStart; i < letters.size(); ++i)
        if (i + 1 < letters.size() || letters[i].sym->code != ' ')
            advances += Advance(*letters[i].sym, style);
    const int lineWidth = WholeWidth(advances, style);
    const double shift = (style.width - lineWidth) * 0.5;
    for (size_t i = lineStart; i < letters.size(); ++i) letters[i].x += shift;
    lastLineEnd = shift + lineWidth;
}

int TextLayout::Measure(const Font& font, const Style& style, std::string_view text) {
    double advances = 0;
    while (!text.empty()) {
        const FontSymDesc* sym = font.Find(TakeChar(text));
        if (sym && !(text.empty() && sym->code == ' ')) advances += Advance(*sym, style);
    }
    return WholeWidth(advances, style);
}

int TextLayout::WholeWidth(double advances, const Style& style) {
    return ToInt(advances + style.overhang) + 1;
}

double TextLayout::Advance(const FontSymDesc& sym, const Style& style) {
    return (double(sym.w) - style.inspace) * style.scale;
}
