// The board under its tokens: the cell behind each, the border around all, the bars between cells and the
// picture that plates hide.
#include <algorithm>
#include <cmath>

#include "art/PictureJobs.h"

namespace {

constexpr float kCell = 128;

// While a board opens, the colours of its cells are added to the water before they cover it: they stay dark.
void PaintCell(Picture& p) {
    p.Fill(Box(0, 0, kCell, kCell), Color(0x02172E, 0.66f));
    const Shape tile = Box(5, 5, 118, 118, 20);
    p.Over(tile, Vertical({{5, Color(0x14507A, 0.42f)}, {123, Color(0x0A3458, 0.42f)}}));
    const Mask line = p.Of(tile) - p.Of(tile).Grown(-1.8f);
    p.Over(
        line,
        Vertical({{5, Color(0x5AB8E0, 0.38f)}, {60, Color(0x3A90C0, 0.12f)}, {123, Color(0x3A90C0, 0.05f)}}));
}

// What the border looks like this far from the board, in parts of half a cell. The pieces overlap by a pixel
// on the screen: what isn't solid must be faint, or a seam shows there.
Color BorderAt(float distance) {
    static const Stop stops[] = {{0, 0x04182F},
                                 {0.07f, 0x052440},
                                 {0.1f, 0x2A86A8},
                                 {0.15f, 0x66C4D8},
                                 {0.2f, 0x1E7496},
                                 {0.25f, 0x06365A},
                                 {0.28f, Color(0x031C38, 0.1f)},
                                 {0.55f, Color(0x031C38, 0)}};
    for (size_t i = 1; i < std::size(stops); ++i)
        if (distance < stops[i].at)
            return Mix(stops[i - 1].color, stops[i].color,
                       (distance - stops[i - 1].at) / (stops[i].at - stops[i - 1].at));
    return Color(0x000000, 0);
}

// The number of a piece tells by its bits which of its corners touch the board: 1 lower right, 2 lower left,
// 4 upper right, 8 upper left. The distance to the board is the same on both sides of every seam. The right and
// lower edge stay empty: there the next piece begins, and what is drawn twice shines while the board opens.
void PaintBorderPiece(Picture& p, int number) {
    const bool lowerRight = number & 1, lowerLeft = number & 2, upperRight = number & 4,
               upperLeft = number & 8;
    p.Fill(Paint([=](float px, float py) {
        if (std::max(px, py) > kCell - 2) return Color(0x000000, 0);
        const float x = (px - 2) / (kCell - 2), y = (py - 2) / (kCell - 2);  // two pixels are not shown
        float distance = 10;
        const auto corner = [&](bool touches, float dx, float dy) {
            if (touches) distance = std::min(distance, std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)));
        };
        corner(lowerRight, 1 - x, 1 - y), corner(lowerLeft, x, 1 - y), corner(upperRight, 1 - x, y),
            corner(upperLeft, x, y);
        if (lowerRight && lowerLeft) distance = std::min(distance, 1 - y);
        if (upperRight && upperLeft) distance = std::min(distance, y);
        if (upperRight && lowerRight) distance = std::min(distance, 1 - x);
        if (upperLeft && lowerLeft) distance = std::min(distance, x);
        return BorderAt(std::max(distance, 0.f));
    }));
}

void PaintBoardBack(Picture& p) {
    for (int number = 0; number < 15; ++number) {
        Picture cell(kCell, kCell, p.Scale());
        number == 0 ? PaintCell(cell) : PaintBorderPiece(cell, number);
        p.Put(cell, (number % 4 + 0.5f) * kCell, (number / 4 + 0.5f) * kCell, kCell);
    }
}

void PaintBar(Picture& p) {
    const Clay wood{0x6E3710, 0xD08A42, 0xFFDCA0, 0.5f}, brass{0xB06000, 0xFFC62A, 0xFFF6B0, 0.9f};
    p.Inflate(Box(8, 5, 122, 13, 6), wood);
    p.Over(
        Line({{24, 9.5f}, {60, 10}}, 1) + Line({{78, 13.5f}, {112, 13}}, 1) + Line({{40, 14}, {58, 14}}, 1),
        Color(0x5A2A08, 0.55f));
    for (const float x : {3.f, 62.f, 121.f}) p.Inflate(Box(x, 2.8f, 14, 17.4f, 4), brass);
    p.Outline(0x2E1404, 1.4f);
}

