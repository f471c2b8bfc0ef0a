// One frame: the engine's own steps, and the picture of the scene, the windows and what lies over them.

#include <cmath>
#include <numbers>

#include "engine/CMusicPlayer.h"
#include "engine/CSound.h"
#include "engine/GeoS.h"
#include "engine/OrbitCamera.h"

void GeoS::ProcessFrame() {
    if (Models) Models->ProcessAnimations();
    // The end of a fade may put another player in this one's place.
    if (const std::shared_ptr<CMusicPlayer> player = MusicPlayer) player->ProcessFrame(fDeltaTime);
    for (const auto& sound : RCSoundLib) sound->ProcessFrame(fDeltaTime);
    ++dwFrame;
    dwRays = dwTrianglesRay = lDebug1 = lDebug2 = 0;
    bMouseMove = false;
    if (SoftKeyboardTextField && !pSoftKeyboardProcessor) OpenSoftKeyboard(false);  // its window has gone
    ProcessSequentialLoad(SequentialQueue);
    ProcessSequentialLoad(WebSequentialQueue);
    if (Models) Models->ProcessRCMeshOnLoadList();
}

void GeoS::Render(Core* scene, Core* winUI) {
    if (!context3D) return;
    StartShapesFrame();
    if (bTextureRestoreMode) {
        ProcessTextureRestoreMode();
        RenderRestoreMode();
        return;
    }

    if (!bRenderScene) scene = nullptr;
    context3D->Clear(0, 0, 0);
    BuildMatrices();
    if (IsCovered()) {
        RenderFullScreen(*ScreenShotTexture);
    } else if (scene) {
        scene->Render();
    }
    if (bMakeScreenShot) RenderScreenShot(scene);
    if (winUI) winUI->Render();
    if (ShadowMapTexture && ShadowMapTexture->bValid) RenderShadowMap(scene);
    if (bLogoMode) DisplayLogo();
    if (SoftKeyboardTextField) RenderSoftKeyboard();
    context3D->Present();

    if (bNeedGeoInitOnLogoRenderOnce && bLogoRenderOnce) {
        bNeedGeoInitOnLogoRenderOnce = false;
        if (pOnGeoInit) pOnGeoInit(0);
    }
}

void GeoS::BuildMatrices() {
    ProjectionMatrix.BuildProjectionMatrix(fFov, lWidth, lHeight, fNearZ, fFarZ);
    LookFrom(Camera->viewMatrix);
}

void GeoS::LookFrom(const CMatrix& view) {
    ViewMatrix = view;
    VPMatrix.SMultM(ProjectionMatrix, ViewMatrix);
    viewMatrixInv = ViewMatrix;
    viewMatrixInv.Inverse();
    viewMatrixInv.GetPos(vCameraPos);
}

void GeoS::RenderFullScreen(const GTexture& tex) {
    SetTech(RectTextureTech);
    SetTextures(tex.HWTexture);
    DisplayRect(0, 0, lWidth, lHeight, RectTextureShader, true);
}

bool GeoS::RenderLogo() {
    if (!context3D || !DefaultCoverTex || !DefaultCoverTex->bValid) return false;
    context3D->Clear(0, 0, 0);
    DisplayLogo();
    context3D->Present();
    return true;
}

void GeoS::DisplayLogo() {
    if (DefaultCoverTex && DefaultCoverTex->bValid) {
        RenderFullScreen(*DefaultCoverTex);
        bLogoRenderOnce = true;
    } else if (!DefaultCoverTex || !DefaultCoverTex->g_bitmap || DefaultCoverTex->g_bitmap->IsFinished()) {
        bLogoRenderOnce = true;  // it won't come, and the game starts without it
    }
}

// The field itself, on a white band.
void GeoS::RenderSoftKeyboard() {
    const RECT place = SoftKeyboardPlace();
    SetTech(RectTextureTech);
    SetColorFill(0xFFFFFFFF);
    DisplayRectX(place.x1, place.y1 - 4, place.Width(), place.Height() + 8);
    SetColorFill(0xFF10478E);
    DisplayRectX(place.x1, place.y1, place.Width(), place.Height());
    if (pDrawTextInput) pDrawTextInput(*SoftKeyboardTextField, place);
}

// --- Cover

void GeoS::SetCover(bool v, bool makeScreenShot, bool blurScreenShot) {
    bBlurScreenShot = blurScreenShot;
    if (bShowCover == v) return;
    bShowCover = v;
    if (makeScreenShot) MakeScreenShot(blurScreenShot);
}

// While a new still is due, an older one would show what has passed.
bool GeoS::IsCovered() const {
    return bShowCover && !bMakeScreenShot && ScreenShotTexture && ScreenShotTexture->bValid &&
           ScreenShotTexture->bRendered;
}

