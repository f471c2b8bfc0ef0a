// A board as the network sees it, with a move: from the red cell to the blue one. Below it, outside of the
// window, what the network answers: a grid for each of the four directions, white where it would move.
#pragma once

#include "editor/WinM3EditorGrid.h"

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
