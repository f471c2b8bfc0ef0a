/*
 * Plays the game in numbers to find out how many levels each star of each tank takes.
 * PlayThroughTanks lets a Player win levels in the order of the database and shop after each one
 * until the tank's points reach the next star. RoadTable prints the result, and CheckRoad turns it
 * into problems. Coins, levels and stars go along from tank to tank, while fish and decorations
 * start anew.
 */
#include "check/Economy.h"

#include <algorithm>
#include <cstdio>

#include "aquarium/M3Aquarium.h"
#include "check/Check.h"
#include "engine/Prices.h"
#include "records/ItemDatabase.h"

namespace {

constexpr int kTurnsLeft = 4;                 // when a level is won, usually
constexpr int kFish = 20, kDecorations = 40;  // a well filled tank
constexpr int kPatience = 12;                 // levels to save for one thing

struct Shelf {
    std::vector<const ItemDesc*> offers;
    size_t room;              // for so many in a tank
    std::vector<int> inTank;  // prices, the lowest first
};

class Player {
public:
    explicit Player(const DataFolder& data)
        : fish{data.OfClass("fish"), kFish, {}}, decorations{data.OfClass("decor"), kDecorations, {}} {}

    // Each star won so far raises the income of all later levels, so a change to the points of an
    // early tank also moves the later ones.
    void Win(const ItemDesc& level) {
        // The board and the window of the result each pay the coins of the level.
        income = 2 * level.Int("coins") + kCoinsPerTurn * kTurnsLeft + kCoinsPerStar * stars;
        coins += income, ++levels;
    }
    // Spends the coins on two decorations for each fish, always the dearest that is worth the patience.
    void Shop() {
        // With 3 fish and 6 decorations, 3 * 2 <= 6 picks a fish next; in an empty tank a fish
        // comes first, too. If that shelf has nothing to wish for, the other one gets its turn.
        // The loop ends because a purchase always costs more than the swap gives back.
        for (;;) {
            Shelf* shelf = fish.inTank.size() * 2 <= decorations.inTank.size() ? &fish : &decorations;
            if (Wish(*shelf) == 0) shelf = shelf == &fish ? &decorations : &fish;
            const int price = Wish(*shelf);
            if (price == 0) ++patience;  // the tank can't get better so: time to save for dearer things
            // A wish that is too dear for now isn't replaced by a cheaper one: the coins stay for
            // the next level.
            if (price == 0 || price > coins) return;
            Buy(*shelf, price);
        }
    }
    // Coins that are left, the levels and the stars stay; only the tank's own state begins again.
    void GoToNextTank() {
        fish.inTank.clear(), decorations.inTank.clear();
        spent = 0, patience = kPatience;
    }
    int Points() const {
        int points = 0;
        for (const Shelf* shelf : {&fish, &decorations})
            for (const int price : shelf->inTank) points += ItemDatabase::PriceToSP(price);
        return points;
    }

    Shelf fish, decorations;
    int levels = 0, stars = 0;
    int spent = 0;   // on this tank
    int income = 0;  // of the last level

private:
    // The dearest offer that is unlocked and within reach, or 0 when it wouldn't improve the
    // shelf. With an income of 100 and a patience of 12, prices up to 1200 count. A full shelf
    // needs a strictly higher price than its cheapest piece, or the player would swap equal things
    // and lose half the price each time.
    int Wish(const Shelf& shelf) const {
        int wish = 0;
        for (const ItemDesc* item : shelf.offers)
            if (const int price = item->Int("price");
                item->Int("level") <= levels + 1 && price <= income * patience)
                wish = std::max(wish, price);
        const bool isBetter = shelf.inTank.size() < shelf.room || shelf.inTank.front() < wish;
        return isBetter ? wish : 0;
    }
    void Buy(Shelf& shelf, int price) {
        // On a full shelf whose cheapest piece cost 300, buying for 1000 takes 850 coins in all:
        // 1000 paid, 150 returned. spent counts the same net sum.
        coins -= price, spent += price;
        if (shelf.inTank.size() == shelf.room) {  // the cheapest makes room, for half its price
            coins += shelf.inTank.front() / 2, spent -= shelf.inTank.front() / 2;
            shelf.inTank.erase(shelf.inTank.begin());
        }
        // Keeps the prices sorted, since Wish and the swap above take the front as the cheapest.
        shelf.inTank.insert(std::lower_bound(shelf.inTank.begin(), shelf.inTank.end(), price), price);
    }

