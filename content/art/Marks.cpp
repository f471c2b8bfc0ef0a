// Marks on cells.
#include "art/Tokens.h"

namespace {

// The mouth of a teleport: a ring of light around dark water, with light beneath it. The ring reaches so far
// above and below y.
void Mouth(Picture& p, const Clay& clay, const Color& light, float y, float reach) {
    const float bottom = y + 2 * reach;
    p.Fill(p.Of(Polygon({{8, y}, {56, y}, {50, bottom}, {14, bottom}}, 2)).Soft(1),
           Vertical({{y, light.Alpha(0.85f)}, {bottom, light.Alpha(0)}}));
    p.Fill(Ellipse(32, y, 25, 0.75f * reach),
           Radial(32, y, 25, {{0, 0xFFFFFF}, {0.45f, light}, {1, Mix(light, 0x04103A, 0.75f)}}));
    Picture rim = p.Layer();
    rim.Inflate(p.Of(Ellipse(32, y, 29.5f, reach)) - p.Of(Ellipse(32, y, 21, 0.5f * reach)), clay);
    p.Put(rim.Outline(0x0A0A30, 1.2f));
}

void PaintSelection(Picture& p) {
    const Mask ring = p.Of(Box(4.5f, 4.5f, 55, 55, 13)) - p.Of(Box(9.5f, 9.5f, 45, 45, 9));
    p.Inflate(ring, {0xFFC020, 0xFFF09A, 0xFFFFFF, 1});
    p.Cut(Box(27, 0, 10, 64) + Box(0, 27, 64, 10));
    p.Outline(0xB05A00, 1).Glow(Color(0xFFE060, 0.8f), 2.5f, 1);
}

void PaintWayOut(Picture& p) {
    Mouth(p, {0xC04A00, 0xFF9A20, 0xFFF0A0, 0.9f}, 0xFFC850, 32, 15);
}
void PaintWayIn(Picture& p) {
    // It hangs from the lower edge of its cell, which is the upper edge here
    Mouth(p, {0x0A50B0, 0x2EB4FF, 0xD0FAFF, 0.9f}, 0x60DCFF, 12, 10.5f);
}

void PaintExit(Picture& p) {
    // Only the upper half of the cell is sure to be on the screen: nine rows fill
    // it nearly to the lower edge.
    p.Inflate(Polygon({{23, 4}, {41, 4}, {41, 12}, {54, 12}, {32, 30}, {10, 12}, {23, 12}}, 2.5f),
              {0x1A8A1E, 0x5AE03A, 0xF0FFB0, 0.8f, 7});
    p.Over(p.Of(Box(27, 6, 4, 9, 2)).Soft(0.5f), Color(0xFFFFFF, 0.55f));
    p.Outline(0x06401A, 1.5f).Glow(Color(0xB8FF70, 0.7f), 3);
}

void PaintSwirls(Picture& p) {
    // Six waves that chase each other around the cell
    const int colors[] = {0xFF5A6A, 0xFFB030, 0xFFF050, 0x50E070, 0x40B0FF, 0xC070FF};
    const Shape wave = Path(
        "M24 4.5Q38 1 48 8 56 14 58.5 23 59 27 56 27 53.5 27 52.5 24 49 15 40 11 32 8 27 10.5 24 12 22 9.5 "
        "20.5 6 24 4.5Z");
    for (int i = 0; i < 6; ++i) {
        Picture one = p.Layer();
        p.Put(one.Inflate(wave.Turned(60.f * i, 32, 32), Clay::Of(colors[i], 0.9f))
                  .Outline(Color(0x10104A, 0.85f), 0.9f));
    }
}

}  // namespace

void PaintGem(Picture& p) {
    p.Put(Emoji("💎"), 32, 32, 55);
    p.Fill(Star(20, 18, 7, 1.5f, 4, 0.4f), 0xFFFFFF);
    p.Outline(0x06307A, 1.3f);
}

const PaintedCells kMarkCells = {
    {kSelectionCell, PaintSelection}, {kWayOutCell, PaintWayOut},      {kWayInCell, PaintWayIn},
    {kExitCell, PaintExit},           {kTransformerCell, PaintSwirls},
};
