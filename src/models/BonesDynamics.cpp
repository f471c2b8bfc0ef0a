#include "models/BonesDynamics.h"

#include <algorithm>

#include "models/Bones.h"

void BoneNodeDynamics::ProcessFrame(const BoneNodeDynamics& parent, double time, double flexibility,
                                    const CVector& force) {
    vPos.Add(force);
    CVector toParent = parent.vPos;
    toParent.Sub(vPos);
    const double distance = toParent.Normalize();
    toParent.Mult(distance - fParentLen);
    vPos.Add(toParent);

    CVector toRest;
    parent.WorldMatrix.Mult2Dest(vPosOrg, toRest);
    toRest.Sub(vPos);
    toRest.Mult(std::min(time * 10 * flexibility, 1.0));
    vPos.Add(toRest);

    CVector up;
    parent.WorldMatrix.GetVz(up);
    up.Normalize();
    up.Inverse();
    WorldMatrix.BuildFromVector(vPos, parent.vPos, up);
    WorldMatrix.SetPos(vPos);
}

void BonesDynamics::Add(int bone, const CVector& fromParent) {
    BoneNodeDynamics node;
    node.lBoneIndex = bone;
    node.vPosOrg = node.vPos = fromParent;
    if (!List.empty()) node.fParentLen = fromParent.Len();
    List.push_back(node);
}

void BonesDynamics::UpdateRoot(const Bones& skeleton) {
    if (List.empty()) return;
    List[0].WorldMatrix = skeleton.GetBoneMatrix(List[0].lBoneIndex);
    List[0].WorldMatrix.GetPos(List[0].vPos);
}

// Long frames are cut, so that the chain swings alike on fast and slow machines.
void BonesDynamics::ProcessFrame(double time) {
    constexpr double kLongestStep = 0.02;
    do {
        const double step = std::min(time, kLongestStep);
        CVector force = vMoveDirection;
        force.Mult(fMoveDirRigidForce * step);
        double flexibility = fRootFlexVal;
        for (size_t i = 1; i < List.size(); ++i) {
            flexibility *= fFlexGradient;
            List[i].ProcessFrame(List[i - 1], step, flexibility, force);
        }
        time -= step;
    } while (time > 0);
}

double BonesDynamics::GetLen() const {
    double length = 0;
    for (const BoneNodeDynamics& node : List) length += node.vPosOrg.Len();
    return length;
}

void BonesDynamics::SetScale(double scale) {
    for (size_t i = 1; i < List.size(); ++i) List[i].fParentLen = List[i].vPosOrg.Len() * scale;
}

void BonesDynamics::OffsetBones(const CVector& way) {
    for (BoneNodeDynamics& node : List) {
        node.vPos.Add(way);
        node.WorldMatrix.Move(way.x, way.y, way.z);
    }
}
