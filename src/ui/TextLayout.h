// Puts the letters of a text in their places: lines, words, centring. Knows no window and no GPU. One object
// serves many texts, so that laying out allocates nothing once its lists have grown.
#pragma once

#include <string_view>
#include <vector>

class Font;
struct FontSymDesc;

class TextLayout {
public:
    struct Style {
        double scale = 1;  // pixels in a font pixel
        int inspace = 0;   // font pixels by which neighbouring cells overlap
        int overhang = 0;  // pixels by which the last letter of a line is wider than its step
        bool multiline = false;
        int width = 0;          // pixels that a line may take; from here on for several lines only
        double lineStep = 0;    // pixels from one line to the next
        bool wordWrap = false;  // break between words
        bool center = false;
    };
    void Run(const Font& font, const Style& style, std::string_view text);

    struct Letter {
        const FontSymDesc* sym;
        double x, y;  // upper left corner of its cell, in pixels from that of the text
    };
    std::vector<Letter> letters;
    int lines = 1;
    double lastLineEnd = 0;  // centred lines: just right of the last letter

    // Whole pixels that the last line takes, its last space included.
    int LastLineWidth() const { return WholeWidth(penX, style); }

    // Pixels for a text on one line. A space at its end doesn't count.
    static int Measure(const Font& font, const Style& style, std::string_view text);

private:
    static int WholeWidth(double advances, const Style& style);
    static double Advance(const FontSymDesc& sym, const Style& style);
    void EndLine(bool centered);
    void CenterLine();

    Style style;
    std::vector<char32_t> characters;
    size_t lineStart = 0;  // its first letter
    double penX = 0, penY = 0;
};
