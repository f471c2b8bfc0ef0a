// Builds the model of a fish: its bones, and the surfaces that follow them. Everything is placed along the
// straight middle line of the design; Add bends it.
#pragma once

#include <functional>

#include "fish/FishAxis.h"
#include "fish/FishBody.h"
#include "fish/FishModel.h"
#include "fish/FishSkin.h"

class FishModeller {
public:
    FishModeller(const FishDesign& design, const FishBody& body, const FishSkin& skin);

    FishModel fish;

private:
    using Vertex = FishModel::Vertex;
    using Fin = FishDesign::Fin;
    using Feeler = FishDesign::Feeler;
    enum DrawingOrder { kSoftLine, kFins, kEyes, kBody };  // what has soft edges comes last

    // Bones for one thing: each at the end of the one before, or side by side
    struct Chain {
        int before = 0;  // what the first one hangs from
        std::vector<int> bones;
    };

    // Bones
    CVector InModel(const CVector& p, double where) const;  // grows out of the body there
    int AddBone(const std::string& name, int parent, const CMatrix& rest);
    int AddBone(const std::string& name, int parent, const CVector& place, double turn = 0);
    void AddSpine();
    // Bones that the game swings all the time. One alone swings sideways and is laid back in a fast fish;
    // joints let a line of the model wind, sideways or up and down.
    int AddLooseBone(int parent, const CVector& from, const CVector& to);
    Chain AddJoints(int before, const std::vector<CVector>& line, bool isUpAndDown);
    int BoneBelow(double x) const;  // the one that moves most of the body there

    // What a vertex follows
    static void Follow(Vertex& v, int bone);
    static void Follow(Vertex& v, const Chain& chain, double place);  // 0: all of it hangs from `before`
    void FollowBody(Vertex& v, double x) const;

    // Surfaces
    int Add(const Vertex& v) { return Add(v, v.position.x); }
    int Add(Vertex v, double where);
    void AddGrid(int first, int rows, int columns, bool isInsideOut);
    void AddBody();
    void AddSpikes();
    CVector EyePlace(int side) const;
    CVector SkinNormal(double x, double height) const;  // of the left side
    void AddEye(int side);

    // Fins: thin, so each has two faces. `side` is 1 left, -1 right, 0 in the middle.
    void AddFin(int number, int side);
    Chain AddFinBones(const Fin& fin, int side);
    Chain AddLine(double where, int joints, const std::function<CVector(double)>& placeAt);
    bool IsInRow(const Fin& fin) const;  // whether its bones stand side by side, not one behind the other
    Chain AddRow(const Fin& fin, int side);
    void FollowFin(Vertex& v, const Fin& fin, const Chain& chain, double u, double height) const;
    CVector FinPlace(const Fin& fin, int side, double u, double v) const;
    CVector FinNormal(const Fin& fin, int side, double u, double v) const;

    void AddFeeler(int number, int side);
    CVector FeelerPlace(const Feeler& feeler, int side, double t) const;
    // Inside out it is only seen around what lies in it.
    void AddBall(const Vertex& middle, double where, double radius, bool isInsideOut);

    const FishDesign& design;
    const FishBody& body;
    const FishSkin& skin;
    const FishAxis axis;
    CVector origin;  // of the model, in the design
    Chain curl;
    int looseBones = 0;
};