bool GeoS::MakeScreenShot(bool blurScreenShot) {
    if (!ScreenShotTexture)
        ScreenShotTexture = NewRenderTexture("screenshot", lScreenShotTextureWidth, lScreenShotTextureHeight);
    if (blurScreenShot) MakeBlurBuffer();
    // After a loss it is not valid until its turn to be made again, and the frames wait for that.
    bMakeScreenShot = ScreenShotTexture->bValid || bTextureRestoreMode;
    return bMakeScreenShot;
}

void GeoS::MakeBlurBuffer() {
    if (!BlurBufferTexture)
        BlurBufferTexture =
            NewRenderTexture("blur_buffer", lScreenShotTextureWidth, lScreenShotTextureHeight);
}

void GeoS::RenderScreenShot(Core* scene) {
    bMakeScreenShot = false;
    if (!ScreenShotTexture->bValid) return;
    SetTextures();
    context3D->SetRenderToTexture(ScreenShotTexture->HWTexture);
    context3D->Clear(0, 0, 0, 0);
    if (scene) scene->Render();
    bScreenShotBlurred = bBlurScreenShot && BlurTexture(ScreenShotTexture.get(), BlurBufferTexture.get());
    context3D->SetRenderToBackBuffer();
    ScreenShotTexture->bRendered = true;
}

// The tank's ground, 224 wide and 128 deep, from 140 above it.
void GeoS::RenderShadowMap(Core* scene) {
    MakeBlurBuffer();
    ProjectionMatrix.BuildOrthoMatrix(224, 128, fNearZ, fFarZ);
    LookFrom(CMatrix(-std::numbers::pi / 2, 0, 0, 0, 0, 140));
    SetTextures();
    context3D->SetRenderToTexture(ShadowMapTexture->HWTexture);
    context3D->Clear(1, 1, 1, 1, 0);
    SetTech(RectTextureTech);
    lRenderMode = RENDER_MODE_DEPTH_MAP_Y;
    if (scene) scene->Render();
    lRenderMode = RENDER_MODE_DEFAULT;
    SetTextures();
    ClearVBuffers();
    for (int i = 0; i < 2; ++i) BlurTexture(ShadowMapTexture.get(), BlurBufferTexture.get());
    context3D->SetRenderToBackBuffer();
    ShadowMapTexture->bRendered = true;

    // Whatever comes next finds the map on stage 0, and everything else as it was.
    SetTech(RectTextureTech);
    SetTextures(ShadowMapTexture->HWTexture);
    BuildMatrices();
}

// Across into the buffer, then down and back. The caller sets the render target afterwards.
bool GeoS::BlurTexture(GTexture* tex, GTexture* blur_buffer) {
    if (!tex || !blur_buffer || !tex->bValid || !blur_buffer->bValid || tex->lWidth != blur_buffer->lWidth ||
        tex->lHeight != blur_buffer->lHeight)
        return false;
    SetTech(RectTextureTech);
    const auto pass = [&](const GTexture& from, const GTexture& to, float stepX, float stepY) {
        const float constants[] = {stepX, stepY, 0, 1, 5.f / 17, 6.f / 17, 0, 0, 1, 0, 0, 1};
        SetTextures();
        context3D->SetRenderToTexture(to.HWTexture);
        context3D->Clear(1, 1, 1);
        SetTextures(from.HWTexture, from.HWTexture, from.HWTexture);
        context3D->SetFragmentConstants(0, constants);
        DisplayRect(0, 0, to.lWidth, to.lHeight, BlurShader, true, {}, 0, to.lWidth, to.lHeight);
    };
    pass(*tex, *blur_buffer, 4.f / 3 / tex->lWidth, 0);
    pass(*blur_buffer, *tex, 0, 4.f / 3 / tex->lHeight);
    SetTextures();
    blur_buffer->bRendered = true;
    return true;
}

// --- Between screen and world, with the matrices of the last frame

bool GeoS::Screen2World(double x, double y, double zv, CVector& v) const {
    if (!(x >= 0 && x < lWidth && y >= 0 && y < lHeight)) return false;
    const double up = zv * std::tan(fFov / 2);
    viewMatrixInv.Mult2Dest(
        {up / fAspectRatio * (x - lWidthHalf) / lWidthHalf, up * (lHeightHalf - y) / lHeightHalf, zv}, v);
    return true;
}

void GeoS::World2Screen(const CVector& pos, double& x, double& y) const {
    CVector screen;
    VPMatrix.Projection(pos, screen, lWidthHalf, lHeightHalf);
    x = screen.x;
    y = screen.y;
}
