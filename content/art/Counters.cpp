// Coins, gems, lives and stars: what the player counts.
#include <cmath>

#include "art/Animals.h"
#include "art/Buttons.h"
#include "art/PictureJobs.h"
#include "art/Tokens.h"
#include "art/Tools.h"

namespace {

const Clay kHeart{0xA00028, 0xFF2E4A, 0xFFA8A0, 0.9f};

// ---- Coin and gem, on 64 x 64 units

Shape Shell(float x, float y, float size) {
    const Shape ribs = Path(
        "M0 .42Q-.14 .42-.2 .3L-.48-.04Q-.56-.3-.3-.36-.2-.52 0-.5 .2-.52 .3-.36 .56-.3 .48-.04L.2 .3Q.14 "
        ".42 0 .42Z");
    return ribs.Scaled(size, size, 0, 0).Moved(x, y);
}

}  // namespace

void PaintCoin(Picture& p) {
    p.Inflate(Circle(32, 32, 28.5f), {0xA85A00, 0xFFC41E, 0xFFF8B8, 0.9f, 4.5f});
    p.Over(p.Of(Circle(32, 32, 22.5f)) - p.Of(Circle(32, 32, 20.8f)),
           Vertical({{10, 0x9A5200}, {54, 0xFFF0A0}}));
    Picture shell = p.Layer();
    shell.Inflate(Shell(32, 33, 29), {0xB86000, 0xFFD23A, 0xFFFFD0, 0.8f, 7});
    for (const float x : {-9.f, -3.2f, 3.2f, 9.f})
        shell.Over(Line({{32 + x * 0.25f, 43}, {32 + x, 21}}, 1.3f), Color(0xA85A00, 0.75f));
    p.Put(shell.Outline(Color(0x8A4600, 0.9f), 1));
    p.Over(p.Of(Curve("M13 26Q17 14 28 10", 3)).Soft(0.6f), Color(0xFFFFFF, 0.75f));
    p.Outline(0x6A3600, 1.6f);
}

