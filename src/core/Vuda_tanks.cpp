// Tanks and their stars, achievements, gifts: rules over the item database that several screens share.
#include <algorithm>
#include <cstdio>

#include "aquarium/AquaBack.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3AquariumSP.h"
#include "base/Numbers.h"
#include "core/CDictionary.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"

namespace {
// A code outside 1 to 68 falls back to 1, so both file name methods below stay within that range.
int KnownIconCode(int icon_code) {
    return icon_code < 1 || icon_code > 68 ? 1 : icon_code;
}
}  // namespace

M3Aquarium* Vuda::GetAquarium(int id) {
    for (const auto& tank : AquariumsList)
        if (tank->id == id) return tank.get();
    return nullptr;
}

// Takes the price of each star off the tank's points, one after the other: what is left counts toward the
// next.
void Vuda::SumStars(int id, int& stars, int& rest, int& amount) {
    // An unknown tank leaves zeros, so the three getters below answer 0 for it.
    stars = rest = amount = 0;
    const M3Aquarium* tank = GetAquarium(id);
    if (!tank) return;
    rest = tank->lAquariumSP;
    for (const int price : tank->AquariumSPLevels) {
        // Set before the check, so it ends as the price of the star not yet reached, or of the
        // last one when all are. With prices 100, 200 and 300, 250 points give 1 star, a rest of
        // 150 and an amount of 200.
        amount = price;
        if (rest < price) return;
        rest -= price;
        stars++;
    }
}

int Vuda::GetAquariumLevel(int id) {
    int stars, rest, amount;
    SumStars(id, stars, rest, amount);
    return stars;
}

int Vuda::GetAquariumSPNextLevel(int id) {
    int stars, rest, amount;
    SumStars(id, stars, rest, amount);
    // For those 250 points 200 - 150 = 50 are missing. From three stars on there is no next one.
    return stars >= 3 ? 0 : amount - rest;
}

double Vuda::GetAquariumLevelProgress(int id) {
    int stars, rest, amount;
    SumStars(id, stars, rest, amount);
    // With the same numbers 150 / 200 = 0.75. After the last star the rest may exceed the price,
    // so it is capped at 1; an amount of 0 must not become a divisor.
    return amount > 0 ? double(std::min(rest, amount)) / amount : 0;
}

int Vuda::GetStarsNum() {
    int stars = 0;
    for (int i = 0; i < int(AquariumsList.size()); i++) stars += GetAquariumLevel(i);
    return stars;
}

bool Vuda::SetActiveTank(int id) {
    if (!DataServer) return ShowEmptyAquarium(id);
    // Saved first, while the client has not yet been told of the new tank; the state is loaded
    // after the switch.
    DataServer->SaveDecor();
    DataServer->SetActiveTank(id);
    DataServer->LoadState();
    return true;
}

bool Vuda::NewBackground(std::string_view id) {
    const ItemDesc* desc = GetObjectDesc(id);
    if (!AquaBackground || !desc || desc->Text("cclass") != "back") return false;
    geo.bBackgroundFog = desc->Flag("fog");
    // Without the flag, blend and colour keep the values of an earlier background, so they count
    // only together with bBackgroundFog.
    if (geo.bBackgroundFog) {
        geo.fFogBlendMax = desc->Real("fog_blend_max");
        geo.dwFogColor = uint32_t(desc->Int("fog_color"));
    }
    geo.fBackgroundFishesScale = desc->Has("fishes_scale") ? desc->Real("fishes_scale") : 1;
    geo.fSwimZDepth = desc->Has("swim_z_depth") ? desc->Real("swim_z_depth") : 100;
    geo.fDecorMaxYRel = desc->Real("max_y");
    geo.fDecorMinYRel = desc->Real("min_y");
    geo.fDecorZCenterVal = desc->Real("zdivide");
    geo.fDecorMinYScale = desc->Real("min_y_scale");
    AquaBackground->SetBack(desc->Text("file"), desc->Text("filehp"), desc->Text("filehp_comp"));
    if (M3Aquarium* tank = GetAquarium(geo.lCurrentAquariumID)) tank->sBackID = id;
    return true;
}

bool Vuda::ShowEmptyAquarium(int id) {
    const M3Aquarium* tank = GetAquarium(id);
    if (!tank) return false;
    // Has to come before NewBackground, which notes the background in the tank with this id.
    geo.lCurrentAquariumID = id;
    geo.lAquariumSP = 0;
    // A copy, because NewBackground takes a view and assigns to sBackID, the very string it would
    // look at.
    NewBackground(std::string(tank->sBackID));
    if (winSP) winSP->Update();
    return true;
}

