#include "social/WinM3ServerSync.h"

#include <chrono>
#include <cstdio>

#include "engine/GeoS.h"
#include "game/Game.h"
#include "platform/Clock.h"
#include "server/ServerAccount.h"

namespace {

// 2026-12-25  14:05:09, on the player's clock
std::string LocalTimeText(const Clock& clock, int64_t unix_seconds) {
    using namespace std::chrono;
    const CalendarDay day = clock.Day(unix_seconds);
    const year_month_day date = sys_days(year(day.year) / January / 1) + days(day.dayOfYear);
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u  %02d:%02d:%02d", day.year, unsigned(date.month()),
                  unsigned(date.day()), day.second / 3600, day.second / 60 % 60, day.second % 60);
    return text;
}

}  // namespace

WinM3ServerSync::WinM3ServerSync(GeoS& geo) : WinM3Message2B(geo) {
    CloseWin(winIcon);  // the close button takes the dolphin's corner
    winTextBlock2 = AddParagraph(lRefWidth - 2 * kRefMargin, 0);
    winTextBlock2->SetColor(0x70826E);
    AddCloseButton();
}

void WinM3ServerSync::Set(uint32_t time, uint32_t level, uint32_t prem, uint32_t coins) {
    const Game& game = *Game::me;
    WinM3Message2B::Set(game.GetString("sid_server_sync_conflict"), game.GetString("sid_load"),
                        "resolve_sync_load_server_state", game.GetString("sid_continue"),
                        "resolve_sync_keep_local_state");
    const auto line = [&](const char* text_id, const std::string& value) {
        return game.GetString(text_id) + " : " + value;
    };
    winTextBlock2->SetText(line("sid_save_time", LocalTimeText(geo.platform.clock, time)) + "\n" +
                               line("sid_level", Int2String(int(level))) + "\n" +
                               line("sid_prem", Int2String(int(prem))) + "\n" +
                               line("sid_coins", Int2String(int(coins))),
                           Px(40));

    const int more = int(Px(kRefMargin)) + winTextBlock2->lHeight;
    winTextBlock2->Move(CenterX(*winTextBlock2), winTextBlock->y + winTextBlock->lHeight + Px(kRefMargin));
    Resize(lWidth, lHeight + more);
    for (const auto& button : {winLoadButton, winContinueButton}) button->Move(button->x, button->y + more);
    winCloseButton->Move(lWidth - winCloseButton->lWidth + Px(8), -Px(8));
    MoveToCenter();
}

// Every answer closes the dialog.
bool WinM3ServerSync::ProcessCommand(const std::string& command) {
    Game& game = *Game::me;
    game.ServerSyncConflictMessage(false);
    auto* server = dynamic_cast<ServerAccount*>(game.DataServer.get());
    if (!server) return true;
    if (command == "resolve_sync_load_server_state") {
        server->bServerSyncConflict = false;
        server->MSyncLoad();
    }
    if (command == "resolve_sync_keep_local_state") {
        server->bServerSyncConflict = false;
        server->MSync(true);
    }
    if (command == "close") {
        game.MessageBox(game.GetString("google_play_sync_off"), "close_message_box");
        server->SetGSConnect(false);
    }
    return true;
}
