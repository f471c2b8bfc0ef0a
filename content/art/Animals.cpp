/*
 * Draws the animals from paths on a canvas of 256 x 256 units and sets them into other pictures.
 * Depth comes from the order of the calls alone: far fins first, then the body, its markings and
 * face, and the near fin last. A final outline runs around the whole figure, so it has to follow
 * all the parts. The tangs share one drawing and differ in colours; the octopuses share one and
 * differ in their arms.
 */
#include "art/Animals.h"

#include <cmath>

#include "art/Reef.h"

namespace {

constexpr int kInk = 0x1C1038;

// Flatter than wide and half transparent, so the skin shows through. The soft edge grows with the
// size: radius 12 gives a height of 8.4 and a softness of 3.6.
void Cheek(Picture& p, float x, float y, float radius) {
    p.Over(p.Of(Ellipse(x, y, radius, radius * 0.7f)).Soft(radius * 0.3f), Color(0xFF6A8A, 0.5f));
}

// A part in front of what is there, set off by a dark line
void Part(Picture& p, const Shape& shape, const Clay& clay, const Color& line, float width = 2.4f) {
    // The layer holds this part alone, so the line follows its own edge even where it lies over
    // the body. Drawn straight into the picture, the outline would go around everything there.
    Picture layer = p.Layer();
    layer.Inflate(shape, clay);
    p.Put(layer.Outline(line, width));
}

}  // namespace

// Everything is measured in parts of the radius, so an eye keeps its look at any size. The order
// is rim, white, pupil, lights. With radius 17 and a look of -0.18, 0.16 the pupil sits 3.06 units
// to the left and 2.72 below the middle. Straight sideways it stays within the white up to 0.29,
// which is 0.97 less 0.68.
void PutEye(Picture& p, float x, float y, float radius, const Point& look) {
    p.Fill(Ellipse(x, y, radius * 1.08f, radius * 1.2f), Color(kInk, 0.85f));
    // Smaller than the dark ellipse under it: at radius 10 a rim of 1.1 units remains at the sides
    // and 1.2 above and below.
    p.Fill(Ellipse(x, y, radius * 0.97f, radius * 1.08f),
           Vertical({{y - radius, 0xFFFFFF}, {y + radius, 0xD2E6F8}}));
    const float px = x + look.x * radius, py = y + look.y * radius;
    // The middle of the gradient lies below that of the pupil, so the blue glows at the bottom
    // while the top stays dark behind the large light.
    p.Fill(Ellipse(px, py, radius * 0.68f, radius * 0.8f),
           Radial(px, py + radius * 0.3f, radius * 0.9f, {{0, 0x3A5AB0}, {0.7f, kInk}, {1, kInk}}));
    // Both lights are placed from the pupil and move along when it looks elsewhere.
    p.Fill(Circle(px - radius * 0.22f, py - radius * 0.32f, radius * 0.27f), 0xFFFFFF);
    p.Fill(Circle(px + radius * 0.24f, py + radius * 0.3f, radius * 0.12f), Color(0xFFFFFF, 0.8f));
}

