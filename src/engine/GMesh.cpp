/*
 * Holds one model from geo.Models by its handle and draws it with a program, a render-state set
 * and a world matrix. Each change of geometry gives the old handle back before it asks for a new
 * one, and -1 stands for none. Moving or turning rebuilds the matrix and its inverse at once, so
 * Render only binds the state and passes this mesh to the library.
 */
#include "engine/GMesh.h"

#include "engine/GeoS.h"

GMesh::GMesh(GeoS& geo) : geo(geo) {
    SetShader("fish");
    SetTech("diffuse_t");
}

GMesh::~GMesh() {
    ReleaseRCMesh();
}

void GMesh::SetShader(std::string_view name) {
    // An empty name keeps the program set before.
    if (!name.empty()) shader = geo.NewShader(name);
}

void GMesh::SetTech(std::string_view name) {
    tech = geo.NewTech(name);
}

void GMesh::SetGeometry(const std::string& filename, bool bChangePngToJpgA) {
    ReleaseRCMesh();
    if (!filename.empty() && geo.Models)
        lRCMesh = geo.Models->LoadRCMesh(filename, nullptr, nullptr, bChangePngToJpgA);
}

void GMesh::SetGeometryFromByteData(std::shared_ptr<Bytes> bytes, const std::string& filename,
                                    bool bChangePngToJpgA) {
    ReleaseRCMesh();
    if (geo.Models) lRCMesh = geo.Models->LoadRCMesh(filename, nullptr, std::move(bytes), bChangePngToJpgA);
}

void GMesh::ReleaseRCMesh() {
    if (lRCMesh >= 0 && geo.Models) geo.Models->ReleaseRCMesh(lRCMesh);
    // Back at -1, a second call does nothing: both Release and the destructor come here.
    lRCMesh = -1;
}

void GMesh::SetPosV(const CVector& pos) {
    vPos = pos;
    UpdateWorldMatrix();
}

void GMesh::SetAng(double x, double y, double z) {
    vAng.SetN(x, y, z);
    UpdateWorldMatrix();
}

void GMesh::SetScale(double x, double y, double z) {
    vScale.SetN(x, y, z);
    bScale = vScale != CVector(1, 1, 1);
}

void GMesh::UpdateWorldMatrix() {
    // Built anew from the stored angles and place, so that rounding errors don't add up over many
    // moves.
    worldMatrix.SetIdentity();
    worldMatrix.AppendRotation({1, 0, 0}, vAng.x);
    worldMatrix.AppendRotation({0, 1, 0}, vAng.y);
    worldMatrix.AppendRotation({0, 0, 1}, vAng.z);
    worldMatrix.AppendTranslation(vPos.x, vPos.y, vPos.z);
    worldMatrixInv = worldMatrix;
    worldMatrixInv.Inverse();
}

void GMesh::SetSubObjectsControlsList(int size) {
    // Counted once: a model set later doesn't change the list.
    if (size < 0) size = geo.Models ? geo.Models->GetSubobjectsNum(lRCMesh) : 0;
    SubObjectsControlsList.assign(size, {});
}

SubObjectControl* GMesh::GetSubObjectsControl(int index) {
    const bool inside = index >= 0 && size_t(index) < SubObjectsControlsList.size();
    return inside ? &SubObjectsControlsList[index] : nullptr;
}

void GMesh::Render(bool) {
    if (lRCMesh < 0 || !geo.Models) return;
    geo.SetTextures();
    geo.ClearVBuffers();
    geo.SetShader(shader);
    geo.context3D->SetFragmentConstants(1, VectorData);
    if (tech) geo.SetTech(tech);
    geo.Models->RenderRCMesh(lRCMesh, *this);
}

void GMesh::Release() {
    ReleaseRCMesh();
    Core::Release();
}
