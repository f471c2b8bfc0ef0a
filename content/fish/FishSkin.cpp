/*
 * Shares out a square sheet among the parts of a fish and translates between a place on a part and
 * a place on the sheet. The constructor sets the body at the top and packs the rest below it in
 * rows. The On... methods give texture places from 0 to 1 through Inside(), while Find() goes the
 * other way, from pixels to a part, so the two must keep to the same gutter.
 */
#include "fish/FishSkin.h"

#include <algorithm>
#include <cmath>

#include "fish/FishFin.h"

namespace {

constexpr float kGutter = 3;  // pixels around each thing that hold its colours too, for the small versions

// Parts of a feeler's place, from left to right
constexpr double kFeelerInk = 0.17, kLampInk = 0.5, kHaloInk = 0.83;

}  // namespace

FishSkin::FishSkin(const FishDesign& design, const FishBody& body) : fins(int(design.fins.size())) {
    double girth = 0;
    for (int i = 0; i <= 10; ++i) girth = std::max(girth, body.HalfGirth(i / 10.0));
    // One scale for both directions keeps the body's proportions, within the full width and half
    // the height of the sheet.
    const double scale = std::min(kSide / body.Length(), kSide / 2 / girth);
    places.push_back({kBody, 0, 0, float(scale * body.Length()), float(scale * girth)});

    // Each failed try makes the fins 4 percent smaller: 6, 5.76, 5.53 and so on. Body, eye, ink
    // and feelers keep their size.
    float finScale = 6;  // pixels for a unit
    while (!Lay(design, finScale)) finScale *= 0.96f;
}

// In rows, the highest things first.
bool FishSkin::Lay(const FishDesign& design, float finScale) {
    constexpr float kLeast = 4 * kGutter;
    // Drops what a failed try has laid and keeps the body.
    places.resize(1);
    places.push_back({kEye, 0, 0, 112, 112});
    places.push_back({kInk, 0, 0, 32, 64});
    // The position in the list must equal the thing's number, as Inside() looks it up that way.
    for (const FishDesign::Fin& fin : design.fins)
        places.push_back({int(places.size()), 0, 0, std::max(FinWidth(fin, 0.7) * finScale, kLeast),
                          std::max(FinLength(fin) * finScale, kLeast)});
    for (size_t i = 0; i < design.feelers.size(); ++i) places.push_back({int(places.size()), 0, 0, 36, 48});

    // Sorting pointers leaves the list itself in order; they hold because nothing is added to it
    // from here on.
    std::vector<Place*> order;
    for (size_t i = 1; i < places.size(); ++i) order.push_back(&places[i]);
    std::stable_sort(order.begin(), order.end(),
                     [](const Place* a, const Place* b) { return a->height > b->height; });
    float x = 0, y = std::ceil(places[kBody].height), rowHeight = 0;
    for (Place* place : order) {
        if (x + place->width > kSide) x = 0, y += rowHeight, rowHeight = 0;
        place->x = x, place->y = y;
        x = std::ceil(x + place->width);
        rowHeight = std::max(rowHeight, std::ceil(place->height));
        if (x > kSide + 1 || y + place->height > kSide) return false;
    }
    return true;
}

Point FishSkin::Inside(int thing, double u, double v) const {
    const Place& place = places[thing];
    // Stays inside the gutter: on a feeler 36 wide, u of 0, 0.5 and 1 fall on pixels 3, 18 and 33.
    return {float(place.x + kGutter + u * (place.width - 2 * kGutter)) / kSide,
            float(place.y + kGutter + v * (place.height - 2 * kGutter)) / kSide};
}

std::optional<FishSkin::Found> FishSkin::Find(float x, float y) const {
    const auto share = [](float at, float size) {
        // Undoes Inside(); the clamp makes the gutter repeat the colour of the nearest edge. With
        // a width of 112, pixel 56 gives 53 / 106 = 0.5 and pixel 1 gives 0.
        return std::clamp((at - kGutter) / (size - 2 * kGutter), 0.f, 1.f);
    };
    for (const Place& place : places)
        if (x >= place.x && y >= place.y && x < place.x + place.width && y < place.y + place.height)
            return Found{place.thing, {share(x - place.x, place.width), share(y - place.y, place.height)}};
    return std::nullopt;
}

Point FishSkin::OnBody(double along, double around) const {
    return Inside(kBody, along, around);
}
Point FishSkin::OnFin(int fin, double u, double v) const {
    return Inside(kFirstFin + fin, u, v);
}
Point FishSkin::OnFeeler(int feeler, double v) const {
    return Inside(kFirstFin + fins + feeler, kFeelerInk, v);
}
Point FishSkin::OnLamp(int feeler) const {
    return Inside(kFirstFin + fins + feeler, kLampInk, 0.5);
}
Point FishSkin::OnHalo(int feeler) const {
    return Inside(kFirstFin + fins + feeler, kHaloInk, 0.5);
}
Point FishSkin::OnEye(double x, double y) const {
    return Inside(kEye, (x + 1) / 2, (y + 1) / 2);
}
Point FishSkin::OnSpike(double v) const {
    return Inside(kInk, 0.75, v);
}
Point FishSkin::OnLine() const {
    return Inside(kInk, 0.25, 0.5);
}
