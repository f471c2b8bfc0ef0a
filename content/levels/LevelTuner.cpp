#include "levels/LevelTuner.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <mutex>
#include <set>

#include "db/Records.h"
#include "levels/LevelMaker.h"
#include "levels/LevelPlayer.h"
#include "levels/LevelRecord.h"

namespace {

constexpr int kNeverWon = 1000000;
constexpr double kGoodError = 0.05;  // of the share of won games
constexpr double kShareMax = 0.93;   // all can be lost

// Turns that are neither a joke nor a burden.
struct Range {
    int from, to;
    int step;
    bool Has(int turns) const { return turns >= from && turns <= to; }
    int Middle() const { return (from + to) / 2; }
};
Range TurnsRange(const LevelPlan& plan) {
    return plan.isTimed ? Range{45, 140, 5} : Range{plan.MovesMin(), 36, 1};
}

// How many turns a casual player needs for games of a level, in rising order; kNeverWon for those that need
// more than were given.
class Games {
public:
    Games(const TokenDescs& tokens, ItemDesc level) : tokens(tokens), level(std::move(level)) {}

    void Play(int count, int turnsMax) {
        level.Set("turns", std::to_string(turnsMax));
        for (int i = 0; i < count; ++i) {
            const LevelPlayer::Result result =
                LevelPlayer(tokens, level, needed.size()).Play(LevelPlayer::kCasual);
            needed.push_back(result.isWon ? result.turnsUsed : kNeverWon);
            waits += result.waits;
            hasRested = hasRested && result.isAtRest;
        }
        std::sort(needed.begin(), needed.end());
    }

    // The board has no move too often, and shuffles itself while the player waits; or it never comes to rest.
    bool IsTedious() const { return waits > kWaitsMax / 2 * double(needed.size()) || !hasRested; }

    double ShareWithin(int turns) const {
        return double(std::upper_bound(needed.begin(), needed.end(), turns) - needed.begin()) /
               double(needed.size());
    }

    // So many that this share of the games is won.
    int TurnsFor(double winShare) const {
        const int count = int(needed.size());
        return needed[std::clamp(int(std::lround(winShare * count)), 1, count) - 1];
    }

