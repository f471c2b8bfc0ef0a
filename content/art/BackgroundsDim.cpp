// Tanks of cold, old and dark places.
#include <cmath>

#include "art/Backgrounds.h"
#include "art/SeaThings.h"

namespace {
// Four painters that build a scene as a stack of calls on one Sea. Water and hills come first,
// then the far things, the floor, what stands nearer and, at the end, the specks; a later call
// covers an earlier one, so the order of the calls is the depth. The fraction given with a thing
// tends to fall on the way, in the ice from 0.7 to 0.12. A painter runs once for the picture and
// again for its light map, so places and seeds are fixed numbers: both runs must put things in the
// same spots.
const Clay kIce{0x4A9AD8, 0xA8E0FA, 0xF4FFFF, 0.9f};
const Clay kRuby{0x7A1AA8, 0xE04AE0, 0xFFB8F4, 0.9f}, kAqua{0x1A5AC8, 0x38C4F4, 0xC8FFFF, 0.9f},
    kAmber{0xB04A10, 0xFFA030, 0xFFF0A0, 0.9f};
const Clay kDeepRock{0x0A1038, 0x2A3A70, 0x6A8AC0, 0.05f};
const Clay kTealLight{0x0A5A7A, 0x20C8C0, 0xB0FFE0, 0.4f}, kPinkLight{0x6A1A7A, 0xE84AB0, 0xFFC0F0, 0.4f};
// An entry points at its clay instead of holding one, so the clay must live as long as the list.
// Here both are globals.
const std::vector<Plant> kLights = {{Lanterns, &kTealLight, 190},
                                    {Lanterns, &kPinkLight, 170},
                                    {Anemone, &kTealLight, 120},
                                    {FanCoral, &kPinkLight, 180},
                                    {BranchCoral, &kTealLight, 150}};
const std::vector<Plant> kGemstones = {
    {Crystals, &kRuby, 150}, {Crystals, &kAqua, 140}, {Crystals, &kRuby, 110}};
const std::vector<Plant> kRuinPlants = {{SeaGrass, &kGreenWeed, 140},
                                        {SeaGrass, &kTealWeed, 130},
                                        {Anemone, &kPinkCoral, 100},
                                        {BranchCoral, &kOrangeCoral, 140},
                                        {FanCoral, &kPurpleCoral, 150}};
const std::vector<Plant> kFloes = {{Crystals, &kIce, 200}, {Crystals, &kIce, 150}, {Crystals, &kIce, 120}};
}  // namespace

void IceSea(Sea& sea) {
    sea.Water(0.55f).Hills(420, 0.8f, 31, 0.6f);
    sea.Garden(kFloes, {300, 780}, {1640, 780}, 0.7f, 12, 3);
    // Clusters hang from the sheet of ice, the smaller the nearer they are to the open water.
    for (int i = 0; i < 9; ++i) {
        // The sizes are smallest near 0.55 of the width, the number that Water got above. At x =
        // 100 aside is 0.498 and the cluster grows to about 349; at x = 960 it is 0.05 and the
        // size is 161.
        const float x = 100 + 215.f * i, aside = std::abs(x / 1920 - 0.55f);
        sea.Hang(Crystals(sea.Grown(140 + 420 * aside, 40 + i), kIce), x, -60, 0.62f);
    }
    sea.Rays(52, 0.9f);
    // Places and sizes belong together by index, and the loop below counts six of them by hand: a
    // new cluster needs all three changed. The gap from 350 to 1600 keeps the middle of the view
    // open.
    const float places[] = {20, 190, 350, 1600, 1750, 1900}, sizes[] = {440, 330, 200, 220, 330, 420};
    for (int i = 0; i < 6; ++i) sea.Hang(Crystals(sea.Grown(sizes[i], 60 + i), kIce), places[i], -40, 0.3f);
    sea.Floor(784, 0xDCEEFC, 5, 0.7f);
    sea.Stand(Crystals(sea.Grown(560, 1), kIce), 80, 850, 0.2f)
        .Stand(Crystals(sea.Grown(600, 4), kIce), 1850, 850, 0.2f);
    sea.Garden(kFloes, {40, 870}, {430, 836}, 0.12f, 6, 5)
        .Garden(kFloes, {1520, 836}, {1880, 870}, 0.12f, 6, 6);
    sea.Rays(54, 0.4f).Specks(110, 5, 0xFFFFFF);
}

