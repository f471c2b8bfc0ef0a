#include "levels/Patterns.h"

#include <algorithm>
#include <cstdlib>
#include <functional>

namespace {

constexpr int kRowsMax = 9, kColumnsMin = 5, kRowsMin = 5, kDrawnCellsMax = 30;

// A cell seen from the middle of the board: k columns to either side, y rows from the top, up rows from the
// bottom, d rows from the middle. n is the number of the pattern's variant.
struct Place {
    int k, y, up, d;
};
using Rule = bool (*)(const Place&, int n);

constexpr struct {
    Rule rule;
    int variants;
} kRules[] = {
    {[](const Place& p, int n) { return p.up <= n; }, 4},                   // the bottom rows
    {[](const Place& p, int n) { return p.up == n + 1; }, 4},               // one row
    {[](const Place& p, int n) { return p.up == n || p.up == n + 2; }, 4},  // two rows apart
    {[](const Place& p, int n) { return p.d <= n; }, 2},                    // a belt
    {[](const Place& p, int n) { return p.k == n; }, 5},                    // two columns
    {[](const Place& p, int n) { return p.k == n || p.k == n + 2; }, 3},    // four columns
    {[](const Place& p, int n) { return p.k == n && p.d <= 2; }, 5},        // short ones
    {[](const Place& p, int n) { return (p.k + p.y) % 2 == n; }, 2},        // a chequer
    {[](const Place& p, int n) { return (p.k + p.y) % 2 == 0 && p.up <= n + 2; }, 3},
    {[](const Place& p, int n) { return (p.k + p.y) % 2 == 0 && p.d <= n + 1; }, 2},
    {[](const Place& p, int n) { return (p.k + p.y) % 3 == n; }, 3},  // stripes aslant
    {[](const Place& p, int n) { return (p.k + p.up) % 3 == n; }, 3},
    {[](const Place& p, int n) { return p.k + p.d == n + 1; }, 4},           // a diamond's rim
    {[](const Place& p, int n) { return p.k + p.d <= n + 1; }, 4},           // a full diamond
    {[](const Place& p, int n) { return std::max(p.k, p.d) == n + 1; }, 3},  // a ring
    {[](const Place& p, int n) { return std::max(p.k, p.d) <= n + 1; }, 3},  // a block
    {[](const Place& p, int n) { return p.y == p.k + n || p.y == p.k + n + 1; }, 4},
    {[](const Place& p, int n) { return p.up == p.k + n || p.up == p.k + n + 1; }, 4},
    {[](const Place& p, int n) { return p.y == p.k + n; }, 5},                        // V
    {[](const Place& p, int n) { return p.up == p.k + n; }, 5},                       // Λ
    {[](const Place& p, int n) { return std::abs(p.k - p.d) == n; }, 2},              // X
    {[](const Place& p, int n) { return p.k == 0 || p.d == n; }, 2},                  // a cross
    {[](const Place& p, int n) { return p.k % 2 == n / 2 && p.y % 2 == n % 2; }, 4},  // dots
    {[](const Place& p, int n) { return p.k % 3 == n / 3 && p.y % 3 == n % 3; }, 9},
    {[](const Place& p, int n) { return p.k >= 2 && p.d >= 2 && p.k + p.d >= n + 4; }, 3},  // corners
    {[](const Place& p, int n) { return p.up <= p.k - n; }, 4},            // heaps at the sides
    {[](const Place& p, int n) { return p.up + p.k <= n + 2; }, 3},        // a hill
    {[](const Place& p, int n) { return p.k % 2 == n && p.up <= 3; }, 2},  // reeds
    {[](const Place& p, int n) { return p.up == 1 + (p.k + n) % 2; }, 2},  // battlements
    {[](const Place& p, int n) { return p.up == (p.k + n) % 4 / 2 * 2; }, 4},
    {[](const Place& p, int n) { return p.d == (p.k + n) % 2; }, 2},
};

std::vector<CellSet> MakePatterns(int width, int height, const std::vector<CellSet>& drawings) {
    std::vector<CellSet> patterns;
    for (const auto& [rule, variants] : kRules)
        for (int n = 0; n < variants; ++n) {
            CellSet pattern(width, height);
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x)
                    pattern.Set(x, y,
                                rule({std::abs(2 * x - (width - 1)) / 2, y, height - 1 - y,
                                      std::abs(2 * y - (height - 1)) / 2},
                                     n));
            patterns.push_back(std::move(pattern));
        }
    // Little pictures, in the middle and a row lower
    for (const CellSet& drawing : drawings) {
        if (drawing.Count() > kDrawnCellsMax || drawing.width > width || drawing.height > height) continue;
        const int left = (width - drawing.width) / 2, top = (height - drawing.height) / 2;
        for (int down = 0; down < 2 && top + down + drawing.height <= height; ++down) {
            CellSet pattern(width, height);
            for (int y = 0; y < drawing.height; ++y)
                for (int x = 0; x < drawing.width; ++x)
                    pattern.Set(left + x, top + down + y, drawing.Has(x, y));
            patterns.push_back(std::move(pattern));
        }
    }
    return patterns;
}

std::vector<int> Common(const CellSet& a, const CellSet& b) {
    std::vector<int> cells;
    for (int cell = 0; cell < a.Size(); ++cell)
        if (a.Has(cell) && b.Has(cell)) cells.push_back(cell);
    return cells;
}

// When nothing fits: cells in pairs, left and right.
std::vector<int> ChoosePairs(const CellSet& allowed, int count, Random& random) {
    CellSet chosen(allowed.width, allowed.height);
    for (int attempt = 0; attempt < 200 && chosen.Count() < count; ++attempt) {
        const int x = random.Below(allowed.width), y = random.Below(allowed.height);
        const int mirrored = allowed.width - 1 - x;
        if (allowed.Has(x, y) && allowed.Has(mirrored, y)) chosen.Set(x, y), chosen.Set(mirrored, y);
    }
    return Common(chosen, allowed);
}

}  // namespace

Patterns::Patterns(const std::vector<CellSet>& drawings) {
    for (int height = kRowsMin; height <= kRowsMax; ++height)
        for (int width = kColumnsMin; width <= kEdgeMax; ++width)
            patterns[height * (kEdgeMax + 1) + width] = MakePatterns(width, height, drawings);
}

std::vector<int> Patterns::Choose(const CellSet& allowed, int few, int many, Random& random) const {
    const auto& all = patterns[allowed.height * (kEdgeMax + 1) + allowed.width];
    const int first = random.Below(int(all.size()));
    // Any of them, as long as it isn't cut off by what lies there already.
    for (const int wholePercent : {90, 60}) {
        for (size_t i = 0; i < all.size(); ++i) {
            const CellSet& pattern = all[(first + i * 37) % all.size()];
            std::vector<int> cells = Common(allowed, pattern);
            const int count = int(cells.size());
            if (count >= few && count <= many && count * 100 >= pattern.Count() * wholePercent) return cells;
        }
    }
    return ChoosePairs(allowed, few, random);
}
