#include "levels/LevelPlayer.h"

#include <algorithm>
#include <cstdlib>
#include <string>
#include <tuple>

namespace {

constexpr double kFrame = 1.0 / 60;
constexpr int kFramesMax = 60 * 60;

}  // namespace

LevelPlayer::LevelPlayer(const TokenDescs& tokens, const ItemDesc& level, uint64_t seed)
    : random(seed), board(*this, tokens, random, player) {
    board.SetLevel(level.Int("id"), &level);
    Run(M3Board::fAnimOpenTimeMax);
}

void LevelPlayer::Run(double seconds) {
    for (double time = 0; time < seconds; time += kFrame) board.Tick(kFrame);
}

bool LevelPlayer::Settle() {
    for (int frame = 0; frame < kFramesMax; ++frame) {
        board.Tick(kFrame);
        if (board.lStaticFramesNum > 2 && board.Sparks.empty()) return true;
    }
    return false;
}

std::vector<int> LevelPlayer::WantedNodes() const {
    const auto isWanted = [&](int id, const std::string& type) {
        const bool isOpen1 = board.lLevelTask1Num < board.lLevelDefaultTask1Num;
        const bool isOpen2 = board.lLevelTask2Num < board.lLevelDefaultTask2Num;
        return (isOpen1 && (id == board.lLevelTask1TokenID || type == board.sTypeTask1)) ||
               (isOpen2 && (id == board.lLevelTask2TokenID || type == board.sTypeTask2));
    };
    std::vector<int> wanted;
    for (int node = 0; node < int(board.map_config.size()); ++node) {
        const M3Token *token = board.GetToken(node), *plate = board.map_config[node].plate;
        if (plate && isWanted(plate->id, std::string(plate->sType))) wanted.push_back(node);
        if (!token) continue;
        const bool isCovered = token->holder && isWanted(token->holder->id, "");
        if (isCovered || (!token->bPlay && !token->bCollectable && isWanted(token->id, "")))
            wanted.push_back(node);
        if (token->bCollectable)  // sinks when something below it goes
            for (int below = node + board.map_nodes_x; board.IsInside(below); below += board.map_nodes_x)
                wanted.push_back(below);
    }
    return wanted;
}

int LevelPlayer::DistanceToWanted(int node, const std::vector<int>& wanted) const {
    int nearest = board.map_nodes_x + board.map_nodes_y;
    const M3Node& from = board.map_config[node];
    for (int other : wanted) {
        const M3Node& to = board.map_config[other];
        nearest = std::min(nearest, std::abs(from.node_x - to.node_x) + std::abs(from.node_y - to.node_y));
    }
    return nearest;
}

LevelPlayer::Move LevelPlayer::FindBestMove() {
    const std::vector<int> wanted = WantedNodes();
    Move best;
    std::tuple<int, int, int> bestScore{0, -1000, 0};
    const auto consider = [&](int from, int to) {
        if (!board.IsInside(to) || !board.GetToken(from) || !board.GetToken(to)) return;
        if (!board.TestNodesSwapBar(from, to)) return;
        if (std::find(refused.begin(), refused.end(), Move{from, to}) != refused.end()) return;
        const auto score = board.TestSwapNodesComboX(from, to), back = board.TestSwapNodesComboX(to, from);
        const int value = score.value + back.value;
        const std::tuple both{score.targets + back.targets,
                              -DistanceToWanted(score.value > 0 ? to : from, wanted), value};
        if (value > 0 && both > bestScore) std::tie(best, bestScore) = std::tuple(Move{from, to}, both);
    };
    for (int node = 0; node < int(board.map_config.size()); ++node) {
        if ((node + 1) % board.map_nodes_x != 0) consider(node, node + 1);
        consider(node, node + board.map_nodes_x);
    }
    return best;
}

LevelPlayer::Result LevelPlayer::Play() {
    constexpr int kTriesMax = 10;
    while (Settle() && !board.bLevelComplete && board.lTurnsNum > 0 && int(refused.size()) < kTriesMax) {
        const int turns = board.lTurnsNum;
        const Move move = FindBestMove();
        if (move.from < 0 || !board.SwapTokens(move.from, move.to))
            Run(3);  // the board shuffles when there is no move
        else
            Settle();
        if (board.lTurnsNum == turns)
            refused.push_back(move);
        else
            refused.clear();
    }
    const bool isWon = board.lLevelTask1Num >= board.lLevelDefaultTask1Num &&
                       board.lLevelTask2Num >= board.lLevelDefaultTask2Num;
    return {isWon, board.lTurnsNum};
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
        board.Tap(step.from);
        Run(0.2);
        board.Tap(step.from);
    } else {
        board.Press(step.from);
        board.DragTo(step.to);
    }
}

int LevelPlayer::PlayTutorial(const std::vector<Step>& tutorialSteps, bool isPatient) {
    constexpr int kTriesMax = 20;
    steps = tutorialSteps;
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
