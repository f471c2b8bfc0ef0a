// Pictures, text and screen effects. F0 is the colour and alpha that a window asks for.
#include "shaders/ShaderLibrary.h"

namespace {

// Text from a distance field: pixels from the text's origin. V0 = (origin x, y, 2 / screen width,
// -2 / screen height), V1 = (-1, 1, corner push in pixels). `layer` picks the atlas channel of the glyph.
constexpr VertexStage kText = {
    "pass vec2 uv; pass vec3 layer;",
    "clip = vec4((a0.xy + V[0].xy) * V[0].zw + V[1].xy, 0.0, 1.0); uv = a1.xy; layer = a2.xyz;",
};
constexpr VertexStage kTextEnlarged = {
    "pass vec2 uv; pass vec3 layer;",
    R"(
    vec2 pixel = a0.xy + a3.xy * V[1].zw + V[0].xy;
    clip = vec4(pixel * V[0].zw + V[1].xy, 0.0, 1.0);
    uv = a1.xy;
    layer = a2.xyz;)",
};

// Text from a bitmap font: V0 = (origin, corner push) in clip units, V1.xy the push in the texture.
constexpr VertexStage kBitmapText = {
    "pass vec2 uv;",
    "clip = vec4(a0.xy + V[0].xy, a0.zw); uv = a1.xy;",
};
constexpr VertexStage kBitmapTextEnlarged = {
    "pass vec2 uv;",
    "clip = vec4(a0.xy + a2.xy * V[0].zw + V[0].xy, a0.zw); uv = a1.xy + a2.xy * V[1].xy;",
};

constexpr std::string_view kFunctions = R"(
// Distance fields: F0 = (edge, cap, gain, -). Below the edge it is negative, which the screen takes for 0.
float Coverage(float distance) { return min((distance - F[0].x) * F[0].z, F[0].y); }

// Effects: F1 = (1, 0.5, 2, -), F2 = (time, rays, -, -)
vec2 FromCentre(vec2 uv) { return (uv - F[1].y) * F[1].z; }
)";

constexpr std::string_view kCopy = "color = Sample0(uv);";
constexpr std::string_view kDistanceText =
    "color = vec4(F[2].rgb, Coverage(dot(Sample0(uv).rgb, layer)) * F[2].a);";
constexpr std::string_view kBitmapFont = R"(
    float alpha = Sample0(uv).a;
    TestAlpha(alpha, F[0].w);
    color = vec4(F[0].rgb, alpha * F[1].w);)";

constexpr ShaderText kPrograms[] = {
    // Pictures
    {"sprite_copy", kScreenQuad, kCopy},
    {"sprite_copy_wrap", kScreenQuad, kCopy, {kRepeat}},
    {"sprite_copy_mips", kScreenQuad, kCopy, {kClampMips}},
    {"sprite_copy_nearest", kScreenQuad, kCopy, {kClampNearest}},
    {"sprite", kScreenQuad, kCopy, {kRepeatNearest}},
    {"rect_radial_tex", kScreenQuad, kCopy},
    {"sprite_copy_a", kScreenQuad, "color = Sample0(uv); color.a *= F[0].w;"},
    {"sprite_copy_a_color_mult", kScreenQuad, "color = Sample0(uv) * F[0];"},
    {"sprite_copy_a_solid_color", kScreenQuad, R"(
    float alpha = Sample0(uv).a * F[0].w;
    color = vec4(F[0].rgb * alpha, alpha);)"},
    {"sprite_copy_a_pma", kScreenQuad, "color = Sample0(uv) * vec4(F[0].rgb * F[0].w, F[0].w);"},
    {"sprite_copy_mirror_h", kScreenQuad, "color = Sample0(vec2(abs((uv.x - F[1].x) * F[1].y), uv.y));"},
    {"sprite_copy_desaturate", kScreenQuad, "color = Sample0(uv).ggga;"},
    {"sprite_copy_channel", kScreenQuad, "color = vec4(vec3(dot(Sample0(uv), F[0])), F[1].x);"},
    {"sprite_mask", kScreenQuad, "color = vec4(Sample0(uv).rgb, Sample1(uv).r);"},
    {"sprite_mask_ma", kScreenQuad, "color = vec4(Sample0(uv).rgb, 1.0) * Sample1(uv).r;"},

    // Text from a distance field
    {"font_sdf", kText, kDistanceText, {kRepeat}},
    {"font_sdf_shadow", kTextEnlarged, kDistanceText, {kRepeat}},
    // Red, green and blue each with the coverage of their own part of the pixel, over the colour in F3.
    {"font_sdf_sp",
     kText,
     R"(
    vec2 aside = vec2(F[3].w, 0.0);
    vec3 distance = vec3(dot(Sample2(uv - aside).rgb, layer), dot(Sample0(uv).rgb, layer),
                         dot(Sample1(uv + aside).rgb, layer));
    vec3 cover = clamp(min((distance - F[0].x) * F[0].z, F[0].y) * F[2].a, 0.0, 1.0);
    color = vec4(mix(F[3].rgb, F[2].rgb, cover), cover.g);)",
     {kRepeat, kRepeat, kRepeat}},
    {"sdf", kScreenQuad, "color = vec4(vec3(F[0].y), Coverage(Sample0(uv).r));", {kRepeat}},
    // F1 = (edge, cap, gain, grey) of the halo
    {"sdf_shadow",
     kScreenQuad,
     R"(
    float distance = Sample0(uv).r;
    float glyph = clamp((distance - F[0].x) * F[0].z, 0.0, 1.0);
    color = vec4(vec3(mix(F[1].w, F[0].y, glyph)), min((distance - F[1].x) * F[1].z, F[1].y));)",
     {kRepeat}},

    // Text from a bitmap font
    {"font", kBitmapText, kBitmapFont, {kRepeat}},
    {"font_shadow", kBitmapTextEnlarged, kBitmapFont, {kRepeat}},
    {"font_m", kBitmapText, kBitmapFont, {kRepeat}},

    // Effects
    {"radial_rays", kScreenQuad, R"(
    vec2 p = FromCentre(uv);
    float distance = max(length(p), 1e-6);
    float ray = dot(p / distance, vec2(cos(F[2].x), sin(F[2].x)));
    color = vec4((1.0 + cos(F[2].y * ray)) * F[0].rgb,
                 clamp((F[1].y / distance - F[1].y) * F[0].a, 0.0, 1.0));)"},
    {"win_light", kScreenQuad, R"(
    float aside = abs(FromCentre(uv).x);
    color = vec4(F[0].rgb + F[1].y * (F[1].x - aside), F[0].a);)"},
    // F1 = (pi, 0.5, steepness of the edge, time)
    {"screen_waves", kScreenQuad, R"(
    float wave = F[1].y * F[1].y * (1.0 + sin(F[1].x * (uv.x + F[1].w)));
    color = vec4(F[0].rg, clamp((uv.y - wave) * F[1].z, 0.0, 1.0), F[0].a);)"},
};

}  // namespace

constexpr ShaderFamily kSpriteShaders = {kFunctions, kPrograms};
