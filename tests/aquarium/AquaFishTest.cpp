// What a fish does of its own will, without a model: where it swims, and what it eats.
#include "aquarium/AquaFish.h"

#include <gtest/gtest.h>

#include <cmath>

#include "aquarium/AquaFood.h"
#include "engine/GeoS.h"
#include "models/CollisionNode.h"
#include "platform/TestPlatform.h"

namespace {

struct FishMoves : testing::Test {
    // A fixed step of 20 frames a second, so the numbers of frames below are times: 400 frames are
    // 20 seconds.
    FishMoves() { geo.fDeltaTime = 0.05; }

    // The list owns the fish, so the reference holds until FishList is cleared. The index is the
    // fish's place in that list.
    AquaFish& AddFish(const CVector& place, int food) {
        auto fish = std::make_shared<AquaFish>(geo, &tank);
        fish->SetPosV(place);
        fish->SetFoodState(food);
        fish->server_index = int(tank.FishList.size());
        tank.FishList.push_back(fish);
        return *fish;
    }
    AquaFood& Drop(const CVector& place) {
        auto food = std::make_shared<AquaFood>(geo, int(tank.FoodList.size()) + 1);
        food->SetPosV(place);
        tank.FoodList.push_back(food);
        return *food;
    }
    // What a frame of the game does: food first, then moves
    void Frame(AquaFish& fish) {
        fish.ProcessFood();
        fish.ProcessFrame();
    }

    TestPlatform machine;
    GeoS geo{machine, nullptr};
    TankLife tank;
};

}  // namespace

TEST_F(FishMoves, AFishSwimsAroundInItsWaterForever) {
    AquaFish& fish = AddFish({0, 30, 50}, 0);
    CVector min = fish.vPos, max = fish.vPos;
    for (int i = 0; i < 20'000; ++i) {
        const CVector before = fish.vPos;
        Frame(fish);
        // At most 12 units a second, which is 0.6 in a frame.
        ASSERT_LE(fish.vPos.Dist(before), 12 * 0.05 + 1e-9) << "a jump in frame " << i;
        for (double CVector::*axis : {&CVector::x, &CVector::y, &CVector::z}) {
            min.*axis = std::min(min.*axis, fish.vPos.*axis);
            max.*axis = std::max(max.*axis, fish.vPos.*axis);
        }
    }
    // Each side is checked twice: the fish must stay in the water and also come near every wall in
    // these 1000 seconds. One that keeps to the middle fails too.
    EXPECT_TRUE(min.x >= -70 && min.x < -50 && max.x <= 70 && max.x > 50);
    EXPECT_TRUE(min.y >= 6 && min.y < 12 && max.y <= 60 && max.y > 54);
    EXPECT_TRUE(min.z > -25 && min.z < 20 && max.z < 145 && max.z > 100);
}

TEST_F(FishMoves, TwoFlakesAreOneStep) {
    // A flake counts half and only whole steps show: 2 and one flake make 2.5, which is still 2,
    // while 0 and five flakes make 2. The state ends at 4, so 3 and four flakes pay for one step,
    // not two.
    const struct {
        int before, flakes, after, paid;
    } cases[] = {{2, 1, 2, 0}, {2, 2, 3, 1}, {0, 5, 2, 2}, {3, 4, 4, 1}, {4, 3, 4, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.before << " + " << c.flakes);
        tank.FishList.clear(), tank.FoodList.clear();
        AquaFish& fish = AddFish({0, 30, 5}, c.before);
        for (int i = 0; i < c.flakes; ++i) Drop({20, 30, 5.0 + i});
        // The flakes hang still, as nothing calls their ProcessFrame here.
        for (int i = 0; i < 400; ++i) Frame(fish);
        EXPECT_EQ(fish.lFoodState, c.after);
        EXPECT_EQ(fish.lFoodStateDelta, c.paid);
        EXPECT_EQ(fish.bFoodStateChanged, c.paid > 0);
        EXPECT_EQ(fish.IsFull(), c.after == 4);
    }
}

