// Plays a level on the game's own rules, without a window: for tuning its moves and for proving that it can
// be won.
#pragma once

#include <string_view>
#include <vector>

#include "match3/M3Board.h"

class LevelPlayer : private M3BoardListener {
public:
    LevelPlayer(const TokenDescs& tokens, const ItemDesc& level, uint64_t seed);

    // A decent player: always the swap that clears most of what the goals want, then the one nearest to what
    // they still want, then the biggest match.
    struct Result {
        bool isWon = false;
        int turnsLeft = 0;
    };
    Result Play();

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

    bool Settle();  // until nothing moves; false when that takes longer than a minute
    void Run(double seconds);

    M3Board& Board() { return board; }

private:
    struct Move {
        int from = -1, to = -1;
        bool operator==(const Move&) const = default;
    };
    Move FindBestMove();
    std::vector<int> WantedNodes() const;  // where a match helps the goals
    int DistanceToWanted(int node, const std::vector<int>& wanted) const;

    void BeginStep(size_t number);
    void Do(const Step& step);

    Tutorial GetTutorial() const override { return tutorial; }
    void TutorialEvent(std::string_view event) override;

    std::vector<Move> refused;  // tried since the last turn that counted

    Tutorial tutorial;
    std::vector<Step> steps;
    size_t currentStep = 0;
    Random random;
    PlayerState player;
    M3Board board;
};
