// Green things that sway. They stand on their lower edge, where the swaying has its foot.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

const Clay kRedWeed{0x6A0A2A, 0xD8345A, 0xFFB0A0, 0.4f}, kPlumWeed{0x3A1070, 0xA050D8, 0xF4C0FF, 0.4f};

// Feet follow a spiral: 2.4 radians per blade with a distance that grows as the square root of i
// spreads them evenly. The last blade, i = 25, is 18 away, which makes it 0.784 times as high as
// its draw.
void SeaGrass(Picture& p) {
    Sculpture s;
    Dice dice(5);
    s.Body(Leafy(kGreenWeed, 105));
    for (int i = 0; i < 26; ++i) {
        const float around = i * 2.4f, away = 3.6f * std::sqrt(float(i));
        const Vec foot{std::cos(around) * away * 1.5f, -3, std::sin(around) * away};
        const float high = dice.Between(55, 105) * (1 - away * 0.012f);
        const Vec lean{foot.x * 0.9f + dice.Between(-14, 14), high, foot.z * 0.6f};
        // Gives a point at a share x of the lean and a share y of the height. The blade has 15% of
        // its lean at 40% of its height but 135% at the tip, so it bends over near the top.
        const auto at = [&](float x, float y) { return foot + Vec{lean.x * x, high * y, lean.z * x}; };
        s.Add(Blade({Bent({foot, at(0.15f, 0.4f), at(0.6f, 0.78f), at(1.35f, 1)}, 4),
                     Turned({1, 0, 0}, 0, dice.Between(-50, 50), 0), dice.Between(6.5f, 9), 1.1f, 0.3f,
                     0.98f}));
    }
    s.Paint(p);
}

void Kelp(Picture& p) {
    Sculpture s;
    Dice dice(9);
    for (const auto& [x, high] : {std::pair(-30.f, 150.f), {6.f, 205.f}, {40.f, 115.f}}) {
        constexpr int kLeaves = 9;
        std::vector<Vec> stem;
        // The float factor comes first, so the division by kLeaves is not an integer one: high =
        // 150 and i = 3 give 50 - 3 = 47. Adding x inside the sine puts each stem at another point
        // of its wave.
        for (int i = 0; i <= kLeaves; ++i)
            stem.push_back({x * 0.7f + x * 0.4f * i / kLeaves + 6 * std::sin(i * 0.8f + x),
                            high * i / kLeaves - 3, x * 0.3f});
        s.Body(Toned(kTealWeed, -0.3f)).Add(Tube(Bent(stem, 2), 2.6f, 1.3f));
        // Leafy takes the height of this plant, so each plant needs its own part.
        s.Body(Leafy(kTealWeed, high));
        for (int i = 1; i <= kLeaves; ++i) {
            const Vec foot = stem[i];
            const float side = i % 2 ? 1.f : -1.f, length = 48 * (1.1f - 0.45f * i / kLeaves);
            // The top leaf points almost straight up and draws nothing from the dice. The others
            // go left and right in turn, and length falls from 50.4 at i = 1 to 31.2 at the tip.
            const Vec reach =
                i == kLeaves ? Vec{5, 34, 4} : Vec{side * length * 0.8f, length * 0.62f, dice.Between(0, 12)};
            s.Add(Blade({Bent({foot, foot + reach * 0.5f + Vec{side * 4, -4, 2}, foot + reach}, 6),
                         {-reach.y, reach.x, dice.Between(-8, 8)},
                         17,
                         1.6f,
                         0.06f,
                         0.99f}));
            s.Add(Ball(foot + Vec{side * 3.6f, 1.5f, 1.5f}, 3.4f), 1.5f);
        }
    }
    s.Paint(p);
}

void RibbonWeed(Picture& p) {
    Sculpture s;
    Dice dice(14);
    s.Body(Leafy(kRedWeed, 120));
    for (int i = 0; i < 11; ++i) {
        // 4 and 11 share no factor, so i * 4 % 11 visits each of the eleven places from -18 to 18
        // once. The outermost ribbons lose 21.6 of their height.
        const float x = (i * 4 % 11 - 5) * 3.6f, high = dice.Between(80, 135) - std::abs(x) * 1.2f,
                    phase = dice.Between(0, 6);
        std::vector<Vec> spine;
        for (int k = 0; k <= 14; ++k) {
            const float up = k / 14.f;
            // The sway is multiplied by up, so it is zero at the foot and widest at the tip. Sine
            // in x and cosine in z with one phase make the ribbon wind instead of swinging flat.
            // The clump also fans out: a foot at 18 has its tip around 43.
            spine.push_back({x + x * up * 1.4f + 7 * up * std::sin(up * 8 + phase), high * up - 3,
                             (i % 3 - 1) * 9 + 5 * up * std::cos(up * 8 + phase)});
        }
        s.Add(
            Blade({Bent(spine, 2), Turned({1, 0, 0}, 0, dice.Between(-40, 40), 0), 12, 1.2f, 0.22f, 0.93f}));
    }
    s.Paint(p);
}

