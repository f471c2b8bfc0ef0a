#include "models/Bones.h"

#include <gtest/gtest.h>

#include <numbers>

#include "ModelFile.h"
#include "engine/GeoS.h"
#include "models/AnimationTracks.h"
#include "models/BonesDynamics.h"
#include "models/RCMeshLibrary.h"
#include "platform/TestPlatform.h"

namespace {

struct Skeleton : testing::Test {
    Skeleton() { geo.Models = std::make_unique<RCMeshLibrary>(geo); }

    Bones& Load(const std::vector<TrackFile>& tracks, bool bProcedure = false) {
        machine.transport.files["test.bones"] = AnimationFile(tracks);
        Bones& bones = *geo.Models->NewBones("test.bones");
        bones.bProcedureAnimation = bProcedure;
        machine.workers.Deliver();
        Frame(0);
        return bones;
    }
    void Frame(double time) {
        geo.fDeltaTime = time;
        geo.Models->ProcessAnimations();
    }
    static CVector Place(const Bones& bones, int bone) {
        CVector place;
        bones.GetBoneMatrix(bone).GetPos(place);
        return place;
    }

    TestPlatform machine;
    GeoS geo{machine, nullptr};
};

}  // namespace

TEST_F(Skeleton, BonesFollowTheirParentsInAnyOrder) {
    Bones& bones = Load({{"hand", "arm", {At(1, 0, 0)}},
                         {"arm", "root", {At(0, 2, 0)}},
                         {"root", "root", {At(5, 0, 0)}},
                         {"a", "b", {At(1, 0, 0)}},  // a circle: the first one met is a root
                         {"b", "a", {At(0, 1, 0)}},
                         {"still", "root", {}}});
    EXPECT_EQ(Place(bones, 0), CVector(6, 2, 0));
    EXPECT_EQ(Place(bones, 3), CVector(1, 0, 0));
    EXPECT_EQ(Place(bones, 4), CVector(1, 1, 0));
    EXPECT_EQ(Place(bones, 5), CVector(5, 0, 0));
    EXPECT_EQ(Place(bones, 99), Place(bones, 0));
    EXPECT_EQ(bones.GetBoneIndex("root"), 2);
    EXPECT_EQ(bones.FindBone("a", 1, 2), 3);
    bones.SetScale(2);
    bones.SetFrame(0);
    EXPECT_EQ(Place(bones, 0), CVector(7, 4, 0));  // the root stays
}

TEST_F(Skeleton, FramesFollowEachOtherAndStartAnew) {
    TrackFile track{"root", "", {}};
    for (int i = 0; i < 4; ++i) track.frames.push_back(At(i, 0, 0));
    Bones& bones = Load({track});
    struct {
        double step, x;
    } frames[] = {{0.04, 0}, {0.02, 0.2}, {0.05, 1.2}, {0.05, 2.2}, {0.05, 3 - 3 * 0.2}, {0.05, 0.2}};
    for (const auto& frame : frames) {
        Frame(frame.step);
        EXPECT_NEAR(Place(bones, 0).x, frame.x, 1e-6);
    }
    Frame(10);  // counts as 0.1 s: two frames on
    EXPECT_EQ(bones.dwFrame, 1);
    EXPECT_EQ(bones.dwNextFrame, 3);
}

