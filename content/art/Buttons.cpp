// The round buttons of the main screen, the options, the windows and the decorating tools.
#include "art/Buttons.h"

#include "art/Animals.h"
#include "art/PictureJobs.h"
#include "art/Tokens.h"

// Without a bulge here, as RoundButton sets one to suit the radius. The table of buttons refers to
// the faces below instead of copying them.
const Clay kGoldRim{0x9A5A00, 0xFFC83A, 0xFFF8C8, 0.9f};
const Clay kWaterFace{0x08306E, 0x1C78D0, 0x8AE4FF, 0.5f, 30};
const Clay kLeafFace{0x0A7A1E, 0x38C83A, 0xD8FF80, 0.6f, 30};
const Clay kCoralFace{0xA00A30, 0xF83A58, 0xFFB0A0, 0.6f, 30};
const Clay kSandFace{0xE05A00, 0xFFB41E, 0xFFFFB0, 0.8f, 30};
const Clay kPebbleFace{0x4A5A74, 0x93A5BE, 0xE0ECF8, 0.5f, 30};

// Everything grows with the radius. At 57 the rim bulges by 9.12, the face has a radius of 49.02,
// and the lines around face and button are about 1.4 and 2 wide. The button should come first on
// an empty picture, since the last outline goes around all that p holds.
void RoundButton(Picture& p, float x, float y, float radius, const Clay& face) {
    Clay rim = kGoldRim;
    rim.bulge = radius * 0.16f;
    p.Inflate(Circle(x, y, radius), rim);
    // The face has a layer of its own so that its line runs around the face and not around the
    // rim.
    Picture inner = p.Layer();
    inner.Inflate(Circle(x, y, radius * 0.86f), face);
    p.Put(inner.Outline(Color(0x4A2600, 0.8f), radius * 0.025f));
    p.Outline(0x0A1A40, radius * 0.035f);
}

// The dark edge is the sign itself, grown by 1.5, softened and moved down by 2; the sign then
// covers its middle. It keeps a light sign readable on a light face without an outline.
void WhiteSign(Picture& p, const Shape& sign, const Color& color) {
    const Mask mask = p.Of(sign);
    p.Over(mask.Grown(1.5f).Soft(1.5f).Moved(0, 2), Color(0x04204A, 0.6f)).Fill(mask, color);
}

