// Tanks that the sun reaches.
#include "art/Backgrounds.h"
#include "art/SeaThings.h"

namespace {
// Four painters that fill a Sea from the back to the front: water and hills, far plants, the
// floor, then rocks and plants at both sides, with a second, weaker set of rays and the specks
// over everything. The floor is laid after the far things to cover their feet, as with the
// mangroves that stand at 808 on a floor from 804. The near things keep mostly to the left and
// right and leave the middle open. Mirrored gardens get different last numbers, so that the two
// sides don't look alike.
const Clay kGoldWeed{0x3A5A10, 0x84A82A, 0xDCE88A, 0.2f};
const Clay kDarkWeed{0x0A4A2A, 0x2E8A4A, 0x9AD88A, 0.2f};
const Clay kRoot{0x4A2238, 0x9A5A50, 0xF0B080, 0.08f};
const Clay kOldWood{0x2A2A34, 0x7A6248, 0xCCAC80, 0.05f};
const Clay kWarmRock{0x4A3A6A, 0x9A7A98, 0xF0C4B8, 0.08f};

const std::vector<Plant> kReefPlants = {{FanCoral, &kPurpleCoral, 200},   {BranchCoral, &kPinkCoral, 170},
                                        {PlateCoral, &kYellowCoral, 200}, {BranchCoral, &kOrangeCoral, 160},
                                        {TubeSponge, &kPurpleCoral, 140}, {FanCoral, &kRedCoral, 190},
                                        {SeaGrass, &kTealWeed, 120},      {BrainCoral, &kPinkCoral, 120}};
const std::vector<Plant> kSmallPlants = {{BrainCoral, &kYellowCoral, 110}, {SeaGrass, &kGreenWeed, 120},
                                         {Anemone, &kPinkCoral, 110},      {BrainCoral, &kPurpleCoral, 90},
                                         {SeaGrass, &kTealWeed, 110},      {Anemone, &kOrangeCoral, 100}};
const std::vector<Plant> kGrasses = {
    {SeaGrass, &kGreenWeed, 130}, {SeaGrass, &kTealWeed, 120}, {SeaGrass, &kGoldWeed, 140}};
}  // namespace

void CoralGarden(Sea& sea) {
    sea.Water(0.42f).Hills(470, 0.84f, 3, 0.5f).Hills(300, 0.68f, 8, 0.85f);
    sea.Garden(kReefPlants, {280, 780}, {960, 796}, 0.7f, 8, 2);
    sea.Garden(kReefPlants, {960, 796}, {1660, 780}, 0.66f, 8, 9);
    sea.Rays(4).Floor(792, 0xFFE6AE);
    sea.Stand(Rock(sea.Grown(900, 5), kReefRock), 30, 836, 0.4f);
    // The row starts 20 units outside the screen at height 640 and runs down to 810, over the rock
    // that was just placed. It must follow the rock, or the rock would hide it. The right side
    // does the same from 1940.
    sea.Garden(kReefPlants, {-20, 640}, {440, 810}, 0.17f, 13, 3);
    sea.Stand(Rock(sea.Grown(860, 8), kReefRock), 1890, 836, 0.4f);
    sea.Garden(kReefPlants, {1940, 640}, {1490, 810}, 0.17f, 13, 5);
    sea.Garden(kSmallPlants, {10, 852}, {460, 846}, 0.1f, 6, 7)
        .Garden(kSmallPlants, {1470, 846}, {1910, 852}, 0.1f, 6, 8);
    sea.Rays(9, 0.4f).Specks(60, 1, 0xFFFFFF);
}

