/*
 * Stacks rows in a clipped, scrolling list over the sunken panel and sets a centred line of
 * buttons. Init has to run first, since rows and buttons are measured from the panel and the
 * frame. AddRow then sizes each row and hands it to Place, which keeps the next free height in
 * fNextRow.
 */
#include "teams/WinM3TeamListFrame.h"

#include "teams/TeamLook.h"

namespace {
constexpr double kRefButtonGap = 40, kRefRowGap = 10;
}  // namespace

void WinM3TeamListFrame::Init() {
    WinM3TeamFrame::Init();
    winList = NewChild<WinM3List>();
    winList->SetSize(lWidth, lHeight);
    const double width = 0.94 * winBack->lWidth, height = 0.94 * winBack->lHeight;
    winList->SetClip(winBack->x + (winBack->lWidth - width) / 2, winBack->y + (winBack->lHeight - height) / 2,
                     width, height);
    // The rim is made after the list so that it lies over the rows' cut edges.
    const auto rim = NewChild<WinStyleBack2>();
    SetRimStyle(*rim);
    rim->SetSize(winBack->lWidth, winBack->lHeight);
    rim->Move(winBack->x, winBack->y);
}

double WinM3TeamListFrame::RowWidth() const {
    return int(0.9 * winBack->lWidth);
}

double WinM3TeamListFrame::Margin() const {
    return int((winBack->lWidth - RowWidth()) / 2);
}

void WinM3TeamListFrame::Clear() {
    winList->Clear();
    // Must go back to zero with the list, or new rows would start below the old ones.
    fNextRow = 0;
}

void WinM3TeamListFrame::Place(WinG& row, double indent) {
    row.Move(winBack->x + Margin() + indent, winBack->y + Margin() + fNextRow);
    // The content grows with each row and ends with a margin, not a gap. With a margin of 20 and a
    // scale of 1, a first row of 110 gives 130, and the next row starts at 120.
    winList->SetContentSize(fNextRow + row.lHeight + Margin());
    fNextRow += row.lHeight + int(Px(kRefRowGap));
}

std::shared_ptr<WinButton> WinM3TeamListFrame::AddButton(const std::string& command, const std::string& arg,
                                                         const std::string& caption, int count) {
    const double width = int(0.35 * lWidth), step = width + Px(kRefButtonGap);
    // Needs the final count from the first call on, while ButtonsList.size() serves as the index.
    // At a width of 1000 and a scale of 1, two buttons are 350 wide and stand at 130 and 520.
    const double left = (lWidth - (count - 1) * step - width) / 2 + double(ButtonsList.size()) * step;
    const Pill pill{.left = left,
                    .top = Px(kRefButtonTop),
                    .width = width,
                    .height = Px(kRefButtonHeight),
                    .inset = Px(10),
                    .color = PillColor::Chosen,
                    .caption = caption,
                    .letters = Px(60),
                    .command = command};
    auto button = AddPill(*this, pill, Bind(this, &WinM3TeamListFrame::OnButtonClick));
    button->sCommandArg0 = arg;
    ButtonsList.push_back(button);
    return button;
}