TEST_F(Skeleton, TheOwnerPlacesSomeBonesAndTheOthersFollow) {
    Bones& bones = Load(
        {{"spine", "", {At(0, 0, 0)}}, {"fin", "spine", {At(0, 1, 0)}}, {"tip", "fin", {At(1, 0, 0)}}}, true);
    const int controlled[] = {0};
    const CMatrix turn(0, 0, std::numbers::pi / 2);
    bones.SetBoneMatrix(0, CMatrix(0, 0, 0, 10, 0, 0));
    bones.SetBoneAddMultMatrix(1, turn);
    bones.ProcedureUpdate(controlled);
    EXPECT_EQ(Place(bones, 1), CVector(10, 1, 0));
    EXPECT_NEAR(Place(bones, 2).Dist({10, 2, 0}), 0, 1e-9);

    geo.Models->ReleaseBones(&bones);
    EXPECT_EQ(bones.GetBoneIndex("spine"), -1);
    bones.SetFrame(0);  // neither finds a bone
    bones.ProcedureUpdate(controlled);
    EXPECT_EQ(geo.Models->NewBones("test.bones"), &bones);
    Frame(0);
    EXPECT_NEAR(Place(bones, 2).Dist({1, 1, 0}), 0, 1e-9);  // nothing is left of the first owner
}

TEST_F(Skeleton, DevelopersSeeEveryBone) {
    Bones& bones = Load({{"root", "", {At(0, 0, 0)}}, {"tip", "root", {At(1, 0, 0)}}}, true);
    geo.onContext3DCreate(machine.stage.gpu);
    machine.stage.gpu.Reset();
    bones.Render(CMatrix());
    // Each has a dot and three axes, of which one points at the viewer; one hangs from the other.
    EXPECT_EQ(machine.stage.gpu.draws.size(), 2u * 3 + 1);
}

TEST_F(Skeleton, FilesWithoutTracksGiveNoBones) {
    Bytes cut = AnimationFile({{"root", "", {At(0, 0, 0)}}});
    cut.pop_back();
    int number = 0;
    for (const Bytes& bytes : {cut, Bytes(), Bytes(40, 0xFF)}) {
        const std::string name = std::to_string(number++);
        machine.transport.files[name] = bytes;
        Bones* bones = geo.Models->NewBones(name);
        machine.workers.Deliver();
        Frame(0.1);
        EXPECT_TRUE(geo.Models->LoadAnimation(name)->bError);
        EXPECT_FALSE(bones->bBonesSetup);
    }
}

TEST_F(Skeleton, StatesPlayTheirRangesAndFollowEachOther) {
    const std::string text =
        "frame0 7 state Idle frame0 0 frame1 3 fps 10 flags 1 event blink 1 "
        "state turn frame0 3 frame1 5 fps 10 flags 2 gaestate rest state rest frame0 5 frame1 7 fps 10 "
        "state still frame0 4 frame1 7 flags 2";
    AnimationConfig config(geo);
    TrackFile track{"root", "", {}};
    for (int i = 0; i < 8; ++i) track.frames.push_back(At(i, 0, 0));
    Bones& bones = Load({track});
    bones.SetAnimationConfig(&config);
    machine.transport.files["states.txt"] = {text.begin(), text.end()};
    config.Load("states.txt");
    machine.workers.Deliver();
    config.ProcessDataLoad();
    ASSERT_EQ(config.States.size(), 4u);

    const auto play = [&](int frames) {  // the frames shown
        std::string shown;
        for (int i = 0; i < frames; ++i) {
            Frame(0.1);
            shown += std::to_string(bones.dwFrame);
        }
        return shown;
    };
    EXPECT_EQ(play(7), "0120120");  // "idle" by itself, over and over
    EXPECT_TRUE(bones.TrackEvents[0].bProcessed);
    bones.SetState("nothing");
    bones.SetState("idle");  // is there already
    EXPECT_EQ(play(1), "1");
    bones.SetState("turn");
    EXPECT_EQ(bones.dwFrame, 3);
    EXPECT_EQ(play(6), "345666");
    EXPECT_FALSE(bones.bPlay);
    bones.SetState("still");
    EXPECT_EQ(play(3), "444");
    EXPECT_EQ(Place(bones, 0).x, 4);

    // A skeleton whose bones come after its states plays all frames.
    machine.transport.files["late.bones"] = AnimationFile({track});
    Bones& late = *geo.Models->NewBones("late.bones");
    late.SetAnimationConfig(&config);
    Frame(0.1);
    machine.workers.Deliver();
    Frame(0.1);
    EXPECT_EQ(late.iEndFrame, 8);
}

