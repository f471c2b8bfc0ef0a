/*
 * Gives the frame of WinStyleBack another picture, program and gradient, and changes the program
 * together with the mask flag so that both agree.
 */
#include "ui/WinStyleBack2.h"

#include "engine/GeoS.h"

WinStyleBack2::WinStyleBack2(GeoS& geo)
    : WinStyleBack(geo, "interface/window_style_win_v2.png", "style_back_shader_v2") {
    SetGradientColors(0x17539F, 0x084DA6);
}

void WinStyleBack2::SetGradientColors(uint32_t color0, uint32_t color1) {
    grad_color_0 = color0;
    grad_color_1 = color1;
}

void WinStyleBack2::SetUseMask(bool v) {
    bUseMask = v;
    LinesShader = geo.NewShader(v ? "style_back_shader_v2" : "style_back_shader_v2_no_mask");
}
