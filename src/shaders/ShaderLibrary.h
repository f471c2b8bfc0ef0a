// The library of GPU programs: a table for each family, one source file a table. A program is the vertex
// stage that it shares with others, a fragment text of its own, and how it reads its textures.
//
// Texts are GLSL, the bodies of the main functions. Besides the names that the GPU gives (GpuGl.h) they know
//     ToClip(p)           p moved by the matrix whose rows stand in V0 to V3
//     TestAlpha(a, min)   drops the fragment when a is below min
// and the functions of their family. Constants and texture stages are the interface with the drawing code.
//
// The GPU keeps as many vertex constants ready for a program as its text names, and all of them when one is
// chosen by an expression: only the texts that move bones do that.
#pragma once

#include <span>
#include <string_view>

#include "platform/Gpu.h"

struct VertexStage {
    std::string_view passes;  // what the fragment gets, each declared as "pass vec2 uv;"
    std::string_view text;
    std::string_view functions = {};
};

struct ShaderText {
    std::string_view name;
    const VertexStage& vertex;
    std::string_view fragment;
    GpuSampler samplers[Gpu::kStages] = {};  // left out: clamp, linear, no mips
};

struct ShaderFamily {
    std::string_view functions;  // for its fragment texts
    std::span<const ShaderText> programs;
};

extern const ShaderFamily kFillShaders;      // 2D fills, dialog frames, shop tiles
extern const ShaderFamily kSpriteShaders;    // sprites, text, screen effects
extern const ShaderFamily kBoardShaders;     // nodes and tokens of the board
extern const ShaderFamily kAquariumShaders;  // the tank and everything in it
extern const ShaderFamily kModelShaders;     // models, maps, water, shadow maps
extern const ShaderFamily kBlockShaders;     // block-compressed textures

std::span<const ShaderFamily* const> ShaderFamilies();

// Builds the program of that name. None when the library doesn't have it or the GPU refuses it.
GpuProgram CreateLibraryProgram(Gpu& gpu, std::string_view name);

// What several families share

inline constexpr GpuSampler kClampMips = {.mips = GpuSampler::Linear};
inline constexpr GpuSampler kClampNearest = {.linear = false};
inline constexpr GpuSampler kRepeat = {.repeat = true};
inline constexpr GpuSampler kRepeatMips = {.repeat = true, .mips = GpuSampler::Linear};
inline constexpr GpuSampler kRepeatNearest = {.repeat = true, .linear = false};

// A quad whose corners are in clip space already.
inline constexpr VertexStage kScreenQuad = {
    "pass vec2 uv; pass vec2 screen;",
    "clip = a0; uv = a1.xy; screen = clip.xy;",
};
// A model, or any other thing that a matrix in V0 to V3 takes to clip space.
inline constexpr VertexStage kModel = {
    "pass vec2 uv;",
    "clip = ToClip(a0); uv = a1.xy;",
};
