// A small network of sigmoid units in layers, each joined to all of the next, trained by back-propagation.
//
//     NeuralNetwork nnet(0.1, {49, 32, 5}, random);
//     nnet.FeedForward(inputs);        // -> the answers
//     nnet.Backpropagation(targets);   // a step from these answers towards the right ones
#pragma once

#include <cmath>
#include <cstdint>
#include <span>
#include <vector>

#include "base/Random.h"

struct NeuralNetworkLayer {
    NeuralNetworkLayer(uint32_t size, uint32_t output_layer_size);  // all zero
    void RandomFill(Random& random);                                // from -1 to 1

    uint32_t size, output_layer_size;          // neurons here and in the next layer; 0: there is none
    std::vector<double> neurons;               // as of the last feed-forward
    std::vector<double> biases;                // of the first layer: no use
    std::vector<std::vector<double>> weights;  // [neuron here][neuron of the next layer]
};

class NeuralNetwork {
public:
    NeuralNetwork(double learning_rate, const std::vector<uint32_t>& sizes, Random& random);

    // As many inputs as the first layer has neurons. The answers are overwritten by the next call.
    const std::vector<double>& FeedForward(std::span<const double> inputs);
    void Backpropagation(std::span<const double> targets);  // of the last inputs, one for each answer

    // Replaces all layers by those of a weights file (little-endian, 32-bit reals):
    //     4 bytes of any kind, number of layers; for each its size, the size of the next one (0: none), its
    //     biases, and for each neuron its weights
    // False, and nothing has changed, when the file doesn't fit together.
    bool Load(std::span<const uint8_t> bytes);

    size_t InputsNum() const { return layers.front().size; }
    size_t OutputsNum() const { return layers.back().size; }

    static double Sigmoid(double x) { return 1 / (1 + std::exp(-x)); }
    static double SigmoidDerivative(double v) { return v * (1 - v); }  // v: what Sigmoid has given
    double (*pActivation)(double) = Sigmoid;
    double (*pActivationDerivative)(double) = SigmoidDerivative;

    double fLearningRate;
    bool bLoaded = false;                    // from a file
    std::vector<NeuralNetworkLayer> layers;  // the inputs first; never empty

private:
    std::vector<double> errors, lower_errors, deltas;  // reused: training takes millions of steps
};
