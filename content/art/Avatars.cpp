// The portraits that players choose from, and the badges of teams. The first of each also stands for those
// who have none.
#include <cstdio>
#include <iterator>

#include "art/Animals.h"
#include "art/Buttons.h"
#include "art/PictureJobs.h"
#include "server/ServerHost.h"

namespace {

// Who looks out of a portrait: one of our own animals, its colours turned by some degrees, or a picture of the
// package, which gets our gloss, line and eyes.
struct Portrait {
    // The constructors are implicit so that a row of the table can begin with either a drawing
    // function or an emoji.
    Portrait(Animal* animal, float hue = 0) : animal(animal), hue(hue) {}
    Portrait(const char* emoji, float eyeSize = 0, std::vector<Point> eyes = {})
        : emoji(emoji), eyeSize(eyeSize), eyes(std::move(eyes)) {}

    // Decides what is drawn: when it is null, the emoji is used.
    Animal* animal = nullptr;
    float hue = 0;
    const char* emoji = nullptr;
    float eyeSize = 0;  // radius
    // Middles of the eyes on the emoji as it fills 256 x 256 units. Empty for things without eyes,
    // and for animals whose own eyes are left as they are.
    std::vector<Point> eyes;
};

// In an order that gives each a ground on which it stands out: the colours take turns.
const Portrait kPortraits[] = {{Dolphin},
                               {"🐡", 16, {{66, 122}}},
                               {"🦭", 13, {{47, 110}, {88, 110}}},
                               {"🐱", 18, {{96, 146}, {160, 146}}},
                               {"🐼", 17, {{96, 132}, {160, 132}}},
                               {"🐧", 13, {{111, 84}, {145, 84}}},
                               {"🐶", 17, {{101, 108}, {155, 108}}},
                               {"🐠", 16, {{58, 127}}},
                               {Clownfish},
                               {"🪸"},
                               {"🐟", 16, {{68, 138}}},
                               {"🐳", 15, {{124, 110}}},
                               {"🐋", 15, {{124, 110}}},
                               {"🦈", 14, {{88, 88}}},
                               {Octopus},
                               {"🐚"},
                               {"🦢", 10, {{30, 66}}},
                               {"🦞", 11, {{113, 100}, {143, 100}}},
                               {"🦀", 14, {{107, 98}, {149, 98}}},
                               {PurpleTang},
                               {"🦪"},
                               {"🦑", 13, {{108, 182}, {148, 182}}},
                               {"🦐", 14, {{66, 92}}},
                               {Turtle},
                               {Octopus, 190},
                               {BlueTang},
                               {"🪼", 15, {{102, 90}, {154, 90}}},
                               {"🦦", 11, {{36, 115}, {77, 115}}},
                               {"🦫", 12, {{59, 65}}},
                               {"🦆", 13, {{84, 52}}},
                               {"🦁", 17, {{95, 114}, {161, 114}}},
                               {"🦩", 11, {{92, 28}}},
                               {"🐲", 17, {{119, 119}}},
                               {"🦕", 10, {{52, 28}}},
                               {YellowTang},
                               {"🧜‍♀️"},
                               {"🐻‍❄️", 18, {{96, 132}, {160, 132}}},
                               {"🤿"},
                               {"⛵"},
                               {"🚤"},
                               {"🚢"},
                               {"🛟"},
                               {"🧭"},
                               {Dolphin, 100},
                               {"🔱"},
                               {"👑"},
                               {"💎"},
                               {"⚓"},
                               {"🌊"},
                               {"🏝️"},
                               {"🗝️"},
                               {"🏺"},
                               {BlueTang, -75},
                               {"🐸", 24, {{76, 77}, {181, 77}}},
                               {"🐨", 17, {{80, 146}, {176, 146}}},
                               {"🧜"},
                               {"🦊", 18, {{96, 146}, {160, 146}}},
                               {"🐯", 18, {{94, 122}, {162, 122}}},
                               {Clownfish, -40},
                               {"🐹", 17, {{96, 154}, {160, 154}}},
                               {"🐰", 17, {{101, 146}, {155, 146}}},
                               {"🦝", 16, {{94, 156}, {162, 156}}},
                               {"🐻", 18, {{94, 130}, {162, 130}}},
                               {"🦉", 23, {{83, 76}, {172, 76}}},
                               {"🦄", 16, {{92, 110}}},
                               {"🦜", 15, {{88, 48}}},
                               {"🐥", 14, {{99, 76}, {157, 76}}},
                               {"🦋"}};

constexpr int kCount = std::size(kPortraits);
// A row more or less must go together with the number the server knows. The place in the table
// gives the file its number, so a row put in the middle renames all that follow.
static_assert(kCount == ServerHost::kIconCodes);

// A pair from bright to dark for one gradient. Dark() is deeper still and colours the shadow of
// the subject, so that it suits the ground.
struct Ground {
    int light, deep;
    Color Dark() const { return Mix(deep, Color(0x0A1030), 0.55f); }
};
const Ground kGrounds[] = {{0xA8F4FF, 0x1478C8}, {0xFFE4A0, 0xE86A2A}, {0xE4D0FF, 0x6A3AC8},
                           {0xC8FFD0, 0x148A6A}, {0xFFD0DC, 0xD0386A}, {0xFFF6B0, 0xD89A14},
                           {0xC0E4FF, 0x2A3AB0}};
constexpr int kColors = std::size(kGrounds);

// On 256 x 256 units
Picture Subject(const Portrait& portrait, float scale) {
    const Color line(0x1C1038);
    // Our own animals bring their line and eyes along; only the colours are turned.
    if (portrait.animal) return portrait.animal(scale).Hue(portrait.hue);
    Picture p(256, 256, scale);
    // 236 of 256 units leave a margin of 10 on each side, room for the outline of 3.4.
    p.Put(Emoji(portrait.emoji), 128, 128, 236).Saturate(1.2f);
    // Wet like our own: light runs along the upper left edge, and the lower right lies in the shade.
    const Mask body = p.Alpha(), inside = body.Grown(-8);
    // The silhouette less a copy moved up and to the left leaves a crescent at the lower right.
    p.Over((body - body.Moved(-5, -12)).Soft(5), line.Alpha(0.3f));
    // The same the other way round, from a silhouette shrunk by 8, so that the light keeps off the
    // edge.
    p.Over((inside - inside.Moved(6, 11)).Soft(2), Color(0xFFFFFF, 0.55f));
    // The spots shrink towards the middle just as the emoji did: 66, 122 lands at about 70.8,
    // 122.5. The radius is not scaled; it counts as it stands in the table. Drawn after shade and
    // light, so that those don't dim the eyes.
    for (const Point& eye : portrait.eyes)
        PutEye(p, 128 + (eye.x - 128) * 236 / 256, 128 + (eye.y - 128) * 236 / 256, portrait.eyeSize);
    return p.Outline(line, 3.4f);
}

// The number must be a place in kPortraits. The subject goes into a layer first, so the shadow
// falls from it alone and not from the ground. The width is raised by 15 percent: 178 becomes
// about 205 units.
void PutSubject(Picture& p, int number, float y, float width, const Ground& ground) {
    const Picture subject = Subject(kPortraits[number], 1.5f);
    Picture layer = p.Layer();
    p.Put(layer.Put(subject, 128, y, width * 1.15f).Shadow(6, 6, ground.Dark().Alpha(0.6f)));
}

// A bubble of light on coloured water
void PaintPortrait(Picture& p, int number) {
    // Steps of three through seven grounds: 0, 3, 6, 2, 5, 1, 4. Seven portraits in a row thus get
    // seven different ones, and neighbours never the same.
    const Ground& ground = kGrounds[number * 3 % kColors];
    // The middle lies a little above that of the picture. The radius of 190 just reaches the lower
    // corners, so the deep colour is complete only there.
    p.Fill(Radial(128, 116, 190,
                  {{0, ground.light}, {0.5f, Mix(ground.light, ground.deep, 0.45f)}, {1, ground.deep}}));
    // A thin ring: nothing up to 94 units from the middle, brightest at 113, gone again at 118.
    p.Light(Radial(128, 128, 118,
                   {{0.8f, Color(0xFFFFFF, 0)}, {0.96f, Color(0xFFFFFF, 0.34f)}, {1, Color(0xFFFFFF, 0)}}));
    p.Light(p.Of(Curve("M38 98Q54 44 104 26", 9)).Soft(3), Color(0xFFFFFF, 0.4f));
    // The size grows with x: the bubble at 28 has a radius of about 9, the one at 236 about 17.
    for (const Point& bubble : {Point{216, 34}, Point{236, 66}, Point{28, 226}})
        p.Light(Radial(
            bubble.x, bubble.y, 8 + bubble.x / 26,
            {{0, Color(0xFFFFFF, 0.08f)}, {0.8f, Color(0xFFFFFF, 0.35f)}, {0.9f, Color(0xFFFFFF, 0)}}));
    PutSubject(p, number, 130, 178, ground);
}

// ---- Badges of teams: shields in two colours

const Shape kShield =
    Path("M128 8Q176 34 236 32Q248 150 196 206 168 234 128 250 88 234 60 206 8 150 20 32 80 34 128 8Z");

// The part of the square that gets the second colour: a half, a corner, an upright stripe, the
// lower half or a slanting band. The band begins and ends outside the square, so its ends don't
// show.
Shape Pattern(int kind) {
    switch (kind) {
        case 0:
            return Box(0, 0, 128, 256);
        case 1:
            return Polygon({{0, 0}, {256, 0}, {0, 256}});
        case 2:
            return Box(84, 0, 88, 256);
        case 3:
            return Box(0, 128, 256, 128);
        default:
            return Line({{-20, 60}, {276, 256}}, 84);
    }
}

// The second ground lies 2 to 4 places after the first, so among seven the two are never the same.
// The distance changes after every seven badges: number 8 has grounds 1 and 4, number 1 has 1 and
// 3.
void PaintBadge(Picture& p, int number) {
    const Ground &ground = kGrounds[number % kColors],
                 &other = kGrounds[(number + 2 + number / kColors % 3) % kColors];
    p.Fill(Vertical({{0, Mix(ground.light, ground.deep, 0.5f)}, {256, ground.deep}}));
    // Five patterns against seven colours: the two cycles drift apart, so the same ground comes
    // back with another pattern.
    p.Fill(Pattern(number % 5),
           Vertical({{0, Mix(other.light, other.deep, 0.4f)}, {256, Mix(other.light, other.deep, 0.85f)}}));
    const Mask shield = p.Of(kShield);
    // The shield less itself shrunk by 15 units leaves only the rim. The colours fill the whole
    // square, also outside the shield.
    Picture rim = p.Layer();
    p.Put(rim.Inflate(shield - shield.Grown(-15), kGoldRim).Outline(0x3A1E00, 2.5f));
    // Steps of 29 mix the order, so a badge rarely shows the portrait of the same number. Since 29
    // is prime, each subject appears on exactly one badge as long as kCount is no multiple of it.
    // Drawn after the rim, so that it may overlap the gold.
    PutSubject(p, number * 29 % kCount, 122, 138, ground);
}

}  // namespace

