/*
 * Draws a grid of equal rectangles over a flat background and leaves their colours to a subclass.
 * SetGrid copies the numbers and both sizes; Render checks that they agree, sets up drawing
 * without textures and calls RenderCells, which can draw through DrawCell.
 */
#include "editor/WinM3EditorGrid.h"

#include "engine/GeoS.h"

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
    // Past this line neither size is 0, so DrawCell can divide by them.
    if (values.empty() || int(values.size()) != nodes_x_num * nodes_y_num) return;
    geo.SetTech(WinTech);
    geo.SetTextures();
    RenderCells();
}

void WinM3EditorGrid::DrawCell(int node, uint32_t color, int plane, int inset) {
    constexpr int kPlaneGap = 4;
    // Whole pixels: 100 of them for 9 columns give cells of 11, with 1 left over at the right.
    const int width = lWidth / nodes_x_num, height = lHeight / nodes_y_num;
    SetVectorColor(color, fBackAlpha);
    geo.context3D->SetFragmentConstants(0, std::span(VectorData).first(4));
    geo.DisplayRect(screen_pos.x + node % nodes_x_num * width + inset,
                    screen_pos.y + node / nodes_x_num * height + inset + plane * (lHeight + kPlaneGap),
                    width - inset, height - inset);
}
