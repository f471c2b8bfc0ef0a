/*
 * Builds the two kinds of triangle trees and answers rays and points with them. The constructors
 * run Build, which halves a cell until its list is short or the tree is deep enough; triangles
 * stay in the shared soup, and leaves hold indexes into it. Ray goes down through Walk, which
 * drops cells by ball and box, to RayT, which tests the triangles of a leaf. ProcessCollision goes
 * down by the cells that contain the point.
 */
#include "models/CollisionNode.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/Random.h"
#include "engine/GeoS.h"
#include "models/CollisionBase.h"
#include "models/TriangleCut.h"

// --- Building

void CollisionNode::BuildBox(std::span<const int> indexes) {
    // An empty list keeps the half cell that the parent set.
    if (indexes.empty()) return;
    _v_min = _v_max = soup.vertexes[indexes[0]];
    for (const int index : indexes) {
        _v_min.Min(soup.vertexes[index]);
        _v_max.Max(soup.vertexes[index]);
    }
    // The radius is half the diagonal of the box, so the ball holds all of the cell.
    vOBSCenter = _v_center();
    fOBSRadius = vOBSCenter.Dist(_v_min);
}

// The tree doesn't cut triangles: this tells what that would cost.
void CollisionNode::CountSplit(std::span<const int> triangle) const {
    // With 1 along the axis and d = -cut, normal * point + d is 0 just at the cut.
    PlaneBase plane;
    plane.normal.*axis = 1;
    plane.d = -cut;
    geo.dwBspSplits += PiecesMore(ClassifyTriangle(
        plane, {soup.vertexes[triangle[0]], soup.vertexes[triangle[1]], soup.vertexes[triangle[2]]}));
}

void CollisionNode::Build(std::span<const int> indexes, Random& colors, int depth) {
    dwColor = uint32_t(ToInt(colors.Next() * 255 * 255));
    if (rules.bFitted) BuildBox(indexes);
    // The root has depth 0, so a depth_limit of 8 gives at most 8 levels. With a triangles_limit
    // of 0 only an empty cell stops earlier.
    if (depth + 1 >= rules.depth_limit || int(indexes.size() / 3) <= rules.triangles_limit) {
        node_indexes.assign(indexes.begin(), indexes.end());
        return;
    }
    const double x = _v_max.x - _v_min.x, y = _v_max.y - _v_min.y, z = _v_max.z - _v_min.z;
    // A cell from (0, 0, 0) to (4, 10, 6) is cut across y, at 5.
    axis = x >= z && x >= y ? &CVector::x : y >= z ? &CVector::y : &CVector::z;
    cut = (_v_min.*axis + _v_max.*axis) / 2;

    std::vector<int> positive, negative;
    for (size_t i = 0; i + 2 < indexes.size(); i += 3) {
        const auto triangle = indexes.subspan(i, 3);
        const auto all = [&](auto isThere) {
            return std::all_of(triangle.begin(), triangle.end(),
                               [&](int index) { return isThere(soup.vertexes[index].*axis); });
        };
        // With the cut at 5, corners at 5, 5, 8 go to the positive side and 5, 5, 2 to the
        // negative one; 3, 5, 7 go to both. A triangle lying in the cut itself is positive only,
        // so none is lost and none is doubled without need.
        const bool isBeyond = all([this](double at) { return at >= cut; });
        const bool isBefore = !isBeyond && all([this](double at) { return at <= cut; });
        if (!isBefore) positive.insert(positive.end(), triangle.begin(), triangle.end());
        if (!isBeyond) negative.insert(negative.end(), triangle.begin(), triangle.end());
        if (rules.bFitted) CountSplit(triangle);
    }
    const auto child = [&](std::vector<int>& list, CVector CollisionNode::*side) {
        // The constructor is protected, which rules out make_unique. The child starts as this cell
        // with one side moved to the cut; fitting shrinks or widens it to its own triangles
        // afterwards.
        std::unique_ptr<CollisionNode> node(new CollisionNode(geo, soup, rules));
        node->_v_min = _v_min;
        node->_v_max = _v_max;
        (*node.*side).*axis = cut;
        node->Build(list, colors, depth + 1);
        return node;
    };
    // Both children are set together, so IsLeaf needs to ask for one only.
    posChild = child(positive, &CollisionNode::_v_min);
    negChild = child(negative, &CollisionNode::_v_max);
}

// --- Rays

double CollisionNode::Ray(const CVector& from, const CVector& to) const {
    ++geo.dwRays;
    return Walk(from, to);
}

