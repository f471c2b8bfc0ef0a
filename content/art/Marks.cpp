// Marks on cells and gifts.
#include "art/Tokens.h"
#include "art/Tools.h"

namespace {

// The mouth of a teleport: a ring of light around dark water, with light beneath it. The ring reaches so far
// above and below y.
void Mouth(Picture& p, const Clay& clay, const Color& light, float y, float reach) {
    const float bottom = y + 2 * reach;
    p.Fill(p.Of(Polygon({{8, y}, {56, y}, {50, bottom}, {14, bottom}}, 2)).Soft(1),
           Vertical({{y, light.Alpha(0.85f)}, {bottom, light.Alpha(0)}}));
    p.Fill(Ellipse(32, y, 25, 0.75f * reach),
           Radial(32, y, 25, {{0, 0xFFFFFF}, {0.45f, light}, {1, Mix(light, 0x04103A, 0.75f)}}));
    Picture rim = p.Layer();
    rim.Inflate(p.Of(Ellipse(32, y, 29.5f, reach)) - p.Of(Ellipse(32, y, 21, 0.5f * reach)), clay);
    p.Put(rim.Outline(0x0A0A30, 1.2f));
}

const Clay kPaper{0xD08A00, 0xFFC21E, 0xFFF0A0, 0.6f, 8};
const Clay kRibbon{0x8A0020, 0xF0283C, 0xFF9A90, 0.7f};

void GiftBoxBody(Picture& p) {
    p.Inflate(Box(9, 27, 46, 31, 4), kPaper);
    p.Inflate(Box(27, 27, 10, 31, 1), kRibbon);
}

void PaintSelection(Picture& p) {
    const Mask ring = p.Of(Box(4.5f, 4.5f, 55, 55, 13)) - p.Of(Box(9.5f, 9.5f, 45, 45, 9));
    p.Inflate(ring, {0xFFC020, 0xFFF09A, 0xFFFFFF, 1});
    p.Cut(Box(27, 0, 10, 64) + Box(0, 27, 64, 10));
    p.Outline(0xB05A00, 1).Glow(Color(0xFFE060, 0.8f), 2.5f, 1);
}

void PaintWayOut(Picture& p) {
    Mouth(p, {0xC04A00, 0xFF9A20, 0xFFF0A0, 0.9f}, 0xFFC850, 32, 15);
}
void PaintWayIn(Picture& p) {
    // It hangs from the lower edge of its cell, which is the upper edge here
    Mouth(p, {0x0A50B0, 0x2EB4FF, 0xD0FAFF, 0.9f}, 0x60DCFF, 12, 10.5f);
}

void PaintExit(Picture& p) {
    // Only the upper half of the cell is sure to be on the screen: nine rows fill
    // it nearly to the lower edge.
    p.Inflate(Polygon({{23, 4}, {41, 4}, {41, 12}, {54, 12}, {32, 30}, {10, 12}, {23, 12}}, 2.5f),
              {0x1A8A1E, 0x5AE03A, 0xF0FFB0, 0.8f, 7});
    p.Over(p.Of(Box(27, 6, 4, 9, 2)).Soft(0.5f), Color(0xFFFFFF, 0.55f));
    p.Outline(0x06401A, 1.5f).Glow(Color(0xB8FF70, 0.7f), 3);
}

void PaintSwirls(Picture& p) {
    // Six waves that chase each other around the cell
    const int colors[] = {0xFF5A6A, 0xFFB030, 0xFFF050, 0x50E070, 0x40B0FF, 0xC070FF};
    const Shape wave = Path(
        "M24 4.5Q38 1 48 8 56 14 58.5 23 59 27 56 27 53.5 27 52.5 24 49 15 40 11 32 8 27 10.5 24 12 22 9.5 "
        "20.5 6 24 4.5Z");
    for (int i = 0; i < 6; ++i) {
        Picture one = p.Layer();
        p.Put(one.Inflate(wave.Turned(60.f * i, 32, 32), Clay::Of(colors[i], 0.9f))
                  .Outline(Color(0x10104A, 0.85f), 0.9f));
    }
}

void PaintGiftBox(Picture& p) {
    GiftBoxBody(p);
    Picture lid = p.Layer();
    lid.Inflate(Box(5, 20, 54, 13, 3.5f), kPaper);
    lid.Inflate(Box(26, 20, 12, 13, 1), kRibbon);
    p.Put(lid.Outline(Color(0x5A2A00, 0.8f), 0.9f));
    Picture bow = p.Layer();
    for (const float side : {-1.f, 1.f})
        bow.Inflate(Path("M0 20C4 8 14 3 20 6 26 10 20 20 0 21Z").Scaled(side, 1, 0, 0).Moved(32, 0),
                    kRibbon);
    bow.Inflate(Circle(32, 18.5f, 4.2f), kRibbon);
    p.Put(bow.Outline(Color(0x5A0018, 0.9f), 0.9f));
    p.Outline(0x5A2A00, 1.2f);
}

void PaintOpenGiftBox(Picture& p) {
    GiftBoxBody(p);
    // The opening, seen a little from above, with light in it
    p.Inflate(Polygon({{5, 27}, {14, 14}, {50, 14}, {59, 27}, {55, 33}, {9, 33}}, 3),
              {0xB06A00, 0xFFB010, 0xFFE88A, 0.5f, 3});
    p.Fill(Polygon({{12, 27}, {18, 18}, {46, 18}, {52, 27}}, 2), Vertical({{16, 0x6A2A00}, {28, 0xFFE070}}));
    p.Outline(0x5A2A00, 1.2f);
}

void PaintSoapBubble(Picture& p) {
    p.Light(Circle(32, 32, 29), Radial(32, 32, 29,
                                       {{0.7f, Color(0x000000, 0)},
                                        {0.88f, Color(0x60C8FF, 0.35f)},
                                        {0.96f, Color(0xE0F8FF, 0.9f)},
                                        {1, Color(0xA0A0FF, 0.3f)}}));
    p.Light(p.Of(Curve("M13 24Q17 14 26 10.5", 4)).Soft(0.8f), Color(0xFFFFFF, 0.95f));
    p.Light(p.Of(Curve("M50 42Q47 48 42 51", 2.4f)).Soft(0.8f), Color(0xFFC8F0, 0.7f));
}

void PaintCoins(Picture& p) {
    const Point places[] = {{20, 45}, {44, 45}, {32, 50}, {22, 36}, {42, 36}, {32, 40}, {32, 27}};
    for (const Point& place : places) {
        Picture coin = p.Layer();
        coin.Inflate(Ellipse(place.x, place.y + 3, 14, 8.5f), {0x9A5200, 0xE09A10, 0xFFD860, 0.6f});
        coin.Inflate(Ellipse(place.x, place.y, 14, 8.5f), {0xD08000, 0xFFCE2E, 0xFFFAC0, 0.8f, 2.5f});
        coin.Fill(Ellipse(place.x, place.y, 8.5f, 4.8f).Stroked(1.3f), Color(0xB86A00, 0.8f));
        p.Put(coin.Outline(0x6A3600, 0.9f));
    }
    p.Fill(Star(24, 22, 7, 1.5f, 4, 0.4f), 0xFFFFFF);
}

void PaintHarpoonGift(Picture& p) {
    PaintHarpoon(p, {56, 57, 60, -45, 1.5f});
}

void PaintEndlessHeart(Picture& p) {
    p.Inflate(Heart(32, 32, 57), {0xA00028, 0xFF2E4A, 0xFFA8A0, 0.9f});
    const Shape sign =
        Curve("M32 30C27 23 17 23 17 30 17 37 27 37 32 30 37 23 47 23 47 30 47 37 37 37 32 30Z", 4.6f);
    p.Fill(sign.Moved(0, 1), Color(0x7A0020, 0.6f)).Fill(sign, 0xFFFFFF);
    p.Outline(0x5A0018, 1.4f);
}

}  // namespace

void PaintGem(Picture& p) {
    p.Put(Emoji("💎"), 32, 32, 55);
    p.Fill(Star(20, 18, 7, 1.5f, 4, 0.4f), 0xFFFFFF);
    p.Outline(0x06307A, 1.3f);
}

const AtlasCells kMarkCells = {
    {3, 1, PaintSelection}, {4, 0, PaintWayOut},  {4, 1, PaintWayIn},        {4, 2, PaintExit},
    {7, 1, PaintSwirls},    {9, 4, PaintGiftBox}, {13, 4, PaintOpenGiftBox}, {15, 1, PaintSoapBubble},
    {11, 5, PaintCoins},    {12, 5, PaintGem},    {13, 5, PaintHarpoonGift}, {14, 5, PaintEndlessHeart},
};
