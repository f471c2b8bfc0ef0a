// What makes each place in the sea its own: plants, stones and buildings that are larger than those of Reef.h
// or belong to one place only. Each stands on the middle of its lower edge, as those do.
#pragma once

#include "art/Reef.h"

Picture PlateCoral(const Growth& growth, const Clay& clay);  // shelves above each other
Picture GiantKelp(const Growth& growth, const Clay& clay);   // from the floor to the surface; a third as wide
Picture MangroveRoots(const Growth& growth, const Clay& clay);  // arches that stand in the water
Picture Crystals(const Growth& growth, const Clay& clay);       // a cluster of clear prisms
Picture Lanterns(const Growth& growth, const Clay& clay);       // stalks with glowing heads
Picture Chimney(const Growth& growth, const Clay& clay);        // where hot water leaves the ground; narrow
Picture Wreck(const Growth& growth, const Clay& clay);          // a sailing ship on its keel, broken in two
Picture Temple(const Growth& growth, const Clay& clay);  // a front of columns on steps; half as high as wide
