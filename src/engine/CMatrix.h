// A 4x4 transform of column vectors: the product A B applies B first. Angles are radians and turn by the
// right-hand rule. Everything works in place, so that frames allocate nothing.
#pragma once

#include <array>
#include <numbers>
#include <span>

#include "engine/CVector.h"

class CMatrix {
public:
    using Elements = std::span<const double, 16>;  // column by column

    static constexpr double RADTODEG = 180 / std::numbers::pi;
    static constexpr double DEGTORAD = std::numbers::pi / 180;

    CMatrix() { SetIdentity(); }
    CMatrix(double angX, double angY = 0, double angZ = 0, double x = 0, double y = 0, double z = 0) {
        BuildMatrix(angX, angY, angZ, x, y, z);
    }

    // Build a whole matrix
    void SetIdentity();
    void BuildMatrix(double angX, double angY, double angZ, double x, double y, double z);  // about z, x, y
    void BuildMatrixV(const CVector& ang, const CVector& pos);
    void BuildRotateX(double ang) { BuildMatrix(ang, 0, 0, 0, 0, 0); }
    void BuildScaleMatrix(double s) { matrix = {s, 0, 0, 0, 0, s, 0, 0, 0, 0, s, 0, 0, 0, 0, 1}; }
    // At the plane a x + b y + c z + d = 0, whose normal (a, b, c) has length 1.
    void MakeReflect(double a, double b, double c, double d);
    // Looks along +z, x to the right. False when both points are one: a translation without a turn.
    bool BuildViewMatrix(const CVector& lookFrom, const CVector& lookTo, const CVector& up);
    void BuildProjectionMatrix(double viewAngle, double vpWidth, double vpHeight, double zNear, double zFar);
    // Without perspective: the depth runs from 0 at zNear to 1 at zFar.
    void BuildOrthoMatrix(double vpWidth, double vpHeight, double zNear, double zFar);
    void BuildFromVector(const CVector& p, const CVector& q, const CVector& up);  // x runs from q to p
    void Copy(const CMatrix& m) { matrix = m.matrix; }
    void SetFromRaw(Elements data) { std::copy(data.begin(), data.end(), matrix.begin()); }

    // Combine
    void MultM(const CMatrix& m) { SMultM(CMatrix(*this), CMatrix(m)); }                 // this = this m
    void SMultM(const CMatrix& a, const CMatrix& b) { EqMultiply(b.matrix, a.matrix); }  // this = a b
    void EqMultiply(Elements first, Elements later);  // this = later first; neither may be this one's
    void Append(const CMatrix& later) { SMultM(later, CMatrix(*this)); }  // this, then `later`
    void AppendRotation(const CVector& unitAxis, double angle);
    void AppendTranslation(double x, double y, double z) { Move(x, y, z); }

    // Parts
    void SetPos(const CVector& v) { SetColumn(3, v); }
    void SetPosN(double x, double y, double z) { SetPos({x, y, z}); }
    void SetVx(const CVector& v) { SetColumn(0, v); }
    void SetVy(const CVector& v) { SetColumn(1, v); }
    void SetVyN(double x, double y, double z) { SetVy({x, y, z}); }
    void SetVz(const CVector& v) { SetColumn(2, v); }
    void GetPos(CVector& v) const { v = Column(3); }
    void GetVx(CVector& v) const { v = Column(0); }
    void GetVy(CVector& v) const { v = Column(1); }
    void GetVz(CVector& v) const { v = Column(2); }
    void Move(double dX, double dY, double dZ) { matrix[12] += dX, matrix[13] += dY, matrix[14] += dZ; }
    void SetInversePosition(double x, double y, double z);  // (x, y, z) then maps to the origin
    void GetAngles(CVector& vAng) const;                    // those of BuildMatrix, x within a quarter turn
    // Not a pair: what is set stands in the bottom row, what is read are the lengths of the upper rows.
    void SetScale(double xx, double yy, double zz) { matrix[3] = xx, matrix[7] = yy, matrix[11] = zz; }
    void GetScale(CVector& v) const { v = {Row(0).Len(), Row(1).Len(), Row(2).Len()}; }
    void Transposition3X3();
    void Inverse();  // of a transform without scale
    bool IsNan() const;

    // Transform points; source and destination must differ
    void Mult2Dest(const CVector& v, CVector& vt) const;
    void MultInv2Dest(const CVector& src, CVector& dst) const;  // by the inverse of a transform without scale
    // To pixels from the top left corner, for a view-projection matrix. Returns the clip depth.
    double Projection(const CVector& src, CVector& dst, double halfWidth, double halfHeight) const;

    // The same for callers who want a new vector, or keep their points as rows of numbers
    CVector Mult(double x, double y, double z) const { return MultV({x, y, z}); }
    CVector MultV(const CVector& v) const;
    CVector MultInv(double x, double y, double z) const { return MultInvV({x, y, z}); }
    CVector MultInvV(const CVector& v) const;
    void XMult2Dest(std::span<double> dst, size_t dsti, std::span<const double> src, size_t srci) const;
    // `count` points, three numbers each. Two numbers of dst for each point get the pixel, zData the clip
    // depth, and the third of every three numbers of uv its nearness, from 1 at the near plane to 0.
    void BatchProjection(std::span<const double> src, std::span<double> dst, std::span<double> uv,
                         size_t count, double halfWidth, double halfHeight, std::span<double> zData) const;

    bool operator==(const CMatrix& m) const { return matrix == m.matrix; }

    std::array<double, 16> matrix;  // column by column, the translation in 12 to 14

    // Left by BuildViewMatrix: the eye, and the directions of view and upward, each of length 1
    CVector lookFrom, lookTo, up;

private:
    CVector Row(int r) const { return {matrix[r], matrix[4 + r], matrix[8 + r]}; }
    CVector Column(int c) const { return {matrix[4 * c], matrix[4 * c + 1], matrix[4 * c + 2]}; }
    void SetColumn(int c, const CVector& v) {
        matrix[4 * c] = v.x, matrix[4 * c + 1] = v.y, matrix[4 * c + 2] = v.z;
    }
};