// Far flipper and back fin come before the body, which hides where they begin; the near flipper
// comes after the face and lies on top.
Picture Dolphin(float scale) {
    Picture p(256, 256, scale);
    const Clay skin{0x0A4AB8, 0x2E9CF4, 0xB4F0FF, 0.8f}, fin{0x0A3EA4, 0x2488E4, 0x94E0FF, 0.7f};
    const Color line(0x06246A);
    // Back fin, and the flipper on the far side
    Part(p, Path("M88 172C92 194 108 212 130 218 138 218 138 210 134 204 126 192 120 180 118 166Z"), fin,
         line);
    Part(p, Path("M150 62C160 40 180 28 202 28 208 28 208 34 204 40 196 54 194 72 198 92Z"), fin, line);
    // Two paths added into one shape, so that the tail and the body are modelled together without
    // a line between them.
    const Shape body = Path(
                           "M14 150C14 142 26 138 40 136 50 134 56 130 59 122 68 84 102 58 144 58 192 58 224 "
                           "94 228 138 230 166 224 188 212 208 "
                           "L196 204C198 188 190 180 172 184 148 192 112 196 86 186 72 181 64 172 56 168 42 "
                           "166 14 164 14 150Z") +
                       Path(
                           "M198 192C186 204 164 210 154 226 150 238 164 240 176 235 190 228 200 226 208 230 "
                           "216 240 230 250 242 249 252 246 250 232 244 222 236 206 224 198 214 190Z");
    p.Inflate(body, skin);
    // The belly is drawn too large, with straight edges below, and then cut to the body. The half
    // unit taken off keeps the pale colour from showing at the rim.
    Picture belly = p.Layer();
    belly.Inflate(Path("M10 153Q40 157 62 150C84 150 96 166 122 172 145 177 165 180 185 194L180 215H40Z"),
                  {0x9AC4EC, 0xEAF8FF, 0xFFFFFF, 0.3f, 20});
    p.Put(belly.Keep(p.Of(body).Grown(-0.5f)));
    // The smile runs from the beak into the cheek
    p.Over(Curve("M16 152Q42 157 60 150 74 144 80 134", 4), line);
    Cheek(p, 92, 146, 12);
    PutEye(p, 94, 116, 17, {-0.18f, 0.16f});
    p.Fill(Curve("M78 90Q90 82 104 88", 4.5f), line);
    p.Over(p.Of(Ellipse(128, 76, 24, 7).Turned(-8, 128, 76)).Soft(2), Color(0xFFFFFF, 0.6f));
    Part(p,
         Path("M122 166C116 194 130 222 156 233 165 236 170 229 167 221 160 204 162 186 158 168 150 154 128 "
              "154 122 166Z"),
         fin, line);
    // Last, and thicker than the 2.4 of the inner lines, so that the figure holds together when it
    // is small.
    return p.Outline(line, 3.4f);
}

// Tail and fins go under the body here too; only the side fin is put on top at the end.
Picture Clownfish(float scale) {
    Picture p(256, 256, scale);
    const Clay skin{0xC83A00, 0xFF7E14, 0xFFD88A, 0.8f}, fin{0xC84400, 0xFF9426, 0xFFE0A0, 0.6f};
    const Color line(0x5A1A0A);
    Part(p,
         Path("M188 128C206 98 226 84 240 88 250 92 242 112 240 128 242 144 250 164 240 168 226 172 206 158 "
              "188 128Z"),
         fin, line);
    Part(p, Path("M84 70C96 40 118 32 132 44 146 34 170 42 178 66 180 82 160 88 130 88Z"), fin, line);
    Part(p, Path("M110 186C116 212 136 222 150 212 158 204 158 190 154 178Z"), fin, line);
    const Shape body = Path(
        "M18 132C18 92 62 62 112 62 160 62 196 96 204 128 196 160 160 196 112 196 62 196 18 172 18 132Z");
    p.Inflate(body, skin);
    // Each band is drawn twice along the same curve, dark and then narrower in white. 33 under 26
    // and 26 under 19 both leave 3.5 units of line on either side. The curves run past the back
    // and the belly, and Keep cuts them off at the body.
    Picture bands = p.Layer();
    const std::string front = "M92 54C80 84 84 104 92 128 98 152 90 178 80 204",
                      back = "M166 64C152 92 156 108 160 128 164 150 158 172 148 200";
    bands.Fill(Curve(front, 33) + Curve(back, 26), line);
    bands.Fill(Curve(front, 26) + Curve(back, 19), Vertical({{60, 0xFFFFFF}, {190, 0xC8DCF0}}));
    p.Put(bands.Keep(body));
    p.Over(p.Of(Path("M50 84Q90 62 140 70 96 72 62 92Z")).Soft(2), Color(0xFFFFFF, 0.55f));
    PutEye(p, 56, 118, 17, {-0.15f, 0.05f});
    p.Over(Curve("M24 150Q40 164 58 154", 4.2f), line);
    Cheek(p, 68, 152, 9);
    Part(p, Path("M112 132C130 118 150 124 152 140 154 158 132 170 114 158 106 152 106 138 112 132Z"), fin,
         line);
    return p.Outline(line, 3.4f);
}

