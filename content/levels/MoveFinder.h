// Finds the next move on a board at rest: the swap that brings the goals forward most, or any that counts. It
// sees what a match or a blast clears and hits, not what falls in afterwards.
#pragma once

#include <vector>

#include "base/Random.h"
#include "match3/M3Board.h"

class MoveFinder {
public:
    struct Move {
        int from = -1, to = -1;  // -1: there is none. Both alike: a double tap
    };
    bool tapsBombs = false;  // where they lie, instead of swapping them towards something
    Move FindBest(const M3Board& board);
    Move FindAny(const M3Board& board, Random& random);  // each one is as likely

private:
    static constexpr int kNoWay = 20;
    struct Cell {
        int match = 0;          // what it matches with, 0 for nothing
        bool isFixed = true;    // can't be swapped
        int clear = 0;          // worth of clearing this cell: its plate, its cover, room under a chest
        int token = 0;          // worth of clearing its token, wherever that stands
        int beside = 0;         // worth of a match beside it
        bool isPushed = false;  // moves without a match
        bool isChest = false;   // a thing to bring down
        int wayOut = kNoWay;    // for such things: columns to cross on the way to an exit
        int near = 0;           // how near the goals are
        const M3Token* bonus = nullptr;
    };

    void Look(const M3Board& board);
    bool IsBomb(int node) const { return cells[node].bonus && !cells[node].bonus->bPrism; }
    void LookAt(const M3Board& board, int node);
    void MeasureWaysOut(const M3Board& board);
    void MarkWayDown(const M3Board& board, int node);
    void SpreadNearness(const M3Board& board);
    bool IsWanted(const M3Board& board, int id, std::string_view type = {}) const;

    // Calls visit(move, worth) for each swap that counts.
    template <class Visit>
    void ForMoves(const M3Board& board, Visit visit);
    int RateSwap(const M3Board& board, int from, int to);
    int RatePush(int from, int to) const;
    int RateMatch(int node);
    int RateBonus(const M3Board& board, int node, int partner);
    int RateBlast(const M3Board& board, int node, double radius);
    int Hit(int node) const { return cells[node].clear + cells[node].token + cells[node].beside; }

    std::vector<Cell> cells;
    int width = 0, height = 0;
};
