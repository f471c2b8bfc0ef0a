// What is seen of a sculpture, pixel by pixel, with light and shade. Its plane stands upright through the
// origin and leans back with our view.
#pragma once

#include <vector>

#include "sculpt/DistanceField.h"

class SculptureView {
public:
    SculptureView(const std::vector<SculpturePart>& parts, const std::vector<Matter>& bodies, float tilt);

    struct Frame {  // the part of the plane that is painted, in units
        float left, right, low, high;
    };
    Frame Visible() const;                                                      // the thing with its shade
    std::vector<Color> Paint(const Frame& frame, int width, int height) const;  // row by row
    const Vec& Up() const { return up; }

private:
    using Detail = DistanceField::Detail;
    struct Hit {
        Vec at;
        int body = -1;  // -1: nothing but sand
    };

    // Looking
    Vec Eye(float x, float y) const;  // in front of this place of the plane
    bool Enter(Vec& from, float& length) const;
    Hit March(Vec from, Detail detail = Detail::All) const;
    float Sand(const Vec& p) const;  // its height, which is uneven

    // Light
    Vec Normal(const Hit& hit, float step) const;
    float Openness(const Vec& p, const Vec& normal) const;  // 0 deep in a corner, 1 free
    float Sun(const Vec& p, const Vec& normal) const;       // 0 in the shade
    Color Lit(const Hit& hit, const Vec& normal) const;
    Color Shade(const Vec& ground) const;
    Color ColorOf(const Hit& hit, const Vec& eye, float pixel) const;

    const std::vector<Matter>& bodies;
    const DistanceField field;
    const float size;  // of the thing
    Vec forward, up;
};
