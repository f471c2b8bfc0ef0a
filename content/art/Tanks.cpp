// The signs of the tank map, and small things that float in a tank.
#include <cmath>

#include "art/Animals.h"
#include "art/Buttons.h"
#include "art/PictureJobs.h"
#include "art/Reef.h"
#include "art/TanksMap.h"

namespace {

// ---- The tank map

// 256 x 256 units; three stars hang over the lower edge.
void PaintTank(Picture& p) {
    const Shape glass = Box(24, 46, 208, 158, 24);
    // The scene may run past the glass on this layer; Keep(glass) cuts it to the rounded box
    // below.
    Picture water = p.Layer();
    water.Fill(glass, Vertical({{60, 0xA8F8F8}, {110, 0x38B8EC}, {204, 0x0A4CA8}}));
    const float scale = p.Scale();
    water.Put(BranchCoral({92, scale, 4}, kPinkCoral), 66, 146, 92);
    water.Put(FanCoral({84, scale, 5}, kPurpleCoral), 194, 150, 84);
    water.Put(SeaGrass({62, scale, 7}, kGreenWeed), 106, 164, 62);
    water.Fill(Path("M10 184Q70 174 130 182T250 180V220H10Z"), Vertical({{176, 0xFFF0C0}, {204, 0xE0A850}}));
    PutAnimal(water, Clownfish, 144, 122, -92, -6);
    PutAnimal(water, BlueTang, 84, 92, 52);
    water.Fill(water.Of(Path("M40 62H72L44 150Q34 150 34 140V72Q34 62 40 62Z")).Soft(1.5f),
               Color(0xFFFFFF, 0.3f));
    p.Put(water.Keep(glass));
    Picture rims = p.Layer();
    // The glass less itself shrunk by 5 leaves a band 5 units wide just inside its edge.
    rims.Inflate(p.Of(glass) - p.Of(glass).Grown(-5), {0x5A9AC8, 0xC8F0FF, 0xFFFFFF, 1});
    rims.Inflate(Box(16, 34, 224, 26, 11), kGoldRim).Inflate(Box(16, 192, 224, 26, 11), kGoldRim);
    p.Put(rims.Outline(0x0A1A40, 2));
    p.Outline(0x0A1A40, 2.4f).Shadow(6, 6);
}

// 98 x 182 units
void PaintLock(Picture& p) {
    Picture shackle = p.Layer();
    // The legs reach down to y = 100, while the body begins at 80 and is painted later, so it
    // hides their ends.
    shackle.Inflate(Curve("M24 100V50A25 25 0 0 1 74 50V100", 14), {0x4A5A80, 0xC4D2EA, 0xFFFFFF, 1});
    p.Put(shackle.Outline(0x0E1A3A, 2));
    Picture body = p.Layer();
    body.Inflate(Box(7, 80, 84, 78, 17), {0xB05A00, 0xFFC024, 0xFFF8B0, 0.9f, 20});
    body.Fill(Circle(49, 112, 10) + Polygon({{44, 112}, {54, 112}, {58, 138}, {40, 138}}, 3), 0x4A2200);
    p.Put(body.Outline(0x4A2200, 2.2f));
    p.Shadow(3, 3);
}

// Added to bright sand: a thin line keeps its colour there, a broad glow would only be white.
void PaintChosenRing(Picture& p) {
    const float c = 205;
    p.Light(Radial(c, 210, c,
                   {{0.74f, Color(0x000000, 0)},
                    {0.81f, Color(0x1888D0, 0.3f)},
                    {0.828f, Color(0xB8F4FF, 1)},
                    {0.846f, Color(0x1888D0, 0.3f)},
                    {0.94f, Color(0x000000, 0)}}));
    for (int i = 0; i < 16; ++i) {
        // 0.828 is the brightest stop of the ring above, so the star sits on that line, at about y
        // = 210 - 170 = 40. Turned carries it round the middle: 16 steps of 22.5 degrees close the
        // circle. Change both numbers together.
        const Point at{c, 210 - c * 0.828f};
        p.Light(
            p.Of(Star(at.x, at.y, i % 2 ? 10 : 20, i % 2 ? 2 : 3.2f, 4, 1).Turned(22.5f * i, c, 210)).Soft(1),
            Color(0xFFFFFF, 0.7f));
    }
    p.FadeEdges(14);
}

void PaintWayDot(Picture& p) {
    p.Fill(Circle(8, 8, 7.4f), 0x8A4A10);
    p.Fill(Circle(8, 8, 5.6f), Radial(7, 6, 7, {{0, 0xFFFFFF}, {0.6f, 0xFFF2B0}, {1, 0xFFC84A}}));
}

// ---- In the tank

void PaintFishShadow(Picture& p) {
    p.Fill(Paint([](float x, float y) {
        // Both run from -1 to 1 over 256 x 64 units, which makes the round falloff an ellipse. It
        // is clear from 0.96 on, before the edge of the picture.
        const float along = x / 128 - 1, across = y / 32 - 1;
        return Color(0x02142A, 0.62f * Smooth(0.96f, 0.1f, std::hypot(along, across)));
    }));
}

// A flake of dried food: thin as a leaf, bent like one, with a torn edge
struct Flake {
    Color shade, base, light;
    float length, width, degrees;  // half of each
};
const Flake kFlakes[] = {{0xC84A10, 0xFF8A2A, 0xFFD08A, 26, 15, -28},
                         {0xB82838, 0xF45A50, 0xFFB8A0, 23, 15, 35},
                         {0x5E8A1E, 0xA4CC3E, 0xECF8A8, 25, 14, 62},
                         {0xCC8410, 0xFFC23A, 0xFFF0A8, 21, 17, 5}};

void PaintFlake(Picture& p, const Flake& flake) {
    // The seed comes from the measures, so a new length or width may change the tear too. The
    // second and fourth flake share 38 and differ by angle and proportions.
    const float turn = flake.degrees * 0.01745f, seed = flake.length + flake.width;
    p.Fill(Paint([&](float x, float y) {
        // Turns the point into the axes of the flake; the sine below shifts it across by up to 3.5
        // units, which bends the flake.
        const float along = (x - 32) * std::cos(turn) + (y - 32) * std::sin(turn);
        const float bent = (y - 32) * std::cos(turn) - (x - 32) * std::sin(turn) + 3.5f * std::sin(along / 7);
        // 1 is the plain ellipse. `torn` moves that limit from point to point, and the alpha fades
        // within 0.04 on either side of it.
        const float far = std::hypot(along / flake.length, bent / flake.width);
        const float torn = 0.68f + 0.62f * Noise(x, y, 10, 3, int(seed));
        const float wave =
            std::sin(along / 5 + 5 * Noise(x, y, 24, 1, int(seed) + 5));  // the light runs over its waves
        // At wave = 0 both branches give the base colour, so light and shade meet without a step.
        const Color color = wave > 0 ? Mix(flake.base, flake.light, 0.65f * Smooth(0, 1, wave))
                                     : Mix(flake.base, flake.shade, 0.5f * Smooth(0, -1, wave));
        return color.Alpha(Smooth(torn + 0.04f, torn - 0.04f, far));
    }));
}

}  // namespace

