/*
 * Paints corals, sponges, plants, stones and columns, each into a fresh picture that is returned
 * by value. Lengths are fractions of growth.size, and growth.seed feeds the dice or shifts the
 * noise, which makes two of a kind differ. The branching corals share Grow and Fitted; the others
 * build their shapes directly, often with one layer for each part, put down from back to front.
 * Dice are drawn in sequence, so a draw added early in a function changes what the later ones
 * give.
 */
#include "art/Reef.h"

#include <algorithm>
#include <cmath>

#include "art/Growing.h"

const Clay kRedCoral{0x9A0A2E, 0xF0384E, 0xFFB49A, 0.45f};
const Clay kPinkCoral{0xA82A7A, 0xFF78B4, 0xFFDCE8, 0.45f};
const Clay kOrangeCoral{0xB84200, 0xFF8A2A, 0xFFE08A, 0.45f};
const Clay kYellowCoral{0xB87400, 0xFFCB3A, 0xFFFAB4, 0.45f};
const Clay kPurpleCoral{0x4A1A9A, 0x9A5AF0, 0xE4C4FF, 0.45f};
const Clay kGreenWeed{0x0A6A3A, 0x38C45A, 0xD4FF9A, 0.4f};
const Clay kTealWeed{0x06586A, 0x1EB0A4, 0xB0FFDC, 0.4f};
const Clay kReefRock{0x2E3A6A, 0x6A7CA8, 0xB8CCE0, 0.08f};
const Clay kMarble{0x4A7490, 0xB4D0D8, 0xF4FFF8, 0.12f};

namespace {

// ---- Things that branch

struct Branching {
    float spread;   // degrees between the twigs of a fork
    float shorter;  // each branch against the one before
    float thinner;
    int forks;
};

struct Tree {
    Shape wood;
    std::vector<Point> tips;
};

// Adds one bent branch to the wood and calls itself for the twigs at its end, with forks counting
// down to 0. Only the last branches leave a tip. A trunk with 3 forks therefore ends in 8 to 27
// tips, as each fork has two or three twigs.
void Grow(Tree& tree, Dice& dice, const Branching& rule, const Point& from, float degrees, float length,
          float width, int forks) {
    const Point bend = Along(from, degrees + dice.Between(-10, 10), length * 0.55f);
    const Point end = Along(bend, degrees + dice.Between(-12, 12), length * 0.5f);
    tree.wood = tree.wood + Line({from, bend, end}, width);
    if (forks == 0) {
        tree.tips.push_back(end);
        return;
    }
    const int twigs = dice.Between(0, 1) < 0.25f ? 3 : 2;
    for (int i = 0; i < twigs; ++i) {
        // Centres the twigs around the branch: with a spread of 46, two of them go to -23 and 23
        // degrees, three to -46, 0 and 46, before the dice move them.
        const float aside = (i - (twigs - 1) / 2.f) * rule.spread + dice.Between(-7, 7);
        // The factor 0.9 turns each generation back towards upright, so that the tree does not
        // curl over sideways.
        Grow(tree, dice, rule, end, degrees * 0.9f + aside, length * rule.shorter * dice.Between(0.85f, 1.1f),
             width * rule.thinner, forks - 1);
    }
}

// Chance may let a tree grow past its picture: it is brought back to fill it.
Shape Fitted(const Shape& shape, const Tree& tree, float size) {
    // Starting at 1 keeps the divisions below from dividing by zero. Sideways the tree is only
    // ever made narrower, but its height is stretched or pressed until the highest tip reaches 94%
    // of the size. With size 100, a tip 60 aside and one 80 high give the factors 0.76 and 1.175.
    float aside = 1, high = 1;
    for (const Point& tip : tree.tips)
        aside = std::max(aside, std::abs(tip.x - size / 2)), high = std::max(high, size - tip.y);
    return shape.Scaled(std::min(1.f, size * 0.455f / aside), size * 0.94f / high, size / 2, size);
}

}  // namespace