    // Those within the range whose share comes nearest.
    int NearestTurns(double winShare, Range range) const {
        int nearest = range.from;
        for (int turns = range.from; turns <= range.to && ShareWithin(turns) <= kShareMax;
             turns += range.step)
            if (std::abs(ShareWithin(turns) - winShare) < std::abs(ShareWithin(nearest) - winShare))
                nearest = turns;
        return nearest;
    }

private:
    const TokenDescs& tokens;
    ItemDesc level;
    std::vector<int> needed;
    int waits = 0;
    bool hasRested = true;
};

// The size at which the board with this seed needs neither too few turns nor too many, or comes nearest to
// it; -1 when there is too often nothing to do.
int FindSize(const TokenDescs& tokens, const LevelMaker& maker, const LevelPlan& plan, int seed, int size) {
    constexpr int kGuessGames = 16, kTriesMax = 5;
    const Range range = TurnsRange(plan);
    int low = -1, high = LevelMaker::kSizes;  // known to be too small and too big
    for (int i = 0; i < kTriesMax && high - low > 1; ++i) {
        size = std::clamp(size, low + 1, high - 1);
        Games games(tokens, MakeLevelRecord(maker, plan.id, {size * LevelMaker::kSeeds + seed, range.to}));
        games.Play(kGuessGames, range.to * 2);
        const int turns = games.TurnsFor(plan.winShare);
        if (games.IsTedious()) return -1;
        if (range.Has(turns)) return size;
        (turns < range.from ? low : high) = size;
        size += turns < range.from / 2 ? 3 : turns < range.from ? 1 : turns > range.to * 3 / 2 ? -2 : -1;
    }
    return std::clamp(size, 0, LevelMaker::kSizes - 1);
}

// `firstSeed` gives other boards than before.
LevelFigures TuneLevel(const TokenDescs& tokens, const LevelMaker& maker, int id, int games, int firstSeed) {
    constexpr double kHopelessError = 0.12;
    constexpr int kUsualSize = 3;
    const LevelPlan plan(id);
    const Range range = TurnsRange(plan);
    LevelFigures best{id, {kUsualSize * LevelMaker::kSeeds + firstSeed, range.Middle()}, plan.winShare, 0};
    double leastError = 1;
    int size = kUsualSize;
    for (int i = 0; i < LevelMaker::kSeeds && leastError > kGoodError; ++i) {
        const int seed = (firstSeed + i) % LevelMaker::kSeeds;
        const int found = FindSize(tokens, maker, plan, seed, size);
        if (found < 0) continue;
        size = found;
        const int variant = size * LevelMaker::kSeeds + seed;
        Games played(tokens, MakeLevelRecord(maker, id, {variant, range.to}));
        const auto judge = [&](int turns) {
            const double won = played.ShareWithin(turns), error = std::abs(won - plan.winShare);
            if (played.IsTedious() || error >= leastError) return;
            const ItemDesc level = MakeLevelRecord(maker, id, {variant, turns});
            if (IsLottery(tokens, level) || NeedsSwappedBombs(tokens, level)) return;
            leastError = error;
            best = {id, {variant, turns}, plan.winShare, won};
        };
        // A quarter of the games tells where the others have to look, or that it isn't worth while.
        played.Play(games / 4, range.to);
        const int turns = played.NearestTurns(plan.winShare, range);
        if (std::abs(played.ShareWithin(turns) - plan.winShare) > kHopelessError) {
            judge(turns);
            continue;
        }
        const Range near{std::max(turns - 3 * range.step, range.from),
                         std::min(turns + 3 * range.step, range.to), range.step};
        played.Play(games - games / 4, near.to);
        judge(played.NearestTurns(plan.winShare, near));
    }
    return best;
}

// How far games that the tuner didn't see are off the plan. Most levels need only a few of them.
double DistanceToPlan(const TokenDescs& tokens, const LevelMaker& maker, const LevelFigures& level) {
    const ItemDesc record = MakeLevelRecord(maker, level.id, level.tuning);
    double distance = 0;
    for (const int games : {150, 800}) {
        const Outcome outcome = PlayGames(tokens, record, games, LevelPlayer::kCasual);
        if (!outcome.hasRested) return 1;
        distance = std::abs(outcome.won - level.planned);
        if (distance < kGoodError) break;
    }
    return distance;
}

// Looks again, on other boards and more closely, where chance has misled it.
LevelFigures TuneWithCare(const TokenDescs& tokens, const LevelMaker& maker, int id, int games,
                          int firstSeed = 0) {
    constexpr int kTries = 3, kOtherBoards = 5;
    LevelFigures best;
    double least = 2;
    for (int i = 0; i < kTries && least >= kGoodError; ++i) {
        const LevelFigures level =
            TuneLevel(tokens, maker, id, i == 0 ? games : games * 2, firstSeed + i * kOtherBoards);
        const double distance = DistanceToPlan(tokens, maker, level);
        if (distance < least) best = level, least = distance;
    }
    const ItemDesc record = MakeLevelRecord(maker, id, best.tuning);
    best.tuning.casual = int(std::lround(best.won * 100));
    best.tuning.perfect =
        int(std::lround(PlayGames(tokens, record, games / 4, LevelPlayer::kPerfect).won * 100));
    return best;
}

// How often it is won as it is, and the turns that would follow the plan.
LevelFigures MeasureDrawing(const TokenDescs& tokens, const ItemDesc& level, int games) {
    constexpr int kTurnsMax = 200;
    const double planned = PlannedShare(level.Int("id"), true);
    Games played(tokens, level);
    played.Play(games, kTurnsMax);
    return {level.Int("id"),
            {0, played.TurnsFor(planned), 0, 0},
            planned,
            played.ShareWithin(level.Int("turns"))};
}

TokenDescs ReadTokens(const std::filesystem::path& content) {
    TokenDescs tokens;
    for (const ItemDesc& token : ReadTable(content / "db/token.tsv")) tokens.Add(token);
    return tokens;
}

}  // namespace

