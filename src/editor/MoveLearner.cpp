/*
 * Turns a board into training samples, trains the network on them and asks it about the same
 * board. BuildPattern cuts out the surroundings of a token; TestPatternCombo plays its four moves
 * there and so finds the right answers without touching the board. The samples gather in one list
 * that both ways of training read. Sizes are compared before the network is used, since nnet can
 * be replaced by one of another shape.
 */
#include "editor/MoveLearner.h"

#include <algorithm>

namespace {

// Seven cells are just enough: the middle moves one cell, and a row of three reaches two further,
// 3 + 1 + 2 = 6, the last index.
constexpr int kEdge = MoveLearner::kPatternEdge, kMiddle = kEdge / 2;

struct Step {
    int x, y;
};
// In the order of MoveCode, whose values index this; y grows downwards.
constexpr Step kMoves[MoveLearner::MOVES_NUM] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};

constexpr int Cell(int x, int y) {
    return x + kEdge * y;
}

}  // namespace

MoveLearner::MoveLearner(const M3BoardState& board, Random& random)
    : input_vector(map_nodes_num),
      nnet(std::make_unique<NeuralNetwork>(0.1, std::vector<uint32_t>{kEdge * kEdge, 32, MOVES_NUM + 1},
                                           random)),
      board(board),
      random(random) {}

// --- Samples

bool MoveLearner::IsLearnt(const M3Token* token) const {
    return token && !token->bHolder && !(token->bBlocker && token->bNoSwap);
}

void MoveLearner::PatternsScan() {
    if (samples.size() >= kSamplesMax) return;
    Pattern pattern;
    for (int node = 0; node < int(board.map_config.size()); ++node) {
        if (!IsLearnt(board.map_config[node].token) || !BuildPattern(node, pattern)) continue;
        const auto variants = TestPatternCombo(pattern);
        M3Sample sample = {{pattern.begin(), pattern.end()}, {variants.begin(), variants.end()}};
        // The fifth target is 1 when no move makes a row. If only the right move does, the targets
        // are 1 0 0 0 0; if none does, 0 0 0 0 1.
        sample.targets.push_back(std::ranges::count(variants, true) == 0);
        PushSample(std::move(sample));
    }
}

// --- Training

bool MoveLearner::Train(const M3Sample& sample) {
    if (sample.inputs.size() != nnet->InputsNum() || sample.targets.size() != nnet->OutputsNum())
        return false;
    nnet->FeedForward(sample.inputs);
    nnet->Backpropagation(sample.targets);
    ++learn_cycles;
    return true;
}

void MoveLearner::Learn() {
    for (int i = 0; i < learn_frame_steps && !samples.empty(); ++i)
        if (!Train(samples[random.Below(int(samples.size()))])) return;
}

void MoveLearner::Learn_new() {
    if (samples.empty()) return;
    for (int i = 0; i < learn_frame_steps; ++i) {
        if (learn_sample_index >= samples.size()) learn_sample_index = 0;
        if (!Train(samples[learn_sample_index++])) break;
    }
    AnswerBoard();
}

// --- Answers

const std::vector<double>& MoveLearner::GetCurrentInputVector() {
    std::ranges::fill(input_vector, 0);
    // A token with id 4 gives 0.05, a cell without a token 0.01, and holes keep the 0 from the
    // fill.
    for (const M3Node& cell : board.map_config)
        if (cell.bUsed && cell.node_x < max_nodes_x && cell.node_y < max_nodes_y)
            input_vector[cell.node_x + cell.node_y * max_nodes_x] =
                (cell.token ? cell.token->id + 1 : 1) / kInputNorm;
    return input_vector;
}

