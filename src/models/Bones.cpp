/*
 * Keeps the matrices of a skeleton's bones up to date, either from the frames of its tracks or
 * around bones that the owner has placed. ProcessFrame first takes over tracks that have arrived,
 * then moves the clock, lets FrameAdvance and EndState handle the end of a range, and finally
 * poses the tree. SetParents puts the bones in an order with parents first, and each pass over the
 * tree relies on it. The tracks and the configuration are only pointed to, so they must outlive
 * their use here.
 */
#include "models/Bones.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "engine/GeoS.h"
#include "models/AnimationTracks.h"
#include "platform/Log.h"

void Bones::Release() {
    // The lists keep their memory for the next owner, who sets them all up again.
    bReleased = true;
    bProcedureAnimation = bBonesSetup = false;
    bPlay = true;
    bUseCache = false;
    // With no bones counted and no order, the checks on bone numbers and the passes over the tree
    // don't reach the old entries still in the lists.
    dwBonesNum = 0;
    Order.clear();
    tracksfile = nullptr;
    anim = nullptr;
    dwFrame = dwNextFrame = 0;
    fNextFrameDelta = fDeltaFrame = 0;
    fScale = 1;
    vPos = vAng = {};
    WorldMatrix.SetIdentity();
    animconfig = nullptr;
    bConfigProcessed = false;
    CurrentState = nullptr;
    sCurrentState.clear();
    TrackEvents.clear();
    SetFps(20);
}

void Bones::ProcessFrame() {
    if (anim && anim->bLoaded) {
        // Without an error there is at least one set, so front() is valid. After an error the
        // skeleton just stays without bones.
        if (!anim->bError) SetAnimation(*anim->Tracks.front());
        anim = nullptr;
    }
    if (bProcedureAnimation || !bPlay) return;
    if (animconfig && animconfig->bDataLoaded && !std::exchange(bConfigProcessed, true)) SetState("idle");
    if (!bBonesSetup) return;

    constexpr double kLongestStep = 0.1;
    fNextFrameDelta = 0;
    if (fFramePeriod > 0) {  // else the frame stands still
        fDeltaFrame += std::min(geo.fDeltaTime, kLongestStep);
        // At 20 frames a second the period is 0.05. With 0.03 saved and 0.04 new, one frame
        // passes, 0.02 remains and the blend becomes 0.4.
        const int frames = int(fDeltaFrame / fFramePeriod);
        fDeltaFrame -= frames * fFramePeriod;
        if (frames > 0) FrameAdvance(frames);  // may change the state, and its speed
        if (fFramePeriod > 0) fNextFrameDelta = fDeltaFrame / fFramePeriod;
    }
    if (!bUseCache) UpdateBonesTree();
}

// --- Setup

void Bones::SetAnimation(const TracksFile& tracks) {
    tracksfile = &tracks;
    dwBonesNum = tracks.dwBonesNum();
    BonesMatrixs.assign(dwBonesNum, {});
    BonesMatrixsAddMult.assign(dwBonesNum, std::nullopt);
    MatrixProcessFlag.assign(dwBonesNum, false);
    // The order must exist before UpdateBonesTree below can walk it.
    SetParents();
    iStartFrame = 0;
    iEndFrame = tracks.dwFramesNum;
    // ProcessFrame leaves early for a skeleton posed by its owner, so this is where it gets a
    // first pose.
    if (bProcedureAnimation) UpdateBonesTree();
    bBonesSetup = dwBonesNum > 0;
}

