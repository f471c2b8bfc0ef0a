// The round body of a fish as a smooth surface, from the few sections of its design. The painter asks it
// where a point of the skin lies, the modeller where a vertex does: so paint and shape always fit.
#pragma once

#include <vector>

#include "engine/CVector.h"
#include "fish/FishDesign.h"

// In the units of the design: x from nose to tail, y out to the fish's left, z up.
class FishBody {
public:
    explicit FishBody(const FishDesign& design);

    // `along` runs from the nose (0) to the root of the tail (1), in equal steps on the outline; `around`
    // from the back (0) over the left side to the belly (1), and on over the right side to the back (2).
    CVector At(double along, double around) const;
    CVector Normal(double along, double around) const;

    // The point of the skin that is seen there; above the back and below the belly their own points
    CVector OnLeftSide(double x, double height) const;
    struct Place {
        double along, around;
    };
    Place Find(double x, double height) const;  // of that point
    double Length() const { return length; }    // of the outline, from nose to tail
    double HalfGirth(double along) const;       // on the skin, from back to belly

private:
    FishDesign::Section SectionAt(double x) const;
    double XAt(double along) const;

    const FishDesign& design;
    double edge;                     // power that makes a circle square: 1 leaves it round
    std::vector<double> xs, girths;  // in equal steps on the outline
    double length = 0;
};
