// The decorations of the tanks: a painter for each name. Their records, sizes included, are in db/decor.tsv.
#pragma once

#include "art/Picture.h"

// A painter gets a clear picture as large as the decoration is at the front of the tank, in reference pixels.
// It stands on the lower edge.
using DecorPainter = void(Picture&);

struct Decoration {
    const char* name;  // decor/castle.png and decor/castle_icon.jpg are made for "castle"
    DecorPainter* paint;
};
