/*
 * Moves one content window behind a fixed opening, as the scroll object says. Presses and drags
 * feed that object, ProcessFrame lets it glide on, and OffsetUpdate carries its offset over to the
 * rows.
 */
#include "social/WinM3List.h"

#include "base/Numbers.h"
#include "social/WinM3Clip.h"

WinM3List::WinM3List(GeoS& geo) : WinG(geo) {
    bMouse = true;
    winContentFrame = NewChild<WinG>();
    winContent = NewChild<WinM3Clip>(*winContentFrame);
}

// Call this before adding rows: AddRow takes their width and corner from the opening, and a later
// change leaves existing rows as they are.
void WinM3List::SetClip(double left, double top, double width, double height) {
    winContentFrame->SetSize(width, height);
    winContentFrame->Move(left, top);
    OffsetUpdate();
}

void WinM3List::Clear() {
    while (!winContent->List.empty()) {
        // The local pointer keeps the row alive while CloseWin takes it out of the list.
        auto row = std::static_pointer_cast<WinG>(winContent->List.back());
        CloseWin(row);
    }
    fNextRow = 0;
    SetContentSize(0);
    ScrollTo(0);
}

void WinM3List::SetContentSize(double height) {
    lContentSize = ToInt(height);
    OffsetUpdate();
}

void WinM3List::ScrollTo(double offset) {
    scroll.MoveTo(offset);
    OffsetUpdate();
}

// Moving the rows costs time for each of them.
void WinM3List::OffsetUpdate() {
    scroll.SetLength(lContentSize, winContentFrame->lHeight);
    const int y = ToInt(scroll.Offset());
    // Offsets that round to the same pixel move nothing.
    if (winContent->y != y) winContent->Move(0, y);
}

// A finger that means to stop the list hits none of the buttons that pass by.
WinG* WinM3List::GetCursorWin(int x, int y) {
    WinG* win = WinG::GetCursorWin(x, y);
    return win && (scroll.IsMoving() || scroll.HasStopped()) ? this : win;
}

void WinM3List::onMouseDown(int x, int y) {
    scroll.Press(x, y);
}

void WinM3List::onMouseMove(int x, int y) {
    if (scroll.Drag(x, y)) OffsetUpdate();
}

void WinM3List::ProcessClick(int x, int y) {
    // A press that only stopped the gliding list does not count as a tap.
    if (pOnTap && !scroll.HasStopped()) pOnTap(x, y);
}

void WinM3List::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (scroll.ProcessFrame()) OffsetUpdate();
}
