/*
 * Adds fins and feelers to the model. The bones of each come first, side by side, as a line of
 * joints or none at all; then come grids of vertices that are shared out among the returned chain.
 * Places are worked out around the straight middle line, and all vertices of a part are bent with
 * the same x at its root. The spine must be there already, since the new bones hang from it.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "fish/FishFin.h"
#include "fish/FishModeller.h"

// --- Fins

CVector FishModeller::FinPlace(const Fin& fin, int side, double u, double v) const {
    // The body is measured once, at the middle of the root. Where its half width is 5, a side fin
    // begins at 4.6, just under the skin; any other pair without spread goes from 2.5 at the root
    // to 8 at the edge. Side 0 stays in the middle plane.
    const Point p = FinPoint(fin, u, v), root = FinPoint(fin, 0.5, 0);
    const double bodyThere = body.OnLeftSide(root.x, -root.y).y;
    double out = 0;
    if (fin.kind == FishDesign::Side)
        out = bodyThere - 0.4 + v * fin.spread;
    else if (side != 0)
        out = bodyThere * 0.5 + v * (fin.spread != 0 ? fin.spread : 1.1 * bodyThere);
    return {p.x, side * out, -p.y};
}

CVector FishModeller::FinNormal(const Fin& fin, int side, double u, double v) const {
    constexpr double kStep = 0.02;
    // So far inside, the steps of 0.02 never leave the fin, and the ends, where the rays quickly
    // get shorter, don't tilt the normal.
    u = std::clamp(u, 0.1, 0.9);
    v = std::clamp(v, kStep, 1 - kStep);
    CVector back = FinPlace(fin, side, u + kStep, v), out = FinPlace(fin, side, u, v + kStep), normal;
    back.Sub(FinPlace(fin, side, u - kStep, v));
    out.Sub(FinPlace(fin, side, u, v - kStep));
    normal.Cross(back, out);
    normal.Normalize();
    return normal;
}

void FishModeller::AddFin(int number, int side) {
    constexpr double kThick = 0.8;  // at its root, so that it covers the line around the body
    const Fin& fin = design.fins[number];
    const Chain chain = AddFinBones(fin, side);
    const double where = FinPoint(fin, 0.5, 0).x;
    // About one row for every 3 units near the edge: a width of 40 gives 13, cut to 12 with four
    // tip points but kept with six. The upper limit is never below 12, so clamp gets its limits in
    // order.
    const int rows = std::clamp(int(FinWidth(fin, 0.8) / 3), 6, std::max(12, 3 * int(fin.tip.size())));
    const int columns = fin.swayBones > 1 || !fin.over.empty() ? 5 : 3;
    for (const int face : {1, -1}) {
        const int first = int(fish.vertices.size());
        for (int r = 0; r < rows; ++r)
            for (int c = 0; c < columns; ++c) {
                const double even = double(r) / (rows - 1);
                // Closer together at both ends, where the edge turns
                const double u = even - 0.08 * std::sin(2 * std::numbers::pi * even);
                const double t = double(c) / (columns - 1);
                Vertex v;
                v.normal = FinNormal(fin, side, u, t);
                v.normal.Mult(face);
                v.position = FinPlace(fin, side, u, t);
                // Must come before the thickness is added: without bones of its own the fin
                // follows the body by v.position.x, and both faces need the same shares to stay
                // together.
                FollowFin(v, fin, chain, u, t);
                CVector out = v.normal;
                // The faces lie 1.6 apart at the root and meet at t = 1, which closes the edge.
                out.Mult(kThick * (1 - t));
                v.position.Add(out);
                v.uv = skin.OnFin(number, u, t);
                v.order = kFins;
                Add(v, where);
            }
        // Rows go back and columns outward, as FinNormal crosses them, so the face with the
        // reversed normal needs its triangles reversed too.
        AddGrid(first, rows, columns, face < 0);
    }
}

// A fin hangs loose when its design says so, and those on the back always do.
FishModeller::Chain FishModeller::AddFinBones(const Fin& fin, int side) {
    if (fin.kind == FishDesign::Side) {
        const CVector root = FinPlace(fin, side, 0.5, 0);
        const int under = BoneBelow(root.x);
        return {under, {AddBone(side > 0 ? "left_fin" : "right_fin", under, root)}};
    }
    if (IsInRow(fin)) return AddRow(fin, side);
    const double where = FinPoint(fin, 0.5, 0).x;
    return AddLine(where, fin.swayBones,
                   [&](double t) { return InModel(FinPlace(fin, side, 0.5, t), where); });
}

// The first bit of a line with joints belongs to the body.
FishModeller::Chain FishModeller::AddLine(double where, int joints,
                                          const std::function<CVector(double)>& placeAt) {
    const int under = BoneBelow(where);
    if (joints == 0) return {under, {}};
    if (joints == 1) return {under, {AddLooseBone(under, placeAt(0), placeAt(1))}};
    std::vector<CVector> line;
    // Three joints lie at 1/6, 1/2 and 5/6, and the line ends at 1. Vertices multiply their height
    // by the number of joints, so at each joint the bones before and after it have half each.
    for (int i = 0; i <= joints; ++i) line.push_back(placeAt(std::min((i + 0.5) / joints, 1.0)));
    return AddJoints(under, line, false);
}

bool FishModeller::IsInRow(const Fin& fin) const {
    if (!design.axis.empty()) return false;
    // With steps of 13, a loose fin rooted from 30 to 50 gets a row, one from 30 to 40 joints.
    // AddFinBones and FollowFin both ask, and must get the same answer.
    const bool isLong = fin.root.back().x - fin.root.front().x > design.spineStep;
    return fin.swayBones > 0 ? isLong : fin.kind == FishDesign::Top;
}

// One for each spine bone below a long root, along the rays. In the middle between two spine bones the back
// follows the second one alone: there the fin is rooted.
FishModeller::Chain FishModeller::AddRow(const Fin& fin, int side) {
    Chain row;
    const double from = fin.root.front().x, to = fin.root.back().x;
    for (int i = 1; i < design.spineBones; ++i) {
        // With a start of 26 and steps of 13 these are 32.5, 45.5, 58.5 and so on. A root from 30
        // to 50 accepts 22.2 to 57.8, so it gets the first two.
        const double x = design.spineStart + (i - 0.5) * design.spineStep, reach = design.spineStep * 0.6;
        if (x < from - reach || x > to + reach) continue;
        const double u = std::clamp((x - from) / (to - from), 0.1, 0.9);
        CVector root = FinPlace(fin, side, u, 0), end = FinPlace(fin, side, u, 1);
        // Moves the whole ray and keeps its slant, since u only comes near x on a curved root.
        // FollowFin counts on bones exactly one spine step apart.
        end.x += x - root.x;
        root.x = x;
        row.bones.push_back(AddLooseBone(i, InModel(root, x), InModel(end, x)));
    }
    return row;
}

void FishModeller::FollowFin(Vertex& v, const Fin& fin, const Chain& chain, double u, double height) const {
    const double x = FinPoint(fin, u, 0).x;
    const int count = int(chain.bones.size());
    if (fin.kind == FishDesign::Side) return Follow(v, chain, height == 0 ? 0.5 : 1);  // its root stays on
    if (count == 0) return FollowBody(v, v.position.x);
    if (!IsInRow(fin) && height == 0) return FollowBody(v, x);
    if (!IsInRow(fin)) return Follow(v, chain, count == 1 ? 1 : height * count);
    // Undoes InModel, which is this simple because only a straight fish has rows: 0.065 becomes
    // 32.5 again. A ray rooted at 39 then gets place 0.5, half of each neighbour. Beyond the ends
    // the outer bone has it alone, and a single bone fills both places.
    const double first = fish.bones[chain.bones[0]].rest.matrix[12] * 100 + design.spineStart;
    const double place = (x - first) / design.spineStep;
    const int bone = std::clamp(int(std::floor(place)), 0, std::max(count - 2, 0));
    v.boneA = chain.bones[bone];
    v.boneB = chain.bones[std::min(bone + 1, count - 1)];
    v.shareA = 1 - std::clamp(place - bone, 0.0, 1.0);
}

// --- Feelers and horns: round

CVector FishModeller::FeelerPlace(const Feeler& feeler, int side, double t) const {
    const Point p = PointOnCurve(feeler.way, t), root = feeler.way.front();
    // The root begins inside the body: with a half width of 5 and a spread of 6, a feeler goes
    // from 4 to 10.
    const double bodyThere = body.OnLeftSide(root.x, -root.y).y;
    return {p.x, side * (bodyThere * 0.8 + t * feeler.spread), -p.y};
}

void FishModeller::AddFeeler(int number, int side) {
    const Feeler& feeler = design.feelers[number];
    const int rings = feeler.way.size() > 3 ? 11 : 5;
    constexpr int kAround = 5;
    const double where = feeler.way.front().x;
    const Chain chain = AddLine(where, feeler.swayBones,
                                [&](double t) { return InModel(FeelerPlace(feeler, side, t), where); });
    const int joints = int(chain.bones.size());
    const auto follow = [&](Vertex& v, double t) {
        // Without joints one bone carries all of it, so a horn stays stiff.
        return joints > 0 ? Follow(v, chain, t * joints) : Follow(v, chain.before);
    };

    const int first = int(fish.vertices.size());
    for (int r = 0; r < rings; ++r) {
        const double t = double(r) / (rings - 1);
        CVector along = FeelerPlace(feeler, side, std::min(t + 0.05, 1.0)), other, up;
        along.Sub(FeelerPlace(feeler, side, std::max(t - 0.05, 0.0)));
        along.Normalize();
        // A feeler in the middle plane has no y, so it never runs along this slanted direction,
        // and the cross product keeps a length to normalize.
        other.Cross(along, {0, 0.6, 0.8});
        other.Normalize();
        up.Cross(other, along);
        for (int a = 0; a <= kAround; ++a) {
            const double angle = 2 * std::numbers::pi * a / kAround;
            Vertex v;
            v.normal.AddN(other.x * std::cos(angle) + up.x * std::sin(angle),
                          other.y * std::cos(angle) + up.y * std::sin(angle),
                          other.z * std::cos(angle) + up.z * std::sin(angle));
            CVector out = v.normal;
            // Without a lamp the last ring shrinks to a point and closes the end.
            const bool isPoint = r == rings - 1 && feeler.lampRadius == 0;
            out.Mult(isPoint ? 0 : std::lerp(feeler.rootRadius, feeler.endRadius, t));
            v.position = FeelerPlace(feeler, side, t);
            v.position.Add(out);
            v.uv = skin.OnFeeler(number, t);
            v.order = kBody;
            follow(v, t);
            Add(v, where);
        }
    }
    AddGrid(first, rings, kAround + 1, false);

    if (feeler.lampRadius == 0) return;
    Vertex end;
    end.position = FeelerPlace(feeler, side, 1);
    // At 1 a single bone has the whole ball, so it stays round while the feeler winds.
    follow(end, 1);
    end.order = kBody;
    end.uv = skin.OnLamp(number);
    AddBall(end, where, feeler.lampRadius, false);
    // This order draws the halos after the ball. A lamp of 4 gets shells of 5.6, 7.2 and 9.2.
    end.order = kSoftLine;
    end.uv = skin.OnHalo(number);
    for (const double halo : {1.4, 1.8, 2.3}) AddBall(end, where, feeler.lampRadius * halo, true);
}

void FishModeller::AddBall(const Vertex& middle, double where, double radius, bool isInsideOut) {
    constexpr int kRings = 7, kAround = 12;
    const int first = int(fish.vertices.size());
    for (int r = 0; r < kRings; ++r)
        for (int a = 0; a <= kAround; ++a) {
            // The rings run from about 1.5 to 178.5 degrees, so none shrinks to a point and no
            // triangle loses its area.
            const double down = std::numbers::pi * (r + 0.05) / (kRings - 0.9),
                         angle = 2 * std::numbers::pi * a / kAround;
            Vertex v = middle;
            v.normal = {0, 0, 1};  // it has no shade of its own
            CVector out(std::cos(angle) * std::sin(down), std::sin(angle) * std::sin(down), std::cos(down));
            out.Mult(radius);
            v.position.Add(out);
            Add(v, where);
        }
    AddGrid(first, kRings, kAround + 1, isInsideOut);
}
