// What windows are made of: frames of corners and edges, title tabs, and the outlines of shop tiles.
#include "art/Buttons.h"
#include "art/PictureJobs.h"
#include "art/Reef.h"

namespace {

// The left half of a window. The game repeats the pixels at its inner corner, so everything here keeps to
// lines along the outline and is even further inside.
struct Frame {
    float width, height, margin, rounding, rim;
    Shape At(float inset) const {
        return Box(margin + inset, margin + inset, 2 * (width - margin - inset),
                   height - 2 * (margin + inset), rounding - inset);
    }
};
constexpr Frame kWindow{256, 512, 9, 58, 13};
constexpr Frame kDialog{128, 256, 6, 40, 9};

// Paints a whole window and keeps its left half, so that the light on the rim is right up to the cut.
void LeftHalf(Picture& p, void (*paint)(Picture&)) {
    Picture whole(p.Width() * 2, p.Height(), p.Scale());
    paint(whole);
    p.Put(whole, p.Width(), p.Height() / 2, p.Width() * 2);
}

void Rim(Picture& p, const Frame& frame) {
    p.Inflate(p.Of(frame.At(0)) - p.Of(frame.At(frame.rim)), kGoldRim);
    const float line = frame.rim * 0.13f;
    p.Fill(p.Of(frame.At(frame.rim - line)) - p.Of(frame.At(frame.rim + line)), 0x5A2E00);
    p.Outline(0x0A1A40, frame.rim * 0.16f);
}

// The game paints its own blue where the mask is white. What is seen of this body are the lines near the rim,
// where the mask lets it through.
void PaintWindow(Picture& p) {
    p.Fill(kWindow.At(0), 0xA8F0FF);
    p.Fill(p.Of(kWindow.At(kWindow.rim)) - p.Of(kWindow.At(kWindow.rim + 5)), 0x06246E);
    Rim(p, kWindow);
    p.Shadow(2, 4, Color(0x02122A, 0.7f));
}

void PaintWindowMask(Picture& p) {
    p.Fill(kWindow.At(kWindow.rim + 1), Color(0x686868));                   // a dark line under the rim
    p.Fill(p.Of(kWindow.At(kWindow.rim + 5)).Soft(0.8f), Color(0xB0B0B0));  // then a light one
    p.Fill(p.Of(kWindow.At(kWindow.rim + 9)).Soft(0.8f), Color(0xFFFFFF));
}

// Many messages are a line or two long: a pale sea floor furnishes what they leave free. Text and buttons
// stand over it. The sand is level in the middle, which is stretched.
void PaintFloor(Picture& p) {
    Picture floor = p.Layer();
    const auto plant = [&](const Picture& picture, float x, float size) {
        floor.Put(picture, x, 222 - size / 2, size);
    };
    plant(SeaGrass({108, p.Scale(), 3}, kTealWeed), 38, 108);
    plant(BranchCoral({80, p.Scale(), 5}, kPinkCoral), 82, 80);
    floor.Fill(Path("M0 198Q70 213 128 213H256V256H0Z"), Vertical({{198, 0xFFEFB8}, {242, 0xF4D890}}));
    p.Put(floor.Keep(kDialog.At(kDialog.rim)), 0.5f);
}

void PaintDialog(Picture& p) {
    p.Fill(kDialog.At(0), 0xEAF8FF);
    PaintFloor(p);
    p.Fill(p.Of(kDialog.At(kDialog.rim)) - p.Of(kDialog.At(kDialog.rim + 8)).Soft(2.2f), 0xA4DCF6);
    Rim(p, kDialog);
    p.Shadow(1.5f, 3, Color(0x02122A, 0.7f));
}

// The game fills its text buttons itself, with corners 30 units round. This lies over such a fill: a dark
// line and a shadow around it, a shine and a thick lower side within.
void PaintButtonEdge(Picture& p) {
    const Mask button = p.Of(Box(10, 10, p.Width() - 20, p.Height() - 20, 30));
    Picture around = p.Layer();
    around.Fill(button.Grown(2), 0x0A1A40).Shadow(3.5f, 3.5f, Color(0x02122A, 0.6f));
    p.Put(around.Keep(button.Grown(-0.7f).Inverse()));
    p.Fill(button - button.Moved(0, -6), Color(0x00283A, 0.3f));
    p.Fill((button.Grown(-3) - button.Grown(-5.5f).Moved(0, 1)).Soft(0.5f),
           Vertical({{12, Color(0xFFFFFF, 0.5f)}, {34, Color(0xFFFFFF, 0)}}));
}

// ---- The teams' screens: greys, which the game multiplies by blue

const Color kPanel = 0xE4E4E4;

void PaintPanel(Picture& p) {
    p.Fill(kWindow.At(0), Color(0xFFFFFF));
    p.Fill(kWindow.At(6), Color(0x8A8A8A)).Fill(kWindow.At(9), kPanel);
    p.Outline(0x303030, 2).Shadow(2, 4, Color(0x000000, 0.6f));
}

void PaintSunkenPanel(Picture& p) {
    const Mask well = p.Of(kWindow.At(0));
    p.Fill(well, Color(0xFFFFFF));
    p.Fill(p.Of(kWindow.At(2.5f)), Color(0x7A7A7A));
    p.Fill(p.Of(kWindow.At(7)).Soft(3), Color(0xA8A8A8));
}

// Rows that scroll in the sunken panel vanish under this.
void PaintSunkenEdge(Picture& p) {
    p.Fill(kPanel);
    p.Cut(kWindow.At(0));
}

// Shown 600 x 100 units over a window and 240 x 110 as a tab of the shop: painted for the size between.
Shape TabOutline(float width, float inset) {
    const float left = 5 + inset, right = width - left, top = 5 + inset, low = 101 - inset;
    return Polygon({{left + 20, top}, {right - 20, top}, {right, low}, {left, low}}, 26 - inset);
}

void PaintTab(Picture& p, const Clay& rim, const Clay& face) {
    const float width = p.Width();
    p.Inflate(TabOutline(width, 0), rim);
    Picture inner = p.Layer();
    inner.Inflate(TabOutline(width, 8), face);
    p.Put(inner.Outline(Color(0x4A2600, 0.8f), 1.3f));
    p.Outline(0x0A1A40, 1.8f).Shadow(1.5f, 1.5f);
}

// The right half of a strip under a list; the game mirrors it.
void PaintBottomLine(Picture& p) {
    const Shape strip = Box(-200, 8, 200 + p.Width() - 14, 100, 40),
                inner = Box(-200, 17, 200 + p.Width() - 23, 82, 32);
    p.Fill(strip, Vertical({{8, 0xFFF6B0}, {30, 0xFFC83A}, {90, 0xE89A10}, {108, 0xB86A00}}));
    p.Fill(inner, Vertical({{17, 0x0A3A9A}, {28, 0x1258C4}, {98, 0x1C86E8}}));
    p.Over(p.Of(inner) - p.Of(inner).Grown(-1.6f), Color(0x5A2E00, 0.9f));
    p.Outline(0x0A1A40, 2).Shadow(2, 3);
}

void PaintTextButton(Picture& p, const Clay& face) {
    p.Inflate(Box(5, 5, 502, 114, 50), kGoldRim);
    Picture inner = p.Layer();
    p.Put(inner.Inflate(Box(13, 13, 486, 98, 43), face).Outline(Color(0x4A2600, 0.8f), 1.5f));
    p.Outline(0x0A1A40, 2).Shadow(2, 2);
}

void PaintTileOutline(Picture& p) {
    const float side = p.Width(), margin = side * 0.012f;  // WinM3ShopIcon knows it too
    p.Fill(p.Of(Box(margin, margin, side - 2 * margin, side - 2 * margin, side * 0.12f)).Soft(side * 0.004f),
           0xFFFFFF);
}

}  // namespace

