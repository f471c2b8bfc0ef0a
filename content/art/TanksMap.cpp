#include "art/TanksMap.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "art/Sea.h"
#include "art/SeaThings.h"

namespace {

const Clay kWeed{0x4A6A10, 0x9ABC2E, 0xF0F49A, 0.35f}, kRoot{0x4A2238, 0x9A5A50, 0xF0B080, 0.08f},
    kWood{0x2A2A34, 0x8A6A48, 0xD8B080, 0.05f}, kIce{0x4A9AD8, 0xA8E0FA, 0xF4FFFF, 0.9f},
    kRuby{0x7A1AA8, 0xE04AE0, 0xFFB8F4, 0.9f}, kAqua{0x1A5AC8, 0x38C4F4, 0xC8FFFF, 0.9f},
    kVent{0x1A2048, 0x4A5A90, 0x9AB0E0, 0.05f}, kLight{0x0A5A7A, 0x20C8C0, 0xB0FFE0, 0.4f};

Picture OldColumn(const Growth& growth, const Clay& clay) {
    return Column(growth, clay, true);
}

// Seen from outside, a mangrove has its leaves.
Picture MangroveTree(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s * 1.2f, growth.scale);
    p.Put(MangroveRoots({s * 0.8f, growth.scale, growth.seed}, clay), s / 2, s * 0.8f, s * 0.8f);
    const Clay leaves{0x0A4A2A, 0x3AA04A, 0xC8F08A, 0.2f};
    for (int layer = 0; layer < 4; ++layer) {  // from the shade to the light
        Shape crown;
        for (int i = 0; i < 70; ++i) {
            const float angle = i * 137.5f + layer * 40, away = std::sqrt(i / 70.f) * (1 - layer * 0.1f);
            const float x = s * (0.5f + 0.42f * away * std::cos(angle * 0.01745f));
            const float y = s * (0.32f - layer * 0.03f + 0.24f * away * std::sin(angle * 0.01745f));
            crown = crown + Ellipse(x, y, s * 0.045f, s * 0.02f).Turned(angle, x, y);
        }
        Picture one = p.Layer();
        one.Inflate(
            crown, {leaves.shade, Mix(leaves.shade, leaves.base, 0.25f + 0.25f * layer), leaves.light, 0.2f});
        p.Put(one.Outline(leaves.shade.Alpha(0.5f), s * 0.004f));
    }
    return p;
}

// The way leaves each tank to the right and comes to the next one from below or above, in a wide bend. All that
// stands here stands beside it.
const Point kTanks[] = {{205, 681},  {440, 291},  {675, 711},  {909, 261},
                        {1144, 681}, {1379, 301}, {1613, 711}, {1850, 271}};

// A foretaste of the place inside, around each tank
struct Thing {
    Plant plant;
    float x, y;  // its foot
    float distance = 0.08f;
};
const Thing kThings[] = {
    // Coral garden
    {{BranchCoral, &kRedCoral, 330}, 170, 650, 0.15f},
    {{BranchCoral, &kOrangeCoral, 150}, 52, 800},
    {{BrainCoral, &kPinkCoral, 110}, 345, 835},
    {{FanCoral, &kPurpleCoral, 150}, 255, 985},
    {{BrainCoral, &kOrangeCoral, 90}, 330, 940},
    // Kelp forest
    {{GiantKelp, &kWeed, 400}, 365, 235, 0.25f},
    {{GiantKelp, &kWeed, 360}, 515, 225, 0.3f},
    {{SeaGrass, &kGreenWeed, 120}, 275, 380},
    {{SeaGrass, &kWeed, 100}, 300, 430},
    {{SeaGrass, &kWeed, 110}, 545, 455},
    // Evening lagoon
    {{MangroveTree, &kRoot, 240}, 452, 985, 0},
    {{MangroveTree, &kRoot, 165}, 553, 670, 0.15f},
    {{SeaGrass, &kGreenWeed, 110}, 580, 900},
    {{Anemone, &kOrangeCoral, 100}, 800, 845},
    // Ship wreck
    {{Wreck, &kWood, 430}, 1010, 225, 0.25f},
    {{FanCoral, &kPurpleCoral, 130}, 745, 370},
    {{SeaGrass, &kTealWeed, 110}, 800, 425},
    {{SeaGrass, &kTealWeed, 110}, 1015, 425},
    // Ice sea
    {{Crystals, &kIce, 250}, 925, 975, 0},
    {{Crystals, &kIce, 200}, 1030, 665, 0.15f},
    {{Crystals, &kIce, 110}, 1060, 880},
    {{Crystals, &kIce, 120}, 1280, 850},
    // Crystal cave
    {{Crystals, &kRuby, 330}, 1440, 235, 0.2f},
    {{Crystals, &kAqua, 130}, 1215, 385},
    {{Crystals, &kRuby, 100}, 1270, 440},
    {{Crystals, &kAqua, 110}, 1485, 465},
    // Sunken temple
    {{Temple, &kMarble, 400}, 1840, 955, 0},
    {{OldColumn, &kMarble, 210}, 1480, 680, 0.12f},
    {{OldColumn, &kMarble, 170}, 1540, 650, 0.15f},
    {{SeaGrass, &kTealWeed, 120}, 1470, 880},
    {{SeaGrass, &kTealWeed, 110}, 1640, 940},
    // Lights of the deep
    {{Chimney, &kVent, 330}, 1935, 215, 0.2f},
    {{Lanterns, &kLight, 170}, 1700, 365},
    {{Lanterns, &kLight, 130}, 1745, 430},
    {{Lanterns, &kLight, 150}, 1985, 430},
};

}  // namespace

void PaintTankMap(Picture& p) {
    Sea sea(p, {0xB8FFF4, 0x2AB0E0, 0x0C4C9A});
    sea.Water(0.3f).Hills(230, 0.8f, 5).Floor(190, 0xF4D094, 9, 0.6f);
    for (const Point& tank : kTanks) {  // open places of bright sand
        Picture open(500, 210, 0.5f);
        open.Fill(Radial(250, 105, 250, {{0, Color(0xFFFAE4, 0.75f)}, {1, Color(0xFFF4D4, 0)}}));
        p.Put(open.Keep(open.Of(Ellipse(250, 105, 240, 98)).Soft(10)), tank.x, tank.y + 105, 500);
    }
    // The way leads from the sunny shallows into the deep.
    p.Fill(Paint([](float x, float) { return Color(0x0A2A70, 0.62f * Smooth(700, 2200, x)); }));
    std::vector<Thing> things(std::begin(kThings), std::end(kThings));
    std::ranges::stable_sort(things, {}, &Thing::y);  // the nearer ones in front
    int seed = 0;
    for (const auto& [plant, x, y, distance] : things)
        sea.Stand(plant.grow(sea.Grown(plant.size, ++seed), *plant.clay), x, y, distance);
    sea.Rays(7, 0.6f).Specks(80, 1, 0xFFFFFF);
}
