// The friends' window: tabs, buttons and signs for lives that are asked for, sent and taken.
#include "art/Buttons.h"
#include "art/PictureJobs.h"
#include "art/Tools.h"

namespace {

// The heart gets a layer of its own, so that the outline and shadow follow it and not the button
// already painted in p.
void Life(Picture& p, float x, float y, float width) {
    Picture heart = p.Layer();
    heart.Inflate(Heart(x, y, width), {0xA00028, 0xFF2E4A, 0xFFA8A0, 0.9f});
    p.Put(heart.Outline(0x5A0018, 2).Shadow(2, 2));
}

// What happens to a life, written over it
void Ask(Picture& p, float x, float y, float size) {
    // Letters is given a y half a size below the middle of the sign: 60 + 24 = 84 on a tab.
    WhiteSign(p, Letters("?", x, y + size / 2, size));
}
void Send(Picture& p, float x, float y, float size) {
    const float s = size / 2;
    // An arrow pointing up, clockwise from its tip. With size 48 at (64, 60) the tip is at y 36,
    // the head is widest at 62.4 and the shaft ends at 84.
    WhiteSign(p, Polygon({{x, y - s},
                          {x + s, y + s * 0.1f},
                          {x + s * 0.4f, y + s * 0.1f},
                          {x + s * 0.4f, y + s},
                          {x - s * 0.4f, y + s},
                          {x - s * 0.4f, y + s * 0.1f},
                          {x - s, y + s * 0.1f}},
                         2));
}
void Take(Picture& p, float x, float y, float size) {
    WhiteSign(p, Line({{x - size / 2, y}, {x + size / 2, y}}, size * 0.3f) +
                     Line({{x, y - size / 2}, {x, y + size / 2}}, size * 0.3f));
}

// A row pairs a tab with its button. Every sign takes the same x, y and size, with x and y as its
// middle, so that AddFriends can call whichever the row holds.
struct Exchange {
    const char *tab, *button;
    const Clay& face;
    void (*sign)(Picture&, float, float, float);
};
const Exchange kExchanges[] = {
    {"icon_tab_ask_2", "social_ask_button_back", kWaterFace, Ask},
    {"icon_tab_send_2", "social_send_button_back", kLeafFace, Send},
    {"icon_tab_get_2", "social_get_button_back", kSandFace, Take},
};

// 205 x 102 units; a caption covers the lower half.
void ButtonBack(Picture& p, const Clay& face) {
    p.Inflate(Box(4, 3, 197, 94, 24), kGoldRim);
    Picture inner = p.Layer();
    // The face lies 6 units inside the rim on each side, and its rounding is 6 less, 18 against
    // 24, which keeps the gold equally wide round the corners.
    p.Put(inner.Inflate(Box(10, 9, 185, 82, 18), face).Outline(Color(0x4A2600, 0.8f), 1.2f));
    p.Outline(0x0A1A40, 1.6f).Shadow(1.5f, 1.5f);
}

void PaintWaiting(Picture& p) {
    ButtonBack(p, kPebbleFace);
    // The clock is painted on 64 units and shown 76 wide, about 1.19 times as large. The finer
    // scale gives it enough pixels for that.
    Picture clock(64, 64, p.Scale() * 1.2f);
    PaintClock(clock);
    p.Put(clock, 102, 49, 76);
}

// The figure is drawn one unit high around (0, 0), then scaled, then moved. Moving it first would
// scale its position too.
Shape Somebody(float x, float y, float size) {
    return (Circle(0, -0.24f, 0.24f) + Path("M-.45.5Q-.45.06 0 .06T.45.5Z"))
        .Scaled(size, size, 0, 0)
        .Moved(x, y);
}

void PaintInvite(Picture& p) {
    ButtonBack(p, kLeafFace);
    WhiteSign(p, Somebody(84, 50, 58));
    Take(p, 138, 50, 34);
}

void PaintInviteSign(Picture& p) {
    WhiteSign(p, Somebody(50, 64, 84));
    Take(p, 102, 60, 36);
}

void PaintFriend(Picture& p) {
    const Shape tile = Box(5, 5, 118, 118, 24);
    p.Fill(tile, Vertical({{5, 0x7AD0F0}, {123, 0x1C68B4}}));
    Picture person = p.Layer();
    // The shoulders reach down to 76 + 48 = 124, past the tile's lower edge at 123 and into its
    // round corners. Keep trims them to the tile.
    p.Put(person.Fill(Somebody(64, 76, 96), Vertical({{30, 0xF4FCFF}, {123, 0xA8D4EE}})).Keep(tile));
}

void PaintLevelSign(Picture& p) {
    RoundButton(p, 64, 63, 58, kLeafFace);
    // The corners average to (64, 63), the middle of the round button, so the triangle looks
    // centred although its box is not.
    WhiteSign(p, Polygon({{48, 34}, {96, 63}, {48, 92}}, 7));
}

}  // namespace

void AddFriends(ContentBuilder& builder) {
    const auto add = [&](const std::string& name, int width, int height, float shownWidth, float shownHeight,
                         std::function<void(Picture&)> paint) {
        AddPicture(builder,
                   {"interface/" + name + ".png", width, height, shownWidth, shownHeight, std::move(paint)});
    };
    // The painters hold a reference to their row, not a copy. The rows must outlive them, which a
    // table at namespace scope does.
    for (const Exchange& one : kExchanges) {
        add(one.tab, 128, 128, 128, 128, [&one](Picture& p) {
            Life(p, 64, 66, 108);
            one.sign(p, 64, 60, 48);
        });
        add(one.button, 256, 128, 205, 102, [&one](Picture& p) {
            ButtonBack(p, one.face);
            Life(p, 102, 33, 42);
            one.sign(p, 102, 31, 20);
        });
    }
    add("icon_tab_leaderboard_2", 128, 128, 128, 128,
        [](Picture& p) { p.Put(Emoji("🏆"), 64, 64, 112).Outline(0x0A1A40, 2.4f).Shadow(2.5f, 2); });
    add("social_clock_icon", 256, 128, 205, 102, PaintWaiting);
    add("social_invite_button", 256, 128, 205, 102, PaintInvite);
    add("icon_invite", 128, 128, 128, 128, PaintInviteSign);
    add("social_friend_icon", 128, 128, 128, 128, PaintFriend);
    add("social_level_icon", 64, 64, 128, 128, PaintLevelSign);
    // This is the same box as the tile in PaintFriend; change both together, or the mask no longer
    // fits the icon.
    AddPicture(builder, {"interface/friend_icon_alpha.jpg", 256, 256, 128, 128,
                         [](Picture& p) { p.Fill(Box(5, 5, 118, 118, 24), 0xFFFFFF); }});
}
