// What the eye minds in a fish: a head that jumps round, a body that folds, fins that float beside it, a spin
// about its own length, a head in another one's belly. All kinds are watched, at rest and at their food.
#include <gtest/gtest.h>

#include <cmath>

#include "aquarium/FullTank.h"
#include "base/ItemDesc.h"
#include "models/Bones.h"
#include "models/GRCMesh.h"

namespace {

constexpr double kFrame = 1 / 60.;  // seconds

enum Fault { HeadTurn, Bend, FinGap, Spin, Overlap, kFaults };
struct Limit {
    const char* fault;
    double most;
} constexpr kLimits[kFaults] = {
    {"the head turns, radians a second", 6},
    {"the body bends between two bones, radians", 0.7},
    {"a side fin leaves the skin, parts of the fish's length", 0.03},
    {"it turns about its own length, radians a second", 3.6},
    {"it sticks in another, parts of their reach", 0.7},
};

double Angle(const CVector& a, const CVector& b) {
    return std::acos(std::clamp(a.Dot(b), -1.0, 1.0));
}

// A point of the skin that moves with a vertex, and the bone of the fin that grows there
class FinRoot {
public:
    FinRoot(const DRCSubObject& part, const Bones& bones, const char* name) : bones(bones) {
        const auto found = std::ranges::find(part.BonesNames, name);
        const CMatrix& toFin = part.BonesMatrixs[found - part.BonesNames.begin()];
        const CVector root = toFin.MultInvV({});
        fin = bones.GetBoneIndex(name);
        double nearest = 1e9;
        for (size_t i = 0; i < part.VertexBufferData.size(); i += DRCSubObject::kVertexReals) {
            const float* v = &part.VertexBufferData[i];
            const double distance = root.Dist({v[0], v[1], v[2]});
            Follower on[2];
            for (int k = 0; k < 2; ++k) {
                const int bone = int(v[DRCSubObject::kSkin + k] - DRCSubObject::kFirstBoneConstant) / 4;
                on[k] = {bones.GetBoneIndex(part.BonesNames[bone]), v[DRCSubObject::kSkin + 2 + k],
                         part.BonesMatrixs[bone].MultV(root)};
            }
            if (distance >= nearest || on[0].bone == fin || on[1].bone == fin) continue;
            nearest = distance;
            skin[0] = on[0], skin[1] = on[1];
        }
    }
    double Gap() const {
        CVector onSkin, onFin;
        for (const Follower& follower : skin) {
            CVector place = bones.GetBoneMatrix(follower.bone).MultV(follower.place);
            place.Mult(follower.share);
            onSkin.Add(place);
        }
        bones.GetBoneMatrix(fin).GetPos(onFin);
        return onSkin.Dist(onFin);
    }

private:
    struct Follower {
        int bone;
        double share;
        CVector place;
    };
    const Bones& bones;
    int fin;
    Follower skin[2];
};

class Watcher {
public:
    explicit Watcher(const AquaFish& fish)
        : fish(fish),
          model(*fish.geo.Models->GetRCMesh(fish.lRCMesh)),
          fins{{*model.Subobjects[0], *fish.bonesref, "left_fin"},
               {*model.Subobjects[0], *fish.bonesref, "right_fin"}} {}

    void Look(double time) {
        const auto& spine = fish.SpineDynamics->List;
        CVector back, side;
        spine[0].WorldMatrix.GetVx(back), spine[0].WorldMatrix.GetVy(side);
        if (time > 1) {
            Note(HeadTurn, Angle(back, lastBack) / kFrame, time);
            CVector carried = lastSide, along = back;  // by the turn of the head
            along.Mult(carried.Dot(back));
            carried.Sub(along);
            carried.Normalize();
            Note(Spin, Angle(carried, side) / kFrame, time);
            for (size_t i = 1; i < spine.size(); ++i) {
                CVector before, after;
                spine[i - 1].WorldMatrix.GetVx(before), spine[i].WorldMatrix.GetVx(after);
                Note(Bend, Angle(before, after), time);
            }
            for (const FinRoot& fin : fins) Note(FinGap, fin.Gap(), time);
        }
        lastBack = back, lastSide = side;
    }
    // By the balls with which they touch: the first one of this fish, and any of the other
    void LookAt(const AquaFish& other, double time) {
        const auto [place, radius] = Ball(fish, fish.CollisionSpheres[0]);
        for (const BoneCollisionSphere& sphere : other.CollisionSpheres) {
            const auto [otherPlace, otherRadius] = Ball(other, sphere);
            Note(Overlap, 1 - place.Dist(otherPlace) / (radius + otherRadius), time);
        }
    }
    void Note(Fault fault, double value, double time) {
        if (value > worst[fault]) worst[fault] = value, when[fault] = time;
    }

    const AquaFish& fish;
    double worst[kFaults] = {}, when[kFaults] = {};

private:
    static std::pair<CVector, double> Ball(const AquaFish& fish, const BoneCollisionSphere& sphere) {
        CVector place;
        fish.bonesref->GetBoneMatrix(sphere.lBoneIndex).GetPos(place);
        place.Mult(fish.fFishScale);
        place.Add(fish.vPos);
        return {place, 5.6 * sphere.fRadius};
    }

    const GRCMesh& model;
    const FinRoot fins[2];
    CVector lastBack, lastSide;
};

class FishTurns : public GameTest {};

}  // namespace

TEST_F(FishTurns, NothingThatTheEyeMinds) {
    constexpr double kSeconds = 150;
    for (const int firstKind : {0, 10}) {
        GameScreen game;
        game->ShowEmptyAquarium(0);
        FillTank(game, 0, firstKind);
        game.Run(0.5);
        std::vector<Watcher> watchers;
        for (const auto& fish : game->FishList) {
            fish->SetFoodState(0);
            ASSERT_TRUE(fish->SpineDynamics);
            watchers.emplace_back(*fish);
        }
        game.geo.fDeltaTime = kFrame;
        for (int frame = 0; frame * kFrame < kSeconds; ++frame) {
            const double time = frame * kFrame;
            if (frame == int(50 / kFrame)) game->DropFood(), game->DropFood();
            EXPECT_TRUE(time < 74 || game->FoodList.empty()) << "they are in each other's way";
            game->NextFishCycle();
            game->ProcessFood();
            game->scene->ProcessFrame();
            game->ProcessFishCollisions();
            for (Watcher& watcher : watchers) {
                watcher.Look(time);
                for (const auto& other : game->FishList)
                    if (time > 2 && other.get() != &watcher.fish) watcher.LookAt(*other, time);
            }
        }
        for (int fault = 0; fault < kFaults; ++fault) {
            const Watcher& worst = *std::ranges::max_element(
                watchers, {}, [fault](const Watcher& watcher) { return watcher.worst[fault]; });
            EXPECT_LE(worst.worst[fault], kLimits[fault].most)
                << worst.fish.FishDesc->Text("file") << ": " << kLimits[fault].fault << ", after "
                << worst.when[fault] << " seconds";
        }
    }
}
