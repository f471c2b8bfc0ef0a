/*
 * Edits or shows a text whose state, the characters with cursor and selection, lies in a
 * TextInput, while a few WinText rows show the lines in sight. A change goes one way: Layout cuts
 * the text into LinesList, ShowCursor picks the first line and the sideways offset, and PlaceRows
 * fills and moves the rows. The pointer goes the other way, from a pixel through LineAt and
 * PlaceAt to a place, which is an offset in bytes. SetText must run before the rest, since it
 * makes the rows that measure letters and the line height that LineAt divides by.
 */
#include "ui/WinTextField.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "ui/WinText.h"

namespace {
constexpr uint32_t kPaper = 0xF2F7F2, kInk = 0x16261A, kSelection = 0xFF9FD0F5, kCaret = 0xFF16261A;
constexpr int kMargin = 5;  // pixels
constexpr double kBlink = 0.5;
}  // namespace

WinTextField::WinTextField(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetBackColor(kPaper);
    SetBorder(1, kInk);
}

void WinTextField::SetText(const std::string& text, double font_height) {
    lFontHeight = ToInt(font_height);
    lLineHeight = lFontHeight + 2;
    // Whole rows only: a height of 172 and a font height of 20 give (172 - 10) / 22 = 7. A field
    // to type in has one.
    const int rows = bReadOnly ? std::max(1, (lHeight - 2 * kMargin) / lLineHeight) : 1;
    for (auto& row : RowsList) CloseWin(row);
    RowsList.clear();
    for (int i = 0; i < rows; ++i) {
        RowsList.push_back(NewChild<WinText>());
        RowsList.back()->SetColor(kInk);
        // The height has to be known to the row before Layout, as LineEnd measures with the first
        // row before PlaceRows gives it any text.
        RowsList.back()->SetText("", lFontHeight);
    }
    input.SetText(text);
    if (bReadOnly)
        input.Select(text.size(), 0);  // and its beginning in sight
    else
        input.SelectAll();
    Layout();
    TakeFocus();
}

void WinTextField::Release() {
    // If another field has taken the focus, text input is now that field's and stays as it is.
    if (focus == this) {
        focus = {};
        geo.platform.stage.SetTextInput(false);
    }
    WinG::Release();
}

// --- Keyboard and pointer

WinTextField* WinTextField::Focused() {
    return focus.Get();
}

void WinTextField::TakeFocus() {
    focus = this;
    geo.platform.stage.SetTextInput(!bReadOnly);
}

void WinTextField::OnText(std::string_view typed) {
    if (bReadOnly || !input.Insert(typed)) return;
    Layout();
    if (pOnChange) pOnChange();
}

void WinTextField::OnKey(StageKey key) {
    if (key == StageKey::Enter || key == StageKey::Escape) {
        const auto end = pOnEnd;  // goes with the field
        if (end) end(key == StageKey::Enter);
        // The handler may have closed the field, so no member is touched after it.
        return;
    }
    if (bReadOnly) {
        const bool bUp = key == StageKey::Up || key == StageKey::SelectUp;
        const bool bDown = key == StageKey::Down || key == StageKey::SelectDown;
        if (bUp || bDown)
            return MoveByLine(bUp ? -1 : 1, key == StageKey::SelectUp || key == StageKey::SelectDown);
        if (key == StageKey::Backspace || key == StageKey::Delete || key == StageKey::Paste) return;
        if (key == StageKey::Cut) key = StageKey::Copy;
    }
    // Layout runs even if nothing changed: the key may have moved the cursor, and Layout ends in
    // ShowCursor.
    const bool bChanged = input.Key(key) || input.ClipboardKey(key, geo.platform.stage);
    Layout();
    if (bChanged && pOnChange) pOnChange();
}

void WinTextField::MoveByLine(int lines, bool bSelect) {
    const int from = LineOf(input.Cursor());
    const int to = std::clamp(from + lines, 0, int(LinesList.size()) - 1);
    // The column is kept in pixels, not in letters. It is taken anew from the cursor each time, so
    // passing a short line moves it left for good.
    const size_t place = PlaceAt(CaretX(from, input.Cursor()), to);
    input.Select(bSelect ? input.Anchor() : place, place);
    ShowCursor();
}