TEST_F(FishMoves, FoodIsNeverEatenTwice) {
    AquaFish &first = AddFish({-10, 30, 5}, 0), &second = AddFish({10, 30, 5}, 0);
    for (int i = 0; i < 5; ++i) Drop({0, 62, 5.0 + i});  // sinking from above the water
    Drop({0, 30, 5});
    for (int i = 0; i < 400; ++i) {
        Frame(first), Frame(second);
        for (const auto& food : tank.FoodList) food->ProcessFrame();
        // Eaten flakes leave the list after both fish have had their turn, so the second one meets
        // flakes that the first has just taken.
        std::erase_if(tank.FoodList, [](const auto& food) { return food->bNeedDelete; });
        ASSERT_FALSE(std::isnan(first.vPos.x + second.vPos.x));
    }
    const double eaten = 0.5 * double(6 - tank.FoodList.size());
    EXPECT_GE(eaten, 0.5);
    // Each flake that is gone must have fed exactly one fish: four gone make 2 in both together.
    // Halves are exact in a double, so they can be compared without a tolerance.
    EXPECT_EQ(first.fFloatFoodState + second.fFloatFoodState, eaten);
}

TEST_F(FishMoves, AKnockIsHeardNearby) {
    const struct {
        double distance;
        int least, most;  // that come, of 1000
    } cases[] = {{0.01, 990, 1000}, {30, 440, 560}, {59, 1, 50}, {60.5, 0, 0}};
    // The bounds fit a chance that falls evenly from 1 at the knock to 0 at a distance of 60:
    // about 500 of 1000 at 30, and about 17 at 59.
    for (const auto& c : cases) {
        int coming = 0;
        for (int i = 0; i < 1000; ++i) {
            // A new fish for each try, so that no earlier knock or target has a say.
            AquaFish fish(geo, &tank);
            fish.SetPosV({0, 30, 50});
            fish.SetGlassKnock({c.distance, 30, 50}, 1.5);
            fish.ProcessFrame();
            coming += fish.vPos.Dist({0, 30, 50}) > 0;  // the others still think about where to go
        }
        EXPECT_TRUE(coming >= c.least && coming <= c.most) << coming << " at " << c.distance;
    }
}

TEST_F(FishMoves, OneFishAFrameLooksForOthers) {
    AquaFish& fish = AddFish({0, 30, 50}, 0);
    AddFish({1, 30, 50}, 0);
    Drop({0, 30, 45});
    tank.lFishCycleIndex = 1;
    Frame(fish);
    EXPECT_LT(fish.vPos.z, 50);  // on its way to the flake
    fish.SetPosV({0, 30, 50});
    // Now it is this fish's turn, and the other is 1 unit away. The 30 frames after it are 1.5
    // seconds, so they end before the two seconds do.
    tank.lFishCycleIndex = 0;
    fish.ProcessFrame();
    for (int i = 0; i < 30; ++i) Frame(fish);  // for two seconds it only keeps away
    EXPECT_FALSE(tank.FoodList[0]->bUsed);
}

TEST_F(FishMoves, AfterASleepOfTheMachineItGoesOnFromWhereItWas) {
    AquaFish& fish = AddFish({0, 30, 50}, 0);
    fish.SetTarget({60, 30, 50});
    fish.SetCollisionForce(true, {0, 0, 25});
    geo.fDeltaTime = 3600;
    Frame(fish);
    // The target is 60 away and the push is 25, yet an hour in one frame must move it by less than
    // 3.
    EXPECT_LT(fish.vPos.Dist({0, 30, 50}), 3);
}

TEST_F(FishMoves, AWallCanBeGoneRound) {
    // One triangle in the plane x = 10. At the fish's height, 30, it reaches from z = 16.7 to
    // 83.3, so the straight way at z = 50 meets its middle.
    const TriangleSoup soup = {{{10, 0, 0}, {10, 90, 50}, {10, 0, 100}}, {0, 2, 1}};
    const CollisionBspNodeX wall(geo, soup);
    AquaFish& fish = AddFish({0, 30, 50}, 0);
    fish.SetTarget({50, 30, 50});
    fish.ProcessCollision_old(wall);
    for (int i = 0; i < 60; ++i) Frame(fish);
    EXPECT_GT(std::fabs(fish.vPos.z - 50), 5);

    for (const double direction : {1, -1}) {
        fish.SetPosV({5, 30, 50});
        fish.ProcessCollision_Dir(wall, {direction, 0, 0}, 10);
        // The wall is 5 away and the ray 10 long. Towards the wall the fish is pushed back by
        // 0.75; looking away from it, it stays.
        EXPECT_NEAR(fish.vPos.x, direction > 0 ? 5 - 0.75 : 5, 1e-6);
    }
}
