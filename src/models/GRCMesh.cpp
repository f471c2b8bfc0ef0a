#include "models/GRCMesh.h"

#include <utility>

#include "engine/GMesh.h"
#include "engine/GeoS.h"
#include "platform/Log.h"

void GRCMesh::LoadMesh(const std::string& filename, const std::string& texturePath) {
    sFileName = filename;
    sSpecialTexturePath = texturePath;
    geo.LoadFile(filename, [this](std::shared_ptr<Bytes> bytes) { onDataLoad(std::move(bytes)); });
}

void GRCMesh::onDataLoad(std::shared_ptr<Bytes> bytes) {
    bGeometryLoadError = !bytes;
    if (!bytes) return;
    LoadedFileData = std::move(bytes);
    geo.Models->AddRCMeshToOnLoadProcessList(*this);
}

void GRCMesh::PushCallBack(Callback callback) {
    if (!callback) return;
    if (bGeometryLoaded)
        callback(*this);
    else
        onLoadCallback.push_back(std::move(callback));
}

void GRCMesh::onDataLoad_Phase2(const Bytes& bytes) {
    bGeometryLoaded = Parse(ByteReader(bytes));
    if (!bGeometryLoaded || Subobjects.empty()) Trace("load failed: " + sFileName + " is no whole model");
    if (bGeometryLoaded) CallOnLoadCallback();
}

void GRCMesh::CallOnLoadCallback() {
    for (const Callback& callback : std::exchange(onLoadCallback, {})) callback(*this);
}

// Only the parts must be complete: a file may end anywhere else.
bool GRCMesh::Parse(ByteReader reader) {
    Subobjects.clear();
    LocatorsList.clear();
    for (CHUNK chunk; chunk.Read(reader);) {
        if (chunk.ChunkType == CHUNK::GEOMETRY_OBJECT_HEADER) {
            if (!ReadSubobjects(reader)) return false;
        } else if (chunk.ChunkType == CHUNK::DUMMY) {
            CLocator locator;
            locator.lIndex = int(LocatorsList.size());
            if (locator.Read(reader)) LocatorsList.push_back(std::move(locator));
        } else {
            reader.Skip(chunk.ChunkSize);
        }
    }
    return true;
}

std::string GRCMesh::PathOnly() const {
    if (!sSpecialTexturePath.empty()) return sSpecialTexturePath;
    const size_t slash = sFileName.find_last_of("/\\");
    return slash == std::string::npos ? "" : sFileName.substr(0, slash);
}

bool GRCMesh::ReadSubobjects(ByteReader& reader) {
    const uint32_t count = reader.U32();
    if (!reader.Holds(count, sizeof(CHUNK))) return false;
    SubObjectsNum = int(count);
    for (uint32_t i = 0; i < count; ++i) {
        CHUNK chunk;
        if (!chunk.Read(reader)) return false;
        if (chunk.ChunkType != CHUNK::GEOMETRY_SUBOBJECT) {
            reader.Skip(chunk.ChunkSize);
            continue;
        }
        auto part = std::make_unique<DRCSubObject>(geo, int(i));
        if (!part->Read(reader, PathOnly(), bChangePngToJpgA)) return false;
        Subobjects.push_back(std::move(part));
    }
    return !reader.IsCut();
}

void GRCMesh::OnInit3D() {
    for (const auto& part : Subobjects) part->OnInit3D();
}

void GRCMesh::Render(GMesh& mesh) const {
    if (!bGeometryLoaded) return;
    for (const auto& part : Subobjects) part->Render(mesh);
}

bool GRCMesh::RenderSubObject(int index, GMesh& mesh, bool bSolidColor) const {
    if (index < 0 || size_t(index) >= Subobjects.size()) return false;
    return Subobjects[index]->Render(mesh, bSolidColor);
}

int GRCMesh::GetSubobjectIndex(std::string_view attribute, std::string_view value) const {
    for (size_t i = 0; i < Subobjects.size(); ++i)
        if (const std::string* text = Subobjects[i]->GetAttrString(attribute); text && *text == value)
            return int(i);
    return -1;
}

const CLocator* GRCMesh::GetLocator(std::string_view attribute, std::string_view value, int first) const {
    for (size_t i = std::max(first, 0); i < LocatorsList.size(); ++i)
        if (const std::string* text = LocatorsList[i].GetAttrString(attribute); text && *text == value)
            return &LocatorsList[i];
    return nullptr;
}

SubObjectControl* GetSubObjectsControlByAttr(GMesh& mesh, std::string_view attribute,
                                             std::string_view value) {
    const GRCMesh* model = mesh.geo.Models ? mesh.geo.Models->GetRCMesh(mesh.lRCMesh) : nullptr;
    return model ? mesh.GetSubObjectsControl(model->GetSubobjectIndex(attribute, value)) : nullptr;
}
