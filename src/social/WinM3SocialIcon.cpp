/*
 * Builds one row of the friends window and turns its button into server calls. Set or SetInvite
 * lays out the portrait, the name and then either the level or the button, all measured from the
 * row's size. Update picks the picture, caption and command of the button from the mode and the
 * state of the request, and OnButtonClick acts on that command alone. So the command is what ties
 * the look of the button to its effect.
 */
#include "social/WinM3SocialIcon.h"

#include "game/Game.h"
#include "screens/ScreenLook.h"
#include "social/Friends.h"

WinM3SocialIcon::WinM3SocialIcon(GeoS& geo) : WinG(geo) {
    SetTech("font");
    lRoundRect = int(Px(40));
    SetBackColor(0x2F93E8);
    winPlayerIcon = NewChild<WinM3Portrait>();
    winPlayerIcon->SetTech("alpha_sprite");
    winPlayerIcon->SetShader("sprite_copy_a_pma");
    winName = NewChild<WinText>();
    winName->SetShadow(kCaptionHalo, 0.5);
}

void WinM3SocialIcon::Set(int mode, const std::shared_ptr<M3UserData>& user) {
    lMode = mode;
    // Stored first, because SetPortrait and AddLevel read it.
    UserData = user;
    SetPortrait();
    SetName(user->name);
    if (mode == MODE_LEADERBOARD) {
        AddLevel();
    } else {
        AddActionButton();
        Update();
    }
}

// UserData stays null and lMode stays at the ranking, so a later Update leaves this button as it
// is.
void WinM3SocialIcon::SetInvite() {
    SetPortrait();
    SetName(Game::me->GetString("sid_invite_friend"));
    AddActionButton();
    SetAction("interface/social_invite_button.png", "", "invite");
}

void WinM3SocialIcon::SetPortrait() {
    const double side = 0.8 * lHeight;
    winPlayerIcon->SetSize(side, side);
    winPlayerIcon->Move(Px(4) + 0.1 * lHeight, (lHeight - winPlayerIcon->lHeight) / 2);
    // A friend without an icon, and the row that invites, get the common picture.
    if (UserData && UserData->icon)
        winPlayerIcon->Set(0, *UserData->icon, "interface/friend_icon_alpha.jpg");
    else
        winPlayerIcon->SetImage("interface/social_friend_icon.png");
}

void WinM3SocialIcon::SetName(const std::string& name) {
    winName->SetText(name, Px(60));
    // Placed from the portrait's right edge, so SetPortrait has to run before.
    winName->Move(winPlayerIcon->x + winPlayerIcon->lWidth + Px(20), (lHeight - winName->lHeight) / 2);
}

void WinM3SocialIcon::AddLevel() {
    const auto icon = NewPicture(*this, "interface/social_level_icon.png", 0.5 * lHeight);
    // Laid out from the right: the picture starts 100 before the end of the row, and the number
    // ends 20 before the picture, however many digits it has.
    icon->Move(lWidth - Px(100), (lHeight - icon->lHeight) / 2);
    winLevel = NewChild<WinText>();
    winLevel->SetShadow(kCaptionHalo, 0.5);
    winLevel->SetText(std::to_string(UserData->level), Px(70));
    winLevel->Move(icon->x - Px(20) - winLevel->lWidth, (lHeight - winLevel->lHeight) / 2);
}

void WinM3SocialIcon::AddActionButton() {
    winActionButton = NewChild<WinButton>();
    winActionButton->SetSize(Px(0.8 * 256), Px(0.8 * 128));
    winActionButton->Move(lWidth - Px(20) - winActionButton->lWidth,
                          (lHeight - winActionButton->lHeight) / 2);
    winActionButton->SetShader("sprite_copy_a");
    winActionButton->SetTextOffset(Px(2), Px(16));
    winActionButton->SetClickAnimation(true, 0, Px(4));
    winActionButton->pOnButtonClick = Bind(this, &WinM3SocialIcon::OnButtonClick);
}

void WinM3SocialIcon::SetAction(const char* image, const char* caption, const char* command) {
    winActionButton->SetImage(image);
    // An empty caption stands for a button that is only a picture, and no text is looked up for
    // it.
    winActionButton->SetText(*caption ? Game::me->GetString(caption) : "", Px(40));
    winActionButton->SetTextShadow(kCaptionHalo, 0.6);
    winActionButton->sCommand = command;
}

// Sending and taking have one look each, as those tabs list only friends in the fitting state. In
// the tab for asking, any state but DEFAULT shows the clock, whose empty command matches nothing
// in OnButtonClick, so a friend can't be asked twice.
void WinM3SocialIcon::Update() {
    if (!UserData || lMode == MODE_LEADERBOARD) return;
    if (lMode == MODE_SEND)
        return SetAction("interface/social_send_button_back.png", "sid_live_send", "send_live");
    if (lMode == MODE_GET)
        return SetAction("interface/social_get_button_back.png", "sid_live_get", "accept_live");
    if (UserData->lMyRequestStatus == M3UserData::REQUEST_STATUS_DEFAULT)
        SetAction("interface/social_ask_button_back.png", "sid_live_ask", "request_live");
    else
        SetAction("interface/social_clock_icon.png", "", "");  // the friend's turn
}

// The answer changes the friend, and then the row.
void WinM3SocialIcon::OnButtonClick(WinG* win) {
    // Stands before the checks because inviting needs neither a server nor a friend, and this row
    // has none.
    if (win->sCommand == "invite") return Game::As<Friends>().InviteFriends();
    IServer* server = Game::me->DataServer.get();
    if (!server || !UserData) return;
    if (win->sCommand == "request_live") RequestLive();
    if (win->sCommand == "send_live") server->SendLive(UserData->uid);
    if (win->sCommand == "accept_live") server->GetLive(UserData->uid);
}

// A friend whom the game server doesn't know yet is asked by the id on the social network.
void WinM3SocialIcon::RequestLive() {
    // Read without a check: OnButtonClick has already made sure that there is a server and a
    // friend.
    IServer& server = *Game::me->DataServer;
    if (Game::me->IsStoreBuild() && UserData->uid == "0")
        server.LiveRequest(UserData->netid, 1);
    else
        server.LiveRequest(UserData->uid);
}
