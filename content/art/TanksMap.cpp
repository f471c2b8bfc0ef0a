#include "art/TanksMap.h"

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
    const Clay leaves{0x1A6A3A, 0x5AC85A, 0xE0FF9A, 0.25f};
    const Point crowns[] = {{0.22f, 0.4f}, {0.8f, 0.42f}, {0.36f, 0.26f}, {0.68f, 0.25f}, {0.5f, 0.38f}};
    for (const Point& crown : crowns) {
        Shape tuft;
        for (int i = 0; i < 9; ++i)
            tuft = tuft + Ellipse(s * crown.x, s * (crown.y - 0.1f), s * 0.07f, s * 0.1f)
                              .Turned(i * 40.f, s * crown.x, s * crown.y);
        Picture one = p.Layer();
        one.Inflate(tuft + Circle(s * crown.x, s * crown.y, s * 0.1f), leaves);
        p.Put(one.Outline(Color(0x0A4A2A, 0.6f), s * 0.006f));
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
    {168,
     790,
     {FanCoral, &kRedCoral, 330},
     {{BranchCoral, &kOrangeCoral, 150}, {BrainCoral, &kPinkCoral, 100}}},
    {408, 400, {GiantKelp, &kWeed, 440}, {{SeaGrass, &kGreenWeed, 120}, {SeaGrass, &kWeed, 110}}},
    {648, 820, {MangroveTree, &kRoot, 330}, {{SeaGrass, &kGreenWeed, 120}, {Anemone, &kOrangeCoral, 100}}},
    {888, 372, {Wreck, &kWood, 440}, {{FanCoral, &kPurpleCoral, 120}, {SeaGrass, &kTealWeed, 110}}},
    {1130, 790, {Crystals, &kIce, 390}, {{Crystals, &kIce, 130}, {Crystals, &kIce, 100}}},
    {1370, 410, {Crystals, &kRuby, 390}, {{Crystals, &kAqua, 130}, {Crystals, &kRuby, 100}}},
    {1610, 820, {Temple, &kMarble, 500}, {{SeaGrass, &kTealWeed, 120}, {OldColumn, &kMarble, 190}}},
    {1850, 380, {Chimney, &kVent, 400}, {{Lanterns, &kLight, 170}, {Lanterns, &kLight, 140}}},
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
    sea.Water(0.3f).Hills(230, 0.8f, 5).Floor(190, 0xFFE2AC, 9, 0.6f);
    for (const Place& place : kPlaces) {  // open places of bright sand
        Picture open(500, 210, 0.5f);
        open.Fill(Radial(250, 105, 250, {{0, Color(0xFFFAE4, 0.75f)}, {1, Color(0xFFF4D4, 0)}}));
        p.Put(open.Keep(open.Of(Ellipse(250, 105, 240, 98)).Soft(10)), place.x, place.y - 10, 500);
    }
    // The way leads from the sunny shallows into the deep.
    p.Fill(Paint([](float x, float) { return Color(0x0A2470, 0.62f * Smooth(900, 2150, x)); }));
    for (const bool isNear : {false, true})
        for (int i = 0; i < int(std::size(kPlaces)); ++i)
            if ((kPlaces[i].y > 600) == isNear) PaintPlace(sea, kPlaces[i], i + 1);
    sea.Rays(7, 0.6f).Specks(80, 1, 0xFFFFFF);
}
