// For tests that look at the body of a fish: it turns and beats as in the tank, and stays where it is.
#pragma once

#include "aquarium/AquaFish.h"
#include "engine/GeoS.h"

inline void SwimOnTheSpot(AquaFish& fish, double seconds, const CVector& direction) {
    const CVector place = fish.vPos;
    CVector ahead = direction;
    ahead.Mult(100);
    ahead.Add(place);
    fish.geo.fDeltaTime = seconds;
    fish.SetTarget(ahead, 0);
    fish.ProcessFrame();
    fish.SetPosV(place);
}
