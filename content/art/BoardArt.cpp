// The pictures of the board, its panel and its effects.
#include "art/PictureJobs.h"

static void PaintTest(Picture& p) {
    p.Inflate(Circle(32, 31, 26), Clay::Of(0xE8283C))
        .Put(Emoji("🐙"), 32, 33, 40)
        .Outline(0x5A0010, 1)
        .Shadow();
}

void AddBoardArt(ContentBuilder& builder) {
    AddPicture(builder, {"interface/test.png", 256, 256, 64, 64, PaintTest});
}
