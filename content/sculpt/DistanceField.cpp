/*
 * Answers how far a place is from the skin by way of a grid of cells laid around the parts. The
 * constructor fixes the box and the cell size, then Divide splits the box into eight again and
 * again, handing down only the parts that Matters keeps. What is left for a block goes into one
 * shared list, in the order of the parts, because blending and cutting depend on it. Measure and
 * Approach then find the cell of a place and try its parts alone.
 */
#include "sculpt/DistanceField.h"

#include <algorithm>

constexpr float kFar = 1e9f;

DistanceField::DistanceField(const std::vector<SculpturePart>& parts, const std::vector<Matter>& bodies,
                             float floor)
    : low{kFar, kFar, kFar}, high{-kFar, -kFar, -kFar}, parts(parts), bodies(bodies) {
    List all;
    for (size_t i = 0; i < parts.size(); ++i) {
        // Cuts only take away, so they can't widen the box.
        if (!parts[i].isCut) low = Least(low, parts[i].piece.low), high = Most(high, parts[i].piece.high);
        all.push_back(uint16_t(i));
    }
    low.y = std::max(low.y, floor);
    const Vec margin = (high - low) * 0.08f + Vec{1, 1, 1};
    low = low - margin, high = high + margin;
    const Vec sides = high - low;
    size = std::max({sides.x, sides.y, sides.z});
    cell = sides * (1.f / kCells);
    cells.resize(kCells * kCells * kCells);
    Divide(0, 0, 0, kCells, all);
}

// ---- Measuring

// The smaller of two, rounded where they are about equal
static float SoftLeast(float a, float b, float soft) {
    if (soft <= 0) return std::min(a, b);
    // Only distances less than `soft` apart blend. With a = b = 2 and soft = 4, h is 1 and the
    // result 1: the skin swells by a quarter of `soft` where two parts meet.
    const float h = std::max(soft - std::abs(a - b), 0.f) / soft;
    return std::min(a, b) - h * h * soft * 0.25f;
}

DistanceField::Near DistanceField::Measure(const Vec& p, const uint16_t* begin, const uint16_t* end,
                                           Detail detail) const {
    Near nearest{kFar, -1};
    for (const uint16_t* i = begin; i != end;) {
        const int body = parts[*i].body;
        const Matter& matter = bodies[body];
        float distance = kFar;
        for (; i != end && parts[*i].body == body; ++i) {
            const SculpturePart& part = parts[*i];
            const float own = part.piece.distance(p);
            // Turned round, the least becomes the greatest: inside a cut the distance is positive
            // again. It works only on what this body has gathered so far.
            distance =
                part.isCut ? -SoftLeast(-distance, own, part.soft) : SoftLeast(distance, own, part.soft);
        }
        if (detail != All && matter.isGlass) continue;
        // The relief is worked out only close to the skin. It adds to the distance, so a higher
        // value lies deeper.
        if (detail != Plain && std::abs(distance) < matter.depth * 2)
            distance += matter.depth * matter.relief(p);
        if (distance < nearest.distance) nearest = {distance, body};
    }
    return nearest;
}

const DistanceField::Cell& DistanceField::Find(const Vec& p, Vec& middle) const {
    // Places outside the box use the nearest cell at its edge.
    const auto index = [](float place, float side) { return std::clamp(int(place / side), 0, kCells - 1); };
    const int x = index(p.x - low.x, cell.x), y = index(p.y - low.y, cell.y), z = index(p.z - low.z, cell.z);
    middle = low + Vec{(x + 0.5f) * cell.x, (y + 0.5f) * cell.y, (z + 0.5f) * cell.z};
    return cells[(z * kCells + y) * kCells + x];
}

DistanceField::Near DistanceField::Measure(const Vec& p, Detail detail) const {
    Vec middle;
    const Cell& here = Find(p, middle);
    return Measure(p, lists.data() + here.begin, lists.data() + here.end, detail);
}

DistanceField::Near DistanceField::Approach(const Vec& p, Detail detail) const {
    Vec middle;
    const Cell& here = Find(p, middle);
    if (here.free > 0)
        if (const float free = here.free - Length(p - middle); free > 0) return {free, -1};
    return Measure(p, lists.data() + here.begin, lists.data() + here.end, detail);
}

// ---- Cells

// Of all parts those that can be the nearest, or change it, anywhere within `reach` of a place
DistanceField::List DistanceField::Matters(const Vec& middle, float reach, const List& all) const {
    const auto nearest = [&](Detail detail) {
        return Measure(middle, all.data(), all.data() + all.size(), detail).distance;
    };
    // Both this and the way to a part can change by `reach`. What is behind glass matters too.
    const float limit = nearest(NoGlass) + 2 * reach, inside = std::max(0.f, -nearest(All));
    List left;
    for (const uint16_t i : all) {
        const SculpturePart& part = parts[i];
        const float room = part.soft + bodies[part.body].depth * 2;
        // With the skin 5 from the middle and a reach of 2, it is at most 7 away anywhere in the
        // block, and a part 9 away may come as near as 7. So the limit is 9, plus room for
        // blending and relief.
        if (part.piece.distance(middle) < (part.isCut ? inside + 2 * reach : limit) + room) left.push_back(i);
    }
    return left;
}

void DistanceField::Divide(int x, int y, int z, int side, const List& all) {
    const float half = side / 2.f, reach = Length(cell) * half;
    const Vec middle = low + Vec{(x + half) * cell.x, (y + half) * cell.y, (z + half) * cell.z};
    const List left = Matters(middle, reach, all);
    const float free = Measure(middle, left.data(), left.data() + left.size(), All).distance;
    // A block stays whole only if its middle isn't free and at most one part is left. Free ones go
    // down to single cells, because Approach measures from the middle of a single cell.
    if (side > 1 && (left.size() > 1 || free > 0)) {
        const int s = side / 2;
        for (int i = 0; i < 8; ++i) Divide(x + (i & 1) * s, y + (i >> 1 & 1) * s, z + (i >> 2) * s, s, left);
        return;
    }
    // The spare fifth leaves Approach a step of some length even in the corners of the cell; 0
    // sends it to the full measure.
    const Cell filled{free > reach * 1.2f ? free : 0, uint32_t(lists.size()),
                      uint32_t(lists.size() + left.size())};
    lists.insert(lists.end(), left.begin(), left.end());
    for (int k = z; k < z + side; ++k)
        for (int j = y; j < y + side; ++j)
            for (int i = x; i < x + side; ++i) cells[(k * kCells + j) * kCells + i] = filled;
}
