// Models, sprites, maps, water and shadow maps. F0.x is the alpha threshold wherever alpha is tested.
#include "shaders/ShaderLibrary.h"

namespace {

// --- Vertex stages

constexpr VertexStage kScaledModel = {
    "pass vec2 uv;",
    "clip = a0 * V[0]; uv = a1.xy;",
};
// Works on each component by itself, w included: with a0.w = 1 the final w is V9.w + V8.w, so a
// plain scale and shift needs 1 and 0 there.
constexpr VertexStage kShiftedModel = {
    "pass vec2 uv;",
    "clip = a0 * V[9] + V[8]; uv = a1.xy;",
};
// Hands on the position before and after the transformation. "diffuse_viewz" writes the z of the
// latter without dividing by w; "diffuse_space" writes the former as it came in.
constexpr VertexStage kModelInDepth = {
    "pass vec4 place; pass vec4 onScreen;",
    "clip = ToClip(a0); place = a0; onScreen = clip;",
};
// What `second` means is up to the program: texture coordinates in "diffuse_lm", a colour in
// "hexmap_border_old", and in "tactics_map_layer_ab" its x is the alpha.
constexpr VertexStage kTwoTextures = {
    "pass vec2 uv; pass vec4 second;",
    "clip = ToClip(a0); uv = a1.xy; second = a2;",
};
// With the vector on the left, each component is the dot product with one constant, so V4 to V7
// hold the matrix row by row; swapping the factors would transpose it. The w of each row counts
// only as far as a2.w isn't 0. The normal isn't brought to length 1 here: SoftLight does that for
// each pixel, Light takes it as it comes.
constexpr VertexStage kLitModel = {
    "pass vec2 uv; pass vec3 normal;",
    "clip = ToClip(a0); uv = a1.xy; normal = (a2 * mat4(V[4], V[5], V[6], V[7])).xyz;",
};
// Only x and z of `world` are read, as coordinates of the second texture: (8, 4) with F6.xy = 1/16
// gives (0.5, 0.25). The program doubles that texture, so a value of 0.5 in it leaves the light
// unchanged.
constexpr VertexStage kLitModelInWorld = {
    "pass vec2 uv; pass vec3 normal; pass vec3 world;",
    R"(
    clip = ToClip(a0);
    uv = a1.xy;
    normal = (a2 * mat4(V[4], V[5], V[6], V[7])).xyz;
    world = (a0 * mat4(V[8], V[9], V[10], V[11])).xyz;)",
};
// The product runs from left to right: the position goes through V12 to V15 first and through V16
// to V19 after that. The result stays undivided, because OnScreen divides by w for each pixel.
constexpr VertexStage kLitModelInShadow = {
    "pass vec2 uv; pass vec3 normal; pass vec4 shadow;",
    R"(
    clip = ToClip(a0);
    uv = a1.xy;
    normal = (a2 * mat4(V[4], V[5], V[6], V[7])).xyz;
    shadow = a0 * mat4(V[12], V[13], V[14], V[15]) * mat4(V[16], V[17], V[18], V[19]);)",
};
// `view` runs from V8 to the vertex, the direction that reflect() expects, so V8 must be in the
// space that V4 to V7 lead to. In "tank_phong" F1.x is the lower limit for the base of pow() as
// well as for red light; it must not be negative, since pow() is undefined there.
constexpr VertexStage kGlossyModel = {
    "pass vec2 uv; pass vec3 normal; pass vec3 view;",
    R"(
    clip = ToClip(a0);
    uv = a1.xy;
    normal = (a2 * mat4(V[4], V[5], V[6], V[7])).xyz;
    view = (a0 * mat4(V[4], V[5], V[6], V[7])).xyz - V[8].xyz;)",
};
// The second matrix is in V4 to V7 here, where the lit stages keep the one for normals, and not in
// V16 to V19 as in kLitModelInShadow.
constexpr VertexStage kModelInShadow = {
    "pass vec2 uv; pass vec4 shadow;",
    R"(
    clip = ToClip(a0);
    uv = a1.xy;
    shadow = a0 * mat4(V[12], V[13], V[14], V[15]) * mat4(V[4], V[5], V[6], V[7]);)",
};

