/*
 * Draws the background of the tank as one rectangle over the screen, from a picture, a height map
 * and a loop of light pictures. In each frame ProcessFrame first exchanges pictures that failed,
 * then moves the fade and the light on; Render draws the result. For the screen, picture and map
 * are first packed into one texture, which is kept until its sources or the size change. The
 * colour of the fade and the current light picture are also written to geo, where other things in
 * the tank read them.
 */
#include "aquarium/AquaBack.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/GeoS.h"
#include "shaders/Registers.h"

namespace {

constexpr double kCausticDelta = 0.07;  // seconds for each picture of the light
constexpr double kDriftSpeed = 0.025;   // of the light over the screen, in heights of its picture a second
constexpr double kFadeTimeMax = 0.75;
constexpr uint32_t kWhite = 0xFFFFFF;

bool IsValid(const std::shared_ptr<GTexture>& texture) {
    return texture && texture->bValid;
}

int Channel(uint32_t color, int shift) {
    return int(color >> shift & 0xFF);
}

// Each channel goes its own way, down as well as up, and is cut to a whole number: half way from
// 0xFF to 0 gives 127. Part has to lie within 0 and 1, or a channel would spill into its
// neighbour.
uint32_t Blend(uint32_t from, uint32_t to, double part) {
    uint32_t color = 0;
    for (const int shift : {16, 8, 0}) {
        const int a = Channel(from, shift), b = Channel(to, shift);
        color |= uint32_t(a + (b - a) * part) << shift;
    }
    return color;
}

}  // namespace

AquaBack::AquaBack(GeoS& geo) : geo(geo) {
    for (size_t i = 0; i < CausticTex.size(); i++)
        CausticTex[i] = geo.LoadTexture("caustic/caustic" + std::to_string(i) + ".jpg", true);
    CausticTexture = CausticTex[0];
    shader = geo.NewShader("aqua_planar_back_2_packed_caustic");
    PackShader = geo.NewShader("aqua_back_pack");
    PackedShader = geo.NewShader("aqua_back_packed");
    tech = geo.NewTech("copy");
    AquaBack::OnInit3D();
}

// Corners of the whole screen in clip space, each with three reals of place and two of texture.
// The texture's second coordinate runs downwards, so the upper corners have 0.
void AquaBack::OnInit3D() {
    if (!geo.context3D) return;
    static constexpr float vertexes[] = {
        -1, 1,  0, 0, 0,  //
        -1, -1, 0, 0, 1,  //
        1,  -1, 0, 1, 1,  //
        1,  1,  0, 1, 0,
    };
    quad = geo.CreateVertexBuffer(4, 5);
    if (quad) geo.context3D->UploadVertices(quad, 0, vertexes);
}

void AquaBack::SetBack(const std::string& picture, const std::string& height_map,
                       const std::string& channel) {
    BackTexture = geo.LoadTexture(picture, true);
    BackTextureH = geo.LoadTexture(height_map, true);
    // Anything but "r" and "g" counts as blue.
    lTextureHComp = channel == "r" ? 0 : channel == "g" ? 1 : 2;
    // Forgets the sources of the packed texture, so that the next PackForScreen makes it anew. The
    // old texture is released there, not here.
    Packed = {};
}

// A tank whose pictures can't be read shows the water of the title picture, all of it in the light.
void AquaBack::ReplaceFailedPictures() {
    static const std::string title = "interface/loader_back.jpg", light = "caustic/caustic0.jpg";
    // The comparison with the title's name ends the exchange: if the title fails too, it isn't
    // loaded again in every frame.
    if (BackTexture && BackTexture->HasFailed() && BackTexture->sFilename != title)
        BackTexture = geo.LoadTexture(title);
    if (BackTextureH && BackTextureH->HasFailed() && BackTextureH->sFilename != light)
        BackTextureH = geo.LoadTexture(light);
    // The moving light goes on without a picture that is missing.
    for (size_t i = 0; i < CausticTex.size(); i++)
        if (CausticTex[i]->HasFailed()) CausticTex[i] = CausticTex[(i + 1) % CausticTex.size()];
}

