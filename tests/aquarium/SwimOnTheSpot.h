// For tests that look at the body of a fish: it turns and beats as in the tank, and stays where it is. The
// speed is a part of its highest.
#pragma once

#include "aquarium/AquaFish.h"
#include "engine/GeoS.h"

inline void SwimOnTheSpot(AquaFish& fish, double seconds, const CVector& direction, double speed = 0) {
    const CVector place = fish.vPos;
    CVector ahead = direction;
    ahead.Mult(100);
    ahead.Add(place);
    fish.geo.fDeltaTime = seconds;
    fish.SetTarget(ahead, speed);
    fish.ProcessFrame();
    fish.SetPosV(place);
}
