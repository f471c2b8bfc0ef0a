/*
 * Makes a closed skin from a few cross sections and answers for it both ways: from a position on
 * the outline to a point, and from a point in the side view back to the skin. The constructor
 * walks along the outline and fills two tables, which Read later interpolates. The order counts
 * there: xs must be complete before the girths are measured, because At looks into it. Points come
 * from SectionAt in both directions, so they agree. The design is kept by reference and has to
 * outlive the body.
 */
#include "fish/FishBody.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using Section = FishDesign::Section;

// Boxiness 0 gives the power 1 and elliptic sections. Boxiness 1 gives 0.4, which pushes sines and
// cosines toward 1, so that 0.5 becomes about 0.76 and the section fills its corners.
FishBody::FishBody(const FishDesign& design) : design(design), edge(1 - 0.6 * design.boxiness) {
    // The outline in small steps, close together at both ends, where it turns.
    constexpr int kSteps = 2000, kPlaces = 256;
    const double from = design.body.front().x, to = design.body.back().x;
    std::vector<std::pair<double, double>> ways;  // so far on the outline, x
    Section last = SectionAt(from);
    for (int i = 0; i <= kSteps; ++i) {
        // The cosine makes the steps tiny at both ends and widest in the middle; i = 1000 lies
        // exactly halfway. The rounded ends rise so steeply that equal steps would jump over much
        // of them.
        const double x = from + (to - from) * (1 - std::cos(std::numbers::pi * i / kSteps)) / 2;
        const Section s = SectionAt(x);
        // The outline rises by whichever of top, bottom and width changes most, so a blunt nose
        // gets its share of the length though x hardly moves.
        const double rise = std::max({std::fabs(s.top - last.top), std::fabs(s.bottom - last.bottom),
                                      std::fabs(s.width - last.width)});
        length += std::hypot(s.x - last.x, rise);
        ways.push_back({length, x});
        last = s;
    }
    for (int i = 0; i <= kPlaces; ++i) {
        const double way = length * i / kPlaces;
        // The search leaves out the first and last entry, so `before` and `after` both exist. The
        // very low x sorts the key ahead of an entry with the same way.
        const auto after = std::lower_bound(ways.begin() + 1, ways.end() - 1, std::pair(way, -1e9));
        const auto before = after - 1;
        const double share = (way - before->first) / std::max(after->first - before->first, 1e-9);
        xs.push_back(std::lerp(before->second, after->second, std::clamp(share, 0.0, 1.0)));
    }
    for (int i = 0; i <= kPlaces; ++i) {
        constexpr int kParts = 8;
        const double along = double(i) / kPlaces;
        double girth = 0;
        // Eight straight pieces from back to belly stand in for the curve.
        for (int k = 0; k < kParts; ++k)
            girth += At(along, double(k) / kParts).Dist(At(along, double(k + 1) / kParts));
        girths.push_back(girth);
    }
}

static double Read(const std::vector<double>& values, double along) {
    const double place = std::clamp(along, 0.0, 1.0) * double(values.size() - 1);
    // At along = 1 the place is the last index; the cap keeps i + 1 inside, and the fraction 1
    // then yields the last value.
    const size_t i = std::min(size_t(place), values.size() - 2);
    return std::lerp(values[i], values[i + 1], place - double(i));
}
double FishBody::XAt(double along) const {
    return Read(xs, along);
}
double FishBody::HalfGirth(double along) const {
    return Read(girths, along);
}

