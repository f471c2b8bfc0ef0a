// The four tanks, and the maps that say where moving light plays on them.
#include "art/PictureJobs.h"
#include "art/Sea.h"

namespace {

constexpr float kFloor = 850;  // decorations stand from 864 down

// Tank 1: a garden of corals in clear water
void CoralGarden(Sea& sea) {
    sea.Water(0.45f);
    sea.Hills(560, 0.8f, 3, 0.5f).Hills(380, 0.62f, 8, 0.8f).Rays(4, 0.85f, 0.45f);
    sea.Stand(FanCoral(sea.Grown(230, 3), kPurpleCoral), 640, 856, 0.72f);
    sea.Stand(BranchCoral(sea.Grown(210, 4), kPinkCoral), 1260, 856, 0.74f);
    sea.Stand(Rock(sea.Grown(380, 7), kReefRock), 1130, 858, 0.72f);
    sea.Stand(FanCoral(sea.Grown(330, 3), kPurpleCoral), 470, 862, 0.5f);
    sea.Stand(BranchCoral(sea.Grown(290, 4), kPinkCoral), 1420, 862, 0.5f);
    sea.Stand(Kelp(sea.Grown(560, 2), kTealWeed), 1690, 868, 0.42f);
    sea.Stand(Kelp(sea.Grown(430, 5), kTealWeed), 1600, 866, 0.5f, true);
    sea.Floor(kFloor, 0xFFE0A0);
    sea.Stand(Rock(sea.Grown(560, 5), kReefRock), 130, 896, 0.25f);
    sea.Stand(FanCoral(sea.Grown(400, 9), kRedCoral), 80, 790, 0.2f);
    sea.Stand(BranchCoral(sea.Grown(290, 11), kOrangeCoral), 262, 812, 0.18f);
    sea.Stand(BrainCoral(sea.Grown(190, 3), kYellowCoral), 396, 886, 0.2f);
    sea.Stand(TubeSponge(sea.Grown(230, 3), kPurpleCoral), 30, 896, 0.15f);
    sea.Stand(SeaGrass(sea.Grown(170, 3), kGreenWeed), 290, 900, 0.18f);
    sea.Stand(Rock(sea.Grown(500, 8), kReefRock), 1800, 896, 0.25f);
    sea.Stand(BranchCoral(sea.Grown(360, 12), kRedCoral), 1850, 812, 0.18f);
    sea.Stand(TubeSponge(sea.Grown(250, 5), kYellowCoral), 1690, 842, 0.2f);
    sea.Stand(Anemone(sea.Grown(180, 3), kPinkCoral), 1560, 890, 0.2f);
    sea.Stand(SeaGrass(sea.Grown(200, 6), kTealWeed), 1890, 906, 0.15f);
    sea.Rays(9, 0.35f, 0.45f);
}

// Tank 2: between the walls of a canyon, where light falls from far above
void BlueCanyon(Sea& sea) {
    sea.Water(0.5f);
    sea.Cliffs(520, 0.8f, 3).Hills(330, 0.72f, 6, 0.7f).Rays(12, 1.1f, 0.5f).Cliffs(380, 0.52f, 7);
    sea.Stand(FanCoral(sea.Grown(260, 5), kPurpleCoral), 560, 876, 0.6f);
    sea.Stand(FanCoral(sea.Grown(330, 6), kPinkCoral), 1430, 880, 0.5f);
    sea.Cliffs(230, 0.22f, 14);
    sea.Floor(kFloor, 0xC8D2E8, 2);
    sea.Stand(Rock(sea.Grown(560, 3), kReefRock), 210, 900, 0.3f);
    sea.Stand(TubeSponge(sea.Grown(270, 8), kTealWeed), 330, 830, 0.25f);
    sea.Stand(FanCoral(sea.Grown(380, 12), kPurpleCoral), 130, 800, 0.22f);
    sea.Stand(BranchCoral(sea.Grown(200, 15), kPinkCoral), 455, 892, 0.25f);
    sea.Stand(Rock(sea.Grown(620, 9), kReefRock), 1760, 900, 0.3f);
    sea.Stand(FanCoral(sea.Grown(360, 14), kRedCoral), 1640, 828, 0.25f);
    sea.Stand(TubeSponge(sea.Grown(280, 9), kPurpleCoral), 1815, 806, 0.2f);
    sea.Stand(Anemone(sea.Grown(180, 7), kTealWeed), 1500, 892, 0.24f);
    sea.Rays(21, 0.35f, 0.5f);
}

// Tank 3: what the sea has left of a temple
void SunkenRuins(Sea& sea) {
    sea.Water(0.6f);
    sea.Hills(480, 0.8f, 5, 0.4f).Hills(320, 0.68f, 17, 0.6f).Rays(30, 0.9f, 0.6f);
    // A row of columns far away that still carry their beam
    for (int i = 0; i < 5; ++i)
        sea.Stand(Column(sea.Grown(360, i + 1), kMarble, false), 780 + 118.f * i, 872, 0.66f);
    Picture gable(640, 190, sea.Grown(1, 1).scale);
    gable.Inflate(Polygon({{34, 150}, {318, 22}, {452, 80}, {440, 104}, {474, 112}, {462, 150}}, 5), kMarble);
    gable.Over(Polygon({{110, 138}, {318, 50}, {410, 92}, {404, 138}}, 4), kMarble.shade.Alpha(0.4f));
    gable.Inflate(Polygon({{4, 186}, {636, 186}, {624, 148}, {10, 146}}, 4), kMarble);
    sea.Stand(gable, 1016, 542, 0.62f);
    sea.Stand(Column(sea.Grown(520, 7), kMarble, true), 1370, 880, 0.45f);
    sea.Stand(Column(sea.Grown(560, 8), kMarble, false), 480, 880, 0.45f);
    sea.Floor(kFloor, 0xF2E4B4, 3);
    sea.Stand(Column(sea.Grown(760, 9), kMarble, false), 215, 904, 0.22f);
    sea.Stand(Column(sea.Grown(520, 10), kMarble, true), 1730, 904, 0.22f);
    sea.Stand(Rock(sea.Grown(420, 12), kMarble), 60, 902, 0.25f);
    sea.Stand(Rock(sea.Grown(380, 15), kMarble), 1880, 904, 0.25f);
    sea.Stand(Kelp(sea.Grown(560, 11), kGreenWeed), 330, 900, 0.22f);
    sea.Stand(Kelp(sea.Grown(460, 12), kGreenWeed), 60, 860, 0.25f, true);
    sea.Stand(SeaGrass(sea.Grown(210, 13), kGreenWeed), 130, 908, 0.18f);
    sea.Stand(BranchCoral(sea.Grown(230, 19), kOrangeCoral), 1590, 894, 0.22f);
    sea.Stand(SeaGrass(sea.Grown(200, 14), kTealWeed), 1790, 908, 0.18f);
    sea.Stand(Anemone(sea.Grown(150, 15), kPinkCoral), 410, 896, 0.22f);
    sea.Rays(33, 0.4f, 0.6f);
}

// Tank 4: a shallow bay in the evening sun
void WarmLagoon(Sea& sea) {
    sea.Water(0.3f);
    sea.Hills(430, 0.78f, 21, 0.55f).Hills(270, 0.6f, 25, 0.7f).Rays(41, 1.1f, 0.3f);
    for (int i = 0; i < 7; ++i)
        sea.Stand(SeaGrass(sea.Grown(170 + 30.f * (i % 3), 20 + i), kTealWeed), 560 + 130.f * i, 878, 0.62f);
    sea.Stand(BranchCoral(sea.Grown(300, 22), kYellowCoral), 1440, 880, 0.48f);
    sea.Floor(kFloor, 0xFFE6B8, 4);
    sea.Stand(Rock(sea.Grown(480, 21), kReefRock), 90, 900, 0.28f);
    sea.Stand(BranchCoral(sea.Grown(340, 23), kPinkCoral), 70, 810, 0.2f);
    sea.Stand(BrainCoral(sea.Grown(230, 5), kOrangeCoral), 292, 894, 0.22f);
    sea.Stand(SeaGrass(sea.Grown(240, 31), kGreenWeed), 190, 906, 0.18f);
    sea.Stand(SeaGrass(sea.Grown(180, 32), kGreenWeed), 420, 896, 0.25f);
    sea.Stand(Rock(sea.Grown(540, 24), kReefRock), 1790, 900, 0.28f);
    sea.Stand(BranchCoral(sea.Grown(340, 26), kOrangeCoral), 1700, 822, 0.22f);
    sea.Stand(FanCoral(sea.Grown(360, 25), kYellowCoral), 1870, 800, 0.2f);
    sea.Stand(BrainCoral(sea.Grown(170, 9), kPinkCoral), 1560, 892, 0.22f);
    sea.Stand(SeaGrass(sea.Grown(230, 33), kGreenWeed), 1850, 908, 0.16f);
    sea.Rays(44, 0.5f, 0.3f);
}

struct Tank {
    const char* file;
    WaterColors colors;
    void (*paint)(Sea&);
};

const Tank kTanks[] = {
    {"backs/reef_1.jpg", {0xB4FBF2, 0x1FA6DC, 0x0B4C9E}, CoralGarden},
    {"backs/reef_2.jpg", {0x9ADCFF, 0x1C62C8, 0x0A1E66}, BlueCanyon},
    {"backs/reef_3.jpg", {0xD0FFD8, 0x22A8A6, 0x074A66}, SunkenRuins},
    {"backs/reef_4.jpg", {0xFFF0C4, 0x42C4D4, 0x1868B0}, WarmLagoon},
};

// Up to three tanks share a file: one in red, one in green, one in blue.
void PaintLight(Picture& p, size_t first) {
    const Color channels[] = {0xFF0000, 0x00FF00, 0x0000FF};
    for (size_t i = 0; i < 3 && first + i < std::size(kTanks); ++i) {
        Picture view = p.Layer();
        Sea sea(view, kTanks[first + i].colors);
        kTanks[first + i].paint(sea);
        p.Light(sea.Lit().Bright(), channels[i]);
    }
}

}  // namespace

void AddBackgrounds(ContentBuilder& builder) {
    for (const Tank& tank : kTanks)
        AddPicture(builder, {tank.file, 2048, 1024, 1920, 1080,
                             [&tank](Picture& p) {
                                 Sea sea(p, tank.colors);
                                 tank.paint(sea);
                             },
                             false, 1});
    for (const size_t first : {0, 3})
        AddPicture(builder, {"backs/reef_light_" + std::to_string(first / 3 + 1) + ".png", 1024, 512, 1920,
                             1080, [first](Picture& p) { PaintLight(p, first); }, true, 1});
}
