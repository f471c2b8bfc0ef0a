// A pattern around a token, as MoveLearner makes it: black where the token is the same.
#pragma once

#include "editor/WinM3EditorGrid.h"

class WinM3EditorPattern : public WinM3EditorGrid {
public:
    using WinM3EditorGrid::WinM3EditorGrid;

    void Set(int width, int height, std::span<const double> pattern) { SetGrid(width, height, pattern); }

private:
    void RenderCells() override;
};
