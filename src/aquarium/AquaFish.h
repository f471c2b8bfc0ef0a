// One fish of the tank. It poses its skeleton itself in every frame: the head leads, the spine trails behind
// it as a flexible chain, fins beat, eyes wander. It has a small will of its own: it swims from one place to
// the next, races for food while it is hungry, comes to a knock on the glass, and keeps away from the others.
//
// Lengths are units of the tank, in which a fish is 12 to 30 long: x runs to the right, y up from the ground,
// z into the picture. Times are seconds. The sources are split: _pose, _moves, and _old for what the game no
// longer does.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/GMesh.h"
#include "models/BonesDynamics.h"

class AquaFish;
class AquaFishShadow;
class AquaFood;
class CollisionNode;
class ItemDesc;
class WinText;

// What a fish can see of its tank.
struct TankLife {
    std::vector<std::shared_ptr<AquaFish>> FishList;
    std::vector<std::shared_ptr<AquaFood>> FoodList;
    int lFishCycleIndex = 0;  // only the fish with this server index looks for others in this frame
};

// Where a fish can be touched, and what pushes others away.
struct BoneCollisionSphere {
    int lBoneIndex = 0;  // in the skeleton
    double fRadius = 1;  // times the tank's collision radius
};

class AquaFish : public GMesh {
public:
    explicit AquaFish(GeoS& geo, const TankLife* tank = nullptr);  // somewhere in the water
    void Set(const ItemDesc& desc);
    const std::string& GetItemID() const;

    // --- Where it goes ---
    void SetRandomPos();
    void SetRandomDestination();
    void SetTarget(const CVector& point, double speed_boost = 1);
    void EnterTowards(const CVector& point);  // a new fish, which is to be seen at once
    void SetGlassKnock(const CVector& point, double speed_boost = 1);  // it may come, if it is near
    void SetCollisionForce(bool v, const CVector& force);              // a push, from the next frame on

    // The head: a ball from behind the eyes to the nose. The bones of the spine begin at its end.
    CVector HeadMiddle() const;
    double HeadRadius() const { return fFishScale / 8; }

    // --- Food, in steps from 0 to PlayerState::lFoodStateMax ---
    void SetFoodState(int state);
    void ProcessFood();  // its part of the tank's food pass: looks for a flake, follows and eats it
    bool IsFull() const;

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void Release() override;

    // --- Nobody calls these: a text beside the fish, and earlier ways around what stands in the tank ---
    void SetText(const std::string& text);
    void Navigate_old(double dt) { Navigate(dt); }
    void ProcessCollision_old(const CollisionNode& things);  // goes round what lies ahead
    void ProcessCollision_Dir(const CollisionNode& things, const CVector& direction, double length);
    double GetPathCollision() const { return -1; }
    void ShowPath() const {}

    const ItemDesc* FishDesc = nullptr;
    int server_index = -1;  // its place in the stored layout of the tank
    int list_id = 0;        // of its entry in the tank's record
    std::shared_ptr<AquaFishShadow> fish_shadow;
    uint32_t dwLightColor = 0xFFFFFF;  // of the tank's light

    int lFoodState = 0;
    double fFloatFoodState = 0;      // with the half step that a flake brings
    int lFoodStatePrev = 0;          // before the last rise
    bool bFoodStateChanged = false;  // since the tank last sent the food states
    int lFoodStateDelta = 0;         // steps eaten and not yet paid for

    // The body, once its files are there
    double fFishScale = 20;  // of the model
    Bones* bonesref = nullptr;
    std::unique_ptr<BonesDynamics> SpineDynamics;  // none: the model has no spine
    std::vector<BoneCollisionSphere> CollisionSpheres;

private:
    // Pose
    void SetupBones();
    void SetupMesh();
    void ReadCollisionSpheres();
    void ProcessFrameBones(double dt);
    void KeepOffGround(double dt);
    CMatrix HeadMatrix() const;
    void ProcessFrameBones_Eyes(double dt);
    void ProcessFrameBones_Topfin(double dt);
    void ProcessFrameBones_Sidefins();
    void TurnBone(int bone, double x, double y, double z);

    // Moves
    void ProcessMove(double dt);
    void Navigate(double dt);
    void Brake(double distance, double speed, double dt);
    double TurnSpeed() const;  // the fastest
    void GiveWay(CVector& step, double dt) const;
    bool KeepInBox(CVector& pos) const;
    void ProcessCollision();
    AquaFood* FindFood() const;  // null: there is none for this fish
    void UseFood(AquaFood& food);
    bool IsChasing() const { return lChasedFoodID != kNoFood; }
    void ForgetFood() { lChasedFoodID = kNoFood; }

    const TankLife* const tank;
    std::shared_ptr<WinText> winText;
    double fTime = 0;

    // How it is drawn
    int lFishShaderType = 2;
    double fFishDLMult = 1, fFishAmbient = 0;

    // Bones in the skeleton, -1 for none
    std::vector<int> Bones_Spine, Bones_Topfin;
    int Bones_RightFin = -1, Bones_LeftFin = -1, Bones_RightEye = -1, Bones_LeftEye = -1;
    bool bBonesFound = false, bMeshSetupComplete = false;
    bool bBlenderModel = false;  // its side fins turn about another axis
    double fRootFlexVal = 1, fFlexGradient = 1, fAngFlex = 0;
    double fRandomPhase, fSidefinsPhase;
    double fTopfinAmp = 0;
    CVector vCurrentEyeAng, vDestEyeAng;
    double fEyeIdleTime = 1, fFishEyeAmp = 1;

    // The trip
    CVector vBoxMin{-70, 6, 0}, vBoxMax{70, 60, 120};
    CVector vDestination, vCurrentDir{1, 0, 0};
    std::optional<CVector> vAfterDetour;  // where it really wants to go
    bool bOnMove = false;
    double fSpeedMax = 12, fDestSpeed = 0, fCurrentSpeed = 15;
    double fBrake = 1;                     // the part of its speed that a turn leaves it
    double fYawSpeed = 0, fLeanSpeed = 0;  // of the heading, radians a second: round, and up or down
    double fAvoidTime = 0;
    bool bCollisionForce = false;
    CVector vCollisionForce;
    static constexpr int kNoFood = -1;
    int lChasedFoodID = kNoFood;
};