// A smooth curve through all sections, rounded off at both ends.
Section FishBody::SectionAt(double x) const {
    const auto& body = design.body;
    x = std::clamp(x, double(body.front().x), double(body.back().x));
    // Finds the pair of sections around x. It stops at the last pair, so i + 1 is valid as long as
    // there are two sections.
    size_t i = 0;
    while (i + 2 < body.size() && body[i + 1].x < x) ++i;
    const double step = body[i + 1].x - body[i].x, t = (x - body[i].x) / step;
    const auto curve = [&](float Section::*value) {
        // The slope at a section is taken between its two neighbours, or on one side at the ends,
        // and scaled to t, which runs from 0 to 1. With x = 0, 10, 30 and values 0, 5, 15 it is
        // 0.5 at the middle one, times a step of 10 = 5.
        const auto slope = [&](size_t at) {
            const Section &a = body[at > 0 ? at - 1 : at], &b = body[std::min(at + 1, body.size() - 1)];
            return (b.*value - a.*value) / (b.x - a.x) * step;
        };
        const double a = body[i].*value, b = body[i + 1].*value, t2 = t * t, t3 = t2 * t;
        return a * (2 * t3 - 3 * t2 + 1) + slope(i) * (t3 - 2 * t2 + t) + b * (3 * t2 - 2 * t3) +
               slope(i + 1) * (t3 - t2);
    };
    // A quarter circle: with radius 10 it gives 0 at the end, 0.6 at way 2 and 1 from way 10 on.
    // Radius 0 returns 1 before the division and leaves the end blunt.
    const auto rounding = [](double way, double radius) {
        return way >= radius ? 1 : std::sqrt(std::max(1 - std::pow(1 - way / radius, 2), 0.0));
    };
    const double full =
        rounding(x - body.front().x, design.noseRounding) * rounding(body.back().x - x, design.tailRounding);
    // Where `full` is 0, top and bottom meet in their middle and the width vanishes, which closes
    // the skin in a point.
    const double top = curve(&Section::top), bottom = curve(&Section::bottom), middle = (top + bottom) / 2;
    return {float(x), float(std::lerp(middle, top, full)), float(std::lerp(middle, bottom, full)),
            float(curve(&Section::width) * full)};
}

CVector FishBody::At(double along, double around) const {
    const Section s = SectionAt(XAt(along));
    const double angle = around * std::numbers::pi;
    const auto boxy = [this](double part) { return std::copysign(std::pow(std::fabs(part), edge), part); };
    // The design's y points down, hence the minus: around = 0 comes out at -top, around = 1 at
    // -bottom.
    return {s.x, s.width * boxy(std::sin(angle)),
            -(s.top + s.bottom) / 2 + (s.bottom - s.top) / 2 * boxy(std::cos(angle))};
}

CVector FishBody::Normal(double along, double around) const {
    constexpr double kStep = 0.004;
    along = std::clamp(along, 2 * kStep, 1 - 2 * kStep);  // the ends are points
    CVector back = At(along + kStep, around), down = At(along, around + kStep), normal;
    back.Sub(At(along - kStep, around));
    down.Sub(At(along, around - kStep));
    // The order of the two tangents decides to which side the normal points; swapped, it would
    // flip.
    normal.Cross(back, down);
    normal.Normalize();
    return normal;
}

CVector FishBody::OnLeftSide(double x, double height) const {
    const Section s = SectionAt(x);
    const double middle = -(s.top + s.bottom) / 2, half = std::max((s.bottom - s.top) / 2.0, 1e-6);
    const double share = std::clamp((height - middle) / half, -1.0, 1.0);
    // Undoes the power in At to get the cosine back. The sine follows from it, and edge / 2 joins
    // the square root with the power that At applies.
    const double cosine = std::pow(std::fabs(share), 1 / edge);
    return {s.x, s.width * std::pow(1 - cosine * cosine, edge / 2), middle + half * share};
}

FishBody::Place FishBody::Find(double x, double height) const {
    const Section s = SectionAt(x);
    const double half = std::max((s.bottom - s.top) / 2.0, 1e-6);
    const double up = std::clamp((height + (s.top + s.bottom) / 2) / half, -1.0, 1.0);
    const auto after = std::lower_bound(xs.begin(), xs.end(), x);
    const double cosine = std::copysign(std::pow(std::fabs(up), 1 / edge), up);
    // `along` is the next table entry, not interpolated, so it is exact to one step of the table.
    // The sign kept in the cosine tells back from belly: 1 gives 0, -1 gives 1.
    return {double(after - xs.begin()) / double(xs.size() - 1), std::acos(cosine) / std::numbers::pi};
}
