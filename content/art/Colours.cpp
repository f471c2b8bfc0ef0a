// The colour tokens: six animals (and a spare one). Hue, brightness and outline all tell them apart, and
// their bodies cover about the same area, so none looks more important.
#include "art/Tokens.h"

#include <cmath>

constexpr int kInk = 0x22123C;

// Sizes follow `radius`, but `look` is in plain units and shifts pupil and glint sideways while
// the white stays. In a pair the left eye gets a positive and the right eye a negative value, so
// both look inwards. `look` must stay well under a third of the radius: for the octopus the pupil
// reaches 0.9 + 0.68 * 6.8 = 5.5, inside the white's 6.8.
void Eye(Picture& p, float x, float y, float radius, float look) {
    p.Fill(Ellipse(x, y, radius, radius * 1.1f), Vertical({{y, 0xFFFFFF}, {y + radius, 0xD9E6F5}}));
    p.Fill(Circle(x + look, y + radius * 0.12f, radius * 0.68f), kInk);
    p.Fill(Circle(x + look - radius * 0.25f, y - radius * 0.22f, radius * 0.27f), 0xFFFFFF);
}

void Smile(Picture& p, float x, float y, float width, const Color& color) {
    // The curve is drawn two units wide and then scaled by width / 2, which scales the pen as
    // well. Dividing by `width` first cancels that: for width 9 the pen is 0.378 * 4.5 = 1.7
    // units, the same as for 11.
    const Shape line = Curve("M-1 0Q0 1.1 1 0", 3.4f / width);
    p.Fill(line.Scaled(width / 2, width / 2, 0, 0).Moved(x, y), color);
}

