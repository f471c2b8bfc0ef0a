/*
 * Draws a board in greys, marks the two swapped cells over it, and adds the network's outputs as
 * further grids.
 */
#include "editor/WinM3EditorSample.h"

#include <algorithm>

#include "base/Numbers.h"

namespace {

uint32_t Grey(double level) {  // 0 to 255
    return uint32_t(std::clamp(ToInt(level), 0, 255)) * 0x010101;
}

}  // namespace

void WinM3EditorSample::Set(int width, int height, double norm, std::span<const double> nodes, int node0,
                            int node1) {
    SetGrid(width, height, nodes);
    fNormVal = norm;
    swap_node0 = node0;
    swap_node1 = node1;
}

void WinM3EditorSample::RenderCells() {
    constexpr int kPlanes = 4;
    const int count = int(values.size());
    for (int node = 0; node < count; ++node) {
        const double value = values[node];
        // An exact comparison works if the value came from dividing 1 by this same norm.
        const bool bEmpty = value == 1 / fNormVal;
        // With a norm of 10, a value of 0.5 gives 128 + 5 * 8 = 168.
        DrawCell(node, Grey(value == 0 ? 0 : bEmpty ? 64 : 128 + value * fNormVal * 8));
    }
    DrawCell(swap_node0, 0xFF0000, 0, 2);
    DrawCell(swap_node1, 0x0000FF, 0, 2);
    // Incomplete grids are left out; an output of 0.5 is already white.
    for (int plane = 0; plane < kPlanes && (plane + 1) * count <= int(nn_output.size()); ++plane)
        for (int node = 0; node < count; ++node)
            DrawCell(node, Grey(nn_output[node + plane * count] * 2 * 255), plane + 1);
}
