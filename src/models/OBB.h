// The box around a part of a model, in the part's own space: eight corners, of which two say it all.
#pragma once

#include <array>
#include <span>

#include "engine/CMatrix.h"

class OBB {
public:
    static constexpr int VMIN = 0, VMAX = 4;  // places of the smallest and the largest corner

    void Copy(const OBB& other) { *this = other; }
    void Set(const CVector& min, const CVector& max);
    void Update();  // after a change of these two corners: the other six
    void BuildByVertexs(std::span<const float> reals) { BuildByVertexsWO(reals); }
    void BuildByVertexsWO(std::span<const float> reals, int stride = 3);  // a point at each `stride` reals

    void GetCenter(CVector& center) const;
    double GetVolume() const;
    // How far from `from` the segment, given in the world, crosses a face: the first one in a fixed order,
    // not the nearest. -1: none.
    double Ray(const CVector& from, const CVector& to, const CMatrix& world) const;

    std::array<CVector, 8> Vertexs;
};
