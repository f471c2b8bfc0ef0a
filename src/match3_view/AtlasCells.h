// Where the token atlas has what the board shows beside its tokens: signs of the grid, clouds, ground. The
// cells of tokens stand in their records. The program that builds the data folder paints by the same names.
#pragma once

struct AtlasCell {
    int column, row;  // of 16 x 8
};

constexpr AtlasCell kSelectionCell = {3, 1};
constexpr AtlasCell kWayOutCell = {4, 0}, kWayInCell = {4, 1};  // where tokens leave a teleport, and enter it
constexpr AtlasCell kExitCell = {4, 2};                         // for what has to be brought down
constexpr AtlasCell kTransformerCell = {7, 1};
constexpr AtlasCell kCloudCell = {15, 6}, kThickCloudCell = {15, 5};

constexpr AtlasCell kGroundCells = {8, 0};  // the first of 4 x 2, which hold quarters of a cell
// For boards that are drawn without quarters: ground that joins nothing, and what grows over a token in it
constexpr AtlasCell kLoneGroundCell = {12, 0}, kLoneGroundOverlayCell = {14, 7};
