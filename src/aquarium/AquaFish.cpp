#include "aquarium/AquaFish.h"

#include <algorithm>
#include <iterator>
#include <numbers>

#include "aquarium/AquaBack.h"
#include "aquarium/AquaFishShadow.h"
#include "base/ItemDesc.h"
#include "base/Random.h"
#include "engine/GeoS.h"
#include "models/Bones.h"
#include "models/GRCMesh.h"
#include "shaders/Registers.h"
#include "ui/WinText.h"

namespace {

constexpr double kSpeed = 12;

enum { FISH_SHADER_DIFFUSE = 0, FISH_SHADER_DIFFUSE_CAUSTIC = 1, FISH_SHADER_DL_CAUSTIC = 2 };

const char* ShaderName(int type) {
    switch (type) {
        case FISH_SHADER_DIFFUSE:
            return "aqua_fish_diffuse";
        case FISH_SHADER_DIFFUSE_CAUSTIC:
            return "aqua_fish_diffuse_caustic";
        case FISH_SHADER_DL_CAUSTIC:
            return "aqua_fish_dl_fog";
        default:
            return "aqua_fish_dl";
    }
}

double RealOr(const ItemDesc& desc, std::string_view name, double missing) {
    return desc.Has(name) ? desc.Real(name) : missing;
}

}  // namespace

AquaFish::AquaFish(GeoS& geo, const TankLife* tank) : GMesh(geo), tank(tank) {
    SetShader("aqua_fish_dl");
    SetRandomPos();
    fRandomPhase = 2 * std::numbers::pi * geo.platform.random.Next();
    fSidefinsPhase = 2 * std::numbers::pi * geo.platform.random.Next();
}

void AquaFish::Set(const ItemDesc& desc) {
    FishDesc = &desc;
    fFishScale = desc.Real("scale") * geo.fBackgroundFishesScale;
    vBoxMax.z = geo.fSwimZDepth;
    fSpeedMax = kSpeed * RealOr(desc, "speed", 1);
    fFishDLMult = RealOr(desc, "dlightm", 1);
    fFishAmbient = desc.Real("ambientm");
    fRootFlexVal = RealOr(desc, "elastic", 1);
    fFlexGradient = RealOr(desc, "elasticg", 1);
    fAngFlex = desc.Real("ang_flex");
    fFishEyeAmp = RealOr(desc, "eye_amp", 1);
    lFishShaderType = desc.Has("shader") ? desc.Int("shader") : int(FISH_SHADER_DL_CAUSTIC);
    SetShader(ShaderName(lFishShaderType));
    if (!geo.Models) return;
    bonesref = geo.Models->NewBones(desc.Text("bones"));
    if (bonesref) bonesref->bProcedureAnimation = true;
    SetGeometry(desc.Text("file"), desc.Flag("jpga"));
}

const std::string& AquaFish::GetItemID() const {
    static const std::string none;
    return FishDesc ? FishDesc->Text("id") : none;
}

bool AquaFish::IsFull() const {
    return lFoodState >= geo.lFoodStateMax;
}

void AquaFish::Release() {
    if (bonesref) geo.Models->ReleaseBones(bonesref);
    bonesref = nullptr;
    if (fish_shadow) {
        if (fish_shadow->CoreParent) fish_shadow->CoreParent->Unlink(fish_shadow.get());
        fish_shadow->Release();
        fish_shadow = nullptr;
    }
    if (winText) {
        geo.ui->Unlink(winText.get());
        winText->Release();
        winText = nullptr;
    }
    GMesh::Release();
}

void AquaFish::Render(bool) {
    if (geo.bFishesOff || !geo.bShowFishes || !geo.CausticTex || !geo.CausticTex->bValid) return;
    GRCMesh* model = geo.Models ? geo.Models->GetRCMesh(lRCMesh) : nullptr;
    // A skeleton without its bones would show the fish in the pose of the one that had it before.
    if (!model || !model->bGeometryLoaded || !bonesref || !bonesref->bBonesSetup) return;

    const auto light = Pack(Register{0, 1, -0.3, 1},  // where it comes from
                            Register{fFishDLMult, fFishAmbient, 0, 1}, Register{vPos.x, vPos.y, vPos.z, 0.2});
    const CVector tint = AquaBack::TintOf(geo, dwLightColor);
    const auto colors = Pack(
        Register{0.75, 0.5, 0.75},
        Register{geo.fCausticOffsetX, geo.fCausticOffsetZ, 2 * geo.fCausticScaleX, 2 * geo.fCausticScaleZ},
        Register{1. / 255, tint.x, tint.y, tint.z},  // alpha threshold, colour factor
        ColorRegister(geo.dwFogColor, 1 / vBoxMax.z),
        Register{1, 0, 0.35, -10});  // most fog, and where it begins

    geo.SetTextures();
    geo.ClearVBuffers();
    geo.SetTech(tech);
    for (size_t i = 0; i < model->Subobjects.size(); ++i) {
        DRCSubObject& part = *model->Subobjects[i];
        geo.SetStreams(2, part.VertexBuffer, {{DRCSubObject::kSkin, 4}});
        if (lFishShaderType != FISH_SHADER_DIFFUSE) {
            geo.SetStreams(3, part.VertexBuffer, {{DRCSubObject::kNormal, 3}});
            geo.SetTextureAt(1, geo.CausticTex->HWTexture);
        }
        geo.context3D->SetVertexConstants(4, light);
        part.SetBoneConstants(*bonesref, fFishScale);
        geo.SetShader(shader);
        geo.context3D->SetFragmentConstants(1, colors);
        model->RenderSubObject(int(i), *this);
    }
}
