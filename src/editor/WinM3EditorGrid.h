// A grid of numbers as small grey cells, with a line of the background between them:
// for those who train the network.
#pragma once

#include <span>
#include <vector>

#include "ui/WinG.h"

class WinM3EditorGrid : public WinG {
public:
    explicit WinM3EditorGrid(GeoS& geo);

    void Render(bool bProcessList = true) override;

protected:
    virtual void RenderCells() = 0;  // only with a value for each cell
    void SetGrid(int width, int height, std::span<const double> grid_values);
    // So many grids further down; inset pixels of the cell are left out at its upper left.
    void DrawCell(int node, uint32_t color, int plane = 0, int inset = 1);

    int nodes_x_num = 1, nodes_y_num = 1;
    std::vector<double> values;  // row by row
};
