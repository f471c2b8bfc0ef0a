/*
 * Models things from softly joined solids and paints them by following a line of sight through
 * each pixel until it meets a skin. Modelling collects parts in order, tied to the body begun
 * last. Painting builds a view that sorts the parts into a grid of cells, finds how much room the
 * thing takes, then marches, shades and blends. Looking, normals, shade and shadow all rest on one
 * measure of distance, so they agree about the shape. The sculpture must not change while a view
 * exists, as the cells hold indices of its parts.
 */
#include "decor/Sculpture.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

// ---- Modelling

Sculpture& Sculpture::Body(const Matter& matter) {
    // Parts that follow belong to this body until the next call, so it has to come before the
    // first Add or Cut, whose index would otherwise be -1.
    bodies.push_back(matter);
    return *this;
}

Sculpture& Sculpture::Add(const Solid& solid, float soft) {
    for (const Solid::Piece& piece : solid.pieces)
        parts.push_back({piece, int(bodies.size()) - 1, soft, false});
    return *this;
}

// A cut takes away from what its own body has been given so far. Parts added later can fill the
// hole again, and other bodies stay whole.
Sculpture& Sculpture::Cut(const Solid& solid, float soft) {
    for (const Solid::Piece& piece : solid.pieces)
        parts.push_back({piece, int(bodies.size()) - 1, soft, true});
    return *this;
}

// ---- Distances

namespace {

constexpr float kFar = 1e9f;

// The smaller of two, rounded where they are about equal
float SoftLeast(float a, float b, float soft) {
    if (soft <= 0) return std::min(a, b);
    // From 0, where the two differ by soft or more, to 1, where they are equal. With a = b = 3 and
    // soft = 2 the result is 3 - 1 * 2 * 0.25 = 2.5, so a seam swells by a quarter of soft at
    // most.
    const float h = std::max(soft - std::abs(a - b), 0.f) / soft;
    return std::min(a, b) - h * h * soft * 0.25f;
}

struct Bounds {
    // Inside out at first, so that the first Include sets both corners.
    Vec low{kFar, kFar, kFar}, high{-kFar, -kFar, -kFar};
    void Include(const Vec& l, const Vec& h) {
        low = {std::min(low.x, l.x), std::min(low.y, l.y), std::min(low.z, l.z)};
        high = {std::max(high.x, h.x), std::max(high.y, h.y), std::max(high.z, h.z)};
    }
};

}  // namespace

// A sculpture as it is looked at. Space is cut into cells, and each knows the few parts that matter in it.
class SculptureView {
public:
    explicit SculptureView(const Sculpture& sculpture);

    struct Frame {  // the part of the view that is painted, in units
        float left, right, low, high;
    };
    Frame Visible() const;
    const Vec& Up() const { return up; }
    std::vector<Color> Paint(const Frame& frame, int width, int height) const;  // row by row

private:
    enum Detail {
        All,
        NoGlass,
        Plain  // nor reliefs
    };
    using List = std::vector<uint16_t>;
    struct Cell {
        // 0 also stands for cells close to the skin or inside, where the parts have to be
        // measured.
        float free = 0;               // nothing within this distance of its middle
        uint32_t begin = 0, end = 0;  // in lists
    };
    struct Place {
        const Cell& cell;
        float free;  // around it
    };
    struct Near {
        float distance = kFar;
        int body = -1;
    };
    struct Hit {
        Vec at;
        int body = -1;
    };

    Near Measure(const Vec& p, const uint16_t* begin, const uint16_t* end, Detail detail = All) const;
    // Rough: far from everything it may be less than it is, but is found at once.
    Near Measure(const Vec& p, Detail detail = All, bool isRough = false) const;
    float Distance(const Vec& p, Detail detail = All) const { return Measure(p, detail).distance; }
    Place Find(const Vec& p) const;
    List Prune(const Vec& middle, float reach, const List& all, Near& nearest) const;
    void Divide(int x, int y, int z, int size, const List& all);