void AddTanks(ContentBuilder& builder) {
    // Painters work in the shown size, not in pixels: the lock has 98 x 182 units on 128 x 256
    // pixels.
    const auto add = [&](const char* name, int width, int height, float shownWidth, float shownHeight,
                         void (*paint)(Picture&), float finer = 0) {
        AddPicture(builder, {std::string("interface/") + name, width, height, shownWidth, shownHeight, paint,
                             false, finer});
    };
    add("aquariums_back_4.jpg", 2048, 1024, 2048, 1024, PaintTankMap, 1);
    add("aquarium_2.png", 256, 256, 256, 256, PaintTank);
    add("lock2.png", 128, 256, 98, 182, PaintLock);
    add("aquarium_select_2.png", 512, 512, 410, 420, PaintChosenRing, 1);
    add("aquariums_spline_dot.png", 16, 16, 16, 16, PaintWayDot);
    add("fish_shadow.png", 256, 64, 256, 64, PaintFishShadow);
    // The place in kFlakes is the number in the file name, so reordering the table swaps the
    // pictures. `add` takes a plain function pointer, which a capturing lambda cannot become; i is
    // captured by value, so each painter keeps its own.
    for (size_t i = 0; i < std::size(kFlakes); ++i)
        AddPicture(builder, {"interface/food" + std::to_string(i) + ".png", 64, 64, 64, 64,
                             [i](Picture& p) { PaintFlake(p, kFlakes[i]); }});
}
