// What people have left on the sea floor.
#include <cstdio>
#include <vector>

#include "art/Growing.h"
#include "art/SeaThings.h"

namespace {

const Color kMoss = 0x2A8A6A;

// One half of a ship, drawn on 1000 x 800 where it stood before it broke
struct HalfShip {
    // Wreck turns each half by this about the same point of the drawing, (500, 760). The stern has
    // -5 and the bow 6, so their upper parts tip away from each other and the gap widens upwards.
    float lean;  // about its keel, in degrees
    const char *hull, *rail, *sail;
    Shape spars, ropes, ports, lids;
};

std::vector<HalfShip> BrokenShip() {
    Shape sternPorts, bowPorts, lids;
    for (int i = 0; i < 4; ++i) {
        const float x = 236 + 74.f * i, y = 512 + 8.f * i;
        // The lid starts 3 to the left of its port and 12 above it, and is 6 wider, so it
        // overhangs evenly. The first port at (236, 512) gets a lid at (233, 500).
        sternPorts = sternPorts + Box(x, y, 36, 32, 4), lids = lids + Box(x - 3, y - 12, 42, 12, 3);
    }
    for (int i = 0; i < 3; ++i) sternPorts = sternPorts + Box(76 + 38.f * i, 334, 24, 34, 8);  // the cabin
    for (int i = 0; i < 3; ++i) bowPorts = bowPorts + Box(690 + 66.f * i, 556 - 10.f * i, 32, 30, 4);
    return {
        {-5,
         "M40 290L190 300L196 400Q330 452 520 446L548 470L520 520L556 560L530 610L560 660L540 900H190Q84 700 "
         "40 290Z",
         "M34 290L190 300M190 402Q330 456 522 450",
         "M206 196L408 178Q418 240 396 300L372 268L350 306L318 262L296 312L262 274L232 310Q222 250 206 196Z",
         Line({{330, 560}, {300, 40}}, 20) + Line({{190, 190}, {425, 168}}, 12) +
             Line({{228, 330}, {420, 316}}, 11),
         Line({{302, 50}, {72, 470}}, 3) + Line({{302, 50}, {540, 560}}, 3), sternPorts, lids},
        {6,
         "M612 520L640 490Q790 500 940 430Q930 640 838 900H600L622 720L588 680L616 630L590 580Z",
         "M634 494Q790 504 946 432",
         "M654 276L826 306Q830 360 806 402L780 366L752 400L726 348L690 384Q664 330 654 276Z",
         Line({{672, 600}, {742, 150}}, 18) + Line({{640, 268}, {838, 302}}, 11) +
             Line({{905, 500}, {998, 388}}, 13),
         Line({{741, 156}, {955, 470}}, 3) + Line({{741, 156}, {610, 590}}, 3),
         bowPorts,
         {}}};
}

}  // namespace

Picture Wreck(const Growth& growth, const Clay& clay) {
    const float s = growth.size, unit = s / 1000;
    Picture p(s, s * 0.8f, growth.scale);
    const Clay sail{Mix(clay.shade, Color(0x7A96A0), 0.5f), 0xA8BCB8, 0xE4ECDC, 0};
    Shape planks;  // they follow the bend of the hull
    for (int i = 0; i < 12; ++i) {
        const float y = 430 + 42.f * i;
        char d[160];
        // T mirrors the control point of Q about the shared end, so the plank goes on without a
        // kink. For i = 0, y is 430: the line runs from (40, 380) through (560, 460) to (960,
        // 390).
        std::snprintf(d, sizeof d, "M40 %.0fQ320 %.0f 560 %.0fT960 %.0f", y - 50, y + 44, y + 30, y - 40);
        planks = planks + Curve(d, 5);
    }
    for (const HalfShip& half : BrokenShip()) {
        const auto leaning = [&](const Shape& shape) {
            // The turn must come before the scaling, since its pivot is in units of the 1000 x 800
            // drawing; line widths shrink along with the shapes.
            return shape.Turned(half.lean, 500, 760).Scaled(unit, unit, 0, 0);
        };
        p.Inflate(leaning(half.spars), clay).Fill(leaning(half.ropes), Mix(clay.shade, clay.base, 0.6f));
        p.Inflate(leaning(Path(half.sail)), sail);
        // The hull gets its own layer, so that Weather and Outline are applied to it without the
        // spars, ropes and sail already on p.
        Picture hull = p.Layer();
        hull.Inflate(leaning(Path(half.hull)), clay).Over(leaning(planks), clay.shade.Alpha(0.6f));
        hull.Over(leaning(half.ports), Mix(clay.shade, Color(0x020A1E), 0.7f));
        hull.Inflate(leaning(half.lids + Curve(half.rail, 14)), clay);
        Weather(hull, kMoss, clay.light, s * 0.11f, growth.seed);
        p.Put(hull.Outline(clay.shade.Alpha(0.7f), s * 0.002f));
    }
    return p;
}

// Drawn on 1000 x 500
Picture Temple(const Growth& growth, const Clay& clay) {
    const float s = growth.size, unit = s / 1000;
    Picture p(s, s / 2, growth.scale);
    const auto scaled = [unit](const Shape& shape) { return shape.Scaled(unit, unit, 0, 0); };
    const Clay inside{clay.shade, Mix(clay.shade, clay.base, 0.25f), Mix(clay.shade, clay.base, 0.5f), 0};
    // The box goes through scaled, but the stops of the gradient are in picture units: 0.18 and
    // 0.44 of s match its edges at 180 and 440.
    p.Fill(scaled(Box(170, 180, 660, 260)),
           Vertical({{s * 0.18f, Mix(clay.shade, Color(0x021E2A), 0.55f)}, {s * 0.44f, inside.base}}));
    p.Fill(scaled(Path("M455 440V290Q455 240 500 240T545 290V440Z")),
           Mix(clay.shade, Color(0x021420), 0.75f));
    // The columns stand at 185, 311, 437, 563, 689 and 815. None is at 500, which leaves the
    // doorway open to view between the third and fourth.
    for (int i = 0; i < 6; ++i) {
        const float x = 185 + 126.f * i;
        p.Inflate(scaled(Path("M0 440L5 200H43L48 440Z").Moved(x - 24, 0)), clay);
        Shape flutes;
        for (int k = 0; k < 3; ++k)
            flutes = flutes + Line({{x - 11 + 11.f * k, 214}, {x - 12 + 12.f * k, 428}}, 3.5f);
        p.Over(scaled(flutes), clay.shade.Alpha(0.5f));
        p.Inflate(scaled(Box(x - 33, 186, 66, 16, 4) + Box(x - 33, 428, 66, 14, 4)), clay);
    }
    p.Inflate(scaled(Polygon({{130, 186}, {870, 186}, {862, 146}, {138, 146}}, 4)), clay);
    // The gable has lost a corner.
    p.Inflate(scaled(Polygon({{130, 146}, {490, 14}, {640, 70}, {622, 96}, {668, 104}, {650, 146}}, 4)),
              clay);
    p.Over(scaled(Polygon({{222, 134}, {490, 38}, {598, 78}, {588, 134}}, 3)), clay.shade.Alpha(0.45f));
    p.Inflate(scaled(Circle(478, 98, 27)), clay);
    // Each step is 42 wider on both sides and 20 lower than the last, but 24 high, so the steps
    // overlap by 4 and no gap shows.
    for (int i = 0; i < 3; ++i)
        p.Inflate(scaled(Box(120 - 42.f * i, 440 + 20.f * i, 760 + 84.f * i, 24, 4)), clay);
    Weather(p, kMoss, clay.light, s * 0.07f, growth.seed);
    return p;
}
