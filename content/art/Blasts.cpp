// The tokens that clear more than themselves.
#include "art/Tokens.h"

namespace {

// Paints the tokens in a cell of 64 x 64 units with its centre at 32, 32. A painter stacks solid
// parts from the back to the front, adds highlights and closes with a rim and a shine around the
// whole outline. Bomb, mine, dynamite and torpedo leave that end to Charge; the row blast and the
// prism have colours of their own for it, and the column blast is the finished row blast, turned.
// The table at the end ties each painter to its cell.
const Clay kMidnight{0x0A0B2E, 0x2B3270, 0x9AA8F0, 0.9f};
const Clay kCrimson{0x8A0020, 0xF02840, 0xFF9A90, 0.8f};
const Clay kBrass{0xB06A00, 0xFFC62A, 0xFFF6B0, 0.8f};

// What all of them share: a burning end, a dark rim and a warm shine around them.
void Flame(Picture& p, float x, float y, float size) {
    // Three shapes, the biggest first. Eight points are 45 degrees apart, so the turn of 22 puts
    // the yellow ones between the orange ones.
    p.Fill(Star(x, y, size, size * 0.48f, 8, 0.5f), 0xFF7A10);
    p.Fill(Star(x, y, size * 0.72f, size * 0.4f, 8, 0.5f, 22), 0xFFD92E);
    p.Fill(Circle(x, y, size * 0.34f), 0xFFFFFF);
}

// What fills the cell gets smaller first, to so many units: the shine needs room.
void Charge(Picture& p, float width = 64) {
    // The copy has to be taken before p is replaced by an empty layer.
    const Picture whole = p;
    if (width < 64) (p = p.Layer()).Put(whole, 32, 32, width);
    // Rim and shine come after the shrinking, so they are equally wide on all tokens. The mine
    // reaches 28.5 units from the centre; at 55 of 64 that is 24.5, which leaves 7.5 for them.
    p.Outline(0x0A0620, 1.3f).Glow(Color(0xFFB030, 0.85f), 4);
}

void PaintRowBlast(Picture& p) {
    const Clay ice{0x0A70C0, 0x3CD4FF, 0xFFFFFF, 1};
    const Shape head = Polygon({{3.5f, 32}, {19, 15.5f}, {19, 48.5f}}, 3);
    // Both heads and the bar are joined before they are inflated, so they swell as one body
    // without seams.
    p.Inflate(head + head.Scaled(-1, 1, 32, 32) + Box(15, 25.5f, 34, 13), ice);
    p.Inflate(Circle(32, 32, 11.5f), kBrass);
    p.Inflate(Circle(32, 32, 7.6f), {0xFF9A10, 0xFFF3B0, 0xFFFFFF, 1});
    p.Outline(0x05275A, 1.4f).Glow(Color(0x60E0FF, 0.85f), 4);
}

void PaintColumnBlast(Picture& p) {
    Picture row = p.Layer();
    PaintRowBlast(row);
    // The row already has its rim and shine; another Charge would add a second one.
    p.Put(row, 32, 32, 64, 90);
}

}  // namespace

void PaintBomb(Picture& p) {
    p.Fill(Curve("M36 20Q40 11 47 13", 3.6f), 0xE8C890);
    p.Inflate(Box(27, 15, 14, 9, 3).Turned(20, 34, 20), kBrass);
    p.Inflate(Circle(30, 37, 18.5f), kMidnight);
    p.Over(p.Of(Ellipse(23, 28, 5, 3).Turned(-35, 23, 28)).Soft(0.5f), Color(0xFFFFFF, 0.8f));
    Flame(p, 48.5f, 14, 8.5f);
    Charge(p);
}

void PaintMine(Picture& p) {
    for (int i = 0; i < 8; ++i)
        p.Inflate((Box(29, 5.5f, 6, 12, 2) + Circle(32, 7.5f, 4)).Turned(45.f * i, 32, 32), kCrimson);
    // The ball covers the feet of the spikes: they reach down to 17.5, and it begins at 12.
    p.Inflate(Circle(32, 32, 20), kMidnight);
    p.Inflate(Circle(32, 32, 9.6f), kBrass);
    p.Inflate(Circle(32, 32, 7), {0xD01020, 0xFF4A30, 0xFFE08A, 1});
    p.Over(p.Of(Ellipse(24, 19.5f, 5.5f, 2.8f).Turned(-35, 24, 19.5f)).Soft(0.5f), Color(0xFFFFFF, 0.8f));
    Charge(p, 55);
}