Picture BranchCoral(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    Tree tree;
    // The trunks start a little apart, on the side they lean to, and below the lower edge, so that
    // their cut ends stay out of the picture.
    for (const float lean : {-38.f, 4.f, 40.f})
        Grow(tree, dice, {46, 0.76f, 0.8f, 3}, {s / 2 + lean * s * 0.0012f, s * 1.02f}, lean, s * 0.31f,
             s * 0.088f, 3);
    // Wood and buds must be fitted by the same tree. Measured on their own, the buds would get
    // other factors and drift off the tips.
    const auto fit = [&](const Shape& shape) { return Fitted(shape, tree, s); };
    p.Inflate(fit(tree.wood), clay);
    Shape buds;
    for (const Point& tip : tree.tips) buds = buds + Circle(tip.x, tip.y, s * 0.022f);
    p.Over(p.Of(fit(buds)).Soft(s * 0.006f), Mix(clay.light, Color(0xFFFFFF), 0.5f).Alpha(0.9f));
    return p;
}

Picture FanCoral(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    Tree tree;
    for (const float lean : {-50.f, -24.f, 0.f, 24.f, 50.f})
        Grow(tree, dice, {30, 0.8f, 0.72f, 4}, {s / 2, s * 0.98f}, lean, s * 0.27f, s * 0.034f, 4);
    // Made into a mask once, because both the net and the branches use it. The net is filled first
    // and so lies behind the wood.
    const Mask wood = p.Of(Fitted(tree.wood, tree, s));
    // The net between the branches lets some water through.
    p.Fill(wood.Grown(s * 0.02f).Soft(s * 0.004f), Mix(clay.shade, clay.base, 0.6f).Alpha(0.32f));
    p.Inflate(wood, clay);
    return p;
}

// ---- Round bodies

Picture BrainCoral(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    // The centre of the ellipse lies just below the lower edge, so only its upper part shows; the
    // box cuts it off flat at 99% of the height.
    const Mask dome = p.Of(Ellipse(s / 2, s * 1.02f, s * 0.46f, s * 0.56f)) * p.Of(Box(0, 0, s, s * 0.99f));
    p.Inflate(dome, clay);
    const float x0 = growth.seed * 31.f;
    p.Over(p.Alpha(), Paint([&, s, x0](float x, float y) {
               // Valleys follow the lines of equal height in clouds that bend with the dome.
               const float dx = (x - s / 2) / (s * 0.46f), dy = (y - s * 1.02f) / (s * 0.56f);
               // The factor grows from 1 at the centre to 1.55 at the rim, which packs the valleys
               // closer where the dome turns away.
               const float bend = 1 + 0.55f * (dx * dx + dy * dy);
               const float wave =
                   Noise(x0 + dx * bend * s * 0.5f, dy * bend * s * 0.5f, s * 0.13f, 2, growth.seed);
               // The cosine turns one smooth cloud into many lines: a new valley comes whenever
               // the noise changes by about 0.24, which is a full turn divided by 26. The third
               // power keeps the valleys narrow and the ridges broad.
               const float valley = std::pow(0.5f + 0.5f * std::cos((wave - 0.5f) * 26), 3.f);
               return clay.shade.Alpha(0.62f * valley);
           }));
    return p;
}

