// The places that the tanks show, from the first to the last. Each paints a whole
// screen of 1920 x 1080 units.
#pragma once

#include "art/Sea.h"

void CoralGarden(Sea& sea);    // clear water and everything in bloom
void KelpForest(Sea& sea);     // green light between tall plants
void EveningLagoon(Sea& sea);  // the sun sets behind mangroves
void ShipWreck(Sea& sea);      // a ship that never came home
void IceSea(Sea& sea);         // under a cracked sheet of ice
void CrystalCave(Sea& sea);    // the only light comes through its mouth
void SunkenTemple(Sea& sea);   // steps that nobody climbs any more
void DeepLights(Sea& sea);     // where the sun doesn't reach, things shine themselves
