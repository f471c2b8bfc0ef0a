#include "levels/LevelPlayer.h"

#include <algorithm>

LevelPlayer::LevelPlayer(const TokenDescs& tokens, const ItemDesc& level, uint64_t seed)
    : random(seed), board(*this, tokens, random, player) {
    board.SetLevel(level.Int("id"), &level);
}

void LevelPlayer::Run(double seconds, double frame) {
    for (double time = 0; time < seconds; time += frame) board.Tick(frame);
}

// A board that moves for too long counts as resting, so the tokens themselves are asked.
bool LevelPlayer::IsMoving() const {
    return std::any_of(board.TokensList.begin(), board.TokensList.end(),
                       [](const auto& token) { return !token->IsIdle(); });
}

bool LevelPlayer::Settle(double frame) {
    constexpr double kTimeMax = 60;
    constexpr int kQuietFrames = 3;  // what acts after each turn begins in the first of them
    int quiet = 0;
    for (double time = 0; time < kTimeMax; time += frame) {
        board.Tick(frame);
        quiet = board.IsAtRest() && !board.bJumpAnim && board.Sparks.empty() && !IsMoving() ? quiet + 1 : 0;
        if (quiet == kQuietFrames) return true;
    }
    return false;
}

// With long frames the same rules run ten times faster: a cell of a fall takes one. Each move also takes
// about a second longer than in the game, which counts as thinking.
LevelPlayer::Result LevelPlayer::Play(const Skill& skill) {
    constexpr double kLongFrame = 0.1, kStillFrame = 0.5, kLostTime = 1, kShuffleTime = 3;
    constexpr int kTriesMax = 10;
    const int turns = board.lTurnsNum;
    finder.tapsBombs = skill.tapsBombs;
    Result result;
    int tries = 0;
    while ((result.isAtRest = Settle(kLongFrame)) && !board.bLevelComplete && board.lTurnsNum > 0 &&
           tries < kTriesMax) {
        const int before = board.lTurnsNum;
        // Without a move there is nothing to think about, only a shuffle to wait for.
        if (board.bTimeLevel && finder.FindBest(board).from >= 0)
            Run(skill.thinkingTime - kLostTime, kStillFrame);
        const bool isBest = random.Next() < skill.bestMoves;
        const MoveFinder::Move move = isBest ? finder.FindBest(board) : finder.FindAny(board, random);
        if (move.from >= 0 && move.from == move.to) {
            DoubleTap(move.from);
            Settle(kLongFrame);
        } else if (move.from < 0 || !board.SwapTokens(move.from, move.to)) {
            Run(kShuffleTime, kLongFrame);  // the board shuffles when there is no move
            ++result.waits;
        } else {
            Settle(kLongFrame);
        }
        tries = board.lTurnsNum == before ? tries + 1 : 0;
        // Turns that come back on the way don't lower what was needed.
        result.turnsUsed = std::max(result.turnsUsed, turns - board.lTurnsNum);
    }
    result.isWon = board.lLevelTask1Num >= board.lLevelDefaultTask1Num &&
                   board.lLevelTask2Num >= board.lLevelDefaultTask2Num;
    return result;
}

void LevelPlayer::BeginStep(size_t number) {
    currentStep = number;
    board.TutorialDropList.clear();
    tutorial = {};
    if (number == steps.size()) return;
    const Step& step = steps[number];
    tutorial = {true, true, step.from, step.to};
    board.TutorialDropList.assign(step.drops.begin(), step.drops.end());
}

void LevelPlayer::TutorialEvent(std::string_view event) {
    if (currentStep < steps.size() && event == steps[currentStep].event) BeginStep(currentStep + 1);
}

void LevelPlayer::Do(const Step& step) {
    if (step.from == step.to) {
        DoubleTap(step.from);
    } else {
        board.Press(step.from);
        board.DragTo(step.to);
    }
}

void LevelPlayer::DoubleTap(int node) {
    board.Tap(node);
    Run(0.2);
    board.Tap(node);
}

int LevelPlayer::PlayTutorial(const std::vector<Step>& tutorialSteps, bool isPatient) {
    constexpr int kTriesMax = 20;
    steps = tutorialSteps;
    Run(M3Board::fAnimOpenTimeMax);
    BeginStep(0);
    int tries = 0;
    while (currentStep < steps.size()) {
        const size_t before = currentStep;
        if (isPatient) Settle();
        Do(steps[currentStep]);
        for (double time = 0; time < 1 && currentStep == before; time += kFrame) board.Tick(kFrame);
        tries = currentStep == before ? tries + 1 : 0;
        if (tries == kTriesMax) return int(currentStep) + 1;
    }
    return 0;
}
