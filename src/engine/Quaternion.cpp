/*
 * Converts rotations between matrix and quaternion form and blends them. SetByMatrix takes the
 * four numbers out of a matrix, Slerp mixes two quaternions, and GetMatrix writes the result back
 * in the same layout. Mul, Slerp and SetByMatrix overwrite all four numbers of the object they are
 * called on.
 */
#include "engine/Quaternion.h"

void Quaternion::Mul(const Quaternion& q1, const Quaternion& q2) {
    x = q1.w * q2.x + q1.x * q2.w + q1.y * q2.z - q1.z * q2.y;
    y = q1.w * q2.y - q1.x * q2.z + q1.y * q2.w + q1.z * q2.x;
    z = q1.w * q2.z + q1.x * q2.y - q1.y * q2.x + q1.z * q2.w;
    w = q1.w * q2.w - q1.x * q2.x - q1.y * q2.y - q1.z * q2.z;
}

void Quaternion::Slerp(const Quaternion& q1, const Quaternion& q2, double kBlend) {
    const double cosine = Cosomega(q1, q2);
    const double c = std::min(std::fabs(cosine), 1.0);
    double a = 1 - kBlend, b = kBlend;
    // Above 0.9, within about 26 degrees, the weights stay linear. Below it sin(omega) is well
    // away from 0, so the divisions stay finite.
    if (1 - c > 0.1) {
        const double omega = std::acos(c);
        a = std::sin((1 - kBlend) * omega) / std::sin(omega);
        b = std::sin(kBlend * omega) / std::sin(omega);
    }
    // q and -q are the same rotation. Turning q1 round makes the blend end at q2 itself and start
    // at -q1.
    if (cosine < 0) a = -a;
    // Each number is read for the last time before it is written, so unlike Mul this may write
    // into q1 or q2.
    x = a * q1.x + b * q2.x;
    y = a * q1.y + b * q2.y;
    z = a * q1.z + b * q2.z;
    w = a * q1.w + b * q2.w;
}

// Right for unit length only. With w = z = 0.7071 it gives m[1] = 1 and m[4] = -1, a quarter turn
// about z.
void Quaternion::GetMatrix(CMatrix& mtx) const {
    const double xx = 2 * x * x, xy = 2 * x * y, xz = 2 * x * z, yy = 2 * y * y, yz = 2 * y * z;
    const double zz = 2 * z * z, wx = 2 * w * x, wy = 2 * w * y, wz = 2 * w * z;
    mtx.matrix = {1 - (yy + zz),
                  xy + wz,
                  xz - wy,
                  0,
                  xy - wz,
                  1 - (xx + zz),
                  yz + wx,
                  0,
                  xz + wy,
                  yz - wx,
                  1 - (xx + yy),
                  0,
                  0,
                  0,
                  0,
                  1};
}

// The largest of w, x, y and z is taken from the diagonal and divides the others, so nothing gets lost.
void Quaternion::SetByMatrix(const CMatrix& mtx) {
    const auto& m = mtx.matrix;
    const auto half = [](double r) { return r != 0 ? 0.5 / r : 0; };
    if (const double trace = m[0] + m[5] + m[10]; trace > 0) {
        const double r = std::sqrt(trace + 1), f = half(r);
        w = r / 2, x = (m[6] - m[9]) * f, y = (m[8] - m[2]) * f, z = (m[1] - m[4]) * f;
    } else if (m[5] > m[0] && m[5] > m[10]) {
        const double r = std::sqrt(m[5] - (m[10] + m[0]) + 1), f = half(r);
        y = r / 2, z = (m[6] + m[9]) * f, x = (m[4] + m[1]) * f, w = (m[8] - m[2]) * f;
    } else if (m[10] > m[0]) {
        const double r = std::sqrt(m[10] - (m[0] + m[5]) + 1), f = half(r);
        z = r / 2, x = (m[8] + m[2]) * f, y = (m[9] + m[6]) * f, w = (m[1] - m[4]) * f;
    } else {
        const double r = std::sqrt(m[0] - (m[5] + m[10]) + 1), f = half(r);
        x = r / 2, y = (m[1] + m[4]) * f, z = (m[2] + m[8]) * f, w = (m[6] - m[9]) * f;
    }
}
