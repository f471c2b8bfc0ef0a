// Presents. The daily gift is one in a soap bubble; what may be in it that has no picture elsewhere is here
// too, each on 64 x 64 units. Then the lights that a holiday hangs up around its presents.
#include <cmath>
#include <numbers>

#include "art/PictureJobs.h"
#include "art/Tokens.h"
#include "art/Tools.h"

namespace {

const Clay kPaper{0x3E148C, 0x8A46E4, 0xDCB4FF, 0.6f, 8};
const Clay kRibbon{0xB86800, 0xFFC820, 0xFFF8B8, 0.8f};

// The body has no outline of its own: the closed box gets one around the whole present, the open
// one around this part.
void GiftBoxBody(Picture& p) {
    p.Inflate(Box(9, 29, 46, 29, 4), kPaper);
    p.Inflate(Box(27, 29, 10, 29, 1), kRibbon);
}

// Painted from the bottom up. Lid and bow each get a layer, so that a thin line parts them from
// what they cover; the last outline runs around everything.
void PaintGiftBox(Picture& p) {
    GiftBoxBody(p);
    Picture lid = p.Layer();
    lid.Inflate(Box(5, 20, 54, 13, 3.5f), kPaper);
    lid.Inflate(Box(26, 20, 12, 13, 1), kRibbon);
    p.Put(lid.Outline(Color(0x1E0850, 0.8f), 0.9f));
    Picture bow = p.Layer();
    // The loop is drawn to the right of x = 0, mirrored there for side -1, and only then moved to
    // the middle of the box. Moved first, the mirrored one would land around x = -32, outside the
    // picture.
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
    // The left flap. The right one is its mirror image about x = 32, so that a corner at 10 comes
    // to 54.
    const Shape side = Polygon({{10, 31}, {18, 21}, {9, 14}, {1, 25}}, 1.5f);
    for (const Shape& flap :
         {Polygon({{17, 21}, {47, 21}, {52, 10}, {12, 10}}, 1.5f), side, side.Scaled(-1, 1, 32, 0)}) {
        // One layer for each flap, so that each is outlined by itself, also where two of them
        // meet.
        Picture one = p.Layer();
        flaps.Put(one.Inflate(flap, paper).Outline(Color(0x1E0850, 0.8f), 0.9f));
    }
    p.Put(flaps);
    // The opening goes over the flaps and under the body, which starts at y 29 and hides its last
    // two units. The light is strongest at the front edge.
    p.Fill(Polygon({{9, 31}, {17, 20}, {47, 20}, {55, 31}}, 1), Vertical({{20, 0x2A0A66}, {31, 0xFFE070}}));
    Picture body = p.Layer();
    GiftBoxBody(body);
    p.Put(body.Outline(Color(0x1E0850, 0.8f), 0.9f));
    p.Outline(0x1E0850, 1.2f);
}

void PaintSoapBubble(Picture& p) {
    // The stops are parts of the radius 29. Up to 0.7, about 20 units from the middle, nothing is
    // painted, so what is in the bubble stays clear; the rim is brightest near 28.
    p.Light(Circle(32, 32, 29), Radial(32, 32, 29,
                                       {{0.7f, Color(0x000000, 0)},
                                        {0.88f, Color(0x60C8FF, 0.35f)},
                                        {0.96f, Color(0xE0F8FF, 0.9f)},
                                        {1, Color(0xA0A0FF, 0.3f)}}));
    p.Light(p.Of(Curve("M13 24Q17 14 26 10.5", 4)).Soft(0.8f), Color(0xFFFFFF, 0.95f));
    p.Light(p.Of(Curve("M50 42Q47 48 42 51", 2.4f)).Soft(0.8f), Color(0xFFC8F0, 0.7f));
}

void PaintCoins(Picture& p) {
    // Ordered from back to front and from the bottom up, since each coin covers those before it.
    // The single one on top must stay last.
    const Point places[] = {{20, 45}, {44, 45}, {32, 50}, {22, 36}, {42, 36}, {32, 40}, {32, 27}};
    for (const Point& place : places) {
        Picture coin = p.Layer();
        // The same ellipse 3 units lower and darker is the thickness of the coin.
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

// ---- A holiday, on 1280 x 320 units. The present stands at the left edge, about which the game mirrors it.

void PaintFirework(Picture& p, const Point& at, float radius, const Color& color) {
    constexpr int kRays = 20;
    Shape rays, sparks;
    for (int i = 0; i < kRays; ++i) {
        // Odd rays have 0.66 of the length. The number of rays must be even, or two long ones
        // would meet where the circle closes.
        const float angle = 2 * std::numbers::pi_v<float> * i / kRays, length = radius * (i % 2 ? 0.66f : 1);
        const auto on = [&](float part) {
            return Point{at.x + part * length * std::cos(angle), at.y + part * length * std::sin(angle)};
        };
        // With radius 92 a long ray runs from 27.6 to 79.1 and its spark sits at 92, so a gap
        // stays between them.
        rays = rays + Line({on(0.3f), on(0.86f)}, 2.6f);
        sparks = sparks + Circle(on(1).x, on(1).y, i % 2 ? 3 : 4.5f);
    }
    p.Light(Radial(at.x, at.y, radius * 1.2f, {{0, color.Alpha(0.4f)}, {1, color.Alpha(0)}}));
    p.Light(p.Of(rays).Soft(1), color.Alpha(0.9f));
    p.Light(p.Of(sparks).Soft(0.8f), Mix(color, 0xFFFFFF, 0.5f));
}

void PaintFairyLights(Picture& p) {
    constexpr float kArc = 160, kSag = 46;
    const Color colors[] = {0xFF4A5A, 0xFFC928, 0x3ADC6A, 0x4AB4FF};
    Shape wire, bulbs[std::size(colors)];
    // Eight arcs of 160 units fill the 1280 exactly. Each has one bulb of every colour, so the 4
    // below has to match the number of colours.
    for (int i = 0; i < 8; ++i) {
        const float x = i * kArc;
        wire = wire + Curve("M0 0Q80 92 160 0", 3).Moved(x, 4);
        for (int k = 0; k < 4; ++k) {
            const float part = (k + 0.5f) / 4;
            // This follows the wire: a curve with its control point at 92 sags half as far, 46,
            // which is kSag. The first bulb, at part 0.125, has its middle at 18 + 20.1 = 38.1, 14
            // below the wire at 24.1. Change the curve and kSag together.
            bulbs[k] = bulbs[k] + Ellipse(x + part * kArc, 18 + 4 * kSag * part * (1 - part), 8.5f, 12);
        }
    }
    Picture lights = p.Layer();
    for (size_t i = 0; i < std::size(colors); ++i) {
        // All bulbs of one colour share a layer, because Glow takes a single colour for the whole
        // picture.
        Picture one = p.Layer();
        lights.Put(one.Inflate(bulbs[i], Clay::Of(colors[i], 0.9f)).Glow(colors[i], 12, 1.6f));
    }
    p.Fill(wire, 0x0A5A3A).Put(lights);
}

void PaintHoliday(Picture& p) {
    p.Light(Radial(0, 170, 150,
                   {{0, Color(0xFFF4C0, 0.9f)}, {0.6f, Color(0x58C8FF, 0.45f)}, {1, Color(0x2A8AE0, 0)}}));
    PaintFirework(p, {350, 196}, 92, 0xFFC83A);
    PaintFirework(p, {590, 170}, 76, 0xFF6AB0);
    PaintFirework(p, {800, 214}, 84, 0x5ADCFF);
    PaintFirework(p, {1060, 180}, 90, 0xB48AFF);
    Shape snow;
    // Sines scatter the stars without chance, so the picture comes out the same each time: x from
    // 180 to 1236, y within 90 to 290, sizes between 2 and 8.
    for (int i = 0; i < 34; ++i)
        snow = snow +
               Star(180 + 32.f * i, 190 + 100 * std::sin(2.4f * i), 5 + 3 * std::sin(5.f * i), 1.6f, 4, 0.4f);
    p.Light(snow, Color(0xFFFFFF, 0.85f));
    PaintFairyLights(p);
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
    // 0.8 pixels to a unit both ways, so the wire, 3 units thick, is only 2.4 pixels.
    AddPicture(builder, {"interface/event_lights.png", 1024, 256, 1280, 320, PaintHoliday});
}