void WinTextField::Scroll(int lines) {
    const int last = std::max(0, int(LinesList.size()) - int(RowsList.size()));
    // The cursor stays where it is and may go out of sight until the next ShowCursor. With 10
    // lines and 7 rows the first line goes up to 3.
    lFirstLine = std::clamp(lFirstLine + lines, 0, last);
    PlaceRows();
}

void WinTextField::onMouseDown(int x, int y) {
    TakeFocus();
    const size_t place = PlaceAt(x - screen_pos.x - kMargin + lOffsetX, LineAt(y));
    input.Select(place, place);
    bSelecting = true;
    fBlinkTime = 0;
}

// A selection goes on when the pointer has left the field, which nobody would tell.
void WinTextField::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    fBlinkTime += geo.fDeltaTime;
    bSelecting = bSelecting && geo.bLMBOn;
    if (!bSelecting) return;
    const size_t place = PlaceAt(geo.lCursorX - screen_pos.x - kMargin + lOffsetX, LineAt(geo.lCursorY));
    // With the pointer at rest on the same letter the caret goes on blinking, as ShowCursor would
    // start it anew.
    if (place == input.Cursor()) return;
    input.Select(input.Anchor(), place);
    ShowCursor();
}

// --- Lines

void WinTextField::Layout() {
    LinesList.clear();
    const std::string& text = input.Text();
    // An empty text still gets one line, {0, 0}, which the cursor needs. A line feed belongs to no
    // line: "ab\ncd" gives {0, 2} and {3, 5}.
    for (size_t begin = 0; begin < text.size() || LinesList.empty();) {
        const size_t end = bReadOnly ? LineEnd(begin) : text.size();
        LinesList.push_back({begin, end});
        begin = end + (end < text.size() && text[end] == '\n');
    }
    ShowCursor();
}

// As many whole words as fit, or as many letters of one that is too long. Lists
// have their commas to break at.
size_t WinTextField::LineEnd(size_t begin) const {
    const std::string& text = input.Text();
    const double room = lWidth - 2 * kMargin;
    const auto fits = [&](size_t end) { return RowsList[0]->GetCaretX(Shown(begin, end)) <= room; };
    size_t end = begin;
    while (end < text.size() && text[end] != '\n') {
        const size_t next = std::min(text.find_first_of(" ,\n", end), text.size());
        // A space or comma stays with the word before it, a line feed does not. In "ab, cd" the
        // ends tried are 3, 4 and 6.
        const size_t word = next < text.size() && text[next] != '\n' ? next + 1 : next;
        if (!fits(word)) break;
        end = word;
    }
    const bool bLongWord = end == begin && end < text.size() && text[end] != '\n';
    if (!bLongWord) return end;
    // One letter is taken even if the field is too narrow for it, or Layout would stay at the same
    // place for ever.
    end = TextInput::LetterAfter(text, begin);
    while (fits(TextInput::LetterAfter(text, end))) end = TextInput::LetterAfter(text, end);
    return end;
}

// The font has no tabs.
std::string WinTextField::Shown(size_t begin, size_t end) const {
    std::string shown;
    for (const char c : input.Text().substr(begin, end - begin)) {
        if (c == '\t')
            shown += "    ";
        else
            shown += c;
    }
    return shown;
}

int WinTextField::LineOf(size_t place) const {
    const auto next = std::ranges::upper_bound(LinesList, place, {}, &Line::begin);
    return int(next - LinesList.begin()) - 1;
}

double WinTextField::CaretX(int line, size_t place) const {
    return RowsList[0]->GetCaretX(Shown(LinesList[line].begin, std::min(place, LinesList[line].end)));
}

size_t WinTextField::PlaceAt(double x, int line) const {
    const std::string& text = input.Text();
    size_t place = LinesList[line].begin;
    for (double here = CaretX(line, place); place < LinesList[line].end;) {
        const size_t next = TextInput::LetterAfter(text, place);
        const double there = CaretX(line, next);
        // The nearer gap between letters wins. With letters 10 pixels wide, x = 14 is past the
        // middle of the first, 5, but before that of the second, 15, so the place is behind the
        // first.
        if (x < (here + there) / 2) break;
        place = next;
        here = there;
    }
    return place;
}

