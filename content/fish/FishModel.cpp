#include "fish/FishModel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/CMatrix.h"
#include "fish/ByteWriter.h"
#include "fish/FishSkin.h"
#include "models/Chunk.h"

namespace {

using Vertex = FishModel::Vertex;

enum DrawingOrder { kSoftLine, kFins, kEyes, kBody };  // what has soft edges comes last

class Modeller {
public:
    Modeller(const FishDesign& design, const FishBody& body, const FishSkin& skin)
        : design(design), body(body), skin(skin) {
        AddBones();
        AddBody();
        AddSpikes();
        for (const FishDesign::Fin& fin : design.fins) AddFin(fin);
        for (const int side : {1, -1}) AddEye(side);
    }

    FishModel fish;

private:
    // --- Bones

    CVector InModel(const CVector& p) const {
        return {(p.x - design.spineStart) / 100, p.y / 100, p.z / 100};
    }
    double SpineX(int bone) const { return design.spineStart + bone * design.spineStep; }

    int AddBone(const std::string& name, int parent, const CVector& place, double turn = 0) {
        fish.bones.push_back({name, parent, InModel(place), turn});
        return int(fish.bones.size()) - 1;
    }

    void AddBones() {
        for (int i = 0; i < design.spineBones; ++i)
            AddBone("spine_" + std::to_string(i), i - 1, {SpineX(i), 0, 0});
        for (const FishDesign::Fin& fin : design.fins) {
            if (fin.kind == FishDesign::Side) {
                leftFin = AddBone("left_fin", 0, SideFinRoot(fin, 1));
                rightFin = AddBone("right_fin", 0, SideFinRoot(fin, -1));
            }
            if (fin.kind == FishDesign::Top) AddTopFinBones(fin);
        }
        leftEye = AddBone("left_eye", 0, EyePlace(1), 1);
        rightEye = AddBone("right_eye", 0, EyePlace(-1), -1);
    }

    // In the middle between two spine bones the back follows the second one alone: there the fin is rooted.
    void AddTopFinBones(const FishDesign::Fin& fin) {
        firstTopFin = int(fish.bones.size());
        for (int i = 1; i < design.spineBones; ++i) {
            const double x = SpineX(i) - design.spineStep / 2, reach = design.spineStep * 0.6;
            if (x < fin.root.front().x - reach || x > fin.root.back().x + reach) continue;
            AddBone("topfin_" + std::to_string(topFins++), i, {x, 0, body.OnLeftSide(x, 1000).z});
        }
    }

    // Two neighbouring bones agree on the joint between them, so the skin passes from one to the other there,
    // half a bone before to half a bone after: the spine bends in one smooth curve.
    void FollowSpine(Vertex& v, double x) const {
        const double place = (x - design.spineStart) / design.spineStep + 0.5;
        const int bone = std::clamp(int(std::floor(place)), 0, design.spineBones - 2);
        v.boneA = bone;
        v.boneB = bone + 1;
        v.shareA = 1 - std::clamp(place - bone, 0.0, 1.0);
    }
    void FollowTopFin(Vertex& v, double x) const {
        const double place =
            (x / 100 - design.spineStart / 100 - fish.bones[firstTopFin].place.x) / (design.spineStep / 100);
        const int bone = std::clamp(int(std::floor(place)), 0, std::max(topFins - 2, 0));
        v.boneA = firstTopFin + bone;
        v.boneB = firstTopFin + std::min(bone + 1, topFins - 1);
        v.shareA = 1 - std::clamp(place - bone, 0.0, 1.0);
    }
    static void FollowOne(Vertex& v, int bone) {
        v.boneA = v.boneB = bone;
        v.shareA = 1;
    }

    // --- Surfaces

