// A chain of bones that hangs from a first one and trails behind it: the spine of a fish. Its owner turns the
// first bone; every other one keeps its distance from the bone before it and swings toward the place where
// the rest pose would put it.
//
//     skeleton.SetBoneMatrix(chain.GetRootBoneIndex(), head);
//     chain.UpdateRoot(skeleton);
//     chain.ProcessFrame(seconds);
//     for (const BoneNodeDynamics& node : chain.List) ... node.WorldMatrix
#pragma once

#include <numbers>
#include <vector>

#include "engine/CMatrix.h"
#include "engine/Quaternion.h"

class Bones;

class BoneNodeDynamics {
public:
    void Set(int bone, const Quaternion& atRest, const CVector& fromParent, bool hasParent);

    // The pull, 10 x flexibility a second, covers part of the way to the rest place. The joint gives way by
    // an angle with the given cosine at most.
    void ProcessFrame(const BoneNodeDynamics& parent, double time, double flexibility, const CVector& force,
                      double leastCosine = -1);

    // Earlier steps, to compare with: they turn the bone about its parent toward its angle at rest, which
    // goes well only near it.
    void ProcessFrame_Old(const BoneNodeDynamics& parent, double time, double flexibility,
                          const CVector& force);
    void ProcessFrame_old2(const BoneNodeDynamics& parent, double time, double flexibility,
                           const CVector& force) {
        ProcessFrame_Old(parent, time, flexibility, force);
    }

    void SetWorldMatrix(const CMatrix& matrix);
    void SetPos(const CVector& pos);
    void SetScale(double scale) { fParentLen = fParentLenOrg * scale; }

    int lBoneIndex = 0;                        // in the skeleton
    Quaternion qAng;                           // at rest
    CVector vPosOrg;                           // from the bone before it, at rest
    double fParentLen = 0, fParentLenOrg = 0;  // its distance from that bone as it is kept, and at rest
    CVector vPos;
    CMatrix WorldMatrix;

private:
    void KeepDistance(const CVector& parent);
    void KeepAngle(const CVector& parent, const CVector& rest, double leastCosine);
};

class BonesDynamics {
public:
    void Add(int bone, const Quaternion& atRest, const CVector& fromParent);  // hangs from the one before
    void UpdateRoot(const Bones& skeleton);  // the first bone is where the skeleton has it
    void ProcessFrame(double time);          // seconds

    int GetRootBoneIndex() const { return List.empty() ? -1 : List[0].lBoneIndex; }
    double GetLen() const;                                // at rest
    bool GetBoneAngles(int node, CVector& angles) const;  // false: there is no such bone
    double GetBend() const { return 0; }                  // no step bends a bone by itself
    void Render() const {}                                // and there is nothing of its own to be seen

    void SetScale(double scale);
    void SetRootBonePos(const CVector& pos);
    void OffsetBones(const CVector& way);
    void SetMoveRigidForce(const CVector& direction, double force) {
        vMoveDirection = direction, fMoveDirRigidForce = force;
    }

    std::vector<BoneNodeDynamics> List;
    double fRootFlexVal = 1;             // how fast the chain straightens; from 5 on it is stiff
    double fFlexGradient = 1;            // the same from bone to bone: below 1 the end is softer
    double fAngFlex = 0;                 // a fish's record sets it; no step uses it
    double fBendMax = std::numbers::pi;  // the most that two neighbours bend, radians
    CVector vMoveDirection;              // a current that carries the chain along, with its speed
    double fMoveDirRigidForce = 0;
};
