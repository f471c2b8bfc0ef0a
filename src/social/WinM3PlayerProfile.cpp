/*
 * Shows the player's portrait and name, with a button to change each. The portrait is laid out
 * first, then the name box beside it, then the buttons, each measured from the ones before. A new
 * name arrives through OnSoftKeyboard, which passes it to the display, the game and the server; a
 * new portrait is chosen in another dialog, which calls UpdateIcon.
 */
#include "social/WinM3PlayerProfile.h"

#include <algorithm>

#include "base/Utf8.h"
#include "engine/GeoS.h"
#include "game/Game.h"
#include "social/Social.h"

namespace {
constexpr double kRefLeft = 98, kRefTop = 87, kRefIconSize = 220;
}

WinM3PlayerProfile::WinM3PlayerProfile(GeoS& geo)
    : WinM3SocialDialog(geo, Game::me->GetString("sid_your_profile"), 485) {
    winIcon = NewChild<WinM3Portrait>();
    winIcon->SetSize(Px(kRefIconSize), Px(kRefIconSize));
    winIcon->Move(Px(kRefLeft), Px(kRefTop));
    // The added 1 keeps the border visible where Px(4) falls below one pixel.
    winIcon->SetBorder(1 + int(Px(4)));
    UpdateIcon();
    AddName();
    AddButtons();
}

void WinM3PlayerProfile::UpdateIcon() {
    // Portrait codes start at 1. A player with code 0 sees portrait 1, since 0 would make Set turn
    // to the web address, which is empty here.
    winIcon->Set(std::max(Game::me->lPlayerIconCode, 1));
}

void WinM3PlayerProfile::AddName() {
    winNameBox = NewChild<WinG>();
    winNameBox->SetSize(Px(515), Px(78));
    winNameBox->Move(winIcon->x + winIcon->lWidth + Px(40), winIcon->y);
    winNameBox->SetTech("font");
    winNameBox->lRoundRect = int(Px(32));
    winNameBox->SetGradientFill(0xFF0A4C9E, 0xFF1676D8);
    winName = winNameBox->NewChild<WinText>();

    // The name from the games service only stands in for a missing one: it is shown and can be
    // edited, but is not stored as the player's own until the keyboard delivers it.
    const std::string& name =
        Game::me->sPlayerName.empty() ? geo.sGameServicePlayerName : Game::me->sPlayerName;
    UpdateName(std::string(FirstUnits(name, lNameMaxLen)));
}

void WinM3PlayerProfile::UpdateName(const std::string& text) {
    // The buffer holds the full text, which the keyboard starts from when it is opened again.
    sPlayerNameBuffer = text;
    winName->SetText(text, Px(55));
    winName->FitToWidth(winNameBox->lWidth - Px(32));
    winName->Move((winNameBox->lWidth - winName->lWidth) / 2, (winNameBox->lHeight - winName->lHeight) / 2);
}

// An empty text is stored too; the next time the dialog is made, the service's name then appears
// again.
void WinM3PlayerProfile::OnSoftKeyboard(const std::string& text) {
    UpdateName(text);
    Game::me->sPlayerName = text;
    if (Game::me->DataServer) Game::me->DataServer->UpdatePlayerProfile();
}

void WinM3PlayerProfile::AddButtons() {
    const auto add = [&](const char* command, const char* sid) {
        auto button = AddButton(ButtonColor::Green, command, 0, 0);
        button->SetSize(0.37 * (lWidth + 4), Px(90));
        button->SetText(Game::me->GetString(sid), 0.6 * button->lHeight);
        button->Move(winIcon->x, winIcon->y + winIcon->lHeight + Px(20));
        return button;
    };
    add("select_profile_icon", "sid_change_profile_icon");
    const auto name = add("open_soft_keyboard", "sid_change_profile_name");
    // Both buttons start at the portrait's left edge; this one moves so that its right edge meets
    // that of the name box.
    name->Move(winNameBox->x + winNameBox->lWidth - name->lWidth, name->y);
}

void WinM3PlayerProfile::OnButtonClick(WinG* win) {
    Social& game = Game::As<Social>();
    if (win->sCommand == "select_profile_icon") game.OpenProfileIconSelector(true);
    if (win->sCommand == "open_soft_keyboard")
        geo.OpenSoftKeyboard(true, this, sPlayerNameBuffer, lNameMaxLen);
    if (win->sCommand == "close") game.OpenPlayerProfile(false);
}