void SeaGrapes(Picture& p) {
    Sculpture s;
    Dice dice(6);
    s.Body(Matter(
        [](const Skin& skin) { return Toned(kLime, (skin.at.y - 50) * 0.008f + (skin.open - 0.8f)); }));
    for (int i = 0; i < 7; ++i) {
        // The height peaks at x = 4 and not in the middle, so the clump is lopsided: 51.7 at x =
        // -27 but 62.1 at x = 27.
        const float x = (i - 3) * 9.f, high = 92 - std::abs(x - 4) * 1.3f;
        const std::vector<Vec> stem = Bent(
            {{x, -3, (i % 2) * 14 - 7.f}, {x * 1.3f, high * 0.5f, (i % 2) * 10 - 5.f}, {x * 1.9f, high, 0}},
            9);
        s.Add(Tube(stem, 2, 1));
        for (size_t k = 3; k < stem.size(); ++k)
            for (int around = 0; around < 4; ++around) {
                // Four berries sit a quarter turn apart, and 0.8 radians per ring is about half of
                // that, so each ring fills the gaps of the one below.
                const float a = around * 1.57f + k * 0.8f, out = 5.2f;
                // The size factor reaches zero at k = 44. A stem with more points than that needs
                // a smaller step than 0.025.
                s.Add(Ball(stem[k] + Vec{std::cos(a) * out, 0, std::sin(a) * out},
                           dice.Between(3.4f, 4.6f) * (1.1f - 0.025f * k)));
            }
    }
    s.Paint(p);
}

void SeaFern(Picture& p) {
    Sculpture s;
    s.Body(Leafy({0x06503A, 0x2EB070, 0xC8FFB0, 0.4f}, 90));
    for (int i = 0; i < 9; ++i) {
        const float aside = (i * 2 % 9 - 4) / 4.f, high = 88 - 34 * std::abs(aside),
                    deep = (i % 3 - 1) * 12.f;
        const std::vector<Vec> rib = Bent({{aside * 4, -3, deep * 0.3f},
                                           {aside * 20, high * 0.6f, deep * 0.7f},
                                           {aside * 46, high, deep},
                                           {aside * 70 + 4, high * 0.82f, deep + 6}},
                                          5);
        s.Add(Tube(rib, 1.5f, 0.5f));
        for (size_t k = 3; k < rib.size(); ++k) {
            // The cross product with the z axis gives a direction square to the rib and flat in
            // the picture. Starting at k = 3 leaves the foot bare and keeps k - 1 valid.
            const Vec along = Unit(rib[k] - rib[k - 1]), out = Unit(Cross(along, {0, 0, 1}));
            // The sine peaks about a third of the way up the rib, where a leaflet is 15 long.
            // Towards the tip it falls to about 5, never to nothing.
            const float length = 15 * std::sin((0.15f + 0.85f * (1 - float(k) / rib.size())) * 2.2f);
            for (const float side : {-1.f, 1.f})
                s.Add(
                    Blade({{rib[k], rib[k] + (out * side + along * 0.7f) * length}, along, 5, 1, 0.45f, 1}));
        }
    }
    s.Paint(p);
}

// Each ball's centre is 4 or 5 lower than its radius, so all three sink slightly below zero.
// Change a radius and the height has to change with it.
void MossBalls(Picture& p) {
    Sculpture s;
    const Clay soft{0x0A4A1E, 0x4AA838, 0xD0F48A, 0.05f};
    s.Body(Matter([=](const Skin& skin) {
               return Toned(soft, (Noise(skin.at, 5, 3) - 0.5f) * 1.8f);
           }).Carved(5, [](const Vec& q) { return Noise(q, 5, 3, 2); }))
        .Add(Ball({-20, 30, 0}, 34))
        .Add(Ball({36, 20, 12}, 24))
        .Add(Ball({6, 10, 34}, 15));
    s.Paint(p);
}

// Tips that roll up, as young ferns do
void CurlyWeed(Picture& p) {
    Sculpture s;
    s.Body(Leafy(kPlumWeed, 110));
    // Columns are x, height, radius of the curl, and the side on which the stem meets the curl.
    const float places[][4] = {{-6, 104, 17, 1}, {26, 82, 14, 1},   {-32, 74, 13, -1},
                               {50, 50, 10, 1},  {-54, 44, 10, -1}, {10, 52, 10, -1}};
    for (const auto& [x, high, size, side] : places) {
        std::vector<Vec> line = Bent({{x * 0.3f, -3, size * 0.5f - 6},
                                      {x * 0.5f - side * 5, high * 0.45f, size - 12},
                                      {x - side * size, high - size, 4}},
                                     5);
        // The stem ends where a curl with angle 0 and full radius would begin, so i starts at 1 to
        // avoid a double point. 26 steps of 0.42 make about 1.7 turns. The radius stops at 13% of
        // size; it would reach zero at i = 30. The small step in z keeps the turns from lying in
        // one plane.
        for (int i = 1; i <= 26; ++i) {
            const float around = i * 0.42f, radius = size * (1 - i / 30.f);
            line.push_back({x - side * std::cos(around) * radius, high - size + std::sin(around) * radius,
                            4 + i * 0.16f});
        }
        s.Add(Tube(line, 4.6f, 1.6f), 1);
    }
    s.Paint(p);
}

constexpr Decoration kWeeds[] = {{"seagrass", SeaGrass},   {"kelp", Kelp},       {"ribbonweed", RibbonWeed},
                                 {"seagrapes", SeaGrapes}, {"seafern", SeaFern}, {"mossballs", MossBalls},
                                 {"curlyweed", CurlyWeed}};

}  // namespace

// The table is static, so the span stays valid after the return.
std::span<const Decoration> Weeds() {
    return kWeeds;
}
