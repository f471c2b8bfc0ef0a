// Plays levels with the pointer on the real GPU and writes what the player sees into build/pictures/.
#include <gtest/gtest.h>

#include "SourceDir.h"
#include "match3_view/BoardScreen.h"
#include "platform/GlStage.h"

namespace {

// A test calls Open, moves the screen on by hand and calls Save wherever a picture is wanted. Time
// stands still between those calls, so the pauses in a test decide which moment of an animation is
// caught.
class BoardPictures : public testing::Test {
protected:
    void Open(int level, int width = 1920, int height = 1080, bool bWave = false) {
        // The old screen draws on the GPU of the old stage, so it has to go before that stage is
        // replaced.
        screen.reset();
        gl = std::make_unique<GlStage>(width, height);
        screen = std::make_unique<BoardScreen>(width, height, gl->gpu);
        screen->Open(level, bWave);
    }
    void Save(const std::string& name) {
        // Draws afresh, so that the picture shows the board after the last step and not an earlier
        // frame.
        screen->Draw();
        gl->Save("board_" + name);
    }
    // Between the darkest and the lightest pixel lie less than 60 in an empty cell, and over 200 where eyes
    // look out of it.
    bool ShowsToken(const Bitmap& picture, int cell) const {
        const auto centre = screen->Centre(cell);
        const int half = screen->map->board.node_size / 2;
        int darkest = 255, lightest = 0;
        for (int y = int(centre.y) - half; y < int(centre.y) + half; ++y)
            for (int x = int(centre.x) - half; x < int(centre.x) + half; ++x) {
                const int green = picture.GetPixel(x, y) >> 8 & 255;
                darkest = std::min(darkest, green);
                lightest = std::max(lightest, green);
            }
        // 150 lies between the two contrasts above, with room on both sides for the backdrop.
        return lightest - darkest > 150;
    }

    // Declared before the screen, so that it is destroyed after it.
    std::unique_ptr<GlStage> gl;
    std::unique_ptr<BoardScreen> screen;
};

}  // namespace

TEST_F(BoardPictures, ALevelFromItsOpeningToTheWin) {
    // With the wave on, Open returns before the opening has run, and the pictures below fall at
    // about 0.6, 1.2 and 1.8 seconds.
    Open(1, 1920, 1080, true);
    for (const char* name : {"wave_1", "wave_2", "wave_3"}) {
        screen->Run(0.6);
        Save(name);
    }
    screen->Run(1.5);
    Save("rest");

    M3Board& board = screen->map->board;
    const auto [from, to] = screen->FindMove();
    // FindMove gives -1 for both cells when no swap brings a match; the drag must not get those.
    ASSERT_GE(from, 0);
    screen->Drag(from, to);
    screen->Run(0.1);
    Save("swap");
    screen->Run(0.25);
    Save("match");
    screen->Run(0.1);
    Save("match_late");
    // Waits for the first falling token instead of a fixed time, so the picture shows a fall
    // however long the match takes to clear.
    screen->RunUntil([&] {
        return std::ranges::any_of(board.TokensList, [](const auto& token) { return token->bDropMode; });
    });
    screen->Run(0.1);
    Save("fall");
    EXPECT_TRUE(screen->Settle());

    // Fills the first goal by hand, so the win doesn't depend on how the one move above turned
    // out.
    board.lLevelTask1Num = board.lLevelDefaultTask1Num;
    board.TestLevelComplete();
    EXPECT_TRUE(screen->RunUntil([&] { return board.lLevelState == M3Board::STATE_LEVEL_COMPLETE_ANIM; }));
    // The three pictures lie about 0.3, 1 and 3.2 seconds after the win animation has begun.
    screen->Run(0.3);
    Save("win_1");
    screen->Run(0.7);
    Save("win_2");
    screen->Run(2.2);
    Save("closing");
}

TEST_F(BoardPictures, Tools) {
    Open(5);
    screen->Put(40, 10);
    screen->Run(0.2);
    // This token is tapped twice, 0.1 seconds apart, as is the one for the line below; the prism
    // is dragged onto its neighbour instead.
    screen->Tap(40);
    screen->Run(0.1);
    screen->Tap(40);
    screen->Run(0.5);
    Save("blast_1");
    screen->Run(0.2);
    Save("blast_2");
    EXPECT_TRUE(screen->Settle());

    screen->Put(31, 12);
    screen->Drag(31, 32);
    // Pictures at about 0.65, 1.25 and 1.95 seconds after the drag.
    screen->Run(0.65);
    Save("prism_1");
    screen->Run(0.6);
    Save("prism_2");
    screen->Run(0.7);
    Save("prism_3");
    EXPECT_TRUE(screen->Settle());

    screen->Put(31, 67);
    screen->Tap(31);
    screen->Run(0.1);
    screen->Tap(31);
    screen->Run(0.8);
    Save("line");
    EXPECT_TRUE(screen->Settle());

    // Gives a stock of every bonus, so that neither pass of the loop runs short.
    screen->geo.BonusNum.fill(5);
    for (const int code : {M3_BONUS_1, M3_BONUS_2}) {
        // Has to be chosen before the tap, which then uses the bonus on cell 41. The pictures
        // follow after about 0.1 and 0.4 seconds, and Settle waits until nothing is in flight
        // before the next one is chosen.
        screen->geo.lSelectedBonus = code;
        screen->Tap(41);
        screen->Run(0.1);
        Save("tool_" + std::to_string(code) + "_flies");
        screen->Run(0.3);
        Save("tool_" + std::to_string(code) + "_hits");
        EXPECT_TRUE(screen->Settle());
    }
}