// Sprites face the camera: a2 pushes each corner away from the point.
constexpr VertexStage kSprite3D = {
    "pass vec2 uv;",
    "clip = ToClip(a0) + vec4(a2.xy, 0.0, 0.0); uv = a1.xy;",
};
// The place is a weighted sum of two attributes. V4 = (0.75, 0.25) gives a point a quarter of the
// way from a0 to a3 if both have w = 1; with V4 = (1, 0.5) a3 acts as an offset and needs w = 0.
// The corner is pushed out after ToClip, so it doesn't turn with the model.
constexpr VertexStage kParticle = {
    "pass vec2 uv;",
    R"(
    clip = ToClip(a0 * V[4].x + a3 * V[4].y) + vec4(a2.xy * V[5].xy, 0.0, 0.0);
    uv = a1.xy;)",
};
// `onScreen` serves the two "stm" programs, which compare its xy, undivided by w, with points in
// F1 and F2. With gain 4, y scale 1 and a limit of 1, a distance of 0.25 gives alpha 4 x 0.0625 =
// 0.25, and from 0.5 on the sprite keeps its full alpha. With two points the nearer one decides.
constexpr VertexStage kUnit = {
    "pass vec2 uv; pass vec4 onScreen;",
    "clip = ToClip(a0); uv = a1.xy; onScreen = clip;",
};

// Maps
constexpr VertexStage kTintedMap = {
    "pass vec2 uv; pass vec4 tint;",
    "clip = ToClip(a0); uv = a1.xy; tint = V[8];",
};
// All four components of a1 go into the product, so the texture can be shifted as well as turned:
// the shift is in V4.w and V5.w and is multiplied by a1.w.
constexpr VertexStage kTurnedTexture = {
    "pass vec2 uv; pass vec4 tint;",
    "clip = ToClip(a0); uv = (a1 * mat4(V[4], V[5], V[6], V[7])).xy; tint = V[8];",
};
// Nothing brings the weights to a sum of 1; the vertices have to, or the blend of the three
// textures comes out darker or brighter.
constexpr VertexStage kBlendedMap = {
    "pass vec2 uv; pass vec4 tint; pass vec3 weights;",
    "clip = ToClip(a0); uv = a1.xy; tint = V[8]; weights = a2.xyz;",
};
// V9 is added before the matrix, so its w must be 0 for a plain shift. `moved` is read by every
// program with this stage, `still` only by "quadmap_lm_sm2", which looks up its third texture
// without the shift.
constexpr VertexStage kLightMap = {
    "pass vec2 uv; pass vec4 moved; pass vec4 still;",
    R"(
    clip = ToClip(a0);
    uv = a1.xy;
    moved = (a0 + V[9]) * mat4(V[4], V[5], V[6], V[7]);
    still = a0 * mat4(V[4], V[5], V[6], V[7]);)",
};
// V8.zw is the scale and V8.xy the shift: xz = (10, 20) with V8 = (0.5, 0.5, 0.1, 0.1) gives (1.5,
// 2.5). The water programs add ripples to the screen position: F2.x = 0.5 is also the ripple value
// that moves nothing, and 0.75 with F1.x = 0.04 shifts u by 0.01.
constexpr VertexStage kPlanarMap = {
    "pass vec2 uv; pass vec2 plane; pass vec4 onScreen;",
    "clip = ToClip(a0); uv = a1.xy; plane = a0.xz * V[8].zw + V[8].xy; onScreen = clip;",
};
// Light is worked out per vertex and has no lower limit or ambient part, so a side turned away
// gets zero or less. The third component of `uv` isn't a coordinate: kMapLayer multiplies alpha by
// it.
constexpr VertexStage kLayer = {
    "pass vec3 uv; pass vec3 light;",
    "clip = ToClip(a0); uv = a2.xyz; light = dot(a1.xyz, V[8].xyz) * V[9].rgb;",
};
// The height is compared for each pixel, so the cut at 0 runs through the middle of triangles. V8
// to V11 must lead to a space whose water level is y = 0; exactly 0 is still drawn.
constexpr VertexStage kShip = {
    "pass vec2 uv; pass float height;",
    "clip = ToClip(a0); uv = a1.xy; height = (a0 * mat4(V[8], V[9], V[10], V[11])).y;",
};

