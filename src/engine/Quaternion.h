// A rotation, for blending between two poses. Not a number until it is set.
#pragma once

#include <limits>

#include "engine/CMatrix.h"

class Quaternion {
public:
    void Copy(const Quaternion& q) { *this = q; }
    void SetV(const CVector& v, double nw = 0) { x = v.x, y = v.y, z = v.z, w = nw; }  // the four as they are
    void Add(const Quaternion& q) { x += q.x, y += q.y, z += q.z, w += q.w; }
    void Sub(const Quaternion& q) { x -= q.x, y -= q.y, z -= q.z, w -= q.w; }
    void Mult(double f) { x *= f, y *= f, z *= f, w *= f; }
    void Mul(const Quaternion& q1, const Quaternion& q2);  // first the turn q2, then q1; neither is this
    static double Cosomega(const Quaternion& q1, const Quaternion& q2) {
        return q1.x * q2.x + q1.y * q2.y + q1.z * q2.z + q1.w * q2.w;
    }

    // From q1 (kBlend 0) to q2 (kBlend 1) the shorter way round. Between close poses a plain blend, whose
    // length is not quite 1.
    void Slerp(const Quaternion& q1, const Quaternion& q2, double kBlend);

    void GetMatrix(CMatrix& mtx) const;
    void SetByMatrix(const CMatrix& mtx);  // its rotation
    void SetByAng(double angX, double angY, double angZ) { SetByMatrix(CMatrix(angX, angY, angZ)); }

    double x = std::numeric_limits<double>::quiet_NaN(), y = x, z = x;
    double w = x;
};
