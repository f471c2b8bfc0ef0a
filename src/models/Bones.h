// A skeleton: where each bone is now, in the space of its owner. The bones and their rest pose come from an
// animation file. Either the skeleton plays the frames of that file, or its owner places some bones itself
// every frame and the others follow them (bProcedureAnimation): so do the fish.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/CMatrix.h"
#include "models/AnimationConfig.h"

class AnimationTracks;
class GeoS;
class Quaternion;
class TracksFile;

class Bones {
public:
    explicit Bones(GeoS& geo) : geo(geo) {}

    // From the library's pool and back into it
    void SetAnimationTracks(AnimationTracks* tracks) { anim = tracks; }
    bool IsLoaded() const { return tracksfile != nullptr; }  // from the frame on in which the file is read
    void Release();
    void ProcessFrame();  // takes the tracks when they have arrived; plays them

    // Bones by number, in the order of the file
    const std::string& BonesName(int bone) const;
    int GetBoneIndex(std::string_view name) const;                                  // -1: none
    int FindBone(std::string_view name, int characters = -1, int first = 0) const;  // by how its name begins
    const CMatrix& GetBoneMatrix(int bone) const;  // the first one's for a number past the end
    void GetBoneMatrixWithScale(int bone, CMatrix& matrix) const;
    bool GetBoneTrackQuaternion(Quaternion& rotation, CVector& position, int bone, int frame) const;

    // Posed by its owner
    void SetBoneMatrix(int bone, const CMatrix& matrix);
    void SetBoneAddMultMatrix(int bone, const CMatrix& matrix);  // a turn of its own, until the release
    bool HasAddMultMatrix(int bone) const { return BonesMatrixsAddMult[bone].has_value(); }
    void ProcedureUpdate(std::span<const int> controlled);  // all but these follow their parents

    // Playing
    void SetFps(double fps);
    void SetFrame(int frame);
    void UpdateBonesTree() { CalcBonesTree(dwFrame, fNextFrameDelta, dwNextFrame); }
    void SetScale(double scale) { fScale = scale; }  // lengthens the way from bone to bone
    // Named states. "idle" is the first one, if the bones are there before the states.
    void SetAnimationConfig(const AnimationConfig* config) { animconfig = config; }
    void SetState(std::string_view name);
    void SetStateX(std::string_view name, int first, int end);  // a range without a configuration

    // A place of the whole skeleton, for whoever draws with it: the bones' own matrices don't contain it.
    void SetPosV(const CVector& pos) { vPos = pos, WorldMatrix.BuildMatrixV(vAng, vPos); }
    void SetPos(double x, double y, double z) { SetPosV({x, y, z}); }
    void SetAngV(const CVector& ang) { vAng = ang, WorldMatrix.BuildMatrixV(vAng, vPos); }
    void SetAng(double x, double y, double z) { SetAngV({x, y, z}); }

    // For developers: every bone with its axes and the way to its parent, over the finished frame. The matrix
    // leads from the owner's space to the screen.
    void Render(const CMatrix& viewProjection) const;

    bool bReleased = false;  // free in the pool
    bool bProcedureAnimation = false;
    bool bBonesSetup = false;  // has its bones
    bool bPlay = true;
    bool bUseCache = false;  // the frames go on, but the bones stay as they are
    int dwBonesNum = 0;
    const TracksFile* tracksfile = nullptr;
    int dwFrame = 0, dwNextFrame = 0;    // shown, and blended toward
    double fNextFrameDelta = 0;          // how far
    int iStartFrame = 0, iEndFrame = 0;  // the range that is played, without its end
    double fScale = 1;
    std::vector<TrackEvent> TrackEvents;  // of the current state
    CVector vPos, vAng;
    CMatrix WorldMatrix;

private:
    void SetAnimation(const TracksFile& tracks);
    void SetParents();
    void FrameAdvance(int frames);
    bool EndState();  // false: the clock stops
    void CalcBonesTree(int frame, double blend, int next);
    void CalcBonesLeaf(int bone, int frame, double blend, int next);

    GeoS& geo;
    AnimationTracks* anim = nullptr;  // until its tracks are taken
    double fFramePeriod = 1 / 20.0;   // seconds
    double fDeltaFrame = 0;           // seconds towards the next frame

    const AnimationConfig* animconfig = nullptr;
    bool bConfigProcessed = false;
    const AnimationState* CurrentState = nullptr;
    std::string sCurrentState;

    std::vector<CMatrix> BonesMatrixs;
    std::vector<std::optional<CMatrix>> BonesMatrixsAddMult;
    std::vector<int> MatrixParentIndex;   // -1: a root
    std::vector<int> Order;               // all bones, parents first
    std::vector<bool> MatrixProcessFlag;  // placed by the owner in this pass
};
