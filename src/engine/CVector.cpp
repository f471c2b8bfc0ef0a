/*
 * Rounds vectors to a grid, wraps angles into one turn and measures a point's distance from a
 * line.
 */
#include "engine/CVector.h"

#include <numbers>

#include "base/Numbers.h"

void CVector::Snap(double d) {
    for (double* c : {&x, &y, &z}) *c = ToInt(*c / d) * d;
}

void CVector::NormilizeAnglesPlus() {
    constexpr double kTurn = 2 * std::numbers::pi;
    for (double* angle : {&x, &y, &z}) {
        *angle -= ToInt(*angle / kTurn) * kTurn;
        // The remainder keeps the angle's sign: -7 becomes about -0.717 and then 5.566.
        if (*angle < 0) *angle += kTurn;
    }
}

double CVector::PointToLineDist(const CVector& a, const CVector& b) const {
    CVector line = b, way = *this;
    line.Sub(a);
    way.Sub(a);
    if (line.Len2() == 0) return 0;
    line.Mult(line.Dot(way) / line.Len2());
    return line.Dist(way);
}
