/*
 * Draws tools, signs, lettering and rays into a picture that the caller owns. Harpoon and trident
 * are written in coordinates of their own, and each part passes through one helper that sizes,
 * turns and places it before it is inflated. They and the glove are put together and outlined
 * apart from the target, so that what is already painted there gets no outline. The arrows and the
 * clock draw straight into the target and outline it as a whole.
 */
#include "art/Tools.h"

#include <cmath>

#include "art/Tokens.h"

namespace {

const Clay kSteel{0x3A4C78, 0xAEC2E4, 0xFFFFFF, 1};
const Clay kWood{0x6E3008, 0xD0803A, 0xFFD09A, 0.5f};

// Tools are written with their tip at 0, 0, 100 units long and pointing down.
Shape Aimed(const Shape& shape, const Aim& aim) {
    // Scaling and turning about 0, 0 leave the tip in place, so the move at the end puts it
    // exactly on the aim. A length of 50 with stout 1.2 scales by 0.6 across and 0.5 along.
    return shape.Scaled(aim.length / 100 * aim.stout, aim.length / 100, 0, 0)
        .Turned(aim.degrees, 0, 0)
        .Moved(aim.x, aim.y);
}

void Rim(Picture& p, const Aim& aim) {
    p.Outline(0x0E1234, aim.length * 0.013f + 0.3f);
}

}  // namespace

void PaintHarpoon(Picture& p, const Aim& aim) {
    Picture tool = p.Layer();
    const auto add = [&](const Shape& shape, const Clay& clay) { tool.Inflate(Aimed(shape, aim), clay); };
    // Rope, shaft with brass rings, barbed head
    add(Curve("M0 -94C22 -108 30 -82 14 -76S-16 -64 3 -54", 3.6f), {0xA07A40, 0xF4DCA0, 0xFFFFFF, 0.2f});
    add(Box(-3.4f, -97, 6.8f, 78, 3), kWood);
    add(Ring(0, -97, 5, 3), kSteel);
    for (const float y : {-84.f, -56.f, -30.f}) add(Box(-5, y, 10, 6, 2), kGold);
    // Its socket reaches up to -27 and the shaft ends at -19, so the head must come later to cover
    // the joint.
    add(Path("M0 0Q4 -10 14 -25L15.5 -35 4.5 -27V-22H-4.5V-27L-15.5 -35 -14 -25Q-4 -10 0 0Z"), kSteel);
    tool.Over(Aimed(Line({{0, -5}, {0, -24}}, 1.6f), aim), Color(0xFFFFFF, 0.7f));
    Rim(tool, aim);
    p.Put(tool);
}

void PaintTrident(Picture& p, const Aim& aim) {
    Picture tool = p.Layer();
    const auto add = [&](const Shape& shape, const Clay& clay) { tool.Inflate(Aimed(shape, aim), clay); };
    add(Box(-3.6f, -99, 7.2f, 50, 3.5f), kGold);
    for (const float y : {-92.f, -72.f}) add(Box(-5.5f, y, 11, 6, 2.5f), {0x0A4AA0, 0x2EA0FF, 0xD0F4FF, 1});
    const Shape prong = Path("M-3.2 -56V-20L-8.5 -18 0 0 8.5 -18 3.2 -20V-56Z");
    // The outer prongs end higher, so the middle tip is the lowest point of a leaning trident too
    const Shape outer = Path(
        "M0 -62C-15 -62 -22 -56 -22 -46V-33L-26 -31.5 -18.8 -15 -11.6 -31.5 -15.600 -33V-45C-15.6 -51 -11 "
        "-54.5 0 -54.5Z");
    // One side is drawn and mirrored about the axis. Its tip at -18.8, -15 stays above the middle
    // one up to a lean of about 38 degrees at stout 1.
    add(outer + outer.Scaled(-1, 1, 0, 0), kGold);
    add(prong, kGold);
    add(Circle(0, -58, 7.5f), kGold);
    add(Circle(0, -58, 4.7f), {0x0A4AA0, 0x2EA0FF, 0xD0F4FF, 1});
    Rim(tool, aim);
    p.Put(tool);
}