void CrystalCave(Sea& sea) {
    sea.Water(0.46f).Hills(300, 0.8f, 3, 0.5f).Rays(61, 1);
    sea.Cave(680, 590, 0.55f, 12);
    sea.Hang(Crystals(sea.Grown(260, 21), kAqua), 330, -30, 0.55f)
        .Hang(Crystals(sea.Grown(300, 22), kRuby), 1400, -30, 0.55f);
    sea.Garden(kGemstones, {420, 828}, {1500, 828}, 0.5f, 10, 3);
    // The near wall goes over the far crystals and their garden, so it has to come after them and
    // before the crystals that hang in front of it.
    sea.Cave(830, 700, 0.1f, 17).Corners(0.7f);
    sea.Hang(Crystals(sea.Grown(340, 23), kRuby), 130, -30, 0.2f).Glow(130, 120, 360, Color(0xE04AE0, 0.3f));
    sea.Hang(Crystals(sea.Grown(360, 24), kAqua), 1730, -30, 0.2f)
        .Glow(1730, 120, 360, Color(0x38B4F4, 0.3f));
    sea.Floor(828, 0xB8A8E8, 6, 0.8f);
    // A glow repeats the x of its crystal and the middle tone of its clay, here 0xE04AE0 of kRuby.
    // Move or recolour both together.
    sea.Stand(Crystals(sea.Grown(420, 1), kRuby), 150, 870, 0.05f).Glow(150, 740, 420, Color(0xE04AE0, 0.4f));
    sea.Stand(Crystals(sea.Grown(460, 3), kAqua), 1790, 870, 0.05f)
        .Glow(1790, 720, 440, Color(0x38B4F4, 0.4f));
    sea.Stand(Crystals(sea.Grown(200, 5), kAmber), 340, 880, 0.05f)
        .Glow(340, 820, 200, Color(0xFFA030, 0.35f));
    sea.Garden(kGemstones, {1480, 872}, {1640, 884}, 0.05f, 2, 6);
    sea.Rays(63, 0.4f).Specks(80, 6, 0xE8D8FF);
}

void SunkenTemple(Sea& sea) {
    sea.Water(0.5f).Hills(460, 0.84f, 5, 0.5f).Hills(300, 0.72f, 17, 0.7f);
    sea.Rays(30);
    // The temple's foot is at 812, but the floor begins at 790 and is laid afterwards, so the
    // lowest steps sink into it.
    sea.Stand(Temple(sea.Grown(1060, 1), kMarble), 960, 812, 0.45f);
    sea.Floor(790, 0xF0E8BC, 3).Pave(130, 0xB8D4C4, 4);
    sea.Stand(Column(sea.Grown(600, 8), kMarble, false), 400, 832, 0.34f);
    sea.Stand(Column(sea.Grown(520, 7), kMarble, true), 1530, 832, 0.34f);
    sea.Stand(Column(sea.Grown(860, 9), kMarble, false), 170, 866, 0.16f);
    sea.Stand(Column(sea.Grown(600, 10), kMarble, true), 1770, 866, 0.16f);
    sea.Stand(Rock(sea.Grown(440, 12), kMarble), 20, 876, 0.22f)
        .Stand(Rock(sea.Grown(420, 15), kMarble), 1900, 876, 0.22f);
    sea.Garden(kRuinPlants, {0, 890}, {450, 850}, 0.12f, 10, 5)
        .Garden(kRuinPlants, {1490, 850}, {1920, 890}, 0.12f, 10, 6);
    sea.Rays(33, 0.45f).Specks(70, 7, 0xF8FFD8);
}

void DeepLights(Sea& sea) {
    sea.Water(0.5f).Hills(460, 0.75f, 3, 0.6f).Hills(300, 0.55f, 8, 0.8f);
    sea.Garden(kLights, {340, 764}, {1580, 764}, 0.4f, 12, 3);
    sea.Floor(758, 0x5A78B8, 7);
    // The glow sits just under the top of the chimney: 830 - 560 = 270, and the glow is at 300.
    // The other one has 830 - 460 = 370 and 390. A new height needs a new glow.
    sea.Stand(Chimney(sea.Grown(560, 1), kDeepRock), 200, 830, 0.2f)
        .Glow(200, 300, 300, Color(0xFF7A30, 0.5f));
    sea.Stand(Chimney(sea.Grown(460, 2), kDeepRock), 1730, 830, 0.2f)
        .Glow(1730, 390, 260, Color(0xFF7A30, 0.5f));
    sea.Garden(kLights, {10, 850}, {440, 850}, 0.04f, 6, 5)
        .Garden(kLights, {1500, 850}, {1900, 850}, 0.04f, 6, 6);
    sea.Specks(160, 8, 0x90FFE8);
}
