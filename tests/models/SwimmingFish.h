// A fish that swims on the spot: posed and drawn the way the tank does it, without a will of its own.
#pragma once

#include <cmath>

#include "engine/GMesh.h"
#include "engine/GeoS.h"
#include "engine/Quaternion.h"
#include "models/Bones.h"
#include "models/BonesDynamics.h"
#include "models/GRCMesh.h"

class SwimmingFish : public GMesh {
public:
    SwimmingFish(GeoS& geo, const std::string& kind, double scale, double phase = 0)
        : GMesh(geo), scale(scale), time(phase) {
        bones = geo.Models->NewBones("fishes/" + kind + ".bones");
        bones->bProcedureAnimation = true;
        SetGeometry("fishes/" + kind + ".model");
        SetShader("aqua_fish_dl_fog");
    }

    void Swim(double seconds, const CVector& direction) {
        if (!bones->bBonesSetup) return;
        if (spine.empty()) FindBones();
        time += seconds;
        CMatrix head;
        CVector across, way = direction;
        head.BuildFromVector({}, way, {0, -1, 0});
        head.GetVy(across);
        across.Mult(0.2 * std::sin(3 * time));
        way.Add(across);
        head.BuildFromVector({}, way, {0, -1, 0});

        bones->SetBoneMatrix(spine[0], head);
        chain.UpdateRoot(*bones);
        chain.ProcessFrame(seconds);
        for (size_t i = 1; i < spine.size(); ++i) bones->SetBoneMatrix(spine[i], chain.List[i].WorldMatrix);
        bones->ProcedureUpdate(spine);

        const double s = 0.5 * std::sin(5 * time), c = 0.5 * std::cos(2.5 * time);
        bones->SetBoneAddMultMatrix(rightFin, CMatrix(s, 0, c - 1));
        bones->SetBoneAddMultMatrix(leftFin, CMatrix(s, 0, c + 1));
        const CMatrix gaze(0, 0.15 * std::sin(time), 0.15 * std::cos(1.3 * time));
        for (const char* eye : {"left_eye", "right_eye"})
            bones->SetBoneAddMultMatrix(bones->GetBoneIndex(eye), gaze);
        for (size_t k = 0; k < topFins.size(); ++k)
            bones->SetBoneAddMultMatrix(
                topFins[k], CMatrix(0, 0.15 * (1 + 0.1 * k), 0.2 * std::sin(6 * time + k * 1.57)));
    }

    void Render(bool) override {
        GRCMesh* model = geo.Models->GetRCMesh(lRCMesh);
        if (!model || !model->bGeometryLoaded || !geo.CausticTex) return;
        geo.SetTextures();
        geo.ClearVBuffers();
        geo.SetTech(tech);
        const auto fog = [this](int shift) { return float(geo.dwFogColor >> shift & 255) / 255; };
        const float light[] = {0,       1,        -0.3f, 1,  //
                               dlightm, ambientm, 0,     1, float(vPos.x), float(vPos.y), float(vPos.z),
                               0.2f};
        const float colors[] = {0.75f,
                                0.5f,
                                0.75f,
                                0,
                                float(geo.fCausticOffsetX),
                                float(geo.fCausticOffsetZ),
                                float(2 * geo.fCausticScaleX),
                                float(2 * geo.fCausticScaleZ),
                                1.f / 255,
                                0,
                                0,
                                0,
                                fog(16),
                                fog(8),
                                fog(0),
                                float(1 / geo.fSwimZDepth),
                                1,
                                0,
                                0.35f,
                                -10};
        for (size_t i = 0; i < model->Subobjects.size(); ++i) {
            DRCSubObject& part = *model->Subobjects[i];
            part.SetBones(bones);
            geo.SetStreams(2, part.VertexBuffer, {{DRCSubObject::kSkin, 4}, {DRCSubObject::kNormal, 3}});
            geo.context3D->SetVertexConstants(4, light);
            part.SetBoneConstants(scale);
            geo.SetTextureAt(1, geo.CausticTex->HWTexture);
            geo.SetShader(shader);
            geo.context3D->SetFragmentConstants(1, colors);
            model->RenderSubObject(int(i), *this);
        }
    }

    float dlightm = 0.7f, ambientm = 0.4f;
    Bones* bones = nullptr;

private:
    void FindBones() {
        for (int bone; (bone = bones->GetBoneIndex("spine_" + std::to_string(spine.size()))) >= 0;) {
            Quaternion rotation;
            CVector place;
            bones->GetBoneTrackQuaternion(rotation, place, bone, 0);
            chain.Add(bone, rotation, place);
            spine.push_back(bone);
        }
        for (int bone; (bone = bones->GetBoneIndex("topfin_" + std::to_string(topFins.size()))) >= 0;)
            topFins.push_back(bone);
        leftFin = bones->GetBoneIndex("left_fin");
        rightFin = bones->GetBoneIndex("right_fin");
    }

    double scale, time;
    BonesDynamics chain;
    std::vector<int> spine, topFins;
    int leftFin = -1, rightFin = -1;
};
