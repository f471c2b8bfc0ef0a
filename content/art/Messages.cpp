// What speaks to the player: the dolphin beside the tutorial's messages, its arrow, and the news.
#include "art/Animals.h"
#include "art/Buttons.h"
#include "art/PictureJobs.h"
#include "art/Sea.h"
#include "art/Tools.h"

namespace {

// 300 x 300 units; the corner of the message box lies at 154, 75. The lines of the message reach to 90, from
// 145 downwards: that part stays clear.
void PaintMascot(Picture& p) {
    PutAnimal(p, Dolphin, 181, 112, 206, -13);
}

// Its tip touches the middle of the right edge, which is what it points at.
void PaintArrow(Picture& p) {
    const Shape arrow = Polygon({{5, 70}, {44, 70}, {44, 38}, {102, 96}, {44, 154}, {44, 122}, {5, 122}}, 7);
    p.Inflate(arrow, {0xD02A00, 0xFF8A14, 0xFFF08A, 0.9f, 16});
    p.Outline(0xFFFFFF, 3).Outline(0x5A1400, 2.2f);
}

// The message stands over the upper part, in the player's language.
void PaintNews(Picture& p) {
    const Shape frame = Box(4, 4, p.Width() - 8, p.Height() - 8, 44);
    Picture view = p.Layer();
    view.Fill(Color(0x000000));
    Sea sea(view, {0xC0FFF4, 0x1C9CE0, 0x083C92});
    sea.Water().Hills(260, 0.7f, 3, 0.4f).Rays(5, 0.9f).Floor(395, 0xFFE0A0);
    sea.Stand(FanCoral(sea.Grown(230, 9), kRedCoral), 70, 440, 0.15f)
        .Stand(BranchCoral(sea.Grown(190, 4), kYellowCoral), 190, 446, 0.1f);
    sea.Stand(BranchCoral(sea.Grown(220, 12), kPinkCoral), 890, 440, 0.12f)
        .Stand(TubeSponge(sea.Grown(160, 5), kPurpleCoral), 780, 446, 0.1f);
    sea.Stand(SeaGrass(sea.Grown(130, 3), kGreenWeed), 940, 464, 0.05f)
        .Stand(SeaGrass(sea.Grown(120, 5), kGreenWeed), 30, 464, 0.05f);
    sea.Bubbles(330, 380, 6, 1).Bubbles(720, 360, 7, 2);
    PutAnimal(view, Dolphin, 172, 308, 226, -6);
    PutAnimal(view, Clownfish, 480, 372, 165);
    PutAnimal(view, Turtle, 655, 352, 150);
    PutAnimal(view, PurpleTang, 830, 262, 150, 6);
    p.Put(view.Keep(frame));
    Picture rim = p.Layer();
    p.Put(rim.Inflate(p.Of(frame) - p.Of(frame).Grown(-9), kGoldRim).Outline(0x0A1A40, 2));
}

}  // namespace

void AddMessages(ContentBuilder& builder) {
    AddPicture(builder, {"interface/tutorial_dolphin.png", 256, 256, 300, 300, PaintMascot});
    AddPicture(builder, {"interface/tutorial_arrow_4.png", 256, 256, 108, 192, PaintArrow});
    AddPicture(builder, {"interface/news_teams.png", 1024, 512, 972, 486, PaintNews, false, 1.5f});
}
