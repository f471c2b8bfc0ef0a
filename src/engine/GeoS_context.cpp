// The GPU context: what is built on each new one, textures made again one by one, and what happens when the
// GPU runs out of memory.

#include <cmath>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "platform/Stage.h"

void GeoS::Init3D() {
    platform.stage.RequestGpu();
}

void GeoS::onContext3DCreate(Gpu& gpu) {
    context3D = &gpu;
    SetScreenSize(platform.stage.Width(), platform.stage.Height());
    lAppScreenWidth = lWidth;
    lAppScreenHeight = lHeight;
    if (!platform.stage.IsFullScreen()) {
        defaultWidth = lWidth;
        defaultHeight = lHeight;
    }
    sDriverInfo = gpu.DriverInfo();
    gpu.ConfigureBackBuffer(lWidth, lHeight);

    for (const auto& shader : ShadersList) shader->OnInit3D(context3D);
    StartShapes();
    RectTextureShader = NewShader("sprite_copy");
    BlurShader = NewShader("blur");
    WinMeshShader = NewShader("win_mesh_shader");
    RectTextureTech = NewTech("copy");
    DefaultTech = NewTech("noz_nocull");
    StartState();

    CausticTex = nullptr;
    if (bLogoMode && !DefaultCoverTex) DefaultCoverTex = LoadTexture(sLogoName);
    OnInit3D();

    if (bLogoMode) {
        bNeedGeoInitOnLogoRenderOnce = true;
    } else if (pOnGeoInit) {
        pOnGeoInit(0);
    }
}

void GeoS::OnInit3D() {
    if (Models) Models->OnInit3D();
    StartTextureRestore();
    if (scene) scene->OnInit3D();
    if (ui) ui->OnInit3D();
}

void GeoS::SetScissorRect(bool v, int x, int y, int w, int h) {
    bScissorRect = v;
    ScissorRect = v ? ScissorArea{x, y, w, h} : ScissorArea{};
    if (!context3D) return;
    if (v) {
        context3D->SetScissor(x, y, w, h);
    } else {
        context3D->ClearScissor();
    }
}

// --- Textures after a loss: one a frame, so that no frame stands still, behind a screen that shows progress

void GeoS::StartTextureRestore() {
    // The cover's still goes with the others. Nobody would ask for another one, so the engine takes it anew.
    if (ScreenShotTexture && ScreenShotTexture->bRendered && !bMakeScreenShot) {
        bMakeScreenShot = true;
        bBlurScreenShot = bScreenShotBlurred;
    }
    for (const auto& [name, texture] : TexturesList) {
        texture->FreeGpu();
        texture->bRestoreDue = true;
    }
    bTextureRestoreMode = !TexturesList.empty();
}

// Each texture gets one try. One whose image is still loading, or has failed, is passed over: the image makes
// its textures itself when it comes.
void GeoS::ProcessTextureRestoreMode() {
    for (const auto& [name, texture] : TexturesList) {
        if (!texture->bRestoreDue || texture->bValid || !texture->HasSource()) continue;
        texture->bRestoreDue = false;
        texture->OnInit3D();
        return;
    }
    // The start waits for its first picture.
    const bool logoAwaited = bLogoMode && !bLogoRenderOnce && DefaultCoverTex && DefaultCoverTex->g_bitmap &&
                             !DefaultCoverTex->g_bitmap->IsFinished();
    if (!logoAwaited) bTextureRestoreMode = false;
}

void GeoS::RenderRestoreMode() {
    constexpr int kBars = 8, kWidth = 16, kStep = 20, kHeight = 128;
    constexpr float kBackground[] = {0x09 / 255.f, 0x2B / 255.f, 0x53 / 255.f};
    constexpr float kColor[] = {0x05 / 255.f, 0x75 / 255.f, 0xFE / 255.f, 1};
    context3D->Clear(kBackground[0], kBackground[1], kBackground[2]);
    SetTech(RectTextureTech);
    SetTextures();
    context3D->SetFragmentConstants(0, kColor);
    ++ProgressColorsIndex;
    const int left = (lWidth - (kBars * kStep - (kStep - kWidth))) / 2, top = (lHeight - kHeight) / 2;
    for (int i = 0; i < kBars; ++i) {
        const double wave = std::cos((ProgressColorsIndex + 3 * i) * 0.1) + 1;
        const int height = ToInt(kHeight * (0.5 + 0.25 * wave));
        DisplayRect(left + kStep * i, top + kHeight - height, kWidth, height);
    }
    context3D->Present();
}

// --- Memory of the GPU

void GeoS::TextureResizeDown() {
    if (lForceMip > 0) return;
    lForceMip = 1;
    DevLog("RESAMPLE TEXTURES: to mip: " + std::to_string(lForceMip));
    InitTextures();
    StartTextureRestore();
}

template <class Create>
auto GeoS::CreateOrResizeDown(const char* operation, Create create) -> decltype(create()) {
    if (const auto made = create()) return made;
    DevLog(std::string("Exception: ") + operation);
    TextureResizeDown();
    return create();
}

GpuVertexBuffer GeoS::CreateVertexBuffer(int vertices, int words) {
    if (!context3D) return {};
    const GpuVertexBuffer buffer = CreateOrResizeDown(
        "CreateVertexBuffer", [&] { return context3D->CreateVertexBuffer(vertices, words); });
    if (buffer)
        ++lVertexBuffersNum;
    else
        DevLog("error_on_vertex_buffer_create:  [ " + std::to_string(vertices) + "," + std::to_string(words) +
               " ]");
    return buffer;
}

GpuIndexBuffer GeoS::CreateIndexBuffer(int indices) {
    if (!context3D) return {};
    const GpuIndexBuffer buffer =
        CreateOrResizeDown("CreateIndexBuffer", [&] { return context3D->CreateIndexBuffer(indices); });
    if (buffer)
        ++lIndexBuffersNum;
    else
        DevLog("error_on_index_buffer_create:  [ " + std::to_string(indices) + " ]");
    return buffer;
}

GpuTexture GeoS::CreateTexture(int width, int height, bool renderTarget, bool mips) {
    if (!context3D) return {};
    const GpuTexture texture = CreateOrResizeDown(
        "CreateTexture", [&] { return context3D->CreateTexture(width, height, renderTarget, mips); });
    if (texture) ++lHWTexturesNum;
    return texture;
}
