// The portraits that players choose from, each in a bubble of light on coloured water. The first one also
// stands for players who have none.
#include <cstdio>
#include <iterator>

#include "art/Animals.h"
#include "art/PictureJobs.h"

namespace {

Animal* const kOurAnimals[] = {Dolphin, Clownfish, Turtle, Octopus, BlueTang, PurpleTang, YellowTang};

const char* const kOthers[] = {
    // Sea animals
    "🐳", "🐋", "🦭", "🐟", "🐠", "🐡", "🦈", "🐙", "🐚", "🪸", "🪼", "🦀", "🦞", "🦐", "🦑", "🦪",
    "🐢", "🐊",
    // Animals that like water, and some from tales
    "🐸", "🐧", "🦦", "🦫", "🦆", "🦢", "🦩", "🐲", "🦕", "🐻‍❄️", "🧜‍♀️", "🧜",
    // Ships and treasures
    "🤿", "⛵", "🚤", "🚢", "🛟", "⚓", "🐬", "💎", "👑", "🔱", "🧭", "🏝️", "🌊", "🗝️", "🏺",
    // Visitors from the shore
    "🐱", "🐶", "🦊", "🐼", "🐨", "🐯", "🦁", "🐰", "🐹", "🐻", "🦝", "🦉", "🦄", "🦜", "🐥", "🦋"};

constexpr int kCount = std::size(kOurAnimals) + std::size(kOthers);
static_assert(kCount == 68);

struct Ground {
    int light, deep;
};
const Ground kGrounds[] = {{0xA8F4FF, 0x1478C8}, {0xFFE4A0, 0xE86A2A}, {0xE4D0FF, 0x6A3AC8},
                           {0xC8FFD0, 0x148A6A}, {0xFFD0DC, 0xD0386A}, {0xFFF6B0, 0xD89A14},
                           {0xC0E4FF, 0x2A3AB0}};

void PaintPortrait(Picture& p, int number) {
    const Ground& ground = kGrounds[number * 3 % std::size(kGrounds)];
    p.Fill(Radial(128, 116, 190,
                  {{0, ground.light}, {0.5f, Mix(ground.light, ground.deep, 0.45f)}, {1, ground.deep}}));
    p.Light(Radial(128, 128, 118,
                   {{0.8f, Color(0xFFFFFF, 0)}, {0.96f, Color(0xFFFFFF, 0.34f)}, {1, Color(0xFFFFFF, 0)}}));
    p.Light(p.Of(Curve("M38 98Q54 44 104 26", 9)).Soft(3), Color(0xFFFFFF, 0.4f));
    for (const Point& bubble : {Point{216, 34}, Point{236, 66}, Point{28, 226}})
        p.Light(Radial(
            bubble.x, bubble.y, 8 + bubble.x / 26,
            {{0, Color(0xFFFFFF, 0.08f)}, {0.8f, Color(0xFFFFFF, 0.35f)}, {0.9f, Color(0xFFFFFF, 0)}}));

    if (number < int(std::size(kOurAnimals))) {
        PutAnimal(p, *kOurAnimals[number], 128, 130, 204);
        return;
    }
    const Color dark = Mix(ground.deep, Color(0x0A1030), 0.55f);
    Picture subject = p.Layer();
    subject.Put(Emoji(kOthers[number - std::size(kOurAnimals)]), 128, 130, 178);
    p.Put(subject.Outline(dark, 3).Shadow(6, 6, dark.Alpha(0.6f)));
}

}  // namespace

void AddAvatars(ContentBuilder& builder) {
    for (int number = 0; number < kCount; ++number) {
        char file[40];
        std::snprintf(file, sizeof file, "avatars/icon_gamer_%03d.jpg", number + 1);
        AddPicture(builder, {file, 256, 256, 256, 256, [number](Picture& p) { PaintPortrait(p, number); },
                             false, 1.5f});
    }
}
