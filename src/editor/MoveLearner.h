// Lets a network learn to see moves. Each board at rest gives samples: the pattern of equal tokens around a
// token, and which of its four moves would bring three in a row. The network is trained on them, a few steps
// in each frame, and answers for the whole board.
//
//     if (board.IsAtRest()) learner.PatternsScan();  // once for each board
//     learner.Learn_new();                           // in every frame
//     learner.output_vector                          // what the network thinks of the board as it stands
#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "base/Random.h"
#include "editor/NeuralNetwork.h"
#include "match3/M3BoardState.h"

struct M3Sample {
    std::vector<double> inputs, targets;
    bool operator==(const M3Sample&) const = default;
};

class MoveLearner {
public:
    MoveLearner(const M3BoardState& board, Random& random);

    // --- Samples
    void PatternsScan();  // one for each token of the board that takes part in matches; none beyond the limit
    void PushSample(M3Sample sample) { samples.push_back(std::move(sample)); }
    std::vector<M3Sample> samples;
    static constexpr size_t kSamplesMax = 100'000;

    // --- Training: so many steps at a time; nothing without samples of the network's size
    void Learn();      // on samples drawn by chance
    void Learn_new();  // on one after the other; then the network answers
    static constexpr int learn_frame_steps = 20;
    int learn_cycles = 0;  // steps so far

    // --- Answers. The grid is as large as the largest usual board; what lies outside is left out.
    static constexpr int max_nodes_x = 13, max_nodes_y = 9, map_nodes_num = max_nodes_x * max_nodes_y;
    static constexpr double kInputNorm = 100;
    // What stands on each cell: 0 a hole, else (id + 1) / kInputNorm, with id 0 for no token.
    const std::vector<double>& GetCurrentInputVector();
    // A network for patterns is asked token by token: its answer p for the one on cell n goes to place n of
    // plane p. One for boards gets the whole grid. Any other is asked nothing: false, and no answers.
    bool AnswerBoard();
    std::vector<double> input_vector, output_vector;
    std::unique_ptr<NeuralNetwork> nnet;  // may be replaced

    // --- Patterns: 7 x 7 cells, 1 where the token is the same as in the middle, else 0
    static constexpr int kPatternEdge = 7;
    using Pattern = std::array<double, kPatternEdge * kPatternEdge>;
    enum MoveCode { MOVE_RIGHT, MOVE_DOWN, MOVE_LEFT, MOVE_UP, MOVES_NUM };
    bool BuildPattern(int node, Pattern& pattern) const;  // false without a token, and for a bonus
    static bool PatternM3Test(const Pattern& pattern);    // three in a row somewhere
    static std::array<bool, MOVES_NUM> TestPatternCombo(Pattern pattern);  // for each move of the middle
    // The cells of `source` that would stand in a row with the middle after its move.
    static void BuildComboPattern(Pattern& pattern, const Pattern& source, int move_code);
    int GetSwapNode(int node, int move_code) const;  // where the move leads, -1: off the board

private:
    bool IsLearnt(const M3Token* token) const;
    bool Train(const M3Sample& sample);

    const M3BoardState& board;
    Random& random;
    size_t learn_sample_index = 0;
};
