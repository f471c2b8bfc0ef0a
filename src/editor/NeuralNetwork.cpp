/*
 * Computes answers layer by layer and corrects weights and biases from the error of the last
 * answers. FeedForward leaves the values of all neurons in the layers and Backpropagation reads
 * them there, so it must follow the feed-forward it belongs to. Load can bring layers of other
 * sizes, so callers must ask for the numbers of inputs and outputs again.
 */
#include "editor/NeuralNetwork.h"

#include <algorithm>

#include "models/ByteReader.h"

NeuralNetworkLayer::NeuralNetworkLayer(uint32_t size, uint32_t output_layer_size)
    : size(size),
      output_layer_size(output_layer_size),
      neurons(size),
      biases(size),
      weights(size, std::vector<double>(output_layer_size)) {}

// With equal weights the units of a layer would all get the same correction and stay equal; chance
// sets them apart.
void NeuralNetworkLayer::RandomFill(Random& random) {
    const auto draw = [&] { return 2 * random.Next() - 1; };
    std::ranges::generate(biases, draw);
    for (auto& row : weights) std::ranges::generate(row, draw);
}

NeuralNetwork::NeuralNetwork(double learning_rate, const std::vector<uint32_t>& sizes, Random& random)
    : fLearningRate(learning_rate) {
    for (size_t i = 0; i < sizes.size(); ++i)
        layers.emplace_back(sizes[i], i + 1 < sizes.size() ? sizes[i + 1] : 0).RandomFill(random);
}

const std::vector<double>& NeuralNetwork::FeedForward(std::span<const double> inputs) {
    std::ranges::copy(inputs, layers[0].neurons.begin());
    for (size_t l = 0; l + 1 < layers.size(); ++l) {
        const NeuralNetworkLayer& lower = layers[l];
        NeuralNetworkLayer& upper = layers[l + 1];
        upper.neurons = upper.biases;
        for (size_t i = 0; i < lower.size; ++i) {
            const double neuron = lower.neurons[i];
            if (neuron == 0) continue;  // most inputs of a pattern are
            const double* row = lower.weights[i].data();
            for (size_t j = 0; j < upper.size; ++j) upper.neurons[j] += neuron * row[j];
        }
        for (double& neuron : upper.neurons) neuron = pActivation(neuron);
    }
    return layers.back().neurons;
}

// What is handed down to a lower layer are the plain errors, without the derivative: it learns well so.
void NeuralNetwork::Backpropagation(std::span<const double> targets) {
    errors.resize(layers.back().size);
    for (size_t j = 0; j < errors.size(); ++j) errors[j] = targets[j] - layers.back().neurons[j];

    for (size_t l = layers.size() - 1; l-- > 0;) {
        NeuralNetworkLayer &lower = layers[l], &upper = layers[l + 1];
        deltas.resize(upper.size);
        // The derivative takes the output itself, not the sum before it. Output 0.5, target 1 and
        // rate 0.1 give 0.5 * 0.25 * 0.1 = 0.0125.
        for (size_t j = 0; j < upper.size; ++j)
            deltas[j] = errors[j] * pActivationDerivative(upper.neurons[j]) * fLearningRate;

        lower_errors.assign(lower.size, 0);
        for (size_t i = 0; i < lower.size; ++i) {
            double* row = lower.weights[i].data();
            const double neuron = lower.neurons[i];
            // Must come before the weights change below: the errors belong to the weights that
            // gave the answers. Layer 0 holds the inputs and needs no errors.
            for (size_t j = 0; l > 0 && j < upper.size; ++j) lower_errors[i] += row[j] * errors[j];
            for (size_t j = 0; neuron != 0 && j < upper.size; ++j) row[j] += deltas[j] * neuron;
        }
        for (size_t j = 0; j < upper.size; ++j) upper.biases[j] += deltas[j];
        errors.swap(lower_errors);
    }
}

bool NeuralNetwork::Load(std::span<const uint8_t> bytes) {
    ByteReader reader(bytes);
    reader.Skip(4);
    const uint32_t count = reader.U32();
    std::vector<NeuralNetworkLayer> loaded;
    for (uint32_t l = 0; l < count; ++l) {
        const uint32_t size = reader.U32(), next = reader.U32();
        // A next size of 0 must stand in the last layer and nowhere else.
        if (size == 0 || (next == 0) != (l + 1 == count)) return false;
        if (l > 0 && loaded.back().output_layer_size != size) return false;
        // Asked before memory is taken for the layer, and in 64 bits, where the product can't
        // wrap. A layer of 49 before one of 32 needs 49 * 33 = 1617 reals.
        if (!reader.Holds(uint64_t(size) * (uint64_t(next) + 1), sizeof(float))) return false;
        NeuralNetworkLayer& layer = loaded.emplace_back(size, next);
        for (double& bias : layer.biases) bias = reader.F32();
        for (auto& row : layer.weights)
            for (double& weight : row) weight = reader.F32();
    }
    const bool bMore = reader.Holds(1, 1);
    if (loaded.empty() || bMore) return false;
    layers = std::move(loaded);
    return bLoaded = true;
}
