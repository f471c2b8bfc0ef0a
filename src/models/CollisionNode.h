// Trees over the triangles of a scene, for rays that ask what stands in their way. A cell is cut in half
// across its longest side again and again, and each triangle goes into the half that it lies in, or into
// both. There are two kinds: CollisionBspNodeX fits its cells to the triangles and stops at a handful of
// them; CollisionMatrixNode cuts a given box into small cells, which also push points out of what they hold.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/CVector.h"

class GeoS;
class Random;

struct TriangleSoup {
    std::vector<CVector> vertexes;
    std::vector<int> indexes;  // three for each triangle
};

class CollisionNode {
public:
    // The first crossing from `from` (0) to `to` (1); -1: none. Cells are asked from near to far, and the
    // first one with a crossing ends the search: it may hold a triangle whose crossing lies beyond it.
    double Ray(const CVector& from, const CVector& to) const;

    // For developers, over the finished frame: the cells and, of the tree that fits them, the triangles that
    // rays were tested against just now. RenderT draws the triangles of one cell.
    void Render() const;
    void RenderT() const;

    bool IsLeaf() const { return !posChild; }
    int node_triangles_num() const { return int(node_indexes.size() / 3); }
    CVector _v_center() const {
        return {(_v_min.x + _v_max.x) / 2, (_v_min.y + _v_max.y) / 2, (_v_min.z + _v_max.z) / 2};
    }

    CVector _v_min, _v_max;                             // the cell
    std::unique_ptr<CollisionNode> posChild, negChild;  // beyond the cut, and before it
    std::vector<int> node_indexes;                      // of a leaf: its triangles

protected:
    struct Rules {
        int depth_limit;
        int triangles_limit;  // a cell with no more of them is not cut
        bool bFitted;         // cells are as large as their triangles need, else half of the cell before
        bool bFrontOnly;      // triangles are crossed only from the side that their normal points to
    };
    CollisionNode(GeoS& geo, const TriangleSoup& soup, const Rules& rules)
        : geo(geo), soup(soup), rules(rules) {}

    void Build(std::span<const int> indexes, Random& colors, int depth = 0);

private:
    void BuildBox(std::span<const int> indexes);
    void CountSplit(std::span<const int> triangle) const;
    double Walk(const CVector& from, const CVector& to) const;
    bool RaySphereTest(const CVector& from, const CVector& to) const;
    double RayT(const CVector& origin, const CVector& direction) const;

    GeoS& geo;                 // counts the tests
    const TriangleSoup& soup;  // outlives the tree
    const Rules rules;
    double CVector::*axis = nullptr;
    double cut = 0;
    CVector vOBSCenter;  // the ball around a fitted cell
    double fOBSRadius = 0;

    uint32_t dwColor = 0xFFFF00;    // in the developers' view
    mutable uint32_t dwTFrame = 0;  // in which its triangles were tested last
};

class CollisionBspNodeX : public CollisionNode {
public:
    CollisionBspNodeX(GeoS& geo, const TriangleSoup& soup);  // builds the tree

    // A build that would cut triangles (TriangleCut) instead of sharing them. There is none: nothing happens.
    int BuildMain() { return Build_wSplit(), 0; }
    void Build_wSplit() {}
};

class CollisionMatrixNode : public CollisionNode {
public:
    CollisionMatrixNode(GeoS& geo, const TriangleSoup& soup, const CVector& min, const CVector& max);

    // A point in a cell with triangles moves away from the middle of the cell; the way is added to the force.
    void ProcessCollision(CVector& point, CVector& force, double strength) const;
};
