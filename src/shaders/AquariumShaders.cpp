// The tank: fish, decorations, food, effect particles, background, models, and the moving light on them all.
//
// The light (one of 16 caustic frames) is found in one of two ways. Flat things read it where they stand on
// the screen; fish and models where they stand in the tank, shifted by their height above the floor.
#include "shaders/ShaderLibrary.h"

namespace {

// --- Vertex stages

// Two bones move a vertex. It names the registers where their matrices start, and the weight of each. What it
// names comes from a file, so it is held within the registers.
constexpr std::string_view kBones = R"(
mat4 Bone(float firstRow) {
    int row = clamp(int(firstRow), 0, 252);
    return mat4(V[row], V[row + 1], V[row + 2], V[row + 3]);
}
mat4 Skin() { return Bone(a2.x) * a2.z + Bone(a2.y) * a2.w; }
vec4 Skinned(vec4 p) { return p * Skin(); }
)";

constexpr VertexStage kSkinned = {
    "pass vec2 uv;",
    "clip = ToClip(Skinned(a0)); uv = a1.xy;",
    kBones,
};

// A fish: V4 = light direction, V5 = (light factor, -, what is taken off it, -) with the least light in y,
// V6 = (place of the fish, how far a normal shifts the caustic), a3 the normal. Bones stand from V7 on.
constexpr VertexStage kLitFish = {
    "pass vec2 uv; pass vec3 world; pass vec2 nudge; pass float light;",
    R"(
    mat4 skin = Skin();
    vec4 p = a0 * skin;
    vec3 normal = normalize((vec4(a3.xyz, 0.0) * skin).xyz);
    clip = ToClip(p);
    uv = a1.xy;
    world = p.xyz + V[6].xyz;
    nudge = V[6].w * normal.xy;
    light = max(V[5].x * dot(normal, V[4].xyz) - V[5].z, V[5].y);)",
    kBones,
};
constexpr VertexStage kFishHeight = {
    "pass vec4 height;",
    R"(
    vec4 p = Skinned(a0);
    clip = ToClip(p);
    height = vec4(vec3(p.y * V[4].y + V[4].z), p.w * V[4].w);)",
    kBones,
};

// A flat decoration: V0 = (place in clip units, scale, -)
constexpr VertexStage kDecoration = {
    "pass vec2 uv; pass vec2 screen;",
    "clip = vec4(a0.xy * V[0].z + V[0].xy, a0.zw); uv = a1.xy; screen = clip.xy;",
};
// Grass sways: V1 = (amplitude, -, 1 / height of the picture, phase), V2.x = 0.5. The foot stays in place.
constexpr VertexStage kGrass = {
    "pass vec2 uv; pass vec2 screen;",
    R"(
    float aboveFoot = a0.y * V[1].z + V[2].x;
    vec2 p = vec2(a0.x + V[1].x * sin(V[1].w + a1.y) * aboveFoot, a0.y);
    clip = vec4(p * V[0].z + V[0].xy, a0.zw);
    uv = a1.xy;
    screen = clip.xy;)",
};
constexpr VertexStage kTurnedQuad = {
    "pass vec2 uv; pass vec2 screen;",
    "clip = ToClip(a0); uv = a1.xy; screen = clip.xy;",
};
constexpr VertexStage kMaskedQuad = {
    "pass vec2 uv; pass vec2 mask;",
    "clip = ToClip(a0); uv = a1.xy; mask = a2.xy;",
};
constexpr VertexStage kShiftedQuad = {
    "pass vec2 uv; pass vec2 screen;",
    "clip = a0 + vec4(V[0].xy, 0.0, 0.0); uv = a1.xy; screen = clip.xy;",
};