Outcome PlayGames(const TokenDescs& tokens, const ItemDesc& level, int games, const LevelPlayer::Skill& skill,
                  int firstSeed) {
    int won = 0, waits = 0;
    bool hasRested = true;
    for (int i = 0; i < games; ++i) {
        const LevelPlayer::Result result = LevelPlayer(tokens, level, firstSeed + i).Play(skill);
        won += result.isWon;
        waits += result.waits;
        hasRested = hasRested && result.isAtRest;
    }
    return {double(won) / games, double(waits) / games, hasRested};
}

bool NeedsSwappedBombs(const TokenDescs& tokens, const ItemDesc& level) {
    constexpr int kFewGames = 25, kGames = 200;
    constexpr double kWorthMax = 0.25;  // of the games; a little is always won by it
    if (level.Int("id") >= LevelPlan::kSwappedBombsFrom) return false;
    for (const int games : {kFewGames, kGames})  // mostly a few tell
        if (PlayGames(tokens, level, games, LevelPlayer::kBeginner).won >=
            PlayGames(tokens, level, games, LevelPlayer::kCasual).won - kWorthMax)
            return false;
    return true;
}

bool IsLottery(const TokenDescs& tokens, ItemDesc level) {
    constexpr int kFewGames = 25, kGames = 400;
    constexpr double kQuickWinsMax = 0.15;
    level.Set("turns", std::to_string(level.Int("turns") / 4));
    const auto isQuick = [&](const LevelPlayer::Skill& skill) {
        return PlayGames(tokens, level, kFewGames, skill).won > kQuickWinsMax / 2 &&  // mostly a few tell
               PlayGames(tokens, level, kGames, skill).won > kQuickWinsMax;
    };
    return isQuick(LevelPlayer::kCasual) || isQuick(LevelPlayer::kBeginner);
}

bool IsDrawn(const std::filesystem::path& content, int id) {
    return !FindLevelFile(content / "levels", id).empty();
}

double PlannedShare(int id, bool isDrawn) {
    constexpr double kTutorial = 0.95, kDrawn = 0.8;
    return id < kFirstLevelToLose ? kTutorial : isDrawn ? kDrawn : LevelPlan(id).winShare;
}

std::vector<LevelFigures> MeasureLevels(const DataFolder& data, int games, int threads) {
    constexpr int kFirstSeed = 5000000;
    std::deque<ItemDesc> records;
    for (const ItemDesc* token : data.OfClass("token")) records.push_back(*token);
    const TokenDescs tokens(records);
    const std::vector<const ItemDesc*> levels = data.OfClass("level");
    std::vector<LevelFigures> figures(levels.size());
    DoInParallel(int(levels.size()), threads, [&](int i) {
        const int id = levels[i]->Int("id");
        figures[i] = {id,
                      {0, levels[i]->Int("turns")},
                      PlannedShare(id, IsDrawn(data.content, id)),
                      PlayGames(tokens, *levels[i], games, LevelPlayer::kCasual, kFirstSeed).won};
    });
    return figures;
}

std::vector<LevelFigures> TuneLevels(const std::filesystem::path& content, int first, int last, int games,
                                     int threads) {
    const std::filesystem::path folder = content / "levels";
    const TokenDescs tokens = ReadTokens(content);
    const LevelMaker maker(folder / "drawings.txt");
    TuningTable table = ReadTuning(folder / "tuning.txt");
    std::erase_if(table, [&](const auto& entry) { return entry.first >= first && entry.first <= last; });
    std::vector<LevelFigures> figures(last + 1 - first);
    std::mutex mutex;
    DoInParallel(int(figures.size()), threads, [&](int i) {
        const bool isDrawn = IsDrawn(content, first + i);
        figures[i] = isDrawn ? MeasureDrawing(tokens, ReadLevelFile(FindLevelFile(folder, first + i)), games)
                             : TuneWithCare(tokens, maker, first + i, games);
        const std::scoped_lock lock(mutex);
        if (!isDrawn) table[first + i] = figures[i].tuning;
    });
    // Two levels with the same idea: the later one gets another.
    std::set<std::string> ideas;
    for (auto& [id, tuning] : table)
        for (int seed = 1; !ideas.insert(LevelRecord(MakeLevelRecord(maker, id, tuning)).Idea()).second;
             ++seed)
            tuning = TuneWithCare(tokens, maker, id, games, seed).tuning;
    WriteTuning(folder / "tuning.txt", table);
    return figures;
}
