// A 4x4 transform of column vectors: the product A B applies B first. Angles are radians and turn by the
// right-hand rule. Everything works in place, so that frames allocate nothing.
#pragma once

#include <array>

#include "engine/CVector.h"

class CMatrix {
public:
    CMatrix(double angX = 0, double angY = 0, double angZ = 0, double x = 0, double y = 0, double z = 0) {
        BuildMatrix(angX, angY, angZ, x, y, z);
    }

    // Build a whole matrix
    void SetIdentity();
    void BuildMatrix(double angX, double angY, double angZ, double x, double y, double z);  // about z, x, y
    void BuildMatrixV(const CVector& ang, const CVector& pos);
    // Looks along +z, x to the right. False when both points are one: a translation without a turn.
    bool BuildViewMatrix(const CVector& lookFrom, const CVector& lookTo, const CVector& up);
    void BuildProjectionMatrix(double viewAngle, double vpWidth, double vpHeight, double zNear, double zFar);
    void BuildFromVector(const CVector& p, const CVector& q, const CVector& up);  // x runs from q to p
    void Copy(const CMatrix& m) { *this = m; }

    // Combine
    void MultM(const CMatrix& m) { SMultM(CMatrix(*this), CMatrix(m)); }  // this = this m
    void SMultM(const CMatrix& a, const CMatrix& b);                      // this = a b; neither may be this
    void Append(const CMatrix& later) { SMultM(later, CMatrix(*this)); }  // this, then `later`
    void AppendRotation(const CVector& unitAxis, double angle);
    void AppendTranslation(double x, double y, double z) { Move(x, y, z); }

    // Parts
    void SetPos(const CVector& v) { SetColumn(3, v); }
    void SetVx(const CVector& v) { SetColumn(0, v); }
    void SetVy(const CVector& v) { SetColumn(1, v); }
    void SetVz(const CVector& v) { SetColumn(2, v); }
    void GetPos(CVector& v) const { v = Column(3); }
    void GetVx(CVector& v) const { v = Column(0); }
    void GetVy(CVector& v) const { v = Column(1); }
    void GetVz(CVector& v) const { v = Column(2); }
    void Move(double dX, double dY, double dZ) { matrix[12] += dX, matrix[13] += dY, matrix[14] += dZ; }
    void SetInversePosition(double x, double y, double z);  // (x, y, z) then maps to the origin
    void GetAngles(CVector& vAng) const;                    // those of BuildMatrix, x within a quarter turn
    void Transposition3X3();
    void Inverse();  // of a transform without scale

    // Transform points; source and destination must differ
    void Mult2Dest(const CVector& v, CVector& vt) const;
    void MultInv2Dest(const CVector& src, CVector& dst) const;  // by the inverse of a transform without scale
    // To pixels from the top left corner, for a view-projection matrix. Returns the clip depth.
    double Projection(const CVector& src, CVector& dst, double halfWidth, double halfHeight) const;

    bool operator==(const CMatrix&) const = default;

    std::array<double, 16> matrix;  // column by column, the translation in 12 to 14

private:
    CVector Column(int c) const { return {matrix[4 * c], matrix[4 * c + 1], matrix[4 * c + 2]}; }
    void SetColumn(int c, const CVector& v) {
        matrix[4 * c] = v.x, matrix[4 * c + 1] = v.y, matrix[4 * c + 2] = v.z;
    }
};
