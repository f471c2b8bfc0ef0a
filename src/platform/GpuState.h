// The states of drawing by their words: "back", "less", "sourceAlpha". While compiling, a
// word becomes its place in the list of its kind, so that an unknown one is an error there
// and no text is compared while drawing.
#pragma once

#include <cstdint>
#include <string_view>

template <const auto& kWords>
class GpuState {
public:
    consteval GpuState(const char* word) {
        while (kWords[place] != word) ++place;
    }
    constexpr int Place() const { return place; }
    constexpr std::string_view Word() const { return kWords[place]; }
    bool operator==(const GpuState&) const = default;

private:
    uint8_t place = 0;
};

inline constexpr std::string_view kFaceWords[] = {"none", "back", "front", "frontAndBack"};

inline constexpr std::string_view kCompareWords[] = {
    "always", "never", "less", "lessEqual", "greater", "greaterEqual", "equal", "notEqual",
};

inline constexpr std::string_view kBlendWords[] = {
    "one",
    "zero",
    "sourceAlpha",
    "oneMinusSourceAlpha",
    "sourceColor",
    "oneMinusSourceColor",
    "destinationAlpha",
    "oneMinusDestinationAlpha",
    "destinationColor",
    "oneMinusDestinationColor",
};

inline constexpr std::string_view kStencilWords[] = {
    "keep",          "set", "zero", "invert", "incrementSaturate", "incrementWrap", "decrementSaturate",
    "decrementWrap",
};

using GpuFace = GpuState<kFaceWords>;
using GpuCompare = GpuState<kCompareWords>;
using GpuBlend = GpuState<kBlendWords>;
using GpuStencil = GpuState<kStencilWords>;
