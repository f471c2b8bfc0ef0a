#include "levels/BoardShapes.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr int kDrawnCellsMin = 40;

// Cells that no line can cover are of no use to the player.
void Trim(CellSet& board) {
    for (bool isChanged = true; isChanged;) {
        isChanged = false;
        for (int y = 0; y < board.height; ++y)
            for (int x = 0; x < board.width; ++x)
                if (board.Has(x, y) && !board.IsInLine(x, y)) {
                    board.Set(x, y, false);
                    isChanged = true;
                }
    }
}

// Takes away cells of the left half by a rule on column and row, and the same on the right.
template <class Rule>
void Cut(CellSet& board, Rule rule) {
    for (int y = 0; y < board.height; ++y)
        for (int x = 0; x * 2 < board.width; ++x)
            if (rule(x, y)) board.Set(x, y, false), board.Set(board.width - 1 - x, y, false);
}

// A corner seen from its own outer cell: column x and row y inwards.
bool IsCutCorner(int kind, int x, int y) {
    switch (kind) {
        case 1:
            return x + y == 0;  // one cell
        case 2:
            return x + y <= 1;  // aslant
        case 3:
            return x + y <= 2;
        case 4:
            return x <= 1 && y <= 1;  // a square
        case 5:
            return x == 0 && y <= 1;  // a step
        case 6:
            return x <= 1 && y == 0;
        case 7:
            return (x == 0 && y <= 2) || (x <= 1 && y == 0);
        default:
            return false;
    }
}

void CutInside(CellSet& board, int kind) {
    const int w = board.width, h = board.height, middle = (w - 1) / 2, cy = h / 2;
    Cut(board, [&](int x, int y) {
        const int k = middle - x;  // from the middle outwards
        switch (kind) {
            case 1:
                return k == 0 && y == cy;
            case 2:
                return k <= 1 && std::abs(y - cy) <= 1 && k + std::abs(y - cy) <= 1;
            case 3:
                return k == 0 && std::abs(y - cy) <= 1;
            case 4:
                return x == 2 && (y == 2 || y == h - 3);  // four pillars
            case 5:
                return x == 2 && y == cy;  // two eyes
            case 6:
                return x == 2 && std::abs(y - cy) <= 1;  // two gates
            case 7:
                return k == 0 && (y < 2 || y >= h - 2);  // a waist
            case 8:
                return k == 0 && y >= cy;  // two legs
            case 9:
                return k == 0 && y < cy;  // two towers
            case 10:
                return x == 0 && std::abs(y - cy) <= 1;  // niches at the sides
            case 11:
                return x <= 1 && y == cy;  // nearly two floors
            case 12:
                return k == 0 && y != cy && y != cy - 1 && y != cy + 1;  // a bridge
            case 13:
                return x == 3 && y == h - 1;
            case 14:
                return k <= 1 && y == cy;
            case 15:
                return x == 2 && y != cy && y >= 2 && y < h - 2;
            default:
                return false;
        }
    });
}

}  // namespace

BoardShapes::BoardShapes(const std::vector<CellSet>& drawings) {
    for (const CellSet& drawing : drawings)
        if (drawing.Count() >= kDrawnCellsMin) boards.push_back(drawing);
}

CellSet BoardShapes::Draw(Random& random) const {
    CellSet board = boards[random.Below(int(boards.size()))];
    if (random.Below(2) == 0) board = board.Mirrored();
    // One column or row twice in each half keeps an even drawing even.
    if (board.width + 2 <= kColumnsMax && random.Below(3) == 0) {
        const int x = 1 + random.Below(board.width / 2 - 1);
        board = board.WithColumnTwice(board.width - 1 - x).WithColumnTwice(x);
    } else if (board.width < kColumnsMax && random.Below(3) == 0) {
        board = board.WithColumnTwice(board.width / 2);
    }
    if (board.height < kRowsMax && random.Below(2) == 0)
        board = board.WithRowTwice(1 + random.Below(board.height - 2));
    Trim(board);
    return board;
}

CellSet BoardShapes::Build(Random& random) {
    for (;;) {
        const int height = 7 + random.Below(3), width = 7 + random.Below(4);
        CellSet board(width, height, true);
        const int upper = random.Below(8), lower = random.Below(8), inside = random.Below(24);
        Cut(board, [&](int x, int y) {
            return IsCutCorner(upper, x, y) || IsCutCorner(lower, x, board.height - 1 - y);
        });
        CutInside(board, inside);
        Trim(board);
        if (board.Count() >= kCellsMin) return board;
    }
}

CellSet BoardShapes::BuildFloors(Random& random) {
    CellSet board(7 + random.Below(4), 9, true);
    const int gap = 3 + random.Below(3), upper = random.Below(8), lower = random.Below(8);
    Cut(board, [&](int x, int y) {
        return y == gap || IsCutCorner(upper, x, y) || IsCutCorner(lower, x, board.height - 1 - y);
    });
    Trim(board);
    return board;
}

CellSet BoardShapes::BuildFunnel(Random& random) {
    constexpr int kNeckHeight = 3;
    CellSet board(7 + random.Below(4), 9, true);
    const int upper = random.Below(8), shoulder = random.Below(3);
    const int side = (board.width - 2) / 2;  // beside a neck of two or three columns
    Cut(board, [&](int x, int y) {
        const int overNeck = board.height - 1 - kNeckHeight - y;  // rows
        return IsCutCorner(upper, x, y) || (overNeck < 0 ? x < side : x + overNeck < shoulder);
    });
    Trim(board);
    return board;
}
