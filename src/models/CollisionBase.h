// The triangles of one part of a model, for the question where a ray meets them.
#pragma once

#include <vector>

#include "engine/CMatrix.h"

class CollisionBase {
public:
    void Init(int vertices, int triangles);  // all 0: the caller fills both lists

    // The smallest t at which origin + t direction lies on a triangle, seen from either side; -1: nowhere. A
    // crossing behind the origin is one too and has t < 0, which callers take for no hit. With the inverse of
    // a world matrix the ray is one of the world. The normal, as long as the triangle is large, is given in
    // the space of the triangles and stays untouched without a crossing.
    double TestRay(const CVector& origin, const CVector& direction, const CMatrix* inverseWorld = nullptr,
                   CVector* normal = nullptr) const;

    std::vector<CVector> vertexes_n;
    std::vector<int> indexes;  // three for each triangle
    int numTriangle = 0;
};

// One triangle: whether the line meets it, and at which t. Edges and corners count.
bool CrossTriangle(const CVector& origin, const CVector& direction, const CVector& a, const CVector& b,
                   const CVector& c, double& t);

void Vector3DCross(CVector& out, const CVector& a, const CVector& b);
CVector TriangleNormal(const CVector& a, const CVector& b, const CVector& c);  // as long as twice its area