void PaintDynamite(Picture& p) {
    p.Fill(Curve("M33 14Q35 5 45 8", 3.4f), 0xE8C890);
    // The middle stick comes last, so its rim lies over its neighbours. Each has a layer of its
    // own, or one outline would run around the bundle. 25 is exact as a float, so the comparison
    // below is sound.
    for (const float x : {10.5f, 39.5f, 25.f}) {
        const float top = x == 25 ? 11.5f : 14.5f;
        Picture stick = p.Layer();
        stick.Inflate(Box(x, top, 14, 46, 4.5f), kCrimson);
        stick.Over(Box(x, top, 14, 4), Color(0xFFD8B0, 0.85f));
        p.Put(stick.Outline(Color(0x4A0014, 0.9f), 0.8f));
    }
    p.Inflate(Box(8, 28, 48, 13, 3), kMidnight);
    p.Inflate(Star(32, 34.5f, 8.5f, 4.4f, 5, 1), kBrass);
    Flame(p, 47.5f, 9.5f, 8);
    Charge(p, 55);
}

void PaintTorpedo(Picture& p) {
    Picture body = p.Layer();
    body.Inflate(Polygon({{5, 19}, {17, 24}, {17, 40}, {5, 45}, {9, 32}}, 2), kCrimson);
    const Shape hull = Path("M12 21H42Q58 21 61.5 32 58 43 42 43H12Q9 32 12 21Z");
    body.Inflate(hull, kMidnight);
    Picture nose = p.Layer();
    nose.Inflate(hull, kCrimson);
    // The nose is the same hull in red, cut off left of 44, so its curve fits exactly. The yellow
    // band from 40.5 to 45 hides the seam.
    body.Put(nose.Keep(Box(44, 0, 30, 64)));
    body.Over(Box(40.5f, 18, 4.5f, 28), 0xFFC62A);
    // Turned by 45 because the body is turned by -45 below: the star ends upright.
    body.Inflate(Star(27, 32, 8.5f, 4.4f, 5, 1, 45), kBrass);
    body.Over(body.Of(Ellipse(32, 25, 13, 1.8f)).Soft(0.5f), Color(0xFFFFFF, 0.6f));
    p.Put(body, 33.5f, 30.5f, 65, -45);
    // Placed after the turn, in units of the cell. The tail at 5, 32 lands near 14, 50, so the
    // flame burns just behind it.
    Flame(p, 11, 53, 7.5f);
    Charge(p, 57);
}

void PaintPrism(Picture& p) {
    // Six facets, one for each colour of the board, around a white heart.
    const int colors[] = {0xFF3A4A, 0xFF9A20, 0xFFE030, 0x3CD85A, 0x2E9AFF, 0xB050FF};
    const Shape gem = RegularPolygon(32, 32, 27.5f, 6, 2.5f);
    Picture facets = p.Layer();
    for (int i = 0; i < 6; ++i)
        facets.Fill(Polygon({{32, 32}, {32, -2}, {61.5f, 15}}).Turned(60.f * i, 32, 32),
                    Radial(32, 32, 28,
                           {{0.2f, Mix(colors[i], 0xFFFFFF, 0.75f)},
                            {0.62f, colors[i]},
                            {1, Mix(colors[i], 0x101040, 0.25f)}}));
    // The facets reach 34 units out, past the gem's 27.5, so that no gap is left at its edge; this
    // trims them.
    p.Put(facets.Keep(gem));
    for (int i = 0; i < 6; ++i)
        p.Over(Line({{32, 18}, {32, 3}}, 1).Turned(60.f * i, 32, 32), Color(0xFFFFFF, 0.8f));
    p.Fill(RegularPolygon(32, 32, 14.5f, 6, 1.5f), Vertical({{18, 0xFFFFFF}, {46, Color(0xCFE8FF, 0.92f)}}));
    p.Over(Polygon({{32, 4}, {56, 18}, {44, 25}, {32, 18}, {20, 25}, {8, 18}}), Color(0xFFFFFF, 0.28f));
    p.Fill(Star(21, 17, 7, 1.6f, 4, 0.4f), 0xFFFFFF);
    p.Fill(Star(45, 43, 4.5f, 1.1f, 4, 0.3f), 0xFFFFFF);
    p.Outline(0x1A1A60, 1.3f).Glow(Color(0xFFFFFF, 0.8f), 4);
}

const PaintedCells kBlastCells = {
    {{0, 2}, PaintBomb},     {{1, 2}, PaintMine},        {{2, 2}, PaintDynamite}, {{3, 2}, PaintTorpedo},
    {{0, 1}, PaintRowBlast}, {{1, 1}, PaintColumnBlast}, {{2, 1}, PaintPrism},
};
