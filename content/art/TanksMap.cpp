#include "art/TanksMap.h"

#include <cmath>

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

// What rises behind a tank, and what grows at both sides of it: a foretaste of the place inside.
struct Place {
    float x, y;  // where the tank stands
    Plant behind;
    std::vector<Plant> beside;
};

const Place kPlaces[] = {
    {205,
     790,
     {BranchCoral, &kRedCoral, 330},
     {{BranchCoral, &kOrangeCoral, 150}, {BrainCoral, &kPinkCoral, 100}}},
    {440, 400, {GiantKelp, &kWeed, 400}, {{SeaGrass, &kGreenWeed, 120}, {SeaGrass, &kWeed, 110}}},
    {675, 820, {MangroveTree, &kRoot, 330}, {{SeaGrass, &kGreenWeed, 120}, {Anemone, &kOrangeCoral, 100}}},
    {909, 372, {Wreck, &kWood, 440}, {{FanCoral, &kPurpleCoral, 120}, {SeaGrass, &kTealWeed, 110}}},
    {1144, 790, {Crystals, &kIce, 390}, {{Crystals, &kIce, 130}, {Crystals, &kIce, 100}}},
    {1378, 410, {Crystals, &kRuby, 390}, {{Crystals, &kAqua, 130}, {Crystals, &kRuby, 100}}},
    {1613, 820, {Temple, &kMarble, 500}, {{SeaGrass, &kTealWeed, 120}, {OldColumn, &kMarble, 190}}},
    {1848, 380, {Chimney, &kVent, 340}, {{Lanterns, &kLight, 170}, {Lanterns, &kLight, 140}}},
};

void PaintPlace(Sea& sea, const Place& place, int seed) {
    const Plant& behind = place.behind;
    sea.Stand(behind.grow(sea.Grown(behind.size, seed), *behind.clay), place.x, place.y - 70, 0.2f);
    for (int i = 0; i < 4; ++i) {
        const Plant& plant = place.beside[i % 2];
        sea.Stand(plant.grow(sea.Grown(plant.size * (i < 2 ? 1 : 0.8f), seed * 10 + i), *plant.clay),
                  place.x + (i % 2 ? 1 : -1) * (i < 2 ? 168.f : 118.f), place.y + (i < 2 ? -14.f : 40.f),
                  0.08f);
    }
}

}  // namespace

void PaintTankMap(Picture& p) {
    Sea sea(p, {0xB8FFF4, 0x2AB0E0, 0x0C4C9A});
    sea.Water(0.3f).Hills(230, 0.8f, 5).Floor(190, 0xF4D094, 9, 0.6f);
    for (const Place& place : kPlaces) {  // open places of bright sand
        Picture open(500, 210, 0.5f);
        open.Fill(Radial(250, 105, 250, {{0, Color(0xFFFAE4, 0.75f)}, {1, Color(0xFFF4D4, 0)}}));
        p.Put(open.Keep(open.Of(Ellipse(250, 105, 240, 98)).Soft(10)), place.x, place.y - 10, 500);
    }
    // The way leads from the sunny shallows into the deep.
    p.Fill(Paint([](float x, float) { return Color(0x0A2A70, 0.62f * Smooth(700, 2200, x)); }));
    for (const bool isNear : {false, true})
        for (int i = 0; i < int(std::size(kPlaces)); ++i)
            if ((kPlaces[i].y > 600) == isNear) PaintPlace(sea, kPlaces[i], i + 1);
    sea.Rays(7, 0.6f).Specks(80, 1, 0xFFFFFF);
}
