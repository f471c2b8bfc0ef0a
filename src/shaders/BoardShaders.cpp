// The board: its nodes with the opening wave, and everything that lies on them.
#include "shaders/ShaderLibrary.h"

namespace {

// V0 = (board x, y in clip units, 1.5 x the wave's radius squared, 0), V1 = (centre of the wave, 0, 1)
constexpr VertexStage kNodes = {
    "pass vec2 uv; pass float shown;",
    R"(
    clip = a0 + vec4(V[0].xy, 0.0, 0.0);
    vec3 fromWave = clip.xyz - V[1].xyz;
    shown = min(V[0].z - dot(fromWave, fromWave), V[1].w);
    uv = a1.xy;)",
};
constexpr VertexStage kStillNodes = {
    "pass vec2 uv; pass float depth;",
    "clip = a0 + vec4(V[0].xy, 0.0, 0.0); uv = a1.xy; depth = a0.z;",
};

// One token: V0 = (centre, 0, 0), V1 = (size, -1, 1), F0.xy its cell in the atlas
constexpr VertexStage kTile = {
    "pass vec2 uv;",
    "clip = vec4(a0.xy * V[1].xy + V[1].zw, a0.zw) + V[0]; uv = a1.xy;",
};

// All of them in one draw: a2 = (centre, size), a3 = (alpha, brightness, cell in the atlas), a4.x the part
// of a cell that is shown. V0 = (-1, 1, 0, 0)
constexpr VertexStage kBatch = {
    "pass vec2 uv; pass vec2 screen; pass vec2 fade;",
    R"(
    clip = vec4(a0.xy * a2.zw + V[0].xy + a2.xy, a0.zw);
    uv = a1.xy + a3.zw;
    screen = clip.xy;
    fade = a3.xy;)",
};
constexpr VertexStage kBatchParts = {
    "pass vec2 uv; pass vec2 fade;",
    R"(
    clip = vec4(a0.xy * a2.zw + V[0].xy + a2.xy, a0.zw);
    uv = a1.xy * a4.x + a3.zw;
    fade = a3.xy;)",
};

constexpr std::string_view kFunctions = R"(
vec4 Faded(vec4 tile, vec2 fade) { return tile * vec4(fade.yyy, fade.x); }
)";

constexpr std::string_view kTileText = "color = Faded(Sample0(uv), fade);";

constexpr ShaderText kPrograms[] = {
    {"m3node", kNodes, "color = Sample0(uv); color.a *= shown;"},
    {"m3node_static", kStillNodes, "color = Sample0(uv); TestAlpha(color.a, F[2].z);"},
    {"m3node_cats", kStillNodes, "color = Sample0(uv); color.rgb *= depth;"},
    {"m3tile", kTile, "color = Faded(Sample0(uv + F[0].xy), F[1].xy);", {kClampMips}},
    {"m3tile_shadow", kTile, "color = vec4(F[1].rgb, Sample0(uv + F[0].xy).a * F[1].w);", {kClampMips}},
    {"m3tile_batch_ground4", kBatchParts, kTileText, {kClampMips}},
    {"m3tile_batch", kBatch, kTileText, {kClampMips}},
    {"m3tile_batch_caustic",
     kBatch,
     R"(
    vec4 tile = Sample0(uv);
    tile.rgb += Sample1(screen * F[0].z).rgb * tile.a * F[0].y * tile.rgb;
    color = Faded(tile, fade);)",
     {kClampMips, kRepeatMips}},
};

}  // namespace

constexpr ShaderFamily kBoardShaders = {kFunctions, kPrograms};
