// Draws a fish without a GPU, into a square of pixels.
#pragma once

#include "art/Picture.h"
#include "fish/FishPose.h"
#include "platform/Bitmap.h"

class FishRaster {
public:
    explicit FishRaster(int side);

    struct Room {
        double width, height, middle;  // parts of the square; the middle from its upper edge
    };
    // The fish is turned by the view and as large as the room allows.
    void Draw(const FishModel& fish, const Bitmap& skin, const FishPose& pose, const CMatrix& view,
              const Room& room);

    Color At(int x, int y) const { return colors[size_t(y) * side + x]; }

private:
    struct Corner {
        double x, y, depth, light;  // pixels; the viewer is at small depths
        Point uv;
    };
    void Draw(const Bitmap& skin, const Corner& a, const Corner& b, const Corner& c);
    void Put(size_t pixel, double depth, double light, const Color& color);

    int side;
    std::vector<Color> colors;  // clear where nothing is
    std::vector<float> depths;
};
