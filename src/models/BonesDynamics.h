// A chain of bones that hangs from a first one and trails behind it: the spine of a fish. Its owner turns the
// first bone; every other one keeps its distance from the bone before it and swings toward the place where
// the rest pose would put it.
//
//     skeleton.SetBoneMatrix(chain.GetRootBoneIndex(), head);
//     chain.UpdateRoot(skeleton);
//     chain.ProcessFrame(seconds);
//     for (const BoneNodeDynamics& node : chain.List) ... node.WorldMatrix
#pragma once

#include <vector>

#include "engine/CMatrix.h"

class Bones;

struct BoneNodeDynamics {
    // The pull, 10 x flexibility a second, covers part of the way to the rest place.
    void ProcessFrame(const BoneNodeDynamics& parent, double time, double flexibility, const CVector& force);

    int lBoneIndex = 0;     // in the skeleton
    CVector vPosOrg;        // from the bone before it, at rest
    double fParentLen = 0;  // its distance from that bone, as it is kept
    CVector vPos;
    CMatrix WorldMatrix;
};

class BonesDynamics {
public:
    void Add(int bone, const CVector& fromParent);  // hangs from the one added before it
    void UpdateRoot(const Bones& skeleton);         // the first bone is where the skeleton has it
    void ProcessFrame(double time);                 // seconds

    int GetRootBoneIndex() const { return List.empty() ? -1 : List[0].lBoneIndex; }
    double GetLen() const;  // at rest
    void SetScale(double scale);
    void OffsetBones(const CVector& way);

    std::vector<BoneNodeDynamics> List;
    double fRootFlexVal = 1;   // how fast the chain straightens; from 5 on it is stiff
    double fFlexGradient = 1;  // the same from bone to bone: below 1 the end is softer
    CVector vMoveDirection;    // a current that carries the chain along, with its speed
    double fMoveDirRigidForce = 0;
};
