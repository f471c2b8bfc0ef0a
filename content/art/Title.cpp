// The title picture: the first thing that a player sees, and the background while the game loads. Any screen
// shape stretches it, so faces and lettering keep away from the edges.
#include <cmath>
#include <numbers>
#include <vector>

#include "art/Animals.h"
#include "art/PictureJobs.h"
#include "art/Sea.h"
#include "art/Tokens.h"

namespace {

// The space between two letters looks even only when slanted ones move closer together.
float Kerning(char left, char right) {
    const std::string pair{left, right};
    return pair == "LV" ? -0.17f : pair == "AL" || pair == "RA" || pair == "NA" ? -0.02f : 0.03f;
}

// A word on an arch. `bend` is how much lower the ends are than the middle.
Shape ArchedLetters(const std::string& text, float x, float y, float size, float bend) {
    std::vector<float> middles;
    float width = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const float letter = LettersWidth(text.substr(i, 1), size);
        middles.push_back(width + letter / 2);
        width += letter + (i + 1 < text.size() ? Kerning(text[i], text[i + 1]) * size : 0);
    }
    Shape letters;
    for (size_t i = 0; i < text.size(); ++i) {
        const float aside = middles[i] / width * 2 - 1, middle = x + aside * width / 2;
        const float slope = std::atan(bend * 4 * aside / width) * 180 / std::numbers::pi_v<float>;
        letters = letters + Letters(text.substr(i, 1), middle, y, size)
                                .Turned(slope, middle, y - size / 2)
                                .Moved(0, bend * aside * aside);
    }
    return letters;
}

void PaintName(Picture& p, float x, float y, float size) {
    Picture letters(size * 9, size * 2.2f, p.Scale() * 1.5f);  // finer, for clean outlines
    const float low = size * 1.5f;                             // the base line at the top of the arch
    const Shape name = ArchedLetters("CORALVINA", letters.Width() / 2, low, size, size * 0.32f);
    letters.Inflate(name, {0xE8401A, 0xFFA81E, 0xFFF27A, 0.9f, size * 0.16f});
    // Coral red below, sunlight above
    const float top = low - size;
    letters.Over(name, Vertical({{top, Color(0xFFFFC0, 0.55f)},
                                 {top + size * 0.5f, Color(0xFFE060, 0)},
                                 {top + size * 0.75f, Color(0xFF5A3A, 0)},
                                 {top + size * 1.3f, Color(0xFF2A5A, 0.6f)}}));
    // Thick letters: their lower side shows
    for (int layer = 1; layer <= 3; ++layer)
        letters.Under(letters.Layer().Fill(letters.Alpha().Moved(0, size * 0.016f), 0xB81E2E));
    letters.Outline(0xFFFFFF, size * 0.03f).Outline(0x0A2A86, size * 0.06f);
    letters.Shadow(size * 0.06f, size * 0.03f, Color(0x041A5A, 0.9f));
    letters.Glow(Color(0xC0FFFF, 0.5f), size * 0.3f, 1.1f);
    for (const Point& spark :
         {Point{0.064f, 0.35f}, Point{0.425f, 0.24f}, Point{0.676f, 0.25f}, Point{0.918f, 0.34f}})
        letters.Fill(letters
                         .Of(Star(letters.Width() * spark.x, letters.Height() * spark.y, size * 0.14f,
                                  size * 0.02f, 4, 1))
                         .Soft(0.6f),
                     0xFFFFFF);
    p.Put(letters, x, y + letters.Height() / 2 - low, letters.Width());
}

void PaintTitle(Picture& p) {
    Sea sea(p, {0xC0FFF4, 0x1C9CE0, 0x083C92});
    sea.Water(0.5f).Hills(620, 0.78f, 3, 0.5f).Hills(430, 0.6f, 8, 0.7f).Rays(4, 1.1f);
    sea.Stand(FanCoral(sea.Grown(420, 3), kPurpleCoral), 480, 960, 0.45f);
    sea.Stand(BranchCoral(sea.Grown(380, 4), kPinkCoral), 1440, 960, 0.45f);
    sea.Stand(Kelp(sea.Grown(760, 2), kTealWeed), 1730, 960, 0.35f)
        .Stand(Kelp(sea.Grown(680, 6), kTealWeed), 170, 960, 0.35f);
    sea.Floor(900, 0xFFE0A0);
    sea.Stand(Rock(sea.Grown(700, 5), kReefRock), 110, 1010, 0.2f)
        .Stand(Rock(sea.Grown(700, 8), kReefRock), 1820, 1010, 0.2f);
    sea.Stand(FanCoral(sea.Grown(520, 9), kRedCoral), 90, 880, 0.12f);
    sea.Stand(BranchCoral(sea.Grown(420, 12), kOrangeCoral), 1830, 870, 0.1f);
    sea.Stand(TubeSponge(sea.Grown(330, 5), kYellowCoral), 1620, 960, 0.1f);
    sea.Stand(BranchCoral(sea.Grown(360, 11), kYellowCoral), 330, 960, 0.1f);
    sea.Stand(BrainCoral(sea.Grown(270, 3), kPinkCoral), 500, 1020, 0.08f);
    sea.Stand(Anemone(sea.Grown(270, 3), kPurpleCoral), 1440, 1030, 0.06f);
    sea.Stand(SeaGrass(sea.Grown(300, 3), kGreenWeed), 200, 1060, 0.05f)
        .Stand(SeaGrass(sea.Grown(300, 6), kGreenWeed), 1760, 1060, 0.05f);
    sea.Bubbles(300, 700, 9, 1).Bubbles(1560, 640, 10, 2).Bubbles(1050, 900, 7, 3);
    sea.Rays(9, 0.4f);

    PaintName(p, 960, 570, 186);
    PutAnimal(p, Dolphin, 560, 232, 430, -14);
    PutAnimal(p, Turtle, 1390, 235, 290, 8);
    PutAnimal(p, BlueTang, 610, 770, 200, 6);
    PutAnimal(p, Octopus, 960, 835, 330);
    PutAnimal(p, Clownfish, 1330, 770, -270, -8);
    Picture star(64, 64, p.Scale() * 2.2f);
    PaintStarfish(star);
    p.Put(star.Shadow(2, 2), 1210, 975, 130, 14);
}

// Of the game's window: still a fish when it is 16 pixels wide.
void PaintIcon(Picture& p) {
    Picture view = p.Layer();
    view.Fill(Color(0x000000));
    Sea(view, {0xC0FFF4, 0x1C9CE0, 0x083C92}).Water().Rays(5, 0.9f);
    PutAnimal(view, Clownfish, 130, 132, 232, -6);
    p.Put(view.Keep(Box(6, 6, 244, 244, 58)));
}

}  // namespace

void AddTitle(ContentBuilder& builder) {
    AddPicture(builder, {"interface/icon.png", 256, 256, 256, 256, PaintIcon});
    AddPicture(builder, {"interface/loader_back.jpg", 2048, 1024, 1920, 1080, PaintTitle, false, 1});
}
