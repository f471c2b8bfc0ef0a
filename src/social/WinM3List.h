// A column of rows seen through an opening. It follows the finger, glides on when the finger leaves it and
// slows down; a press stops it, and does nothing else. Used like this, on each new filling:
//
//     winList->Clear();
//     for (const User& user : users) winList->AddRow<WinM3UserRow>(Px(110), Px(10))->Set(user);
//
// It takes the presses on everything that it covers, usually its whole dialog: link it before the buttons
// that are to lie over it. A row lets presses through; a button in it takes them.
#pragma once

#include <functional>

#include "ui/Scroll.h"
#include "ui/WinG.h"

class WinM3List : public WinG {
public:
    explicit WinM3List(GeoS& geo);

    // The opening, in pixels from this window's corner
    void SetClip(double left, double top, double width, double height);

    void Clear();  // back to an empty list at its top
    template <class Row, class... Args>
    std::shared_ptr<Row> AddRow(double height, double gap, Args&&... args);
    void SetContentSize(double height);  // for rows that were placed in winContent by hand
    void ScrollTo(double offset);        // 0: the top, else negative

    WinG* GetCursorWin(int x, int y) override;
    void onMouseDown(int x, int y) override;
    void onMouseMove(int x, int y) override;
    void ProcessClick(int x, int y) override;
    void ProcessFrame(bool bProcessList = true) override;

    std::function<void(int x, int y)> pOnTap;  // a click that hit no button; on the screen

    std::shared_ptr<WinG> winContent;       // holds the rows and moves with them
    std::shared_ptr<WinG> winContentFrame;  // the opening; draws nothing
    Scroll scroll{geo, Scroll::DOWN, Scroll::THROWN};

private:
    void OffsetUpdate();

    // Pixels
    int lContentSize = 0;  // from the top of the first row to the bottom of the last
    double fNextRow = 0;   // where the next row begins
};

template <class Row, class... Args>
std::shared_ptr<Row> WinM3List::AddRow(double height, double gap, Args&&... args) {
    auto row = winContent->NewChild<Row>(std::forward<Args>(args)...);
    row->SetSize(winContentFrame->lWidth, height);
    row->Move(winContentFrame->x, winContentFrame->y + fNextRow);
    SetContentSize(fNextRow + height);
    fNextRow += height + gap;
    return row;
}