// A model of the tank: V4 to V7 its turn, V8 = (light direction, 1), V9 = (ambient light, least light),
// V10 = (place of the point light, its strength), V11 to V14 its place, a2 the normal.
constexpr VertexStage kLitModel = {
    "pass vec2 uv; pass vec3 world; pass vec4 light; pass float point;",
    R"(
    vec3 normal = (vec4(a2.xyz, 1.0) * mat4(V[4], V[5], V[6], V[7])).xyz;
    clip = ToClip(a0);
    uv = a1.xy;
    world = (a0 * mat4(V[11], V[12], V[13], V[14])).xyz;
    light = max(vec4(vec3(dot(normal, V[8].xyz)), V[8].w), V[9].w) + V[9];
    vec3 fromPoint = world - V[10].xyz;
    point = V[10].w / max(dot(fromPoint, fromPoint), 1e-6);)",
};
constexpr VertexStage kPlacedModel = {
    "pass vec2 uv; pass vec3 world;",
    "clip = ToClip(a0); uv = a1.xy; world = (a0 * mat4(V[4], V[5], V[6], V[7])).xyz;",
};
constexpr VertexStage kModelHeight = {
    "pass vec2 uv; pass vec4 height;",
    R"(
    vec4 p = a0 * mat4(V[4], V[5], V[6], V[7]);
    clip = ToClip(a0);
    uv = a1.xy;
    height = vec4(vec3(p.y * V[10].y + V[10].z), p.w * V[10].w);)",
};
constexpr VertexStage kMovedModel = {
    "pass vec2 uv; pass vec3 world;",
    "clip = ToClip(a0); uv = a1.xy; world = a0.xyz + V[4].xyz;",
};
// V4 = (scale, shift, shift of z, slant)
constexpr VertexStage kBackModel = {
    "pass vec2 uv; pass vec3 world;",
    R"(
    vec3 p = a0.xyz * V[4].x;
    clip = ToClip(a0);
    uv = a1.xy;
    world = vec3(p.x - p.y * V[4].w, p.y, p.z + V[4].z) + V[4].y;)",
};
// V5 = (place of the point light, its strength)
constexpr VertexStage kGround = {
    "pass vec2 uv; pass vec3 place; pass vec2 depth; pass float point;",
    R"(
    clip = ToClip(a0);
    uv = a1.xy;
    place = a0.xyz;
    depth = clip.zw;
    vec3 fromPoint = a0.xyz - V[5].xyz;
    point = V[5].w / max(dot(fromPoint, fromPoint), 1e-6);)",
};

// --- Fragment texts

constexpr std::string_view kFunctions = R"(
float Power4(float alpha) { float square = alpha * alpha; return square * square; }

// The light where something stands on the screen: F0 = (strength, -, -, phase), F1.xy scale
vec2 LightOnScreen(vec2 screen) { return vec2(F[1].x * screen.x, F[1].y * screen.y + F[0].w); }

// The light in the tank: F1.xy = (strength, how much height shifts it), F2 = (shift, scale)
vec4 LightInTank(vec3 world, vec2 nudge) {
    vec2 floorPoint = vec2(world.x, world.z + F[1].y * world.y);
    return F[1].x * Sample1((floorPoint + F[2].xy) * F[2].zw + nudge);
}

// Fish: F1.z = own brightness, F3 = (alpha threshold, colour factor), F4 = (fog colour, 1 / depth of the
// tank), F5 = (-, -, most fog, where it starts)
vec4 FishUnderLight(vec4 fish, vec3 world, vec2 nudge, float light) {
    vec3 own = F[1].z * fish.rgb;
    return vec4(own + own * LightInTank(world, nudge).rgb * light, fish.a);
}
vec4 LitFish(vec4 fish, vec3 world, vec2 nudge, float light) {
    TestAlpha(fish.a, F[3].x);
    vec4 lit = FishUnderLight(fish, world, nudge, light);
    return vec4(lit.rgb + lit.rgb * light * fish.a, fish.a);
}
vec4 TintedFish(vec4 lit) { return vec4(lit.rgb * F[3].yzw, lit.a); }
vec4 InFog(vec4 lit, float z) {
    float fog = F[5].z * clamp((z + F[5].w) * F[4].w, 0.0, 1.0);
    return vec4(lit.rgb * (1.0 - fog) + F[4].rgb * fog * lit.a, lit.a);
}

