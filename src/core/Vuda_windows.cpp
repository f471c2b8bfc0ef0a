// How windows treat each other. On the main screen one is open at a time, with what belongs to it: whatever
// opens closes the others, and the message that lay there.
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3Message2B.h"
#include "social/WinM3ServerSync.h"

namespace {

// Whether this is where one of them is kept
template <auto... Fields>
bool IsOneOf(const OpenWindows& windows, const void* field) {
    return ((&(windows.*Fields) == field) || ...);
}

// Each row is a window of the main screen with what belongs to it. They close through the open operations,
// since some do more than close.
constexpr struct {
    bool (*has)(const OpenWindows& windows, const void* field);
    void (*close)(Vuda& game);
} kMainScreen[] = {
    {IsOneOf<&Vuda::winEditFish, &Vuda::winEditDecor, &Vuda::winSell>,
     [](Vuda& game) {
         game.OpenSell(false);
         game.OpenEditFish(false);
         game.OpenEditDecor(false);
         game.ClearSelection();
     }},
    {IsOneOf<&Vuda::winShop, &Vuda::winShopBuy, &Vuda::winItemEditor>,
     [](Vuda& game) {
         game.OpenShopBuy(false);
         if (game.winShop) game.OpenShop(false);  // the cover may be that of a board
     }},
    {IsOneOf<&Vuda::winAquariums>, [](Vuda& game) { game.OpenAquariums(false); }},
    {IsOneOf<&Vuda::winAchiev>, [](Vuda& game) { game.OpenAchievements(false); }},
    {IsOneOf<&Vuda::winLeaderboard>, [](Vuda& game) { game.OpenLeaderboard(false); }},
    {IsOneOf<&Vuda::winPlayerProfile, &Vuda::winProfileIconSelector>,
     [](Vuda& game) { game.OpenPlayerProfile(false); }},
    {IsOneOf<&Vuda::winNews>, [](Vuda& game) { game.OpenNews(false); }},
    {IsOneOf<&Vuda::winSocial>, [](Vuda& game) { game.OpenSocial(false); }},
    {IsOneOf<&Vuda::winTeams, &Vuda::winTeamInfo, &Vuda::winTeamMailbox>,
     [](Vuda& game) {
         game.OpenTeamMailbox(false);
         game.OpenTeamInfo(false);
         game.OpenTeams(false);
     }},
    {IsOneOf<&Vuda::winOptionsLang>, [](Vuda& game) { game.OpenOptionsLang(false); }},
    {IsOneOf<&Vuda::winOptionsGS>, [](Vuda& game) { game.OpenOptionsGS(false); }},
    {IsOneOf<&Vuda::winOptionsFB>, [](Vuda& game) { game.OpenOptionsFB(false); }},
    {IsOneOf<&Vuda::winOptionsX>, [](Vuda& game) { game.OpenOptionsX(false); }},
    {IsOneOf<&Vuda::winLastLevel, &Vuda::winBuyLives>,
     [](Vuda& game) {
         game.OpenBuyLives(false);
         game.OpenLastLevel(false);
     }},
    {IsOneOf<&Vuda::winDialog>, [](Vuda& game) { game.CloseDialog(); }},
};

// These come over anything.
constexpr auto IsMessage = IsOneOf<&Vuda::winMessage, &Vuda::winMessage2B, &Vuda::winServerSync,
                                   &Vuda::winTutorial, &Vuda::winAreaShade, &Vuda::winTutorialArrow>;

// These open without the player, who may not have read yet what lies there.
constexpr auto OpensByItself =
    IsOneOf<&Vuda::winDailyGift, &Vuda::winEvent, &Vuda::winLevelResult, &Vuda::winNoTurns>;

}  // namespace

bool Vuda::IsMainScreenFree() const {
    const bool bCovered = Root().GetCursorWin(geo.lWidth / 2, geo.lHeight / 2);
    const bool bUsed = selected_fish || decor || IsTankBusy();
    return !geo.bPlayMode && !winmap && !winLevelResult && !bCovered && !bUsed;
}

void Vuda::ClosePopups() {
    for (const auto& row : kMainScreen) row.close(*this);
}

void Vuda::OnWindowOpened(const void* field) {
    if (!IsMessage(*this, field)) {
        for (const auto& row : kMainScreen)
            if (!row.has(*this, field)) row.close(*this);
        if (!bTutorial && !OpensByItself(*this, field)) MessageBox();  // the tutorial cares for its own
        if (!bTutorial && winMessage) winMessage->Top();
        if (winMessage2B) winMessage2B->Top();  // it waits for an answer
    }
    if (!winServerSync) return;
    winServerSync->Top();  // nothing gets past this question
    winModalBlocker->Top();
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
