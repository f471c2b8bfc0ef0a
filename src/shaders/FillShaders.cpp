// Boxes, discs, rings and rounded boxes in one colour, a gradient or a texture; dialog frames; shop tiles.
//
// The fills get their place in pixels from the constants, so their geometry is made once:
//     V0 = (width, height, left, top) of the box, V1 = (2 / screen width, 2 / screen height, 1, -)
#include "shaders/ShaderLibrary.h"

namespace {

// The unit quad, (0, 0) at the box's top left corner.
constexpr VertexStage kPixelBox = {
    "pass vec2 uv;",
    R"(
    vec2 pixel = V[0].zw + a0.xy * V[0].xy;
    clip = vec4(pixel.x * V[1].x - V[1].z, V[1].z - pixel.y * V[1].y, 0.0, 1.0);
    uv = a1.xy;)",
};

// Nine cells: corners of the radius's size, and what lies between them. V2 = (radius, width between the
// corners, radius, height between them); a cell's size and place are picked from it by the weights in a1
// and a2. `arc` is the way outward from the box inset by the radius, 1 at the rim; `box` runs from 0 to 1
// over the whole box.
constexpr VertexStage kNineCells = {
    "pass vec2 arc; pass vec2 box;",
    R"(
    vec2 size = vec2(dot(a1.xy, V[2].xy), dot(a1.zw, V[2].zw));
    vec2 place = vec2(dot(a2.xy, V[2].xy), dot(a2.zw, V[2].zw));
    vec2 pixel = V[0].zw + place + a0.xy * size;
    clip = vec4(pixel.x * V[1].x - V[1].z, V[1].z - pixel.y * V[1].y, 0.0, 1.0);
    arc = a3.xy;
    box = (clip.xy - V[3].zw) * V[3].xy;)",
};

constexpr std::string_view kFunctions = R"(
// Discs and rings: F1 = (centre, scale, outer radius, how steep the edge is)
vec2 FromCentre(vec2 uv) { return (uv - F[1].x) * F[1].y; }
float Ring(float distance) {
    float inside = (distance - F[2].x) * (F[1].z - distance);
    return clamp(F[1].w * F[1].w * inside * F[0].a, 0.0, 1.0);
}

// A half ring: F3 = (-, direction of the angle test, where u meets the centre line, -)
vec2 FromCentreLine(vec2 uv) { return vec2(F[3].z - uv.x, (uv.y - F[1].x) * F[1].y); }

// Rounded boxes: F1 = (-, 1, half the radius, alpha of a gradient). The edge is smoothed over about one pixel.
float Corner(vec2 arc) { return clamp((F[1].y - dot(arc, arc)) * F[1].z, 0.0, 1.0); }
float GradientAlpha(vec2 arc) { return Corner(arc) * F[1].w; }

// One band of a gradient; stops in F4, 1 / width of the bands in F5. Nothing outside and on the stops.
vec3 Band(float t, float start, float perWidth, vec3 from, vec3 to) {
    float part = max(t - start, 0.0) * perWidth;
    return part > 0.0 && part < 1.0 ? mix(from, to, part) : vec3(0.0);
}

// Frames: F0 = (0.5, -0.5, 1, alpha), F1.w alpha threshold, F2 and F3 the colours
// at the screen's top and bottom
vec4 Frame(vec2 uv) {
    vec4 frame = Sample0(uv);
    TestAlpha(frame.a, F[1].w);
    return vec4(frame.rgb, frame.a * F[0].w);
}
vec2 OnScreen(vec2 screen) { return screen * F[0].xy + F[0].x; }
vec3 Gradient(vec2 screen) { return mix(F[2].rgb, F[3].rgb, OnScreen(screen).y); }

// Shop tiles: F0 colour until the picture is there, F1 = (weight of the picture, 1 - weight, shift of its v, alpha)
vec2 OnPicture(vec2 uv) { return vec2(uv.x, uv.y + F[1].z); }
vec3 Lifted(vec3 picture) { return picture + F[3].x * picture * picture * picture * picture; }
vec4 Tile(vec3 picture, vec2 mask) { return vec4(picture * F[1].x + F[0].rgb * F[1].y, Sample1(mask).a * F[1].w); }
)";

// The gradient replaces the frame's colour where the mask is white.
constexpr std::string_view kMaskedFrame = R"(
    vec4 frame = Frame(uv);
    color = vec4(mix(frame.rgb, Gradient(screen), Sample1(uv).rgb), frame.a);)";

