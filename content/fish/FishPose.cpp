/*
 * Moves a fish's vertices into a pose by turning its bones and blending, for each vertex, the
 * moves of two of them.
 */
#include "fish/FishPose.h"

#include <cmath>
#include <numbers>

static CMatrix OwnTurn(const FishModel::Bone& bone, const FishPose& pose) {
    if (bone.name.starts_with("spine")) return CMatrix(0, 0, pose.bend);
    if (bone.name == "left_fin") return CMatrix(0, 0, pose.spread);
    if (bone.name == "right_fin") return CMatrix(0, 0, -pose.spread);
    if (!bone.name.starts_with("topfin_")) return {};
    // The number after the prefix sets the phase, a quarter turn per bone, so the sway runs along
    // as a wave.
    const int number = std::stoi(bone.name.substr(7));
    return CMatrix(0, pose.haste * (1 + 0.1 * number),
                   0.2 * std::sin(6 * pose.time + number * std::numbers::pi / 2));
}

std::vector<CVector> PosedVertices(const FishModel& fish, const FishPose& pose) {
    std::vector<CMatrix> places, moves;
    for (const FishModel::Bone& bone : fish.bones) {
        // A parent must come before its children in the list, as its place is read here.
        CMatrix place = bone.parent < 0 ? CMatrix() : places[bone.parent], undoRest = bone.rest;
        place.MultM(fish.InParent(bone));
        if (bone.parent >= 0) place.MultM(OwnTurn(bone, pose));
        places.push_back(place);
        // Undoing the rest place first leaves vertices unmoved by bones that are at rest.
        undoRest.Inverse();
        place.MultM(undoRest);
        moves.push_back(place);
    }
    std::vector<CVector> result;
    for (const FishModel::Vertex& v : fish.vertices) {
        CVector a = moves[v.boneA].MultV(v.position), b = moves[v.boneB].MultV(v.position);
        a.Mult(v.shareA), b.Mult(1 - v.shareA);
        a.Add(b);
        result.push_back(a);
    }
    return result;
}
