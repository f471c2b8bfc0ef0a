// Pictures of 4 x 4 blocks, decoded while they are drawn. Stage 0 holds a texel of codes for each block, a
// byte for each row and two bits for each pixel; stage 1 the two end colours between which the codes choose.
//     F0 = (1 / blocks across, 1 / blocks down, -, alpha)
//     F1, F2 upper and lower bounds of the four rows and columns of a block, F3, F4 what splits a row byte
//     F5 = (255, 1 / 3, -, -), F7 = (8, 255, 4, rounding)
#include "shaders/ShaderLibrary.h"

namespace {

constexpr std::string_view kFunctions = R"(
// The fragment's row or column in its block, as a weight of 1 at that place.
vec4 PlaceInBlock(float at) { return step(F[2], vec4(at)) * (1.0 - step(F[1], vec4(at))); }

// The two bits of each pixel of the fragment's row, then those of its column. Sampled bytes may lie a little
// below their whole number; `rounding` makes them split right.
float Code(vec2 uv, float rounding) {
    vec2 inBlock = fract(uv / F[0].xy);
    float row = F[5].x * dot(Sample0(uv), PlaceInBlock(inBlock.y));
    vec4 codes;
    codes.x = floor((row + rounding) * F[3].x);
    row -= codes.x * F[4].x;
    codes.y = floor((row + rounding) * F[3].y);
    row -= codes.y * F[4].y;
    codes.z = floor((row + rounding) * F[3].z);
    codes.w = floor(row + rounding - codes.z * F[4].z);
    return dot(codes, PlaceInBlock(inBlock.x));
}

// Two bytes: five bits of red and the high three of green, five bits of blue and the low three of green.
vec3 EndColour(vec2 bytes, float rounding) {
    vec2 high = floor((bytes + rounding) / F[7].x);
    vec2 low = floor(bytes + rounding) - high * F[7].x;
    return vec3(high.x * F[7].x, (low.x * F[7].x + low.y) * F[7].z, high.y * F[7].x) / F[7].y;
}

vec3 Decoded(vec2 uv, float rounding) {
    vec4 ends = Sample1(uv) * F[5].x;
    float part = clamp(Code(uv, rounding) * F[5].y, 0.0, 1.0);
    return mix(EndColour(ends.rg, rounding), EndColour(ends.ba, rounding), part);
}
)";

constexpr ShaderText kPrograms[] = {
    {"sprite_copy_sdxt1",
     kScreenQuad,
     "color = vec4(Decoded(uv, 0.5), F[0].w);",
     {kClampNearest, kClampNearest}},
    {"sprite_copy_sdxt1_test",
     kScreenQuad,
     "color = vec4(Decoded(uv, F[7].w), F[0].w);",
     {kClampNearest, kClampNearest}},
    // Grey: a base in the end colour's green, a step in its blue.
    {"sprite_copy_sdxt",
     kScreenQuad,
     "vec4 ends = Sample1(uv); color = vec4(vec3(ends.g + Code(uv, 0.5) * ends.b), F[0].w);",
     {kClampNearest, kClampNearest}},
};

}  // namespace

constexpr ShaderFamily kBlockShaders = {kFunctions, kPrograms};
