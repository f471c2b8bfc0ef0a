// The painter's tools: colours, masks and pictures. Everything that the game shows is drawn with these.
//
//     Picture coin(64, 64);                                  // 64 x 64 units, clear
//     coin.Inflate(Circle(32, 31, 26), Clay::Of(0xFFC21A));  // a glossy body, lit from above
//     coin.Put(Emoji("🐚"), 32, 31, 30);                     // a picture in its middle, 30 units wide
//     coin.Outline(0x7A3B00, 1.5).Shadow();                  // both go behind what is there
//
// A picture is painted in units, the reference pixels at which it is shown, and holds several pixels for each
// unit. So a drawing is written once and serves an atlas cell and a large button alike, and art that lies
// squeezed in its file is drawn in its true shape. PictureJobs.h brings it into its file.
//
// Painting lands on top of what is there, unless a comment says otherwise, and gives the picture back, so
// that steps can be chained.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "art/Packages.h"
#include "art/Shape.h"

class Bitmap;
class Picture;

struct Color {
    float r = 0, g = 0, b = 0, a = 1;  // 0 to 1, not multiplied by a

    Color() = default;
    Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    Color(int rgb, float a = 1)  // 0xRRGGBB
        : r((rgb >> 16 & 255) / 255.f), g((rgb >> 8 & 255) / 255.f), b((rgb & 255) / 255.f), a(a) {}

    Color Alpha(float factor) const { return {r, g, b, a * factor}; }
};
Color Mix(const Color& from, const Color& to, float share);
float Smooth(float from, float to, float value);  // 0 to 1, with soft ends; from may be larger than to

// The colour at each place. A single colour is a paint too.
struct Paint {
    std::function<Color(float x, float y)> at;

    Paint(const Color& color) : at([color](float, float) { return color; }) {}
    Paint(int rgb) : Paint(Color(rgb)) {}
    Paint(std::function<Color(float, float)> at) : at(std::move(at)) {}
};
struct Stop {
    float at;  // in units, or as a part of the radius
    Color color;
};
Paint Vertical(std::vector<Stop> stops);  // from the top down
Paint Radial(float x, float y, float radius, std::vector<Stop> stops);

// Clouds of chance between 0 and 1, the same in every run. `size` is the length of the largest waves. With a
// period, in whole waves, it repeats seamlessly.
float Noise(float x, float y, float size, int octaves = 4, int seed = 0, int period = 0);

// Where something is: 0 to 1 for each pixel of a picture.
class Mask {
public:
    Mask(int width, int height, float scale)
        : width(width), height(height), scale(scale), values(size_t(width) * height) {}

    Mask Grown(float units) const;  // by a line of this width all around; shrunk when negative
    Mask Soft(float units) const;   // blurred
    Mask Moved(float dx, float dy) const;
    Mask Inverse() const;
    Mask operator*(const Mask& other) const;  // where both are
    Mask operator+(const Mask& other) const;  // where any is
    Mask operator-(const Mask& other) const;  // the first without the second
    Mask operator*(float factor) const;

    float At(int x, int y) const { return values[size_t(y) * width + x]; }

    int width, height;
    float scale;  // pixels for one unit
    std::vector<float> values;
};

// What a body is made of. Its shading runs from the shade over the colour itself to the light.
struct Clay {
    Color shade, base, light;
    float gloss = 0.75f;  // strength of the highlight: 0 stone, 0.4 wood, 0.75 candy, 1 glass
    float bulge = 100;    // how far from the edge the body still rises, in units: small = a flat tile

    static Clay Of(const Color& base, float gloss = 0.75f,
                   float bulge = 100);  // finds shade and light itself
};

class Picture {
public:
    Picture(float width, float height, float scale = 4);  // in units, and pixels for one unit
    explicit Picture(const Bitmap& bitmap);               // one pixel for one unit

    float Width() const { return width / scale; }
    float Height() const { return height / scale; }
    float Scale() const { return scale; }  // pixels for one unit
    Picture Layer() const;  // a clear one of the same size, to be painted apart and then put on top

    // Areas
    Mask Of(const Shape& shape) const;
    Mask Of(const Paint& paint) const;  // the alpha of the paint
    Mask Alpha() const;                 // what has been painted so far
    Mask Bright() const;                // where it is white

    // Painting
    Picture& Fill(const Paint& paint);  // everywhere
    Picture& Fill(const Shape& shape, const Paint& paint) { return Fill(Of(shape), paint); }
    Picture& Fill(const Mask& mask, const Paint& paint);
    Picture& Inflate(const Shape& shape, const Clay& clay) { return Inflate(Of(shape), clay); }
    Picture& Inflate(const Mask& mask, const Clay& clay);  // a round body, lit from above

    // Other pictures
    Picture& Put(const Picture& layer, float alpha = 1);  // of the same size
    // Its centre at x, y; it becomes `width` units wide, a negative width mirrors it
    Picture& Put(const Picture& other, float x, float y, float width, float degrees = 0, float alpha = 1);

    // Light is added to what is there; on a clear or black ground it becomes a glow
    Picture& Light(const Paint& paint);
    Picture& Light(const Shape& shape, const Paint& paint) { return Light(Of(shape), paint); }
    Picture& Light(const Mask& mask, const Paint& paint);

    // Behind what is there
    Picture& Outline(const Color& color, float width);
    Picture& Glow(const Color& color, float radius, float strength = 1.5f);
    Picture& Shadow(float down = 1.5f, float softness = 1.5f, const Color& color = Color(0x04182E, 0.45f));
    Picture& Under(const Picture& layer);
    Picture& Under(const Mask& mask, const Color& color);

    // On what is there only
    Picture& Over(const Shape& shape, const Paint& paint) { return Over(Of(shape), paint); }
    Picture& Over(const Mask& mask, const Paint& paint);

    // Colours of the whole picture
    Picture& Hue(float degrees);
    Picture& Saturate(float factor);
    Picture& Tint(const Color& color, float share);
    Picture& Recolor(const Color& dark, const Color& middle, const Color& light, float share = 1);
    Picture& Fade(float alpha);
    Picture& SeenWithoutGreen();  // as an eye without green receptors sees it, to try out colours

    // Cutting
    Picture& Keep(const Shape& shape) { return Keep(Of(shape)); }
    Picture& Keep(const Mask& mask);
    Picture& Cut(const Shape& shape) { return Keep(Of(shape).Inverse()); }
    Picture& Blur(float units);
    Picture& FadeEdges(float units);  // nothing is left at the edges: for light that is added to the screen

    Bitmap Shrink(int pixelsWide, int pixelsHigh) const;  // as it lies in a file

private:
    void EachPixel(const std::function<void(float* rgba)>& change);

    int width, height;          // pixels
    float scale;                // pixels for one unit
    std::vector<float> pixels;  // red, green, blue (multiplied by alpha), alpha
};
