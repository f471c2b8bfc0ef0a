// Plays a level on the game's own rules, without a window: for tuning its moves and
// for proving that it can be won.
#pragma once

#include <string_view>
#include <vector>

#include "levels/MoveFinder.h"
#include "match3/M3Board.h"

class LevelPlayer : private M3BoardListener {
public:
    LevelPlayer(const TokenDescs& tokens, const ItemDesc& level, uint64_t seed);

    // Somebody who looks at the board, but plans no second move.
    struct Skill {
        double bestMoves;     // share of the moves that are the best one; the others are any that count
        double thinkingTime;  // seconds before each of them, on the clock
        bool tapsBombs;       // knows no other way to set them off
    };
    static constexpr Skill kBeginner{0.5, 4, true}, kCasual{0.5, 4, false}, kPerfect{1, 2, false};

    struct Result {
        bool isWon = false;
        int turnsUsed = 0;     // moves, or seconds
        int waits = 0;         // for the board to shuffle itself
        bool isAtRest = true;  // in the end; some boards move for ever
    };
    Result Play(const Skill& skill);

    // The tutorial allows one swap only (both cells alike: a double tap) until the event that it waits for.
    // From the beginning of a step on, new tokens take the ids of `drops` from its end.
    struct Step {
        int from, to;
        std::string_view event;
        std::vector<int> drops = {};
    };
    // The number of the step that gets stuck, from 1; 0 when all goes well. A patient player waits until the
    // board is still, a hasty one tries at once and again.
    int PlayTutorial(const std::vector<Step>& tutorialSteps, bool isPatient);

    bool Settle(double frame = kFrame);  // until nothing moves; false when that takes longer than a minute
    void Run(double seconds, double frame = kFrame);

    M3Board& Board() { return board; }

private:
    static constexpr double kFrame = 1.0 / 60;

    bool IsMoving() const;
    void BeginStep(size_t number);
    void Do(const Step& step);
    void DoubleTap(int node);

    Tutorial GetTutorial() const override { return tutorial; }
    void TutorialEvent(std::string_view event) override;

    MoveFinder finder;

    Tutorial tutorial;
    std::vector<Step> steps;
    size_t currentStep = 0;
    Random random;
    PlayerState player;
    M3Board board;
};
