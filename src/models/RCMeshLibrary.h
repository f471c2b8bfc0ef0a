// Everything that moves in the scene, shared by file name: models, animation files, and a pool of skeletons.
// Nothing is ever given up: a model that was read once stays for the run.
#pragma once

#include <memory>
#include <vector>

#include "engine/ModelLibrary.h"

class GeoS;

class RCMeshLibrary : public ModelLibrary {
public:
    explicit RCMeshLibrary(GeoS& geo);
    ~RCMeshLibrary() override;

    int LoadRCMesh(const std::string& filename, ModelCallback callback = nullptr,
                   std::shared_ptr<Bytes> bytes = nullptr, bool bChangePngToJpgA = false) override;
    void ReleaseRCMesh(int handle) override;
    GRCMesh* GetRCMesh(int handle) override;
    int GetSubobjectsNum(int handle) override;
    void RenderRCMesh(int handle, GMesh& mesh) override;

    AnimationTracks* LoadAnimation(const std::string& filename) override;
    Bones* NewBones(const std::string& filename) override;
    void ReleaseBones(Bones* bones) override;

    void OnInit3D() override;
    void ProcessAnimations() override;
    void ProcessRCMeshOnLoadList() override;
    void AddRCMeshToOnLoadProcessList(GRCMesh& model) override;

private:
    GeoS& geo;
    std::vector<std::unique_ptr<GRCMesh>> RCMeshList;  // a handle is a place in it
    std::vector<std::unique_ptr<AnimationTracks>> AnimationList;
    std::vector<std::unique_ptr<Bones>> BonesList;
    std::vector<GRCMesh*> RCMeshOnLoadList;  // have their bytes; the last one is read first, one a frame
};