    bool Enter(Vec& from, float& length) const;  // moves on to the box of the thing
    Hit March(Vec from, Detail detail = All) const;
    Vec Normal(const Hit& hit, float step) const;
    float Openness(const Vec& p, const Vec& normal) const;
    float Sun(const Vec& p, const Vec& normal) const;  // 0 in the shade
    Color ColorOf(const Hit& hit, const Vec& eye, float pixel) const;
    Color Lit(const Hit& hit, float pixel) const;
    Color Shade(const Vec& ground) const;
    float Sand(const Vec& p) const;  // its height

    // A power of two, since Divide halves a block until its side is 1.
    static constexpr int kCells = 32;
    // Held by reference, so the sculpture has to outlive the view.
    const Sculpture& thing;
    Bounds box;
    float size = 1;  // the longest side of the box
    Vec cell;        // lengths of one
    std::vector<Cell> cells;
    // Cells keep positions in here and not pointers, as the vector moves while Divide lets it
    // grow.
    List lists;
    Vec forward, up;
};

static const Vec kSun = Unit({-0.3f, 0.8f, 0.55f});

// The order counts: Divide needs the box, the lengths of a cell and room for all cells before it
// can fill them.
SculptureView::SculptureView(const Sculpture& sculpture) : thing(sculpture) {
    List all;
    for (size_t i = 0; i < thing.parts.size(); ++i) {
        const auto& part = thing.parts[i];
        // Cuts only take away, so they cannot make the thing larger.
        if (!part.isCut) box.Include(part.piece.low, part.piece.high);
        all.push_back(uint16_t(i));
    }
    if (thing.isInSand) box.low.y = std::max(box.low.y, -2.f);
    // A thing 100 wide gets 9 more on either side, 118 in all, and cells of about 3.7. The added 1
    // keeps a flat thing from having cells without thickness.
    const Vec whole = box.high - box.low, margin = whole * 0.08f + Vec{1, 1, 1};
    box.low = box.low - margin, box.high = box.high + margin;
    const Vec sides = box.high - box.low;
    size = std::max({sides.x, sides.y, sides.z});
    cell = sides * (1.f / kCells);
    cells.resize(kCells * kCells * kCells);
    Divide(0, 0, 0, kCells, all);
    const float tilt = thing.tilt * std::numbers::pi_v<float> / 180;
    // Both have length 1 and stand at right angles, with the x axis as the third direction. A tilt
    // of 0 looks along -z, a positive one looks down.
    forward = {0, -std::sin(tilt), -std::cos(tilt)};
    up = {0, std::cos(tilt), -std::sin(tilt)};
}

SculptureView::Near SculptureView::Measure(const Vec& p, const uint16_t* begin, const uint16_t* end,
                                           Detail detail) const {
    Near nearest;
    // The inner loop moves i on through one body. This needs the parts of a body side by side, as
    // Add, Cut and Prune leave them.
    for (const uint16_t* i = begin; i != end;) {
        const int body = thing.parts[*i].body;
        const Matter& matter = thing.bodies[body];
        float distance = kFar;
        for (; i != end && thing.parts[*i].body == body; ++i) {
            const auto& part = thing.parts[*i];
            const float own = part.piece.distance(p);
            // A cut is the larger of the distance and the cut's own with its sign turned. For a
            // place 3 deep in the body and 1 deep in the cut, -SoftLeast(3, -1, 0) gives 1, which
            // is outside.
            distance =
                part.isCut ? -SoftLeast(-distance, own, part.soft) : SoftLeast(distance, own, part.soft);
        }
        if (detail != All && matter.isGlass) continue;
        // Further off the relief is not asked at all. Prune leaves the same twice the depth as
        // room.
        if (detail != Plain && matter.depth > 0 && distance < matter.depth * 2 &&
            distance > -matter.depth * 2)
            distance += matter.depth * matter.relief(p);
        if (distance < nearest.distance) nearest = {distance, body};
    }
    return nearest;
}

SculptureView::Near SculptureView::Measure(const Vec& p, Detail detail, bool isRough) const {
    const Place place = Find(p);
    // The body of -1 keeps March from taking free space for a skin.
    if (isRough && place.free > 0) return {place.free, -1};
    return Measure(p, lists.data() + place.cell.begin, lists.data() + place.cell.end, detail);
}

