/*
 * Fits a bordered picture around its parent button anew at each Render, so that it keeps up with
 * changes of size, rounding and click offset.
 */
#include "screens/ButtonEdge.h"

#include <algorithm>
#include <cmath>

namespace {
// Of the picture, on a screen 1080 high
constexpr double kRounding = 30;
constexpr double kOverhang = 10;  // how far the shadow reaches out
constexpr double kCorner = 42;
}  // namespace

ButtonEdge::ButtonEdge(GeoS& geo) : WinStyleBack(geo, "interface/button_edge.png", "sprite_copy_a") {
    bUseMask = false;
    fStyleTextureWidth = 64;
    fStyleTextureHeight = 128;
}

void ButtonEdge::Render(bool bProcessList) {
    // The cast is unchecked: the parent must be a WinG.
    const auto& button = static_cast<const WinG&>(*CoreParent);
    const double rounding = std::min({button.lRoundRect, button.lWidth / 2, button.lHeight / 2});
    // A rounding of Px(30) gives scale 1; half of that halves the corner and the overhang too.
    const double scale = rounding / Px(kRounding), overhang = Px(kOverhang) * scale;
    lRefBorderSize = int(std::ceil(kCorner * scale));
    SetSize(button.lWidth + 2 * overhang, button.lHeight + 2 * overhang);
    Move(button.lClickAnimateOffsetX - overhang, button.lClickAnimateOffsetY - overhang);
    WinStyleBack::Render(bProcessList);
}