    int Add(Vertex v) {
        v.position = InModel(v.position);
        fish.vertices.push_back(v);
        return int(fish.vertices.size()) - 1;
    }
    void AddTriangle(int a, int b, int c, bool isInsideOut = false) {
        if (isInsideOut) std::swap(b, c);
        fish.triangles.push_back({a, b, c});
    }
    // A grid of vertices, rows one after the other
    void AddGrid(int first, int rows, int columns, bool isInsideOut) {
        for (int r = 0; r + 1 < rows; ++r)
            for (int c = 0; c + 1 < columns; ++c) {
                const int a = first + r * columns + c, b = a + columns;
                AddTriangle(a, b, a + 1, isInsideOut);
                AddTriangle(b, b + 1, a + 1, isInsideOut);
            }
    }

    // The body, and around it its own shape a little larger and inside out: what is seen of that one is a
    // line around the fish, half clear, which also smooths the steps of the edge.
    void AddBody() {
        constexpr int kRings = 26, kAround = 18;
        for (const double line : {0.0, double(design.lineWidth)}) {
            const int first = int(fish.vertices.size());
            for (int r = 0; r < kRings; ++r)
                for (int a = 0; a <= kAround; ++a) {
                    const double even = double(r) / (kRings - 1);  // finer at both ends, where it turns
                    const double along = std::lerp(even, (1 - std::cos(std::numbers::pi * even)) / 2, 0.75);
                    const double around = 2.0 * a / kAround;
                    Vertex v;
                    v.position = body.At(along, around);
                    v.normal = body.Normal(along, around);
                    v.uv = line > 0 ? skin.OnLine() : skin.OnBody(along, around <= 1 ? around : 2 - around);
                    v.order = line > 0 ? kSoftLine : kBody;
                    FollowSpine(v, v.position.x);
                    CVector out = v.normal;
                    out.Mult(line);
                    v.position.Add(out);
                    Add(v);
                }
            AddGrid(first, kRings, kAround + 1, line > 0);
        }
    }

    // Small cones all over the body, but for the face
    void AddSpikes() {
        constexpr int kCorners = 3;
        for (int i = 0; i < design.spikes; ++i) {
            const double along = 0.2 + 0.68 * (i + 0.5) / design.spikes, around = std::fmod(i * 1.236068, 2);
            const CVector foot = body.At(along, around), normal = body.Normal(along, around);
            CVector side, other;
            side.Cross(normal, {1, 0, 0});
            side.Normalize();
            other.Cross(normal, side);
            const auto at = [&](double out, double angle, double radius) {
                CVector p = foot, n = normal, s = side, o = other;
                n.Mult(out), s.Mult(std::cos(angle) * radius), o.Mult(std::sin(angle) * radius);
                p.Add(n), p.Add(s), p.Add(o);
                return p;
            };
            Vertex v;
            v.normal = normal;
            v.order = kBody;
            FollowSpine(v, foot.x);
            v.position = at(design.spikeLength, 0, 0);
            v.position.AddN(design.spikeLength * 0.3, 0, 0);
            v.uv = skin.OnSpike(1);
            const int tip = Add(v);
            v.uv = skin.OnSpike(0);
            for (int c = 0; c < kCorners; ++c) {
                v.position = at(-0.3, 2 * std::numbers::pi * c / kCorners, design.spikeLength * 0.33);
                Add(v);
            }
            for (int c = 0; c < kCorners; ++c) AddTriangle(tip, tip + 1 + c, tip + 1 + (c + 1) % kCorners);
        }
    }

    // --- Fins: thin, so each has two faces

    CVector SideFinRoot(const FishDesign::Fin& fin, int side) const {
        const Point root = FinPoint(fin, 0.5, 0);
        CVector place = body.OnLeftSide(root.x, -root.y);
        place.y = side * (place.y - 0.4);
        return place;
    }

    void AddFin(const FishDesign::Fin& fin) {
        const bool isPair = fin.kind == FishDesign::Side || fin.kind == FishDesign::Belly;
        if (!isPair) return AddFinSheet(fin, 0);
        AddFinSheet(fin, 1);
        AddFinSheet(fin, -1);
    }