SculptureView::Place SculptureView::Find(const Vec& p) const {
    // Places outside the box fall to the nearest cell at its border.
    const auto index = [](float place, float side) { return std::clamp(int(place / side), 0, kCells - 1); };
    const Vec q = p - box.low;
    const int x = index(q.x, cell.x), y = index(q.y, cell.y), z = index(q.z, cell.z);
    const Cell& here = cells[(z * kCells + y) * kCells + x];
    const Vec middle{(x + 0.5f) * cell.x, (y + 0.5f) * cell.y, (z + 0.5f) * cell.z};
    // With 5 free around the middle, a place 2 away from it still has at least 3. The result can
    // be negative, and then the parts are measured.
    return {here, here.free > 0 ? here.free - Length(q - middle) : 0};
}

// The parts that can matter within `reach` of a place: the others are further away than the nearest skin
// everywhere there.
SculptureView::List SculptureView::Prune(const Vec& middle, float reach, const List& all,
                                         Near& nearest) const {
    nearest = Measure(middle, all.data(), all.data() + all.size());
    // What is behind glass matters too.
    const float limit = Measure(middle, all.data(), all.data() + all.size(), NoGlass).distance + 2 * reach;
    List left;
    for (const uint16_t i : all) {
        const auto& part = thing.parts[i];
        const float own = part.piece.distance(middle), room = part.soft + thing.bodies[part.body].depth * 2;
        // A cut matters where it is nearer than the place is deep. For a middle 5 deep, with a
        // reach of 2 and a room of 1, cuts nearer than 10 stay.
        if (part.isCut ? own < reach + room + std::max(0.f, -nearest.distance) + reach : own < limit + room)
            left.push_back(i);
    }
    return left;
}

void SculptureView::Divide(int x, int y, int z, int side, const List& all) {
    // Half the diagonal of the block, so a ball around the middle holds all of it.
    const float half = side / 2.f, reach = Length(cell) * half;
    const Vec middle = box.low + Vec{(x + half) * cell.x, (y + half) * cell.y, (z + half) * cell.z};
    Near nearest;
    const List left = Prune(middle, reach, all, nearest);
    if (side > 1 && (left.size() > 1 || nearest.distance > 0)) {
        // The bits of i choose the half along x, y and z: 5 is 101 in binary, the further half in
        // x and z and the nearer in y. The smaller blocks search only what is left here.
        for (int i = 0; i < 8; ++i)
            Divide(x + (i & 1) * side / 2, y + (i >> 1 & 1) * side / 2, z + (i >> 2) * side / 2, side / 2,
                   left);
        return;
    }
    // A block larger than one cell ends up here only if its middle is not outside, so it gets 0.
    // Free space thus counts from the middle of a single cell, as Find expects. The factor leaves
    // some of it even in the corners: with a reach of 2 and 2.5 free, 0.5 remains there.
    const Cell filled{nearest.distance > reach * 1.2f ? nearest.distance : 0, uint32_t(lists.size()),
                      uint32_t(lists.size() + left.size())};
    lists.insert(lists.end(), left.begin(), left.end());
    for (int k = z; k < z + side; ++k)
        for (int j = y; j < y + side; ++j)
            for (int i = x; i < x + side; ++i) cells[(k * kCells + j) * kCells + i] = filled;
}

// ---- Looking

bool SculptureView::Enter(Vec& from, float& length) const {
    // Each axis gives a stretch between two planes, and what all three share is inside. From z =
    // 30 along -z, a box from -10 to 10 begins at 20 and ends at 40. Beginning at 0 never moves
    // the start backwards.
    float begin = 0, end = kFar;
    const float at[] = {from.x, from.y, from.z}, way[] = {forward.x, forward.y, forward.z},
                low[] = {box.low.x, box.low.y, box.low.z}, high[] = {box.high.x, box.high.y, box.high.z};
    for (int i = 0; i < 3; ++i) {
        // The view has no sideways part, so x comes through here, where a division by 0 would
        // follow.
        if (std::abs(way[i]) < 1e-6f) {
            if (at[i] < low[i] || at[i] > high[i]) return false;
            continue;
        }
        const float a = (low[i] - at[i]) / way[i], b = (high[i] - at[i]) / way[i];
        begin = std::max(begin, std::min(a, b)), end = std::min(end, std::max(a, b));
    }
    if (begin >= end) return false;
    from = from + forward * begin;
    length = end - begin;
    return true;
}

