// What things under water are made of, for Sculpture. Each has a clay for every place on its skin, and may
// have a relief.
#pragma once

#include <functional>

#include "art/Picture.h"
#include "sculpt/Space.h"

struct Skin {  // a place on it
    Vec at, normal;
    float open;  // 0 deep in a corner, 1 free
};

struct Matter {
    std::function<Clay(const Skin&)> clay;
    float depth = 0;                               // of the relief, in units
    std::function<float(const Vec&)> relief = {};  // 0 to 1 of this depth are taken away

    bool isGlowing = false;  // without shades
    bool isGlass = false;
    float clear = 0.8f;  // share of what is behind glass that shines through

    Matter(const Clay& clay) : clay([clay](const Skin&) { return clay; }) {}
    Matter(std::function<Clay(const Skin&)> clay) : clay(std::move(clay)) {}

    Matter Carved(float depth, std::function<float(const Vec&)> relief) const;
};

Clay Mix(const Clay& from, const Clay& to, float share);
Clay Toned(const Clay& clay, float tone);  // -1 darker to 1 brighter
// Smooth, with soft clouds of darker and brighter colour
Matter Plain(const Clay& clay, float grain, float contrast = 0.7f);

// Weathered stone: blotches, pits and cracks; `grain` is the size of its largest blotches
Matter Stone(const Clay& clay, float grain, float rough = 1);
// Boards or a trunk along an axis
Matter Wood(const Clay& clay, const Vec& along, float grain);
// Polished metal, which mirrors the bright water above and the dark horizon
Matter Polished(const Clay& clay);
// Metal that has lain in the sea: bright where it is rubbed, with rust or patina in the corners
Matter Metal(const Clay& bright, const Clay& old, float grain, float age = 0.5f);

// Coral: knobbly with polyps, pale towards its tips
Matter Polyps(const Clay& clay, float size, const std::vector<Vec>& tips = {}, float tipSize = 12);

// Clear stone, deep in colour below and bright at its tips, `high` units above the sand
Matter Gem(const Clay& clay, float high);
Matter Glowing(const Clay& clay);
Matter Glass(const Clay& clay, float clear = 0.8f);

// Leaves: darker at the foot, `high` units up as bright as they get
Matter Leafy(const Clay& clay, float high);

// Algae and moss on everything that looks up, `amount` 0 to 1
Matter Overgrown(const Matter& matter, const Clay& moss, float amount, float grain);

extern const Clay kMoss, kOldGold, kBrass, kPatina, kIron, kRust, kOldWood, kSlate, kPearl;
extern const Clay kEnamel, kRedPaint, kLime;
extern const Clay kDark;  // inside of things
extern const Clay kInk;   // eyes
