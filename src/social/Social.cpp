/*
 * Updates the player's achievements, gifts and profile, and opens and closes the windows that show
 * them. With a server client, progress, gifts and profile changes are passed on to it; without
 * one, the daily gift is credited straight to the player state. Window pointers double as the sign
 * of what is open. An event that arrives during the daily gift is therefore parked in
 * geo.lEventID, and ProcessEvent shows it once that window is gone.
 */
#include "social/Social.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "social/WinM3Achievements.h"
#include "social/WinM3DailyGift2.h"
#include "social/WinM3Event.h"
#include "social/WinM3News.h"
#include "social/WinM3PlayerProfile.h"
#include "social/WinM3ProfileIconSelector.h"

namespace {
// Valid codes run from 1 to kIconCodes; everything else, 0 included, becomes 1.
int KnownIconCode(int icon_code) {
    return icon_code < 1 || icon_code > Social::kIconCodes ? 1 : icon_code;
}

// Without a server client, as in the development build
void TakeGift(PlayerState& geo, const Gift& gift) {
    switch (gift.kind) {
        case GiftKind::Coins:
            geo.lCoinsNum += gift.amount;
            break;
        case GiftKind::Gems:
            geo.lPremNum += gift.amount;
            break;
        case GiftKind::Booster:
            geo.BonusNum[gift.bonus] += gift.amount;
            break;
        case GiftKind::UnlimLives:
            geo.lUnlimLivesTimeSeconds += gift.amount;
            break;
    }
}

}  // namespace

// The id is lowercased for the look-up, and an unknown one changes nothing. With bDeltaCounter the
// counter is added to and the prize state left alone. With only bPrizeState, the prize state alone
// is written, even a negative one. With neither, the counter is replaced, and the prize state too
// unless it is below 0.
void Social::UpdateAchievState(const std::string& id, int counter, int prize_state, bool bDeltaCounter,
                               bool bPrizeState) {
    std::string name = id;
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    ItemDesc* achiev = GetAchievDesc(name);
    if (!achiev) return;
    // Added as double, since the sum of two ints could overflow before ToInt converts it.
    if (bDeltaCounter) counter = ToInt(double(achiev->Int("achiev_counter")) + counter);
    if (bDeltaCounter || !bPrizeState) achiev->Set("achiev_counter", std::to_string(counter));
    if (!bDeltaCounter && (bPrizeState || prize_state >= 0))
        achiev->Set("achiev_prize_state", std::to_string(prize_state));
    if (winAchiev) winAchiev->Update();
}

// Without "inctype" each level uses up its target. With targets 10, 20, 30, 40 a counter of 35
// leaves 25, then 5, which is below 30: rating 2. With "inctype" the targets are totals, so 35
// passes 10, 20 and 30 and stops at 40: rating 3.
int Social::GetAchievRating(const ItemDesc& achiev) {
    const bool bTotals = achiev.Flag("inctype");
    int counter = achiev.Int("achiev_counter");
    for (int level = 0; level < 5; level++) {
        const int target = achiev.Int("level_counter" + std::to_string(level));
        if (counter < target) return level;
        if (!bTotals) counter -= target;
    }
    return 5;
}

int Social::GetAchievsRating() {
    int rating = 0;
    for (const ItemDesc& achiev : DBAchievList) rating += GetAchievRating(achiev);
    return rating;
}

void Social::ProcessAchiev(const std::string& id, int add_val) {
    if (DataServer) DataServer->ProcessAchiev(id, add_val);
}

void Social::OpenAchievements(bool v) {
    OpenPlain(winAchiev, v);
}

void Social::OpenDailyGift(bool v) {
    if (OpenPlain(winDailyGift, v)) Update();
}

void Social::AcceptDailyGift(int id) {
    if (DataServer) {
        DataServer->AcceptDailyGift(id);
        return Update();
    }
    if (id >= 0 && id < int(kGifts.size())) TakeGift(geo, kGifts[id]);
    Update();
}

void Social::OpenEvent(bool v, int event_code) {
    if (v && winDailyGift) {
        geo.lEventID = event_code;
        return;
    }
    if (OpenPlain(winEvent, v) && !winEvent->Set(event_code)) CloseWin(winEvent);
}

void Social::ProcessEvent() {
    // The slot is emptied as the event is handed over, so it opens once; 0 means that none waits.
    if (geo.lEventID != 0 && !winDailyGift) OpenEvent(true, std::exchange(geo.lEventID, 0));
}

void Social::OpenNews(bool v) {
    OpenPlain(winNews, v);
}

void Social::OpenPlayerProfile(bool v) {
    if (!v) OpenProfileIconSelector(false);
    if (!v && winPlayerProfile) {
        // The edited name is held by the window, so it must be read before OpenPlain closes that.
        sPlayerName = winPlayerProfile->sPlayerNameBuffer;
        UpdatePlayerProfile();
    }
    OpenPlain(winPlayerProfile, v);
}

void Social::OpenProfileIconSelector(bool v) {
    OpenPlain(winProfileIconSelector, v);
}

void Social::UpdatePlayerProfile() {
    if (!DataServer) return;
    DataServer->UpdatePlayerProfile();
    DataServer->UpdateLeaderboard();
}

void Social::RequestFriendMode(const std::string& uid) {
    if (DataServer && DataServer->IsLogged()) DataServer->LoadFriendState(uid);
}

void Social::SetFriendMode(const std::string&) {
    bFriendViewMode = true;
}

void Social::ExitFriendMode() {
    bFriendViewMode = false;
    if (DataServer && DataServer->IsLogged()) DataServer->LoadState();
}

std::string Social::GetIconCodeFileName(int icon_code) {
    char name[32];
    std::snprintf(name, sizeof name, "avatars/icon_gamer_%03d.jpg", KnownIconCode(icon_code));
    return name;
}

std::string Social::GetTeamIconCodeFileName(int icon_code, bool bSmall) {
    return (bSmall ? "teams_icons/small/team_icon_" : "teams_icons/team_icon_") +
           std::to_string(KnownIconCode(icon_code)) + ".jpg";
}
