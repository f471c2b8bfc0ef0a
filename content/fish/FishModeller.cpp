#include "fish/FishModeller.h"

#include <algorithm>
#include <cmath>
#include <numbers>

FishModeller::FishModeller(const FishDesign& design, const FishBody& body, const FishSkin& skin)
    : design(design),
      body(body),
      skin(skin),
      axis(design),
      origin(axis.Bend({design.spineStart, 0, 0}, design.spineStart)) {
    AddSpine();
    AddBody();
    AddSpikes();
    for (int i = 0; i < int(design.fins.size()); ++i) {
        if (!design.fins[i].IsPair()) AddFin(i, 0);
        if (design.fins[i].IsPair()) AddFin(i, 1), AddFin(i, -1);
    }
    for (const int side : {1, -1}) AddEye(side);
    for (int i = 0; i < int(design.feelers.size()); ++i) {
        if (!design.feelers[i].isPair) AddFeeler(i, 0);
        if (design.feelers[i].isPair) AddFeeler(i, 1), AddFeeler(i, -1);
    }
}

// --- Bones

CVector FishModeller::InModel(const CVector& p, double where) const {
    CVector place = axis.Bend(p, where);
    place.Sub(origin);
    place.Mult(0.01);
    return place;
}

int FishModeller::AddBone(const std::string& name, int parent, const CMatrix& rest) {
    fish.bones.push_back({name, parent, rest});
    return int(fish.bones.size()) - 1;
}
int FishModeller::AddBone(const std::string& name, int parent, const CVector& place, double turn) {
    CMatrix rest(0, 0, turn);
    rest.SetPos(InModel(place, place.x));
    return AddBone(name, parent, rest);
}

// An upright body hangs from the first spine bone alone. The others lie behind it, as in any fish: the game
// draws the shadow along them.
void FishModeller::AddSpine() {
    for (int i = 0; i < design.spineBones; ++i)
        AddBone("spine_" + std::to_string(i), i - 1, CMatrix(0, 0, 0, i * design.spineStep / 100));
    if (design.curlBones == 0) return;
    std::vector<CVector> line;
    const double step = (design.body.back().x - design.curlStart) / design.curlBones;
    for (int i = 0; i <= design.curlBones; ++i) {
        const double x = design.curlStart + i * step;
        line.push_back(InModel({x, 0, 0}, x));
    }
    curl = AddJoints(0, line, true);
}

// The game swings a loose bone about its z. In a fast fish it also turns it about its y, and leaves it there.
int FishModeller::AddLooseBone(int parent, const CVector& from, const CVector& to) {
    CVector along = to, across(0, to.z < from.z ? -1 : 1, 0), swing;
    along.Sub(from);
    along.Normalize();
    swing.Cross(along, across);
    swing.Normalize();
    across.Cross(swing, along);
    CMatrix rest;
    rest.SetVx(along), rest.SetVy(across), rest.SetVz(swing), rest.SetPos(from);
    return AddBone("topfin_" + std::to_string(looseBones++), parent, rest);
}

// A joint is made of two bones whose y are opposite, so that a fast fish doesn't bend it. Each bone swings a
// quarter of a turn later than the one before: turned round as the table says, the joints swing like a wave
// that runs along the line.
FishModeller::Chain FishModeller::AddJoints(int before, const std::vector<CVector>& line, bool isUpAndDown) {
    static constexpr int kTurned[4][2] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    Chain chain{before, {}};
    int parent = before;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
        CVector along = line[i + 1], swing(0, 1, 0);
        along.Sub(line[i]);
        along.Normalize();
        if (!isUpAndDown) swing.Cross(along, {0, 1, 0});
        swing.Normalize();
        for (const int half : {0, 1}) {
            CVector x, y = along, z = swing;
            y.Mult(half == 0 ? 1 : -1);
            z.Mult(kTurned[i % 4][half]);
            x.Cross(y, z);
            CMatrix rest;
            rest.SetVx(x), rest.SetVy(y), rest.SetVz(z), rest.SetPos(line[i]);
            parent = AddBone("topfin_" + std::to_string(looseBones++), parent, rest);
        }
        chain.bones.push_back(parent);
    }
    return chain;
}

int FishModeller::BoneBelow(double x) const {
    Vertex v;
    FollowBody(v, x);
    return v.shareA >= 0.5 ? v.boneA : v.boneB;
}

// --- What a vertex follows

void FishModeller::Follow(Vertex& v, int bone) {
    v.boneA = v.boneB = bone;
    v.shareA = 1;
}

void FishModeller::Follow(Vertex& v, const Chain& chain, double place) {
    const int bone = std::clamp(int(std::floor(place)), 0, int(chain.bones.size()) - 1);
    v.boneA = bone == 0 ? chain.before : chain.bones[bone - 1];
    v.boneB = chain.bones[bone];
    v.shareA = 1 - std::clamp(place - bone, 0.0, 1.0);
}

// Two neighbouring bones agree on the joint between them, so the skin passes from one to the other there,
// half a bone before to half a bone after: the spine bends in one smooth curve.
void FishModeller::FollowBody(Vertex& v, double x) const {
    if (!curl.bones.empty()) {
        const double step = (design.body.back().x - design.curlStart) / design.curlBones;
        return Follow(v, curl, (x - design.curlStart) / step + 0.5);
    }
    if (!design.axis.empty()) return Follow(v, 0);
    const double place = (x - design.spineStart) / design.spineStep + 0.5;
    const int bone = std::clamp(int(std::floor(place)), 0, design.spineBones - 2);
    v.boneA = bone;
    v.boneB = bone + 1;
    v.shareA = 1 - std::clamp(place - bone, 0.0, 1.0);
}

