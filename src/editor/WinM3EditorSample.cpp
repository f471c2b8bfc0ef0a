#include "editor/WinM3EditorSample.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/GeoS.h"

namespace {

uint32_t Grey(double level) {  // 0 to 255
    return uint32_t(std::clamp(ToInt(level), 0, 255)) * 0x010101;
}

}  // namespace

WinM3EditorGrid::WinM3EditorGrid(GeoS& geo) : WinG(geo) {
    WinTech = geo.NewTech(sTech);
    SetBackColor(0xA0A0A0);
}

void WinM3EditorGrid::SetGrid(int width, int height, std::span<const double> grid_values) {
    nodes_x_num = width;
    nodes_y_num = height;
    values.assign(grid_values.begin(), grid_values.end());
}

void WinM3EditorGrid::Render(bool bProcessList) {
    WinG::Render(bProcessList);
    if (!bVisible || IsReleased() || !geo.context3D) return;
    if (values.empty() || int(values.size()) != nodes_x_num * nodes_y_num) return;
    geo.SetTech(WinTech);
    geo.SetTextures();
    RenderCells();
}

void WinM3EditorGrid::DrawCell(int node, uint32_t color, int plane, int inset) {
    constexpr int kPlaneGap = 4;
    const int width = lWidth / nodes_x_num, height = lHeight / nodes_y_num;
    SetVectorColor(color, fBackAlpha);
    geo.context3D->SetFragmentConstants(0, std::span(VectorData).first(4));
    geo.DisplayRect(screen_pos.x + node % nodes_x_num * width + inset,
                    screen_pos.y + node / nodes_x_num * height + inset + plane * (lHeight + kPlaneGap),
                    width - inset, height - inset);
}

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
        const bool bEmpty = value == 1 / fNormVal;
        DrawCell(node, Grey(value == 0 ? 0 : bEmpty ? 64 : 128 + value * fNormVal * 8));
    }
    DrawCell(swap_node0, 0xFF0000, 0, 2);
    DrawCell(swap_node1, 0x0000FF, 0, 2);
    for (int plane = 0; plane < kPlanes && (plane + 1) * count <= int(nn_output.size()); ++plane)
        for (int node = 0; node < count; ++node)
            DrawCell(node, Grey(nn_output[node + plane * count] * 2 * 255), plane + 1);
}

void WinM3EditorPattern::RenderCells() {
    for (int node = 0; node < int(values.size()); ++node) DrawCell(node, values[node] == 0 ? 0xC0C0C0 : 0);
}
