/*
 * Draws a placed model part by part and tests rays against its collision mesh. RenderInMode sets
 * the constants shared by the whole model once, then goes through the parts: a part is skipped,
 * drawn by RenderNavi, used as the source of the collision mesh, or drawn with the program that
 * SetMode picks from kModes. Ray depends on that pass, because collision is filled there; until
 * then a ray gets just what Core::Ray finds.
 */
#include "aquarium/AquaObject.h"

#include "engine/GeoS.h"
#include "models/GRCMesh.h"
#include "shaders/Registers.h"

namespace {

// What the vertex program of a mode reads
enum class Reads {
    kPlace,        // where the object is
    kWorldMatrix,  // the same as a matrix
    kHeight,       // where its points are
    kNormals,
    kLight,  // normals, and the light on them
};

struct Mode {
    const char* shader;  // null: the object's own
    Reads reads;
    bool bCaustic;
};
// The index is the ObjectMode value, so the rows must keep the order of that enum.
constexpr Mode kModes[] = {
    {nullptr, Reads::kPlace, false},
    {"aqua_dl", Reads::kLight, false},
    {"aqua_diffuse_caustic", Reads::kWorldMatrix, true},
    {"aqua_dl_caustic", Reads::kLight, true},
    {"aqua_obj", Reads::kNormals, true},
    {"aqua_depth", Reads::kHeight, false},
    {"aqua_pl", Reads::kLight, false},
    {"aqua_pl_caustic", Reads::kLight, true},
};

}  // namespace

AquaObject::AquaObject(GeoS& geo) : GMesh(geo) {
    SetShader("aqua_diffuse");
}

double AquaObject::Ray(GRayResult& res, const CVector& vfrom, const CVector& vdir, bool bProcessList) {
    if (collision) {
        CVector normal;
        const double t = collision->TestRay(vfrom, vdir, &worldMatrixInv, &normal);
        geo.lDebug1++;
        geo.lDebug2 += collision->numTriangle;
        // A negative t is a miss, and a negative fDist means that nothing has been hit yet. With 5
        // already in res, a t of 3 replaces it and a t of 7 does not.
        if (t >= 0 && (res.fDist < 0 || t < res.fDist)) res = {this, t, normal};
    }
    return Core::Ray(res, vfrom, vdir, bProcessList);
}

void AquaObject::Render(bool) {
    RenderInMode(geo.lRenderMode == RENDER_MODE_DEFAULT ? RENDER_MODE_DL_CAUSTIC : RENDER_MODE_DEPTH);
}

// Until the model's geometry is loaded nothing is drawn and fTime stands still, as
// SetSceneConstants comes after the check.
void AquaObject::RenderInMode(int mode) {
    const GRCMesh* model = geo.Models ? geo.Models->GetRCMesh(lRCMesh) : nullptr;
    if (!model || !model->bGeometryLoaded || !geo.context3D) return;
    geo.SetTextures();
    geo.ClearVBuffers();
    SetSceneConstants();
    for (int i = 0; i < int(model->Subobjects.size()); ++i) {
        DRCSubObject& part = *model->Subobjects[i];
        if (part.sName == "shadow") continue;
        if (part.sName == "navi") {
            if (geo.lRenderMode == RENDER_MODE_DEFAULT) RenderNavi(*model, i);
        } else if (IsCollisionSource(part)) {
            // The part has to build its collision first, since the object's own CollisionBase is
            // made from it. The object makes its own once and keeps it in later drawings.
            part.SetCollision();
            if (!collision) collision = std::make_unique<CollisionBase>(*part.collision);
        } else {
            SetMode(mode, part);
            model->RenderSubObject(i, *this);
        }
    }
    bNoCollisionObject = !collision;
}

// The name decides, or else the part numbered 0 steps in. That fallback needs bNoCollisionObject,
// which is set at the end of a drawing that found no source, so it works from the second drawing
// on. Once collision exists, the fallback no longer applies.
bool AquaObject::IsCollisionSource(const DRCSubObject& part) const {
    return part.sName == "collision" || (part.lSubObject == 0 && !collision && bNoCollisionObject);
}

