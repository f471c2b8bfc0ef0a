/*
 * Builds the popup in its constructor: the list of the team first, then one pill centred near the
 * lower edge. Caption and command come from the derived class.
 */
#include "teams/WinM3TeamPopup.h"

#include "teams/TeamLook.h"

WinM3TeamPopup::WinM3TeamPopup(GeoS& geo, int team_id, const std::string& caption, const std::string& command)
    : WinM3TeamWindow(geo), team_id(team_id) {
    winFrame = winBack->NewChild<WinM3TeamInfoList>(team_id);
    winFrame->SetSize(lWidth, lHeight);
    // The frame takes all its measures from its size in Init, so SetSize has to come before.
    winFrame->Init();

    const double width = 0.35 * lWidth, height = Px(108);
    // OnButtonClick is virtual, so a press ends in the derived class.
    AddPill(*this,
            {.left = (lWidth - width) / 2,
             .top = lHeight - Px(24) - height,
             .width = width,
             .height = height,
             .inset = Px(10),
             .color = PillColor::Green,
             .caption = caption,
             .letters = Px(70),
             .command = command},
            Bind(this, &WinM3TeamPopup::OnButtonClick));
}
