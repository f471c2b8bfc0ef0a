/*
 * Reads sets of bone tracks from a file made of chunks, and works out the pose of a bone between
 * two frames. ProcessFrame waits for the loader and passes the bytes to Load, which walks the
 * chunks and keeps the sets that could be read to their end. Afterwards a skeleton asks each track
 * for its pose through GetBoneFrame or GetAnimationMatrix.
 */
#include "models/AnimationTracks.h"

#include "models/Chunk.h"
#include "platform/Log.h"

// --- One bone

bool BoneTrack::Load(ByteReader& reader) {
    const uint32_t nameSize = reader.U32(), parentSize = reader.U32(), frames = reader.U32();
    fLength = reader.F32();
    BoneName = reader.Text(nameSize);
    ParentBoneName = reader.Text(parentSize);
    // Tested before the resize, so that a damaged count ends the load instead of asking for a huge
    // block of memory.
    if (!reader.Holds(frames, kReals * sizeof(float))) return false;
    dwFramesNum = int(frames);
    BoneFrames.resize(size_t(frames) * kReals);
    for (float& real : BoneFrames) real = reader.F32();
    return !reader.IsCut();
}

void BoneTrack::GetKeyframe(Quaternion& rotation, CVector& position, int frame) const {
    // Frame 2 starts at real 14: its rotation is 14 to 17, its position 18 to 20. The frame isn't
    // checked here, so callers bring it into range first.
    const float* real = &BoneFrames[size_t(frame) * kReals];
    rotation.x = real[0], rotation.y = real[1], rotation.z = real[2], rotation.w = real[3];
    position.SetN(real[4], real[5], real[6]);
}

void BoneTrack::GetBoneFrame(Quaternion& rotation, CVector& position, int frame, double blend,
                             int next) const {
    if (dwFramesNum == 0) {
        rotation.x = rotation.y = rotation.z = 0;
        rotation.w = 1;
        position = {};
        return;
    }
    const auto inside = [this](int f) { return f >= 0 && f < dwFramesNum ? f : 0; };
    GetKeyframe(rotation, position, inside(frame));
    if (blend == 0 || next == inside(frame)) return;

    Quaternion nextRotation;
    CVector way;
    GetKeyframe(nextRotation, way, inside(next));
    // The result goes into the same object that holds the start, so the start is passed as a copy.
    rotation.Slerp(Quaternion(rotation), nextRotation, blend);
    // Start plus a part of the way: from 2 to 6 with a blend of 0.25 gives 3.
    way.Sub(position);
    way.Mult(blend);
    position.Add(way);
}

void BoneTrack::GetAnimationMatrix(CMatrix& pose, int frame, double blend, int next) const {
    Quaternion rotation;
    CVector position;
    GetBoneFrame(rotation, position, frame, blend, next);
    rotation.GetMatrix(pose);
    pose.SetPos(position);
}

// --- One skeleton

bool TracksFile::Load(ByteReader& reader) {
    // Three sizes and the length, four bytes each: a track with empty names and no frames.
    constexpr int kSmallestTrack = 16;
    const uint32_t bones = reader.U32();
    reader.U32();  // frames: the tracks tell themselves
    // A speed of 0 in the file leaves the default of 1.
    if (const uint32_t fps = reader.U32()) fFPS = fps;
    if (!reader.Holds(bones, kSmallestTrack)) return false;
    BonesTrack.resize(bones);
    for (BoneTrack& track : BonesTrack) {
        if (!track.Load(reader)) return false;
        dwFramesNum = std::max(dwFramesNum, track.dwFramesNum);
    }
    return true;
}

// --- The file

void AnimationTracks::LoadAnimation(const std::string& filename) {
    sFileName = filename;
    DLoader.Load(filename);
}

void AnimationTracks::ProcessFrame() {
    if (!DLoader.bLoaded) return;
    DLoader.bLoaded = false;
    bError = !Load(*DLoader.bdata);
    DLoader.bdata = nullptr;
    Trace((bError ? "load failed: " : "loaded: ") + sFileName);
}

bool AnimationTracks::Load(const Bytes& data) {
    ByteReader reader(data);
    for (CHUNK chunk; chunk.Read(reader);) {
        if (chunk.ChunkType != CHUNK::BONESANIMATION_HEADER) {
            Trace("unknown chunk skipped");
            reader.Skip(chunk.ChunkSize);
            continue;
        }
        auto set = std::make_unique<TracksFile>();
        if (set->Load(reader)) Tracks.push_back(std::move(set));
    }
    // Set on failure too, because a waiting skeleton looks at bLoaded first and only then at
    // bError.
    bLoaded = true;
    return !Tracks.empty();
}