    int coins = 0, patience = kPatience;
};

}  // namespace

std::vector<TankRoad> PlayThroughTanks(const DataFolder& data) {
    std::vector<TankRoad> roads;
    Player player(data);
    const auto levels = data.OfClass("level");
    for (const ItemDesc* record : data.OfClass("aquarium")) {
        const M3Aquarium tank(*record);
        TankRoad road;
        int points = 0;
        for (int star = 0; star < 3; ++star) {
            if (!roads.empty() && star == 0) road.opensAt = roads.back().starsAt[1];
            // The database gives the points of a star on top of the star before: 100, 200 and 300
            // mean totals of 100, 300 and 600.
            points += tank.AquariumSPLevels[star];
            while (player.Points() < points && player.levels < int(levels.size())) {
                player.Win(*levels[player.levels]);
                player.Shop();
            }
            // Here the levels have run out. The stars not reached keep their 0, which CheckRoad
            // looks for.
            if (player.Points() < points) break;
            road.starsAt[star] = player.levels, ++player.stars;
        }
        road.coins = player.spent, road.income = player.income;
        roads.push_back(road);
        player.GoToNextTank();
    }
    return roads;
}

std::string RoadTable(const DataFolder& data) {
    std::vector<const ItemDesc*> items = data.OfClass("fish");
    const auto decorations = data.OfClass("decor");
    items.insert(items.end(), decorations.begin(), decorations.end());
    const std::vector<TankRoad> roads = PlayThroughTanks(data);
    std::string table =
        "levels won until it opens  star 1  star 2  star 3   coins spent  a level pays   new in the shop\n";
    for (size_t i = 0; i < roads.size(); ++i) {
        const TankRoad& road = roads[i];
        int news = 0, lowest = 0, highest = 0;
        for (const ItemDesc* item : items) {
            const int level = item->Int("level"), price = item->Int("price");
            // A tank that opens after 120 levels, with the next one after 260, shows the things of
            // levels 121 to 260. This fits Wish, which offers a thing of level 121 once 120 are
            // won. The last tank has no upper end.
            if (level <= road.opensAt || (i + 1 < roads.size() && level > roads[i + 1].opensAt)) continue;
            lowest = news++ == 0 ? price : std::min(lowest, price), highest = std::max(highest, price);
        }
        char line[200];
        std::snprintf(line, sizeof line, "tank %zu %18d %7d %7d %7d %13d %13d   %d for %d to %d\n", i + 1,
                      road.opensAt, road.starsAt[0], road.starsAt[1], road.starsAt[2], road.coins,
                      road.income, news, lowest, highest);
        table += line;
    }
    return table;
}

// Messages count aquariums from 0 and RoadTable counts from 1, so aquarium 1 here is tank 2 there.
Problems CheckRoad(const DataFolder& data) {
    Problems problems;
    const std::vector<TankRoad> roads = PlayThroughTanks(data);
    for (size_t i = 0; i < roads.size(); ++i)
        if (roads[i].starsAt[2] == 0)
            problems.push_back("db/k7db.xml: aquarium " + std::to_string(i) +
                               ": all levels don't pay enough for its three stars");
    // A new player has the second tank in sight, but has to work for it.
    if (roads.size() > 1 && (roads[1].opensAt < 100 || roads[1].opensAt > 200))
        problems.push_back("db/k7db.xml: aquarium 1: opens after " + std::to_string(roads[1].opensAt) +
                           " levels, not 100 to 200");
    return problems;
}
