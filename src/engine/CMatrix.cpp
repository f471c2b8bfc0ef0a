/*
 * Builds, combines and applies the transforms. The builders overwrite all sixteen numbers,
 * products go through EqMultiply, and points through Mult2Dest or its inverse. The view matrix and
 * the inverse share SetInversePosition, which reads the rotation and so has to come after it.
 * Inverting relies on axes of length 1 at right angles, since it only transposes.
 */
#include "engine/CMatrix.h"

void CMatrix::SetIdentity() {
    matrix = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
}

void CMatrix::BuildMatrix(double angX, double angY, double angZ, double x, double y, double z) {
    const double sx = std::sin(angX), cx = std::cos(angX);
    const double sy = std::sin(angY), cy = std::cos(angY);
    const double sz = std::sin(angZ), cz = std::cos(angZ);
    // Each group of four is where one axis ends up. With angY a quarter turn and the others 0, the
    // third is (1, 0, 0), so z turns to x. GetAngles depends on this layout.
    matrix = {
        cz * cy + sz * sx * sy,
        sz * cx,
        sz * sx * cy - cz * sy,
        0,  //
        cz * sx * sy - sz * cy,
        cz * cx,
        sz * sy + cz * sx * cy,
        0,  //
        cx * sy,
        -sx,
        cx * cy,
        0,  //
        x,
        y,
        z,
        1,
    };
}

void CMatrix::BuildMatrixV(const CVector& ang, const CVector& pos) {
    BuildMatrix(ang.x, ang.y, ang.z, pos.x, pos.y, pos.z);
}

// Moves a point by -2 (a x + b y + c z + d) along the normal. For the plane y = 2, with b = 1 and
// d = -2, the y column gets -2 + 1 = -1 and the translation 4, so y = 5 goes to -1.
void CMatrix::MakeReflect(double a, double b, double c, double d) {
    const CVector normal(a, b, c);
    const auto column = [&normal](double factor) {
        CVector v = normal;
        v.Mult(-2 * factor);
        return v;
    };
    SetIdentity();
    SetVx(column(a));
    SetVy(column(b));
    SetVz(column(c));
    SetPos(column(d));
    for (int diagonal : {0, 5, 10}) matrix[diagonal] += 1;
}

bool CMatrix::BuildViewMatrix(const CVector& eye, const CVector& target, const CVector& upward) {
    SetIdentity();
    lookFrom = eye, lookTo = target, up = upward;
    lookTo.Sub(lookFrom);
    const bool hasDirection = lookTo.Normalize() > 0;
    if (hasDirection) {
        // Takes away the part of up that lies along the view, which leaves the two at right
        // angles. If nothing is left, +y stands in.
        CVector along = lookTo, side;
        along.Mult(lookTo.Dot(up));
        up.Sub(along);
        if (up.Normalize() == 0) up.y = 1;
        side.Cross(up, lookTo);
        if (side.Normalize() > 0)
            matrix = {side.x, up.x, lookTo.x, 0, side.y, up.y, lookTo.y, 0,
                      side.z, up.z, lookTo.z, 0, 0,      0,    0,        1};
    }
    // Needs the finished rotation. From (0, 0, -5) towards the origin with y upward the rotation
    // is the identity, and the origin lands at depth 5.
    SetInversePosition(lookFrom.x, lookFrom.y, lookFrom.z);
    return hasDirection;
}

void CMatrix::BuildProjectionMatrix(double viewAngle, double vpWidth, double vpHeight, double zNear,
                                    double zFar) {
    const double scale = 1 / std::tan(viewAngle / 2);
    const double q = zFar / (zFar - zNear);
    // The 1 in the bottom row makes w the depth z, so dividing by w gives q (z - zNear) / z: 0 at
    // zNear and 1 at zFar. The angle is the vertical one, and the width only scales x.
    matrix = {vpHeight / vpWidth * scale, 0, 0, 0, 0, scale, 0, 0, 0, 0, q, 1, 0, 0, -q * zNear, 0};
}

void CMatrix::BuildOrthoMatrix(double vpWidth, double vpHeight, double zNear, double zFar) {
    const double depth = 1 / (zFar - zNear);
    matrix = {2 / vpWidth, 0, 0, 0, 0, 2 / vpHeight, 0, 0, 0, 0, depth, 0, 0, 0, -zNear * depth, 1};
}

void CMatrix::BuildFromVector(const CVector& p, const CVector& q, const CVector& up) {
    CVector x = p, y, z;
    x.Sub(q);
    x.Normalize();
    // With x along (1, 0, 0) and up (0, 1, 0), y becomes (0, 0, 1) and z (0, -1, 0), so z points
    // against up.
    y.Cross(x, up);
    y.Normalize();
    z.Cross(x, y);
    z.Normalize();
    SetIdentity();
    SetVx(x);
    SetVy(y);
    SetVz(z);
}

// Each column of the result is `later` applied to that column of `first`. The result is written
// while both are still being read, which is why the callers pass copies.
void CMatrix::EqMultiply(Elements first, Elements later) {
    for (int column = 0; column < 16; column += 4)
        for (int row = 0; row < 4; ++row)
            matrix[column + row] = later[row] * first[column] + later[4 + row] * first[column + 1] +
                                   later[8 + row] * first[column + 2] + later[12 + row] * first[column + 3];
}