void Vuda::SetAquariumSP(int id, int sp) {
    if (M3Aquarium* tank = GetAquarium(id)) tank->lAquariumSP = sp;
}

void Vuda::ClearStore() {
    StoreList.clear();
}

void Vuda::SetStoreItem(int id, int num) {
    for (M3StoreItem& item : StoreList) {
        if (item.id != id) continue;
        item.num = num;
        return;
    }
    StoreList.push_back({id, num});
}

// With bDeltaCounter the counter is added and the prize state left alone. With bPrizeState alone
// only the prize state is set, even to a negative value. With neither, the counter is replaced,
// and the prize state too unless it is negative.
void Vuda::UpdateAchievState(const std::string& id, int counter, int prize_state, bool bDeltaCounter,
                             bool bPrizeState) {
    std::string name = id;
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    ItemDesc* achiev = GetAchievDesc(name);
    if (!achiev) return;
    // Summed in double, as two large ints could overflow.
    if (bDeltaCounter) counter = ToInt(double(achiev->Int("achiev_counter")) + counter);
    if (bDeltaCounter || !bPrizeState) achiev->Set("achiev_counter", std::to_string(counter));
    if (!bDeltaCounter && (bPrizeState || prize_state >= 0))
        achiev->Set("achiev_prize_state", std::to_string(prize_state));
}

// With inctype the targets are totals, otherwise each is counted on top of the last. For targets
// 10 and 20 a counter of 25 passes both with the flag, but only the first without it, as 25 - 10 =
// 15 falls short of 20.
int Vuda::GetAchievRating(const ItemDesc& achiev) {
    const bool bTotals = achiev.Flag("inctype");
    int counter = achiev.Int("achiev_counter");
    for (int level = 0; level < 5; level++) {
        const int target = achiev.Int("level_counter" + std::to_string(level));
        if (counter < target) return level;
        if (!bTotals) counter -= target;
    }
    return 5;
}

int Vuda::GetAchievsRating() {
    int rating = 0;
    for (const ItemDesc& achiev : DBAchievList) rating += GetAchievRating(achiev);
    return rating;
}

void Vuda::ProcessAchiev(const std::string& id, int add_val) {
    if (DataServer) DataServer->ProcessAchiev(id, add_val);
}

void Vuda::AcceptDailyGift(int id) {
    if (DataServer) {
        DataServer->AcceptDailyGift(id);
        return Update();
    }
    // Without a server the gift is booked here. Ids 4 to 7 pick from this table by id - 4, so 5
    // gives M3_BONUS_4; an id outside 0 to 8 adds nothing.
    static constexpr int kBoosters[] = {M3_BONUS_3, M3_BONUS_4, M3_BONUS_5, M3_BONUS_1};
    if (id == 0) geo.lCoinsNum += 500;
    if (id >= 1 && id <= 3) geo.lPremNum += id;
    if (id >= 4 && id <= 7) geo.BonusNum[kBoosters[id - 4]]++;
    if (id == 8) geo.lUnlimLivesTimeSeconds += 900;
    Update();
}

void Vuda::UpdatePlayerProfile() {
    if (!DataServer) return;
    DataServer->UpdatePlayerProfile();
    DataServer->UpdateLeaderboard();
}

void Vuda::RequestFriendMode(const std::string& uid) {
    if (DataServer && DataServer->IsLogged()) DataServer->LoadFriendState(uid);
}

void Vuda::SetFriendMode(const std::string&) {
    bFriendViewMode = true;
}

void Vuda::ExitFriendMode() {
    bFriendViewMode = false;
    if (DataServer && DataServer->IsLogged()) DataServer->LoadState();
}

std::string Vuda::GetIconCodeFileName(int icon_code) {
    char name[32];
    // Padded to three digits, unlike the team icons: 7 gives icon_gamer_007.jpg here, but
    // team_icon_7.jpg there.
    std::snprintf(name, sizeof name, "avatars/icon_gamer_%03d.jpg", KnownIconCode(icon_code));
    return name;
}

std::string Vuda::GetTeamIconCodeFileName(int icon_code, bool bSmall) {
    return (bSmall ? "teams_icons/small/team_icon_" : "teams_icons/team_icon_") +
           std::to_string(KnownIconCode(icon_code)) + ".jpg";
}

std::string Vuda::GetString(std::string_view sid) const {
    return geo.Dict ? geo.Dict->GetString(sid) : std::string(sid);
}

void Vuda::SetLang(const std::string& lang_id) {
    geo.SetLang(lang_id, Bind(this, &Vuda::Update));
}
