/*
 * Finds where a ray meets the triangles of a part. TestRay takes the ray into the space of the
 * triangles, asks CrossTriangle about each one and keeps the smallest t. Only the winner's normal
 * is worked out, at the end.
 */
#include "models/CollisionBase.h"

static CVector From(const CVector& a, const CVector& b) {
    return {b.x - a.x, b.y - a.y, b.z - a.z};
}

void Vector3DCross(CVector& out, const CVector& a, const CVector& b) {
    out.Cross(a, b);
}

CVector TriangleNormal(const CVector& a, const CVector& b, const CVector& c) {
    CVector normal;
    Vector3DCross(normal, From(a, b), From(a, c));
    return normal;
}

void CollisionBase::Init(int vertices, int triangles) {
    vertexes_n.assign(vertices, {});
    indexes.assign(size_t(triangles) * 3, 0);
    numTriangle = triangles;
}

bool CrossTriangle(const CVector& origin, const CVector& direction, const CVector& a, const CVector& b,
                   const CVector& c, double& t) {
    // u, v and t stay multiplied by det until the hit is certain, so misses cost no division.
    // Turning both s and det round for a triangle seen from behind leaves their ratios as they
    // were.
    constexpr double kParallel = 0.0001;
    const CVector edge1 = From(a, b), edge2 = From(a, c);
    CVector p, q;
    p.Cross(direction, edge2);
    double det = edge1.Dot(p);
    CVector s = From(a, origin);
    if (det <= 0) {  // seen from behind
        s.Inverse();
        det = -det;
    }
    if (det < kParallel) return false;
    const double u = s.Dot(p);
    if (u < 0 || u > det) return false;
    q.Cross(s, edge1);
    const double v = direction.Dot(q);
    if (v < 0 || u + v > det) return false;
    t = edge2.Dot(q) / det;
    return true;
}

double CollisionBase::TestRay(const CVector& origin, const CVector& direction, const CMatrix* inverseWorld,
                              CVector* normal) const {
    CVector o = origin, d = direction;
    // Both ends of the ray are transformed, not the direction, so that the shift of the matrix
    // cancels out and t means the same in both spaces.
    if (inverseWorld) {
        CVector end = origin, endThere;
        end.Add(direction);
        inverseWorld->Mult2Dest(origin, o);
        inverseWorld->Mult2Dest(end, endThere);
        d = From(o, endThere);
    }

    double nearest = -1;
    const int* hit = nullptr;
    for (const int* i = indexes.data(); i != indexes.data() + size_t(numTriangle) * 3; i += 3) {
        double t;
        if (!CrossTriangle(o, d, vertexes_n[i[0]], vertexes_n[i[1]], vertexes_n[i[2]], t)) continue;
        // Without the test of hit, the starting -1 would beat every crossing ahead.
        if (hit && t >= nearest) continue;
        nearest = t;
        hit = i;
    }
    if (hit && normal) *normal = TriangleNormal(vertexes_n[hit[0]], vertexes_n[hit[1]], vertexes_n[hit[2]]);
    return nearest;
}
