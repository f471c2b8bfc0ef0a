/*
 * Paints the square backdrop of the shop and six signs of 128 x 128 units, and registers them with
 * the content builder. AddShop is the way in: it pairs each file name with its painter. The tab
 * painters build a thing or a small scene and pass it to one shared helper, which centres,
 * outlines and shades it.
 */
#include "art/Shop.h"

#include "art/Animals.h"
#include "art/PictureJobs.h"
#include "art/Sea.h"

void PaintShopBackdrop(Picture& p) {
    const float side = p.Width();
    p.Fill(Vertical({{0, 0x8CEBF2}, {side * 0.4f, 0x2CA8E0}, {side * 0.8f, 0x1468B8}}));
    p.Light(Radial(side * 0.5f, 0, side * 0.75f, {{0, Color(0xFFFFFF, 0.35f)}, {1, Color(0xFFFFFF, 0)}}));
    // Only the alpha varies here. The sand begins at 0.63 of the side in the middle and at 0.63 +
    // 0.25 * 0.12 = 0.66 at the left and right edges, so it forms a low hill.
    const Mask sand = p.Of(Paint([side](float x, float y) {
        const float aside = x / side - 0.5f;
        return Color(1, 1, 1, Smooth(-0.012f, 0.012f, y / side - 0.63f - aside * aside * 0.12f));
    }));
    p.Fill(sand, Vertical({{side * 0.62f, 0x9CCFC8}, {side * 0.75f, 0xE6D6A2}, {side, 0xFFDF9C}}));
}

namespace {

void Sign(Picture& p, const Picture& thing, float width) {
    p.Put(thing, 64, 64, width);
    p.Outline(0x0A1A40, 2.4f).Shadow(2.5f, 2);
}

void FishTab(Picture& p) {
    Sign(p, Clownfish(p.Scale() * 0.45f), 112);
}
void ThingsTab(Picture& p) {
    Sign(p, Emoji("🏰"), 106);
}
void StonesTab(Picture& p) {
    Picture stones(128, 128, p.Scale());
    stones.Put(Rock({124, p.Scale(), 6}, {0x4A5878, 0xA4B4CC, 0xF0F6FF, 0.2f}), 64, 70, 118);
    Sign(p, stones, 128);
}
void PlantsTab(Picture& p) {
    Sign(p, SeaGrass({118, p.Scale(), 6}, kGreenWeed), 112);
}
void CoralsTab(Picture& p) {
    Picture corals = p.Layer();
    corals.Put(BranchCoral({106, p.Scale(), 4}, kRedCoral), 58, 60, 106);
    corals.Put(Emoji("🐚"), 92, 92, 56);
    Sign(p, corals, 128);
}
void NotForSale(Picture& p) {
    // Ring and bar are joined first, so they are inflated as one body.
    p.Inflate(Ring(64, 64, 48, 15) + Line({{32, 32}, {96, 96}}, 15), {0xA00A30, 0xF83A58, 0xFFB0A0, 0.7f});
    p.Outline(0xFFFFFF, 2.5f).Outline(0x5A0018, 1.5f);
}

}  // namespace

void AddShop(ContentBuilder& builder) {
    const auto add = [&](const char* name, void (*paint)(Picture&)) {
        AddPicture(builder, {std::string("interface/") + name, 128, 128, 128, 128, paint});
    };
    add("icon_tab_fish_2.png", FishTab);
    add("icon_tab_castle_2.png", ThingsTab);
    add("icon_tab_stones_2.png", StonesTab);
    add("icon_tab_seaweed_2.png", PlantsTab);
    add("icon_tab_coral_2.png", CoralsTab);
    add("not_in_shop.png", NotForSale);
    AddPicture(builder, {"interface/dummy_shop_icon.jpg", 512, 512, 512, 512, PaintShopBackdrop, false, 1});
}