    void AddFinSheet(const FishDesign::Fin& fin, int side) {
        constexpr int kRows = 15, kColumns = 3;
        constexpr double kThick = 0.8;  // at its root, so that it covers the line around the body
        for (const int face : {1, -1}) {
            const int first = int(fish.vertices.size());
            for (int r = 0; r < kRows; ++r)
                for (int c = 0; c < kColumns; ++c) {
                    const double even = double(r) / (kRows - 1);
                    // Closer together at both ends, where the edge turns
                    const double u = even - 0.08 * std::sin(2 * std::numbers::pi * even);
                    const double t = double(c) / (kColumns - 1);
                    const Point p = FinPoint(fin, u, t);
                    Vertex v;
                    v.position = {p.x, FinDepth(fin, side, t) + face * kThick * (1 - t), -p.y};
                    v.normal = {0, double(face), 0};
                    v.uv = skin.OnFin(fin.kind, u, t);
                    v.order = kFins;
                    FollowSpine(v, p.x);
                    if (fin.kind == FishDesign::Side) FollowOne(v, side > 0 ? leftFin : rightFin);
                    if (fin.kind == FishDesign::Top && topFins > 0) FollowTopFin(v, p.x);
                    Add(v);
                }
            AddGrid(first, kRows, kColumns, IsTurned(fin) == (face > 0));
        }
    }

    double FinDepth(const FishDesign::Fin& fin, int side, double t) const {
        if (fin.kind == FishDesign::Side) return SideFinRoot(fin, side).y;
        const Point root = FinPoint(fin, 0.5, 0);
        return side * body.OnLeftSide(root.x, -root.y).y * (0.5 + 1.1 * t);
    }

    // Whether the grid of the fin faces the fish's right
    static bool IsTurned(const FishDesign::Fin& fin) {
        const Point a = FinPoint(fin, 0.4, 0.5), back = FinPoint(fin, 0.6, 0.5),
                    out = FinPoint(fin, 0.4, 0.7);
        return (back.x - a.x) * (out.y - a.y) - (back.y - a.y) * (out.x - a.x) < 0;
    }

    // --- Eyes: domes that lie on the head

    CVector EyePlace(int side) const {
        CVector place = body.OnLeftSide(design.eye.x, -design.eye.y);
        place.y *= side;
        return place;
    }

    CVector SkinNormal(double x, double height) const {  // of the left side
        CVector back = body.OnLeftSide(x + 1, height), up = body.OnLeftSide(x, height + 1), normal;
        back.Sub(body.OnLeftSide(x - 1, height));
        up.Sub(body.OnLeftSide(x, height - 1));
        normal.Cross(up, back);
        normal.Normalize();
        return normal;
    }

    void AddEye(int side) {
        // From the middle outward, in parts of the eye's radius; then the lid, down into the head
        static constexpr struct {
            double radius, height;
            bool isLid;
        } rings[] = {{0, 0.5, false},  {0.5, 0.41, false}, {0.82, 0.22, false},
                     {1, 0.04, false}, {1, 0.04, true},    {1.2, -0.8, true}};
        constexpr int kAround = 18;

        CVector out = SkinNormal(design.eye.x, -design.eye.y), ahead, up;
        out.Mult(0.7);
        out.AddN(-0.05, 0.3, 0);
        out.y *= side;
        out.Normalize();
        ahead.Cross({0, 0, side > 0 ? 1.0 : -1.0}, out);
        ahead.Normalize();
        up.Cross(out, ahead);
        up.Mult(side);

        const int first = int(fish.vertices.size());
        for (const auto& ring : rings)
            for (int a = 0; a <= kAround; ++a) {
                const double angle = 2 * std::numbers::pi * a / kAround;
                const double x = std::cos(angle) * ring.radius, y = std::sin(angle) * ring.radius;
                Vertex v;
                v.position = EyePlace(side);
                for (auto [axis, way] :
                     {std::pair(ahead, x), std::pair(up, y), std::pair(out, ring.height)}) {
                    axis.Mult(way * design.eyeRadius);
                    v.position.Add(axis);
                }
                v.normal = out;
                const FishBody::Place skinThere = body.Find(v.position.x, v.position.z);
                v.uv = ring.isLid ? skin.OnBody(skinThere.along, skinThere.around) : skin.OnEye(-x, -y);
                v.order = kEyes;
                FollowOne(v, side > 0 ? leftEye : rightEye);
                Add(v);
            }
        AddGrid(first, int(std::size(rings)), kAround + 1, side < 0);
    }