bool MoveLearner::AnswerBoard() {
    output_vector.clear();
    if (nnet->InputsNum() == map_nodes_num) {
        output_vector = nnet->FeedForward(GetCurrentInputVector());
        return true;
    }
    Pattern pattern;
    if (nnet->InputsNum() != pattern.size()) return false;
    // The list was cleared, so resize fills it with zeros, which remain for the cells that are
    // skipped.
    output_vector.resize(map_nodes_num * nnet->OutputsNum());
    for (int node = 0; node < int(board.map_config.size()); ++node) {
        const M3Node& cell = board.map_config[node];
        if (cell.node_x >= max_nodes_x || cell.node_y >= max_nodes_y || !BuildPattern(node, pattern))
            continue;
        // Cell (2, 1) has place 2 + 13 = 15; its answers go to 15, 132, 249 and so on, 117 apart.
        size_t place = size_t(cell.node_x + cell.node_y * max_nodes_x);
        for (const double answer : nnet->FeedForward(pattern)) {
            output_vector[place] = answer;
            place += map_nodes_num;
        }
    }
    return true;
}

// --- Patterns

bool MoveLearner::BuildPattern(int node, Pattern& pattern) const {
    if (!board.IsInside(node)) return false;
    const M3Node& middle = board.map_config[node];
    if (!middle.token || middle.token->bBonus) return false;
    for (int y = 0; y < kEdge; ++y)
        for (int x = 0; x < kEdge; ++x) {
            const int other = board.NodeIndex(middle.node_x - kMiddle + x, middle.node_y - kMiddle + y);
            const M3Token* token = other < 0 ? nullptr : board.map_config[other].token;
            pattern[Cell(x, y)] = token && token->id == middle.token->id;
        }
    return true;
}

// Counts the runs along one row and one column in each pass. Any run counts, also one without the
// middle. A longer run passes 3 on its way, so comparing for equality is enough.
bool MoveLearner::PatternM3Test(const Pattern& pattern) {
    for (int line = 0; line < kEdge; ++line) {
        int row = 0, column = 0;
        for (int i = 0; i < kEdge; ++i) {
            row = pattern[Cell(i, line)] != 0 ? row + 1 : 0;
            column = pattern[Cell(line, i)] != 0 ? column + 1 : 0;
            if (row == 3 || column == 3) return true;
        }
    }
    return false;
}

std::array<bool, MoveLearner::MOVES_NUM> MoveLearner::TestPatternCombo(Pattern pattern) {
    std::array<bool, MOVES_NUM> variants;
    double& middle = pattern[Cell(kMiddle, kMiddle)];
    for (int code = 0; code < MOVES_NUM; ++code) {
        double& target = pattern[Cell(kMiddle + kMoves[code].x, kMiddle + kMoves[code].y)];
        // Undone before the next move is tried, so that each starts from the same pattern.
        std::swap(middle, target);
        variants[code] = PatternM3Test(pattern);
        std::swap(middle, target);
    }
    return variants;
}

void MoveLearner::BuildComboPattern(Pattern& pattern, const Pattern& source, int move_code) {
    pattern.fill(0);
    if (move_code < 0 || move_code >= MOVES_NUM) return;
    // For a move to the right, on is (1, 0) and aside (0, 1): the middle lands on (4, 3), with (5,
    // 3) and (6, 3) ahead and (4, 1) to (4, 5) across.
    const Step on = kMoves[move_code], aside = {on.y, on.x};
    // So many steps on and aside from the cell that the middle moves to
    const auto cell = [&](int steps, int sideways) {
        return Cell(kMiddle + on.x + steps * on.x + sideways * aside.x,
                    kMiddle + on.y + steps * on.y + sideways * aside.y);
    };
    pattern[cell(0, 0)] = 1;
    const std::pair<int, int> pairs[] = {{cell(1, 0), cell(2, 0)},
                                         {cell(0, 1), cell(0, 2)},
                                         {cell(0, -1), cell(0, -2)},
                                         {cell(0, -1), cell(0, 1)}};
    // A pair counts only if both its cells hold the token. Several pairs may fit, and then all of
    // them are marked.
    for (const auto& [one, other] : pairs)
        if (source[one] == 1 && source[other] == 1) pattern[one] = pattern[other] = 1;
}

// The fifth answer of the network, no move, is not a valid code here and gives -1 as well.
int MoveLearner::GetSwapNode(int node, int move_code) const {
    if (!board.IsInside(node) || move_code < 0 || move_code >= MOVES_NUM) return -1;
    const M3Node& cell = board.map_config[node];
    return board.NodeIndex(cell.node_x + kMoves[move_code].x, cell.node_y + kMoves[move_code].y);
}