// Time stands still for a tank that isn't drawn.
void AquaBack::ProcessFrame(bool) {
    // Has to come before the check: a missing picture keeps CanDraw false, and behind the check it
    // would never be replaced.
    ReplaceFailedPictures();
    if (!CanDraw() || geo.IsCovered()) return;
    ProcessFade();
    UpdateCaustic();
}

bool AquaBack::IsLoaded() const {
    return IsValid(BackTexture) && IsValid(BackTextureH);
}

// Starts from the colour of this moment, so a fade that turns round half way doesn't jump. The
// cover has to go before brightening, because ProcessFrame moves no fade on while geo is covered.
void AquaBack::Fade(uint32_t color) {
    // During a fade its goal is compared, otherwise the colour that stands. Without this, asking
    // for the same colour in every frame would set the time back to 0 each time, and the fade
    // would never end.
    if (color == (bProcessFade ? dwBackColorMult : dwCurrentBackColorMult)) return;
    if (color == kWhite) geo.SetCover(false);  // the tank is to be seen while it brightens
    dwStartColor = dwCurrentBackColorMult;
    dwBackColorMult = color;
    fFadeTime = 0;
    bProcessFade = true;
}

// The factor 1.4 keeps full light until a channel of the tank's colour falls below about 182. At
// 128 it gives 0.70, where the water has 0.50.
CVector AquaBack::TintOf(const GeoS& geo, uint32_t light) {
    const auto part = [&](int shift) {
        return Channel(light, shift) / 255. *
               std::min(1.0, 1.4 * Channel(geo.dwCurrentBackColorMult, shift) / 255);
    };
    return {part(16), part(8), part(0)};
}

void AquaBack::ProcessFade() {
    geo.dwCurrentBackColorMult = dwCurrentBackColorMult;
    if (!bProcessFade) return;
    fFadeTime = std::min(fFadeTime + geo.fDeltaTime, kFadeTimeMax);
    // The last step takes the goal itself instead of a blend, so the comparisons with white and in
    // Fade are exact.
    if (fFadeTime < kFadeTimeMax) {
        dwCurrentBackColorMult = Blend(dwStartColor, dwBackColorMult, fFadeTime / kFadeTimeMax);
        return;
    }
    dwCurrentBackColorMult = dwBackColorMult;
    bProcessFade = false;
    ProcessSceneFreeze();
}

// Runs when a fade has ended: white takes the cover away, any other colour puts it on.
void AquaBack::ProcessSceneFreeze() {
    const bool bStill = dwCurrentBackColorMult != kWhite;
    geo.SetCover(bStill, bStill, bStill);
}

void AquaBack::UpdateCaustic() {
    dwCausticProcessFrame++;
    CausticTexture = CausticTex[lCurrentCaustic];
    fTime += geo.fDeltaTime;
    // After 40 s the drift is one whole picture, so going back by that much shows the same place
    // of a repeating texture.
    if (fTime * kDriftSpeed > 1) fTime -= 1 / kDriftSpeed;
    geo.fCausticOffsetX = 0;
    geo.fCausticOffsetZ = 5 * fTime;

    fCausticTime += geo.fDeltaTime;
    if (fCausticTime >= kCausticDelta) {
        // A small rest is carried over: 0.08 s leaves 0.01. After a long frame the rest is
        // dropped, or the light would race through a picture in every frame to catch up.
        fCausticTime = fCausticTime >= 2 * kCausticDelta ? 0 : fCausticTime - kCausticDelta;
        lCurrentCaustic = (lCurrentCaustic + 1) % int(CausticTex.size());
    }
    geo.CausticTex = CausticTex[lCurrentCaustic];
}

