/*
 * Collects matters and solids in two lists and has a SculptureView turn them into a Picture. Every
 * part keeps the index of the matter that was last when it came, so Body has to be called before
 * the first Add or Cut. Paint changes neither list and returns a Sight, which tells lamps where
 * their places are in the finished picture.
 */
#include "sculpt/Sculpture.h"

#include <algorithm>

#include "sculpt/SculptureView.h"

static Paint LightOf(const Point& at, float reach, const Color& color) {
    return Radial(at.x, at.y, reach, {{0, color}, {0.4f, color.Alpha(0.35f)}, {1, color.Alpha(0)}});
}

void Sight::Shine(Picture& p, const Lamp& lamp) const {
    p.Light(p.Alpha(), LightOf(Of(lamp.at), lamp.reach * unit, lamp.color));
}

void Sight::Halo(Picture& p, const Lamp& lamp) const {
    p.Under(p.Layer().Fill(LightOf(Of(lamp.at), lamp.reach * unit, lamp.color)));
}

Sculpture& Sculpture::Body(const Matter& matter) {
    bodies.push_back(matter);
    return *this;
}

void Sculpture::Include(const Solid& solid, float soft, bool isCut) {
    for (const Solid::Piece& piece : solid.pieces)
        parts.push_back({piece, int(bodies.size()) - 1, soft, isCut});
}

Sculpture& Sculpture::Add(const Solid& solid, float soft) {
    Include(solid, soft, false);
    return *this;
}

Sculpture& Sculpture::Cut(const Solid& solid, float soft) {
    Include(solid, soft, true);
    return *this;
}

Sight Sculpture::Paint(Picture& p) const {
    const SculptureView view(parts, bodies, tilt);
    SculptureView::Frame frame = view.Visible();
    const float w = p.Width(), h = p.Height(), scale = p.Scale();
    // Units to one length of the picture; the larger ratio wins, so that all of the frame fits.
    // For 100 by 100 units in a picture of 200 by 100 that is max(0.5, 1) = 1, and the frame
    // widens to 200.
    const float unit = std::max((frame.right - frame.left) / w, (frame.high - frame.low) / h);
    const float middle = (frame.left + frame.right) / 2;
    frame = {middle - w / 2 * unit, middle + w / 2 * unit, frame.low, frame.low + h * unit};
    const int wide = int(std::lround(w * scale)), high = int(std::lround(h * scale));
    const std::vector<Color> colors = view.Paint(frame, wide, high);
    p.Fill(::Paint([&](float x, float y) {
        const Color& color = colors[size_t(y * scale) * wide + int(x * scale)];
        if (color.a >= 1) return color;
        // Towards the edges of the picture the shade fades, where it would be cut.
        return color.Alpha(Smooth(0, h * 0.03f, h - y) * Smooth(0, w * 0.04f, std::min(x, w - x)));
    }));
    // Sight counts the other way, lengths to one unit. With `low` at -10 and a unit of 1 the
    // origin lies 10 above the lower edge.
    return {w / 2 - middle / unit, h + frame.low / unit, 1 / unit, view.Up()};
}