// --- Fragment texts

constexpr std::string_view kFunctions = R"(
vec4 Tested(vec4 texel) { TestAlpha(texel.a, F[0].x); return texel; }

// Where a projected position lies in a texture that covers the screen: k = (0.5, 0.5, 1, -)
vec2 OnScreen(vec4 position, vec4 k) {
    vec2 at = position.xy / position.w * k.x + k.y;
    return vec2(at.x, k.z - at.y);
}

// Light: F2 = direction, F4 = colour, F3 = ambient light, F1 = least light
vec4 Light(vec3 normal) { return dot(F[2].xyz, normal) * F[4] + F[3]; }
vec4 SoftLight(vec3 normal) { return max(Light(normalize(normal)), F[1]); }

// Sprites near a point turn see-through: F0 = (-, gain, scale of y, most)
float Squared(vec2 away) { return dot(away, away); }
float FromPoint(vec4 position, vec4 point) { return Squared((position.xy - point.xy) * vec2(1.0, F[0].z)); }
float SeeThrough(float squaredDistance) { return min(abs(F[0].y * squaredDistance), F[0].w); }

vec2 Rippled(vec2 at, vec2 uv) { return at + (Sample1(uv * F[0].xy).xy - F[2].x) * F[1].xy; }
)";

constexpr std::string_view kPlain = "color = Sample0(uv);";
constexpr std::string_view kTested = "color = Tested(Sample0(uv));";
// Copies alpha into all four channels, so the picture's colour is lost.
constexpr std::string_view kAlphaOnly = "color = Tested(Sample0(uv)).aaaa;";
// The lower limit applies after the ambient light is added: -0.5 x 0.8 + 0.3 = -0.1 is raised to
// an F1 of 0.2. Alpha is multiplied by the light too, which is why some programs put F16.x in its
// place.
constexpr std::string_view kSoftLit = "color = Tested(Sample0(uv)) * SoftLight(normal);";
constexpr std::string_view kSoftLitScaled = "color = Tested(Sample0(uv)) * SoftLight(normal) * F[0].z;";
// A position of (1, 1) with w = 2 becomes (0.5, 0.5), then (0.75, 0.75), and with v turned over
// (0.75, 0.25).
constexpr std::string_view kScreenLayer = "color = Sample0(OnScreen(moved, F[2]));";
constexpr std::string_view kMapLayer =
    "vec4 texel = Sample0(uv.xy); color = vec4(light * texel.rgb, texel.a * uv.z);";