constexpr ShaderText kPrograms[] = {
    // Boxes
    {"rect_color_fill", kScreenQuad, "color = F[0];"},
    {"rect", kScreenQuad, "color = Sample0(uv);", {kRepeatMips}},
    {"rect_color_fill_x", kPixelBox, "color = F[0];"},
    {"rect_grad_fill_x", kPixelBox, "color = mix(F[0], F[1], uv.y);"},
    {"rect_tex_fill_x", kPixelBox, "color = Sample0(uv);", {kRepeatMips}},
    // The texture's top row runs from the centre out to the rim.
    {"rect_tex_fill_x_radial",
     kPixelBox,
     R"(
    color = Sample0(vec2(length(FromCentre(uv)), 0.0));
    color.a *= F[0].a;)",
     {kClampMips}},

    // Discs and rings
    {"circle_color_fill", kPixelBox, R"(
    vec2 p = FromCentre(uv);
    color = vec4(F[0].rgb, clamp((F[1].z - dot(p, p)) * F[1].w * F[0].a, 0.0, 1.0));)"},
    {"ring_color_fill", kPixelBox, "color = vec4(F[0].rgb, Ring(length(FromCentre(uv))));"},
    {"arc_color_fill_180", kPixelBox, "color = vec4(F[0].rgb, Ring(length(FromCentreLine(uv))));"},
    {"arc_color_fill", kPixelBox, R"(
    vec2 p = FromCentreLine(uv);
    float distance = length(p);
    float angle = 1.0 + F[3].y * p.y / max(distance, 1e-6);
    color = vec4(F[0].rgb, angle >= F[2].y ? Ring(distance) : 0.0);)"},

    // Rounded boxes
    {"rect_color_fill_round", kNineCells, "color = vec4(F[0].rgb, F[0].a * Corner(arc));"},
    {"rect_tex_fill_round", kNineCells, "color = vec4(Sample0(box).rgb, Corner(arc));", {kRepeatMips}},
    {"rect_grad_fill_round", kNineCells, "color = vec4(mix(F[0].rgb, F[2].rgb, box.y), GradientAlpha(arc));"},
    {"rect_grad_fill_round_3", kNineCells, R"(
    vec3 middle = F[2].rgb;
    vec3 shade = box.y < F[4].y ? mix(middle, F[0].rgb, (F[4].y - box.y) * F[5].x)
                                : mix(middle, F[3].rgb, (box.y - F[4].y) * F[5].y);
    color = vec4(shade, GradientAlpha(arc));)"},
    {"rect_grad_fill_round_4", kNineCells, R"(
    vec3 shade = Band(box.y, F[4].x, F[5].x, F[0].rgb, F[2].rgb) +
                 Band(box.y, F[4].y, F[5].y, F[2].rgb, F[3].rgb) +
                 Band(box.y, F[4].z, F[5].z, F[3].rgb, F[6].rgb);
    color = vec4(shade, GradientAlpha(arc));)"},

    // Dialog frames
    {"style_back_shader_gradient", kScreenQuad, kMaskedFrame},
    {"style_back_shader_v2", kScreenQuad, kMaskedFrame},
    {"style_back_shader_v2_no_mask", kScreenQuad, "color = Frame(uv); color.rgb *= Gradient(screen);"},
    {"style_back_shader_v2_no_mask_border_overlay", kScreenQuad, R"(
    Frame(uv);
    color = vec4(Gradient(screen), Sample0(uv).r * F[0].w);)"},
    {"style_back_shader_no_gradient", kScreenQuad, "color = Frame(uv);"},
    {"style_back_shader", kScreenQuad, R"(
    vec4 frame = Frame(uv);
    color = vec4(mix(frame.rgb, Sample1(OnScreen(screen)).rgb, Sample2(uv).rgb), frame.a);)"},

    // Shop tiles
    {"aqua_shop_icon", kScreenQuad, "color = Tile(Lifted(Sample0(OnPicture(uv)).rgb), uv);"},
    // Where the picture is close to the plain background, the clean background replaces it.
    {"aqua_shop_icon_dcc", kScreenQuad, R"(
    vec3 picture = Sample0(OnPicture(uv)).rgb;
    vec3 plain = Sample2(uv).rgb;
    float difference = clamp(dot(abs(plain - picture), vec3(F[3].z)), 0.0, 1.0);
    color = Tile(Lifted(mix(plain, picture, difference)), uv);)"},
    {"aqua_shop_icon_back_and_caustic", kScreenQuad, R"(
    vec3 picture = Sample0(OnPicture(uv)).rgb;
    color = Tile(Lifted(picture + Sample2(uv).rgb * picture.r * picture.r), uv);)"},
    // One cell of an atlas: F2 = (left, top of the cell, cells across, cells down)
    {"aqua_shop_icon_atlas", kScreenQuad,
     "color = Tile(Sample0(OnPicture(uv)).rgb, (uv - F[2].xy) * F[2].zw);"},
};

}  // namespace

constexpr ShaderFamily kFillShaders = {kFunctions, kPrograms};
