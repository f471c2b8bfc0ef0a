// The middle line of a fish. An upright one is designed and painted along a straight line too, and bent into
// its own when it is built.
#pragma once

#include <vector>

#include "engine/CVector.h"
#include "fish/FishDesign.h"

// In the units of the design: x from nose to tail, y out to the fish's left, z up.
class FishAxis {
public:
    explicit FishAxis(const FishDesign& design);

    // What grows out of the body keeps its shape: all of it is moved as the body is where it grows.
    CVector Bend(const CVector& straight, double where) const;
    CVector Turn(const CVector& direction, double where) const;

private:
    struct Place {
        double x, z;
    };
    Place At(double way) const;       // on the bent line, so far from its beginning
    Place ForwardAt(double x) const;  // of length 1, toward the tail

    std::vector<Place> line;  // in equal steps of 1; empty when it is straight
};