float SculptureView::Sand(const Vec& p) const {
    // Without sand the height is so low that no hit lies beneath it.
    return thing.isInSand ? size * 0.022f * (Noise(p + Vec{500, 0, 500}, size * 0.12f, 2, 31) - 0.2f) : -kFar;
}

SculptureView::Hit SculptureView::March(Vec from, Detail detail) const {
    float length = 0;
    if (!Enter(from, length)) return {};
    const float close = size * 0.0004f;
    // Each step is a part of the free distance, and at least `close`, so the loop ends. With a
    // size of 100, 10 free moves on by 8.5 and 2 free by 1.2.
    for (float way = 0; way < length;) {
        const Vec p = from + forward * way;
        const Near near = Measure(p, detail, true);
        // What is buried counts as no hit, so that ColorOf paints the ground there.
        if (near.distance < close && near.body >= 0) return p.y < Sand(p) ? Hit{} : Hit{p, near.body};
        if (thing.isInSand && p.y < -size * 0.03f) return {};
        // A relief can be steeper than the skin that it is carved into.
        way += std::max(near.distance * (near.distance < size * 0.03f ? 0.6f : 0.85f), close);
    }
    return {};
}

Vec SculptureView::Normal(const Hit& hit, float step) const {
    // Glass close to another skin would otherwise bend that skin's normal.
    const Detail detail = thing.bodies[hit.body].isGlass ? All : NoGlass;
    Vec normal;
    // Four corners of a cube that lie evenly around the hit are enough for the slope. If the
    // distance grows along x alone, the sum is 4 * step in x and 0 in y and z.
    for (const Vec& way : {Vec{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}})
        normal = normal + way * Distance(hit.at + way * step, detail);
    return Unit(normal);
}

float SculptureView::Openness(const Vec& p, const Vec& normal) const {
    float closed = 0, share = 1;
    for (const float part : {0.008f, 0.02f, 0.045f, 0.09f}) {
        const float way = part * size;
        // Over an open plain the distance equals the way and nothing is closed. With a size of
        // 100, the second look goes 2 out; if only 1 is free there, it adds 0.5 * 0.75 = 0.375.
        closed += share * std::clamp((way - Distance(p + normal * way, NoGlass)) / way, 0.f, 1.f);
        share *= 0.75f;
    }
    return 1 - std::min(closed / 2.3f, 1.f);
}

float SculptureView::Sun(const Vec& p, const Vec& normal) const {
    float light = 1;
    // Lifted off the skin, which would otherwise shade itself.
    const Vec from = p + normal * (size * 0.006f);
    for (float way = size * 0.008f; way < size * 0.55f;) {
        const float free = Distance(from + kSun * way, Plain);
        // The edge of a shadow gets wider with the way. At 10 from the skin, 1.6 free is full
        // light, 0 is half, and 1.6 deep is dark.
        light = std::min(light, 0.5f + 0.5f * free / (way * 0.16f));
        if (light <= 0) return 0;
        // The lower bound keeps the loop moving where little or nothing is free.
        way += std::clamp(free * 0.8f, size * 0.006f, size * 0.06f);
    }
    return Smooth(0, 1, light);
}

