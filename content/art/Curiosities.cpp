// What players meet on later levels: living things with habits of their own, and what they throw.
#include <cmath>

#include "art/Animals.h"
#include "art/Tokens.h"

namespace {

constexpr int kInk = 0x1A1038;

// A shell of ridges, its hinge below.
void Valve(Picture& p, float lift, const Clay& clay) {
    // `lift` is added to y, which grows downwards: a negative value raises the shell, as
    // PaintOpenOyster does with -7. The outline goes around this layer alone, before whatever the
    // caller paints next.
    Picture valve = p.Layer();
    valve.Inflate(
        Path("M32 53C20 53 6 42 5 30 9 19 20 12 32 12S55 19 59 30C58 42 44 53 32 53Z").Moved(0, lift), clay);
    // The ridges fan out from the hinge: the one for 21 starts at 35.15 and ends at 53. Its tip
    // sits 5.25 lower than the middle one, following the rounded edge.
    for (const float x : {-21.f, -11.f, 0.f, 11.f, 21.f})
        valve.Over(Line({{32 + x * 0.15f, 50 + lift}, {32 + x, 15 + lift + std::abs(x) * 0.25f}}, 1.8f),
                   clay.shade.Alpha(0.45f));
    p.Put(valve.Outline(Color(0x3A1050, 0.9f), 0.9f));
}

void Orb(Picture& p, float x, float y, float radius) {
    p.Inflate(Circle(x, y, radius), {0xE08AB8, 0xFFD0E6, 0xFFFFFF, 1});
    p.Fill(p.Of(Ellipse(x - radius * 0.35f, y - radius * 0.4f, radius * 0.3f, radius * 0.2f)).Soft(0.4f),
           Color(0xFFFFFF, 0.95f));
}

void Bubble(Picture& p, float x, float y, float radius) {
    p.Fill(
        Circle(x, y, radius),
        Radial(x, y, radius,
               {{0.6f, Color(0xBDF0FF, 0.12f)}, {0.9f, Color(0x8ADCFF, 0.5f)}, {1, Color(0xFFFFFF, 0.95f)}}));
    p.Fill(p.Of(Circle(x - radius * 0.4f, y - radius * 0.45f, radius * 0.2f)).Soft(0.3f), 0xFFFFFF);
}

void Squid(Picture& p, float hue, float width) {
    // The hue turns on this layer, before the eyes are added, so they stay white and dark at every
    // hue. Their place and size follow `width`: for 50 they sit at 27 and 37 with a radius of
    // 4.25.
    Picture squid = p.Layer();
    squid.Put(Emoji("🦑"), 32, 32, width);
    p.Put(squid.Hue(hue)).Outline(0x3A0A28, 1.3f);
    for (const float side : {-1.f, 1.f})
        Eye(p, 32 + side * width * 0.1f, 32 + width * 0.1f, width * 0.085f, -side * 0.6f);
}

void Barnacle(Picture& p, float x, float y, float size, float turn) {
    Picture crater = p.Layer();
    crater.Inflate(RegularPolygon(x, y, size, 7, 2, turn), {0x1A6A78, 0x58C8C0, 0xE4FFF4, 0.4f, 5});
    crater.Fill(Circle(x, y, size * 0.42f), 0xFF8A5A).Fill(Circle(x, y, size * 0.2f), 0x6A1A20);
    p.Put(crater.Outline(0x06303A, 1));
}

// Little craters along the rim of the cell; the token looks out between them.
void Barnacles(Picture& p, int count, float size) {
    for (int i = 0; i < count; ++i) {
        // Half a step of offset puts four craters in the corners and gives eight of them two per
        // side.
        const float angle = 6.2832f * (float(i) + 0.5f) / float(count);
        // Dividing by the larger of the two parts sends the craters around a square instead of a
        // circle. For four of size 10 the half side is 19.5, so the first centre lands at 51.5,
        // 51.5 and its rim ends 2.5 units before the cell's edge.
        const float reach =
            (59 - size * 2) / 2 / std::max(std::abs(std::cos(angle)), std::abs(std::sin(angle)));
        const float x = 32 + std::cos(angle) * reach, y = 32 + std::sin(angle) * reach;
        Barnacle(p, x, y, size, float(i) * 20);
    }
    p.Keep(Box(2, 2, 60, 60, 8));
}

void PaintOyster(Picture& p) {
    Valve(p, 2, {0x6A2A8A, 0xB478DC, 0xF2D8FF, 0.6f});
    p.Outline(0x2A0A40, 1.2f);
}

void PaintOpenOyster(Picture& p) {
    Valve(p, -7, {0x8A4AA8, 0xE0B0F4, 0xFFFFFF, 0.5f});
    // The pearl ends at 45.5 and the edge of the lower shell dips to 48 in the middle, so they
    // just miss each other. The lower shell is painted later and would cover a larger pearl.
    Orb(p, 32, 35, 10.5f);
    Picture lower = p.Layer();
    lower.Inflate(Path("M4 38Q18 48 32 48T60 38Q56 59 32 60 8 59 4 38Z"),
                  {0x6A2A8A, 0xB478DC, 0xF2D8FF, 0.6f});
    p.Put(lower.Outline(Color(0x3A1050, 0.9f), 0.9f));
    p.Outline(0x2A0A40, 1.2f);
}

void PaintOysterPearl(Picture& p) {
    Orb(p, 32, 32, 22);
    p.Fill(Star(46, 17, 9, 1.8f, 4, 0.4f), 0xFFFFFF);
    p.Outline(0x8A2A60, 1.5f);
}

void PaintBubble(Picture& p) {
    Bubble(p, 32, 32, 29.5f);
    p.Fill(p.Of(Curve("M52 42Q47 51 38 54", 2.6f)).Soft(0.4f), Color(0xFFFFFF, 0.7f));
}

void PaintBarnacles(Picture& p) {
    Barnacles(p, 4, 10);
}
void PaintThickBarnacles(Picture& p) {
    Barnacles(p, 8, 9.5f);
}

void PaintRiddleShell(Picture& p) {
    p.Put(Emoji("🐚"), 32, 32, 58);
    p.Fill(p.Of(Letters("?", 32, 45, 27)).Grown(2.6f), Color(0x5A1A40))
        .Fill(Letters("?", 32, 45, 27), 0xFFF2A0);
    p.Outline(0x5A1A40, 1.3f);
}

void PaintPuffer(Picture& p) {
    Picture puffer = p.Layer();
    puffer.Put(Emoji("🐡"), 32, 32, 60);
    p.Put(puffer.Saturate(1.9f).Hue(12));
    p.Outline(0x4A2A00, 1.3f);
    Eye(p, 20, 28, 6.5f, -0.8f);
}
// The puffer at 0.7 of its size, 42 for 60. The eye is scaled by hand, 6.5 * 0.7 = 4.55 for its
// radius and 12 * 0.7 = 8.4 for its distance from the middle, so it has to follow when the width
// changes.
void PaintTiredPuffer(Picture& p) {
    Picture puffer = p.Layer();
    puffer.Put(Emoji("🐡"), 32, 34, 42);
    p.Put(puffer.Saturate(0.55f)).Outline(0x3A3020, 1.3f);
    Eye(p, 23.5f, 31, 4.6f, -0.5f);
    Bubble(p, 50, 14, 6);
    Bubble(p, 41, 8, 3);
}

void PaintHourglass(Picture& p) {
    p.Put(Emoji("⏳"), 32, 32, 56);
    p.Outline(0x4A2200, 1.5f);
}

void PaintSquid(Picture& p) {
    Squid(p, 0, 50);
}
void PaintAngrySquid(Picture& p) {
    Squid(p, 25, 54);
}
void PaintFuriousSquid(Picture& p) {
    Squid(p, 50, 59);
}

void PaintInk(Picture& p) {
    const Shape blot = Path(
        "M10 14Q18 3 28 8 36 1 44 8 58 6 57 20 64 30 57 38 60 54 46 55 38 63 29 57 14 62 10 49 1 42 7 32 1 "
        "22 10 14Z");
    // Thin in the middle and nearly solid at the rim, so that what it covers can still be made
    // out.
    p.Fill(blot, Radial(32, 32, 32,
                        {{0, Color(kInk, 0.35f)}, {0.5f, Color(kInk, 0.55f)}, {1, Color(kInk, 0.95f)}}));
    p.Fill(p.Of(Curve("M14 20Q18 12 26 11", 3)).Soft(0.4f), Color(0xB8A8F0, 0.8f));
    p.Fill(Circle(49, 47, 2.4f), Color(0xB8A8F0, 0.6f));
}

// Somebody looks out of the sand.
void PaintCrabNest(Picture& p) {
    PaintSand(p);
    p.Over(Ellipse(32, 41, 17, 12.5f), Color(0x2A1408, 0.95f));
    for (const float x : {25.f, 39.f}) {
        p.Fill(Circle(x, 39, 6), 0xFFFFFF);
        p.Fill(Circle(x, 40, 3.6f), 0x22123C);
        p.Fill(Circle(x - 1.4f, 38.2f, 1.4f), 0xFFFFFF);
    }
    // One path holds both claws, the second mirrored about x = 32: 17, 12, 19 become 47, 52, 45.
    p.Fill(Curve("M17 27Q12 19 19 14M47 27Q52 19 45 14", 4), 0xE8306A);
}

void PaintSubmarine(Picture& p) {
    // Painted from back to front: the hull comes after the tower and the fin and hides their inner
    // ends, the portholes go on last. With no layers there is one outline around the whole boat.
    p.Inflate(Box(26, 11, 14, 16, 4), {0xB86A00, 0xFFC21A, 0xFFF6B0, 0.8f});
    p.Inflate(Line({{33, 12}, {33, 5}, {40, 5}}, 3.5f), {0x5A6A88, 0xB8C6E4, 0xFFFFFF, 0.8f});
    p.Inflate(Polygon({{48, 36}, {58, 26}, {58, 48}}, 3), {0x9A2A10, 0xF0602A, 0xFFC0A0, 0.6f});
    p.Inflate(Ellipse(30, 37, 26, 17), {0xB86A00, 0xFFC21A, 0xFFF6B0, 0.9f});
    for (const float x : {16.f, 30.f, 44.f}) {
        p.Inflate(Circle(x, 36, 6), {0x5A6A88, 0xB8C6E4, 0xFFFFFF, 0.8f});
        p.Fill(Circle(x, 36, 3.8f), 0x1A5A9A);
        p.Fill(Circle(x - 1.3f, 34.6f, 1.2f), 0xFFFFFF);
    }
    p.Outline(0x5A2A00, 1.4f);
}

// Vanishes by itself a moment after it has come.
void PaintFizz(Picture& p) {
    struct Place {
        float x, y, radius;
    };
    for (const Place& place : {Place{24, 40, 17}, Place{43, 26, 14}, Place{21, 17, 9}, Place{47, 47, 10}})
        Bubble(p, place.x, place.y, place.radius);
    p.Fill(Star(43, 24, 8, 1.8f, 4, 0.4f), 0xFFFFFF);
}

}  // namespace