TEST_F(BoardPictures, Levels) {
    for (const int level : {6, 10, 11, 12}) {
        // Builds a new stage and screen each time, so no level leaves anything behind in the next
        // picture.
        Open(level);
        Save("level_" + std::to_string(level));
    }
}

// What the first levels don't show yet.
TEST_F(BoardPictures, CardsBarsAndSigns) {
    Open(3);
    M3Board& board = screen->map->board;
    board.MakeCard(0, 1, 23);
    board.MakeCard(0, 4, 32);
    for (const int node : {17, 18}) board.MakePlate(20, node);
    for (const int node : {33, 41, 49}) board.SetBar(node, true, node == 41);
    board.SetTeleport(0, 28, 20);
    for (const int node : {30, 31}) board.SetTransformNode(node);
    board.SetCloudNode(46, 0);
    board.SetCloudNode(47, 1);
    int node = 52;
    for (const int cover : {27, 30, 32, 34, 37}) board.MakeHolder(cover, node++);
    // The covers took cells 52 to 56, so these eight tokens go to 57 to 63 and, through the
    // modulo, to cell 0.
    for (const int token : {8, 9, 10, 11, 67, 68, 36, 40}) screen->Put(node++ % 64, token);
    screen->Run(1.2);
    screen->geo.lSelectedBonus = M3_BONUS_6;
    // One step with the bonus chosen and the button held, then one with both undone, so the
    // picture catches what is left of the pointer's sign.
    screen->geo.bLMBOn = true;
    screen->geo.lCursorX = 900, screen->geo.lCursorY = 700;
    screen->Step();
    screen->geo.bLMBOn = false;
    screen->geo.lSelectedBonus = -1;
    screen->Step();  // the glove fades
    Save("signs");
    // Save has just drawn this picture. No step lies between it and the next draw, so both must
    // agree byte for byte.
    const Bitmap before = gl->gpu->ReadBackBuffer();
    screen->Draw();  // changes nothing
    EXPECT_TRUE(std::ranges::equal(gl->gpu->ReadBackBuffer().Bytes(), before.Bytes()));
    screen->Put(35, 2);
    board.MakeHolder(27, 35);
    // Both cells carry cover 27: cell 35 got it just now, cell 52 in the loop above.
    board.CollapseToken(35);
    board.CollapseToken(52);
    // Put straight into the list, without a match to send it off. With a flight of 0.6 seconds,
    // the pictures at 0.2 and 0.5 show it after a third and after five sixths of its way.
    board.Sparks.push_back(
        {.number = 1, .node0 = 56, .node1 = 7, .fTime = 0, .fFlightTime = 0.6, .lApexSign = 1});
    board.CardsList[0]->bCollapseMode = true;
    screen->Run(0.2);
    Save("breaks_1");
    screen->Run(0.3);
    Save("breaks_2");
}

