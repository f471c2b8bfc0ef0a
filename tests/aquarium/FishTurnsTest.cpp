// What the eye minds in a fish: a head that jumps round, a body that folds, fins that float beside it, a spin
// about its own length, bodies in each other, flakes that it chases in vain. Chance decides where fish and food
// go, so what counts is how much of their time shows a fault, with several seeds.
#include <gtest/gtest.h>

#include <cmath>

#include "aquarium/FullTank.h"
#include "base/ItemDesc.h"
#include "models/Bones.h"
#include "models/GRCMesh.h"

namespace {

constexpr double kFrame = 1 / 30.;  // seconds

// The order is that of kLimits, and kFaults, the last, is their number.
enum Fault { HeadTurn, Bend, FinGap, Spin, Overlap, kFaults };
struct Limit {
    const char* fault;
    double most;
} constexpr kLimits[kFaults] = {
    {"heads that turn, radians a second", 4},
    {"bodies that bend between two bones, radians", 0.7},
    {"side fins that leave the skin, parts of a fish's length", 0.03},
    {"fish that turn about their own length, radians a second", 3},
    {"fish that stick in another, parts of their reach", 0.4},
};
using Faults = std::array<double, kFaults>;

double Angle(const CVector& a, const CVector& b) {
    // Both must have length 1. Rounding can bring their product slightly above 1, where acos gives
    // no number.
    return std::acos(std::clamp(a.Dot(b), -1.0, 1.0));
}

// A point of the skin that moves with a vertex, and the bone of the fin that grows there
class FinRoot {
public:
    // Finds where the fin's bone sits in the unbent skin, then the nearest vertex there that the
    // fin itself does not move. That vertex's two bones and shares are kept, with the root as each
    // bone sees it, so Gap can carry the point along as the skin would. The part must have a bone
    // of this name.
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
                // A vertex names its bone by the number of a shader constant, and each bone takes
                // four: the first constant plus 8 is bone 2. The shares follow two reals later.
                const int bone = int(v[DRCSubObject::kSkin + k] - DRCSubObject::kFirstBoneConstant) / 4;
                on[k] = {bones.GetBoneIndex(part.BonesNames[bone]), v[DRCSubObject::kSkin + 2 + k],
                         part.BonesMatrixs[bone].MultV(root)};
            }
            // A vertex that hangs on the fin would move with it and hide the gap.
            if (distance >= nearest || on[0].bone == fin || on[1].bone == fin) continue;
            nearest = distance;
            skin[0] = on[0], skin[1] = on[1];
        }
    }
    double Gap() const {
        CVector onSkin, onFin;
        for (const Follower& follower : skin) {
            // The same sum that moves a vertex of the skin: the place under each bone, weighted by
            // its share.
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
    // Keeps references to the fish and its model, so a watcher must not be used after its fish is
    // gone.
    explicit Watcher(const AquaFish& fish)
        : fish(fish),
          model(*fish.geo.Models->GetRCMesh(fish.lRCMesh)),
          fins{{*model.Subobjects[0], *fish.bonesref, "left_fin"},
               {*model.Subobjects[0], *fish.bonesref, "right_fin"}} {}

    // To be called once after each frame, as the turns are divided by the length of one frame. The
    // limit of 4 radians a second for the head is about 0.13 in a frame.
    Faults Look(const TankLife& tank) {  // the worst since the last look
        Faults seen = {};
        const auto note = [&](Fault fault, double value) { seen[fault] = std::max(seen[fault], value); };
        const auto& spine = fish.SpineDynamics->List;
        CVector back, side;
        spine[0].WorldMatrix.GetVx(back), spine[0].WorldMatrix.GetVy(side);
        note(HeadTurn, Angle(back, lastBack) / kFrame);
        // The old side without its part along the new back is where the side would be if the head
        // had merely turned. The angle left between that and the real side is spin.
        CVector carried = lastSide, along = back;  // by the turn of the head
        along.Mult(carried.Dot(back));
        carried.Sub(along);
        carried.Normalize();
        note(Spin, Angle(carried, side) / kFrame);
        lastBack = back, lastSide = side;
        for (size_t i = 1; i < spine.size(); ++i) {
            CVector before, after;
            spine[i - 1].WorldMatrix.GetVx(before), spine[i].WorldMatrix.GetVx(after);
            note(Bend, Angle(before, after));
        }
        for (const FinRoot& fin : fins) note(FinGap, fin.Gap());
        for (const auto& other : tank.FishList) {
            if (other.get() == &fish) continue;
            for (const BoneCollisionSphere& sphere : fish.CollisionSpheres) {
                const auto [place, radius] = Ball(fish, sphere);
                for (const BoneCollisionSphere& otherSphere : other->CollisionSpheres) {
                    const auto [otherPlace, otherRadius] = Ball(*other, otherSphere);
                    // 0 when the two balls touch and 1 when their centres meet: reaches of 2 and 3
                    // at a distance of 3 give 0.4. Balls apart give less than 0, which note drops.
                    note(Overlap, 1 - place.Dist(otherPlace) / (radius + otherRadius));
                }
            }
        }
        return seen;
    }

private:
    static std::pair<CVector, double> Ball(const AquaFish& fish, const BoneCollisionSphere& sphere) {
        CVector place;
        fish.bonesref->GetBoneMatrix(sphere.lBoneIndex).GetPos(place);
        // Scaled before the fish's position is added, or the position would be scaled too.
        place.Mult(fish.fFishScale);
        place.Add(fish.vPos);
        return {place, 5.6 * sphere.fRadius};
    }

    const AquaFish& fish;
    const GRCMesh& model;
    const FinRoot fins[2];
    CVector lastBack, lastSide;
};

class FishTurns : public SharedGameTest<> {
protected:
    void Frame() {
        game->geo.fDeltaTime = kFrame;
        core.NextFishCycle();
        core.ProcessFood();
        core.scene->ProcessFrame();
        core.ProcessFishCollisions();
    }
    Vuda& core = *game->operator->();
};

}  // namespace