// A round fish with tall fins
static Picture Tang(float scale, const Clay& body, const Clay& fins) {
    Picture p(256, 256, scale);
    // Taken from the shade of the body, so that one drawing gets a fitting line in each colour.
    const Color line = Mix(body.shade, Color(0x0A0A2A), 0.55f);
    Part(p,
         Path("M186 128C206 104 224 82 240 84 246 88 230 112 230 128 230 144 246 168 240 172 224 174 206 152 "
              "186 128Z"),
         fins, line);
    Part(p, Path("M76 76C100 36 160 30 190 70 196 84 180 96 160 96Z"), fins, line);
    Part(p, Path("M84 180C104 220 160 224 188 186 194 172 180 160 160 160Z"), fins, line);
    p.Inflate(
        Path(
            "M22 136C30 92 70 66 116 66 162 66 192 98 200 128 192 158 162 190 116 190 70 190 38 172 22 136Z"),
        body);
    p.Over(p.Of(Path("M56 88Q90 66 140 74 96 76 66 96Z")).Soft(2), Color(0xFFFFFF, 0.55f));
    PutEye(p, 68, 118, 18, {-0.15f, 0.05f});
    p.Over(Curve("M30 148Q44 160 60 152", 4.4f), line);
    Cheek(p, 80, 152, 9);
    Part(p, Path("M118 130C138 118 156 126 156 142 156 160 134 168 118 156 112 150 112 136 118 130Z"), fins,
         line);
    return p.Outline(line, 3.4f);
}

// The head comes before the shell, which covers the end of the neck. Eye, mouth and cheek follow
// later, but lie to the left of the shell.
Picture Turtle(float scale) {
    Picture p(256, 256, scale);
    const Clay skin{0x3E8A1E, 0x9ADC4A, 0xF0FFB0, 0.6f}, shell{0x0A5A3A, 0x1E9A58, 0x9AF0A0, 0.7f};
    const Color line(0x063A24);
    Part(p, Path("M190 150C214 150 236 166 240 184 240 194 228 194 216 188 202 182 190 172 184 164Z"), skin,
         line);
    Part(p, Path("M120 92C126 62 148 36 172 32 182 32 180 44 176 54 170 72 164 86 160 100Z"), skin, line);
    // Head
    Part(p,
         Path("M14 124C14 96 36 80 60 82 82 84 98 100 104 122L100 152C84 160 66 160 46 156 26 152 14 142 14 "
              "124Z"),
         skin, line);
    const Shape dome = Path(
        "M84 142C88 100 122 74 160 78 198 82 222 112 224 150 222 168 200 174 154 174 110 174 84 166 84 142Z");
    Part(p, dome, shell, line);
    Picture plates = p.Layer();
    const Clay plate{0x0E7A48, 0x38C06A, 0xC8FFB0, 0.7f, 12};
    // The gaps between the plates let the darker shell show as seams. They go into a layer of
    // their own so that Keep can trim them to the dome without touching the head.
    for (const Shape& one : {Polygon({{132, 94}, {176, 92}, {190, 122}, {160, 140}, {124, 126}}, 8),
                             Polygon({{184, 96}, {210, 116}, {216, 146}, {196, 126}}, 6),
                             Polygon({{124, 98}, {118, 124}, {96, 144}, {98, 120}}, 6),
                             Polygon({{120, 134}, {154, 148}, {150, 166}, {104, 160}, {100, 150}}, 6),
                             Polygon({{194, 132}, {214, 154}, {196, 164}, {160, 166}, {164, 148}}, 6)})
        plates.Inflate(one, plate);
    p.Put(plates.Keep(dome));
    // The rim runs over the lower ends of the plates. T mirrors the last control point: 120, 176
    // around 158, 174 gives 196, 172, so the curve goes on without a kink.
    p.Inflate(Curve("M88 152Q120 176 158 174T222 154", 12), {0xB88A2A, 0xFFE08A, 0xFFFFE0, 0.5f});
    PutEye(p, 50, 112, 16, {-0.16f, 0.08f});
    p.Over(Curve("M22 136Q40 150 62 140", 4.2f), line);
    Cheek(p, 74, 134, 9);
    Part(p,
         Path("M110 164C100 184 92 212 106 228 114 236 124 228 130 216 138 200 150 188 154 172 152 152 120 "
              "146 110 164Z"),
         skin, line);
    return p.Outline(line, 3.4f);
}

