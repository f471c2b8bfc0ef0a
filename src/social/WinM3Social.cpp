/*
 * Shows the friends as scrolling rows, chosen and ordered anew for each tab. SetActiveTab stores
 * the tab, asks the server for fresh requests and calls MakeObjectsList, which filters the game's
 * FriendsList, builds a row for each friend left and lets OffsetUpdate place them. Scrolling only
 * moves the rows that exist; a change of the list needs MakeObjectsList again, while Update and
 * UpdateIconByNetID renew just the buttons. The window draws its children itself, in an order that
 * puts the chosen tab before the frame and the others behind it.
 */
#include "social/WinM3Social.h"

#include <algorithm>

#include "aquarium/ShopFrame.h"
#include "engine/GeoS.h"
#include "social/Friends.h"
#include "social/WinM3Clip.h"
#include "social/WinM3InviteButton.h"

namespace {

constexpr double kRefWidth = 1200, kRefHeight = 862.5, kRefBelowMiddle = 32;
constexpr double kRefRowWidth = 1033, kRefRowHeight = 120.64, kRefGap = 8;
constexpr double kRefBand = 60;  // at the top and the bottom, where no row is seen
constexpr int kPageRows = 5;

// The order must be that of WinM3SocialIcon::Mode, because the index of a tab is also the mode of
// its rows. The ranking needs no request. Asking and taking share one, since both go by
// lMyRequestStatus.
constexpr struct {
    const char* icon;
    void (IServer::*request)();  // brings what the tab shows up to date
} kTabs[] = {
    {"interface/icon_tab_leaderboard_2.png", nullptr},
    {"interface/icon_tab_ask_2.png", &IServer::GetMyRequests},
    {"interface/icon_tab_send_2.png", &IServer::GetFriendsRequests},
    {"interface/icon_tab_get_2.png", &IServer::GetMyRequests},
};

}  // namespace

WinM3Social::WinM3Social(GeoS& geo) : WinM3Dialog(geo, Frame::Window, kRefWidth, kRefHeight) {
    Move(x, y + Px(kRefBelowMiddle));
    Game::As<Friends>().AskForFriends();
    AddRows();
    AddBottomLine();
    winNextButton = AddShopArrow(*this, true, Bind(this, &WinM3Social::OnButtonClick));
    winPrevButton = AddShopArrow(*this, false, Bind(this, &WinM3Social::OnButtonClick));
    AddCloseButton("close_shop");
    for (const auto& tab : kTabs)
        AddShopTab(*this, TabsList, tab.icon, Bind(this, &WinM3Social::OnButtonClick));
    // The shop and this window share the number of the open tab. With four tabs here, a 4 left by
    // the shop, or a negative number, opens tab 0. The choice comes last in the constructor
    // because it fills winRows and shows or hides winTextBlock, which must exist by then.
    const int tab = geo.lAquaShopActiveTab;  // the shop has one more
    SetActiveTab(tab >= 0 && tab < int(TabsList.size()) ? tab : 0);
}

void WinM3Social::AddRows() {
    winRowsFrame = NewChild<WinG>();
    // The band is taken off at both ends: of 862.5 in height, 742.5 is left for the rows to be
    // seen in.
    winRowsFrame->SetSize(lWidth, lHeight - 2 * int(Px(kRefBand)));
    winRowsFrame->Move(0, int(Px(kRefBand)));
    winRows = NewChild<WinM3Clip>(*winRowsFrame);
    border_offset = int(Px(75));
    step_y = Px(kRefRowHeight + kRefGap);

    winTextBlock = AddParagraph(kRefWidth - 128, 50);
    winTextBlock->SetColor(0xFFFFFF);
    winTextBlock->SetText(Game::me->GetString("sid_invite_text"), Px(50));
    winTextBlock->Move(CenterX(*winTextBlock), (lHeight - winTextBlock->lHeight) / 2);
}

void WinM3Social::AddBottomLine() {
    winBottomLine = AddShopBottomLine(*this);
    winInviteButton = winBottomLine->NewChild<WinM3InviteButton>();
    winInviteButton->Move((winBottomLine->lWidth - winInviteButton->lWidth) / 2, Px(12));
    winInviteButton->sCommand = "invite";
    winInviteButton->pOnButtonClick = Bind(this, &WinM3Social::OnButtonClick);
}

void WinM3Social::SetActiveTab(int tab) {
    // The starting value of -1 lets the first call through. Later a tap on the open tab neither
    // asks the server again nor resets the rows.
    if (tab == lActiveTab) return;
    ShowActiveTab(TabsList, tab);
    // Stored before the rows are made, as IsListed and MakeObjectsList read it.
    lActiveTab = geo.lAquaShopActiveTab = tab;
    const auto request = kTabs[tab].request;
    if (IServer* server = Game::me->DataServer.get(); server && request) (server->*request)();
    MakeObjectsList();
}

// --- Rows

bool WinM3Social::IsPlayer(const M3UserData& user) const {
    const Game& game = *Game::me;
    if (game.IsStoreBuild()) return user.netid == geo.sFBID;
    // Without a server nobody counts as the player.
    return game.DataServer && user.netid == game.DataServer->MyNetID();
}

