/*
 * Builds the dialog from the top down: the text, then for each aquarium a panel of figures with
 * its button below, and at last the height, taken from the lowest button. The constructor prepares
 * only the width and the close button, so Set has to follow before the dialog is complete. Each
 * button carries a command, which ProcessCommand turns into a call on the ServerAccount behind
 * Game::me->DataServer.
 */
#include "social/WinM3ServerSync.h"

#include <chrono>
#include <cstdio>

#include "engine/GeoS.h"
#include "game/Game.h"
#include "platform/Clock.h"
#include "server/ServerAccount.h"

namespace {

constexpr double kRefWidth = 1100, kRefPanelWidth = 440, kRefPanelHeight = 434;

// "Today 14:05", or 2026-12-21 14:05, on the player's clock
std::string LocalTimeText(const Clock& clock, int64_t unix_seconds) {
    using namespace std::chrono;
    const CalendarDay day = clock.Day(unix_seconds);
    // The year is compared too, since the same dayOfYear comes back every year.
    const auto isDay = [&](int64_t other) {
        const CalendarDay same = clock.Day(other);
        return same.year == day.year && same.dayOfYear == day.dayOfYear;
    };
    const int64_t now = clock.UnixSeconds();
    char text[40];
    // A day.second of 50700 gives 50700 / 3600 = 14 and 845 % 60 = 5. The space in front parts the
    // hour from the word or the date that is put before it.
    std::snprintf(text, sizeof text, " %02d:%02d", day.second / 3600, day.second / 60 % 60);
    if (isDay(now)) return Game::me->GetString("sid_today") + text;
    if (isDay(now - 24 * 3600)) return Game::me->GetString("sid_yesterday") + text;
    // dayOfYear counts from 0, as it is added to 1 January: 354 in 2026 gives 21 December.
    const year_month_day date = sys_days(year(day.year) / January / 1) + days(day.dayOfYear);
    // The buffer is used again for the date, so the hour is copied out first.
    const std::string hour = text;
    std::snprintf(text, sizeof text, "%04d-%02u-%02u", day.year, unsigned(date.month()),
                  unsigned(date.day()));
    return text + hour;
}

}  // namespace

WinM3ServerSync::WinM3ServerSync(GeoS& geo) : WinM3MessageBase(geo, 300) {
    CloseWin(winIcon);  // the close button takes the dolphin's corner
    Resize(Px(kRefWidth), lHeight);
    winTextBlock->SetSize(Px(kRefWidth - 2 * kRefMargin), 0);
    AddCloseButton();
}

void WinM3ServerSync::Set(const AquariumFigures& here, const AquariumFigures& there) {
    const Game& game = *Game::me;
    // The text comes first because the panels are placed from its lower edge.
    LayText(game.GetString("sid_server_sync_conflict") + "\n" + game.GetString("sid_other_gone"), 50);
    AddAquarium(0, "sid_this_device", here, "resolve_sync_keep_local_state");
    AddAquarium(1, "sid_other_device", there, "resolve_sync_load_server_state");
    // AddAquarium makes its button after its panel, so the last child is the second button, and
    // its lower edge gives the height. A child added after it would be measured instead.
    const WinG& button = Child(List.size() - 1);
    Resize(lWidth, button.y + button.lHeight + Px(kRefMargin));
    winCloseButton->Move(lWidth - winCloseButton->lWidth + Px(8), -Px(8));
    MoveToCenter();
}

void WinM3ServerSync::AddAquarium(int number, const char* title, const AquariumFigures& aquarium,
                                  const char* command) {
    const Game& game = *Game::me;
    // Three equal gaps: (1100 - 2 * 440) / 3 is about 73, so the panels start at about 73 and 587
    // and the same 73 is left at the right.
    const double gap = (lWidth - 2 * Px(kRefPanelWidth)) / 3;
    auto panel = NewChild<WinG>();
    panel->SetSize(Px(kRefPanelWidth), Px(kRefPanelHeight));
    panel->Move(gap + number * (gap + panel->lWidth), winTextBlock->y + winTextBlock->lHeight + Px(32));
    SetPanelFill(*panel);
    AddLine(*panel, 20, 46, 0xF8DB4F, game.GetString(title));
    // Without a time the line is left out. The others have fixed places and don't move up.
    if (aquarium.lTime) AddLine(*panel, 76, 38, 0xEAF6FF, LocalTimeText(geo.platform.clock, aquarium.lTime));
    AddLine(*panel, 128, 66, 0xFFFFFF, game.GetString("sid_level") + " " + std::to_string(aquarium.lLevel));
    AddFigure(*panel, 212, "interface/icon_tab_fish_2.png", aquarium.lFishes);
    AddFigure(*panel, 282, "interface/coin.png", aquarium.lCoins);
    AddFigure(*panel, 352, "interface/prem_shop_item_gem_2.png", aquarium.lGems);

    auto button = AddButton(ButtonColor::Green, command, 310, 90);
    button->Move(panel->x + (panel->lWidth - button->lWidth) / 2, panel->y + panel->lHeight + Px(24));
    button->SetText(game.GetString("sid_keep"), 0.5 * button->lHeight);
    button->SetTextColor(0xE4F66B);
}

std::shared_ptr<WinText> WinM3ServerSync::AddLine(WinG& panel, double ref_y, double ref_height,
                                                  uint32_t color, const std::string& text) {
    auto line = panel.NewChild<WinText>();
    line->SetColor(color);
    line->SetText(text, Px(ref_height));
    line->FitToWidth(panel.lWidth - Px(40));
    line->Move((panel.lWidth - line->lWidth) / 2, Px(ref_y));
    return line;
}

// In columns, so that the two aquariums can be compared at a glance
void WinM3ServerSync::AddFigure(WinG& panel, double ref_y, const char* picture, int figure) {
    const auto icon = NewPicture(panel, picture, Px(60));
    icon->Move(Px(110), Px(ref_y));
    const auto line = AddLine(panel, 0, 50, 0xFFFFFF, Int2String(figure));
    // This replaces the centring done by AddLine: the figures of a panel all start at 190, level
    // with the middle of their pictures.
    line->Move(Px(190), Px(ref_y) + (icon->lHeight - line->lHeight) / 2);
}

// Every answer closes the dialog.
bool WinM3ServerSync::ProcessCommand(const std::string& command) {
    Game& game = *Game::me;
    game.ServerSyncConflictMessage(false);
    auto* account = dynamic_cast<ServerAccount*>(game.DataServer.get());
    // The cast gives null without a server or with one of another kind; then the answer has
    // nothing to act on.
    if (!account) return true;
    if (command == "resolve_sync_load_server_state") {
        // The conflict is marked as settled before the account is told to load or to sync. Closing
        // the dialog leaves the mark as it is.
        account->bServerSyncConflict = false;
        account->MSyncLoad();
    }
    if (command == "resolve_sync_keep_local_state") {
        account->bServerSyncConflict = false;
        account->MSync(true);
    }
    if (command == "close") {
        game.MessageBox(game.GetString("google_play_sync_off"), "close_message_box");
        account->SetGSConnect(false);
    }
    return true;
}