void KelpForest(Sea& sea) {
    sea.Water(0.56f).Hills(300, 0.86f, 4, 0.3f);
    // Three plants are grown once and then placed again and again, which spares growing one for
    // each of the fifteen places below.
    const Picture kelp[] = {GiantKelp(sea.Grown(1080, 1), kGoldWeed),
                            GiantKelp(sea.Grown(1000, 2), kDarkWeed),
                            GiantKelp(sea.Grown(1120, 3), kGoldWeed)};
    const float far[] = {150, 420, 660, 900, 1290, 1500, 1790}, middle[] = {280, 520, 1430, 1640};
    // Plant and flag change at different paces, so a pair comes back only after six places: i = 0
    // and i = 6 look the same, but stand far apart, at 150 and 1790. The limits 7 and 4 must match
    // the lengths of far and middle.
    for (int i = 0; i < 7; ++i) sea.Stand(kelp[i % 3], far[i], 820, 0.86f, i % 2);
    sea.Rays(12, 0.9f);
    for (int i = 0; i < 4; ++i) sea.Stand(kelp[i % 3], middle[i], 826, 0.64f, i % 2);
    sea.Garden(kGrasses, {200, 820}, {1720, 820}, 0.55f, 22, 3);
    sea.Floor(814, 0xE4DCA0, 2);
    sea.Stand(Rock(sea.Grown(560, 12), kReefRock), 130, 866, 0.36f)
        .Stand(Rock(sea.Grown(480, 15), kReefRock), 1800, 866, 0.36f);
    sea.Stand(kelp[2], 50, 852, 0.3f).Stand(kelp[1], 1870, 852, 0.3f).Stand(kelp[0], 230, 866, 0.24f, true);
    sea.Stand(kelp[0], 1720, 866, 0.24f).Corners(0.45f);
    sea.Garden(kGrasses, {0, 890}, {450, 850}, 0.14f, 12, 5)
        .Garden(kGrasses, {1490, 850}, {1920, 890}, 0.14f, 12, 6);
    sea.Garden(kSmallPlants, {120, 880}, {360, 866}, 0.14f, 2, 15)
        .Garden(kSmallPlants, {1560, 866}, {1800, 880}, 0.14f, 2, 16);
    sea.Rays(21, 0.45f).Specks(90, 2, 0xFFFFD8);
}

void EveningLagoon(Sea& sea) {
    sea.Water(0.56f).Hills(260, 0.8f, 21, 0.5f);
    // The sun comes before the roots, so that they stand dark in front of it.
    sea.Glow(1075, 30, 420, Color(0xFFD890, 0.5f));
    sea.Stand(MangroveRoots(sea.Grown(830, 4), kRoot), 400, 808, 0.74f)
        .Stand(MangroveRoots(sea.Grown(830, 5), kRoot), 1590, 808, 0.74f);
    sea.Garden(kGrasses, {300, 812}, {1640, 812}, 0.62f, 22, 4);
    sea.Rays(41).Floor(804, 0xFFD8A8, 4);
    sea.Stand(MangroveRoots(sea.Grown(900, 1), kRoot), 40, 850, 0.2f)
        .Stand(MangroveRoots(sea.Grown(880, 2), kRoot), 1900, 850, 0.2f);
    sea.Stand(Rock(sea.Grown(360, 21), kWarmRock), 320, 864, 0.2f)
        .Stand(Rock(sea.Grown(320, 24), kWarmRock), 1590, 864, 0.2f);
    // The right grass covers 240 units with 5 plants, the left one 450 with 10. The small plants
    // of the next call begin at 1480 and fill what the grass leaves free on the right.
    sea.Garden(kGrasses, {0, 890}, {450, 850}, 0.14f, 10, 5)
        .Garden(kGrasses, {1680, 870}, {1920, 890}, 0.14f, 5, 8);
    sea.Garden(kSmallPlants, {1480, 862}, {1780, 880}, 0.14f, 5, 6)
        .Garden(kSmallPlants, {160, 880}, {420, 872}, 0.14f, 2, 9);
    sea.Rays(44, 0.5f).Specks(60, 3, 0xFFF0C8);
}

void ShipWreck(Sea& sea) {
    sea.Water(0.36f).Hills(420, 0.86f, 5, 0.3f).Hills(260, 0.74f, 17, 0.6f);
    sea.Rays(31, 0.8f);
    sea.Stand(Wreck(sea.Grown(960, 1), kOldWood), 1060, 800, 0.46f);
    // The floor starts at 776 and buries the lowest part of the hull, which stands at 800. The
    // grass comes after both, so it grows in front of the ship and softens the line where they
    // meet.
    sea.Floor(776, 0xE0D8B0, 3).Garden(kGrasses, {600, 786}, {1560, 786}, 0.5f, 16, 11);
    sea.Stand(Rock(sea.Grown(720, 3), kReefRock), 60, 846, 0.4f)
        .Stand(Rock(sea.Grown(680, 9), kReefRock), 1870, 846, 0.4f);
    sea.Garden(kReefPlants, {-20, 680}, {360, 810}, 0.22f, 9, 13)
        .Garden(kReefPlants, {1940, 680}, {1590, 810}, 0.22f, 9, 14);
    sea.Garden(kGrasses, {0, 880}, {440, 840}, 0.16f, 9, 15)
        .Garden(kGrasses, {1500, 840}, {1920, 880}, 0.16f, 9, 16);
    sea.Rays(33, 0.5f).Specks(80, 4, 0xD8FFF8);
}
