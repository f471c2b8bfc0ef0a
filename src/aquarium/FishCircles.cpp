/*
 * Collects circles during a frame and draws them as rings of 32 short lines. OnScreen turns a ball
 * in the tank into pixels, Show adds a circle to the list, and Render empties the list once it is
 * drawn; a pass other than the default one leaves it as it is.
 */
#include "aquarium/FishCircles.h"

#include <cmath>
#include <numbers>

#include "engine/GeoS.h"

namespace {
constexpr int kSides = 32;  // of what looks like a circle
constexpr double kTurn = 2 * std::numbers::pi / kSides;
}  // namespace

FishCircles::Circle FishCircles::OnScreen(const GeoS& geo, const CVector& centre, double radius) {
    Circle circle;
    double edge_x, edge_y;
    geo.World2Screen(centre, circle.x, circle.y);
    // Projecting a point straight above the centre makes the radius shrink with distance as the
    // ball does.
    geo.World2Screen({centre.x, centre.y + radius, centre.z}, edge_x, edge_y);
    circle.radius = std::fabs(edge_y - circle.y);
    return circle;
}

void FishCircles::Render(bool) {
    if (circles.empty() || geo.lRenderMode != RENDER_MODE_DEFAULT) return;
    geo.SetTech(geo.NewTech("noz_nocull"));
    for (const Shown& shown : circles) {
        geo.SetColorFill(shown.color);
        const auto& [x, y, radius] = shown.circle;
        for (int side = 0; side < kSides; ++side) {
            const double from = kTurn * side, to = kTurn * (side + 1);
            geo.DisplayLine(x + radius * std::cos(from), y + radius * std::sin(from),
                            x + radius * std::cos(to), y + radius * std::sin(to));
        }
    }
    circles.clear();
}
