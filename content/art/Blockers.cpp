// What lies in the way of the player, what covers tokens and what lies under them. A thing with several
// layers looks the same in all of them, only weaker each time.
#include "art/Tokens.h"

#include <algorithm>
#include <cmath>

namespace {

// Paints blockers, plates and covers in cells of 64 x 64 units. Small helpers make the materials
// (wood, rock, sand, leaves, vapour), and the painters combine them and add the rim. Whatever
// needs its own outline, cut, turn or transparency is made on a separate layer and then put on the
// picture, since those steps work on all that a picture holds at that moment. For the same reason
// the order of Keep, Outline and Put matters. Stronger layers reuse weaker ones: the double plate
// starts from the plate, and the second and third box end with the first.
const Clay kWood{0x6E3710, 0xC8813A, 0xF6C987, 0.35f, 5};
const Clay kDarkWood{0x4A230A, 0x96561F, 0xD69A58, 0.3f, 5};
const Clay kIron{0x2A3550, 0x7D8DB0, 0xE4ECFF, 0.8f};
const Clay kRock{0x3E4660, 0x939EB8, 0xEAF0FA, 0.3f, 11};

// Turns noise into dark spots: what is below 0.5 vanishes, the rest grows stronger with the
// amount. A noise of 0.7 with an amount of 0.9 gives an alpha of 0.18, a noise of 0.4 gives none.
void Grain(Picture& p, float amount, float size, int seed) {
    p.Over(p.Of(Paint([=](float x, float y) {
        return Color(1, 1, 1, std::max(0.f, Noise(x, y, size, 3, seed) - 0.5f) * amount);
    })),
           Color(0x14182C));
}

void Cracks(Picture& p, const std::string& d, float width) {
    // A pale copy, moved a little down and to the right, makes the lower edge of the crack catch
    // the light. It must come first, or it would cover the dark line.
    p.Over(Curve(d, width).Moved(0.5f, 0.8f), Color(0xFFFFFF, 0.45f));
    p.Over(Curve(d, width), Color(0x1C2236, 0.9f));
}

// A board of a crate, with the lines of its wood and a nail at each end.
void Plank(Picture& p, float x, float y, float width, float height, const Clay& clay, float degrees = 0) {
    // A layer of its own keeps the grain, the outline and the turn away from the boards that are
    // already there.
    Picture plank = p.Layer();
    plank.Inflate(Box(x, y, width, height, 2), clay);
    const bool isUpright = height > width;
    plank.Over(plank.Of(Paint([=](float px, float py) {
        // Coordinates run fast across the board and slowly along it, which stretches the noise
        // into long streaks. The seed comes from the place of the board, so neighbours differ, yet
        // a board looks the same each time it is painted.
        const float wave =
            isUpright ? Noise(px * 5, py * 0.6f, 9, 2, int(x)) : Noise(px * 0.6f, py * 5, 9, 2, int(y));
        return Color(1, 1, 1, Smooth(0.52f, 0.6f, wave) * 0.28f);
    })),
               Color(0x4A230A));
    // Nails sit half the short side away from both ends. A board of 57 x 11.5 at 3.5, 4 has an
    // inset of 5.75 and nails at 9.25, 9.75 and 54.75, 9.75.
    const float inset = std::min(width, height) / 2;
    for (const float end : {0.f, 1.f})
        plank.Inflate(Circle(x + (isUpright ? inset : std::lerp(inset, width - inset, end)),
                             y + (isUpright ? std::lerp(inset, height - inset, end) : inset), 1.5f),
                      kIron);
    plank.Outline(Color(0x3A1A06, 0.95f), 0.9f);
    // The turn goes around the middle of the cell, not of the board. A slanting board must
    // therefore be centred there, as -5, 27 with 74 x 10 is: -5 + 37 = 32 and 27 + 5 = 32.
    p.Put(plank, 32, 32, 64, degrees);
}

// Leaves the outline to its callers, because one of them still lays a crust over the gold before
// the rim is drawn.
void Nugget(Picture& p) {
    p.Inflate(Polygon({{8, 40}, {14, 22}, {28, 12}, {44, 15}, {55, 28}, {55, 45}, {42, 54}, {20, 53}}, 8),
              kGold);
    // Flat faces that catch the light
    p.Over(Polygon({{15, 25}, {28, 15}, {35, 24}, {24, 34}}, 3), Color(0xFFFFFF, 0.42f));
    p.Over(Polygon({{38, 25}, {46, 18}, {53, 30}, {45, 37}}, 3), Color(0xFFFFFF, 0.25f));
    p.Over(Polygon({{25, 38}, {41, 38}, {46, 50}, {22, 50}}, 3), Color(0xB05A00, 0.28f));
    p.Fill(Star(22, 20, 7.5f, 1.6f, 4, 0.4f), 0xFFFFFF);
}

// Light falls from the upper left: the pale face is at the top, the dark ones are to the right and
// below. The grain comes last and runs over all faces. The callers draw the rim after their cracks
// or bands.
void Rock(Picture& p) {
    p.Inflate(Polygon({{5, 42}, {7, 18}, {20, 6.5f}, {44, 6}, {57, 19}, {59, 43}, {47, 57}, {17, 57.5f}}, 8),
              kRock);
    p.Over(Polygon({{14, 20}, {24, 11}, {40, 11}, {33, 22}}, 3), Color(0xFFFFFF, 0.32f));
    p.Over(Polygon({{43, 20}, {51, 23}, {53, 40}, {44, 38}}, 3), Color(0x20283C, 0.16f));
    p.Over(Polygon({{14, 42}, {32, 46}, {46, 52}, {20, 54}}, 3), Color(0x20283C, 0.2f));
    Grain(p, 0.9f, 7, 5);
}

void SandHeap(Picture& p, const std::string& outline) {
    p.Inflate(Path(outline), {0xB87A34, 0xF0C678, 0xFFF0C4, 0.2f, 14});
    // Noise between 0.6 and 0.72 fades in and makes single grains instead of a haze; 0.66 gives
    // half of 0.4, so an alpha of 0.2.
    p.Over(p.Of(Paint([](float x, float y) {
        return Color(1, 1, 1, Smooth(0.6f, 0.72f, Noise(x, y, 2.5f, 1, 3)) * 0.4f);
    })),
           Color(0x8A5218));
    // This rims everything in p, so the heap needs a picture of its own if something else is
    // already there.
    p.Outline(0x6E4212, 1.4f);
}

void Crab(Picture& p, float eyeSize, float lift) {
    Picture crab = p.Layer();
    crab.Put(Emoji("🦀"), 32, 34, 58);
    crab.Saturate(1.15f);
    p.Put(crab);
    for (const float side : {-1.f, 1.f}) {
        // The eyes are mirrored around 32, at 25.6 and 38.4, and a lift moves them up.
        const float x = 32 + side * 6.4f, y = 29 - lift;
        p.Fill(Circle(x, y, eyeSize), 0xFFFFFF);
        // The pupils move towards the middle. A lifted eye is a startled one and gets the smaller
        // share: 7 x 0.45 is 3.15, while the calm eye has 5.2 x 0.66, about 3.4.
        p.Fill(Circle(x - side * 0.8f, y + 0.5f, eyeSize * (lift > 0 ? 0.45f : 0.66f)), 0x22123C);
        // The glint goes to the left in both eyes and isn't mirrored, since both get their light
        // from the same side.
        p.Fill(Circle(x - side * 0.8f - 1.1f, y - 1.2f, eyeSize * 0.26f), 0xFFFFFF);
    }
}

void Leaf(Picture& p, float x, float y, float length, float degrees, const Clay& clay) {
    Picture leaf = p.Layer();
    const float w = length * 0.27f;
    char d[200];
    // The leaf points straight up from its root and is turned afterwards, so the path needs no
    // angles. Fourteen numbers of the size of a cell take about half of the buffer; snprintf would
    // cut a longer text and not write past the end.
    std::snprintf(d, sizeof d, "M%.2f %.2fC%.2f %.2f %.2f %.2f %.2f %.2fC%.2f %.2f %.2f %.2f %.2f %.2fZ", x,
                  y, x - w * 1.6f, y - length * 0.35f, x - w, y - length * 0.8f, x, y - length, x + w,
                  y - length * 0.8f, x + w * 1.6f, y - length * 0.35f, x, y);
    leaf.Inflate(Path(d).Turned(degrees, x, y), clay);
    leaf.Over(Line({{x, y - length * 0.12f}, {x, y - length * 0.8f}}, 1.1f).Turned(degrees, x, y),
              Color(0x04421E, 0.45f));
    p.Put(leaf.Outline(Color(0x032A18, 0.9f), 0.9f));
}

void Seaweed(Picture& p, float turn, const Clay& back, const Clay& front) {
    // Eight long leaves lie behind six short ones, which start 25 degrees later so that the rings
    // don't line up. All roots meet at 32, 32, where the bud hides them, so it has to come last.
    for (int i = 0; i < 8; ++i) Leaf(p, 32, 32, 30.5f, turn + 45.f * i, back);
    for (int i = 0; i < 6; ++i) Leaf(p, 32, 32, 22, turn + 25 + 60.f * i, front);
    p.Inflate(Circle(32, 32, 5.5f), {0xB04A00, 0xFFB02A, 0xFFF0A0, 0.8f});
}

void Puffs(Picture& p, const Clay& vapour, float alpha) {
    struct Puff {
        float x, y, radius;
    };
    static const Puff puffs[] = {{16, 18, 12}, {33, 14, 11.5f}, {49, 19, 12.5f}, {12, 33, 10},
                                 {52, 34, 10}, {16, 47, 12.5f}, {48, 48, 12.5f}, {32, 50, 11.5f},
                                 {26, 31, 14}, {40, 32, 13}};
    // The puffs are joined at full strength and made transparent together. With an alpha for each
    // puff, the places where they overlap would show as denser spots.
    Picture cloud = p.Layer();
    for (const Puff& puff : puffs) cloud.Inflate(Circle(puff.x, puff.y, puff.radius), vapour);
    p.Put(cloud.Blur(0.7f), alpha);
}

// ---- Blockers

void PaintGold(Picture& p) {
    Nugget(p);
    p.Outline(0x6A3600, 1.4f);
}

void PaintGoldInCrust(Picture& p) {
    Nugget(p);
    Picture crust = p.Layer();
    Rock(crust);
    // A window in the rock shows the gold below. The crust is still on its own layer, so the cut
    // leaves the nugget whole and the outline also follows the edge of the window.
    crust.Cut(Polygon({{26, 20}, {40, 17}, {47, 28}, {42, 40}, {28, 42}, {20, 31}}, 4));
    p.Put(crust.Outline(Color(0x2A2E42, 0.8f), 0.8f));
    // Each crack starts at a corner of the window, such as 20, 31 or 40, 17. If the window moves,
    // they must move too.
    Cracks(p, "M20 31L12 34M40 17L43 9M42 40L48 48M28 42L25 50", 1.3f);
    p.Outline(0x262C42, 1.3f);
}

void PaintFish(Picture& p) {
    const Clay skin{0xC2187A, 0xFF6AB4, 0xFFE0F0, 0.8f}, fin{0xE08A00, 0xFFD23A, 0xFFFBC8, 0.6f};
    // The fins come first, so the body covers their roots.
    p.Inflate(Path("M43 32Q50 20 55 22 58 32 55 42 50 44 43 32Z") + Path("M22 20Q30 9 40 15L38 24Z") +
                  Path("M27 44Q32 52 38 49L36 42Z"),
              fin);
    p.Inflate(Ellipse(28.5f, 32, 18, 14.5f), skin);
    p.Over(Curve("M34 18Q40 32 34 46", 4), Color(0xFFFFFF, 0.85f));
    p.Fill(Circle(20.5f, 29, 6), 0xFFFFFF)
        .Fill(Circle(19.8f, 29.8f, 4), 0x22123C)
        .Fill(Circle(18.2f, 27.6f, 1.6f), 0xFFFFFF);
    p.Fill(Curve("M13 36.5Q16 39.5 20 38", 1.6f), 0x6A0A3C);
    // Has to come before the bubble; later it would run around the bubble and not around the fish.
    p.Outline(0x5A0A3C, 1.2f);
    // It rises in a bubble of its own
    p.Fill(Circle(32, 32, 29.5f), Radial(32, 32, 29.5f,
                                         {{0.75f, Color(0xBDF0FF, 0.08f)},
                                          {0.92f, Color(0xBDF0FF, 0.4f)},
                                          {1, Color(0xFFFFFF, 0.95f)}}));
    p.Fill(p.Of(Curve("M10.5 23Q14 13 24 8.5", 3.2f)).Soft(0.3f), Color(0xFFFFFF, 0.95f));
    p.Fill(Circle(51, 48, 2), Color(0xFFFFFF, 0.8f));
}

void PaintCrab(Picture& p) {
    Crab(p, 5.2f, 0);
    p.Outline(0x5A0030, 1.3f);
}

void PaintStartledCrab(Picture& p) {
    // The bigger, lifted eyes also choose the small pupils inside Crab.
    Crab(p, 7, 4);
    p.Fill(Ellipse(32, 40, 3, 3.8f), 0x4A0028);
    for (const float side : {-1.f, 1.f})
        p.Fill(Line({{32 + side * 23, 13}, {32 + side * 27, 7}}, 2.6f) +
                   Line({{32 + side * 15, 9}, {32 + side * 16, 4}}, 2.6f),
               0xFFE24A);
    p.Outline(0x5A0030, 1.3f);
}

void PaintChest(Picture& p) {
    p.Inflate(Path("M8 30Q8 10 24 10H40Q56 10 56 30Z"), {0x7A3A0E, 0xD08A3E, 0xFFD692, 0.5f});
    p.Inflate(Box(8, 30, 48, 24, 3), {0x5E2A08, 0xB06A28, 0xE8AE6A, 0.4f, 6});
    // Here x only tells left from right. The paths hold their own coordinates, so another number
    // on the same side of 32 moves nothing.
    for (const float x : {12.5f, 43.5f})
        p.Inflate(Path(x < 32 ? "M12.5 54V28Q12.5 14 20.5 11V54Z" : "M51.5 54V28Q51.5 14 43.5 11V54Z"),
                  kGold);
    p.Inflate(Box(7, 27, 50, 6.5f, 2), kGold);
    p.Inflate(Box(26, 24, 12, 15, 3.5f), kGold);
    p.Fill(Circle(32, 30, 2.3f) + Polygon({{31, 30}, {33, 30}, {34, 36}, {30, 36}}), 0x4A2000);
    p.Over(p.Of(Ellipse(32, 14.5f, 9, 2)).Soft(0.5f), Color(0xFFFFFF, 0.6f));
    p.Outline(0x3E1A04, 1.4f);
}

// Somebody is stuck in it. Of any colour: this one is on no board.
void PaintBuried(Picture& p) {
    p.Inflate(Circle(32, 26, 22), {0xB83A88, 0xFF96C8, 0xFFE8F4, 0.9f});
    Eye(p, 23.5f, 24, 6.4f, 0.8f);
    Eye(p, 40.5f, 24, 6.4f, -0.8f);
    p.Outline(0x6A1A4A, 1.4f);
    // Made apart, because SandHeap speckles and rims all that is in its picture, and the face
    // would get sand and a joint outline. Put on last, it hides the head below: the circle ends at
    // 48, the sand reaches 60.
    Picture sand = p.Layer();
    SandHeap(sand, "M3 53Q5 44 16 41 24 34 33 37 44 33 50 41 59 44 61 53 61 59 55 60H9Q3 59 3 53Z");
    p.Put(sand);
}

void PaintPebbles(Picture& p) {
    struct Pebble {
        float x, y, rx, ry, turn;
        int color;
    };
    const Pebble pebbles[] = {{18, 19, 10.5f, 8, -15, 0xC9B299}, {42, 16, 11.5f, 8.5f, 10, 0x9FB0C4},
                              {32, 33, 11, 8, -5, 0xE0CBA8},     {12, 39, 8, 7, 20, 0xA8B4C0},
                              {51, 36, 8.5f, 8, -20, 0xD8B48C},  {23, 50, 10, 7.5f, 8, 0xBFA48A},
                              {43, 51, 11, 8, -12, 0xB4C0CC}};
    for (const Pebble& pebble : pebbles) {
        Picture stone = p.Layer();
        Clay clay = Clay::Of(pebble.color, 0.45f);
        // Pulls the dark tone of each pebble 40 percent of the way to the same brown, so grey and
        // yellow stones seem to lie in one light.
        clay.shade = Mix(clay.shade, 0x4A3A3A, 0.4f);
        stone.Inflate(
            Ellipse(pebble.x, pebble.y, pebble.rx, pebble.ry).Turned(pebble.turn, pebble.x, pebble.y), clay);
        // Each stone brings its rim and shadow along, so they fall on the stones before it. The
        // order of the list decides who lies on top.
        p.Put(stone.Outline(Color(0x4A3420, 0.9f), 0.9f).Shadow(1, 0.8f, Color(0x4A2A08, 0.5f)));
    }
}

void PaintStone(Picture& p) {
    Rock(p);
    Cracks(p, "M30 6L27 17 35 25 29 35 34 46 30 58M35 25L47 21 52 26M29 35L17 38 13 46", 1.9f);
    p.Outline(0x1E2438, 1.5f);
}

void PaintThickStone(Picture& p) {
    Rock(p);
    // Held together by iron
    Picture bands = p.Layer();
    bands.Inflate(Box(3, 19, 58, 8.5f, 1.5f), kIron).Inflate(Box(3, 38, 58, 8.5f, 1.5f), kIron);
    for (const float x : {13.f, 32.f, 51.f})
        for (const float y : {23.2f, 42.2f})
            bands.Inflate(Circle(x, y, 2.5f), {0x4A5878, 0xB8C6E4, 0xFFFFFF, 1});
    // The bands are straight and run from 3 to 61, wider than the rock in places. They are cut to
    // its shape first and outlined afterwards, so that the line also closes their cut ends.
    p.Put(bands.Keep(p.Alpha()).Outline(Color(0x161C30, 0.8f), 0.8f));
    p.Outline(0x1E2438, 1.5f);
}

void PaintSeaweed(Picture& p) {
    Seaweed(p, 0, {0x064A2A, 0x14904A, 0x7ADE7A, 0.5f}, {0x0E7A36, 0x3CC85A, 0xC8FF9A, 0.6f});
}
void PaintSeaweed2(Picture& p) {
    Seaweed(p, 22, {0x064A3A, 0x0E8A66, 0x6ADEB0, 0.5f}, {0x0A7A5A, 0x28C08A, 0xB0FFD8, 0.6f});
}
void PaintSeaweed3(Picture& p) {
    Seaweed(p, 10, {0x2A4A06, 0x5A9014, 0xB8DE6A, 0.5f}, {0x4A7A0A, 0x8AC828, 0xE4FF9A, 0.6f});
}

// ---- Plates

void PaintPlate(Picture& p) {
    // A tile of sea glass: its rim shows around a token, its sheen when it stands alone as a goal
    p.Inflate(Box(2.5f, 2.5f, 59, 59, 9), {0x1A6A98, 0x58BCE4, 0xE4FCFF, 0.7f, 4});
    // Leaves a raised rim of 5.5 units, from 2.5 to 8, around the darker middle.
    p.Over(Box(8, 8, 48, 48, 6), Vertical({{8, 0x4AA8D2}, {56, 0x1E6C9C}}));
    p.Over(p.Of(Polygon({{12, 38}, {38, 12}, {50, 12}, {12, 50}}, 2)) +
               p.Of(Polygon({{32, 52}, {52, 32}, {52, 38}, {38, 52}}, 1)),
           Color(0xE4FCFF, 0.3f));
    p.Outline(Color(0x0A3050, 0.7f), 0.7f);
}

void PaintDoublePlate(Picture& p) {
    PaintPlate(p);
    Picture frame = p.Layer();
    // Masks are subtracted to get a hollow frame, 7 units wide, which leaves the sheen of the
    // plate visible inside.
    frame.Inflate(p.Of(Box(2.5f, 2.5f, 59, 59, 9)) - p.Of(Box(9.5f, 9.5f, 45, 45, 5)),
                  {0xA85E10, 0xF2B63A, 0xFFF2B4, 0.8f, 3});
    for (const float x : {7.5f, 56.5f})
        for (const float y : {7.5f, 56.5f}) frame.Inflate(Circle(x, y, 3.6f), kGold);
    p.Put(frame.Outline(Color(0x5A3000, 0.8f), 0.7f));
    // The outline of the frame reaches out to about 1.8; this trims the tile back to 2 on all
    // sides.
    p.Keep(Box(2, 2, 60, 60, 9));
}

void PaintCoralPlate(Picture& p) {
    // Wider than its cell when it is shown: the branches look out at the corners
    p.Fill(Box(7, 7, 50, 50, 14), Color(0xE04A7A, 0.5f));
    Picture branches = p.Layer();
    // One corner and one side branch are drawn and turned three more times by 90 degrees, so a
    // change to either curve shows on all four sides.
    for (int i = 0; i < 4; ++i) {
        const Shape corner = Curve("M32 32L9 9M21 21L8.5 21M21 21L21 8.5M14 14L14 6.5M14 14L6.5 14", 5.4f);
        const Shape side = Curve("M32 26V10M32 16L27 9.5M32 16L37 9.5", 4.6f);
        branches.Inflate((corner + side).Turned(90.f * i, 32, 32), {0xB02A5A, 0xFF7A9A, 0xFFE0DC, 0.6f});
    }
    p.Put(branches.Outline(0x6A0A34, 1.1f));
}

void PaintHiddenPicture(Picture& p) {
    p.Inflate(Box(10, 4, 44, 56, 6), {0xA85E10, 0xF2B63A, 0xFFF2B4, 0.8f, 4});
    p.Fill(Box(15.5f, 9.5f, 33, 45, 3), Vertical({{9, 0x5AD0F0}, {54, 0x0E5EA8}}));
    p.Fill(Letters("?", 32, 45, 26), 0xFFFFFF);
    p.Outline(0x4A2600, 1.4f);
}

// ---- Covers

void PaintChain(Picture& p) {
    // Wound around the token above and below its face; links seen from the side
    // and from the front take turns.
    for (const float y : {11.5f, 49.5f}) {
        Picture chain = p.Layer();
        // The links seen from the side come first and bridge the joints of the others: they are
        // centred on 17.5, 32 and 46.5, just where two rings of 14.5 units meet. The rings then
        // lie over their ends.
        for (int i = 0; i < 3; ++i) chain.Inflate(Box(i * 14.5f + 12.5f, y - 2.4f, 10, 4.8f, 2.4f), kIron);
        for (int i = 0; i < 4; ++i) {
            Picture link = p.Layer();
            const float x = i * 14.5f + 3;
            link.Inflate(
                link.Of(Box(x, y - 6, 14.5f, 12, 6)) - link.Of(Box(x + 4, y - 1.9f, 6.5f, 3.8f, 1.9f)),
                kIron);
            chain.Put(link.Outline(Color(0x141C34, 0.9f), 0.8f));
        }
        // The upper chain leans one way and the lower one the other. The turn is around the middle
        // of the cell, so the ends shift as well, and the Keep below trims them.
        p.Put(chain.Outline(0x141C34, 1), 32, 32, 64, y < 32 ? -5 : 5);
    }
    p.Keep(Box(2, 2, 60, 60, 8));
    Picture lock = p.Layer();
    // The shackle is a whole ring; the body of the lock, which starts at 44.5, covers its lower
    // half and must follow it.
    lock.Inflate(Ring(32, 44, 5.4f, 3.4f), kIron);
    lock.Inflate(Box(23.5f, 44.5f, 17, 14, 4), kGold);
    lock.Fill(Circle(32, 50, 2.1f) + Box(31, 50, 2, 5, 1), 0x4A2600);
    p.Put(lock.Outline(0x141C34, 1.1f));
}

void PaintJelly(Picture& p) {
    const Shape blob =
        Path("M12 5Q32 1 52 5 59 6 60 14 63 32 60 50 59 58 52 59 32 63 12 59 5 58 4 50 1 32 4 14 5 6 12 5Z");
    // Nearly clear in the middle and dense at the edge, so the token inside stays easy to see.
    p.Fill(blob,
           Radial(32, 32, 36,
                  {{0, Color(0xFF7AD0, 0.08f)}, {0.6f, Color(0xFF5AC0, 0.24f)}, {1, Color(0xFF3AAE, 0.8f)}}));
    // What is painted so far, grown by 1, minus the blob shrunk by 2.2 leaves a band along the
    // edge. It reads the alpha of p, so the fill must be done already; the product with the blob
    // in the next line takes away what sticks out.
    const Mask rim = p.Alpha().Grown(1) - p.Of(blob).Grown(-2.2f);
    p.Fill(rim * p.Of(blob), Color(0xFFB8EA, 0.85f));
    p.Fill(p.Of(Curve("M11 18Q13 10 24 8.5", 4.5f)).Soft(0.4f), Color(0xFFFFFF, 0.9f));
    p.Fill(p.Of(Curve("M53 40Q53 50 46 53.5", 3)).Soft(0.4f), Color(0xFFFFFF, 0.55f));
    p.Fill(Circle(49, 14, 2.6f) + Circle(14, 47, 2) + Circle(18, 52, 1.3f), Color(0xFFFFFF, 0.65f));
}

void PaintBox1(Picture& p) {
    for (const float y : {4.f, 48.5f}) Plank(p, 3.5f, y, 57, 11.5f, kWood);
    // The upright boards lie over the ends of the others. The frame leaves the square from 15.5 to
    // 48.5 open for the token.
    for (const float x : {4.f, 48.5f}) Plank(p, x, 3.5f, 11.5f, 57, kWood);
}

void PaintBox2(Picture& p) {
    Plank(p, -5, 27, 74, 10, kDarkWood, 45);
    // Trims the ends of the slanting board before the frame goes on. After it, this would shave
    // the frame, whose boards start at 3.5.
    p.Keep(Box(4, 4, 56, 56, 3));
    PaintBox1(p);
}

void PaintBox3(Picture& p) {
    // Five boards of 10.6 at steps of 10.9 leave slits of 0.3 and close the crate from 5 to 59.2.
    // The slanting board, the frame and the iron corners then go over them in this order.
    for (int i = 0; i < 5; ++i) Plank(p, 5 + i * 10.9f, 5, 10.6f, 54, kDarkWood);
    Plank(p, -5, 27, 74, 10, kWood, 45);
    p.Keep(Box(4, 4, 56, 56, 3));
    PaintBox1(p);
    Picture corners = p.Layer();
    for (int i = 0; i < 4; ++i)
        corners.Inflate(Polygon({{2.5f, 2.5f}, {20, 2.5f}, {20, 8.5f}, {8.5f, 20}, {2.5f, 20}}, 2)
                            .Turned(90.f * i, 32, 32),
                        kIron);
    p.Put(corners.Outline(0x141C34, 0.9f));
}

void PaintCloud(Picture& p) {
    Puffs(p, {0x7A94C8, 0xCCDCFA, 0xFFFFFF, 0}, 0.6f);
}
void PaintThickCloud(Picture& p) {
    // Same puffs as the thin cloud, but darker and with an alpha of 0.98 instead of 0.6, so hardly
    // anything shows through.
    Puffs(p, {0x4A62A4, 0x9CB4E4, 0xEAF2FF, 0}, 0.98f);
}

}  // namespace