TEST_F(FishTurns, NothingThatTheEyeMinds) {
    constexpr int kSeeds = 3;
    constexpr double kQuiet = 5, kMeal = 20, kMostOfTheTime = 0.005;
    int looks = 0;
    Faults found = {};
    for (int seed = 1; seed <= kSeeds; ++seed) {
        // Set before the tank is filled, so that the choice of fish and their ways repeat with
        // each seed.
        game->machine.random = Random(seed);
        core.ShowEmptyAquarium(0);
        FillTank(*game, 0, 10 * seed);
        game->Run(0.5);
        // New for each seed, since they refer to the fish of this tank.
        std::vector<Watcher> watchers;
        for (const auto& fish : core.FishList) {
            fish->SetFoodState(0);
            watchers.emplace_back(*fish);
        }
        // Two seconds to settle, five without food, then twenty with up to five flakes in the
        // water.
        for (double time = -2; time < kQuiet + kMeal; time += kFrame) {
            if (time > kQuiet && core.FoodList.size() < 5) core.DropFood();
            Frame();
            for (Watcher& watcher : watchers) {
                const Faults seen = watcher.Look(core);
                // The look itself is still needed: it stores the directions that the next one
                // compares with, and the very first has none to compare with.
                if (time < 0) continue;  // some have come into each other
                ++looks;
                for (int fault = 0; fault < kFaults; ++fault)
                    found[fault] += seen[fault] > kLimits[fault].most;
            }
        }
    }
    for (int fault = 0; fault < kFaults; ++fault)
        EXPECT_LE(found[fault] / looks, kMostOfTheTime)
            << kLimits[fault].fault << ": over " << kLimits[fault].most;
}

TEST_F(FishTurns, EveryKindIsFullWithinAMinute) {
    constexpr int kSeeds = 3;
    for (int kind = 1001; kind <= 1030; ++kind) {
        double seconds = 0;
        for (int seed = 1; seed <= kSeeds; ++seed) {
            game->machine.random = Random(seed);
            core.ShowEmptyAquarium(0);
            core.PlaceFish(std::to_string(kind), 0, 0);
            AquaFish& fish = *core.FishList[0];
            fish.SetPos(0, 30, 30);  // from where it sees the food
            for (double time = 0; time < 120 && !fish.IsFull(); time += kFrame) {
                // Food never runs short, so the time measured is that of finding and eating it.
                if (core.FoodList.size() < 2) core.DropFood();
                Frame();
                // Adds up to the mean of the three runs: 30, 45 and 90 seconds make 55 and pass,
                // though one took longer than a minute. A run that does not end is cut at 120.
                seconds += kFrame / kSeeds;
            }
        }
        EXPECT_LE(seconds, 60) << core.GetFishDesc(std::to_string(kind))->Text("file");
    }
}