void AddAvatars(ContentBuilder& builder) {
    // The side is in pixels, while the painting is done on 256 x 256 units at every size. Only the
    // masks set isData.
    const auto add = [&](const std::string& file, int side, std::function<void(Picture&)> paint,
                         bool isData = false) {
        AddPicture(builder, {file, side, side, 256, 256, std::move(paint), isData, side < 100 ? 3 : 1.5f});
    };
    for (int number = 0; number < kCount; ++number) {
        char file[40];
        // Files count from 1 and the table from 0: the first row becomes icon_gamer_001.jpg. The
        // badges below have no leading zeros.
        std::snprintf(file, sizeof file, "avatars/icon_gamer_%03d.jpg", number + 1);
        add(file, 256, [number](Picture& p) { PaintPortrait(p, number); });

        // The number is captured by value, so the function doesn't depend on the loop variable
        // when it is called later.
        const auto badge = [number](Picture& p) { PaintBadge(p, number); };
        const std::string name = "team_icon_" + std::to_string(number + 1) + ".jpg";
        add("teams_icons/" + name, 256, badge);
        add("teams_icons/small/" + name, 64, badge);
    }
    // The first badge once more, cut out along the shield. Keep has to come last, since it cuts
    // what is painted by then.
    add("teams_icons/team_icon_1.png", 256, [](Picture& p) {
        PaintBadge(p, 0);
        p.Keep(kShield);
    });
    // The same painting as team_icon_4.jpg.
    add("teams_icons/team_icon_default.jpg", 256, [](Picture& p) { PaintBadge(p, 3); });
    // A white disc that leaves 5 units free on each side.
    add(
        "avatars/icon_mask.png", 128, [](Picture& p) { p.Fill(Circle(128, 128, 123), 0xFFFFFF); }, true);
    // Both sizes use the shape that the rim of the badges is made from, so mask and rim meet
    // exactly.
    for (const auto& [file, side] : {std::pair{"teams_icons/team_icon_mask.png", 256},
                                     std::pair{"teams_icons/small/team_icon_mask.png", 64}})
        add(
            file, side, [](Picture& p) { p.Fill(kShield, 0xFFFFFF); }, true);
}