void PaintSand(Picture& p) {
    SandHeap(p, "M4 50Q8 40 18 33 24 16 34 15 43 15 47 30 57 38 60 50 60 55 54 56H10Q4 55 4 50Z");
    p.Over(Curve("M15 45Q24 39 33 44T52 44", 1.6f), Color(0xA86C2A, 0.55f));
}

// Apart from PaintSand, these painters are private to the file and are reached only through this
// table: a new one does nothing until it has a cell here.
const PaintedCells kBlockerCells = {
    {{5, 1}, PaintGold},
    {{6, 1}, PaintGoldInCrust},
    {{5, 2}, PaintFish},
    {{6, 2}, PaintCrab},
    {{7, 2}, PaintStartledCrab},
    {{4, 3}, PaintChest},
    {{5, 3}, PaintSand},
    {{6, 3}, PaintPebbles},
    {{9, 3}, PaintBuried},
    {{7, 3}, PaintStone},
    {{8, 3}, PaintThickStone},
    {{0, 5}, PaintSeaweed},
    {{1, 5}, PaintSeaweed2},
    {{2, 5}, PaintSeaweed3},
    {{0, 3}, PaintPlate},
    {{1, 3}, PaintDoublePlate},
    {{2, 3}, PaintCoralPlate},
    {{3, 3}, PaintHiddenPicture},
    {{0, 4}, PaintChain},
    {{1, 4}, PaintJelly},
    {{2, 4}, PaintBox1},
    {{3, 4}, PaintBox2},
    {{4, 4}, PaintBox3},
    {kCloudCell, PaintCloud},
    {kThickCloudCell, PaintThickCloud},
};
