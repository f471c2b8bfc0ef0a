// The skin of a fish: one picture, in which the body lies spread out and each fin has a place of its own.
// Both sides of the fish share it.
#pragma once

#include <array>

#include "fish/FishBody.h"
#include "platform/Bitmap.h"

// Where things lie in the skin, as u and v from 0 to 1. Each place has the proportions of its thing, so that
// all directions are equally fine.
class FishSkin {
public:
    static constexpr int kSide = 512;  // pixels

    FishSkin(const FishDesign& design, const FishBody& body);

    Point OnBody(double along, double around) const;                 // around: 0 back, 1 belly
    Point OnFin(FishDesign::FinKind fin, double u, double v) const;  // front to back, root to tip
    Point OnEye(double x, double y) const;                           // from -1 to 1
    Point OnSpike(double v) const;                                   // root to tip
    Point OnLine() const;                                            // around the body

    enum Thing { kEye = FishDesign::kFins, kInk, kBody, kThings };  // after the fins
    struct Place {
        float x, y, width, height;  // pixels
    };
    std::array<Place, kThings> places;
};

Bitmap PaintFishSkin(const FishDesign& design, const FishBody& body, const FishSkin& skin);

// The point of a fin in the side view, and how wide the fin is there, from front to back.
Point FinPoint(const FishDesign::Fin& fin, double u, double v);
float FinWidth(const FishDesign::Fin& fin, double v);
