// How a fish holds its bones: the spine bends behind the head, everything else beats and turns on it.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "aquarium/AquaFish.h"
#include "base/ItemDesc.h"
#include "base/Random.h"
#include "engine/GeoS.h"
#include "engine/Parser.h"
#include "engine/Quaternion.h"
#include "models/Bones.h"
#include "models/GRCMesh.h"

namespace {
constexpr double kGroundOffset = 6;  // no fish swims lower
constexpr double kEyeSpeed = 2.5;    // radians a second
constexpr double kEyeReach = 0.15;

double MoveTowards(double from, double to, double step) {
    return from + std::clamp(to - from, -step, step);
}
}  // namespace

// Once, as soon as the skeleton has its bones.
void AquaFish::SetupBones() {
    if (bBonesFound || !bonesref || !bonesref->bBonesSetup) return;
    bBonesFound = true;
    Bones_RightFin = bonesref->GetBoneIndex("right_fin");
    Bones_LeftFin = bonesref->GetBoneIndex("left_fin");
    Bones_RightEye = bonesref->GetBoneIndex("right_eye");
    Bones_LeftEye = bonesref->GetBoneIndex("left_eye");
    const auto find = [this](const char* name, std::vector<int>& bones) {
        for (int bone; (bone = bonesref->GetBoneIndex(name + std::to_string(bones.size()))) >= 0;)
            bones.push_back(bone);
    };
    find("spine_", Bones_Spine);
    find("topfin_", Bones_Topfin);
    if (!Bones_Spine.empty()) SpineDynamics = std::make_unique<BonesDynamics>();
    for (const int bone : Bones_Spine) {
        Quaternion rotation;
        CVector place;
        bonesref->GetBoneTrackQuaternion(rotation, place, bone, 0);
        SpineDynamics->Add(bone, rotation, place);
    }
    if (SpineDynamics && FishDesc && FishDesc->Has("bend"))
        SpineDynamics->fBendMax = FishDesc->Real("bend") * CMatrix::DEGTORAD;
    ReadCollisionSpheres();
}

// Pairs of a bone and a radius; a last bone without a radius doesn't count.
void AquaFish::ReadCollisionSpheres() {
    if (!FishDesc || !FishDesc->Has("cs")) {
        for (const int bone : Bones_Spine) CollisionSpheres.push_back({bone, 1});
        return;
    }
    std::string text = FishDesc->Text("cs");
    std::ranges::replace(text, ',', ' ');
    for (Parser numbers(text); !numbers.IsEOF();) {
        const int bone = int(numbers.GetNumber());
        if (numbers.IsEOF()) break;
        CollisionSpheres.push_back({bone, numbers.GetNumber()});
    }
}

void AquaFish::SetupMesh() {
    if (bMeshSetupComplete || !SpineDynamics) return;
    const GRCMesh* model = geo.Models->GetRCMesh(lRCMesh);
    if (!model || !model->bGeometryLoaded || model->Subobjects.empty()) return;
    bMeshSetupComplete = true;
    bBlenderModel = model->Subobjects[0]->GetAttr("blex") != nullptr;
}

void AquaFish::ProcessFrameBones(double dt) {
    if (!SpineDynamics || !bonesref) return;
    SpineDynamics->fRootFlexVal = fRootFlexVal;
    SpineDynamics->fFlexGradient = fFlexGradient;
    SpineDynamics->fAngFlex = fAngFlex;
    ProcessFrameBones_Eyes(dt);
    ProcessFrameBones_Topfin(dt);
    KeepOffGround(dt);

    // The water holds the body back, so that it follows on the way that the head has taken.
    CVector back = vCurrentDir;
    back.Inverse();
    SpineDynamics->SetMoveRigidForce(back, fCurrentSpeed * fBrake / fFishScale);
    bonesref->SetBoneMatrix(Bones_Spine[0], HeadMatrix());
    SpineDynamics->UpdateRoot(*bonesref);
    SpineDynamics->ProcessFrame(dt);
    for (size_t i = 1; i < Bones_Spine.size(); ++i)
        bonesref->SetBoneMatrix(Bones_Spine[i], SpineDynamics->List[i].WorldMatrix);
    bonesref->ProcedureUpdate(Bones_Spine);
    ProcessFrameBones_Sidefins();  // they follow a frame later
}

void AquaFish::KeepOffGround(double dt) {
    if (vPos.y >= kGroundOffset) return;
    vPos.y = kGroundOffset;
    if (vDestination.y < kGroundOffset)
        vDestination.y = std::min(kGroundOffset, vDestination.y + 2 * dt * (kGroundOffset - vDestination.y));
}

// Ahead, and a little to and fro: that is what makes the tail swing.
CMatrix AquaFish::HeadMatrix() const {
    static const CVector down{0, -1, 0};
    CMatrix head;
    CVector ahead = vPos, across;
    ahead.Add(vCurrentDir);
    head.BuildFromVector(vPos, ahead, down);
    head.GetVy(across);
    across.Normalize();
    across.Mult(0.2 * std::sin(3 * fTime + fRandomPhase));
    ahead.Add(across);
    head.BuildFromVector(vPos, ahead, down);
    return head;
}

void AquaFish::TurnBone(int bone, double x, double y, double z) {
    if (bone >= 0) bonesref->SetBoneAddMultMatrix(bone, CMatrix(x, y, z));
}

// Both eyes wander together, and rest in between.
void AquaFish::ProcessFrameBones_Eyes(double dt) {
    if (Bones_RightEye < 0 || Bones_LeftEye < 0) return;
    fEyeIdleTime -= dt;
    if (fEyeIdleTime <= 0) {
        Random& random = geo.platform.random;
        const double reach = kEyeReach * fFishEyeAmp;
        fEyeIdleTime = 0.5 + 2 * random.Next();
        vDestEyeAng.y = reach * std::sin(2 * std::numbers::pi * random.Next());
        vDestEyeAng.z = reach * std::sin(2 * std::numbers::pi * random.Next());
    }
    if (vCurrentEyeAng == vDestEyeAng) return;
    vCurrentEyeAng.y = MoveTowards(vCurrentEyeAng.y, vDestEyeAng.y, kEyeSpeed * dt);
    vCurrentEyeAng.z = MoveTowards(vCurrentEyeAng.z, vDestEyeAng.z, kEyeSpeed * dt);
    for (const int eye : {Bones_RightEye, Bones_LeftEye})
        TurnBone(eye, 0, vCurrentEyeAng.y, vCurrentEyeAng.z);
}

// They rise while the fish swims fast.
void AquaFish::ProcessFrameBones_Topfin(double dt) {
    fTopfinAmp = std::clamp(fTopfinAmp + (fCurrentSpeed >= fSpeedMax / 2 ? dt : -dt), 0.0, 0.3);
    for (size_t k = 0; k < Bones_Topfin.size(); ++k)
        TurnBone(Bones_Topfin[k], 0, fTopfinAmp * (1 + 0.1 * double(k)),
                 0.2 * std::sin(6 * fTime + double(k) * std::numbers::pi / 2));
}

void AquaFish::ProcessFrameBones_Sidefins() {
    const double beat = 0.5 * std::sin(5 * fTime + fSidefinsPhase);
    const double spread = 0.5 * std::cos(2.5 * fTime + fSidefinsPhase);
    const auto turn = [&](int fin, double angle) {
        TurnBone(fin, beat, bBlenderModel ? 0 : angle, bBlenderModel ? angle : 0);
    };
    turn(Bones_RightFin, spread - 1);
    turn(Bones_LeftFin, spread + 1);
}