// Lies over two by two cells: painted on 128 x 128 units.
void PaintKraken(Picture& p) {
    for (int i = 0; i < 3; ++i)
        p.Fill(Ring(64, 64, 58 - float(i) * 9, 5), Color(i % 2 ? 0x8AE0FF : 0x2A78B8, 0.55f));
    // Laid over the rings, this disc dims the two inner ones, at 49 and 40, and leaves the outer
    // one as it was.
    p.Fill(Circle(64, 64, 50), Radial(64, 64, 50, {{0, Color(0x06243E, 0.95f)}, {1, Color(0x0E4A78, 0.6f)}}));
    Picture kraken = p.Layer();
    PutAnimal(kraken, Octopus, 64, 64, 104);
    p.Put(kraken.Hue(-60));
}

// The x of each small crater doubles as its turn, which gives them different angles without
// another number. The large one in the middle comes last and lies on top.
void PaintBarnacleSign(Picture& p, bool isThick) {
    if (isThick)
        for (const Point& place : {Point{32, 13}, {51, 26}, {44, 49}, {20, 49}, {13, 26}})
            Barnacle(p, place.x, place.y, 9.5f, place.x);
    else
        for (const Point& place : {Point{14, 22}, {50, 23}, {21, 50}})
            Barnacle(p, place.x, place.y, 10, place.x);
    Barnacle(p, 32, 33, 16, 10);
}

// PaintKraken has no entry: these painters work on 64 units, it needs 128.
const PaintedCells kCuriosityCells = {
    {{0, 6}, PaintOyster},       {{1, 6}, PaintOpenOyster}, {{2, 6}, PaintOysterPearl},
    {{3, 6}, PaintBubble},       {{4, 6}, PaintBarnacles},  {{5, 6}, PaintThickBarnacles},
    {{6, 6}, PaintRiddleShell},  {{7, 6}, PaintPuffer},     {{8, 6}, PaintTiredPuffer},
    {{9, 6}, PaintHourglass},    {{0, 7}, PaintSquid},      {{1, 7}, PaintAngrySquid},
    {{2, 7}, PaintFuriousSquid}, {{3, 7}, PaintInk},        {{4, 7}, PaintCrabNest},
    {{5, 7}, PaintSubmarine},    {{6, 7}, PaintFizz},
};