void Bones::SetParents() {
    std::unordered_map<std::string_view, int> byName;  // the first of each name
    for (int i = 0; i < dwBonesNum; ++i) byName.emplace(tracksfile->BonesTrack[i].BoneName, i);
    MatrixParentIndex.assign(dwBonesNum, -1);
    for (int i = 0; i < dwBonesNum; ++i) {
        const auto parent = byName.find(tracksfile->BonesTrack[i].ParentBoneName);
        // A parent that is unknown, or is the bone itself, leaves the bone a root.
        if (parent != byName.end() && parent->second != i) MatrixParentIndex[i] = parent->second;
    }

    // Up from each bone to one that has its place, and then down again. Parents in a circle come from damaged
    // files: the bone at which the circle closes becomes a root, and the way up starts anew.
    enum Place : char { None, OnTheWay, Done };
    std::vector<Place> places(dwBonesNum, None);
    std::vector<int> way;
    Order.clear();
    for (int i = 0; i < dwBonesNum; ++i) {
        for (int bone = i; bone >= 0 && places[bone] != Done;) {
            // If bones 0 and 1 name each other as parent, the way from 0 returns to 0. Bone 0
            // becomes a root, the marks are cleared and the second try ends there; bone 1 then
            // finds 0 done.
            if (places[bone] == OnTheWay) {
                MatrixParentIndex[bone] = -1;
                for (const int passed : way) places[passed] = None;
                way.clear();
                bone = i;
            }
            places[bone] = OnTheWay;
            way.push_back(bone);
            bone = MatrixParentIndex[bone];
        }
        // The last bone on the way is the highest one, so emptying the list from the back puts
        // parents before children.
        for (; !way.empty(); way.pop_back()) {
            places[way.back()] = Done;
            Order.push_back(way.back());
        }
    }
}

// --- Bones by number

const std::string& Bones::BonesName(int bone) const {
    return tracksfile->BonesTrack[bone].BoneName;
}

int Bones::GetBoneIndex(std::string_view name) const {
    for (int i = 0; i < dwBonesNum; ++i)
        if (BonesName(i) == name) return i;
    return -1;
}

int Bones::FindBone(std::string_view name, int characters, int first) const {
    if (characters < 0) return GetBoneIndex(name);
    // The cut name must equal the whole name asked for: "fin" with 3 characters finds "fin02",
    // while "fins" with 3 finds nothing. Passing the last hit plus one as first continues the
    // search.
    for (int i = std::max(first, 0); i < dwBonesNum; ++i)
        if (std::string_view(BonesName(i)).substr(0, characters) == name) return i;
    return -1;
}

const CMatrix& Bones::GetBoneMatrix(int bone) const {
    static const CMatrix atRest;
    if (dwBonesNum == 0) return atRest;
    return BonesMatrixs[bone >= 0 && bone < dwBonesNum ? bone : 0];
}

void Bones::GetBoneMatrixWithScale(int bone, CMatrix& matrix) const {
    CMatrix ScaleMatrix;
    ScaleMatrix.BuildScaleMatrix(fScale);
    // The scale stands where a child's pose stands in CalcBonesLeaf, so it acts in the bone's own
    // space. The stored matrix stays unscaled.
    matrix.SMultM(GetBoneMatrix(bone), ScaleMatrix);
}

bool Bones::GetBoneTrackQuaternion(Quaternion& rotation, CVector& position, int bone, int frame) const {
    if (bone < 0 || bone >= dwBonesNum) return false;
    tracksfile->BonesTrack[bone].GetAnimationQuaternion(rotation, position, frame);
    return true;
}

// --- Posed by the owner

void Bones::SetBoneMatrix(int bone, const CMatrix& matrix) {
    if (bone >= 0 && bone < dwBonesNum) BonesMatrixs[bone] = matrix;
}

void Bones::SetBoneAddMultMatrix(int bone, const CMatrix& matrix) {
    if (bone >= 0 && bone < dwBonesNum) BonesMatrixsAddMult[bone] = matrix;
}

// The owner sets the matrices of the controlled bones before this call, since the others are built
// on them. Those others take frame 0 as their rest pose.
void Bones::ProcedureUpdate(std::span<const int> controlled) {
    std::fill(MatrixProcessFlag.begin(), MatrixProcessFlag.end(), false);
    for (const int bone : controlled)
        if (bone >= 0 && bone < dwBonesNum) MatrixProcessFlag[bone] = true;
    for (const int bone : Order)
        if (!MatrixProcessFlag[bone]) CalcBonesLeaf(bone, 0, 0, 0);
}

// --- Frames