Color SculptureView::Lit(const Hit& hit, float pixel) const {
    const Vec normal = Normal(hit, pixel * 0.6f);
    const float open = Openness(hit.at, normal), sun = Sun(hit.at, normal);
    const Clay clay = thing.bodies[hit.body].clay({hit.at, normal, open});

    if (thing.bodies[hit.body].isGlowing)
        return Mix(clay.base, clay.light, 0.75f * Smooth(0.3f, 1, -Dot(normal, forward))).Alpha(1);

    // As everything else is shaded, from the shade over the colour itself to the light (Picture.cpp)
    const float facing = Dot(normal, kSun) * 0.5f + 0.5f;
    // Facing of 0.8 in full sun and fully open gives 0.8 * 1.05 = 0.84, on the way to the light;
    // without sun it is 0.52, on the way to the shade.
    const float lit = facing * std::lerp(0.62f, 1.f, sun) * std::lerp(0.45f, 1.05f, open);
    Color color = lit < 0.7f ? Mix(clay.shade, clay.base, Smooth(0.05f, 0.7f, lit))
                             : Mix(clay.base, clay.light, Smooth(0.7f, 1.08f, lit));
    color = Mix(color, Mix(clay.shade, Color(0x081438), 0.5f), Smooth(0.55f, 0, open) * 0.75f);
    // Light that comes back from the sand, and the bright water behind that shines along the rims
    const float low = Smooth(size * 0.35f, 0, hit.at.y);
    color = Mix(color, clay.light, std::max(0.f, -normal.y) * 0.25f * low * open);
    // 0 where the skin faces the eye and 1 at the outline; the power keeps the rim thin.
    const float rim = std::pow(1 - std::max(0.f, -Dot(normal, forward)), 3.f);
    color = Mix(color, Color(0xA8F0FF), rim * 0.32f * open * (0.4f + 0.6f * std::max(0.f, normal.y)));
    const float shine = std::max(0.f, Dot(normal, Unit(kSun - forward)));
    // A small sharp spot and a wide faint one. Both vanish where the sun does not reach.
    const float white = (std::pow(shine, 60.f) * 0.7f + std::pow(shine, 12.f) * 0.2f) * clay.gloss * sun;
    return Mix(color, Color(0xFFFFFF), std::min(white, 1.f)).Alpha(1);
}

// How dark the sand is
Color SculptureView::Shade(const Vec& ground) const {
    float closed = 0, share = 1;
    for (const float part : {0.012f, 0.03f, 0.07f, 0.14f}) {
        const float way = part * size;
        closed += share * std::clamp((way - Distance(ground + Vec{0, way, 0})) / way, 0.f, 1.f);
        share *= 0.8f;
    }
    // The second factor ends the shade at 13 percent of the size away from the thing.
    const float shadow = 1 - Sun(ground, {0, 1, 0}),
                near = Smooth(size * 0.13f, size * 0.01f, Distance(ground));
    return Color(0x0A2040, std::min(0.85f, closed * 0.27f + shadow * 0.22f) * near);
}

Color SculptureView::ColorOf(const Hit& hit, const Vec& eye, float pixel) const {
    // The ground is where the line of sight crosses y = 0: from 30 high, with forward.y at -0.5,
    // that is 60 along it. A thing in sand therefore needs a tilted view.
    if (hit.body < 0) return thing.isInSand ? Shade(eye + forward * (-eye.y / forward.y)) : Color(0, 0, 0, 0);
    const Color color = Lit(hit, pixel);
    if (!thing.bodies[hit.body].isGlass) return color;
    // Glass is clear where we look straight through it, and shines along its rim.
    const float facing = std::max(0.f, -Dot(Normal(hit, pixel * 0.6f), forward));
    const float shine = Smooth(0.75f, 1, std::min({color.r, color.g, color.b}));
    const float cover = std::max(std::lerp(0.95f, 0.2f, Smooth(0, 0.8f, facing)), shine);
    // Looking without glass cannot end on glass again, so this goes just one level deep.
    const Color behind = ColorOf(March(eye, NoGlass), eye, pixel);
    const float rest = behind.a * (1 - cover), whole = cover + rest;
    // Divided by the joint cover, as the colours do not carry their alpha in them. A cover of 0.2
    // over a shade of 0.5 leaves a rest of 0.4 and a whole of 0.6.
    const auto over = [&](float front, float back) { return (front * cover + back * rest) / whole; };
    return {over(color.r, behind.r), over(color.g, behind.g), over(color.b, behind.b), whole};
}