Picture TubeSponge(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    constexpr int kTubes = 6;
    // Both lists are read by the same index. The tallest tube comes first, so the shorter ones are
    // put in front of it and do not vanish behind it.
    const float places[kTubes] = {0.5f, 0.34f, 0.66f, 0.22f, 0.78f, 0.48f},
                heights[kTubes] = {0.92f, 0.74f, 0.66f, 0.5f, 0.42f, 0.4f};
    for (int i = 0; i < kTubes; ++i) {
        const float height = heights[i] * s * dice.Between(0.92f, 1.05f),
                    width = s * dice.Between(0.15f, 0.185f);
        const float x = places[i] * s, top = s - height, lean = (places[i] - 0.5f) * 34;
        char d[300];
        // The outline is widest at the mouth, has its waist at half the height and runs on to 1.1
        // times the size, so that leaning the tube does not lift a corner of its foot into view.
        // snprintf cuts text that is too long for d, which would leave the path incomplete.
        std::snprintf(d, sizeof d, "M%.2f %.2fQ%.2f %.2f %.2f %.2fV%.2fH%.2fV%.2fQ%.2f %.2f %.2f %.2fZ",
                      x - width * 0.5f, top + width * 0.3f, x - width * 0.36f, s - height * 0.5f,
                      x - width * 0.34f, s, s * 1.1f, x + width * 0.34f, s, x + width * 0.36f,
                      s - height * 0.5f, x + width * 0.5f, top + width * 0.3f);
        Picture tube = p.Layer();
        tube.Inflate(
            (Path(d) + Ellipse(x, top + width * 0.3f, width * 0.5f, width * 0.24f)).Turned(lean, x, s), clay);
        // Turned by the same angle around the same foot as the tube, or the opening would slide
        // off its end.
        const Shape mouth = Ellipse(x, top + width * 0.29f, width * 0.36f, width * 0.15f).Turned(lean, x, s);
        tube.Fill(mouth, Mix(clay.shade, Color(0x10063A), 0.55f));
        tube.Over(p.Of(mouth.Stroked(width * 0.09f)), clay.light.Alpha(0.7f));
        p.Put(tube.Outline(clay.shade.Alpha(0.5f), s * 0.006f));
    }
    return p;
}

Picture Anemone(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    p.Inflate(Path("M.34 1.02Q.36.8.24.66H.76Q.64.8.66 1.02Z").Scaled(s, s, 0, 0),
              {clay.shade, Mix(clay.shade, clay.base, 0.5f), clay.base, 0.2f});
    // This number must share no factor with the step of 11 below, or some places would be used
    // twice and others stay empty. The first arms take the places 0, 11, 22 and 7 of 26.
    constexpr int kArms = 26;
    for (int i = 0; i < kArms; ++i) {
        // From the back to the front, crossing the middle again and again
        const float across = float(i * 11 % kArms) / (kArms - 1) * 2 - 1;
        // Later arms are nearer: their feet stand lower and they are up to a third shorter, so
        // those at the back still show above them.
        const float row = float(i) / kArms;
        const Point foot{s * (0.5f + across * 0.2f), s * (0.68f + row * 0.05f)};
        const float lean = across * 62 + dice.Between(-8, 8);
        const float length = s * dice.Between(0.4f, 0.52f) * (1 - row * 0.35f);
        // The lower half leans less than the upper, so an arm at the side rises first and then
        // falls outwards: a lean of 62 gives about 37 and then 81 degrees.
        const Point bend = Along(foot, lean * 0.6f, length * 0.5f),
                    end = Along(bend, lean * 1.3f + dice.Between(-25, 25), length * 0.5f);
        char d[160];
        std::snprintf(d, sizeof d, "M%.2f %.2fQ%.2f %.2f %.2f %.2f", foot.x, foot.y, bend.x, bend.y, end.x,
                      end.y);
        Picture arm = p.Layer();
        arm.Inflate(Curve(d, s * 0.05f) + Circle(end.x, end.y, s * 0.032f), clay);
        arm.Over(p.Of(Circle(end.x, end.y, s * 0.03f)).Soft(s * 0.01f),
                 Mix(clay.light, Color(0xFFFFFF), 0.6f).Alpha(0.75f));
        p.Put(arm.Outline(clay.shade.Alpha(0.45f), s * 0.006f));
    }
    return p;
}

// ---- Plants

