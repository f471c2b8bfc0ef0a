// Tanks that the sun reaches.
#include "art/Backgrounds.h"
#include "art/SeaThings.h"

namespace {
const Clay kGoldWeed{0x4A6A10, 0x9ABC2E, 0xF0F49A, 0.35f};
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
    sea.Garden(kReefPlants, 300, 1640, 792, 0.68f, 14, 2);
    sea.Rays(4);
    sea.Floor(792, 0xFFE6AE);
    sea.Stand(Rock(sea.Grown(620, 5), kReefRock), 110, 838, 0.34f);
    sea.Garden(kReefPlants, 0, 430, 770, 0.3f, 8, 3);
    sea.Stand(Rock(sea.Grown(560, 8), kReefRock), 1830, 838, 0.34f);
    sea.Garden(kReefPlants, 1520, 1920, 770, 0.3f, 8, 5);
    sea.Garden(kSmallPlants, 10, 440, 846, 0.16f, 6, 7);
    sea.Garden(kSmallPlants, 1500, 1910, 846, 0.16f, 6, 8);
    sea.Rays(9, 0.4f).Specks(60, 1, 0xFFFFFF);
}

void KelpForest(Sea& sea) {
    sea.Water(0.58f).Hills(300, 0.86f, 4, 0.3f);
    const Picture kelp[] = {GiantKelp(sea.Grown(1080, 1), kGoldWeed),
                            GiantKelp(sea.Grown(1000, 2), kGreenWeed),
                            GiantKelp(sea.Grown(1120, 3), kGoldWeed)};
    const float far[] = {120, 420, 700, 960, 1250, 1480, 1790}, middle[] = {250, 560, 1400, 1640};
    for (int i = 0; i < 7; ++i) sea.Stand(kelp[i % 3], far[i], 820, 0.84f, i % 2);
    sea.Rays(12, 0.8f);
    for (int i = 0; i < 4; ++i) sea.Stand(kelp[i % 3], middle[i], 826, 0.6f, i % 2);
    sea.Garden(kGrasses, 200, 1720, 818, 0.55f, 16, 3);
    sea.Floor(814, 0xE4DCA0, 2);
    sea.Stand(Rock(sea.Grown(480, 12), kReefRock), 150, 860, 0.36f);
    sea.Stand(Rock(sea.Grown(420, 15), kReefRock), 1780, 860, 0.36f);
    sea.Stand(kelp[2], 60, 852, 0.24f).Stand(kelp[1], 1860, 852, 0.24f).Stand(kelp[0], 250, 866, 0.14f, true);
    sea.Stand(kelp[0], 1700, 866, 0.16f);
    sea.Garden(kGrasses, 20, 420, 874, 0.14f, 7, 5).Garden(kGrasses, 1500, 1900, 874, 0.14f, 7, 6);
    sea.Rays(21, 0.45f).Specks(90, 2, 0xFFFFD8);
}

void EveningLagoon(Sea& sea) {
    sea.Water(0.6f).Hills(260, 0.8f, 21, 0.5f);
    sea.Glow(1150, 40, 620, Color(0xFFE0A0, 0.6f));
    sea.Stand(MangroveRoots(sea.Grown(830, 4), kRoot), 430, 808, 0.72f);
    sea.Stand(MangroveRoots(sea.Grown(830, 5), kRoot), 1540, 808, 0.72f);
    sea.Garden(kGrasses, 300, 1640, 808, 0.62f, 16, 4);
    sea.Rays(41, 0.9f);
    sea.Floor(804, 0xFFD8A8, 4);
    sea.Stand(MangroveRoots(sea.Grown(900, 1), kRoot), 90, 850, 0.22f);
    sea.Stand(MangroveRoots(sea.Grown(860, 2), kRoot), 1850, 850, 0.22f);
    sea.Stand(Rock(sea.Grown(300, 21), kWarmRock), 330, 860, 0.2f)
        .Stand(Rock(sea.Grown(280, 24), kWarmRock), 1570, 860, 0.2f);
    sea.Garden(kGrasses, 10, 440, 872, 0.14f, 7, 5).Garden(kSmallPlants, 1500, 1900, 872, 0.14f, 6, 6);
    sea.Rays(44, 0.5f).Specks(60, 3, 0xFFF0C8);
}

void ShipWreck(Sea& sea) {
    sea.Water(0.36f).Hills(420, 0.86f, 5, 0.3f).Hills(260, 0.74f, 17, 0.6f);
    sea.Rays(31, 0.8f);
    sea.Stand(Wreck(sea.Grown(960, 1), kOldWood), 1060, 800, 0.46f);
    sea.Floor(776, 0xE0D8B0, 3);
    sea.Stand(Rock(sea.Grown(520, 3), kReefRock), 130, 840, 0.36f)
        .Stand(Rock(sea.Grown(460, 9), kReefRock), 1830, 840, 0.36f);
    sea.Garden(kReefPlants, 10, 330, 780, 0.32f, 6, 13).Garden(kReefPlants, 1640, 1910, 780, 0.32f, 5, 14);
    sea.Garden(kGrasses, 20, 420, 850, 0.18f, 6, 15).Garden(kGrasses, 1520, 1900, 850, 0.18f, 6, 16);
    sea.Rays(33, 0.5f).Specks(80, 4, 0xD8FFF8);
}
