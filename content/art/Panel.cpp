// The panel beside the board, and the tools that are offered before, during and after a level.
#include <cmath>

#include "art/Buttons.h"
#include "art/PictureJobs.h"
#include "art/Tokens.h"
#include "art/Tools.h"

namespace {

// ---- The panel

// 230 x 1050 units. At the top the button for leaving looks out. Below it come the goals, 154 wide, and from
// the moves on the wider tools: the edge follows.
constexpr float kPanelTop = 44;

Shape PanelOutline(float inset) {
    const float top = kPanelTop + inset, upper = 162 - inset, lower = 194 - inset, low = 1050 - inset;
    char d[300];
    std::snprintf(
        d, sizeof d,
        "M-40 %.1fH%.1fQ%.1f %.1f %.1f %.1fV340C%.1f 385 %.1f 372 %.1f 420V%.1fQ%.1f %.1f %.1f %.1fH-40Z",
        top, upper - 26, upper, top, upper, top + 26, upper, lower, lower, low - 26, lower, low, lower - 26,
        low);
    return Path(d);
}

void PaintPanel(Picture& p) {
    p.Fill(PanelOutline(0), Vertical({{0, 0x9AF4F4}, {300, 0x34B0DC}, {1050, 0x1266B4}}));
    p.Fill(PanelOutline(3.5f), Vertical({{0, 0x1E7CB8}, {500, 0x125492}, {1050, 0x0A3268}}));
    p.Fill(PanelOutline(8), Vertical({{0, 0x1A6CA8}, {500, 0x0F4A84}, {1050, 0x082C5E}}));
    // Wells for the two goals, the moves and the tools
    const auto well = [&](float x, float y, float width, float height, float rounding) {
        const Shape shape = Box(x, y, width, height, rounding);
        p.Fill(shape, Vertical({{y, Color(0x041E40, 0.72f)}, {y + height, Color(0x0A3A6C, 0.6f)}}));
        p.Fill(p.Of(shape) - p.Of(shape).Grown(-2).Moved(0, -1.2f),
               Vertical({{y, Color(0x021026, 0.7f)},
                         {y + height * 0.6f, Color(0x3A94CC, 0.35f)},
                         {y + height, Color(0x7AD8F8, 0.7f)}}));
    };
    well(7, 52, 141, 330, 22);
    well(-30, 389, 213, 71, 26);
    well(13, 466, 164, 576, 60);
    // Between the goals, close under the first one's number
    p.Over(p.Of(Line({{24, 217.5f}, {131, 217.5f}}, 2)), Paint([](float x, float) {
               return Color(0x7AD8F8, 0.55f * Smooth(20, 60, x) * Smooth(135, 95, x));
           }));
    // Many levels have one goal only: a starfish and bubbles, pressed into the glass, keep its place
    const Color print(0x8ADCFF, 0.2f);
    p.Fill(Star(77, 294, 40, 23, 5, 9), print);
    p.Fill(Ring(116, 252, 8, 3) + Ring(126, 270, 4, 2.5f) + Ring(34, 340, 6, 3), print);
    // A wet shine along the left part of the glass
    p.Over(p.Of(Path("M0 56H120Q60 62 30 96T0 190Z")).Soft(5), Color(0xFFFFFF, 0.16f));
    p.Shadow(2, 7, Color(0x02122A, 0.7f));
    p.Keep(p.Of(Paint([](float x, float) { return Color(1, 1, 1, Smooth(229, 208, x)); })));
}

// On 140 x 140 units. The lower right belongs to the badge with the count, so tools point away from it.
void ToolButton(Picture& p, bool isLit, const std::function<void(Picture&)>& tool) {
    RoundButton(p, 70, 69, 58, isLit ? kSandFace : kWaterFace);
    Picture picture = p.Layer();
    tool(picture);
    p.Put(picture.Shadow(3, 2));
    if (isLit)
        p.Glow(Color(0xFFF07A, 1), 7).FadeEdges(4);
    else
        p.Shadow(3, 3);
}

void HarpoonTool(Picture& p) {
    PaintHarpoon(p, {27, 108, 102, 45, 1.35f});
}
void TridentTool(Picture& p) {
    PaintTrident(p, {34, 103, 92, 45, 1.2f});
}
void GloveTool(Picture& p) {
    PaintGlove(p, 44, 114, 82);
}

// What is left, beside its number at the very edge of the screen: it keeps away from that edge.
std::function<void(Picture&)> AtScreenEdge(void (*sign)(Picture&)) {
    return [sign](Picture& p) {
        Picture one(64, 64, p.Scale());
        sign(one);
        p.Put(one, 36, 32, 56);
    };
}

// A tab behind the panel: its lower half is covered.
void PaintLeaveButton(Picture& p) {
    p.Inflate(Box(6, 4, 138, 170, 40), {0x9A5A00, 0xFFC83A, 0xFFF8C8, 0.9f, 9});
    Picture face = p.Layer();
    face.Inflate(Box(14, 12, 122, 170, 33), {0xB00A30, 0xFF4658, 0xFFB8A8, 0.6f, 24});
    p.Put(face.Outline(Color(0x4A2600, 0.8f), 1.5f));
    // An arrow that leaves through a door
    const Shape door = Curve("M72 25H58Q50 25 50 33V58Q50 66 58 66H72", 8);
    const Shape arrow =
        Line({{66, 45.5f}, {90, 45.5f}}, 8.5f) + Polygon({{86, 30}, {105, 45.5f}, {86, 61}}, 3);
    p.Fill((door + arrow).Moved(0, 2.5f), Color(0x6A0020, 0.7f)).Fill(door + arrow, 0xFFFFFF);
    p.Outline(0x0A1A40, 2).Shadow(0, 3);
}

void PaintTick(Picture& p) {
    p.Inflate(Line({{13, 34}, {27, 48}, {51, 17}}, 12), {0x0A8A2A, 0x4AE85A, 0xEAFFC0, 0.9f});
    p.Outline(0xFFFFFF, 2.2f).Outline(0x06401A, 1.8f);
}

// 140 x 140 units. The game draws the charge as a green arc between 0.4 and 0.475
// of the width from the middle.
void PaintDial(Picture& p) {
    p.Inflate(Circle(70, 70, 68.5f), {0x9A5A00, 0xFFC83A, 0xFFF8C8, 0.8f, 3});
    p.Fill(Circle(70, 70, 66.8f), 0x06204A);
    Picture face = p.Layer();
    face.Inflate(Circle(70, 70, 55.2f), {0x0A2A6A, 0x1A5CB0, 0x70D0F8, 0.35f, 26});
    p.Put(face);
    p.Fill(Radial(70, 70, 46, {{0, Color(0xFFFFFF, 0.55f)}, {1, Color(0x80E0FF, 0)}}));
    p.Outline(0x0A1A40, 1);
}

void PaintDialGlow(Picture& p) {
    p.Light(Radial(86, 86, 86,
                   {{0.5f, Color(0x000000, 0)},
                    {0.7f, Color(0x60FF90, 0.35f)},
                    {0.78f, Color(0xF0FFD0, 0.95f)},
                    {0.86f, Color(0x70FFA0, 0.4f)},
                    {0.97f, Color(0x000000, 0)}}));
    for (int i = 0; i < 12; ++i)
        p.Light(p.Of(Star(86, 19, 9, 1.8f, 4, 0.4f).Turned(30.f * i, 86, 86)).Soft(0.4f),
                Color(0xFFFFFF, 0.8f));
    p.FadeEdges(6);
}

// ---- Before and after a level

void PaintBanner(Picture& p) {
    // Shown 1920 x 500 units, and wider on wide screens: nothing here minds being stretched.
    p.Fill(Box(0, 20, 1920, 460),
           Vertical(
               {{20, Color(0x1C84DC, 0.95f)}, {250, Color(0x1058B4, 0.92f)}, {480, Color(0x0A3488, 0.95f)}}));
    p.Fill(Box(0, 22, 1920, 120), Vertical({{22, Color(0x6AD0FF, 0.25f)}, {142, Color(0x6AD0FF, 0)}}));
    for (const float y : {20.f, 470.f}) {
        p.Fill(Box(0, y - 4, 1920, 18), 0x06204A);
        p.Fill(Box(0, y, 1920, 10), Vertical({{y, 0xFFF6B0}, {y + 4, 0xFFC62A}, {y + 10, 0xB86A00}}));
    }
    p.Shadow(4, 9, Color(0x02122A, 0.8f));
}

void PaintBadge(Picture& p) {
    p.Inflate(Circle(56, 55, 50), {0xB8C8E0, 0xFFFFFF, 0xFFFFFF, 0.5f});
    Picture face = p.Layer();
    p.Put(face.Inflate(Circle(56, 55, 42.5f), {0x8A0A3A, 0xF0305A, 0xFF9AA0, 0.7f, 22}));
    p.Outline(0x3A0620, 1.5f).Shadow(2, 2);
}

// Tools in their purchase dialogs, on 256 x 256 units; a badge covers the lower right corner.
void PaintOffer(Picture& p, const std::function<void(Picture&)>& tool, const Color& light) {
    tool(p);
    p.Glow(Color(0xFFFFFF, 0.9f), 6, 1.2f);
    Radiance(p, light);
}

void PaintMore(Picture& p, const std::string& number, void (*sign)(Picture&)) {
    Picture picture(64, 64, p.Scale() * 3);
    sign(picture);
    p.Put(picture, 135, 108, 186);
    Picture text = p.Layer();
    PaintLettering(text, number, 135, 246, 82, {0x18A030, 0x6CF04A, 0xF8FFC0, 0.9f, 8});
    p.Put(text.Outline(0xFFFFFF, 4).Outline(0x06401A, 5));
    Radiance(p, 0xFFE070);
}

void PaintBooster(Picture& p, void (*token)(Picture&)) {
    Picture body(64, 64, p.Scale() * p.Width() / 64);
    token(body);
    body.FadeEdges(2.5f);
    p.Put(body, p.Width() / 2, p.Height() / 2, p.Width() * 0.97f);
    p.Shadow(p.Width() * 0.012f, p.Width() * 0.014f);
}

void PaintFourBlasts(Picture& p) {
    void (*const blasts[])(Picture&) = {PaintBomb, PaintMine, PaintDynamite, PaintTorpedo};
    for (int i = 0; i < 4; ++i) {
        Picture one(64, 64, p.Scale() * 1.5f);
        blasts[i](one);
        const float width = 72 + 8.f * i;
        p.Put(one, 48 + 96.f * i, 48, width);
    }
}

}  // namespace