namespace {

void Cheeks(Picture& p, float y, float apart, const Color& color) {
    for (const float side : {-1.f, 1.f})
        p.Over(p.Of(Ellipse(32 + side * apart, y, 3.4f, 2.3f)).Soft(0.5f), color);
}

// The reflection of the surface on a wet back.
void Gloss(Picture& p, float x, float y, float width, float degrees = -20) {
    p.Over(p.Of(Ellipse(x, y, width / 2, width / 4.6f).Turned(degrees, x, y)).Soft(0.4f),
           Color(0xFFFFFF, 0.75f));
}

// Each animal calls this last: Outline gets no shape here, so the line depends on what the picture
// holds by then.
void Finish(Picture& p, int deep) {
    p.Outline(deep, 1.4f);
}

void PaintOctopus(Picture& p) {
    const Shape head = Circle(32, 32, 27);
    p.Inflate(head, {0xA5062B, 0xF0223C, 0xFF8A80, 0.8f});
    // Curled arms along the lower rim, the middle one in front
    Picture arms = p.Layer();
    for (const int i : {-3, 3, -2, 2, -1, 1, 0}) {
        // The parabola lets the arms climb with the rim: the middle one sits at 32, 52.5, the
        // outermost at 6.8, 38.55 and 57.2, 38.55.
        const float x = 32 + i * 8.4f, y = 52.5f - i * i * 1.55f;
        // A layer for each arm gives it an outline of its own; one outline around all of them
        // would lose the lines between.
        Picture arm = p.Layer();
        arm.Inflate(Ellipse(x, y, 5.6f, 7).Turned(i * -14.f, x, y), {0xB0082E, 0xF8384A, 0xFF8C84, 0.7f});
        arms.Put(arm.Outline(Color(0x8A0024, 0.9f), 0.9f));
    }
    // The arms hang over the rim, the middle one down to 59.5 where the head ends at 59. Cutting
    // them to the head keeps the silhouette a circle.
    p.Put(arms.Keep(head));
    Eye(p, 23.5f, 29, 6.8f, 0.9f);
    Eye(p, 40.5f, 29, 6.8f, -0.9f);
    Smile(p, 32, 36.5f, 9);
    Gloss(p, 23, 13, 13);
    Finish(p, 0x6E0020);
}

void PaintTurtle(Picture& p) {
    const Shape shell = RegularPolygon(32, 32, 30, 6, 7);
    p.Inflate(shell, {0x0B6B2B, 0x22A83B, 0x9BE86A, 0.7f, 14});
    for (int i = 0; i < 6; ++i)
        p.Over(Line({{32, 32}, {32, 0}}, 2).Turned(60.f * i + 30, 32, 32), Color(0x0A5A26, 0.55f));
    Picture head = p.Layer();
    head.Inflate(Ellipse(32, 35, 17.5f, 16), {0x3E9E1E, 0xA4E23C, 0xF0FFA8, 0.7f});
    p.Put(head.Outline(Color(0x0A5A26, 0.8f), 1.2f));
    Eye(p, 24.8f, 32, 5.6f, 0.7f);
    Eye(p, 39.2f, 32, 5.6f, -0.7f);
    Smile(p, 32, 40.5f, 10);
    Cheeks(p, 40.5f, 12.5f, Color(0xFF9A6A, 0.55f));
    Gloss(p, 22, 12, 10, -30);
    Finish(p, 0x06401C);
}

void PaintWhale(Picture& p) {
    const Shape body = Box(6.5f, 6.5f, 51, 51, 14);
    p.Inflate(body, {0x0A44C0, 0x2A92FF, 0xA4E8FF, 0.8f, 20});
    // The lower jaw, its upper edge a wide smile
    Picture jaw = p.Layer();
    // The shape runs on to y = 66, past the body's lower edge at 57.5, and Keep trims it. Its
    // upper edge is repeated as the dark line below, so both curves must change together.
    jaw.Inflate(Path("M2 36Q32 55 62 36V66H2Z"), {0x8CBCEC, 0xD6ECFF, 0xFFFFFF, 0.3f, 10});
    jaw.Over(Curve("M2 36Q32 55 62 36", 2.4f), 0x0E2E7A);
    p.Put(jaw.Keep(body));
    Eye(p, 19, 29, 6.7f, 0.9f);
    Eye(p, 45, 29, 6.7f, -0.9f);
    // Spout
    p.Fill(Curve("M32 21V16.5M32 16.5Q31 10.5 25 12.5M32 16.5Q33 10.5 39 12.5", 2.7f), 0xF0FCFF);
    Gloss(p, 15.5f, 12.5f, 9, -25);
    Finish(p, 0x06206E);
}

void PaintRay(Picture& p) {
    const Shape body = Path(
        "M32 2.8Q35.5 2.8 38.5 6.5 47 17 57.5 25.5 61.2 28.5 61.2 32 61.2 35.5 57.5 38.5 47 47 38.5 57.5 "
        "35.5 61.2 32 61.2 28.5 61.2 25.5 57.5 17 47 6.5 38.5 2.8 35.5 2.8 32 2.8 28.5 6.5 25.5 17 17 25.5 "
        "6.5 "
        "28.5 2.8 32 2.8Z");
    p.Inflate(body, {0x3A068A, 0x8420E0, 0xD890FF, 0.8f, 22});
    // Spots on the wings, a pale belly below the smile
    const Shape spots = Circle(11, 33, 2) + Circle(15.5f, 28.5f, 1.5f) + Circle(16, 37.5f, 1.5f);
    p.Over(spots + spots.Scaled(-1, 1, 32, 32), Color(0xF6DCFF, 0.85f));
    Picture belly = p.Layer();
    belly.Inflate(Ellipse(32, 58, 11, 10), {0x8A50D8, 0xC08CF6, 0xE0C0FF, 0});
    p.Put(belly.Keep(body));
    Eye(p, 24.8f, 28, 6.1f, 0.8f);
    Eye(p, 39.2f, 28, 6.1f, -0.8f);
    Smile(p, 32, 36.5f, 11);
    Gloss(p, 27, 11, 8, -45);
    Finish(p, 0x2E0670);
}

void PaintClownfish(Picture& p) {
    const Shape body = Path(
        "M32 3.5Q37 3.5 40 8.5 52 26 59 45.5 60.5 50.5 58 54 56 57 51 57.5 32 60 13 57.5 8 57 6 54 3.5 50.5 "
        "5 45.5 "
        "12 26 24 8.5 27 3.5 32 3.5Z");
    p.Inflate(body, {0xC63C00, 0xFF8214, 0xFFD27A, 0.8f, 24});
    // White bands with dark rims run down both sides of the face, as on the fish
    const std::string side = "M17.5 12Q6.5 38 11 62";
    // One curve with two pens: the white one is 2.8 narrower, which leaves 1.4 units of dark rim
    // on either side. The dark one has to be filled first.
    const Shape wide = Curve(side, 8), narrow = Curve(side, 5.2f);
    Picture bands = p.Layer();
    bands.Fill(wide + wide.Scaled(-1, 1, 32, 32), 0x3A1A10);
    bands.Fill(narrow + narrow.Scaled(-1, 1, 32, 32), Vertical({{20, 0xFFFFFF}, {58, 0xD4E2F2}}));
    p.Put(bands.Keep(body));
    Eye(p, 24.7f, 36.5f, 6.6f, 0.8f);
    Eye(p, 39.3f, 36.5f, 6.6f, -0.8f);
    Smile(p, 32, 46.5f, 11);
    Gloss(p, 30, 14, 6, -60);
    Finish(p, 0x7A2200);
}

void PaintPearl(Picture& p) {
    p.Inflate(
        Path("M32 3Q35 3 37 7 41 15 47 22 54 30 54 39A22 22 0 0 1 10 39Q10 30 17 22 23 15 27 7 29 3 32 3Z"),
        {0x8FA6C8, 0xE9F1FA, 0xFFFFFF, 1});
    Eye(p, 24.5f, 38, 5.4f, 0.7f);
    Eye(p, 39.5f, 38, 5.4f, -0.7f);
    Smile(p, 32, 45.5f, 9);
    Finish(p, 0x4A5F86);
}

}  // namespace

void PaintStarfish(Picture& p) {
    p.Inflate(Star(32, 34, 33, 20, 5, 9), {0xD97A00, 0xFFC914, 0xFFF6A0, 0.75f});
    for (int i = 0; i < 5; ++i) {
        // Dots for the upper arm, then turned in steps of 72 degrees. The pivot is 32, 34, the
        // star's own middle and not the cell's; around 32, 32 they would sit unevenly on the arms.
        const Shape dots = Circle(32, 11, 1.9f) + Circle(32, 16.5f, 1.5f);
        p.Over(dots.Turned(72.f * i, 32, 34), Color(0xF08A00, 0.75f));
    }
    Eye(p, 25.5f, 31.5f, 5.4f, 0.7f);
    Eye(p, 38.5f, 31.5f, 5.4f, -0.7f);
    Smile(p, 32, 39, 9);
    Cheeks(p, 39.5f, 12, Color(0xFF6A2A, 0.6f));
    Finish(p, 0x8A4300);
}

// Cells are column and row; column 4 of this row has no painter here.
const PaintedCells kColourCells = {
    {{0, 0}, PaintOctopus}, {{1, 0}, PaintTurtle},    {{2, 0}, PaintWhale}, {{3, 0}, PaintStarfish},
    {{5, 0}, PaintRay},     {{6, 0}, PaintClownfish}, {{7, 0}, PaintPearl},
};
