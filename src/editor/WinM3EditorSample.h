// Grids of numbers as small grey cells, for those who train the network.
#pragma once

#include <span>
#include <vector>

#include "ui/WinG.h"

// What both have in common: a background, and cells with a line of it between them.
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

// A board as the network sees it, with a move: from the red cell to the blue one. Below it, outside of the
// window, what the network answers: a grid for each of the four directions, white where it would move.
class WinM3EditorSample : public WinM3EditorGrid {
public:
    using WinM3EditorGrid::WinM3EditorGrid;

    void Set(int width, int height, double norm, std::span<const double> nodes, int node0, int node1);
    void SetNNOutput(std::span<const double> outputs) { nn_output.assign(outputs.begin(), outputs.end()); }

private:
    void RenderCells() override;

    std::vector<double> nn_output;
    double fNormVal = 1;  // the values have been divided by it
    int swap_node0 = 0, swap_node1 = 0;
};

// A pattern: black where there is something.
class WinM3EditorPattern : public WinM3EditorGrid {
public:
    using WinM3EditorGrid::WinM3EditorGrid;

    void Set(int width, int height, std::span<const double> pattern) { SetGrid(width, height, pattern); }

private:
    void RenderCells() override;
};