void PaintGlove(Picture& p, float tipX, float tipY, float size) {
    Picture hand(256, 256, 1);
    hand.Put(Emoji("👇"), 128, 128, 256);
    hand.Recolor(0x5A0020, 0xC80A2E, 0xFF6A50);
    Picture glove(256, 300, 1);
    glove.Put(hand, 128, 172, 256);
    // The cuff
    Picture cuff = glove.Layer();
    cuff.Inflate(Box(42, 22, 160, 52, 16), {0xB8C4E0, 0xFFFFFF, 0xFFFFFF, 0.6f, 14});
    cuff.Over(Box(42, 40, 160, 16), Vertical({{40, 0x3AA0FF}, {56, 0x0A50C0}}));
    glove.Put(cuff);
    glove.Outline(0x4A0620, 4.5f);
    // In that picture the tip of the finger lies at 150, 285 units; turned about it,
    // the hand leans to the right.
    constexpr float kLean = 24;
    const float unit = size / 256, radians = kLean * 3.14159265f / 180;
    // Put places a picture by its middle, here 128, 150, so this is the way from the fingertip to
    // that middle, turned by the lean below. For size 128 it is 11, -67.5, which turns into about
    // 37.5, -57.2.
    const float dx = -(128.f - 150) * unit, dy = (150.f - 285) * unit;  // mirrored
    p.Put(glove, tipX + dx * std::cos(radians) - dy * std::sin(radians),
          tipY + dx * std::sin(radians) + dy * std::cos(radians), -size, kLean);
}

void PaintMoves(Picture& p) {
    const Clay colors[] = {{0x0A8A3A, 0x3CE070, 0xE0FFC0, 0.8f}, {0xC06A00, 0xFFC022, 0xFFF4B0, 0.8f}};
    for (int i = 0; i < 2; ++i) {
        // The pieces join into one text: the space after the last 19 keeps it apart from the 24.
        const Shape arrow = Path(
            "M7 33C7 18 20 8 35 10L34 3.5Q34 1 37 2.5L54 13Q56 15 54 17L38 29Q35 30 35.5 27.5L36 21C27 19 19 "
            "24 18.5 33"
            "Q18 37 12.5 37 7 37 7 33Z");
        p.Inflate(arrow.Turned(180.f * i, 32, 32), colors[i]);
    }
    p.Outline(0x062038, 1.8f);
}

void PaintClock(Picture& p) {
    p.Put(Emoji("⏰"), 32, 32, 58);
    p.Outline(0x3A0620, 1.6f);
}

void PaintLettering(Picture& p, const std::string& text, float x, float y, float size, const Clay& clay) {
    const float spacing = size * 0.04f, all = LettersWidth(text, size, spacing);
    Shape letters;
    float left = x - all / 2;
    int number = 0;
    for (size_t i = 0; i < text.size();) {
        // Takes a whole UTF-8 character: bytes of the form 10xxxxxx continue the one before, so a
        // letter of two bytes is not split.
        size_t next = i + 1;
        while (next < text.size() && (text[next] & 0xC0) == 0x80) ++next;
        const std::string letter = text.substr(i, next - i);
        const float width = LettersWidth(letter, size, spacing);
        // Letters lean by 3 degrees in turn, and the move below lifts or lowers them: at size 50
        // by 1.8 units. A space draws nothing but still counts.
        const float middle = left + width / 2, tilt = number % 2 ? 3.f : -3.f;
        if (letter != " ")
            letters =
                letters +
                Letters(letter, middle, y, size).Turned(tilt, middle, y).Moved(0, -tilt * size * 0.012f);
        left += width + spacing;
        i = next, ++number;
    }
    p.Inflate(letters, clay);
}

void Radiance(Picture& p, const Color& color) {
    constexpr int kRays = 12;
    const Point middle{p.Width() / 2, p.Height() / 2};
    Picture light = p.Layer();
    p.Under(light.Fill(Paint([&](float x, float y) {
        // Measured in halves of the picture, so the light becomes an ellipse if the picture is not
        // square.
        const float dx = x / middle.x - 1, dy = y / middle.y - 1, far = std::hypot(dx, dy);
        // A whole number of rays makes the cosine meet itself where atan2 jumps from pi to -pi; a
        // fraction would leave a seam.
        const float ray = Smooth(-0.25f, 0.25f, std::cos(kRays * std::atan2(dy, dx) + 0.8f));
        const float shine = Smooth(0.62f, 0, far);
        // It takes on the colour of the windows as it fades, or yellow would turn grey there.
        return Mix(Mix(color, 0x9AE0FF, Smooth(0.2f, 0.8f, far)), 0xFFFFFF, 0.8f * Smooth(0.45f, 0, far))
            .Alpha(std::max(shine, (0.2f + 0.7f * ray) * Smooth(0.98f, 0.3f, far)));
    })));
}
