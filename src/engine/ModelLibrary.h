// The models, animations and skeletons of the scene, shared by file name, as the engine and the placed models
// (GMesh) know them. src/models has the one that loads and draws them; the start hands it to GeoS::Models.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/Transport.h"

class AnimationTracks;
class Bones;
class GMesh;
class GRCMesh;

class ModelLibrary {
public:
    virtual ~ModelLibrary() = default;

    // A model's handle is a number from 0 that stays good for the whole run. The callback gets the model once
    // it has been read: now, or later. Bytes in place of a file make a model of their own.
    using ModelCallback = std::function<void(GRCMesh&)>;
    virtual int LoadRCMesh(const std::string& filename, ModelCallback callback = nullptr,
                           std::shared_ptr<Bytes> bytes = nullptr, bool bChangePngToJpgA = false) = 0;
    virtual void ReleaseRCMesh(int handle) = 0;
    virtual GRCMesh* GetRCMesh(int handle) = 0;    // null for no such handle
    virtual int GetSubobjectsNum(int handle) = 0;  // its parts; 0 until it has been read
    virtual void RenderRCMesh(int handle, GMesh& mesh) = 0;

    virtual AnimationTracks* LoadAnimation(const std::string& filename) = 0;
    virtual Bones* NewBones(const std::string& filename) = 0;
    virtual void ReleaseBones(Bones* bones) = 0;

    // Called by the engine
    virtual void OnInit3D() = 0;                 // every model makes its GPU buffers anew
    virtual void ProcessAnimations() = 0;        // the first step of a frame: track files, then skeletons
    virtual void ProcessRCMeshOnLoadList() = 0;  // the last one: reads at most one model that has arrived

    // Called by a model when its bytes have arrived
    virtual void AddRCMeshToOnLoadProcessList(GRCMesh& model) = 0;
};
