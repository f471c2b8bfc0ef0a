// The pictures of everything that lies on the board. Each is painted on 64 x 64 units, two of them clear at
// each side, and at any size: the atlas, the boosters and the signs of the panel show the same things.
//
// A painter's source ends with its own table of cells. So a new token needs a function and a line there.
#pragma once

#include <vector>

#include "art/Picture.h"
#include "match3_view/AtlasCells.h"

// Where in the token atlas something lies, and what paints it.
struct PaintedCell {
    AtlasCell cell;
    void (*paint)(Picture&);
};
using PaintedCells = std::vector<PaintedCell>;
extern const PaintedCells kColourCells, kBlastCells, kBlockerCells, kCuriosityCells, kNoveltyCells,
    kMarkCells;

inline const Clay kGold{0xB86800, 0xFFC820, 0xFFF8B8, 0.9f};

// Faces. `look` is how far the pupil stands to the right of the middle.
void Eye(Picture& p, float x, float y, float radius, float look = 0);
void Smile(Picture& p, float x, float y, float width, const Color& color = 0x22123C);

// What other pictures show too
void PaintStarfish(Picture& p);
void PaintBomb(Picture& p);
void PaintMine(Picture& p);
void PaintDynamite(Picture& p);
void PaintTorpedo(Picture& p);
void PaintPrism(Picture& p);
void PaintSand(Picture& p);
void PaintGem(Picture& p);

// Barnacles as a goal: on the board they lie at the rim of a cell only.
void PaintBarnacleSign(Picture& p, bool isThick);

// On 128 x 128 units: they lie over two by two cells, and have files of their own.
void PaintKraken(Picture& p);
void PaintGhostShip(Picture& p);
