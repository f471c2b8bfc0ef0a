/*
 * Gives the economy rules a game to talk to, with a tank, star points and items held in plain
 * memory. The rules call back to place things, count stars and report what is missing, and the
 * results stay in public fields until an answer takes them. A fish or decoration has its position
 * in the list as its server index, so selling one moves all later ones down. Item data is read
 * once and copied for each player.
 */
#include "server/ScriptPlayer.h"

#include <ctime>
#include <fstream>
#include <iterator>

#include "SourceDir.h"
#include "aquarium/M3Aquarium.h"

namespace {

ItemDatabase ReadItems() {
    std::ifstream file(SourceDir() / "data/db/k7db.xml", std::ios::binary);
    const Bytes bytes{std::istreambuf_iterator<char>(file), {}};
    ItemDatabase items;
    // ConvertRecords is repeated until it returns true, so no one sees half-converted items.
    if (items.ParseXml(bytes))
        while (!items.ConvertRecords(PlayerState().lMaxGameLevel)) {
        }
    return items;
}

const ItemDatabase& ShippedItems() {
    // Parsed at the first call only. Players work on copies, because UpdateAchievState writes
    // counters into the items.
    static const ItemDatabase items = ReadItems();
    return items;
}

}  // namespace

ScriptPlayer::ScriptPlayer()
    : items(ShippedItems()), rules({geo, *this, items, nowhere, transport, clock, random, 10}) {
    rules.Init();
    rules.LoadDB();
}

void ScriptPlayer::WakeUp(const std::map<std::string, int>& values) {
    // The next life is a whole refill time away, not by chance a second.
    rules.nanodb.UpdateS("Users", "UID", "1", "LLT", std::to_string(std::time(nullptr)));
    for (const auto& [collumn, value] : values)
        rules.nanodb.UpdateS("Users", "UID", "1", collumn, std::to_string(value));
    // Written after the given values, so a caller cannot override it. SetGameStateFromDB has to be
    // last, as it reads what was written here.
    rules.nanodb.UpdateS("Users", "UID", "1", "LASTDAY", "0");
    rules.SetGameStateFromDB();
}

void ScriptPlayer::MessageBox(const std::string& text, const std::string&, int) {
    if (text == "sid_no_coins") sError = "not_enough_coins";
    if (text == "sid_no_prem") sError = "not_enough_prem";
}

void ScriptPlayer::UpdateAchievState(const std::string& id, int counter, int, bool, bool) {
    if (ItemDesc* achiev = items.GetAchievDesc(id)) achiev->Set("achiev_counter", std::to_string(counter));
}

// --- Stars

int ScriptPlayer::GetAquariumLevel(int id) {
    if (id < 0 || id >= int(items.DBAquariumsList.size())) return 0;
    // Asking for a tank without points creates an entry of 0 in StarPoints.
    int points = StarPoints[id], stars = 0;
    for (const int price : M3Aquarium(items.DBAquariumsList[id]).AquariumSPLevels) {
        // Prices are steps, not totals: with steps of 10 and 20, 35 points give two stars and 15
        // give one.
        if (points < price) break;
        points -= price;
        stars++;
    }
    return stars;
}

int ScriptPlayer::GetStarsNum() {
    int stars = 0;
    for (int id = 0; id < int(items.DBAquariumsList.size()); id++) stars += GetAquariumLevel(id);
    return stars;
}

int ScriptPlayer::DetAquariumSP() {
    const auto points = [&](const std::string& id) {
        const ItemDesc* item = items.GetObjectDesc(id);
        return item ? item->Int("sp") : 0;
    };
    int sum = 0;
    for (const TankFish& one : fish) sum += points(one.id);
    for (const std::string& one : decor) sum += points(one.substr(0, one.find(' ')));
    return sum;
}

// --- The tank

bool ScriptPlayer::ShowEmptyAquarium(int id) {
    fish.clear();
    decor.clear();
    geo.lCurrentAquariumID = id;
    return true;
}

bool ScriptPlayer::PlaceFish(const std::string& id, int, int lFoodState) {
    if (!items.GetFishDesc(id)) return false;
    fish.push_back({id, lFoodState});
    return true;
}

bool ScriptPlayer::PlaceDecor(const std::string& id, int, const DecorPlacement& place) {
    if (!items.GetDecorDesc(id)) return false;
    // Seven fields, the same as MoveDecor reads. Flipped, at x 12.7, depth 3 and scale step 2,
    // this gives "id 1 12 3 0 12 0".
    decor.push_back(id + (place.bFlip ? " 1 " : " 0 ") + std::to_string(int(place.x)) + " " +
                    std::to_string(place.lDepth) + " 0 " + std::to_string(place.lScaleSteps + 10) + " 0");
    return true;
}

bool ScriptPlayer::PlaceNewDecor(const std::string& id, int server_index) {
    return PlaceDecor(id, server_index, {});
}

std::string ScriptPlayer::MakeDecorDBDataString() {
    std::string layout;
    for (const std::string& one : decor) layout += (layout.empty() ? "dd " : " dd ") + one;
    return layout;
}

void ScriptPlayer::Process_ServerSellFish(int server_index, int, bool bProcessCoins) {
    if (server_index < 0 || server_index >= int(fish.size())) return;
    // Paid before the erase, which takes the id away.
    if (bProcessCoins) PayHalf(fish[server_index].id);
    fish.erase(fish.begin() + server_index);
}

void ScriptPlayer::Process_ServerSellDecor(int server_index, int, bool bProcessCoins) {
    if (server_index < 0 || server_index >= int(decor.size())) return;
    if (bProcessCoins) PayHalf(decor[server_index].substr(0, decor[server_index].find(' ')));
    decor.erase(decor.begin() + server_index);
}

void ScriptPlayer::PayHalf(const std::string& id) {
    // Whole coins only: a price of 25 pays 12.
    geo.lCoinsNum += items.GetObjectPrice(id) / 2;
}

void ScriptPlayer::ProcessFoodIncome(int coins, int gems) {
    lFoodCoins = coins;
    lFoodGems = gems;
    geo.lCoinsNum += coins;
    geo.lPremNum += gems;
    // The changes have been paid for. Left standing, those of fish that the next feeding does not
    // name would still be there.
    for (TankFish& one : fish) one.lFoodStateDelta = 0;
    rules.ProcessFoodIncome();
}
