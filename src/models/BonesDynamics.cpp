/*
 * Moves a chain of bones in small steps so that it trails behind its first bone. UpdateRoot copies
 * that bone from the skeleton and must run before ProcessFrame, which then goes down the list and
 * fits each bone to the one before it. A bone is pushed by the current, brought to its distance,
 * pulled toward its rest place and limited in its bend, and only then gets its matrix.
 */
#include "models/BonesDynamics.h"

#include <algorithm>
#include <cmath>

#include "models/Bones.h"

// --- One bone

void BoneNodeDynamics::Set(int bone, const Quaternion& atRest, const CVector& fromParent, bool hasParent) {
    lBoneIndex = bone;
    qAng = atRest;
    vPosOrg = vPos = fromParent;
    fParentLen = fParentLenOrg = hasParent ? fromParent.Len() : 0;
}

void BoneNodeDynamics::SetPos(const CVector& pos) {
    vPos = pos;
    WorldMatrix.SetPos(pos);
}

void BoneNodeDynamics::SetWorldMatrix(const CMatrix& matrix) {
    WorldMatrix = matrix;
    matrix.GetPos(vPos);
}

void BoneNodeDynamics::KeepDistance(const CVector& parent) {
    CVector toParent = parent;
    toParent.Sub(vPos);
    const double distance = toParent.Normalize();
    // At a distance of 12 with a length of 10 the bone moves 2 toward its parent; at 7 the factor
    // is -3 and it moves away.
    toParent.Mult(distance - fParentLen);
    vPos.Add(toParent);
}

// On the cone around the way to the rest place
void BoneNodeDynamics::KeepAngle(const CVector& parent, const CVector& rest, double leastCosine) {
    CVector straight = rest, way = vPos;
    straight.Sub(parent), way.Sub(parent);
    const double length = way.Normalize();
    straight.Normalize();
    const double cosine = way.Dot(straight);
    // The default cosine of -1 sets no limit to the bend.
    if (cosine >= leastCosine || length == 0) return;
    CVector along = straight;
    along.Mult(cosine);
    way.Sub(along);
    // A bone exactly on the line has no side to lean to, so it stays where it is.
    if (way.Normalize() == 0) return;
    // The way is rebuilt from a part along the rest direction and a part across it. With a length
    // of 10 and a cosine of 0.5 these are 5 and about 8.66, so the length is kept.
    straight.Mult(length * leastCosine);
    way.Mult(length * std::sqrt(1 - leastCosine * leastCosine));
    vPos = parent;
    vPos.Add(straight), vPos.Add(way);
}

void BoneNodeDynamics::ProcessFrame(const BoneNodeDynamics& parent, double time, double flexibility,
                                    const CVector& force, double leastCosine) {
    vPos.Add(force);
    KeepDistance(parent.vPos);

    CVector rest;
    parent.WorldMatrix.Mult2Dest(vPosOrg, rest);
    CVector toRest = rest;
    toRest.Sub(vPos);
    // A step of 0.02 with flexibility 1 covers 0.2 of the way. With 5 it covers all of it, and the
    // limit of 1 prevents overshooting.
    toRest.Mult(std::min(time * 10 * flexibility, 1.0));
    vPos.Add(toRest);
    KeepAngle(parent.vPos, rest, leastCosine);

    CVector up;
    // The up direction comes from the parent, so a roll of the first bone is handed down the
    // chain.
    parent.WorldMatrix.GetVz(up);
    up.Normalize();
    up.Inverse();
    WorldMatrix.BuildFromVector(vPos, parent.vPos, up);
    WorldMatrix.SetPos(vPos);
}

void BoneNodeDynamics::ProcessFrame_Old(const BoneNodeDynamics& parent, double time, double flexibility,
                                        const CVector& force) {
    const CVector up(0, -1, 0);
    vPos.Add(force);
    KeepDistance(parent.vPos);

    CVector inParent, turned;
    // The angle at rest is relative to the parent, so the place is taken into the parent's space,
    // turned there and brought back.
    parent.WorldMatrix.MultInv2Dest(vPos, inParent);
    CMatrix turn;
    turn.BuildFromVector(inParent, {}, up);
    Quaternion now, toRest = qAng;
    now.SetByMatrix(turn);
    toRest.Sub(now);
    toRest.Mult(time * (30 * flexibility + Quaternion::Cosomega(now, qAng) + 1));
    toRest.GetMatrix(turn);
    turn.Mult2Dest(inParent, turned);
    parent.WorldMatrix.Mult2Dest(turned, vPos);

    WorldMatrix.BuildFromVector(vPos, parent.vPos, up);
    WorldMatrix.SetPos(vPos);
}

// --- The chain

void BonesDynamics::Add(int bone, const Quaternion& atRest, const CVector& fromParent) {
    // Asked before the new node is in the list. The first bone gets a length of 0.
    const bool isFirst = List.empty();
    List.emplace_back().Set(bone, atRest, fromParent, !isFirst);
}

void BonesDynamics::UpdateRoot(const Bones& skeleton) {
    if (!List.empty()) List[0].SetWorldMatrix(skeleton.GetBoneMatrix(List[0].lBoneIndex));
}

// Long frames are cut, so that the chain swings alike on fast and slow machines. After a machine's sleep it
// hangs still long before all of the time is made up for.
void BonesDynamics::ProcessFrame(double time) {
    constexpr double kLongestStep = 0.02, kLongestFrame = 10;
    time = std::min(time, kLongestFrame);
    const double leastCosine = std::cos(fBendMax);
    // A frame of 0.05 runs as 0.02, 0.02 and 0.01. Even a time of 0 makes one pass, so the
    // distances and matrices still follow the first bone.
    do {
        const double step = std::min(time, kLongestStep);
        CVector force = vMoveDirection;
        force.Mult(fMoveDirRigidForce * step);
        double flexibility = fRootFlexVal;
        // From front to back, because each bone reads the place and matrix its parent has just
        // received. The first bone belongs to the owner and is skipped.
        for (size_t i = 1; i < List.size(); ++i) {
            // With a root value of 1 and a gradient of 0.5, the second bone gets 0.5 and the third
            // 0.25.
            flexibility *= fFlexGradient;
            List[i].ProcessFrame(List[i - 1], step, flexibility, force, leastCosine);
        }
        time -= step;
    } while (time > 0);
}

double BonesDynamics::GetLen() const {
    double length = 0;
    // SetScale doesn't touch these offsets, so the sum stays unscaled.
    for (const BoneNodeDynamics& node : List) length += node.vPosOrg.Len();
    return length;
}

bool BonesDynamics::GetBoneAngles(int node, CVector& angles) const {
    if (node < 0 || size_t(node) >= List.size()) return false;
    List[node].WorldMatrix.GetAngles(angles);
    return true;
}

void BonesDynamics::SetScale(double scale) {
    // Each call starts from the length at rest, so scales don't multiply: 2 and then 3 gives 3.
    for (BoneNodeDynamics& node : List) node.SetScale(scale);
}

void BonesDynamics::SetRootBonePos(const CVector& pos) {
    // Only the first bone moves at once; the others are drawn after it in the next ProcessFrame.
    if (!List.empty()) List[0].SetPos(pos);
}

void BonesDynamics::OffsetBones(const CVector& way) {
    // All bones shift by the same way, so their distances stay and the move itself causes no
    // swing.
    for (BoneNodeDynamics& node : List) {
        CVector pos = node.vPos;
        pos.Add(way);
        node.SetPos(pos);
    }
}
