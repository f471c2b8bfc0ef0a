// Swipes over the board in the running game, each within a single frame.
#include <gtest/gtest.h>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaShop.h"
#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"

// Drives a running game with pointer events and checks how far the board, a decoration and the
// shop's list follow. A test fills machine.stage.events and calls Frame, which hands them to the
// game; the result is then read straight from the game's objects. Levels need a run past
// fAnimOpenTimeMax after OpenLevel before the board is swiped. Places on the board are pixels,
// worked out from screen_pos and node_size or taken from CentreOf.
TEST(Swipe, CountsWithEveryCellOnItsWay) {
    GameScreen game;
    game.OpenLevel(1);
    game.Run(M3Board::fAnimOpenTimeMax + 1);
    const WinM3Map& map = *game->winmap;
    const M3Board& board = map.board;
    const struct {
        const char* what;
        double right, down;  // cells
        int column, row;     // of the neighbour that it swaps with; 0, 0: none
    } swipes[] = {
        {"too short", 0.4, 0, 0, 0}, {"onto the neighbour", 1, 0, 1, 0}, {"far past it", -2.6, 0, -1, 0},
        {"askew", 1, 0.7, 1, 0},     {"through the corner", 1, 1, 0, 0}, {"off the board", 0, 20, 0, 1},
    };
    for (const auto& swipe : swipes) {
        // For 0, 0 beside equals host, so the checks below then ask that the token has stayed and
        // no swap has begun. For -2.6 it is the cell in column 2: a long swipe still moves the
        // token by one cell.
        const int host = board.NodeIndex(3, 3), beside = board.NodeIndex(3 + swipe.column, 3 + swipe.row);
        const M3Token* token = board.GetToken(host);
        const double size = board.node_size;
        const double x = map.screen_pos.x + 3.5 * size, y = map.screen_pos.y + 3.5 * size;
        const double endX = x + swipe.right * size, endY = y + swipe.down * size;
        game.machine.stage.events = {
            [=](StageListener& listener) { listener.OnPointerDown(x, y); },
            [=](StageListener& listener) { listener.OnPointerMove(endX, endY); },
            [=](StageListener& listener) { listener.OnPointerUp(endX, endY); },
        };
        game.Frame();
        EXPECT_EQ(board.GetToken(beside), token) << swipe.what;
        EXPECT_EQ(board.bSwapInProgress, beside != host) << swipe.what;
        // The swap has to be over before the next swipe, or bSwapInProgress would still be true in
        // a case that expects none.
        game.Run(3);
    }
}

// Windows and clicks hear of what happens between two frames all at once, and of the last place alone.
TEST(Swipe, GoesAsFarAsTheFingerAlsoInSlowFrames) {
    GameScreen game;
    game.step = 100;
    game.geo.lCoinsNum = 1'000'000;
    game->BuyObject("2001");
    AquaDecor& castle = *game->DecorList[0];
    castle.SetScreenPosByZVal(700, 300);
    game.Run(1);
    const auto swipe = [&](double x, double y, double toX) {
        auto& events = game.machine.stage.events;
        events = {[=](StageListener& listener) { listener.OnPointerDown(x, y); }};
        game.Frame();
        // The move after the release goes 300 further and must not count: the castle ends at x +
        // 130, not x + 430.
        events = {[=](StageListener& listener) { listener.OnPointerMove(toX, y); },
                  [=](StageListener& listener) { listener.OnPointerUp(toX, y); },
                  [=](StageListener& listener) { listener.OnPointerMove(toX + 300, y); }};
        game.Frame();
        game.Run(0.5);
    };
    const int x = castle.x;
    swipe(x, castle.y, x + 130);
    EXPECT_EQ(castle.x, x + 130);

    game->OpenShop(true);
    game.Run(1);
    swipe(1200, 540, 800);
    EXPECT_EQ(game->winShop->scroll.Offset(), -400);
    game->OpenShop(false);

    game.OpenLevel(1);
    game.Run(M3Board::fAnimOpenTimeMax + 1);
    const M3Board& board = game->winmap->board;
    const int turns = board.lTurnsNum;
    const WinG::Point cell = game->winmap->CentreOf(board.NodeIndex(3, 3));
    // 0.8 of a cell is twice the swipe that was too short above, yet both ends lie within the same
    // cell, so no turn may be spent.
    swipe(cell.x - 0.4 * board.node_size, cell.y, cell.x + 0.4 * board.node_size);
    EXPECT_EQ(board.lTurnsNum, turns) << "it has stayed on its cell";
}

TEST(Swipe, EndsWhenTheGameIsLeft) {
    GameScreen game;
    game.OpenLevel(1);
    game.Run(M3Board::fAnimOpenTimeMax + 1);
    const WinM3Map& map = *game->winmap;
    const double size = map.board.node_size;
    const double x = map.screen_pos.x + 3.5 * size, y = map.screen_pos.y + 3.5 * size;
    const int turns = map.board.lTurnsNum;
    const auto loseFocus = [&] { game.entry.OnPointerLost(); };
    const auto sleep = [&] {
        game.entry.OnDeactivate();
        game.entry.OnActivate();
    };
    for (const std::function<void()>& leave : {std::function<void()>(loseFocus), {sleep}}) {
        game.machine.stage.events = {[=](StageListener& listener) { listener.OnPointerDown(x, y); }};
        game.Frame();
        leave();
        // A whole cell to the right would swap if the press still counted, as "onto the neighbour"
        // shows. No new press comes before it, so it tells whether leaving has ended the old one.
        game.machine.stage.events = {[=](StageListener& listener) { listener.OnPointerMove(x + size, y); }};
        game.Frame();
        EXPECT_FALSE(map.board.bSwapInProgress);
        EXPECT_EQ(map.board.lTurnsNum, turns);
    }
}
