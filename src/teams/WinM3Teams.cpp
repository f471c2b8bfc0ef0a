/*
 * Runs the teams window: a column of tabs at the left and, in the panel, the frame of the active
 * tab. The constructor builds the column and the tabs, and Init shows the first frame. A press on
 * a tab carries its index through OnButtonClick to SetActiveTab, which recolours two tabs and has
 * ShowFrame replace the frame.
 */
#include "teams/WinM3Teams.h"

#include "engine/GeoS.h"
#include "social/Social.h"
#include "teams/TeamLook.h"
#include "teams/Teams.h"
#include "teams/WinM3TeamCreate.h"
#include "teams/WinM3TeamEvents.h"
#include "teams/WinM3TeamFind.h"
#include "teams/WinM3TeamIcon.h"
#include "teams/WinM3TeamLeaderboard.h"
#include "teams/WinM3TeamMyTeam.h"

namespace {

// Gives each frame class a plain function of the same type, returning the common base, so that the
// table below can hold them side by side.
template <class Frame>
std::shared_ptr<WinM3TeamFrame> Make(WinG& panel) {
    return panel.NewChild<Frame>();
}

// The position in this table is the tab's index everywhere: in TabsList, in lParam0 and in
// lActiveTab.
constexpr struct {
    const char* label;
    std::shared_ptr<WinM3TeamFrame> (*make)(WinG& panel);
} kTabs[] = {
    {"Leaderboard", Make<WinM3TeamLeaderboard>}, {"Team", Make<WinM3TeamMyTeam>},
    {"Create Team", Make<WinM3TeamCreate>},      {"Find Team", Make<WinM3TeamFind>},
    {"Events", Make<WinM3TeamEvents>},
};

}  // namespace

// The column reaches out to the left by half its width; the panel covers the rest of it.
WinM3Teams::WinM3Teams(GeoS& geo) : WinM3TeamWindow(geo) {
    // Centres window and column together. The column sticks out by 0.375 of the width, so the
    // whole is 1.375 wide. On a screen of 1600 with a window of 1000, x is 487.5 and the column
    // starts at 112.5, which leaves 112.5 at the right too.
    Move((geo.lWidth - 0.625 * lWidth) / 2, y);
    auto column = NewChild<WinStyleBack2>();
    column->bMouse = true;
    SetPanelStyle(*column);
    column->SetSize(0.75 * lWidth, 0.95 * lHeight);
    column->Move(-column->lWidth / 2, (lHeight - column->lHeight) / 2);
    AddTeamPanel(*column);
    for (const auto& tab : kTabs) AddTab(*column, tab.label);
    SetPillColor(*TabsList[lActiveTab], PillColor::TabChosen);
    // The column was added last, so the panel is lifted over its right half, and then the close
    // button over the panel.
    winBack->Top();
    winCloseButton->Top();
    SetTeam(Game::As<Teams>().lTeamID);
}

void WinM3Teams::AddTeamPanel(WinG& column) {
    const auto edge = AddBox(column, Px(320), Px(370), 0xFF1A5CB0, 0xFF0F4488);
    edge->Move(Px(55), Px(24));
    edge->lRoundRect = int(Px(40));
    winTeamPanel = AddBox(*edge, edge->lWidth - 2 * Px(8), edge->lHeight - 2 * Px(8), 0xFF3FA9F5, 0xFF1F7FD6);
    winTeamPanel->Move(Px(8), Px(8));
    winTeamPanel->lRoundRect = int(Px(32));
    winTeamIcon = winTeamPanel->NewChild<WinM3TeamIcon>();
    winTeamIcon->SetSize(0.8 * winTeamPanel->lWidth, 0.8 * winTeamPanel->lWidth);
    winTeamIcon->Move((winTeamPanel->lWidth - winTeamIcon->lWidth) / 2, Px(20));
    winTeamName = winTeamPanel->NewChild<WinText>();
    winTeamName->SetShadow(0x0B3A78, 0.5);
}

void WinM3Teams::AddTab(WinG& column, const char* label) {
    // Read before the push below, so the first tab gets 0.
    const int place = int(TabsList.size());
    auto tab = column.NewChild<WinButton>();
    tab->SetSize(column.lWidth, Px(110));
    tab->Move(Px(54), Px(410) + place * (tab->lHeight + Px(4)));
    tab->lRoundRect = tab->lHeight / 2;
    tab->SetTextOffset(Px(24), 0);
    tab->SetText(label, tab->lHeight / 2);
    tab->AlignText(WinButton::ALIGN_LEFT);
    SetPillColor(*tab, PillColor::Tab);
    tab->sCommand = "set_tab";
    tab->lParam0 = place;
    tab->pOnButtonClick = Bind(this, &WinM3Teams::OnButtonClick);
    TabsList.push_back(tab);
}

void WinM3Teams::SetActiveTab(int tab) {
    // Pressing the active tab keeps its frame, with its scrolling. Any other value must be a valid
    // index into TabsList.
    if (tab == lActiveTab) return;
    SetPillColor(*TabsList[lActiveTab], PillColor::Tab);
    SetPillColor(*TabsList[tab], PillColor::TabChosen);
    lActiveTab = tab;
    ShowFrame();
}

void WinM3Teams::ShowFrame() {
    // The old frame goes before the new one is made; size comes before Init, which measures from
    // it.
    CloseWin(winFrame);
    winFrame = kTabs[lActiveTab].make(*winBack);
    winFrame->SetSize(lWidth, lHeight);
    winFrame->Init();
}

void WinM3Teams::SetTeam(int team_id) {
    const M3TeamInfo* team = Game::As<Teams>().GetTeam(team_id);
    winTeamIcon->Set(team ? Social::GetTeamIconCodeFileName(team->icon_code)
                          : "teams_icons/team_icon_default.jpg");
    winTeamName->SetText(team ? team->name : "", Px(55));
    // Long names shrink first, as the centring needs the final width.
    winTeamName->FitToWidth(0.92 * winTeamPanel->lWidth);
    winTeamName->Move((winTeamPanel->lWidth - winTeamName->lWidth) / 2, winTeamPanel->lHeight - Px(70));
}

void WinM3Teams::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") Game::me->OpenTeams(false);
    if (win->sCommand == "set_tab") SetActiveTab(win->lParam0);
}