    const FishDesign& design;
    const FishBody& body;
    const FishSkin& skin;
    int leftFin = 0, rightFin = 0, leftEye = 0, rightEye = 0, firstTopFin = 0, topFins = 0;
};

// --- Files

std::array<double, 16> UndoRest(const FishModel::Bone& bone) {
    CMatrix rest(0, 0, bone.turn * std::numbers::pi / 2, bone.place.x, bone.place.y, bone.place.z);
    rest.Inverse();
    return rest.matrix;
}

}  // namespace

FishModel BuildFish(const FishDesign& design, const FishBody& body, const FishSkin& skin) {
    return Modeller(design, body, skin).fish;
}

std::string ModelFile(const FishModel& fish, const std::string& skin) {
    CVector largest = fish.vertices[0].position, smallest = largest;
    for (const Vertex& v : fish.vertices) {
        largest.Max(v.position);
        smallest.Min(v.position);
    }
    const std::pair<std::string, std::string> attributes[] = {
        {"name", "fish"},
        {"materials_num", "1"},
        {"material0_diffuse", skin},
        {"weights_on_vertex", "2"},
        {"bones_num", std::to_string(fish.bones.size())},
        {"blex", ""}};

    ByteWriter out;
    const size_t model = out.BeginChunk(CHUNK::GEOMETRY_OBJECT_HEADER);
    out.U32(1);
    const size_t mesh = out.BeginChunk(CHUNK::GEOMETRY_SUBOBJECT);
    out.U32(0).U32(uint32_t(fish.vertices.size())).U32(uint32_t(fish.triangles.size())).U32(0).U32(6);
    for (int i = 0; i < 6; ++i) out.F32(0);  // the pivot
    for (const CVector& corner : {largest, smallest}) out.F32(corner.x).F32(corner.y).F32(corner.z);
    out.F32(largest.Dist(smallest) / 2).F32(0).U32(uint32_t(std::size(attributes)));
    for (const auto& [name, value] : attributes) out.Text(name).Text(value);
    for (const Vertex& v : fish.vertices) {
        out.U32(0).F32(v.position.x).F32(v.position.y).F32(v.position.z);
        out.F32(v.normal.x).F32(v.normal.y).F32(v.normal.z).U32(uint32_t(v.order));
        out.F32(v.uv.x).F32(v.uv.y).F32(v.shareA).U8(uint32_t(v.boneA)).U8(uint32_t(v.boneB));
    }
    for (const auto& triangle : fish.triangles)
        for (const int vertex : triangle) out.U32(uint32_t(vertex));
    for (const FishModel::Bone& bone : fish.bones) out.Text(bone.name).Reals32(UndoRest(bone));
    out.EndChunk(mesh);
    out.EndChunk(model);
    return out.bytes;
}

std::string BonesFile(const FishModel& fish) {
    ByteWriter out;
    const size_t chunk = out.BeginChunk(CHUNK::BONESANIMATION_HEADER);
    out.U32(uint32_t(fish.bones.size())).U32(1).U32(20);
    for (const FishModel::Bone& bone : fish.bones) {
        const FishModel::Bone* parent = bone.parent < 0 ? nullptr : &fish.bones[bone.parent];
        out.U32(uint32_t(bone.name.size() + 1)).U32(parent ? uint32_t(parent->name.size() + 1) : 0);
        out.U32(1).F32(1).TextAndZero(bone.name);
        if (parent) out.TextAndZero(parent->name);
        CVector place = bone.place;
        if (parent) place.Sub(parent->place);
        const double half = bone.turn * std::numbers::pi / 4;
        out.F32(0).F32(0).F32(std::sin(half)).F32(std::cos(half)).F32(place.x).F32(place.y).F32(place.z);
    }
    out.EndChunk(chunk);
    return out.bytes;
}
