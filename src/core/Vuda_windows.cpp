// What closes a window besides its own buttons.
#include "core/Vuda.h"
#include "engine/GeoS.h"

namespace {

// In the order in which they close. It goes through the open operations, since some do more than close.
constexpr struct {
    void (*close)(Game&);
    unsigned occasions;
} kClosedBy[] = {
    {[](Game& game) { game.OpenLevelEditor(false); }, BOARD_CLOSES},
    {[](Game& game) { game.OpenOptionsLevelExit(false); }, BOARD_CLOSES},
    {[](Game& game) { game.OpenBuyBonus(false); }, BOARD_CLOSES},
    {[](Game& game) { game.OpenAchievements(false); },
     PLAY_PRESSED | LEVEL_STARTS | POPUPS_CLOSE | SHOP_OPENS | SOCIAL_OPENS},
    {[](Game& game) { game.OpenShop(false); },
     PLAY_PRESSED | LEVEL_STARTS | POPUPS_CLOSE | ACHIEVEMENTS_OPEN},
    {[](Game& game) { game.OpenEditFish(false); }, BOARD_OPENS | POPUPS_CLOSE},
    {[](Game& game) { game.OpenEditDecor(false); }, BOARD_OPENS | POPUPS_CLOSE},
    {[](Game& game) { game.OpenSocial(false); }, PLAY_PRESSED | LEVEL_STARTS | POPUPS_CLOSE},
    {[](Game& game) { game.OpenTeams(false); }, PLAY_PRESSED | BOARD_OPENS},
    {[](Game& game) { game.OpenTeamInfo(false); }, BOARD_OPENS},
    {[](Game& game) { game.OpenTeamMailbox(false); }, BOARD_OPENS},
    {[](Game& game) { game.OpenNews(false); },
     PLAY_PRESSED | BOARD_OPENS | POPUPS_CLOSE | SHOP_OPENS | ACHIEVEMENTS_OPEN | SOCIAL_OPENS},
    {[](Game& game) { game.OpenLeaderboard(false); }, PLAY_PRESSED | BOARD_OPENS | POPUPS_CLOSE},
    {[](Game& game) { game.OpenPlayerProfile(false); }, PLAY_PRESSED | BOARD_OPENS | POPUPS_CLOSE},
    {[](Game& game) { game.OpenProfileIconSelector(false); }, BOARD_OPENS},
};

}  // namespace

void Vuda::CloseWindows(Occasion occasion) {
    for (const auto& row : kClosedBy)
        if (row.occasions & occasion) row.close(*this);
}

void Vuda::OpenMainInterface(bool v) {
    ShowHud(v);
    if (v) {
        OpenNoTurns(false);
        OpenLevelResult(false);
        OpenLevel(false);
        FadeTank(0xFFFFFF);
        Update();
    }
    geo.bPlayMode = !v;
}

void Vuda::UpdateInterfaceOnPlayMode() {
    ShowHud(!geo.bPlayMode);
    UpdateCounters();
    if (geo.bPlayMode) OpenLastLevel(false);
}