void AddPanel(ContentBuilder& builder) {
    const auto add = [&](const char* name, int width, int height, float shownWidth, float shownHeight,
                         std::function<void(Picture&)> paint) {
        AddPicture(builder, {std::string("interface/") + name, width, height, shownWidth, shownHeight,
                             std::move(paint)});
    };
    add("leftpanel_4_s.png", 256, 1024, 230, 1050, PaintPanel);
    add("button_panel_updown.png", 128, 128, 150, 150, PaintLeaveButton);
    add("playpanel_check.png", 64, 64, 64, 64, PaintTick);
    add("radial_prism_back.png", 128, 128, 140, 140, PaintDial);
    add("radial_prism_glow.png", 256, 256, 172, 172, PaintDialGlow);
    add("prism.png", 128, 128, 64, 64, PaintPrism);
    add("fishka_arrows.png", 128, 128, 64, 64, PaintMoves);
    add("fishka_arrows_s.png", 64, 64, 64, 64, AtScreenEdge(PaintMoves));
    add("clocks.png", 128, 128, 64, 64, PaintClock);
    add("clocks_s.png", 64, 64, 64, 64, AtScreenEdge(PaintClock));

    struct Tool {
        const char* name;
        void (*paint)(Picture&);
    };
    for (const Tool& tool : {Tool{"playpanel_bonus_1", HarpoonTool}, Tool{"playpanel_bonus_2", TridentTool},
                             Tool{"playpanel_bonus_3", GloveTool}})
        for (const bool isLit : {false, true})
            add((tool.name + std::string(isLit ? "_a.png" : ".png")).c_str(), 128, 128, 140, 140,
                [=](Picture& p) { ToolButton(p, isLit, tool.paint); });

    add("bonus_list_back.png", 1024, 256, 1920, 500, PaintBanner);
    add("bonus_num_back.png", 128, 128, 112, 112, PaintBadge);
    add("bonus_mine_s.png", 256, 256, 256, 256, [](Picture& p) { PaintBooster(p, PaintMine); });
    add("bonus_dyna_s.png", 256, 256, 256, 256, [](Picture& p) { PaintBooster(p, PaintDynamite); });
    add("bonus_prism_s.png", 256, 256, 256, 256, [](Picture& p) { PaintBooster(p, PaintPrism); });
    add("map_bonuses.png", 512, 128, 384, 96, PaintFourBlasts);

    add("harpoon_2.png", 256, 256, 256, 256, [](Picture& p) {
        PaintOffer(
            p,
            [](Picture& q) {
                PaintHarpoon(q, {46, 222, 236, 42, 1.35f});
            },
            0x60D0FF);
    });
    add("trident_2.png", 256, 256, 256, 256, [](Picture& p) {
        PaintOffer(
            p,
            [](Picture& q) {
                PaintTrident(q, {46, 224, 240, 42, 1.3f});
            },
            0xFFD050);
    });
    add("glove.png", 256, 256, 256, 256, [](Picture& p) {
        PaintOffer(
            p, [](Picture& q) { PaintGlove(q, 84, 226, 172); }, 0xFF90C0);
    });
    add("add_turns_icon_3.png", 256, 256, 270, 270, [](Picture& p) { PaintMore(p, "+5", PaintMoves); });
    add("add_time_icon_2.png", 256, 256, 270, 270, [](Picture& p) { PaintMore(p, "+30", PaintClock); });
}