// --- Chains

namespace {

BonesDynamics Spine(int bones) {
    BonesDynamics chain;
    Quaternion atRest;
    atRest.SetByAng(0, 0, 0);
    for (int i = 0; i < bones; ++i) chain.Add(i, atRest, {i ? 1.0 : 0.0, 0, 0});
    return chain;
}

double Gap(const BonesDynamics& chain, int node) {  // from its rest place
    CVector rest;
    chain.List[node - 1].WorldMatrix.Mult2Dest(chain.List[node].vPosOrg, rest);
    return chain.List[node].vPos.Dist(rest);
}

}  // namespace

TEST(BonesDynamics, SwingsBehindItsFirstBoneAndStraightensAgain) {
    BonesDynamics chain = Spine(5);
    const auto hold = [&](double angle) {
        chain.List[0].WorldMatrix.BuildMatrix(0, 0, angle, 0, 0, 0);
        for (int i = 0; i < 400; ++i) chain.ProcessFrame(0.02);
    };
    hold(0.1);  // a new chain is folded, and needs a first turn to unfold
    hold(0);
    EXPECT_NEAR(chain.List[4].vPos.Dist({4, 0, 0}), 0, 1e-3);

    chain.List[0].WorldMatrix.BuildMatrix(0, 0, std::numbers::pi / 2, 0, 0, 0);
    chain.ProcessFrame(0.02);
    EXPECT_GT(chain.List[1].vPos.y, 0.1);
    EXPECT_GT(chain.List[1].vPos.x, 0.5);
    EXPECT_LT(chain.List[4].vPos.y, chain.List[1].vPos.y + 0.5);  // the tail comes later
    hold(std::numbers::pi / 2);
    EXPECT_NEAR(chain.List[4].vPos.Dist({0, 4, 0}), 0, 1e-3);
    EXPECT_EQ(chain.GetLen(), 4);
}

TEST(BonesDynamics, LongFramesAreCutAndStiffChainsDontBend) {
    BonesDynamics once = Spine(3), steps = Spine(3), stiff = Spine(3);
    for (BonesDynamics* chain : {&once, &steps, &stiff})
        chain->List[0].WorldMatrix.BuildMatrix(0, 0, 1, 0, 0, 0);
    once.ProcessFrame(0.05);
    for (const double step : {0.02, 0.02, 0.01}) steps.ProcessFrame(step);
    EXPECT_NEAR(once.List[2].vPos.Dist(steps.List[2].vPos), 0, 1e-12);
    EXPECT_GT(Gap(once, 1), 0.1);
    stiff.fRootFlexVal = 5;
    stiff.ProcessFrame(0.02);
    EXPECT_NEAR(Gap(stiff, 1), 0, 1e-12);
    EXPECT_NEAR(Gap(stiff, 2), 0, 1e-12);
    once.ProcessFrame(1e9);  // the machine slept: must not be made up for
    EXPECT_NEAR(Gap(once, 2), 0, 1e-9);
}

TEST(BonesDynamics, EarlierStepsHoldTheRestPose) {
    BonesDynamics chain = Spine(2);
    BoneNodeDynamics& node = chain.List[1];
    CMatrix alongX;
    alongX.BuildFromVector({1, 0, 0}, {}, {0, -1, 0});
    node.qAng.SetByMatrix(alongX);
    for (int i = 0; i < 50; ++i) node.ProcessFrame_Old(chain.List[0], 0.02, 1, {});
    EXPECT_NEAR(node.vPos.Dist({1, 0, 0}), 0, 1e-9);
    node.SetPos({std::cos(0.3), std::sin(0.3), 0});
    node.ProcessFrame_old2(chain.List[0], 0.02, 1, {});
    EXPECT_LT(node.vPos.y, std::sin(0.3));  // back towards it
}