namespace {

// ---- Lives, on 128 x 128 units

void HeartBody(Picture& p, const Clay& clay) {
    p.Inflate(Heart(64, 66, 116), clay);
    p.Over(p.Of(Curve("M20 48Q21 31 35 27", 7)).Soft(1.4f), Color(0xFFFFFF, 0.7f));
}

void PaintLife(Picture& p) {
    HeartBody(p, kHeart);
    p.Outline(0x5A0018, 2.2f).Shadow(2, 1.8f);
}

void PaintEndlessLife(Picture& p) {
    HeartBody(p, kHeart);
    const Shape sign = Curve("M64 59C54 45 32 45 32 59S54 73 64 59C74 45 96 45 96 59S74 73 64 59Z", 9.5f);
    p.Over(p.Of(sign).Grown(2).Soft(1.5f).Moved(0, 2), Color(0x6A0018, 0.7f)).Fill(sign, 0xFFFFFF);
    p.Outline(0xFFD23A, 2.4f).Outline(0x5A0018, 1.6f).Shadow(2, 1.8f);
}

// An empty glass heart with a crack, looking for comfort
void PaintNoLife(Picture& p) {
    HeartBody(p, {0x3A5A90, 0x8AB4DC, 0xE8F8FF, 0.9f, 26});
    for (const float side : {-1.f, 1.f}) {
        const float x = 64 + side * 21;
        p.Fill(Ellipse(x, 57, 10.5f, 12), Vertical({{45, 0xFFFFFF}, {69, 0xD9E6F5}}));
        p.Fill(Circle(x - side * 1.5f, 60, 7), 0x22123C)
            .Fill(Circle(x - side * 1.5f - 2.5f, 56.5f, 2.6f), 0xFFFFFF);
        p.Fill(Curve("M-11 0Q-1 -7 10 -5", 3.6f).Scaled(-side, 1, 0, 0).Moved(x, 42), 0x22123C);
    }
    p.Fill(Curve("M54 84Q64 75 74 84", 3.8f), 0x22123C);
    Picture tear = p.Layer();
    tear.Inflate(Path("M94 66Q102 76 102 81A8 8 0 0 1 86 81Q86 76 94 66Z"),
                 {0x0A6AD0, 0x5AC8FF, 0xFFFFFF, 1});
    p.Put(tear.Outline(0x0A3A8A, 1.2f));
    p.Outline(0x14284E, 2).Shadow(2, 2);
}

// ---- Stars, on 64 x 64 units. All have one outline, since a star fills over its empty place.
// ---------------

Shape StarOutline() {
    return Star(32, 34, 31, 17.5f, 5, 5);
}

void PaintStar(Picture& p) {
    p.Inflate(StarOutline(), {0xE08000, 0xFFCE1E, 0xFFFAB0, 0.9f});
    p.Over(p.Of(Curve("M27 17L30 11", 3)).Soft(0.5f), Color(0xFFFFFF, 0.8f));
    p.Outline(0x7A3E00, 1.7f);
}

void PaintEmptyStar(Picture& p) {
    const Mask star = p.Of(StarOutline());
    p.Fill(star, Vertical({{4, 0x0A2450}, {60, 0x1C4E8E}}));
    p.Over(star - star.Grown(-3).Soft(1).Moved(0, 1.6f), Color(0x020E28, 0.7f));
    p.Outline(0x9ADCF8, 1.7f);
}

// ---- Star points of a tank

// 128 x 128 units; the lower 44 belong to three stars. The upper ones stay free: the time until the next life
// ends right above.
void PaintStarPoints(Picture& p) {
    RoundButton(p, 64, 72, 46, kWaterFace);
    Picture star(64, 64, p.Scale() * 1.4f);
    PaintStar(star);
    p.Put(star.Shadow(1.5f, 1.2f), 64, 60, 56);
    p.Shadow(2.5f, 2);
}

// The game shows the left 30 units of a nearly empty bar and puts the last 32 behind them. What is seen of them
// then is a dot, since the ends are clear up to its rim.
constexpr float kBarWidth = 128, kBarHeight = 56, kBarThick = 24, kBarEdge = 31 - kBarThick / 2;
Shape BarOutline(float inset) {
    return Box(kBarEdge + inset, (kBarHeight - kBarThick) / 2 + inset, kBarWidth - 2 * (kBarEdge + inset),
               kBarThick - 2 * inset, kBarThick / 2 - inset);
}

void PaintTrack(Picture& p) {
    p.Fill(BarOutline(0), Vertical({{13, 0x04183E}, {43, 0x0E3A74}}));
    p.Outline(0xBCE8FA, 1.6f).Outline(0x0A1A40, 1.2f);
}

void PaintBar(Picture& p) {
    // Even along its length: it is shown cut off, with the rounded end put behind the cut.
    p.Fill(BarOutline(1), Vertical({{14, 0xF4FFA0}, {20, 0xB8F83A}, {30, 0x4AD22A}, {42, 0x128A1E}}));
}

// ---- What a won level earns

// A coin that tumbles through the water, `face` of it turned to us: 0 to 1
void PaintTumblingCoin(Picture& p, const Point& at, float radius, float face, float degrees) {
    Picture coin = p.Layer();
    const auto disc = [&](float aside, float size) {
        return Ellipse(at.x + aside, at.y, size * face, size).Turned(degrees, at.x, at.y);
    };
    const float edge = radius * 0.2f * (1 - face);
    coin.Inflate(disc(edge, radius), {0x8A4600, 0xD88A10, 0xFFD860, 0.6f});
    coin.Inflate(disc(-edge, radius), {0xC87400, 0xFFCE2E, 0xFFFAC0, 0.9f, 3});
    coin.Fill(disc(-edge, radius * 0.7f).Stroked(radius * 0.09f), Color(0xB06200, 0.8f));
    p.Put(coin.Outline(0x6A3600, 1.8f).Shadow(2.5f, 2));
}

// 860 x 290 units: an octopus throws its coins up for joy
void PaintReward(Picture& p) {
    PutAnimal(p, CheeringOctopus, 430, 150, 300);
    Picture coin(64, 64, p.Scale());
    PaintCoin(coin);
    coin.Shadow(2.5f, 2);
    int laid = 0;
    for (const auto& [count, y] : {std::pair{8, 224}, {11, 250}})
        for (int i = 0; i < count; ++i) {
            const float aside = i - (count - 1) / 2.f, chance = std::sin(2.4f * ++laid);
            p.Put(coin, 430 + aside * 46 + 4 * chance, y + 4 * std::cos(5.f * laid), 62, 25 * chance);
        }
    struct Toss {
        Point at;
        float radius, face, degrees;
    };
    for (const Toss& toss : {Toss{{226, 88}, 27, 0.55f, 25},
                             {{306, 30}, 21, 0.85f, -15},
                             {{150, 158}, 22, 0.9f, 10},
                             {{636, 92}, 27, 0.65f, -28},
                             {{552, 30}, 21, 0.4f, 20},
                             {{712, 150}, 22, 0.85f, -8}})
        PaintTumblingCoin(p, toss.at, toss.radius, toss.face, toss.degrees);
    for (const Point& spark : {Point{262, 44}, {600, 52}, {182, 110}, {676, 108}, {258, 150}, {610, 152}})
        p.Fill(Star(spark.x, spark.y, 13, 2.6f, 4, 0.5f), 0xFFFFFF);
    p.Glow(Color(0xFFFFFF, 0.8f), 7, 1.1f);
    Radiance(p, 0xFFF0A0);
}

// ---- Cups

void PaintCup(Picture& p) {
    p.Put(Emoji("🏆"), 32, 32, 58);
    p.Outline(0x5A2E00, 1.4f);
}

}  // namespace

void AddCounters(ContentBuilder& builder) {
    const auto add = [&](const char* name, int side, float shown, void (*paint)(Picture&)) {
        AddPicture(builder, {std::string("interface/") + name, side, side, shown, shown, paint});
    };
    add("coin.png", 128, 64, PaintCoin);
    add("prem_shop_item_gem_2.png", 128, 64, PaintGem);
    add("lives.png", 128, 128, PaintLife);
    add("lives_u.png", 128, 128, PaintEndlessLife);
    add("lives_zero_2.png", 256, 128, PaintNoLife);
    add("star.png", 64, 64, PaintStar);
    add("star_back.png", 64, 64, PaintEmptyStar);
    add("star_back_main.png", 64, 64, PaintEmptyStar);
    add("aquarium_sp_icon.png", 128, 128, PaintStarPoints);
    AddPicture(builder, {"interface/aquarium_sp_bar_back.png", 128, 64, kBarWidth, kBarHeight, PaintTrack});
    AddPicture(builder, {"interface/aquarium_sp_bar.png", 128, 64, kBarWidth, kBarHeight, PaintBar});
    AddPicture(builder, {"interface/reward.png", 1024, 512, 860, 290, PaintReward});
    add("achiev_cup.png", 128, 64, PaintCup);
    add("achiev_cup_s.png", 64, 64, PaintCup);
}