// --- Surfaces

int FishModeller::Add(Vertex v, double where) {
    v.normal = axis.Turn(v.normal, where);
    v.position = InModel(v.position, where);
    fish.vertices.push_back(v);
    return int(fish.vertices.size()) - 1;
}

// Rows of vertices, one after the other
void FishModeller::AddGrid(int first, int rows, int columns, bool isInsideOut) {
    const auto add = [&](int a, int b, int c) {
        if (isInsideOut) std::swap(b, c);
        fish.triangles.push_back({a, b, c});
    };
    for (int r = 0; r + 1 < rows; ++r)
        for (int c = 0; c + 1 < columns; ++c) {
            const int a = first + r * columns + c, b = a + columns;
            add(a, b, a + 1);
            add(b, b + 1, a + 1);
        }
}

// The body, and around it its own shape a little larger and inside out: what is seen of that one is a line
// around the fish, half clear, which also smooths the steps of the edge.
void FishModeller::AddBody() {
    constexpr int kAround = 10;
    const int rings = design.axis.empty() ? 16 : 24;
    for (const double line : {0.0, double(design.lineWidth)}) {
        const int first = int(fish.vertices.size());
        for (int r = 0; r < rings; ++r)
            for (int a = 0; a <= kAround; ++a) {
                const double even = double(r) / (rings - 1);  // finer at both ends, where it turns
                const double along = std::lerp(even, (1 - std::cos(std::numbers::pi * even)) / 2, 0.75);
                const double around = 2.0 * a / kAround;
                Vertex v;
                v.position = body.At(along, around);
                v.normal = body.Normal(along, around);
                v.uv = line > 0 ? skin.OnLine() : skin.OnBody(along, around <= 1 ? around : 2 - around);
                v.order = line > 0 ? kSoftLine : kBody;
                FollowBody(v, v.position.x);
                CVector out = v.normal;
                out.Mult(line);
                v.position.Add(out);
                Add(v);
            }
        AddGrid(first, rings, kAround + 1, line > 0);
    }
}

// Small cones all over the body, but for the face
void FishModeller::AddSpikes() {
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
        FollowBody(v, foot.x);
        v.position = at(design.spikeLength, 0, 0);
        v.position.AddN(design.spikeLength * 0.3, 0, 0);
        v.uv = skin.OnSpike(1);
        const int tip = Add(v);
        v.uv = skin.OnSpike(0);
        for (int c = 0; c < kCorners; ++c) {
            v.position = at(-0.3, 2 * std::numbers::pi * c / kCorners, design.spikeLength * 0.33);
            Add(v);
        }
        for (int c = 0; c < kCorners; ++c)
            fish.triangles.push_back({tip, tip + 1 + c, tip + 1 + (c + 1) % kCorners});
    }
}

// --- Eyes: domes that lie on the head

CVector FishModeller::EyePlace(int side) const {
    CVector place = body.OnLeftSide(design.eye.x, -design.eye.y);
    place.y *= side;
    return place;
}

CVector FishModeller::SkinNormal(double x, double height) const {
    CVector back = body.OnLeftSide(x + 1, height), up = body.OnLeftSide(x, height + 1), normal;
    back.Sub(body.OnLeftSide(x - 1, height));
    up.Sub(body.OnLeftSide(x, height - 1));
    normal.Cross(up, back);
    normal.Normalize();
    return normal;
}

void FishModeller::AddEye(int side) {
    // From the middle outward, in parts of the eye's radius; then the lid, down into the head
    static constexpr struct {
        double radius, height;
        bool isLid;
    } rings[] = {{0, 0.5, false},  {0.5, 0.41, false}, {0.82, 0.22, false},
                 {1, 0.04, false}, {1, 0.04, true},    {1.2, -0.8, true}};
    constexpr int kAround = 12;

    CVector out = SkinNormal(design.eye.x, -design.eye.y), ahead, up;
    out.Mult(0.7);
    out.AddN(-0.05, 0.3, 0);
    out.y *= side;
    out.Normalize();
    ahead.Cross({0, 0, side > 0 ? 1.0 : -1.0}, out);
    ahead.Normalize();
    up.Cross(out, ahead);
    up.Mult(side);

    const int bone =
        AddBone(side > 0 ? "left_eye" : "right_eye", 0, EyePlace(side), side * std::numbers::pi / 2);
    const int first = int(fish.vertices.size());
    for (const auto& ring : rings)
        for (int a = 0; a <= kAround; ++a) {
            const double angle = 2 * std::numbers::pi * a / kAround;
            const double x = std::cos(angle) * ring.radius, y = std::sin(angle) * ring.radius;
            Vertex v;
            v.position = EyePlace(side);
            for (auto [axis, way] : {std::pair(ahead, x), std::pair(up, y), std::pair(out, ring.height)}) {
                axis.Mult(way * design.eyeRadius);
                v.position.Add(axis);
            }
            v.normal = out;
            const FishBody::Place skinThere = body.Find(v.position.x, v.position.z);
            v.uv = ring.isLid ? skin.OnBody(skinThere.along, skinThere.around) : skin.OnEye(-x, -y);
            v.order = kEyes;
            Follow(v, bone);
            Add(v);
        }
    AddGrid(first, int(std::size(rings)), kAround + 1, side < 0);
}