// A sea horse, put together from balls along its spine so that it has one smooth body.
Shape SeaHorse() {
    struct Ball {
        float x, y, radius;
    };
    static const Ball spine[] = {{88, 62, 24},     {100, 84, 19},   {114, 104, 19},   {121, 126, 25},
                                 {119, 150, 29},   {110, 174, 26},  {102, 198, 20},   {101, 222, 14.5f},
                                 {111, 243, 11},   {129, 251, 9},   {144, 241, 7.5f}, {143, 225, 6.2f},
                                 {130, 222, 5.2f}, {126, 232, 4.4f}};
    constexpr int kBalls = std::size(spine);
    const auto smooth = [](float a, float b, float c, float d, float t) {  // a curve from b to c
        return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    };
    Shape body;
    for (int i = 0; i + 1 < kBalls; ++i) {
        const Ball &a = spine[std::max(i - 1, 0)], &b = spine[i], &c = spine[i + 1],
                   &d = spine[std::min(i + 2, kBalls - 1)];
        for (float t = 0; t < 1; t += 0.1f)
            body = body + Circle(smooth(a.x, b.x, c.x, d.x, t), smooth(a.y, b.y, c.y, d.y, t),
                                 smooth(a.radius, b.radius, c.radius, d.radius, t));
    }
    return body + Line({{78, 70}, {46, 86}}, 14) + Ellipse(43, 87, 7.5f, 9.5f).Turned(-20, 43, 87);
}

void PaintHiddenCard(Picture& p) {
    p.Fill(Box(0, 0, 216, 326, 14), Vertical({{0, 0x8AF0F4}, {130, 0x22A4DC}, {326, 0x0A3E96}}));
    for (int i = 0; i < 5; ++i)  // light falls in
        p.Over(
            p.Of(Polygon(
                     {{20 + i * 42.f, -5}, {40 + i * 42.f, -5}, {10 + i * 42.f, 330}, {-30 + i * 42.f, 330}}))
                .Soft(6),
            Vertical({{0, Color(0xFFFFFF, 0.3f)}, {230, Color(0xFFFFFF, 0)}}));
    p.Over(Path("M0 290Q60 268 110 286T216 276V326H0Z"), Vertical({{270, 0xFFE6A8}, {326, 0xD8A050}}));
    const Clay weed{0x0A6A4A, 0x2EC07A, 0xC0FFB0, 0.5f};
    Picture plants = p.Layer();
    plants.Inflate(Curve("M24 300Q10 262 26 236T22 180", 9) + Curve("M40 304Q52 272 40 250T46 214", 8), weed);
    plants.Inflate(Curve("M192 298Q206 258 190 232T196 168", 9) + Curve("M176 304Q164 276 176 256", 8), weed);
    p.Put(plants.Outline(Color(0x04483A, 0.6f), 1.5f));

    Picture horse = p.Layer();
    const Clay fin{0xE0306A, 0xFF7AA0, 0xFFE0E4, 0.6f}, skin{0xD86A00, 0xFFBE28, 0xFFF8B4, 0.8f};
    horse.Inflate(Path("M138 118Q172 108 174 132 166 140 174 150 164 156 168 170 150 178 136 168Z"), fin);
    horse.Inflate(Path("M70 48Q62 24 76 30 80 10 92 26 104 12 106 32 122 30 112 54Z"), fin);
    horse.Inflate(SeaHorse(), skin);
    for (int i = 0; i < 7; ++i)
        horse.Over(Curve("M90 0Q106 9 126 0", 3).Moved(-2.f + (i < 3 ? i * 2 : 6 - i * 2), 124 + i * 13.5f),
                   Color(0xE07A00, 0.55f));
    horse.Fill(Ellipse(88, 64, 11, 12.5f), 0xFFFFFF)
        .Fill(Circle(85, 66, 7.6f), 0x22123C)
        .Fill(Circle(82, 62, 3), 0xFFFFFF);
    horse.Over(horse.Of(Ellipse(92, 79, 7, 4.5f)).Soft(1), Color(0xFF5A4A, 0.6f));
    p.Put(horse.Outline(0x7A3000, 3).Shadow(4, 5));
    for (const Point& bubble : {Point{36, 62}, Point{28, 40}, Point{44, 26}})
        p.Fill(
            Circle(bubble.x, bubble.y, 8 - bubble.y / 16),
            Radial(bubble.x, bubble.y, 8, {{0.2f, Color(0xFFFFFF, 0.1f)}, {0.8f, Color(0xFFFFFF, 0.75f)}}));

    const Mask frame = p.Of(Box(0, 0, 216, 326, 14)) - p.Of(Box(9, 9, 198, 308, 8));
    Picture gold = p.Layer();
    p.Put(gold.Inflate(frame, {0xA85E10, 0xF2B63A, 0xFFF2B4, 0.8f}).Outline(0x5A3000, 1.2f));
    p.Keep(Box(0.5f, 0.5f, 215, 325, 14));
}

}  // namespace

void AddBoardBack(ContentBuilder& builder) {
    AddPicture(builder, {"interface/playback_s.png", 512, 512, 512, 512, PaintBoardBack});
    AddPicture(builder, {"interface/node_bar.png", 256, 64, 138, 23, PaintBar});
    AddPicture(builder, {"interface/card_seahorse_2.png", 256, 512, 216, 326, PaintHiddenCard});
}
