// One generated level while it is made: its board, what lies there and what it asks for. Its sources:
// LevelDrawing.cpp puts all together, _things lays out, _ways cares for how tokens and chests move, _ideas
// builds rooms, hoards and presents.
#pragma once

#include <vector>

#include "base/ItemDesc.h"
#include "base/Random.h"
#include "levels/BoardShapes.h"
#include "levels/LevelDesign.h"
#include "levels/LevelPlan.h"
#include "levels/LevelThings.h"
#include "levels/LevelTokens.h"
#include "levels/Patterns.h"

class LevelDrawing {
public:
    static constexpr int kSizes = 13;  // how much a level asks for

    // The same seed gives the same board. Throws, here or in Finish, when it has no fair start.
    LevelDrawing(const LevelPlan& plan, int size, int seed, const BoardShapes& shapes,
                 const Patterns& patterns);
    LevelDesign Finish(int turns);  // moves or seconds

private:
    bool IsAbout(LevelIdea::Kind idea) const { return plan.idea && plan.idea->kind == idea; }
    CellSet ChooseBoard(const BoardShapes& shapes);
    int Cell(int x, int y) const { return y * board.width + x; }
    int Mirrored(int x) const { return board.width - 1 - x; }
    int Top(int x) const;     // row of a column's first cell; the height when it has none
    int Bottom(int x) const;  // of its last one; -1 when it has none

    // Goals and presents
    void AddGoals();
    void AddGoal(int thing);
    int ChooseColour();
    int CountOfColour();
    void AddGifts();
    void MixIn(int token, int percent);  // among the new tokens
    void Give(int token, int few, int many);
    void GiveBlastsForStone();
    void PutGift(int token, int cell);
    LevelDesign MakeDesign(int turns);
    int Coins(int turns) const;

    // Things (LevelDrawing_things.cpp). Each returns how many a goal can ask for.
    int AddThing(const LevelThing& thing, double part = 1);
    int AddObject(int id);
    int AddPictures();
    int AddChests(int id);
    void Put(const LevelThing& thing, int cell, bool isStrong);
    enum Use { kForToken, kForWall, kForPlate };
    std::vector<int> ChooseCells(int few, int many, bool isLow = false, Use use = kForToken);
    std::vector<int> ChooseStrong(const LevelThing& thing, const std::vector<int>& cells);
    bool IsFree(int cell, Use use) const;
    bool IsStone(int cell) const { return tokens[cell] == kStone || tokens[cell] == kThickStone; }
    bool IsFreeForObject(int left, int top) const;
    bool IsFreeForPicture(int left, int top, int width, int height) const;
    bool AddPicture(int left, int top, int width, int height);
    void PutObject(int id, int left, int top);
    const LevelThing* FindThing(int cell) const;  // what holds the cell, or null
    bool IsWall(int cell) const;                  // nothing ever falls through it
    bool IsHeld(int cell) const;                  // nothing falls through it before it is broken

    // Ways (LevelDrawing_ways.cpp)
    void AddFloors();
    void AddCellar();
    void AddPipes();
    void AddTeleport(int exit, int entrance);
    void AddWalls();
    void AddShelves();
    void AddExits();
    void TestBoats() const;  // throws when one can be trapped
    bool LeadsDown(int x) const;  // a chest falls from the top of this column to an exit
    void OpenWalls();
    void OpenColumn(int x);
    void TakeAway(int cell);
    std::vector<int> FindDryCells() const;
    void AddDropCells();
    bool IsEntry(int cell) const;  // new tokens come in here
    bool IsFedFrom(const std::vector<bool>& isFilled, int cell, int dx) const;
    bool IsReached(const std::vector<bool>& isFilled, int cell) const;
    void TestMatches() const;    // throws when something waits for one that can't come
    void TestTeleports() const;  // throws when one feeds itself
    std::vector<bool> FindFilled(int openColumn) const;
    bool LeadsOut(int entrance, const std::vector<bool>& isFilled) const;
    enum Side { kLeft = 1, kTop = 2 };  // places in an entry of `bars`
    bool HasBar(int cell, Side side) const;
    bool HasRoof(int cell) const { return HasBar(cell, kTop); }
    bool IsTeleportEnd(int cell, int end) const;  // 1: an exit, 2: an entrance
    int EntranceOf(int exit) const;               // -1: this is no exit

    // Ideas (LevelDrawing_ideas.cpp)
    void AddSwirls();
    void AddTreasure();
    void AddGunpowder();
    void AddPresents();
    int AddVault(const LevelThing& hoard);
    int AddStrait(int chest);
    int AddArrivals(const LevelThing& thing);
    void Lock(int cell);

    const LevelPlan& plan;
    const Patterns& patterns;
    const int size, seed;
    const bool isOfColours;  // asks for nothing else
    const double amount;     // of everything on the board, 1 is usual
    Random random;
    std::vector<int> colours;
    CellSet board;
    std::vector<int> tokens, covers, plates, clouds;  // what lies on each cell, as in LevelDesign
    std::vector<bool> isTaken;                        // no other thing comes here
    std::vector<int> teleports, bars, swirls, exits, dropCells, cards, objects;  // as in the record
    struct Goal {
        int id, count;
    };
    std::vector<Goal> goals;
    ItemDesc fields;  // the remaining keys
};
