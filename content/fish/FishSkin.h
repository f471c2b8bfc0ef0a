// Where things lie in the skin of a fish: one picture, in which the body lies spread out and each fin has a
// place of its own. Both sides of the fish share it.
#pragma once

#include <optional>
#include <vector>

#include "fish/FishBody.h"

// Points of the skin are u and v from 0 to 1. Each place has the proportions of its thing, so that all
// directions are equally fine.
class FishSkin {
public:
    static constexpr int kSide = 512;  // pixels

    FishSkin(const FishDesign& design, const FishBody& body);

    Point OnBody(double along, double around) const;  // around: 0 back, 1 belly
    Point OnFin(int fin, double u, double v) const;   // front to back, root to tip
    Point OnFeeler(int feeler, double v) const;       // root to end
    Point OnLamp(int feeler) const;
    Point OnHalo(int feeler) const;         // around the lamp
    Point OnEye(double x, double y) const;  // from -1 to 1
    Point OnSpike(double v) const;          // root to tip
    Point OnLine() const;                   // around the body

    // The other way: the thing that lies at a pixel, and where on it, from 0 to 1
    struct Found {
        int thing;
        Point at;
    };
    std::optional<Found> Find(float x, float y) const;

    enum Thing { kBody, kEye, kInk, kFirstFin };  // after the fins the feelers

private:
    struct Place {
        int thing;
        float x, y, width, height;  // pixels
    };
    bool Lay(const FishDesign& design, float finScale);  // everything below the body; false: it has no room
    Point Inside(int thing, double u, double v) const;

    std::vector<Place> places;
    int fins;
};