// ProcessFrame asks this too, so a fade waits until the pictures have come and isn't over before
// anybody sees it.
bool AquaBack::CanDraw() const {
    return geo.lRenderMode == RENDER_MODE_DEFAULT && IsValid(CausticTex[lCurrentCaustic]) &&
           IsValid(CausticTex[0]) && IsLoaded();
}

void AquaBack::Render(bool) {
    if (!CanDraw() || !IsValid(CausticTexture)) return;
    // What is drawn a second time in a frame becomes the still of the cover, whose pixels aren't the screen's.
    const bool bOnScreen = std::exchange(dwDrawnFrame, geo.dwFrame) != geo.dwFrame;
    if (bOnScreen && PackForScreen()) {
        geo.SetTextures(PackedTexture, CausticTexture->HWTexture);
        Draw(tech, PackedShader, 1, {});
    } else {
        // One channel gets 1 and the others 0: "g" gives 0, 1, 0.
        const float channel[] = {ChannelPart(0), ChannelPart(1), ChannelPart(2), 0};
        geo.SetTextures(BackTexture->HWTexture, BackTextureH->HWTexture, CausticTexture->HWTexture);
        Draw(tech, shader, 1, channel);
    }
}

// To read one texel for each pixel takes half the time of smoothing two pictures anew in every frame.
bool AquaBack::PackForScreen() {
    Gpu& gpu = *geo.context3D;
    const auto pixels = [&](int length) { return int(std::lround(length * gpu.PixelScale())); };
    // All that the packed texture depends on. A picture loaded anew or a window of another size
    // differs here and leads to a new packing.
    const Packing wanted{BackTexture->HWTexture, BackTextureH->HWTexture, pixels(geo.lWidth),
                         pixels(geo.lHeight)};
    // What is wanted is noted before the texture is made. If that fails, the following frames find
    // the same packing with an empty texture and return false at once, without trying again.
    if (std::exchange(Packed, wanted) == wanted) return bool(PackedTexture);
    // Released before the new one is made, so that both never need room at the same time.
    if (PackedTexture) gpu.Release(PackedTexture);
    PackedTexture = gpu.CreateTexture(wanted.width, wanted.height, true, false);
    if (!PackedTexture) return false;
    const float channel[] = {ChannelPart(0), ChannelPart(1), ChannelPart(2), 0};
    gpu.SetRenderToTexture(PackedTexture);
    geo.SetTextures(wanted.picture, wanted.map);
    Draw(tech, PackShader, 1, channel);
    // Render goes on to draw with this texture on the screen, and a texture can't be read while it
    // is the target.
    gpu.SetRenderToBackBuffer();
    return true;
}

void AquaBack::RenderInWindow(double alpha) {
    if (!CanDraw()) return;
    // Fills registers 3 and 4, four reals each: first the edges, then the channel of the map.
    const float edges_and_channel[] = {0.5f, 2, 1, 0.2f, ChannelPart(0), ChannelPart(1), ChannelPart(2), 0};
    geo.SetTextures(BackTexture->HWTexture, BackTextureH->HWTexture, CausticTex[lCurrentCaustic]->HWTexture);
    Draw(geo.NewTech("font"), geo.NewShader("aqua_planar_back_2_gradient_alpha_packed_caustic"), alpha,
         edges_and_channel);
}

// Registers 0 to 2 are the same for all shaders here; `rest` follows from register 3 and may be
// empty.
void AquaBack::Draw(GTech* tech, GShader* shader, double alpha, std::span<const float> rest) {
    geo.SetTech(tech);
    geo.SetShader(shader);
    geo.SetStreams(quad, {{0, 3}, {3, 2}});
    geo.context3D->SetFragmentConstants(
        0, Pack(Register{0.5, 0, 0, fTime * kDriftSpeed},  // strength of the light, its drift
                Register{0.7, 0.8},                        // its scale
                ColorRegister(dwCurrentBackColorMult, alpha)));
    geo.context3D->SetFragmentConstants(3, rest);
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, 2);
    geo.dwTrianglesRendered += 2;
    geo.dwObjectsRendered++;
}