// Decorations: F1.w = alpha threshold, F2 = colour factor, F3 = (fog colour x its amount, 1 - amount)
vec4 UnderLight(vec4 picture, float alpha, vec2 screen) {
    TestAlpha(picture.a, F[1].w);
    vec4 light = F[0].x * Sample1(LightOnScreen(screen));
    return vec4(picture.rgb + picture.rgb * picture.rgb * light.rgb, alpha + picture.a * light.a * alpha);
}
vec4 Hazy(vec4 lit) { return vec4(lit.rgb * F[3].w + F[3].rgb, lit.a); }
vec4 Tinted(vec4 lit) { return vec4(lit.rgb * F[2].rgb, lit.a); }

// Effects: F1 = (-, -, fade, alpha threshold)
vec4 Particle(vec4 picture) {
    vec4 faded = picture * F[1].z;
    TestAlpha(faded.a, F[1].w);
    return faded;
}

// Background: the mask tells where the light falls. F2 = colour factor
vec4 LitBackground(vec4 picture, vec4 mask, vec4 light) {
    return (picture + F[0].x * mask * light * picture) * F[2];
}
vec4 Background(vec2 uv, vec2 screen, vec4 mask) {
    return LitBackground(Sample0(uv), mask, Sample2(LightOnScreen(screen)));
}
vec4 OneChannel(vec4 mask, vec4 channel) { return vec4(vec3(dot(mask.rgb, channel.rgb)), mask.a); }
// F3 = (middle, steepness, highest, what is taken off)
vec4 FadedToEdges(vec4 background, float v) {
    float aside = F[3].y * (v - F[3].x);
    return vec4(background.rgb, background.a * (F[3].z - aside * aside - F[3].w));
}

// Models: F0.w = alpha threshold
vec4 Model(vec2 uv) {
    vec4 texel = Sample0(uv);
    TestAlpha(texel.a, F[0].w);
    return texel;
}
vec4 ModelUnderLight(vec4 texel, vec3 world) {
    return vec4(texel.rgb + texel.rgb * LightInTank(world, vec2(0.0)).rgb, texel.a);
}
vec4 GroundTint(vec3 place) { return Sample2(place.xz * F[8].xy + F[8].z); }
)";

constexpr std::string_view kFishInFog =
    "color = TintedFish(InFog(LitFish(Sample0(uv), world, nudge, light), world.z));";

constexpr std::string_view kDecor =
    "vec4 picture = Sample0(uv); color = Tinted(UnderLight(picture, Power4(picture.a), screen));";
constexpr std::string_view kDecorSoft =
    "vec4 picture = Sample0(uv); color = Tinted(UnderLight(picture, picture.a, screen));";
constexpr std::string_view kDecorFog =
    "vec4 picture = Sample0(uv); color = Tinted(Hazy(UnderLight(picture, Power4(picture.a), screen)));";
constexpr std::string_view kDecorFogSoft =
    "vec4 picture = Sample0(uv); color = Tinted(Hazy(UnderLight(picture, picture.a, screen)));";