void Bones::SetFps(double fps) {
    // A speed of 0 has no period; the negative value tells ProcessFrame to let the frame stand
    // still.
    fFramePeriod = fps != 0 ? 1 / fps : -1;
}

void Bones::SetFrame(int frame) {
    // Both frames are the same, so a later UpdateBonesTree gives this pose again.
    dwFrame = dwNextFrame = frame;
    fNextFrameDelta = 0;
    CalcBonesTree(frame, 0, frame);
}

void Bones::FrameAdvance(int frames) {
    dwFrame = dwNextFrame;
    if (dwFrame >= iEndFrame) {
        dwFrame = iStartFrame;
        bPlay = EndState();
    }
    // The limit keeps the overshoot shorter than the range, so that one subtraction below is
    // enough to wrap it.
    dwNextFrame = dwFrame + std::min(frames, std::max(iEndFrame - iStartFrame, 1));  // once round at most
    for (TrackEvent& event : TrackEvents)
        if (event.lFrame >= dwFrame && event.lFrame <= dwNextFrame) event.bProcessed = true;
    if (dwNextFrame < iEndFrame) return;

    for (TrackEvent& event : TrackEvents) event.bProcessed = false;
    // In a looping range from 0 to 40, three frames on from 39 give 42, which becomes 2. This
    // comes before EndState, because a new state writes its own start into dwNextFrame and that
    // must stand.
    dwNextFrame = iStartFrame + (dwNextFrame - iEndFrame);
    if (EndState()) return;
    bPlay = false;
    dwNextFrame = iEndFrame;
}

// --- States

bool Bones::EndState() {
    if (!CurrentState) return true;
    if (CurrentState->sGaeState.empty()) return CurrentState->iFlag & AnimationState::kLoop;
    SetState(CurrentState->sGaeState);
    return true;
}

// Asking for the state that is already set changes nothing, so an owner can repeat the call
// without restarting it. An unknown name keeps the present state too.
void Bones::SetState(std::string_view name) {
    const AnimationState* state =
        tracksfile && animconfig && name != sCurrentState ? animconfig->GetState(name) : nullptr;
    if (!state) return;
    CurrentState = state;
    sCurrentState = name;
    iStartFrame = state->iStartFrame;
    iEndFrame = state->iEndFrame;
    dwNextFrame = iStartFrame;
    // Without this flag dwFrame stays, and the picture blends from the old frame to the start of
    // the new state.
    if (state->iFlag & AnimationState::kAtOnce) dwFrame = iStartFrame;
    fDeltaFrame = 0;
    SetFps(state->iStateFps);
    bPlay = true;
    // A copy, because the marks for passed events belong to this skeleton and the configuration is
    // const.
    TrackEvents = state->TrackEvents;
}

void Bones::SetStateX(std::string_view name, int first, int end) {
    if (name == sCurrentState) return;
    sCurrentState = name;
    iStartFrame = dwFrame = dwNextFrame = first;
    iEndFrame = end;
}

// --- The tree

void Bones::CalcBonesTree(int frame, double blend, int next) {
    for (const int bone : Order) CalcBonesLeaf(bone, frame, blend, next);
}

// The scale and the bone's own turn say nothing about a root: its owner places that one.
void Bones::CalcBonesLeaf(int bone, int frame, double blend, int next) {
    CMatrix& matrix = BonesMatrixs[bone];
    const int parent = MatrixParentIndex[bone];
    if (parent < 0) return tracksfile->BonesTrack[bone].GetAnimationMatrix(matrix, frame, blend, next);

    CMatrix local;
    tracksfile->BonesTrack[bone].GetAnimationMatrix(local, frame, blend, next);
    // Elements 12 to 14 are the way from the parent: 10 with a scale of 1.5 becomes 15, and the
    // rotation is untouched.
    for (int i = 12; i < 15; ++i) local.matrix[i] *= fScale;
    // Applied before the parent's matrix, so the bones further down inherit the turn.
    if (const auto& own = BonesMatrixsAddMult[bone]) local.MultM(*own);
    matrix.SMultM(BonesMatrixs[parent], local);
}
