// What is painted on one surface, the body or a fin: spots, patterns, marks and lights.
#pragma once

#include <vector>

#include "engine/CVector.h"
#include "fish/FishDesign.h"
#include "platform/Bitmap.h"

class FishCoat {
public:
    explicit FishCoat(const FishDesign::Coat& coat);

    struct Spot {
        CVector place;
        float radius;
        Color color;
    };
    void Add(const Spot& spot) { spots.push_back(spot); }

    // The colour of a point of the surface. `place` is where it lies: marks fall on it from the side.
    // `onSkin` is measured along the surface, so that patterns keep their size where it turns away.
    Color Painted(const Color& ground, const CVector& place, const Point& onSkin) const;
    Color Lighted(const Color& color, const CVector& place) const;  // last, over light and shade

private:
    static Bitmap Paint(const std::vector<FishDesign::Mark>& marks, bool areLights);

    const FishDesign::Coat& coat;
    std::vector<Spot> spots;
    Bitmap marks, lights;  // the side view; empty when there are none
};
