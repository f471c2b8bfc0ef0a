// A point, a direction or a colour of three reals. Everything works in place, so
// that frames allocate nothing.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>

class CVector {
public:
    constexpr CVector(double x = 0, double y = 0, double z = 0) : x(x), y(y), z(z) {}

    void Copy(const CVector& v) { *this = v; }
    void Set(const CVector& v) { *this = v; }
    void SetN(double nx, double ny, double nz) { x = nx, y = ny, z = nz; }
    void SetInv(const CVector& v) { SetN(-v.x, -v.y, -v.z); }

    void Add(const CVector& v) { x += v.x, y += v.y, z += v.z; }
    void AddN(double dx, double dy, double dz) { x += dx, y += dy, z += dz; }
    void Sub(const CVector& v) { x -= v.x, y -= v.y, z -= v.z; }
    void Mult(double f) { x *= f, y *= f, z *= f; }
    void Inverse() { x = -x, y = -y, z = -z; }
    void Cross(const CVector& a, const CVector& b) {  // neither operand may be this vector
        x = a.y * b.z - a.z * b.y;
        y = a.z * b.x - a.x * b.z;
        z = a.x * b.y - a.y * b.x;
    }
    void Min(const CVector& v) { x = std::min(x, v.x), y = std::min(y, v.y), z = std::min(z, v.z); }
    void Max(const CVector& v) { x = std::max(x, v.x), y = std::max(y, v.y), z = std::max(z, v.z); }
    double Normalize() {  // returns the length before; a vector of length 0 stays
        const double length = Len();
        if (length > 0) x /= length, y /= length, z /= length;
        return length;
    }

    void Snap(double d);         // each component to a whole multiple of d, toward zero
    void NormilizeAnglesPlus();  // each angle into [0, 2 pi)

    double PointToLineDist(const CVector& a, const CVector& b) const;  // the line goes on beyond both
    double Dot(const CVector& v) const { return x * v.x + y * v.y + z * v.z; }
    double Len2() const { return Dot(*this); }
    double Len() const { return std::sqrt(Len2()); }
    double Dist2(const CVector& v) const { return CVector(x - v.x, y - v.y, z - v.z).Len2(); }
    double Dist(const CVector& v) const { return std::sqrt(Dist2(v)); }
    bool IsNaN() const { return std::isnan(x) || std::isnan(y) || std::isnan(z); }
    bool operator==(const CVector&) const = default;

    // Second names
    void Init(double nx, double ny, double nz) { SetN(nx, ny, nz); }
    void Plus(const CVector& v) { Add(v); }
    double SquareMag() const { return Len2(); }
    bool Compare(const CVector& v) const { return *this == v; }

    // As the GPU's constants take it, with a fourth component of 0.
    std::array<float, 4> ToPlatformVector() const { return {float(x), float(y), float(z), 0}; }

    double x, y, z;
};
