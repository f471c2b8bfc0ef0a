// The pictures of the board, its panel and its effects.
#include "art/PictureJobs.h"

void AddTokenAtlas(ContentBuilder& builder);

static void PaintSpark(Picture& p) {
    p.Light(Radial(50, 50, 46,
                   {{0, 0xFFFFFF}, {0.25f, 0xFFF3A0}, {0.6f, Color(0xFF9A20, 0.3f)}, {1, Color(0, 0.f)}}));
    p.Light(Star(50, 50, 44, 7, 4, 1), Radial(50, 50, 44, {{0, 0xFFFFFF}, {1, Color(0xFFE070, 0)}}));
    p.FadeEdges(10);
}

static void PaintNodeCells(Picture& p) {
    p.Fill(Box(1, 1, 126, 126, 14), Color(0x03203C, 0.6f));
}

void AddBoardArt(ContentBuilder& builder) {
    AddTokenAtlas(builder);
    AddPicture(builder, {"interface/light.png", 128, 128, 100, 100, PaintSpark});
    AddPicture(builder, {"interface/playback_s.png", 512, 512, 512, 512, PaintNodeCells});
}
