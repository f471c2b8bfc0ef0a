/*
 * Draws the sample window into a small real GPU context and reads back one pixel in each cell. The
 * window stacks square planes with 4 pixels between them: the board with its move on top, then one
 * plane for each full set of answers.
 */
#include "editor/WinM3EditorSample.h"

#include <gtest/gtest.h>

#include "engine/GeoS.h"
#include "platform/GlStage.h"
#include "platform/TestPlatform.h"

TEST(WinM3EditorSample, ShowsTheBoardTheMoveAndWholePlanesOfAnswers) {
    constexpr int kEdge = 20, kSecondPlane = 2 * (kEdge + 4);
    GlStage gl(64, 128);
    TestPlatform machine;
    machine.stage.width = 64;
    machine.stage.height = 128;
    GeoS geo(machine, nullptr);
    geo.onContext3DCreate(*gl.gpu);
    const auto root = std::make_shared<WinG>(geo);
    const auto sample = root->NewChild<WinM3EditorSample>();
    sample->SetSize(kEdge, kEdge);
    const auto colors = [&](int top) {
        geo.Render(nullptr, root.get());
        std::vector<uint32_t> cells;
        // A cell of the 2 x 2 board is 10 pixels wide, so 5 and 15 are the middles. The mask drops
        // the alpha.
        for (const int y : {5, 15})
            for (const int x : {5, 15}) cells.push_back(gl.Pixel(x, top + y) & 0xFFFFFF);
        return cells;
    };
    using Colors = std::vector<uint32_t>;

    // A value is the token plus one, divided by the 100 given to Set: (4 + 1) / 100 = 0.05. Hence
    // 0.01 is a cell without a token.
    const double board[] = {0, 0.01, 0.05, 0.5};  // a hole, no token, the tokens 4 and 49
    sample->Set(2, 2, 100, board, 0, 0);
    // Both ends of the move are cell 0, where the blue one covers the red one.
    EXPECT_EQ(colors(0), (Colors{0x0000FF, 0x404040, 0xA8A8A8, 0xFFFFFF}));
    sample->Set(2, 2, 100, board, 2, 3);
    EXPECT_EQ(colors(0), (Colors{0, 0x404040, 0xFF0000, 0x0000FF}));

    const uint32_t behind = colors(kSecondPlane)[0];
    // Seven answers fill one plane of four, and the three left over are not drawn. Brightness is
    // doubled and cut off at full: 0.25 gives 127 and 0.5 already 255.
    sample->SetNNOutput(std::array{0.25, 0.5, 1., 0., 1., 1., 1.});
    EXPECT_EQ(colors(kEdge + 4), (Colors{0x7F7F7F, 0xFFFFFF, 0xFFFFFF, 0}));
    EXPECT_EQ(colors(kSecondPlane), Colors(4, behind));

    sample->Set(2, 2, 100, std::span(board).first(3), 0, 0);  // one is missing
    EXPECT_EQ(colors(0), Colors(4, 0xA0A0A0));
    root->Release();
    Core::EmptyBin();
}
