// What only those see who have come very far.
#include "art/Picture.h"
#include "art/Tokens.h"

namespace {

// Shared by the cannon and the locks of the jewel box, so that both look like the same metal.
constexpr int kIronShade = 0x1A2236, kIron = 0x5A6A8C, kIronLight = 0xC8D6F2;

// A barrel that looks up, on a wheel.
void Cannon(Picture& p) {
    // Painted from back to front: barrel, muzzle, its dark opening, then the wheel over the lower
    // end. There is no outline yet; the callers add it, because the loaded cannon puts its flash
    // on afterwards.
    const Clay iron{kIronShade, kIron, kIronLight, 0.8f};
    p.Inflate(Polygon({{13, 36}, {39, 8}, {54, 21}, {30, 50}}, 5).Moved(0, 2), iron);
    p.Inflate(Line({{37, 9}, {55, 24}}, 7), iron);
    p.Fill(p.Of(Line({{43, 11}, {53, 19.5f}}, 3)), 0x0A0E1A);
    p.Inflate(Circle(25, 44, 15), {0x6A3208, 0xC87A2A, 0xFFD890, 0.6f});
    p.Over(Ring(25, 44, 9, 2), Color(0x5A2A06, 0.7f));
    p.Inflate(Circle(25, 44, 4.5f), iron);
}

// A casket with so many locks.
void JewelBox(Picture& p, int locks) {
    p.Inflate(Path("M7 30Q7 12 32 12T57 30V34H7Z"), {0x5A0E5A, 0xB03AB0, 0xFFB8F4, 0.8f});
    p.Inflate(Box(7, 30, 50, 25, 5), {0x4A0A4C, 0x98309A, 0xF6A0EC, 0.7f});
    const Clay gold{0x9A5A00, 0xFFC832, 0xFFF8C0, 0.9f};
    for (const float x : {7.f, 51.f}) p.Inflate(Box(x, 16, 6, 39, 2), gold);
    p.Inflate(Box(7, 29, 50, 5, 2), gold);
    for (int i = 0; i < locks; ++i) {
        // One lock hangs in the middle, two hang at 23 and 41. A third would land at 59 and reach
        // past the edge of the cell, so the spacing holds for two at the most.
        const float x = locks == 1 ? 32 : 23 + 18 * float(i);
        // The shackle comes before the body of the lock, which then covers its lower half.
        p.Fill(Ring(x, 31, 4.5f, 2.6f), kIronLight);
        p.Inflate(Box(x - 6.5f, 32, 13, 12, 3), {kIronShade, 0x8A9ABC, 0xFFFFFF, 0.9f});
        p.Fill(Circle(x, 37, 1.8f) + Box(x - 0.8f, 37, 1.6f, 4), kIronShade);
    }
    p.Outline(0x2A0430, 1.4f);
}

void PaintCannon(Picture& p) {
    Cannon(p);
    p.Outline(0x0A0E1A, 1.4f);
}
void PaintLoadedCannon(Picture& p) {
    Cannon(p);
    p.Outline(0x0A0E1A, 1.4f);
    // After the outline, so that the flash has no dark rim around it.
    p.Fill(Star(51, 14, 11, 5, 8, 0.6f), 0xFF7A1A).Fill(Star(51, 14, 7, 3, 8, 0.6f, 20), 0xFFF2A0);
}

void PaintSpeedboat(Picture& p) {
    p.Put(Emoji("🚤"), 32, 30, 62);
    // Cuts the hull off along a curved waterline. The outline follows afterwards, so that it runs
    // along the cut as well.
    p.Keep(Path("M0 0H64V50Q48 61 32 56T0 50Z"));
    p.Outline(0x3A1020, 1.4f);
}

// Matches as the yellow one, and brings a move.
void PaintLuckyStar(Picture& p) {
    Picture star = p.Layer();
    PaintStarfish(star);
    p.Put(star, 32, 31, 57);
    const Shape bonus = Letters("+1", 45, 55.5f, 14);
    // The letters grown by 2.4 units lie beneath the plain ones and make a dark border, which
    // keeps the text readable on the yellow star.
    p.Fill(p.Of(bonus).Grown(2.4f), Color(0x7A1A00)).Fill(bonus, 0xFFFFFF);
    p.Glow(0xFFF6B0, 4);
}

void PaintJewelBox(Picture& p) {
    JewelBox(p, 1);
}
void PaintLockedJewelBox(Picture& p) {
    JewelBox(p, 2);
}

}  // namespace

// Lies over two by two cells: painted on 128 x 128 units.
void PaintGhostShip(Picture& p) {
    p.Fill(Circle(64, 64, 59), Radial(64, 64, 59,
                                      {{0, Color(0x1E6A78, 0.9f)},
                                       {0.8f, Color(0x0A3048, 0.85f)},
                                       {0.93f, Color(0x6AF0D0, 0.8f)},
                                       {1, Color(0x6AF0D0, 0)}}));
    Picture ship = p.Layer();
    // The straight cut at 93 takes the lower part of the boat away; the waves painted next, at 92
    // and 101, hide the edge.
    ship.Put(Emoji("⛵"), 64, 57, 106).Keep(Box(0, 0, 128, 93));
    p.Put(ship.Recolor(0x1A5A6A, 0x7ADCCB, 0xFFFFFF, 0.8f).Glow(0x9AFFE0, 7));
    // The curve is drawn around a height of 0 and runs from -12 to 132, past both sides. The
    // second wave also moves 9 units to the right, so the crests do not stand above each other,
    // and still starts outside at -3.
    for (const float y : {92.f, 101.f})
        p.Over(Curve("M-12 0Q0 -9 12 0T36 0 60 0 84 0 108 0 132 0", 5).Moved(y - 92, y),
               Color(0xB8FFE8, 0.75f));
}

const PaintedCells kNoveltyCells = {
    {{7, 7}, PaintCannon},     {{8, 7}, PaintLoadedCannon}, {{9, 7}, PaintSpeedboat},
    {{10, 7}, PaintLuckyStar}, {{10, 6}, PaintJewelBox},    {{11, 6}, PaintLockedJewelBox},
};
