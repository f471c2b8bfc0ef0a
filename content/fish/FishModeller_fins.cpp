#include <algorithm>
#include <cmath>
#include <numbers>

#include "fish/FishFin.h"
#include "fish/FishModeller.h"

// Where a loose bone begins, on the way from root (0) to end (1). The first bit belongs to the body.
static double Joint(int bone, int bones) {
    return std::min((bone + 0.5) / bones, 1.0);
}

// --- Fins

CVector FishModeller::FinPlace(const Fin& fin, int side, double u, double v) const {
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
    const Chain bones = AddFinBones(fin, side);
    const int rows = std::clamp(int(FinWidth(fin, 0.8) / 2.2f), 7, 15);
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
                const double x = v.position.x;
                CVector out = v.normal;
                out.Mult(kThick * (1 - t));
                v.position.Add(out);
                v.uv = skin.OnFin(number, u, t);
                v.order = kFins;
                FollowFin(v, fin, bones, x, t);
                Add(v);
            }
        AddGrid(first, rows, columns, face < 0);
    }
}

FishModeller::Chain FishModeller::AddFinBones(const Fin& fin, int side) {
    if (fin.kind == FishDesign::Side)
        return {0, AddBone(side > 0 ? "left_fin" : "right_fin", 0, FinPlace(fin, side, 0.5, 0)), 1};
    if (fin.swayBones > 0) {
        std::vector<CVector> line;
        for (int i = 0; i <= fin.swayBones; ++i)
            line.push_back(InModel(FinPlace(fin, side, 0.5, Joint(i, fin.swayBones))));
        return AddLooseBones(BoneBelow(FinPoint(fin, 0.5, 0).x), line, false);
    }
    if (fin.kind == FishDesign::Top && design.axis.empty()) return AddUprightBones(fin);
    return {};
}

// Side by side along the back. In the middle between two spine bones the back follows the second one alone:
// there the fin is rooted.
FishModeller::Chain FishModeller::AddUprightBones(const Fin& fin) {
    Chain row{0, int(fish.bones.size()), 0};
    for (int i = 1; i < design.spineBones; ++i) {
        const double x = design.spineStart + (i - 0.5) * design.spineStep, reach = design.spineStep * 0.6;
        if (x < fin.root.front().x - reach || x > fin.root.back().x + reach) continue;
        AddBone("topfin_" + std::to_string(looseBones++), i, body.OnLeftSide(x, 1000));
        ++row.count;
    }
    return row;
}

void FishModeller::FollowFin(Vertex& v, const Fin& fin, const Chain& bones, double x, double height) const {
    if (fin.kind == FishDesign::Side) return Follow(v, bones.first);
    if (bones.count == 0) return FollowBody(v, x);
    if (fin.swayBones > 0) {
        if (height == 0) return FollowBody(v, x);
        return Follow(v, bones, height * bones.count);
    }
    const double first = fish.bones[bones.first].rest.matrix[12] * 100 + design.spineStart;
    const double place = (x - first) / design.spineStep;
    const int bone = std::clamp(int(std::floor(place)), 0, std::max(bones.count - 2, 0));
    v.boneA = bones.first + bone;
    v.boneB = bones.first + std::min(bone + 1, bones.count - 1);
    v.shareA = 1 - std::clamp(place - bone, 0.0, 1.0);
}

// --- Feelers and horns: round

CVector FishModeller::FeelerPlace(const Feeler& feeler, int side, double t) const {
    const Point p = PointOnCurve(feeler.way, t), root = feeler.way.front();
    const double bodyThere = body.OnLeftSide(root.x, -root.y).y;
    return {p.x, side * (bodyThere * 0.8 + t * feeler.spread), -p.y};
}

void FishModeller::AddFeeler(int number, int side) {
    constexpr int kRings = 7, kAround = 5;
    const Feeler& feeler = design.feelers[number];
    const int under = BoneBelow(feeler.way.front().x);
    Chain bones;
    if (feeler.swayBones > 0) {
        std::vector<CVector> line;
        for (int i = 0; i <= feeler.swayBones; ++i)
            line.push_back(InModel(FeelerPlace(feeler, side, Joint(i, feeler.swayBones))));
        bones = AddLooseBones(under, line, false);
    }
    const auto follow = [&](Vertex& v, double t) {
        if (bones.count > 0) return Follow(v, bones, t * bones.count);
        Follow(v, under);
    };

    const int first = int(fish.vertices.size());
    for (int r = 0; r < kRings; ++r) {
        const double t = double(r) / (kRings - 1);
        CVector along = FeelerPlace(feeler, side, std::min(t + 0.05, 1.0)), other, up;
        along.Sub(FeelerPlace(feeler, side, std::max(t - 0.05, 0.0)));
        along.Normalize();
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
            out.Mult(r == kRings - 1 ? 0 : std::lerp(feeler.rootRadius, feeler.endRadius, t));
            v.position = FeelerPlace(feeler, side, t);
            v.position.Add(out);
            v.uv = skin.OnFeeler(number, t);
            v.order = kBody;
            follow(v, t);
            Add(v);
        }
    }
    AddGrid(first, kRings, kAround + 1, false);

    if (feeler.lampRadius == 0) return;
    Vertex end;
    end.position = FeelerPlace(feeler, side, 1);
    follow(end, 1);
    end.order = kBody;
    end.uv = skin.OnLamp(number);
    AddBall(end, feeler.lampRadius);
    end.order = kSoftLine;
    end.uv = skin.OnHalo(number);
    for (const double halo : {1.4, 1.8, 2.3}) AddBall(end, feeler.lampRadius * halo);
}

void FishModeller::AddBall(const Vertex& middle, double radius) {
    constexpr int kRings = 6, kAround = 10;
    const int first = int(fish.vertices.size());
    for (int r = 0; r < kRings; ++r)
        for (int a = 0; a <= kAround; ++a) {
            const double down = std::numbers::pi * r / (kRings - 1),
                         angle = 2 * std::numbers::pi * a / kAround;
            Vertex v = middle;
            v.normal = {std::cos(angle) * std::sin(down), std::sin(angle) * std::sin(down), std::cos(down)};
            CVector out = v.normal;
            out.Mult(radius);
            v.position.Add(out);
            Add(v);
        }
    AddGrid(first, kRings, kAround + 1, false);
}