// Of the whole line through both points
bool CollisionNode::RaySphereTest(const CVector& from, const CVector& to) const {
    CVector way = to, fromCenter = from;
    way.Sub(from);
    fromCenter.Sub(vOBSCenter);
    // These are the terms of a quadratic in t, which has a solution where the line meets the ball.
    // Radius 1 around 0 and a line from (-5, 2, 0) to (5, 2, 0) give a = 100, b = -100, c = 28:
    // 10000 - 11200 is negative, a miss.
    const double a = way.Len2(), b = 2 * fromCenter.Dot(way), c = fromCenter.Len2() - fOBSRadius * fOBSRadius;
    return b * b - 4 * a * c >= 0;
}

double CollisionNode::Walk(const CVector& from, const CVector& to) const {
    if (rules.bFitted && !RaySphereTest(from, to)) return -1;
    // Drops a cell only if both ends lie past the same side of it. A slanting ray may pass this
    // test and still miss the cell.
    for (const auto side : {&CVector::x, &CVector::y, &CVector::z})
        if (std::max(from.*side, to.*side) < _v_min.*side || std::min(from.*side, to.*side) > _v_max.*side)
            return -1;
    if (IsLeaf()) return RayT(from, {to.x - from.x, to.y - from.y, to.z - from.z});

    // The half in which the ray starts is asked first. The other one matters only if the ray ends
    // there.
    const bool isBeyond = from.*axis >= cut, endsBeyond = to.*axis >= cut;
    const double t = (isBeyond ? posChild : negChild)->Walk(from, to);
    if (t >= 0 || isBeyond == endsBeyond) return t >= 0 ? t : -1;
    return std::max((isBeyond ? negChild : posChild)->Walk(from, to), -1.0);
}

double CollisionNode::RayT(const CVector& origin, const CVector& direction) const {
    dwTFrame = geo.dwFrame;
    geo.dwTrianglesRay += node_triangles_num();
    double nearest = -1;
    bool isHit = false;
    for (size_t i = 0; i < node_indexes.size(); i += 3) {
        const CVector &a = soup.vertexes[node_indexes[i]], &b = soup.vertexes[node_indexes[i + 1]],
                      &c = soup.vertexes[node_indexes[i + 2]];
        double t;
        // A ray that runs the same way as the normal comes from behind.
        if (rules.bFrontOnly && TriangleNormal(a, b, c).Dot(direction) > 0) continue;
        if (!CrossTriangle(origin, direction, a, b, c, t) || (isHit && t >= nearest)) continue;
        nearest = t;
        isHit = true;
    }
    return nearest;
}

// --- The two kinds

CollisionBspNodeX::CollisionBspNodeX(GeoS& geo, const TriangleSoup& soup)
    : CollisionNode(geo, soup,
                    {.depth_limit = 8, .triangles_limit = 20, .bFitted = true, .bFrontOnly = true}) {
    Random colors(1);
    Build(soup.indexes, colors);
}

CollisionMatrixNode::CollisionMatrixNode(GeoS& geo, const TriangleSoup& soup, const CVector& min,
                                         const CVector& max)
    : CollisionNode(geo, soup,
                    {.depth_limit = 15, .triangles_limit = 0, .bFitted = false, .bFrontOnly = false}) {
    // The box must be set before Build, which doesn't fit cells here and takes the first cut from
    // it.
    _v_min = min;
    _v_max = max;
    Random colors(1);
    Build(soup.indexes, colors);
}

static void PushOut(const CollisionNode& node, CVector& point, CVector& force, double strength) {
    const CVector &min = node._v_min, &max = node._v_max;
    for (const auto side : {&CVector::x, &CVector::y, &CVector::z})
        if (point.*side < min.*side || point.*side > max.*side) return;
    if (!node.IsLeaf()) {
        // The point is changed in place, so the second child tests it where the first one has left
        // it.
        PushOut(*node.posChild, point, force, strength);
        PushOut(*node.negChild, point, force, strength);
        return;
    }
    if (node.node_indexes.empty()) return;
    const CVector middle = node._v_center();
    // The push weakens from the middle outwards: in a cube of side 2 reach is 6, which leaves 5/6
    // of it at the middle of a face and 1/2 at a corner. A cell without size would divide by 0,
    // hence the test.
    const double reach = 2 * middle.Dist2(min);
    CVector way(point.x - middle.x, point.y - middle.y, point.z - middle.z);
    way.Mult(strength * (1 - (reach > 0 ? way.Len2() / reach : 0)));
    point.Add(way);
    force.Add(way);
}

void CollisionMatrixNode::ProcessCollision(CVector& point, CVector& force, double strength) const {
    PushOut(*this, point, force, strength);
}
