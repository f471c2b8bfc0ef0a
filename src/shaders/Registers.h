// The constants of a program, as the GPU takes them: registers of four reals, one after the other.
//
//     geo.context3D->SetFragmentConstants(0, Pack(ColorRegister(0xFFFF8000), Register{0.5, 2, 1}));
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

struct Register : std::array<float, 4> {
    constexpr Register(double x = 0, double y = 0, double z = 0, double w = 0)
        : std::array<float, 4>{float(x), float(y), float(z), float(w)} {}
};

// Red, green, blue, and a fourth number: the colour's own alpha, or another one
inline Register ColorRegister(uint32_t rgb, double w) {
    const auto channel = [&](int shift) { return (rgb >> shift & 0xFF) / 255.; };
    return Register{channel(16), channel(8), channel(0), w};
}
inline Register ColorRegister(uint32_t argb) {
    return ColorRegister(argb, (argb >> 24) / 255.);
}

template <class... Registers>
auto Pack(const Registers&... registers) {
    std::array<float, 4 * sizeof...(registers)> all;
    float* to = all.data();
    ((to = std::copy(registers.begin(), registers.end(), to)), ...);
    return all;
}
