// A network's weights as a file that it can load.
#pragma once

#include <bit>
#include <cstdint>
#include <vector>

#include "editor/NeuralNetwork.h"

// Writes little-endian 32-bit words: a zero, the number of layers, then for each layer its size,
// the next layer's size, its biases and its weights row by row. Doubles are narrowed to floats.
// Layers of 2 and 1 make 44 bytes.
inline std::vector<uint8_t> WriteWeights(const NeuralNetwork& nnet) {
    std::vector<uint8_t> file;
    const auto number = [&](uint32_t value) {
        for (const int shift : {0, 8, 16, 24}) file.push_back(uint8_t(value >> shift));
    };
    const auto reals = [&](const std::vector<double>& values) {
        for (const double value : values) number(std::bit_cast<uint32_t>(float(value)));
    };
    number(0);
    number(uint32_t(nnet.layers.size()));
    for (const NeuralNetworkLayer& layer : nnet.layers) {
        number(layer.size);
        number(layer.output_layer_size);
        reals(layer.biases);
        for (const auto& row : layer.weights) reals(row);
    }
    return file;
}
