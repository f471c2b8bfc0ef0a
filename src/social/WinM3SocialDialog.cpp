/*
 * Places the frame, title and close button for the windows about players, and makes their list on
 * request.
 */
#include "social/WinM3SocialDialog.h"

namespace {
constexpr double kRefWidth = 968;
constexpr double kRefTitleRise = 60;
constexpr double kListPart = 0.87;  // of the frame
}  // namespace

// The frame and its title stand in the middle together.
WinM3SocialDialog::WinM3SocialDialog(GeoS& geo, const std::string& title, double ref_height)
    : WinM3Dialog(geo, Frame::Window, kRefWidth, ref_height) {
    // Half the title's rise, so that both are centred as one.
    Move(x, y + Px(kRefTitleRise / 2));
    AddTab(title);
    AddCloseButton();
    winCloseButton->Move(lWidth - 1.1 * winCloseButton->lWidth, 0);
}

std::shared_ptr<WinM3List> WinM3SocialDialog::AddList() {
    auto list = NewChild<WinM3List>();
    list->SetSize(lWidth, lHeight);
    // With 0.87 of the width, 6.5 percent stays free at each side.
    const double width = kListPart * lWidth, height = kListPart * lHeight;
    list->SetClip((lWidth - width) / 2, (lHeight - height) / 2, width, height);
    // The list is newer than the button and would cover it.
    winCloseButton->Top();
    return list;
}
