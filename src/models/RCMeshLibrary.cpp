#include "models/RCMeshLibrary.h"

#include <algorithm>
#include <utility>

#include "engine/GeoS.h"
#include "models/AnimationTracks.h"
#include "models/Bones.h"
#include "models/GRCMesh.h"

RCMeshLibrary::RCMeshLibrary(GeoS& geo) : geo(geo) {}
RCMeshLibrary::~RCMeshLibrary() = default;

// --- Models

int RCMeshLibrary::LoadRCMesh(const std::string& filename, ModelCallback callback,
                              std::shared_ptr<Bytes> bytes, bool bChangePngToJpgA) {
    const auto found = bytes ? RCMeshList.end()
                             : std::find_if(RCMeshList.begin(), RCMeshList.end(),
                                            [&](const auto& model) { return model->sFileName == filename; });
    if (found != RCMeshList.end()) {
        (*found)->PushCallBack(std::move(callback));
        return (*found)->lRCMesh;
    }
    const int handle = int(RCMeshList.size());
    GRCMesh& model = *RCMeshList.emplace_back(std::make_unique<GRCMesh>(geo, handle));
    model.bChangePngToJpgA = bChangePngToJpgA;
    model.PushCallBack(std::move(callback));
    model.lReferenceNum = 1;
    if (bytes) {
        model.sFileName = filename;
        model.onDataLoad(std::move(bytes));
    } else {
        model.LoadMesh(filename);
    }
    return handle;
}

void RCMeshLibrary::AddRCMeshToOnLoadProcessList(GRCMesh& model) {
    const auto& list = RCMeshOnLoadList;
    if (std::find(list.begin(), list.end(), &model) == list.end()) RCMeshOnLoadList.push_back(&model);
}

void RCMeshLibrary::ProcessRCMeshOnLoadList() {
    if (RCMeshOnLoadList.empty()) return;
    GRCMesh& model = *RCMeshOnLoadList.back();
    RCMeshOnLoadList.pop_back();
    const std::shared_ptr<Bytes> bytes = std::exchange(model.LoadedFileData, nullptr);
    if (!model.bGeometryLoaded) model.onDataLoad_Phase2(*bytes);
}

GRCMesh* RCMeshLibrary::GetRCMesh(int handle) {
    return handle >= 0 && size_t(handle) < RCMeshList.size() ? RCMeshList[handle].get() : nullptr;
}

int RCMeshLibrary::GetSubobjectsNum(int handle) {
    const GRCMesh* model = GetRCMesh(handle);
    return model ? int(model->Subobjects.size()) : 0;
}

void RCMeshLibrary::ReleaseRCMesh(int handle) {
    if (GRCMesh* model = GetRCMesh(handle)) model->lReferenceNum = std::max(model->lReferenceNum - 1, 0);
}

void RCMeshLibrary::RenderRCMesh(int handle, GMesh& mesh) {
    if (const GRCMesh* model = GetRCMesh(handle)) model->Render(mesh);
}

void RCMeshLibrary::OnInit3D() {
    for (const auto& model : RCMeshList) model->OnInit3D();
}

// --- Animations and skeletons

AnimationTracks* RCMeshLibrary::LoadAnimation(const std::string& filename) {
    for (const auto& tracks : AnimationList)
        if (tracks->sFileName == filename) return tracks.get();
    AnimationTracks& tracks = *AnimationList.emplace_back(std::make_unique<AnimationTracks>(geo));
    tracks.LoadAnimation(filename);
    return &tracks;
}

Bones* RCMeshLibrary::NewBones(const std::string& filename) {
    const auto free =
        std::find_if(BonesList.begin(), BonesList.end(), [](const auto& bones) { return bones->bReleased; });
    Bones* bones =
        free != BonesList.end() ? free->get() : BonesList.emplace_back(std::make_unique<Bones>(geo)).get();
    bones->bReleased = false;
    bones->SetAnimationTracks(LoadAnimation(filename));
    return bones;
}

void RCMeshLibrary::ReleaseBones(Bones* bones) {
    if (bones) bones->Release();
}

// Files first: a skeleton has its bones in the very frame in which they are read.
void RCMeshLibrary::ProcessAnimations() {
    for (const auto& tracks : AnimationList) tracks->ProcessFrame();
    for (const auto& bones : BonesList) bones->ProcessFrame();
}