void AddFrames(ContentBuilder& builder) {
    const auto half = [](void (*paint)(Picture&)) { return [paint](Picture& p) { LeftHalf(p, paint); }; };
    AddPicture(builder, {"interface/window_style_win_s.png", 256, 512, 256, 512, half(PaintWindow)});
    AddPicture(builder,
               {"interface/window_style_mask_common_s.png", 256, 512, 256, 512, half(PaintWindowMask), true});
    AddPicture(builder, {"interface/window_style_dialog.png", 128, 256, 128, 256, half(PaintDialog)});
    AddPicture(builder, {"interface/button_edge.png", 64, 128, 42, 84, half(PaintButtonEdge)});
    AddPicture(builder, {"interface/window_style_bottom_line_2.png", 512, 128, 700, 120, PaintBottomLine});
    AddPicture(builder, {"interface/tab_active.png", 512, 128, 420, 106, [](Picture& p) {
                             PaintTab(p, kGoldRim, {0xA8D8EE, 0xE8FAFF, 0xFFFFFF, 0.5f, 12});
                         }});
    AddPicture(
        builder,
        {"interface/tab_inactive.png", 256, 128, 240, 106, [](Picture& p) {
             PaintTab(p, {0x06307A, 0x2A8AD8, 0x9AE8FF, 0.7f, 6}, {0x08327A, 0x1660B8, 0x4AB0F0, 0.4f, 14});
         }});
    AddPicture(builder, {"interface/window_style_win_v2.png", 256, 512, 256, 512, half(PaintPanel)});
    AddPicture(builder,
               {"interface/window_style_win_v2_inv.png", 256, 512, 256, 512, half(PaintSunkenPanel)});
    AddPicture(builder,
               {"interface/window_style_win_v2_inv_mask.png", 256, 512, 256, 512, half(PaintSunkenEdge)});
    for (const auto& [name, face] :
         {std::pair{"green", kLeafFace}, std::pair{"gray", kPebbleFace}, std::pair{"red", kCoralFace}})
        AddPicture(builder, {std::string("interface/button_") + name + ".png", 512, 128, 512, 128,
                             [face = face](Picture& p) { PaintTextButton(p, face); }});
    AddPicture(builder, {"interface/shop_item_alpha.png", 256, 256, 256, 256, PaintTileOutline});
    AddPicture(builder, {"interface/shop_item_buy_alpha.png", 512, 512, 512, 512, PaintTileOutline});
}