// `arms` lie behind the face, from the back to the front.
static Picture Octopus(float scale, std::initializer_list<const char*> arms) {
    Picture p(256, 256, scale);
    const Clay skin{0xA40A4A, 0xFF4A7A, 0xFFC0B8, 0.8f};
    const Color line(0x5A0630);
    // Each arm gets its own line, so arms that cross stay apart. The head is put over their upper
    // ends.
    for (const char* arm : arms) Part(p, Curve(arm, 20), skin, line);
    Part(p,
         Path("M128 12C182 12 210 60 204 104 200 134 186 148 178 166 168 184 88 184 78 166 70 148 56 134 52 "
              "104 46 60 74 12 128 12Z"),
         skin, line);
    p.Over(Circle(70, 66, 6) + Circle(84, 50, 4.5f) + Circle(184, 62, 5) + Circle(176, 46, 3.5f),
           Color(0xFFD0D0, 0.7f));
    p.Over(p.Of(Ellipse(104, 42, 24, 9).Turned(-18, 104, 42)).Soft(2.5f), Color(0xFFFFFF, 0.6f));
    PutEye(p, 98, 108, 21, {-0.12f, 0.08f});
    PutEye(p, 156, 108, 21, {-0.12f, 0.08f});
    p.Fill(Path("M110 140Q127 148 144 140 142 162 127 162T110 140Z"), line);
    // Lies on the mouth and has to stay inside it: it ends at 161.5, the mouth at 162.
    p.Fill(Ellipse(127, 157, 9, 4.5f), 0xFF8A9A);
    Cheek(p, 78, 138, 11);
    Cheek(p, 178, 138, 11);
    return p.Outline(line, 3.4f);
}

Picture Octopus(float scale) {
    // The arms come in pairs mirrored at x = 128: 89 on the left is 167 on the right. Whoever
    // changes one should change its partner. The outer pair comes first and lies at the back.
    return Octopus(scale, {"M89 147C59 156 51 182 31 175 17 168 26 153 37 158",
                           "M167 147C197 156 205 182 225 175 239 168 230 153 219 158",
                           "M100 160C84 183 80 212 56 211 40 207 45 191 56 195",
                           "M156 160C172 183 176 212 200 211 216 207 211 191 200 195",
                           "M116 163C114 191 114 223 95 227 81 227 82 211 93 213",
                           "M140 163C142 191 142 223 161 227 175 227 174 211 163 213"});
}
Picture CheeringOctopus(float scale) {
    // Mirrored pairs as above, but here the tips end higher than the arms begin: at 38 and 126,
    // from 150 and 162.
    return Octopus(scale, {"M92 150C60 158 34 128 38 86 40 62 36 44 18 38",
                           "M164 150C196 158 222 128 218 86 216 62 220 44 238 38",
                           "M98 162C72 186 42 182 32 158 26 142 24 134 14 126",
                           "M158 162C184 186 214 182 224 158 230 142 232 134 242 126"});
}

Picture BlueTang(float scale) {
    return Tang(scale, {0x0A2AA0, 0x2A6AF8, 0xA0E8FF, 0.8f}, kYellowCoral);
}
Picture PurpleTang(float scale) {
    return Tang(scale, kPurpleCoral, kPinkCoral);
}
Picture YellowTang(float scale) {
    return Tang(scale, kYellowCoral, kOrangeCoral);
}

void PutAnimal(Picture& p, Animal& animal, float x, float y, float width, float degrees) {
    // Pixels for each unit of the animal, so that it is drawn about as large as it will appear. A
    // negative width only mirrors, hence abs. Below a scale of 2 it is drawn half as large again
    // and shrunk when placed: width 430 at scale 1 gives 1.68 times 1.5, about 2.52.
    const float scale = p.Scale() * std::abs(width) / 256 * (p.Scale() < 2 ? 1.5f : 1);  // clean outlines
    // The shadow is added before placing, so it is turned and mirrored together with the animal.
    p.Put(animal(scale).Shadow(3, 3.5f, Color(0x04245E, 0.45f)), x, y, width, degrees);
}
