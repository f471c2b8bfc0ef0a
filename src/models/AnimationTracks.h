// An animation file: for each bone of a skeleton its name, its parent and its pose in every frame. The
// library shares it by name; skeletons (Bones) take their poses from it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/DataLoader.h"
#include "engine/Quaternion.h"
#include "models/ByteReader.h"

class BoneTrack {
public:
    bool Load(ByteReader& reader);  // false: cut short

    // The pose between two frames, relative to the parent. A frame past the end counts as the first one; a
    // track without frames stands still at its parent.
    void GetBoneFrame(Quaternion& rotation, CVector& position, int frame, double blend, int next) const;
    void GetAnimationMatrix(CMatrix& pose, int frame, double blend, int next) const;
    void GetAnimationQuaternion(Quaternion& rotation, CVector& position, int frame) const {
        GetBoneFrame(rotation, position, frame, 0, frame);
    }

    int dwFramesNum = 0;
    double fLength = 1;
    std::string BoneName, ParentBoneName;

private:
    static constexpr int kReals = 7;  // of a frame: x, y, z, w of the rotation, then the position
    void GetKeyframe(Quaternion& rotation, CVector& position, int frame) const;

    std::vector<float> BoneFrames;
};

// The tracks of one skeleton
class TracksFile {
public:
    bool Load(ByteReader& reader);  // false: cut short

    int dwBonesNum() const { return int(BonesTrack.size()); }

    double fFPS = 1;
    int dwFramesNum = 0;  // of the longest track
    std::vector<BoneTrack> BonesTrack;
};

class AnimationTracks {
public:
    explicit AnimationTracks(GeoS& geo) : DLoader(geo) {}

    void LoadAnimation(const std::string& filename);
    void ProcessFrame();           // reads the file once it has arrived
    bool Load(const Bytes& data);  // false: no complete set of tracks in it

    bool bLoaded = false;  // has been read
    bool bError = false;   // and was of no use
    std::string sFileName;
    std::vector<std::unique_ptr<TracksFile>> Tracks;

private:
    DataLoader DLoader;
};
