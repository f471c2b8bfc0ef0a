// The tank's background: a picture of the whole screen, lit by light that moves as under
// water. It drives that light for everything in the tank, and fades and stills the tank while
// a level is played in front of it.
#pragma once

#include <array>
#include <span>
#include <string>

#include "engine/CVector.h"
#include "engine/Core.h"
#include "platform/Gpu.h"

class GeoS;
class GShader;
class GTech;
class GTexture;

class AquaBack : public Core {
public:
    explicit AquaBack(GeoS& geo);

    // The channel ("r", "g" or "b") of the height map tells where the light shows.
    void SetBack(const std::string& picture, const std::string& height_map, const std::string& channel);
    bool IsLoaded() const;

    // Multiplies the tank by a colour, 0xRRGGBB, over 0.75 s. A dark tank then stands
    // still until it is bright again.
    void Fade(uint32_t color = 0xFFFFFF);

    // One step of the moving light; each frame that shows the tank does it. Who draws lit things while the
    // tank is covered counts the steps, and makes them itself when nobody else does.
    void UpdateCaustic();
    uint32_t dwCausticProcessFrame = 0;

    // What multiplies the colours of somebody in the tank: the light on him, less while the tank is dark. It
    // darkens less than the water.
    static CVector TintOf(const GeoS& geo, uint32_t light);
    uint32_t dwLightColor = 0xFFFFFF;  // 0xRRGGBB, on fish and decorations

    // Drawn inside a window, with its own transparency and soft edges
    void RenderInWindow(double alpha);

    double GetZSortVal() const override { return 10000; }  // behind everything
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void OnInit3D() override;

private:
    void ReplaceFailedPictures();
    bool CanDraw() const;
    float ChannelPart(int channel) const { return lTextureHComp == channel ? 1.f : 0.f; }
    bool PackForScreen();  // false: the GPU has no room for it
    // With the textures that are set
    void Draw(GTech* tech, GShader* shader, double alpha, std::span<const float> rest);
    void ProcessFade();
    void ProcessSceneFreeze();

    GeoS& geo;
    std::array<std::shared_ptr<GTexture>, 16> CausticTex;  // one loop of moving light
    std::shared_ptr<GTexture> CausticTexture;              // the one in this frame
    std::shared_ptr<GTexture> BackTexture, BackTextureH;
    int lTextureHComp = 0;
    GShader* shader = nullptr;
    GTech* tech = nullptr;
    uint32_t dwDrawnFrame = 0;

    // Both pictures in one, as large as on the screen: the map's channel is its alpha.
    GpuTexture PackedTexture;
    struct Packing {
        GpuTexture picture, map;
        int width = 0, height = 0;
        bool operator==(const Packing&) const = default;
    } Packed;  // what it was made of
    GShader* PackShader = nullptr;
    GShader* PackedShader = nullptr;
    GpuVertexBuffer quad;

    int lCurrentCaustic = 0;
    double fCausticTime = 0;  // seconds towards the next picture
    double fTime = 0;         // of the drift, starts over every 40 s

    bool bProcessFade = false;
    double fFadeTime = 0;
    uint32_t dwStartColor = 0xFFFFFF;
    uint32_t dwBackColorMult = 0xFFFFFF;  // where the fade leads
    uint32_t dwCurrentBackColorMult = 0xFFFFFF;
};