namespace {

// Every button is painted on 128 x 128 units, its face 96 wide around the middle.
constexpr float kMiddle = 64;

// A thing on a button may stand over the rim a little; it has a dark line and a shadow of its own.
void Thing(Picture& p, const Picture& thing, float x, float y, float width, float degrees = 0) {
    // On a layer of its own, line and shadow follow the thing; called on p they would follow the
    // whole button. The line comes first so that the shadow belongs to both.
    Picture layer = p.Layer();
    layer.Put(thing, x, y, width, degrees);
    p.Put(layer.Outline(0x0A1A40, 1.6f).Shadow(2.5f, 2));
}

// ---- Main screen

void PlaySign(Picture& p) {
    // The number of the level covers the middle.
    p.Over(p.Of(Polygon({{46, 33}, {98, 62}, {46, 91}}, 8)).Soft(0.7f), Color(0xF4FF9A, 0.34f));
}

void ShopSign(Picture& p) {
    Picture shop = p.Layer();
    shop.Inflate(Box(29, 52, 70, 45, 5), {0x8A4A10, 0xE8A04A, 0xFFE0A0, 0.5f, 8});
    shop.Fill(Box(35, 58, 58, 32, 4), Vertical({{58, 0x0A4A9A}, {90, 0x30B8F0}}));
    PutAnimal(shop, Clownfish, 64, 75, 46);
    // An awning of stripes with round ends
    const Clay stripes[] = {{0xB00A2A, 0xFF3A50, 0xFFB0A0, 0.6f, 12},
                            {0xB0C4DC, 0xFFFFFF, 0xFFFFFF, 0.4f, 12}};
    Picture awning = p.Layer();
    // Both values are places along x: top at the upper edge, y = 30, and left at the lower one, y
    // = 56. A stripe widens from 12.8 to 16.4 units, so the awning grows from 64 to 82 and stays
    // centred: the middle stripe runs from 57.6 to 70.4 above and from 55.8 to 72.2 below.
    for (int i = 0; i < 5; ++i) {
        const float left = 23 + 16.4f * i, top = 32 + 12.8f * i;
        char d[200];
        // Q and the T after it make the round end: T mirrors the control point, which lowers both
        // halves of the arc alike.
        std::snprintf(d, sizeof d, "M%.1f 30H%.1fL%.1f 56Q%.1f 66 %.1f 66T%.1f 56Z", top, top + 12.8f,
                      left + 16.4f, left + 16.4f, left + 8.2f, left);
        awning.Inflate(Path(d), stripes[i % 2]);
    }
    // The awning gets its thin line before it joins the shop; the thicker one then goes around
    // both together.
    shop.Put(awning.Outline(0x5A0A2A, 1));
    p.Put(shop.Outline(0x0A1A40, 1.8f).Shadow(2.5f, 2));
}

void AchievementsSign(Picture& p) {
    Thing(p, Emoji("🏆"), kMiddle, 60, 84);
}

void NewsSign(Picture& p) {
    Thing(p, Emoji("📰"), 60, 68, 76, -6);
    PutAnimal(p, Clownfish, 84, 42, 64, -8);
}

void LeaderboardSign(Picture& p) {
    const Clay steps[] = {
        {0x5A6A8A, 0xC0D0E8, 0xFFFFFF, 0.7f, 8}, kGoldRim, {0x7A3A10, 0xE08A4A, 0xFFD0A0, 0.7f, 8}};
    // From left to right, for the second, first and third place. The steps share the lower edge y
    // = 95, so their tops lie at 61, 47 and 70; the digits below follow the same order.
    const float heights[] = {34, 48, 25};
    Picture podium = p.Layer();
    for (const int i : {0, 2, 1})
        podium.Inflate(Box(28 + 24.5f * i, 95 - heights[i], 24, heights[i], 4), steps[i]);
    for (int i = 0; i < 3; ++i)
        podium.Fill(Letters(i == 0   ? "2"
                            : i == 1 ? "1"
                                     : "3",
                            40 + 24.5f * i, 90, i == 1 ? 19.f : 14.f),
                    Color(0x4A2A10, 0.8f));
    p.Put(podium.Outline(0x0A1A40, 1.6f).Shadow(2.5f, 2));
    Thing(p, Emoji("👑"), kMiddle, 33, 38);
}

void TanksSign(Picture& p) {
    // A folded chart with the way from tank to tank
    Picture chart = p.Layer();
    const Clay light{0xC08A3A, 0xFFE2A0, 0xFFFBE0, 0.2f, 5}, dark{0xA06A24, 0xF0C478, 0xFFEFC4, 0.2f, 5};
    // lift swaps the slope from strip to strip. The first goes from 40 at its left edge to 46 at
    // its right, the second from 46 back to 40, so the edges meet at each fold. Strips are 25 wide
    // but 24.5 apart, which leaves no gap.
    for (int i = 0; i < 3; ++i) {
        const float left = 27 + 24.5f * i, lift = i % 2 ? 6.f : 0.f;
        chart.Inflate(
            Polygon({{left, 40 + lift}, {left + 25, 46 - lift}, {left + 25, 96 - lift}, {left, 90 + lift}},
                    1.5f),
            i % 2 ? dark : light);
    }
    // The dots lead from the cross at the upper left towards the tip of the pin at (76, 66).
    for (const Point& dot : {Point{38, 58}, {36, 69}, {41, 79}, {51, 84}, {61, 80}, {69, 74}})
        chart.Over(Circle(dot.x, dot.y, 3), 0xD8401A);
    chart.Over(Line({{33, 47}, {41, 54}}, 4) + Line({{41, 46}, {33, 55}}, 4), 0x1C78D0);
    p.Put(chart.Outline(0x0A1A40, 1.6f).Shadow(2.5f, 2));
    // The pin is put after the chart with a line and shadow of its own, and so stands out from it.
    Picture pin = p.Layer();
    pin.Inflate(Path("M76 66Q62 48 62 38A14 14 0 0 1 90 38Q90 48 76 66Z"),
                {0xB00A2A, 0xFF3A50, 0xFFB0A0, 0.9f});
    pin.Fill(Circle(76, 38, 5.5f), 0xFFFFFF);
    p.Put(pin.Outline(0x5A0018, 1.5f).Shadow(2, 1.5f));
}

void FoodSign(Picture& p) {
    // A shaker that lets flakes fall
    Picture can = p.Layer();
    can.Inflate(Box(38, 36, 46, 52, 8), {0xC06000, 0xFFC022, 0xFFF4B0, 0.8f, 18});
    can.Inflate(Box(38, 49, 46, 26, 1), {0x0A3A9A, 0x2A8AF0, 0xB0F0FF, 0.6f, 18});
    can.Inflate(Box(36, 27, 50, 14, 5), {0xA00A30, 0xF83A58, 0xFFB0A0, 0.7f, 8});
    PutAnimal(can, Clownfish, 61, 62, 32);
    // The can is painted upright and turned as a whole. Line and shadow are added after the turn,
    // otherwise the shadow would turn too and fall another way than on the other buttons.
    Picture turned = p.Layer();
    turned.Put(can, 67, 58, 118, -128);
    p.Put(turned.Outline(0x0A1A40, 1.7f).Shadow(2.5f, 2));
    Picture flakes = p.Layer();
    const Clay colors[] = {kCoralFace, kSandFace, kLeafFace};
    const Point places[] = {{32, 74}, {45, 84}, {30, 90}, {53, 97}, {42, 70}, {41, 99}};
    // Six places and three colours: each colour comes twice.
    for (int i = 0; i < 6; ++i) flakes.Inflate(Ellipse(places[i].x, places[i].y, 4.6f, 3.6f), colors[i % 3]);
    p.Put(flakes.Outline(0x0A1A40, 1.2f));
}

// ---- Options

void GearSign(Picture& p) {
    Shape teeth;
    // One tooth at the top, turned in steps of 45 degrees. It reaches 35 units from the middle,
    // and its foot, 13 from the middle, lies inside the disc of 26, so teeth and disc become one
    // shape.
    for (int i = 0; i < 8; ++i) teeth = teeth + Box(56, 27, 16, 22, 5).Turned(45.f * i, kMiddle, 62);
    // The hole is taken out after teeth and disc are joined, so that neither can fill it again.
    const Mask gear = p.Of(teeth + Circle(kMiddle, 62, 26)) - p.Of(Circle(kMiddle, 62, 11.5f));
    Picture layer = p.Layer();
    layer.Inflate(gear, {0x8094B8, 0xF0F6FF, 0xFFFFFF, 0.7f, 7});
    p.Put(layer.Outline(0x0A1A40, 1.8f).Shadow(2.5f, 2));
}

void MusicSign(Picture& p) {
    WhiteSign(p, Ellipse(47, 82, 11.5f, 9).Turned(-20, 47, 82) +
                     Ellipse(80, 76, 11.5f, 9).Turned(-20, 80, 76) +
                     Path("M52 38Q52 35 55 34L87 28Q91 27.5 91 31.5V75H84V46L59 51V81H52Z"));
}

void SoundSign(Picture& p) {
    WhiteSign(p, Path("M30 52Q30 49 33 49H44L60 35Q65 32 65 38V86Q65 92 60 89L44 75H33Q30 75 30 72Z") +
                     Curve("M75 49Q82 62 75 75", 6.5f) + Curve("M85 40Q98 62 85 84", 6.5f));
}

void CrossedOut(Picture& p) {
    // The line runs through (64, 62), the middle of the button. The white outline comes first and
    // lies next to it, the dark one goes around both.
    Picture line = p.Layer();
    line.Inflate(Line({{33, 31}, {95, 93}}, 11), kCoralFace);
    p.Put(line.Outline(0xFFFFFF, 2.5f).Outline(0x5A0018, 1.5f).Shadow(2, 1.5f));
}

void LanguageSign(Picture& p) {
    // The upright ellipse is as high as the ring, 30 from the middle, so the two meet at the top
    // and bottom.
    WhiteSign(p, Ring(kMiddle, 62, 30, 6) + Ellipse(kMiddle, 62, 13, 30).Stroked(5) +
                     Line({{36, 62}, {92, 62}}, 5) + Curve("M41 45Q64 54 87 45M41 79Q64 70 87 79", 4.5f));
}

void ProfileSign(Picture& p) {
    WhiteSign(p, Circle(kMiddle, 48, 15.5f) + Path("M34 89Q34 67 64 67T94 89Q94 93 90 93H38Q34 93 34 89Z"));
}

void InfoSign(Picture& p) {
    WhiteSign(p, Circle(kMiddle, 38, 7.5f) + Box(57, 51, 14, 38, 6) + Box(50, 51, 14, 10, 4.5f) +
                     Box(49, 80, 30, 10, 4.5f));
}

void ControllerSign(Picture& p) {
    WhiteSign(
        p,
        Path(
            "M45 40H83Q95 40 99 58L103 80Q104 91 95 91 90 91 86 85L79 76H49L42 85Q38 91 33 91 24 91 25 80L29 "
            "58Q33 40 45 40Z"));
    // A blue close to the middle colour of kWaterFace makes these look like holes in the sign. On
    // another face they would need another colour.
    p.Fill(Box(39, 55, 17, 6, 2) + Box(44.5f, 49.5f, 6, 17, 2) + Circle(77, 63, 4) + Circle(87, 54, 4),
           0x1C6CC4);
}

void FullScreenSign(Picture& p) {
    Shape corners;
    // One corner with its arrow, turned four times by 90 degrees around the middle of the button.
    for (int i = 0; i < 4; ++i)
        corners = corners + Curve("M36 52V37Q36 34 39 34H54M39 37L52 50", 7).Turned(90.f * i, kMiddle, 62);
    WhiteSign(p, corners);
}

void EditorSign(Picture& p) {
    Thing(p, Emoji("🛠️"), kMiddle, 62, 70);
}

// ---- Windows and decorating

void CrossSign(Picture& p) {
    WhiteSign(p, Line({{45, 43}, {83, 81}}, 12) + Line({{83, 43}, {45, 81}}, 12));
}

void BackSign(Picture& p) {
    WhiteSign(p, Path("M56 36Q61 32 61 39V50H76Q94 50 94 68T76 87H62V76H75Q82 76 82 68.500T75 "
                      "61.500H61V73Q61 80 56 76L36 59Q33 56 36 53Z"));
}

void StoreSign(Picture& p) {
    Thing(p, Emoji("📦"), kMiddle, 69, 62);
    Picture arrow = p.Layer();
    arrow.Inflate(Path("M56 18H72V38H84L64 58 44 38H56Z"), kLeafFace);
    p.Put(arrow.Outline(0x06401A, 1.8f));
}

void SellSign(Picture& p) {
    // The coin is painted on 64 units and shown 42 wide. At 0.7 of the scale it has 44.8 units'
    // worth of pixels, a little more than it needs, so it is not enlarged.
    Picture coin(64, 64, p.Scale() * 0.7f);
    PaintCoin(coin);
    Thing(p, Emoji("👛"), 60, 57, 72);
    Thing(p, coin, 82, 78, 42);
}

void MinusSign(Picture& p) {
    WhiteSign(p, Box(38, 55.5f, 52, 13, 6));
}

void PlusSign(Picture& p) {
    WhiteSign(p, Box(38, 55.5f, 52, 13, 6) + Box(57.5f, 36, 13, 52, 6));
}

void FlipSign(Picture& p) {
    const Shape arrow = Polygon({{57, 40}, {57, 84}, {31, 62}}, 4);
    WhiteSign(p, arrow);
    // Mirrored at x = 64: the tip goes from 31 to 97 and the base from 57 to 71. The dashes below
    // mark the line between the two.
    WhiteSign(p, arrow.Scaled(-1, 1, kMiddle, 0), 0xFFE070);
    WhiteSign(p, Line({{64, 32}, {64, 38}}, 3) + Line({{64, 46}, {64, 52}}, 3) +
                     Line({{64, 60}, {64, 66}}, 3) + Line({{64, 74}, {64, 80}}, 3) +
                     Line({{64, 88}, {64, 92}}, 3));
}

struct Button {
    const char* name;
    int side;  // of the file, in pixels
    // A reference: the face must live as long as the table, as the constants above do.
    const Clay& face;
    void (*sign)(Picture&);
    bool isOff = false;
};

// The name becomes that of the file. An "off" button has the sign of its "on" button, but a grey
// face and the line across it.
const Button kButtons[] = {
    {"button_play_3", 256, kLeafFace, PlaySign},
    {"button_shop", 256, kWaterFace, ShopSign},
    {"button_achiev", 128, kWaterFace, AchievementsSign},
    {"button_friends", 128, kWaterFace, NewsSign},
    {"button_leaderboard", 128, kWaterFace, LeaderboardSign},
    {"button_aquariums", 128, kWaterFace, TanksSign},
    {"button_food", 128, kWaterFace, FoodSign},

    {"button_options", 128, kWaterFace, GearSign},
    {"button_music_on", 128, kWaterFace, MusicSign},
    {"button_music_off", 128, kPebbleFace, MusicSign, true},
    {"button_sound_on", 128, kWaterFace, SoundSign},
    {"button_sound_off", 128, kPebbleFace, SoundSign, true},
    {"button_lang", 128, kWaterFace, LanguageSign},
    {"button_profile", 128, kWaterFace, ProfileSign},
    {"button_info", 128, kWaterFace, InfoSign},
    {"button_gpg_on", 128, kWaterFace, ControllerSign},
    {"button_agc_on", 128, kWaterFace, ControllerSign},
    {"button_fullscreen", 128, kWaterFace, FullScreenSign},
    {"button_editor", 128, kWaterFace, EditorSign},

    {"button_close", 128, kCoralFace, CrossSign},
    {"shop_back_button", 128, kSandFace, BackSign},
    {"edit_store", 128, kWaterFace, StoreSign},
    {"edit_sell2", 128, kWaterFace, SellSign},
    {"edit_minus", 128, kWaterFace, MinusSign},
    {"edit_plus", 128, kWaterFace, PlusSign},
    {"edit_flip", 128, kWaterFace, FlipSign},
};

// The middle lies at 62, not 64, which leaves 5 units above the rim and 9 below. The sign needs
// the finished face under it, the line across needs the sign, and the shadow comes last so that it
// belongs to everything.
void PaintButton(Picture& p, const Button& button) {
    RoundButton(p, kMiddle, 62, 57, button.face);
    button.sign(p);
    if (button.isOff) CrossedOut(p);
    p.Shadow(2.5f, 2);
}

// 96 x 192 units, beside a list
void PaintNextButton(Picture& p) {
    const Shape arrow = Line({{30, 36}, {68, 96}, {30, 156}}, 34);
    p.Inflate(arrow, kSandFace);
    p.Outline(0xFFFFFF, 2).Outline(0x5A2E00, 2.2f).Shadow(2.5f, 2);
}

}  // namespace

void AddButtons(ContentBuilder& builder) {
    // The painter refers to the row of the table, not to the loop variable, and stays valid after
    // the loop because kButtons lasts as long as the program. Buttons are painted on 128 units
    // whatever their size, so a side of 256 means two pixels per unit.
    for (const Button& button : kButtons)
        AddPicture(builder, {std::string("interface/") + button.name + ".png", button.side, button.side, 128,
                             128, [&button](Picture& p) { PaintButton(p, button); }});
    AddPicture(builder, {"interface/shop_button_next.png", 128, 256, 96, 192, PaintNextButton});
}
