// Circles over the tank for one frame, by which developers see where fish can be
// touched and where they touch.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/Core.h"

class GeoS;

class FishCircles : public Core {
public:
    struct Circle {
        double x, y, radius;  // pixels
    };
    static Circle OnScreen(const GeoS& geo, const CVector& centre, double radius);  // of a ball in the tank

    explicit FishCircles(GeoS& geo) : geo(geo) {}
    void Show(const Circle& circle, uint32_t color) { circles.push_back({circle, color}); }

    double GetZSortVal() const override { return -20000; }  // before everything
    void Render(bool bProcessList = true) override;

private:
    struct Shown {
        Circle circle;
        uint32_t color;
    };
    GeoS& geo;
    std::vector<Shown> circles;
};