// Decides who gets a row in the open tab. The ranking takes everyone with a uid, the player too.
// The tab for sending takes only friends whose request is SENT, the tab for taking only those
// whose answer is COMPLETED, and the tab for asking everyone but the player.
bool WinM3Social::IsListed(const M3UserData& user) const {
    if (user.uid.empty()) return false;
    if (lActiveTab == WinM3SocialIcon::MODE_LEADERBOARD) return true;
    if (lActiveTab == WinM3SocialIcon::MODE_SEND &&
        user.lFriendRequestStatus != M3UserData::REQUEST_STATUS_SENT)
        return false;
    if (lActiveTab == WinM3SocialIcon::MODE_GET &&
        user.lMyRequestStatus != M3UserData::REQUEST_STATUS_COMPLETED)
        return false;
    return !IsPlayer(user);
}

std::vector<std::shared_ptr<M3UserData>> WinM3Social::GetFriends() const {
    std::vector<std::shared_ptr<M3UserData>> friends;
    for (const auto& user : Game::me->FriendsList) {
        // The player's own level is brought up to date before the sort, or the ranking could show
        // an old place. This writes to the shared entry in FriendsList, although the method is
        // const.
        if (Game::me->IsStoreBuild() && IsPlayer(*user)) user->level = geo.lCurrentLevel;
        if (IsListed(*user)) friends.push_back(user);
    }
    // Highest level first; equal levels keep the order of FriendsList. Levels 5, 9, 5 become 9,
    // the first 5, the second 5.
    std::ranges::stable_sort(friends, std::greater(), [](const auto& user) { return user->level; });
    return friends;
}

void WinM3Social::MakeObjectsList() {
    for (auto& row : IconsList) CloseWin(row);
    IconsList.clear();
    for (const auto& user : GetFriends()) AddRow()->Set(lActiveTab, user);
    // The ranking always ends with the row that invites, so the text for an empty tab can't appear
    // there.
    if (lActiveTab == WinM3SocialIcon::MODE_LEADERBOARD) AddRow()->SetInvite();
    winTextBlock->bVisible = IconsList.empty();
    OffsetUpdate();
}

std::shared_ptr<WinM3SocialIcon> WinM3Social::AddRow() {
    auto row = winRows->NewChild<WinM3SocialIcon>();
    // The size must be set before Set or SetInvite, which lay out the row from it.
    row->SetSize(Px(kRefRowWidth), Px(kRefRowHeight));
    IconsList.push_back(row);
    return row;
}

void WinM3Social::Update() {
    for (const auto& row : IconsList) row->Update();
}

void WinM3Social::UpdateIconByNetID(std::string_view netid) {
    const auto row = std::ranges::find_if(
        IconsList, [netid](const auto& icon) { return icon->UserData && icon->UserData->netid == netid; });
    if (row != IconsList.end()) (*row)->Update();
}

// The pointer belongs to IconsList and must not be kept past the next MakeObjectsList.
const WinM3SocialIcon* WinM3Social::GetIconByFriendID(std::string_view id) const {
    for (const auto& row : IconsList)
        if (row->UserData && row->UserData->uid == id) return row.get();
    return nullptr;
}

// --- Scrolling

void WinM3Social::OffsetUpdate() {
    const int rows = int(IconsList.size());
    // The last row has no gap after it: 10 rows take 9 * 128.64 + 120.64 = 1278.4, and the border
    // of 75 at each end makes 1428.4.
    const int length = rows > 0 ? int((rows - 1) * step_y + Px(kRefRowHeight)) : 0;
    scroll.SetLength(length + 2 * border_offset, lHeight);
    for (int i = 0; i < rows; ++i) {
        WinM3SocialIcon& row = *IconsList[i];
        row.Move(CenterX(row), scroll.Offset() + border_offset + i * step_y);
        // A row that shows in part still counts as in sight. Social data is asked for only from
        // here, so a long list loads as it is scrolled.
        row.bVisible = row.y <= lHeight && row.y + row.lHeight >= 0;
        if (row.bVisible && row.UserData && !row.UserData->bSocialDataRequestSent)
            Game::As<Friends>().LoadSocialData(row.UserData->netid);
    }
}

void WinM3Social::onMouseDown(int x, int y) {
    scroll.Press(x, y);
}

void WinM3Social::onMouseMove(int x, int y) {
    if (scroll.Drag(x, y)) OffsetUpdate();
}

void WinM3Social::ProcessFrame(bool bProcessList) {
    WinM3Dialog::ProcessFrame(bProcessList);
    if (scroll.ProcessFrame()) OffsetUpdate();
}

// --- Touches and drawing

void WinM3Social::OnButtonClick(WinG* win) {
    if (win->sCommand == "set_tab") SetActiveTab(win->lParam0);
    // Five steps of 128.64 make a page of 643 before scaling.
    const int page = int(kPageRows * step_y);
    if (win->sCommand == "next") scroll.TurnPage(1, page);
    if (win->sCommand == "prev") scroll.TurnPage(-1, page);
    if (win->sCommand == "invite") Game::As<Friends>().InviteFriends();
    if (win->sCommand == "close_shop") Game::me->OpenSocial(false);
}

// The tabs that are not chosen stand behind the frame.
void WinM3Social::Render(bool) {
    if (!bVisible || IsReleased()) return;
    // Drawn from the last to the first, so that where tabs overlap the earlier one lies on top.
    // The base class is not called, so a new child of the window stays unseen until it is added to
    // the list below.
    for (size_t i = TabsList.size(); i-- > 0;)
        if (int(i) != lActiveTab) TabsList[i]->Render();
    for (WinG* win : std::initializer_list<WinG*>{
             winBack.get(), winRows.get(), TabsList[lActiveTab].get(), winCloseButton.get(),
             winBottomLine.get(), winTextBlock.get(), winNextButton.get(), winPrevButton.get()})
        win->Render();
}
