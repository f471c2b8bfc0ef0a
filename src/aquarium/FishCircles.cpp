#include "aquarium/FishCircles.h"

#include <cmath>

#include "engine/GeoS.h"

FishCircles::Circle FishCircles::OnScreen(const GeoS& geo, const CVector& centre, double radius) {
    Circle circle;
    double edge_x, edge_y;
    geo.World2Screen(centre, circle.x, circle.y);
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
        geo.DisplayRing(x - radius, y - radius, 2 * radius, 2 * radius);
    }
    circles.clear();
}
