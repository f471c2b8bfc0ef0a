#include "engine/CMatrix.h"

#include <numbers>

void CMatrix::SetIdentity() {
    matrix = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
}

void CMatrix::BuildMatrix(double angX, double angY, double angZ, double x, double y, double z) {
    const double sx = std::sin(angX), cx = std::cos(angX);
    const double sy = std::sin(angY), cy = std::cos(angY);
    const double sz = std::sin(angZ), cz = std::cos(angZ);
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

bool CMatrix::BuildViewMatrix(const CVector& lookFrom, const CVector& lookTo, const CVector& up) {
    SetIdentity();
    CVector forward = lookTo;
    forward.Sub(lookFrom);
    const bool hasDirection = forward.Normalize() > 0;
    if (hasDirection) {
        CVector upward = forward;
        upward.Mult(-forward.Dot(up));
        upward.Add(up);
        if (upward.Normalize() == 0) upward.y = 1;
        CVector side;
        side.Cross(upward, forward);
        if (side.Normalize() > 0)
            matrix = {side.x, upward.x, forward.x, 0, side.y, upward.y, forward.y, 0,
                      side.z, upward.z, forward.z, 0, 0,      0,        0,         1};
    }
    SetInversePosition(lookFrom.x, lookFrom.y, lookFrom.z);
    return hasDirection;
}

void CMatrix::BuildProjectionMatrix(double viewAngle, double vpWidth, double vpHeight, double zNear,
                                    double zFar) {
    const double scale = 1 / std::tan(viewAngle / 2);
    const double q = zFar / (zFar - zNear);
    matrix = {vpHeight / vpWidth * scale, 0, 0, 0, 0, scale, 0, 0, 0, 0, q, 1, 0, 0, -q * zNear, 0};
}

void CMatrix::BuildFromVector(const CVector& p, const CVector& q, const CVector& up) {
    CVector x = p, y, z;
    x.Sub(q);
    x.Normalize();
    y.Cross(x, up);
    y.Normalize();
    z.Cross(x, y);
    z.Normalize();
    SetIdentity();
    SetVx(x);
    SetVy(y);
    SetVz(z);
}

void CMatrix::SMultM(const CMatrix& a, const CMatrix& b) {
    for (int column = 0; column < 16; column += 4)
        for (int row = 0; row < 4; ++row)
            matrix[column + row] =
                a.matrix[row] * b.matrix[column] + a.matrix[4 + row] * b.matrix[column + 1] +
                a.matrix[8 + row] * b.matrix[column + 2] + a.matrix[12 + row] * b.matrix[column + 3];
}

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
    const double a = std::asin(std::clamp(matrix[9], -1.0, 1.0));  // rounding can leave the range
    if (a > -kQuarter && a < kQuarter) {
        vAng.SetN(-a, std::atan2(matrix[8], matrix[10]), std::atan2(matrix[1], matrix[5]));
        return;
    }
    // Straight up or down only the sum or the difference of the other two is known: z takes it all.
    const double rest = std::atan2(matrix[2], matrix[0]);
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
    SetInversePosition(position.x, position.y, position.z);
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
    dst.SetN(Column(0).Dot(p), Column(1).Dot(p), Column(2).Dot(p));
}

double CMatrix::Projection(const CVector& src, CVector& dst, double halfWidth, double halfHeight) const {
    CVector clip;
    Mult2Dest(src, clip);
    const double k = 1 / (matrix[3] * src.x + matrix[7] * src.y + matrix[11] * src.z + matrix[15]);
    dst.SetN((1 + clip.x * k) * halfWidth, (1 - clip.y * k) * halfHeight, clip.z * k);
    return clip.z;
}
