// A field of text: typed into, selected by pointer and keys, copied and pasted. It has the keyboard from the
// moment it opens, until it closes or another field takes it.
//
//     auto field = NewChild<WinTextField>();
//     field->SetSize(108, 54);                       // size first
//     field->SetText("20", 28);                      // all selected, to be copied or typed over
//     field->pOnEnd = [this](bool bEnter) { ... };   // may close the field
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/TextInput.h"
#include "ui/WinG.h"

class WinText;

class WinTextField : public WinG {
public:
    explicit WinTextField(GeoS& geo);

    bool bReadOnly = false;  // a long text, to select and copy: it wraps and scrolls. Set before the text
    void SetText(const std::string& text, double font_height);  // pixels
    const std::string& Text() const { return input.Text(); }
    void Scroll(int lines);

    std::function<void()> pOnChange;          // after each key that changed the text
    std::function<void(bool bEnter)> pOnEnd;  // on Enter and on Escape

    // What is typed; the entry class hands it over.
    static WinTextField* Focused();  // null: nobody listens
    void OnText(std::string_view typed);
    void OnKey(StageKey key);

    void onMouseDown(int x, int y) override;
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void Release() override;

private:
    void TakeFocus();

    // Lines, as parts of the text
    struct Line {
        size_t begin, end;
    };
    void Layout();
    size_t LineEnd(size_t begin) const;
    int LineOf(size_t place) const;
    std::string Shown(size_t begin, size_t end) const;
    double CaretX(int line, size_t place) const;  // from the text's left edge
    size_t PlaceAt(double x, int line) const;
    int LineAt(double y) const;  // of the screen, also above and below the field

    void ShowCursor();  // scrolls to it
    void PlaceRows();
    void MoveByLine(int lines, bool bSelect);
    double RowY(int row) const;
    void DrawSelection() const;
    void DrawCaret() const;

    static inline Weak<WinTextField> focus;

    TextInput input;
    std::vector<Line> LinesList;
    std::vector<std::shared_ptr<WinText>> RowsList;  // those that are seen
    int lFontHeight = 0, lLineHeight = 0;            // pixels
    int lFirstLine = 0;
    int lOffsetX = 0;         // pixels, of a line longer than the field
    bool bSelecting = false;  // the pointer is down
    double fBlinkTime = 0;    // since the last key
};
