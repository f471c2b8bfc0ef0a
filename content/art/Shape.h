// Outlines for the painter. A shape is a text of SVG elements, so anything that SVG can say may be one, and
// the functions below write the usual ones. It has no colour: Picture fills, inflates or cuts with it.
//
//     Shape fish = Ellipse(30, 32, 20, 12) + Polygon({{46, 32}, {60, 22}, {60, 42}}, 3);
//     picture.Inflate(fish, clay);
//
// Lengths are the units of the picture that it is drawn on, x to the right and y down;
// angles are degrees, clockwise.
#pragma once

#include <string>
#include <vector>

struct Point {
    float x = 0, y = 0;
};

struct Shape {
    std::string svg;

    Shape Moved(float dx, float dy) const;
    Shape Turned(float degrees, float x, float y) const;       // about a point
    Shape Scaled(float sx, float sy, float x, float y) const;  // about a point; -1 mirrors
    Shape Stroked(float width) const;                          // the line along its outline, with round ends
};

Shape operator+(const Shape& a, const Shape& b);  // both

Shape Circle(float x, float y, float radius);
Shape Ellipse(float x, float y, float rx, float ry);
Shape Ring(float x, float y, float radius, float width);
Shape Box(float x, float y, float width, float height, float rounding = 0);  // x, y: upper left corner
Shape Polygon(const std::vector<Point>& corners, float rounding = 0);
Shape RegularPolygon(float x, float y, float radius, int corners, float rounding, float turn = 0);
Shape Star(float x, float y, float outer, float inner, int points, float rounding, float turn = 0);
Shape Heart(float x, float y, float width);
Shape Line(const std::vector<Point>& points, float width);  // round ends and bends
Shape Path(const std::string& d);                           // the "d" of an SVG path
Shape Curve(const std::string& d, float width);             // the line along it

// Lettering in the bold face of the game, centred on x, its base line at y.
// `size` is the height of a capital.
Shape Letters(const std::string& text, float x, float y, float size, float spacing = 0);
float LettersWidth(const std::string& text, float size, float spacing = 0);
