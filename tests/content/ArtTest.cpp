#include <gtest/gtest.h>

#include <cmath>

#include "art/Ground.h"
#include "art/Picture.h"
#include "match3_view/AtlasCells.h"
#include "platform/Bitmap.h"

// Ground pieces meet in every combination that a level can hold; a seam between two of them would show as a
// line through the sand. The pixels compared are the outermost ones that the game shows.
TEST(Art, GroundPiecesJoin) {
    Bitmap atlas(1024, 512), block(256, 128);
    PaintGround(atlas);
    block.Copy(atlas, -64 * kGroundCells.column, -64 * kGroundCells.row);
    struct Seam {
        const char* where;
        int u0, v0, u1, v1;
        bool isUpright;  // the second piece lies to the right of the first, else below it
    };
    const Seam seams[] = {
        {"inside a cell, upper half", 0, 0, 2, 1, true},
        {"inside a cell, lower half", 3, 3, 1, 2, true},
        {"inside a cell, left half", 0, 0, 3, 3, false},
        {"inside a cell, right half", 2, 1, 1, 2, false},
        {"from cell to cell", 2, 1, 0, 0, true},
        {"lone cell, across", 1, 0, 6, 2, true},
        {"lone cell, down", 1, 0, 0, 1, false},
        {"upper edge of a row", 6, 3, 4, 3, true},
        {"upper edge, next cell of the row", 4, 3, 6, 3, true},
        {"upper edge, first cell", 1, 0, 5, 3, true},
        {"lower edge of a row", 7, 2, 0, 3, true},
        {"left edge of a column", 1, 1, 1, 1, false},
        {"right edge of a column", 2, 2, 2, 2, false},
        {"notch to the open upper edge of the next cell", 3, 1, 2, 1, true},
        {"left edge down to an inner corner", 1, 1, 3, 1, false},
        {"upper edge on to an inner corner", 4, 3, 3, 1, true},
        {"right edge down to an inner corner", 2, 2, 3, 2, false},
        {"inner corner down to a left edge", 1, 3, 1, 1, false},
        {"inner corner on to a lower edge", 2, 3, 7, 2, true},
        {"cover, inside", 4, 0, 5, 0, true},
        {"cover, lower edge", 4, 1, 7, 1, true},
    };
    for (const Seam& seam : seams) {
        double difference = 0;
        for (int i = 1; i < 31; ++i) {
            const auto at = [&](int u, int v, int edge) {
                return block.Row(v * 32 + (seam.isUpright ? i : edge)) +
                       (u * 32 + (seam.isUpright ? edge : i)) * 4;
            };
            const uint8_t *a = at(seam.u0, seam.v0, 30), *b = at(seam.u1, seam.v1, 1);
            difference += std::abs(a[3] - b[3]);
            for (int c = 0; c < 3; ++c) difference += std::abs(a[c] * a[3] - b[c] * b[3]) / 255.0;
        }
        EXPECT_LT(difference / 120, 10) << seam.where;
    }
}

// Light is added to the screen, where the least rest at the edge of a picture shows as a square.
TEST(Art, LightEndsBeforeTheEdge) {
    Picture light(64, 64);
    light.Light(Color(0xFFFFFF)).FadeEdges(10);
    const Bitmap file = light.Shrink(64, 64);
    for (int i = 0; i < 64; ++i) {
        EXPECT_EQ(file.GetPixel(i, 0), 0u);
        EXPECT_EQ(file.GetPixel(63, i), 0u);
    }
    EXPECT_EQ(file.GetPixel(32, 32), 0xFFFFFFFFu);
}

// The files hold colours that are not multiplied by alpha, and black where nothing is.
TEST(Art, HalfClearColoursKeepTheirBrightness) {
    Picture picture(8, 8);
    picture.Fill(Box(0, 0, 8, 4), Color(0xFF8000, 0.5f));
    const Bitmap file = picture.Shrink(8, 8);
    EXPECT_EQ(file.GetPixel(4, 1), 0x80FF8000u);
    EXPECT_EQ(file.GetPixel(4, 6), 0u);
}
