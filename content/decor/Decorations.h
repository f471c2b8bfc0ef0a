// The decorations of the tanks: a painter for each name, in a source for each subject. Their records, sizes
// included, are in db/decor.tsv.
#pragma once

#include <span>

#include "art/Picture.h"
#include "sculpt/Sculpture.h"

struct Decoration {
    const char* name;  // decor/castle.png and decor/castle_icon.jpg are made for "castle"
    // Gets a clear picture as large as the decoration is at the front of the tank, in reference pixels. What
    // it paints stands on the lower edge.
    void (*paint)(Picture&);
};

std::span<const Decoration> Corals(), Crystals(), Curiosities(), Flowers(), Keepsakes(), Royal(), Ruins(),
    Shells(), Stones(), Treasures(), Trees(), Weeds(), Wrecks();