Picture SeaGrass(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    constexpr int kBlades = 13;
    for (int i = 0; i < kBlades; ++i) {
        // Steps of 5 through 13 places reach each place once, in a mixed order: -1, -0.17, 0.67,
        // -0.67 and so on. Neighbours thus overlap in no regular way.
        const float across = float(i * 5 % kBlades) / (kBlades - 1) * 2 - 1;
        const float x = s * (0.5f + across * 0.22f), width = s * dice.Between(0.028f, 0.042f);
        const float height = s * dice.Between(0.55f, 0.95f) * (1 - std::abs(across) * 0.25f);
        const float sway = across * s * 0.2f + dice.Between(-0.08f, 0.08f) * s, top = s - height;
        char d[300];
        std::snprintf(d, sizeof d, "M%.2f %.2fC%.2f %.2f %.2f %.2f %.2f %.2fC%.2f %.2f %.2f %.2f %.2f %.2fZ",
                      x - width, s * 1.02f, x - width * 1.2f - sway * 0.2f, s - height * 0.4f,
                      x + sway * 0.3f - width, s - height * 0.7f, x + sway, top, x + sway * 0.5f + width,
                      s - height * 0.6f, x + width * 1.3f - sway * 0.1f, s - height * 0.3f, x + width,
                      s * 1.02f);
        Picture blade = p.Layer();
        // Moves the middle tone of each blade by up to 24% towards shade or light, so that blades
        // can be told apart where they overlap.
        const float shift = dice.Between(-0.12f, 0.12f);
        blade.Inflate(Path(d),
                      {clay.shade, Mix(clay.base, shift < 0 ? clay.shade : clay.light, std::abs(shift) * 2),
                       clay.light, clay.gloss});
        p.Put(blade);
    }
    return p;
}

Picture Kelp(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s * 0.4f, s, growth.scale);
    Dice dice(growth.seed);
    const float phase = dice.Between(0, 6), middle = s * 0.2f;
    // Gives the point of the stem at a height from 0 at the foot. Stem and leaves both ask it,
    // which keeps the leaves attached however the stem sways.
    const auto at = [&](float height) {
        return Point{middle + std::sin(height * 7 + phase) * s * 0.035f * (0.4f + height),
                     s * (1.02f - height)};
    };
    std::vector<Point> stem;
    for (float height = 0; height <= 0.96f; height += 0.04f) stem.push_back(at(height));
    for (int i = 0; i < 21; ++i) {
        const float height = 0.08f + i * 0.043f, side = i % 2 ? 1.f : -1.f;
        const Point foot = at(height);
        const float length = s * 0.15f * (1.15f - height * 0.6f), lean = side * dice.Between(48, 66);
        // The leaf is drawn with its root at 0, 0 and its tip one unit above. It has to be scaled
        // and turned there before it is moved, or it would swing away from the stem.
        const Shape leaf = Path("M0 0C-.3-.25-.26-.75 0-1 .22-.75 .26-.25 0 0Z")
                               .Scaled(length * 0.95f, length * 1.1f, 0, 0)
                               .Turned(lean, 0, 0)
                               .Moved(foot.x, foot.y);
        Picture one = p.Layer();
        one.Inflate(leaf, clay);
        p.Put(one.Outline(clay.shade.Alpha(0.4f), s * 0.0025f));
    }
    // Comes last, to cover the roots of the leaves.
    p.Inflate(Line(stem, s * 0.014f), clay);
    return p;
}

// ---- Stone

