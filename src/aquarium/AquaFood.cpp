/*
 * Lets a small textured quad sink through the tank and draws it flat on the screen. ProcessFrame
 * moves it in world space and counts its age; past the age limit it lowers the alpha and at last
 * raises bNeedDelete for the owner to act on. Render projects the world position to pixels and
 * builds the matrix that puts the quad there. The quad's vertex buffer is made in OnInit3D and
 * given back in Release.
 */
#include "aquarium/AquaFood.h"

#include <algorithm>
#include <numbers>

#include "base/Random.h"
#include "engine/GeoS.h"
#include "shaders/Registers.h"

namespace {
constexpr int kRefSize = 24;  // on a screen 1080 high
constexpr double kFallAccel = -0.25, kFallSpeedMin = 2;
}  // namespace

AquaFood::AquaFood(GeoS& geo, int id) : GMesh(geo), lFoodID(id) {
    Random& random = geo.platform.random;
    SetShader("aqua_food");
    SetTech("aqua_decor");
    const int picture = random.Below(5) % 4;  // the first one twice as often
    DecorTexture = geo.LoadTexture("interface/food" + std::to_string(picture) + ".png", true);
    fTimeMax = 25 + 5 * random.Next();
    fAngle = 2 * std::numbers::pi * random.Next();
    fRotationSpeed = 4 * random.Next() - 2;
    // With a Next of 0.5 it starts at 4.2 units a second. ProcessFrame takes off 0.25 each second,
    // so it is down to the lower limit of 2 after 8.8 seconds.
    fFallSpeed = 3 * (1 + 0.8 * random.Next());
    AquaFood::OnInit3D();
}

void AquaFood::OnInit3D() {
    if (!geo.context3D) return;
    // Clip space is 2 high, so a quad from -s to s covers 24 pixels at a scale of 1; Render brings
    // in the screen scale.
    const float s = float(kRefSize) / float(geo.lHeight);
    const float vertices[] = {
        -s, s,  0, 0, 0,  //
        -s, -s, 0, 0, 1,  //
        s,  -s, 0, 1, 1,  //
        s,  s,  0, 1, 0,
    };
    quad = geo.CreateVertexBuffer(4, 5);
    if (quad) geo.context3D->UploadVertices(quad, 0, vertices);
}

void AquaFood::SetScreenPos(double x, double y) {
    const double half = kRefSize * geo.fScreenScale / 2;
    const double back = geo.lHeight * geo.fDecorMinYRel, front = geo.lHeight * geo.fDecorMaxYRel;
    CVector seen;
    geo.ViewMatrix.Mult2Dest(vPos, seen);  // it stays as far away as it is
    // The band applies to the lower edge, so half is added before the clamp and taken off after
    // it. When no world point is found, the flake keeps its place.
    if (geo.Screen2World(std::clamp(x, 0., geo.lWidth - 1.),
                         std::min(std::clamp(y + half, back, front) - half, geo.lHeight - 1.), seen.z, seen))
        SetPosV(seen);
}

void AquaFood::ProcessFrame(bool) {
    const double dt = geo.fDeltaTime;
    fTime += dt;
    if (fTime >= fTimeMax) {
        // From 1 to 0 in one second.
        fFadeAlpha = std::max(0.0, fFadeAlpha - dt);
        if (fFadeAlpha <= 0) bNeedDelete = true;
    }
    const double y = vPos.y - fFallSpeed * dt;
    fFallSpeed = std::max(kFallSpeedMin, fFallSpeed + kFallAccel * dt);
    fAngle += fRotationSpeed * dt;
    SetPos(vPos.x, y, vPos.z);
}

void AquaFood::Render(bool) {
    if (geo.lRenderMode != RENDER_MODE_DEFAULT || !geo.CausticTex || !geo.CausticTex->bValid) return;
    if (!DecorTexture || !DecorTexture->bValid) return;
    fTime += geo.fDeltaTime;

    double x, y;
    geo.World2Screen(vPos, x, y);
    // z from -5 to 5 becomes 0 to 1, and the factor goes from 1.75 down to 1.5; at z = 0 it is
    // 1.625.
    const double depth = (std::clamp(vPos.z, -5.0, 5.0) + 5) / 10;
    const double scale = geo.fScreenScale * (1.5 * depth + 1.75 * (1 - depth));
    CMatrix place;
    place.BuildScaleMatrix(scale);
    place.AppendRotation({0, 0, 1}, fAngle);
    // Joined after the rotation: the other way round, the flake would be skewed as it turns.
    CMatrix square;
    square.matrix[0] = geo.fAspectRatio;
    place.Append(square);
    // Pixels to clip space: x = 0 becomes -1 and x = lWidth becomes 1. y is turned over, since it
    // grows downwards on the screen.
    place.Move(x * 2 / geo.lWidth - 1, 1 - y * 2 / geo.lHeight, 0);

    geo.SetTech(tech);
    geo.SetShader(shader);
    geo.SetTextures(DecorTexture->HWTexture, geo.CausticTex->HWTexture);
    geo.SetStreams(quad, {{0, 3}, {3, 2}});
    geo.SetVertexMatrix(0, place);
    geo.context3D->SetFragmentConstants(
        0, Pack(Register{0.5, 0.25, 4, fTime * 0.025}, Register{0.7, 0.8, fFadeAlpha, 1. / 255}));
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, 2);
    geo.dwTrianglesRendered += 2;
    geo.dwObjectsRendered++;
}

void AquaFood::Release() {
    DecorTexture = nullptr;
    if (quad) geo.context3D->Release(quad);
    quad = {};
    GMesh::Release();
}
