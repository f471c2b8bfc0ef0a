/*
 * Checks a small neural network against numbers worked out by hand, and its weights files for
 * damage. The two training tests overwrite the random values they depend on, then call FeedForward
 * before Backpropagation, which gets only the targets and so relies on the pass before it.
 */
#include "editor/NeuralNetwork.h"

#include <gtest/gtest.h>

#include "editor/WeightsFile.h"

namespace {

TEST(NeuralNetwork, AStepGoesTowardsTheTarget) {
    Random random(1);
    NeuralNetwork nnet(1, {2, 1}, random);
    nnet.layers[0].weights = {{0}, {0}};
    nnet.layers[1].biases = {0};
    const double inputs[] = {1, 0.5}, targets[] = {1};
    EXPECT_EQ(nnet.FeedForward(inputs)[0], 0.5);
    nnet.Backpropagation(targets);
    // The output misses the target by 0.5 and its slope is 0.5 * (1 - 0.5) = 0.25, which makes a
    // step of 0.125. A weight takes that times its input, so the second one gets 0.5 * 0.125 =
    // 0.0625.
    EXPECT_DOUBLE_EQ(nnet.layers[1].biases[0], 0.125);
    EXPECT_DOUBLE_EQ(nnet.layers[0].weights[0][0], 0.125);
    EXPECT_DOUBLE_EQ(nnet.layers[0].weights[1][0], 0.0625);
}

// The middle layer's error goes through the weights as they were before the step, without the derivative.
TEST(NeuralNetwork, ErrorsGoDownBeforeTheWeightsChange) {
    Random random(1);
    NeuralNetwork nnet(1, {1, 1, 1}, random);
    nnet.layers[0].weights = {{0}};
    nnet.layers[1].weights = {{2}};
    nnet.layers[1].biases = nnet.layers[2].biases = {0};
    const double inputs[] = {1}, targets[] = {0};
    const double output = nnet.FeedForward(inputs)[0];  // the middle is 0.5
    nnet.Backpropagation(targets);
    // The output is about 0.731. Had the second weight already moved, to about 1.928, the factor
    // here would no longer be 2.
    EXPECT_DOUBLE_EQ(nnet.layers[0].weights[0][0], 2 * -output * 0.25);
}

TEST(NeuralNetwork, OnlySoundFilesAreLoaded) {
    Random random(1);
    NeuralNetwork saved(0.1, {2, 1}, random), nnet(0.1, {3, 2}, random);
    const std::vector<uint8_t> file = WriteWeights(saved);
    ASSERT_EQ(file.size(), 44u);

    const auto with = [&](size_t place, uint8_t byte) {
        std::vector<uint8_t> broken = file;
        broken[place] = byte;
        return broken;
    };
    // The first layer starts at byte 8 with its size 2 and the next size 1; after two biases and
    // two weights, the second layer starts at byte 32. Byte 11 is the top byte of a size, so 255
    // there claims over four billion nodes.
    const std::vector<uint8_t> broken[] = {
        {},          with(4, 0),  with(4, 1),    with(4, 3),  // number of layers
        with(8, 9),  with(12, 0), with(12, 2),                // sizes of the first and of the next one
        with(32, 2), with(36, 1), with(11, 255),
    };
    for (const auto& bytes : broken) EXPECT_FALSE(nnet.Load(bytes));
    for (size_t length = 0; length < file.size(); ++length)
        EXPECT_FALSE(nnet.Load(std::span(file).first(length))) << length;
    // The refused files have left the old network with its 3 inputs in place.
    EXPECT_EQ(nnet.InputsNum(), 3u);

    ASSERT_TRUE(nnet.Load(file));
    const double inputs[] = {0.3, 0.7};
    // The file holds floats where the network holds doubles, so the answers agree only roughly.
    EXPECT_NEAR(nnet.FeedForward(inputs)[0], saved.FeedForward(inputs)[0], 1e-6);
}

}  // namespace