Picture Rock(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    const float ground = s * 0.46f;
    Picture p(s, ground, growth.scale);
    Dice dice(growth.seed);
    // Boulders that lean on each other, the small ones in front
    const float places[] = {0.5f, 0.27f, 0.74f, 0.39f, 0.62f, 0.15f, 0.86f};
    const float sizes[] = {0.29f, 0.21f, 0.19f, 0.16f, 0.14f, 0.1f, 0.09f};
    for (int i = 0; i < 7; ++i) {
        const float x = s * (places[i] + dice.Between(-0.04f, 0.04f));
        const float radius = s * sizes[i] * dice.Between(0.9f, 1.15f);
        std::vector<Point> corners;
        for (int k = 0; k < 8; ++k) {
            // The corners are 45 degrees apart and move by at most 9, so neighbours keep at least
            // 27 between them and the outline does not cross itself.
            const float away = radius * dice.Between(0.9f, 1.12f), around = k * 45.f + dice.Between(-9, 9);
            // The middle lies less than half a radius above the ground, so the lower edge of the
            // picture cuts the boulder off and it seems to rest there.
            corners.push_back(Along({x, ground - radius * 0.42f}, around, away));
        }
        Picture boulder = p.Layer();
        boulder.Inflate(Polygon(corners, radius * 0.34f), clay);
        p.Put(boulder.Outline(clay.shade.Alpha(0.4f), s * 0.004f));
    }
    const float x0 = growth.seed * 57.f;
    // Noise of 0.5 leaves the stone as it is, and both sides fade to nothing there, so no border
    // shows. A grain of 0.3 gives shade at 0.26, one of 0.7 light at 0.22.
    p.Over(p.Alpha(), Paint([=](float x, float y) {
               const float grain = Noise(x0 + x, y, s * 0.12f, 5, 3);
               return grain < 0.5f ? clay.shade.Alpha((0.5f - grain) * 1.3f)
                                   : clay.light.Alpha((grain - 0.5f) * 1.1f);
           }));
    return p;
}

Picture Column(const Growth& growth, const Clay& clay, bool isBroken) {
    const float s = growth.size;
    Picture p(s * 0.36f, s, growth.scale);
    // A whole column starts lower to leave room for the two slabs on top, the upper of which
    // begins at 5% of the size.
    const float middle = s * 0.18f, top = isBroken ? s * 0.1f : s * 0.14f;
    Shape shaft = Box(middle - s * 0.085f, top, s * 0.17f, s * 0.8f - top + s * 0.1f);
    if (isBroken)
        shaft = Polygon({{middle - s * 0.085f, top + s * 0.06f},
                         {middle - s * 0.03f, top + s * 0.01f},
                         {middle + s * 0.01f, top + s * 0.07f},
                         {middle + s * 0.05f, top + s * 0.04f},
                         {middle + s * 0.085f, top + s * 0.13f},
                         {middle + s * 0.085f, s * 0.92f},
                         {middle - s * 0.085f, s * 0.92f}},
                        s * 0.008f);
    p.Inflate(shaft, clay);
    Shape flutes;
    for (int i = 0; i < 5; ++i) {
        // The sine sets the flutes as on a round shaft: about 0.043 of the size apart in the
        // middle, but 0.030 at the sides.
        const float x = middle + std::sin((i - 2) * 0.55f) * s * 0.082f;
        // The flutes begin just below the deepest point of the broken edge, which lies 0.13 under
        // top, so that none sticks out into the open.
        flutes = flutes + Line({{x, top + s * 0.14f}, {x, s * 0.88f}}, s * 0.011f);
    }
    p.Over(p.Of(flutes).Soft(s * 0.002f), clay.shade.Alpha(0.55f));
    p.Inflate(Box(middle - s * 0.13f, s * 0.9f, s * 0.26f, s * 0.11f, s * 0.012f), clay);
    p.Inflate(Box(middle - s * 0.105f, s * 0.865f, s * 0.21f, s * 0.045f, s * 0.02f), clay);
    if (!isBroken) {
        p.Inflate(Box(middle - s * 0.105f, top - s * 0.035f, s * 0.21f, s * 0.045f, s * 0.02f), clay);
        p.Inflate(Box(middle - s * 0.14f, top - s * 0.09f, s * 0.28f, s * 0.06f, s * 0.01f), clay);
    }
    const float x0 = growth.seed * 91.f;
    // Works like the grain of Rock, but the low side takes a fixed colour in place of the clay's
    // shade.
    p.Over(p.Alpha(), Paint([=](float x, float y) {
               const float grain = Noise(x0 + x, y, s * 0.1f, 5, 5);
               return grain < 0.5f ? Color(0x2A8A7A, (0.5f - grain) * 1.8f)
                                   : clay.light.Alpha((grain - 0.5f) * 0.9f);
           }));
    return p;
}