// The axis must have length 1. About z by a quarter turn, x goes to y. The turn is about the
// origin and comes last, so it also swings the translation.
void CMatrix::AppendRotation(const CVector& axis, double angle) {
    const double c = std::cos(angle), s = std::sin(angle), k = 1 - c;
    CMatrix turn;
    turn.SetVx({c + axis.x * axis.x * k, axis.x * axis.y * k + axis.z * s, axis.x * axis.z * k - axis.y * s});
    turn.SetVy({axis.x * axis.y * k - axis.z * s, c + axis.y * axis.y * k, axis.y * axis.z * k + axis.x * s});
    turn.SetVz({axis.x * axis.z * k + axis.y * s, axis.y * axis.z * k - axis.x * s, c + axis.z * axis.z * k});
    Append(turn);
}

void CMatrix::SetInversePosition(double x, double y, double z) {
    for (int row = 0; row < 3; ++row)
        matrix[12 + row] = -(matrix[row] * x + matrix[4 + row] * y + matrix[8 + row] * z);
}

void CMatrix::GetAngles(CVector& vAng) const {
    constexpr double kQuarter = std::numbers::pi / 2;
    // Element 9 is minus the sine of the x angle, hence the sign when it is stored.
    const double a = std::asin(std::clamp(matrix[9], -1.0, 1.0));  // rounding can leave the range
    if (a > -kQuarter && a < kQuarter) {
        // Both arguments of each atan2 carry the cosine of the x angle, which is positive here and
        // cancels out.
        vAng.SetN(-a, std::atan2(matrix[8], matrix[10]), std::atan2(matrix[1], matrix[5]));
        return;
    }
    // Straight up or down only the sum or the difference of the other two is known: z takes it all.
    const double rest = std::atan2(matrix[2], matrix[0]);
    // At a quarter turn upwards elements 0 and 2 are the cosine and sine of z - y; at one
    // downwards they are the cosine and minus the sine of z + y.
    vAng.SetN(-a, 0, a < 0 ? rest : -rest);
}

void CMatrix::Transposition3X3() {
    std::swap(matrix[1], matrix[4]);
    std::swap(matrix[2], matrix[8]);
    std::swap(matrix[6], matrix[9]);
}

void CMatrix::Inverse() {
    const CVector position = Column(3);
    Transposition3X3();
    // Has to follow the transposition, as the new translation is the old one turned by the inverse
    // rotation and negated.
    SetInversePosition(position.x, position.y, position.z);
}

bool CMatrix::IsNan() const {
    return std::any_of(matrix.begin(), matrix.end(), [](double element) { return std::isnan(element); });
}

void CMatrix::Mult2Dest(const CVector& v, CVector& vt) const {
    const auto& m = matrix;
    vt.x = m[0] * v.x + m[4] * v.y + m[8] * v.z + m[12];
    vt.y = m[1] * v.x + m[5] * v.y + m[9] * v.z + m[13];
    vt.z = m[2] * v.x + m[6] * v.y + m[10] * v.z + m[14];
}

void CMatrix::MultInv2Dest(const CVector& src, CVector& dst) const {
    CVector p = src;
    p.Sub(Column(3));
    // Dot products with the columns apply the transposed rotation, so no inverse matrix has to be
    // built.
    dst.SetN(Column(0).Dot(p), Column(1).Dot(p), Column(2).Dot(p));
}

double CMatrix::Projection(const CVector& src, CVector& dst, double halfWidth, double halfHeight) const {
    CVector clip;
    Mult2Dest(src, clip);
    const double k = 1 / (matrix[3] * src.x + matrix[7] * src.y + matrix[11] * src.z + matrix[15]);
    // Clip coordinates run from -1 to 1 with y upwards, pixels downwards: 0.5 in both, with halves
    // of 400 and 300, gives (600, 150).
    dst.SetN((1 + clip.x * k) * halfWidth, (1 - clip.y * k) * halfHeight, clip.z * k);
    return clip.z;
}

CVector CMatrix::MultV(const CVector& v) const {
    CVector result;
    Mult2Dest(v, result);
    return result;
}

CVector CMatrix::MultInvV(const CVector& v) const {
    CVector result;
    MultInv2Dest(v, result);
    return result;
}

void CMatrix::XMult2Dest(std::span<double> dst, size_t dsti, std::span<const double> src, size_t srci) const {
    // All three numbers are read before the first is written, so a point may be transformed in its
    // own place.
    const CVector v = Mult(src[srci], src[srci + 1], src[srci + 2]);
    dst[dsti] = v.x, dst[dsti + 1] = v.y, dst[dsti + 2] = v.z;
}

void CMatrix::BatchProjection(std::span<const double> src, std::span<double> dst, std::span<double> uv,
                              size_t count, double halfWidth, double halfHeight,
                              std::span<double> zData) const {
    CVector screen;
    for (size_t n = 0; n < count; ++n) {
        zData[n] = Projection({src[3 * n], src[3 * n + 1], src[3 * n + 2]}, screen, halfWidth, halfHeight);
        dst[2 * n] = screen.x;
        dst[2 * n + 1] = screen.y;
        // Only the third number is written; the first two of each uv triple stay as the caller
        // left them.
        uv[3 * n + 2] = 1 - screen.z;
    }
}
