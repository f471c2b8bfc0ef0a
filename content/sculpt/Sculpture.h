// A thing modelled from solids, then painted: lit from above as everything in the game, standing in the sand
// and throwing its shade on it.
//
//     Sculpture hut;
//     hut.Body(Stone(kSlate, 30)).Add(Block({0, 30, 0}, {60, 60, 50}, 6)).Cut(Ball({0, 20, 25}, 14));
//     hut.Body(kRedCoral).Add(Cone({0, 60, 0}, {0, 90, 0}, 40, 2));
//     hut.Paint(picture);
//
// Sand lies at y = 0, what is below it is buried. Units are free, since the thing is made to fill its
// picture; a hundred or so for the whole height suit the matters.
#pragma once

#include <vector>

#include "sculpt/DistanceField.h"

struct Lamp {
    Vec at;
    float reach;  // in units of the sculpture
    Color color;
};

// Where the places of a sculpture are in its picture
struct Sight {
    Point Of(const Vec& place) const { return {left + place.x * unit, ground - Dot(place, up) * unit}; }
    void Shine(Picture& p, const Lamp& lamp) const;  // on what is there
    void Halo(Picture& p, const Lamp& lamp) const;   // in the water around it

    float left, ground;  // of the origin
    float unit;          // how long one is
    Vec up;              // what points straight up in the picture
};

class Sculpture {
public:
    // What follows is made of this matter
    Sculpture& Body(const Matter& matter);
    // `soft`: it runs into the rest of its body as wax does, within this length
    Sculpture& Add(const Solid& solid, float soft = 0);
    Sculpture& Cut(const Solid& solid, float soft = 0);

    Sight Paint(Picture& p) const;

    float tilt = 12;  // degrees that we look down on it

private:
    void Include(const Solid& solid, float soft, bool isCut);

    std::vector<Matter> bodies;
    std::vector<SculpturePart> parts;
};