// A fragment text can read only what its vertex stage passes on: SoftLight(normal) needs a lit
// stage, kScreenLayer needs `moved`. "to_shadow_map_alpha" calls Tested for the alpha test alone
// and drops the result. In "circle" the edge is measured in squared distance: with F1 = (0.9, 1,
// 10, 0), a value of 0.95 leaves half of the picture, alpha included. "diffuse_sm" adds F2.x to
// the shadow, so at 0.5 the darkest shadow still leaves half the colour.
constexpr ShaderText kPrograms[] = {
    // Plain models
    {"diffuse", kModel, kTested, {kRepeatMips}},
    {"diffuse_t", kModel, "color = vec4(Tested(Sample0(uv)).rgb, F[16].x);", {kRepeatMips}},
    {"diffuse_noalpha", kModel, kPlain, {kRepeatMips}},
    {"st_editor_grid", kModel, kPlain, {kRepeatMips}},
    {"tactics_map_layer", kModel, kPlain, {kRepeatMips}},
    {"diffuse_viewz", kModelInDepth, "color = onScreen.zzzz;"},
    {"diffuse_space", kModelInDepth, "color = place;"},
    {"diffuse_lm",
     kTwoTextures,
     "color = Tested(Sample0(uv)) * Sample1(second.xy);",
     {kRepeatMips, kRepeatMips}},
    {"alpha_channel", kModel, kAlphaOnly, {kRepeatMips}},
    {"alpha_channel_2", kModel, kAlphaOnly, {kRepeatMips}},
    {"win_mesh_shader", kScaledModel, kPlain},
    // A picture in the ellipse that its box holds: F1 = (where the edge starts, 1, 1 / its width, 0),
    // F2 = (2, 1)
    {"circle",
     kScreenQuad,
     R"(
    vec2 p = uv * F[2].x - F[2].y;
    float outside = max(min((dot(p, p) - F[1].x) * F[1].z, F[1].y), F[1].w);
    color = Sample0(uv) * (F[1].y - outside);)",
     {kRepeat}},

    // Lit models
    {"diffuse_dl", kLitModel, "color = Tested(Sample0(uv)) * Light(normal);", {kRepeatMips}},
    {"diffuse_dl_t",
     kLitModel,
     "color = vec4((Tested(Sample0(uv)) * Light(normal)).rgb, F[16].x);",
     {kRepeatMips}},
    {"diffuse_dl_sl",
     kLitModelInWorld,
     "color = Tested(Sample0(uv)) * Light(normal) * 2.0 * Sample1(world.xz * F[6].xy);",
     {kRepeatMips, kRepeatMips}},
    {"diffuse_dl_alphatest", kLitModel, kSoftLit, {kRepeatMips}},
    {"diffuse_dl_old", kLitModel, kSoftLit, {kRepeatMips}},
    {"diffuse_dl_2", kLitModel, kSoftLitScaled, {kRepeatMips}},
    {"aob_diffuse_dl", kLitModel, kSoftLitScaled, {kRepeatMips}},
    {"aob_diffuse_dl_2", kLitModel, kSoftLitScaled, {kRepeatMips}},
    {"aob_diffuse_dl_3",
     kLitModel,
     "color = vec4((Tested(Sample0(uv)) * SoftLight(normal)).rgb * F[0].z, F[16].x);",
     {kRepeatMips}},
    {"aob_diffuse_dl_sm",
     kLitModelInShadow,
     "color = Tested(Sample0(uv)) * SoftLight(normal) * F[0].z * Sample1(OnScreen(shadow, F[14]));",
     {kRepeatMips, kRepeatMips}},
    {"tank_phong",
     kGlossyModel,
     R"(
    vec3 n = normalize(normal);
    vec3 soft = max(dot(F[2].xyz, n) * F[4].rgb * F[0].z, F[1].rgb) + F[3].rgb;
    float gloss = pow(max(dot(F[7].xyz, reflect(normalize(view), n)), F[1].x), F[9].w);
    color = vec4((soft + gloss * F[9].rgb) * Tested(Sample0(uv)).rgb, F[16].x);)",
     {kRepeatMips}},
    {"meshToMiniMap", kLitModel, kTested, {kRepeatMips}},
    // What lies under water isn't drawn.
    {"ship", kShip, "if (height < 0.0) discard; color = Tested(Sample0(uv)) * F[0].z;", {kRepeatMips}},

    // Sprites and particles
    {"sprite3d", kSprite3D, kTested, {kRepeatMips}},
    {"sprite3d_noat", kSprite3D, kPlain, {kRepeatMips}},
    {"particles", kParticle, "color = Sample0(uv) * F[0].z;", {kRepeatMips}},
    {"tactics3dsprite", kUnit, kTested, {kClampNearest}},
    {"tactics3dsprite_selected", kUnit, "color = Tested(Sample0(uv)); color.r *= 2.0;", {kClampNearest}},
    {"tactics3dsprite_transparent", kUnit, "color = Tested(Sample0(uv)); color.a = F[0].y;", {kClampNearest}},
    {"tactics3dsprite_stm",
     kUnit,
     "color = Tested(Sample0(uv)); color.a *= SeeThrough(FromPoint(onScreen, F[1]));",
     {kClampNearest}},
    {"tactics3dsprite_stm_2",
     kUnit,
     R"(
    color = Tested(Sample0(uv));
    color.a *= SeeThrough(min(FromPoint(onScreen, F[1]), FromPoint(onScreen, F[2])));)",
     {kClampNearest}},

    // Maps
    {"area_node", kTintedMap, "color = Sample0(uv); color.a *= tint.x;", {kRepeatMips}},
    {"tactics_map_selector", kTurnedTexture, "color = Sample0(uv); color.a *= tint.x;", {kRepeatMips}},
    {"tactics_map_layer_ab", kTwoTextures, "color = vec4(Sample0(uv).rgb, second.x);", {kRepeatMips}},
    {"tactics_map_layer_sm", kLightMap, kScreenLayer, {kRepeatMips}},
    {"planarshadow_sm1", kLightMap, kScreenLayer, {kRepeatMips}},
    {"quadmap", kTintedMap, "color = Sample0(uv) * tint;", {kRepeatMips}},
    {"quadmap2",
     kBlendedMap,
     "color = (Sample0(uv) * weights.x + Sample1(uv) * weights.y + Sample2(uv) * weights.z) * tint;",
     {kRepeatMips, kRepeatMips, kRepeatMips}},
    {"quadmap_lm",
     kLightMap,
     "color = Sample0(uv) * Sample1(OnScreen(moved, F[2]));",
     {kRepeatMips, kRepeatMips}},
    {"quadmap_lm_2",
     kLightMap,
     "color = Sample0(uv) * Sample1(OnScreen(moved, F[2])) * 2.0 * Sample2(uv);",
     {kRepeatMips, kRepeatMips, kRepeatMips}},
    {"quadmap_lm_sm2",
     kLightMap,
     "color = Sample0(uv) * Sample1(OnScreen(moved, F[2])) * Sample2(OnScreen(still, F[2]));",
     {kRepeatMips, kRepeatMips, kRepeatMips}},
    {"hexmap_border_old", kTwoTextures, "color = Sample0(uv) * second;", {kRepeatMips}},
    {"hexmap_border", kPlanarMap, "color = Sample0(plane);", {kRepeatMips}},
    {"map2_layer", kLayer, kMapLayer, {kRepeatMips}},
    {"map2_layer_nomip", kLayer, kMapLayer, {kRepeatNearest}},
    {"st_obj_shadow", kScreenQuad, kPlain, {kClampNearest}},
    {"st_map_rel_mode", kShiftedModel, kPlain, {kClampNearest}},

    // Water: the scene before it, moved by the ripples of the second texture
    {"water",
     kPlanarMap,
     "color = Sample0(Rippled(OnScreen(onScreen, F[2]), uv)) * F[3];",
     {kRepeatNearest, kRepeatNearest}},
    {"water_and_grid",
     kPlanarMap,
     "color = Sample0(Rippled(OnScreen(onScreen, F[2]), uv)) * Sample2(plane);",
     {kRepeatNearest, kRepeatNearest, kRepeatNearest}},

    // Shadow maps
    {"to_shadow_map", kModel, "color = F[5];"},
    {"to_shadow_map_alpha", kModel, "Tested(Sample0(uv)); color = F[5];", {kRepeatMips}},
    {"diffuse_sm",
     kModelInShadow,
     "color = Sample0(uv) * (Sample1(OnScreen(shadow, F[2])) + F[2].x);",
     {kRepeatMips, kRepeatMips}},
    {"diffuse_sm_layer", kModelInShadow, "color = Sample0(OnScreen(shadow, F[2])) + F[2].x;", {kRepeatMips}},
    {"planarshadow_sm",
     kModelInShadow,
     "color = Sample0(OnScreen(shadow, F[2])); color.rgb = min(color.rgb * F[3].x, F[2].z);",
     {kClampMips}},
};

}  // namespace

// Being outside the unnamed namespace isn't enough to share it: a constexpr object is local to its
// file unless an extern declaration came before.
constexpr ShaderFamily kModelShaders = {kFunctions, kPrograms};