void AquaObject::SetSceneConstants() {
    fTime += geo.fDeltaTime;
    const float place[] = {float(vPos.x), float(vPos.y), float(vPos.z), 0};
    geo.context3D->SetVertexConstants(4, place);
    // The last of the first four is the alpha threshold.
    const float colors[] = {
        1, 0.25f, 0.5f, 0.25f, 42.f / 255, 109.f / 255, 162.f / 255, 1,     0,    float(-0.025 * fTime),
        2, 2,     0.5f, 1,     0.005f,     1,           0.25f,       0,     0,    0,
        0, 1,     0,    0,     4,          3,           0.8f,        0.01f, 0.3f, 0.1f,
        0, 0,
    };
    // Eight registers of four numbers. The second number of register 2 runs with the time drawn:
    // after 10 seconds it is -0.25.
    geo.context3D->SetFragmentConstants(0, colors);
}

void AquaObject::RenderNavi(const GRCMesh& model, int part) {
    constexpr float kClearRed[] = {1, 0, 0, 0.5f};
    geo.context3D->SetFragmentConstants(0, kClearRed);
    geo.SetTech(tech);
    geo.SetTextures();
    geo.ClearVBuffers();
    geo.SetShader(geo.NewShader("aqua_solid_color"));
    model.RenderSubObject(part, *this, true);
}

void AquaObject::SetMode(int number, const DRCSubObject& part) {
    const bool bKnown = number >= 0 && number < int(std::size(kModes));
    // A number outside the table, such as -1 or 8, gets the row of RENDER_MODE_SOLID_COLOR, so the
    // lookup stays within bounds.
    const Mode& mode = kModes[bKnown ? number : RENDER_MODE_SOLID_COLOR];
    geo.SetTech(mode.reads == Reads::kHeight ? geo.NewTech("aqua_depth") : tech);
    geo.SetShader(mode.shader ? geo.NewShader(mode.shader) : shader);
    geo.ClearVBuffers();
    if (mode.reads == Reads::kNormals || mode.reads == Reads::kLight)
        geo.SetStreams(2, part.VertexBuffer, {{DRCSubObject::kNormal, 3}});

    CMatrix inWorld;
    inWorld.SMultM(worldMatrix, part.worldMatrix);
    // Takes over slot 4, where SetSceneConstants has put the bare position.
    if (mode.reads == Reads::kWorldMatrix) geo.SetVertexMatrix(4, worldMatrix);
    if (mode.reads == Reads::kHeight) {
        geo.SetVertexMatrix(4, inWorld);
        constexpr float kGreyOfHeight[] = {1.f / 70, 0.025f, 0.1f, 1};
        geo.context3D->SetVertexConstants(10, kGreyOfHeight);
    }
    if (mode.reads == Reads::kLight) SetLight(inWorld);
    if (!mode.bCaustic) return;
    geo.SetTextureAt(1, geo.CausticTex ? geo.CausticTex->HWTexture : GpuTexture{});
    // The kNormals program keeps registers 1 and 2 as SetSceneConstants left them; for the other
    // caustic modes they are replaced below by the offset and scale of the caustic.
    if (mode.reads == Reads::kNormals) return;
    geo.context3D->SetFragmentConstants(
        1, Pack(Register{0.5, 0.5},
                Register{geo.fCausticOffsetX, geo.fCausticOffsetZ, geo.fCausticScaleX, geo.fCausticScaleZ}));
}

void AquaObject::SetLight(const CMatrix& inWorld) {
    CMatrix turn = inWorld;
    // Normals must be turned but not moved, so the position is taken out of the copy.
    turn.SetPosN(0, 0, 0);
    geo.SetVertexMatrix(4, turn);
    const CVector& ambient = geo.vAmbient;
    geo.context3D->SetVertexConstants(
        8, Pack(Register{vLightDir.x, vLightDir.y, vLightDir.z, 1}, Register{ambient.x, ambient.y, ambient.z},
                Register{0, geo.fLightHeight, 0, geo.fLightIntensity}));
    // The three registers above fill 8 to 10, so this matrix starts at 11.
    geo.SetVertexMatrix(11, worldMatrix);
}
