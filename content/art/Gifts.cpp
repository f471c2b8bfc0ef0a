// The daily gift: a present in a soap bubble, and what may be in it that has no picture elsewhere. Each is painted on
// 64 x 64 units.
#include "art/PictureJobs.h"
#include "art/Tokens.h"
#include "art/Tools.h"

namespace {

const Clay kPaper{0x3E148C, 0x8A46E4, 0xDCB4FF, 0.6f, 8};
const Clay kRibbon{0xB86800, 0xFFC820, 0xFFF8B8, 0.8f};

void GiftBoxBody(Picture& p) {
    p.Inflate(Box(9, 29, 46, 29, 4), kPaper);
    p.Inflate(Box(27, 29, 10, 29, 1), kRibbon);
}

void PaintGiftBox(Picture& p) {
    GiftBoxBody(p);
    Picture lid = p.Layer();
    lid.Inflate(Box(5, 20, 54, 13, 3.5f), kPaper);
    lid.Inflate(Box(26, 20, 12, 13, 1), kRibbon);
    p.Put(lid.Outline(Color(0x1E0850, 0.8f), 0.9f));
    Picture bow = p.Layer();
    for (const float side : {-1.f, 1.f})
        bow.Inflate(Path("M0 20C4 8 14 3 20 6 26 10 20 20 0 21Z").Scaled(side, 1, 0, 0).Moved(32, 0),
                    kRibbon);
    bow.Inflate(Circle(32, 18.5f, 4.2f), kRibbon);
    p.Put(bow.Outline(Color(0x5A2A00, 0.9f), 0.9f));
    p.Outline(0x1E0850, 1.2f);
}

void PaintOpenGiftBox(Picture& p) {
    // Seen a little from above: the flaps lie open around a golden light
    Picture flaps = p.Layer();
    const Clay paper{0x5A28B4, 0xB07AFA, 0xF0DCFF, 0.6f, 6};
    const Shape side = Polygon({{10, 31}, {18, 21}, {9, 14}, {1, 25}}, 1.5f);
    for (const Shape& flap :
         {Polygon({{17, 21}, {47, 21}, {52, 10}, {12, 10}}, 1.5f), side, side.Scaled(-1, 1, 32, 0)}) {
        Picture one = p.Layer();
        flaps.Put(one.Inflate(flap, paper).Outline(Color(0x1E0850, 0.8f), 0.9f));
    }
    p.Put(flaps);
    p.Fill(Polygon({{9, 31}, {17, 20}, {47, 20}, {55, 31}}, 1), Vertical({{20, 0x2A0A66}, {31, 0xFFE070}}));
    Picture body = p.Layer();
    GiftBoxBody(body);
    p.Put(body.Outline(Color(0x1E0850, 0.8f), 0.9f));
    p.Outline(0x1E0850, 1.2f);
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

}  // namespace

void AddGifts(ContentBuilder& builder) {
    const auto add = [&](const char* name, void (*paint)(Picture&)) {
        AddPicture(builder, {std::string("interface/") + name, 256, 256, 64, 64, paint});
    };
    add("gift_box.png", PaintGiftBox);
    add("gift_box_open.png", PaintOpenGiftBox);
    add("gift_bubble.png", PaintSoapBubble);
    add("gift_coins.png", PaintCoins);
    add("gift_harpoon.png", PaintHarpoonGift);
}