std::vector<Color> SculptureView::Paint(const Frame& frame, int width, int height) const {
    // Taken from the width and used for the height as well, so the frame must have the proportions
    // of the picture.
    const float pixel = (frame.right - frame.left) / width;
    const auto eye = [&](float x, float y) {
        return Vec{frame.left + x * pixel, 0, 0} + up * (frame.high - y * pixel) - forward * (size * 3);
    };
    std::vector<Hit> hits;
    // All hits come first, because isEdge looks at the neighbours on every side.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) hits.push_back(March(eye(x + 0.5f, y + 0.5f)));
    // Where one thing ends and the next begins, several looks make one pixel.
    const auto isEdge = [&](int x, int y) {
        const Hit& here = hits[size_t(y) * width + x];
        for (const auto& [dx, dy] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
            if (x + dx < 0 || y + dy < 0 || x + dx >= width || y + dy >= height) continue;
            const Hit& there = hits[size_t(y + dy) * width + x + dx];
            // A jump in depth is an edge too, as where one fold of a body stands before another.
            if (here.body != there.body || std::abs(Dot(here.at - there.at, forward)) > pixel * 2.5f)
                return true;
        }
        return false;
    };
    std::vector<Color> colors;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            if (!isEdge(x, y)) {
                colors.push_back(ColorOf(hits[size_t(y) * width + x], eye(x + 0.5f, y + 0.5f), pixel));
                continue;
            }
            Color sum(0, 0, 0, 0);
            for (const auto& [dx, dy] :
                 {std::pair(0.125f, 0.375f), {0.625f, 0.125f}, {0.875f, 0.625f}, {0.375f, 0.875f}}) {
                const Vec from = eye(x + dx, y + dy);
                const Color part = ColorOf(March(from), from, pixel * 0.5f);
                // Weighted by alpha, so that clear looks do not darken the rim. Two red ones and
                // two clear ones give pure red at an alpha of 0.5.
                sum = {sum.r + part.r * part.a, sum.g + part.g * part.a, sum.b + part.b * part.a,
                       sum.a + part.a};
            }
            const float whole = std::max(sum.a, 1e-6f);
            colors.push_back({sum.r / whole, sum.g / whole, sum.b / whole, sum.a / 4});
        }
    return colors;
}

SculptureView::Frame SculptureView::Visible() const {
    constexpr int kSteps = 90;
    // Half the diagonal of the box is at most 0.87 of its longest side, so this covers it at any
    // tilt.
    const float reach = size * 0.95f, step = 2 * reach / kSteps;
    const Vec middle = (box.low + box.high) * 0.5f;
    const float cx = middle.x, cy = Dot(middle, up);
    Frame frame{kFar, -kFar, kFar, -kFar};
    for (int j = 0; j <= kSteps; ++j)
        for (int i = 0; i <= kSteps; ++i) {
            const float x = cx - reach + i * step, y = cy - reach + j * step;
            if (March(Vec{x, 0, 0} + up * y - forward * (size * 3)).body < 0) continue;
            // One step more on each side, as the outline may lie between two looks.
            frame = {std::min(frame.left, x - step), std::max(frame.right, x + step),
                     std::min(frame.low, y - step), std::max(frame.high, y + step)};
        }
    if (thing.isInSand) {  // room for the shade
        const float room = (frame.right - frame.left) * 0.035f;
        frame.left -= room, frame.right += room, frame.low -= room * 0.5f;
    }
    return frame;
}

Sight Sculpture::Paint(Picture& p) const {
    const SculptureView view(*this);
    auto frame = view.Visible();
    const float w = p.Width(), h = p.Height(), scale = p.Scale();
    // The larger ratio lets both directions fit: a frame of 200 by 100 in a picture of 100 by 100
    // takes 2 units a point.
    const float unit = std::max((frame.right - frame.left) / w, (frame.high - frame.low) / h);
    const float middle = (frame.left + frame.right) / 2;
    // Spare width goes evenly to both sides, spare height all to the top, so the thing stands at
    // the bottom.
    frame = {middle - w / 2 * unit, middle + w / 2 * unit, frame.low, frame.low + h * unit};
    const int wide = int(std::lround(w * scale)), high = int(std::lround(h * scale));
    const std::vector<Color> colors = view.Paint(frame, wide, high);
    p.Fill(::Paint([&](float x, float y) {
        const Color& color = colors[size_t(y * scale) * wide + int(x * scale)];
        if (color.a >= 1) return color;
        // Towards the edges of the picture the shade fades, where it would be cut.
        return color.Alpha(Smooth(0, h * 0.03f, h - y) * Smooth(0, w * 0.04f, std::min(x, w - x)));
    }));
    // Where the sculpture's origin falls in the picture, then points per unit. The y counts from
    // the top: frame.high / unit equals h + frame.low / unit.
    return {w / 2 - middle / unit, h + frame.low / unit, 1 / unit, view.Up()};
}