// Shadows and a sway of three pixels may differ, and ground that doesn't join has more edges, but no picture
// may be missing, misplaced or another one.
TEST_F(BoardPictures, OlderWaysToDrawShowTheSameBoard) {
    Open(1);
    M3Board& board = screen->map->board;
    // Covers go to cells 32 to 37 and ground to 38 to 42, which leaves the first 32 cells free of
    // both.
    int node = 32;
    for (const int cover : {27, 30, 32, 34, 37, 76}) board.MakeHolder(cover, node++);
    for (const int ground : {52, 52, 53, 54, 55}) screen->Put(node++, ground);
    for (const int plate : {2, 3, 4}) board.MakePlate(20, plate);
    // Has to follow the Puts, since the look of ground depends on the ground beside it.
    screen->map->DetGroundCodes();
    board.SetTeleport(0, 14, 6);
    board.lSelectedNode = 8;

    screen->Draw();
    const Bitmap present = gl->gpu->ReadBackBuffer();
    // Without this check, two equally empty pictures would pass the comparison below.
    for (int cell = 0; cell < 32; ++cell) EXPECT_TRUE(ShowsToken(present, cell)) << "cell " << cell;
    // The limits are on the scale of a colour channel, 0 to 255. Just the earlier batch gets a
    // wide one, and on ground cells alone.
    struct {
        const char* name;
        bool bBatchRender, bEarlierBatch;
        double unlike, unlikeGround;  // mean difference of the colours in a cell
    } const ways[] = {{"single", false, false, 2, 2}, {"earlier", true, true, 2, 16}};
    for (const auto& way : ways) {
        screen->map->bBatchRender = way.bBatchRender;
        screen->map->bEarlierBatch = way.bEarlierBatch;
        screen->Draw();
        const Bitmap older = gl->gpu->ReadBackBuffer();
        // Present on the left, older on the right. Saved before the comparison, so the pair is
        // there to look at when a cell fails.
        Bitmap both(2 * older.Width(), older.Height());
        both.Copy(present, 0, 0);
        both.Copy(older, older.Width(), 0);
        both.SavePng(SourceDir() / "build/pictures" /
                     (std::string("board_present_and_") + way.name + ".png"));

        // Mean over three channels, without the top byte: differences of 3, 0 and 6 give 3.
        const auto difference = [&](int x, int y) {
            const uint32_t a = present.GetPixel(x, y), b = older.GetPixel(x, y);
            int sum = 0;
            for (const int shift : {0, 8, 16}) sum += std::abs(int(a >> shift & 255) - int(b >> shift & 255));
            return sum / 3.0;
        };
        for (int cell = 0; cell < int(board.map_config.size()); ++cell) {
            const auto centre = screen->Centre(cell);
            const int half = board.node_size / 2;
            double sum = 0;
            for (int y = -half; y < half; ++y)
                for (int x = -half; x < half; ++x) sum += difference(int(centre.x) + x, int(centre.y) + y);
            // The loops cover 2 * half pixels each way. A cell of 71 pixels has a half of 35, so
            // the sum is divided by 4900.
            EXPECT_LT(sum / (4 * half * half), IsGroundNode(board, cell) ? way.unlikeGround : way.unlike)
                << way.name << ", cell " << cell;
        }
    }
}

// The border is put together from pieces. Where two of them overlap or leave a gap, its shadow shows lines.
TEST_F(BoardPictures, TheBorderHasNoSeams) {
    for (const int height : {1080, 1075}) {  // cells with an even and an odd number of pixels
        Open(1, 1920, height);
        screen->Draw();
        const Bitmap picture = gl->gpu->ReadBackBuffer();
        const WinM3Map& map = *screen->map;
        // The first row below the map; the border is drawn outside the map's own rectangle.
        const int left = int(map.screen_pos.x), bottom = int(map.screen_pos.y) + map.lHeight;
        // A plain backdrop has no seams either, so the border must be proved to be there first.
        // The screen's back colour has a green of only 53.
        EXPECT_GT(picture.GetPixel(left + 20, bottom + 8) >> 8 & 255, 150u) << "no border";
        for (const int y : {bottom + 6, bottom + 10, bottom + 14, bottom + 18, bottom + 22}) {
            // Staying 20 pixels away from both ends keeps the corners out, so neighbouring pixels
            // of a row should be nearly equal.
            for (int x = left + 20; x < left + map.lWidth - 20; ++x)
                for (const int shift : {0, 8, 16}) {
                    const int here = picture.GetPixel(x, y) >> shift & 255;
                    const int before = picture.GetPixel(x - 1, y) >> shift & 255;
                    // Stops at the first seam instead of reporting each pixel of it.
                    ASSERT_NEAR(here, before, 3) << "at " << x << ", " << y;
                }
        }
    }
}

TEST_F(BoardPictures, OddScreens) {
    const int sizes[][2] = {{1024, 600}, {2400, 1080}, {800, 600}};
    for (const auto& [width, height] : sizes) {
        Open(7, width, height);
        const std::string name = std::to_string(width) + "x" + std::to_string(height);
        SCOPED_TRACE(name);
        Save("screen_" + name);
        const WinM3Map& map = *screen->map;
        // The map has to lie to the right of the panel and, with the checks below, wholly on the
        // screen.
        EXPECT_GE(map.x, screen->panel->lWidth);
        EXPECT_GE(map.y, 0);
        EXPECT_LE(map.x + map.lWidth, width);
        EXPECT_LE(map.y + map.lHeight, height);
        const Bitmap picture = gl->gpu->ReadBackBuffer();
        // The picture was drawn by Save above, and no step has moved a token since.
        for (const auto& token : map.board.TokensList) EXPECT_TRUE(ShowsToken(picture, token->node));
    }
}