int WinTextField::LineAt(double y) const {
    // Rounded down, so that a point just above the first row gives -1 and not 0. One row beyond
    // either edge is allowed: a selection dragged out of the field scrolls by a line a frame.
    const int row = int(std::floor((y - screen_pos.y - RowY(0)) / lLineHeight));
    return std::clamp(lFirstLine + std::clamp(row, -1, int(RowsList.size())), 0, int(LinesList.size()) - 1);
}

void WinTextField::ShowCursor() {
    fBlinkTime = 0;
    const int line = LineOf(input.Cursor()), rows = int(RowsList.size());
    lFirstLine = std::clamp(lFirstLine, std::max(0, line - rows + 1), line);
    if (!bReadOnly) {
        const int x = ToInt(CaretX(0, input.Cursor())), room = lWidth - 2 * kMargin;
        lOffsetX = std::clamp(lOffsetX, std::max(0, x - room), x);
    }
    PlaceRows();
}

// --- Drawing

double WinTextField::RowY(int row) const {
    return (bReadOnly ? kMargin : (lHeight - lFontHeight) / 2) + row * lLineHeight;
}

void WinTextField::PlaceRows() {
    for (int row = 0; row < int(RowsList.size()); ++row) {
        const int line = lFirstLine + row;
        const bool bUsed = line < int(LinesList.size());
        // Rows below the last line are emptied, or they would keep what they showed before
        // scrolling.
        RowsList[row]->SetText(bUsed ? Shown(LinesList[line].begin, LinesList[line].end) : "", lFontHeight);
        RowsList[row]->Move(kMargin - lOffsetX, RowY(row));
    }
}

void WinTextField::Render(bool) {
    if (!bVisible || IsReleased()) return;
    // The order makes the layers: background, selection, letters, caret. The scissor cuts off
    // letters that lOffsetX has pushed past the edges.
    WinG::Render(false);
    geo.SetScissorRect(true, ToInt(screen_pos.x), ToInt(screen_pos.y), lWidth, lHeight);
    if (geo.context3D && input.Anchor() != input.Cursor()) DrawSelection();
    Core::Render();
    const bool bBlinks = std::fmod(fBlinkTime, 2 * kBlink) < kBlink;
    if (geo.context3D && focus == this && bBlinks) DrawCaret();
    geo.SetScissorRect(false);
}

void WinTextField::DrawSelection() const {
    constexpr double kLineBreak = 6;  // shows that it is selected, too
    geo.SetTech(WinTech);
    geo.SetColorFill(kSelection);
    for (int row = 0; row < int(RowsList.size()) && lFirstLine + row < int(LinesList.size()); ++row) {
        const int number = lFirstLine + row;
        const Line& line = LinesList[number];
        const size_t begin = std::max(line.begin, input.SelectionBegin()), end = input.SelectionEnd();
        // A selection that starts at the line's end still counts, so a selected line feed alone
        // shows as a strip 6 pixels wide.
        if (begin > line.end || end <= line.begin) continue;
        const double left = CaretX(number, begin);
        const double right = CaretX(number, end) + (end > line.end ? kLineBreak : 0);
        geo.DisplayRectX(RowsList[row]->screen_pos.x + left, RowsList[row]->screen_pos.y, right - left,
                         lLineHeight);
    }
}

void WinTextField::DrawCaret() const {
    const int line = LineOf(input.Cursor()), row = line - lFirstLine;
    // Scroll can leave the cursor outside the rows.
    if (row < 0 || row >= int(RowsList.size())) return;
    geo.SetTech(WinTech);
    geo.SetColorFill(kCaret);
    geo.DisplayRectX(RowsList[row]->screen_pos.x + CaretX(line, input.Cursor()),
                     RowsList[row]->screen_pos.y + 0.1 * lFontHeight, 2, 0.8 * lFontHeight);
}
