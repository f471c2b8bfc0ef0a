/*
 * Builds and examines 4x4 matrices stored column by column, with the translation in elements 12 to
 * 14; the functions keep no state and don't depend on each other.
 */
#include "engine/MatrixTools.h"

CMatrix BuildOrthoMatrix(double vpWidth, double vpHeight, double zNear, double zFar) {
    const double depth = 1 / (zFar - zNear);
    CMatrix m;
    // With zNear 1 and zFar 101, depth is 0.01, so z 1 gives 0 and z 101 gives 1. Equal planes
    // would divide by zero.
    m.matrix = {2 / vpWidth, 0, 0, 0, 0, 2 / vpHeight, 0, 0, 0, 0, depth, 0, 0, 0, -zNear * depth, 1};
    return m;
}

CMatrix BuildScaleMatrix(double s) {
    CMatrix m;
    m.matrix = {s, 0, 0, 0, 0, s, 0, 0, 0, 0, s, 0, 0, 0, 0, 1};
    return m;
}

CMatrix MakeReflect(const CVector& n, double d) {
    // A point p goes to p - 2(n . p + d)n, which needs n of length 1. For n (0, 1, 0) and d -3, y
    // 5 becomes 1.
    const auto column = [&](double component) {
        return CVector(-2 * component * n.x, -2 * component * n.y, -2 * component * n.z);
    };
    CMatrix m;
    m.SetVx(column(n.x));
    m.SetVy(column(n.y));
    m.SetVz(column(n.z));
    for (int diagonal : {0, 5, 10}) m.matrix[diagonal] += 1;
    m.SetPos(column(d));
    return m;
}

CVector GetScale(const CMatrix& m) {
    // Element 12 + r is left out, so translation doesn't count. Lengths carry no sign: a mirrored
    // axis still gives a positive scale.
    const auto row = [&](int r) { return CVector(m.matrix[r], m.matrix[4 + r], m.matrix[8 + r]).Len(); };
    return {row(0), row(1), row(2)};
}

bool IsNan(const CMatrix& m) {
    return std::any_of(m.matrix.begin(), m.matrix.end(), [](double element) { return std::isnan(element); });
}

void BatchProjection(const CMatrix& viewProjection, std::span<const CVector> src, std::span<CVector> dst,
                     std::span<double> zData, double halfWidth, double halfHeight) {
    for (size_t i = 0; i < src.size(); ++i)
        zData[i] = viewProjection.Projection(src[i], dst[i], halfWidth, halfHeight);
}
