#include "levels/LevelTuner.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <set>

#include "db/Records.h"
#include "levels/LevelMaker.h"
#include "levels/LevelPlayer.h"
#include "levels/LevelRecord.h"

namespace {

constexpr int kVariantsTried = 10, kVariantsMax = 40;
constexpr int kNeverWon = 1000000;
constexpr double kShareMin = 0.2, kShareMax = 0.93;

// Turns that are neither a joke nor a burden.
struct Range {
    int from, to;
};
Range TurnsRange(bool isTimed) {
    return isTimed ? Range{30, 120} : Range{16, 38};
}

// How many turns each game needed, in rising order.
std::vector<int> PlayGames(const TokenDescs& tokens, ItemDesc level, int games, int turnsMax) {
    level.Set("turns", std::to_string(turnsMax));
    std::vector<int> needed;
    for (int seed = 0; seed < games; ++seed) {
        const LevelPlayer::Result result = LevelPlayer(tokens, level, seed).Play();
        needed.push_back(result.isWon ? result.turnsUsed : kNeverWon);
    }
    std::sort(needed.begin(), needed.end());
    return needed;
}

double ShareWithin(const std::vector<int>& needed, int turns) {
    return double(std::upper_bound(needed.begin(), needed.end(), turns) - needed.begin()) /
           double(needed.size());
}

// So many that this share of the games is won.
int TurnsFor(double winShare, const std::vector<int>& needed) {
    const int count = int(needed.size());
    return needed[std::clamp(int(std::lround(winShare * count)), 1, count) - 1];
}

int ChooseTurns(const LevelPlan& plan, const std::vector<int>& needed, Range range) {
    const int step = plan.isTimed ? 5 : 1;
    int turns = std::clamp(TurnsFor(plan.winShare, needed), range.from, range.to);
    turns = (turns + step - 1) / step * step;
    while (turns > step && ShareWithin(needed, turns) > kShareMax) turns -= step;  // all can be lost
    return turns;
}

// `firstSeed` gives other boards than before.
LevelFigures TuneLevel(const TokenDescs& tokens, const LevelMaker& maker, int id, int games,
                       int firstSeed = 0) {
    const LevelPlan plan(id);
    const Range range = TurnsRange(plan.isTimed);
    LevelFigures best{id, {0, range.to}, plan.winShare, 0};
    double leastError = 1e9;
    int size = 1;
    // Normally a few variants are enough; the search goes on while none of them can well be won.
    for (int seed = 0; seed < kVariantsTried || (best.won < kShareMin && seed < kVariantsMax); ++seed) {
        const int variant = size * LevelMaker::kSeeds + (firstSeed + seed) % LevelMaker::kSeeds;
        const ItemDesc level = MakeLevelRecord(maker, id, {variant, range.to});
        // A few games tell when a variant is far off.
        const int guess =
            TurnsFor(plan.winShare, PlayGames(tokens, level, std::min(games, 10), range.to * 2));
        const bool isLate = seed + 1 >= kVariantsTried && leastError == 1e9 && guess < kNeverWon;
        const int wish = guess < range.from ? 1 : guess > range.to ? -1 : 0;
        const bool canChange = size + wish >= 0 && size + wish < LevelMaker::kSizes;
        if (wish != 0 && !isLate) {
            if (canChange) size += wish;
            if (canChange || guess > range.to) continue;
        }
        const std::vector<int> needed = PlayGames(tokens, level, games, range.to * 2);
        const int turns = ChooseTurns(plan, needed, {range.from, isLate ? range.to * 3 / 2 : range.to});
        const double won = ShareWithin(needed, turns);
        const double error = std::abs(won - plan.winShare) + std::max(range.from - turns, 0) * 0.04;
        if (error < leastError) {
            leastError = error;
            best = {id, {variant, turns}, plan.winShare, won};
        }
        if (error < 0.1) break;
    }
    return best;
}

LevelFigures MeasureDrawing(const TokenDescs& tokens, const ItemDesc& level, int games) {
    constexpr double kWinShare = 0.87;  // the first levels are meant to be kind
    const std::vector<int> needed = PlayGames(tokens, level, games, 200);
    return {level.Int("id"),
            {0, TurnsFor(kWinShare, needed)},
            kWinShare,
            ShareWithin(needed, level.Int("turns"))};
}

TokenDescs ReadTokens(const std::filesystem::path& content) {
    TokenDescs tokens;
    for (const ItemDesc& token : ReadTable(content / "db/token.tsv")) tokens.Add(token);
    return tokens;
}

}  // namespace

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
        const std::filesystem::path drawing = folder / LevelFileName(first + i);
        const bool isDrawn = std::filesystem::exists(drawing);
        figures[i] = isDrawn ? MeasureDrawing(tokens, ReadLevelFile(drawing).MakeRecord(), games)
                             : TuneLevel(tokens, maker, first + i, games);
        const std::scoped_lock lock(mutex);
        if (!isDrawn) table[first + i] = figures[i].tuning;
    });
    // Two levels with the same idea: the later one gets another.
    std::set<std::string> ideas;
    for (auto& [id, tuning] : table)
        for (int seed = 1; !ideas.insert(LevelRecord(MakeLevelRecord(maker, id, tuning)).Idea()).second;
             ++seed)
            tuning = TuneLevel(tokens, maker, id, games, seed).tuning;
    WriteTuning(folder / "tuning.txt", table);
    return figures;
}
