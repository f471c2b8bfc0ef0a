// The pictures of the tanks, and the maps that say where moving light plays on them.
#include "art/Backgrounds.h"

#include "art/PictureJobs.h"

namespace {

struct Tank {
    WaterColors colors;
    void (*paint)(Sea&);
};

const Tank kTanks[] = {
    {{0xB8FFF4, 0x1FB0E4, 0x0C52A8}, CoralGarden},   {{0xF2FFB0, 0x3CA88A, 0x0C4A56}, KelpForest},
    {{0xFFE2A0, 0xE08AA0, 0x3A4A94}, EveningLagoon}, {{0xA8F0E8, 0x2088AC, 0x08325E}, ShipWreck},
    {{0xF4FFFF, 0x8CD4F4, 0x2A6CB8}, IceSea},        {{0xA8E8FF, 0x4A4AB4, 0x1E1250}, CrystalCave},
    {{0xECFFB4, 0x1EB096, 0x08485E}, SunkenTemple},  {{0x2A6AB4, 0x10307A, 0x080C32}, DeepLights},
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
    for (size_t i = 0; i < std::size(kTanks); ++i)
        AddPicture(builder, {"backs/reef_" + std::to_string(i + 1) + ".jpg", 2048, 1024, 1920, 1080,
                             [i](Picture& p) {
                                 Sea sea(p, kTanks[i].colors);
                                 kTanks[i].paint(sea);
                             },
                             false, 1});
    for (size_t first = 0; first < std::size(kTanks); first += 3)
        AddPicture(builder, {"backs/reef_light_" + std::to_string(first / 3 + 1) + ".png", 1024, 512, 1920,
                             1080, [first](Picture& p) { PaintLight(p, first); }, true, 1});
}