constexpr ShaderText kPrograms[] = {
    // Fish
    {"aqua_fish_dl_fog", kLitFish, kFishInFog, {kRepeatMips, kRepeat}},
    {"aqua_fish_dl_fog_nomip",
     kLitFish,
     kFishInFog,
     {{.repeat = true, .mips = GpuSampler::Nearest}, kRepeat}},
    {"aqua_fish_dl",
     kLitFish,
     "color = TintedFish(LitFish(Sample0(uv), world, nudge, light));",
     {kRepeatMips, kRepeat}},
    {"aqua_fish_diffuse_caustic",
     kLitFish,
     "color = TintedFish(FishUnderLight(Sample0(uv), world, nudge, light));",
     {kRepeatMips, kRepeat}},
    {"aqua_fish_diffuse", kSkinned, "color = Sample0(uv);", {kRepeatMips}},
    {"coralvina_fish", kSkinned, "color = Sample0(uv);", {kRepeatMips}},
    {"aqua_fish_depth", kFishHeight, "color = height;"},
    // F0 = (alpha threshold, strength, -, -)
    {"aqua_fish_shadow",
     kSkinned,
     "color = Sample0(uv); color.a *= F[0].y; TestAlpha(color.a, F[0].x);",
     {kClampMips}},

    // Decorations and food. Here, too, the light is always larger on the screen than its picture: no mips
    {"aqua_decor", kDecoration, kDecor, {{}, kRepeat}},
    {"aqua_decor_std_alpha", kDecoration, kDecorSoft, {{}, kRepeat}},
    {"aqua_decor_fog", kDecoration, kDecorFog, {{}, kRepeat}},
    {"aqua_decor_fog_std_alpha", kDecoration, kDecorFogSoft, {{}, kRepeat}},
    {"aqua_decor_grass", kGrass, kDecor, {{}, kRepeat}},
    {"aqua_decor_grass_std_alpha", kGrass, kDecorSoft, {{}, kRepeat}},
    {"aqua_decor_grass_fog", kGrass, kDecorFog, {{}, kRepeat}},
    {"aqua_decor_grass_fog_std_alpha", kGrass, kDecorFogSoft, {{}, kRepeat}},
    {"aqua_decor_g", kTurnedQuad, "color = Sample0(uv); color.a = Power4(color.a);"},
    {"aqua_food",
     kTurnedQuad,
     R"(
    vec4 food = Sample0(uv);
    food.a *= F[1].z;
    color = UnderLight(food, Power4(food.a), screen);)",
     {{}, kRepeatMips}},

    // Effects
    {"aqua_particles", kTurnedQuad, "color = Particle(Sample0(uv));"},
    {"aqua_particles_shards", kMaskedQuad, "color = Particle(Sample0(uv) * Sample1(mask).r);"},
    {"tutorial_arrow", kTurnedQuad, "color = Sample0(uv);"},

    // Background. The first two make one texture of picture and mask, and draw it texel by texel. The light is
    // always larger on the screen than its picture: no mips, which cost time all the same.
    {"aqua_back_pack",
     kScreenQuad,
     "color = vec4(Sample0(uv).rgb, OneChannel(Sample1(uv), F[3]).r);",
     {kRepeat, kRepeat}},
    {"aqua_back_packed",
     kScreenQuad,
     R"(
    vec4 both = Sample0(uv);
    color = LitBackground(vec4(both.rgb, 1.0), vec4(both.a), Sample1(LightOnScreen(screen)));)",
     {kClampNearest, kRepeat}},
    {"aqua_planar_back_2_packed_caustic",
     kScreenQuad,
     "color = Background(uv, screen, OneChannel(Sample1(uv), F[3]));",
     {kRepeat, kRepeat, kRepeat}},
    {"aqua_planar_back_2_gradient_alpha_packed_caustic",
     kScreenQuad,
     "color = FadedToEdges(Background(uv, screen, OneChannel(Sample1(uv), F[4])), uv.y);",
     {kRepeat, kRepeat, kRepeatMips}},
    {"aqua_planar_back_2",
     kScreenQuad,
     "color = Background(uv, screen, Sample1(uv));",
     {kRepeat, kRepeat, kRepeatMips}},
    {"aqua_planar_back_2_gradient_alpha",
     kScreenQuad,
     "color = FadedToEdges(Background(uv, screen, Sample1(uv)), uv.y);",
     {kRepeat, kRepeat, kRepeatMips}},
    {"aqua_planar_back",
     kShiftedQuad,
     R"(
    vec4 light = F[0].x + F[0].y * Sample2(LightOnScreen(screen));
    color = Sample0(uv) * Sample1(uv) * light * F[0].z;)",
     {kRepeat, kRepeat, kRepeatMips}},
    {"aqua_planar_back_3",
     kScreenQuad,
     "color = Sample1(uv) * Sample0(uv) * (F[0].y + Sample2(LightOnScreen(screen)));",
     {kRepeat, kRepeat, kRepeatMips}},

    // Models
    {"aqua_dl_caustic", kLitModel, "color = ModelUnderLight(Model(uv), world) * light;", {kRepeat, kRepeat}},
    {"aqua_dl", kLitModel, "color = Model(uv) * light;", {kRepeat}},
    {"aqua_pl_caustic",
     kLitModel,
     "color = ModelUnderLight(Model(uv) * vec4(vec3(point), 1.0), world) * light;",
     {kRepeat, kRepeat}},
    {"aqua_pl", kLitModel, "color = Model(uv) * vec4(vec3(point), 1.0) * light;", {kRepeat}},
    {"aqua_diffuse_caustic",
     kPlacedModel,
     "color = ModelUnderLight(Model(uv), world);",
     {kRepeatMips, kRepeat}},
    {"aqua_diffuse", kModel, "color = Model(uv);", {kRepeatMips}},
    {"obj_shadow", kModel, "color = Model(uv);", {kRepeatMips}},
    {"fish", kModel, "color = Model(uv);", {kRepeatMips}},
    {"diffuse_nomip", kModel, "color = Model(uv);", {kRepeat}},
    {"aqua_solid_color", kModel, "color = F[0];"},
    {"aqua_depth", kModelHeight, "Model(uv); color = height;", {kRepeat}},
    // F6.w = scale of the light, F7.y = what is added to the colour
    {"aqua_obj",
     kMovedModel,
     R"(
    vec4 texel = Model(uv);
    vec4 light = Sample1(F[6].w * vec2(world.x, world.z + world.y));
    color = vec4(texel.rgb + F[7].y, texel.a) * light;)",
     {kRepeatMips, kRepeat}},
    {"aqua_back",
     kBackModel,
     R"(
    vec4 light = Sample1(world.xz);
    color = Sample0(uv) + vec4(light.rgb * F[0].x * world.y * F[0].y, light.a);)",
     {kRepeatMips, kRepeat}},

    // Ground: F8 = (scale, shift, -) of the tint
    {"aqua_ground", kGround, "color = Sample0(uv) * GroundTint(place);", {kRepeatMips, kRepeat, kRepeat}},
    {"aqua_ground_pl",
     kGround,
     R"(
    vec4 light = Sample1((place.xz + F[2].xy) * F[2].zw);
    color = Sample0(uv);
    color.rgb = (color.rgb + light.rgb * F[0].rgb) * point;
    color *= GroundTint(place);)",
     {kRepeatMips, kRepeat, kRepeat}},
    // Fades with depth, and toward F1 along the texture's v axis.
    {"ground",
     kGround,
     R"(
    vec4 light = Sample1((uv + F[2].xy) * F[2].zw);
    vec4 lit = Sample0(uv) + vec4(light.rgb * F[3].x + F[4].y, light.a);
    lit *= vec4(vec3(F[0].x + F[0].y - depth.x * F[3].z), depth.y * F[3].w);
    float along = uv.y + F[4].x;
    color = lit * along + F[1] * (F[0].x - along);)",
     {kRepeat, kRepeat}},

    // Screen helpers
    // F0.xy = the step to a neighbour, F1 = (weight of the middle, weight of each neighbour)
    {"blur",
     kScreenQuad,
     "color = F[1].x * Sample0(uv) + F[1].y * (Sample1(uv + F[0].xy) + Sample2(uv - F[0].xy));",
     {kRepeat, kRepeat, kRepeat}},
    {"tri_color", kScreenQuad, "color = F[0];"},
};

}  // namespace

constexpr ShaderFamily kAquariumShaders = {kFunctions, kPrograms};
