/*
 * Checks how a board becomes training samples, how networks of different shapes answer it, and
 * whether training works on new boards. PatternsScan collects samples from the board, Learn trains
 * nnet on them and AnswerBoard writes the answers for the board into output_vector. A learner
 * keeps looking at the board it was given, so a test can change the board and scan again. Targets
 * and answers come in the order right, down, left, up, none.
 */
#include "editor/MoveLearner.h"

#include <gtest/gtest.h>

#include "editor/WeightsFile.h"
#include "match3/TestBoard.h"

namespace {

using Targets = std::vector<double>;

// The sample of the token on this cell, when every cell gives one.
Targets TargetsOf(const char* picture, int node) {
    TestBoard test(picture);
    Random random(1);
    MoveLearner learner(test.board, random);
    learner.PatternsScan();
    // The node serves as the sample's index, which holds only while no cell before it is skipped;
    // at() throws if there are too few.
    return learner.samples.at(node).targets;
}

TEST(MoveLearner, SamplesTellWhichMovesMakeThree) {
    const struct {
        const char* picture;
        int node;
        // In the first case the 1 in the corner moves right and meets two more 1s. In the fifth
        // the middle 2 makes three both to the right, as a column, and upwards, as a row. The last
        // has no such move, so only the fifth target is set.
        Targets right_down_left_up_none;
    } cases[] = {
        {"1 2 1 1\n3 4 5 3", 0, {1, 0, 0, 0, 0}},          {"1 3\n2 4\n1 3\n1 5", 0, {0, 1, 0, 0, 0}},
        {"1 1 2 1\n3 4 5 3", 3, {0, 0, 1, 0, 0}},          {"1 2 1\n3 1 4", 4, {0, 0, 0, 1, 0}},
        {"2 1 2 3\n4 2 5 2\n5 4 2 3", 5, {1, 0, 0, 1, 0}}, {"1 2 3 4\n3 4 5 3", 0, {0, 0, 0, 0, 1}},
    };
    for (const auto& [picture, node, targets] : cases)
        EXPECT_EQ(TargetsOf(picture, node), targets) << picture;
}

TEST(MoveLearner, OnlyTokensThatMatchGiveSamples) {
    TestBoard test("1 . 8 0\n19 54 2 12");  // a hole, a bomb, no token, gold, stone, a prism
    Random random(1);
    MoveLearner learner(test.board, random);
    learner.PatternsScan();
    EXPECT_EQ(learner.samples.size(), 3u);
    // Filled up to the limit, the list must not grow with another scan.
    learner.samples.resize(MoveLearner::kSamplesMax);
    learner.PatternsScan();
    EXPECT_EQ(learner.samples.size(), MoveLearner::kSamplesMax);
}

TEST(MoveLearner, NetworksOfEachKindAnswerTheBoard) {
    TestBoard test("4 . 8\n0 2 1");
    Random random(1);
    MoveLearner learner(test.board, random);
    const std::vector<double>& input = learner.GetCurrentInputVector();
    constexpr int kRow = MoveLearner::max_nodes_x, kPlane = MoveLearner::map_nodes_num;
    EXPECT_EQ(input.size(), 117u);
    // A token gives its id plus one, divided by 100: 4 becomes 0.05, and id 0 still differs from a
    // hole's 0. Places beyond the board's three columns are 0, too.
    EXPECT_EQ(std::vector(input.begin(), input.begin() + 4), (std::vector<double>{0.05, 0, 0.09, 0}));
    EXPECT_EQ(std::vector(input.begin() + kRow, input.begin() + kRow + 3),
              (std::vector<double>{0.01, 0.03, 0.02}));

    ASSERT_TRUE(learner.AnswerBoard());
    MoveLearner::Pattern pattern;
    // Node 4 is the second cell of the second row. The board's rows are three long, but those of
    // the output are kRow, so its answer lies at kRow + 1 in each plane.
    ASSERT_TRUE(learner.BuildPattern(4, pattern));
    const std::vector<double> answers = learner.nnet->FeedForward(pattern);
    for (int p = 0; p < 5; ++p) {
        EXPECT_EQ(learner.output_vector[p * kPlane + kRow + 1], answers[p]);
        // The hole, token 8, the place right of the board and the cell without a token get no
        // answer.
        for (const int empty : {1, 2, 3, kRow}) EXPECT_EQ(learner.output_vector[p * kPlane + empty], 0);
    }

    // This one takes the whole input vector at once and gives four values for each of its 117
    // places.
    learner.nnet = std::make_unique<NeuralNetwork>(0.1, std::vector<uint32_t>{117, 4, 468}, random);
    EXPECT_TRUE(learner.AnswerBoard());
    EXPECT_EQ(learner.output_vector.size(), 468u);
    // Fifty inputs fit neither the 49 places of a pattern nor the whole board, so nothing is
    // learned and the earlier answers must go.
    learner.nnet = std::make_unique<NeuralNetwork>(0.1, std::vector<uint32_t>{50, 5}, random);
    learner.PatternsScan();
    learner.Learn_new();
    EXPECT_TRUE(learner.output_vector.empty());
    EXPECT_EQ(learner.learn_cycles, 0);
}

TEST(MoveLearner, KnowsTheRowThatAMoveMakes) {
    // The row starts without values, so BuildComboPattern has to write every place, the zeros
    // included.
    MoveLearner::Pattern row, source{};
    const auto cell = [](int x, int y) { return x + 7 * y; };
    // The middle moves down: two on its left there and one on each side, but only one below.
    for (const int one : {cell(1, 4), cell(2, 4), cell(4, 4), cell(3, 5)}) source[one] = 1;
    MoveLearner::BuildComboPattern(row, source, MoveLearner::MOVE_DOWN);
    MoveLearner::Pattern expected{};
    // The place below is missing, because two in a column don't make a combo.
    for (const int one : {cell(1, 4), cell(2, 4), cell(3, 4), cell(4, 4)}) expected[one] = 1;
    EXPECT_EQ(row, expected);

    TestBoard test("1 2 3\n4 5 1");
    Random random(1);
    const MoveLearner learner(test.board, random);
    // Neighbours of nodes 0, 2 and 3 on a board three wide, with -1 beyond the edge. Node 2 has
    // nothing on its right, although node 3 follows it in the list.
    const int ways[][4] = {{1, 3, -1, -1}, {-1, 5, 1, -1}, {4, -1, -1, 0}};
    for (int row = 0; row < 3; ++row)
        for (int code = 0; code < 4; ++code)
            EXPECT_EQ(learner.GetSwapNode(std::array{0, 2, 3}[row], code), ways[row][code]);
}

// Every one of the network's answers is on the right side.
bool IsRight(NeuralNetwork& nnet, const M3Sample& sample) {
    return std::ranges::equal(nnet.FeedForward(sample.inputs), sample.targets,
                              [](double answer, double target) { return (answer > 0.5) == (target > 0.5); });
}

double ShareOfRight(NeuralNetwork& nnet, const std::vector<M3Sample>& samples) {
    int all = 0, right = 0;
    for (const M3Sample& sample : samples) {
        // Left out, since a network that always answers "none" could otherwise reach a high share.
        if (sample.targets.back() != 0) continue;  // it has no move
        ++all;
        right += IsRight(nnet, sample);
    }
    // Without a single move to judge this is 0 / 0, which fails the comparison with 0.99.
    return double(right) / all;
}

TEST(MoveLearner, LearnsToSeeMovesOnBoardsThatAreNew) {
    constexpr int kBoards = 300, kUnseenBoards = 100, kSteps = 500'000;
    std::string cells;
    // Nine rows of nine empty cells, with a line break after each ninth.
    for (int i = 0; i < 81; ++i) cells += (i + 1) % 9 ? "0 " : "0\n";
    TestBoard test(cells);
    Random random(1);
    MoveLearner learner(test.board, random), unseen(test.board, random);
    for (int i = 0; i < kBoards + kUnseenBoards; ++i) {
        // Emptied first, so that Settle fills the board with new tokens for each scan.
        test.board.ReleaseTokens();
        ASSERT_TRUE(test.Settle());
        (i < kBoards ? learner : unseen).PatternsScan();
    }
    while (learner.learn_cycles < kSteps) learner.Learn();
    EXPECT_GE(ShareOfRight(*learner.nnet, unseen.samples), 0.99);

    // The untrained network takes over the weights through their file form and must then do as
    // well as the trained one.
    ASSERT_TRUE(unseen.nnet->Load(WriteWeights(*learner.nnet)));
    EXPECT_GE(ShareOfRight(*unseen.nnet, unseen.samples), 0.99);
}

}  // namespace
