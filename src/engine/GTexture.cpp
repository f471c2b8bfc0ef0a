/*
 * Turns pictures, raw bytes, block-compressed files or nothing but a size into GPU textures. Each
 * way first frees the GPU side, which also clears bValid, then checks its input, creates the
 * texture and uploads; bValid is set only at the end. The sources stay in bitmapData or byteData,
 * so that OnInit3D can choose the same way again after a new context, and Update can send them
 * once more. Pictures are halved when geo.lForceMip says so, while the source keeps its full size.
 */
#include "engine/GTexture.h"

#include <algorithm>
#include <bit>

#include "engine/GeoS.h"
#include "platform/Log.h"
#include "shaders/BlockTexture.h"

namespace {

// Over black, so without transparency.
Bitmap Opaque(Bitmap picture) {
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x) {
            uint8_t* texel = picture.Row(y) + 4 * size_t(x);
            // A value of 200 with alpha 128 becomes 200 * 128 / 255 = 100.
            for (int c = 0; c < 3; ++c) texel[c] = uint8_t(texel[c] * texel[3] / 255);
            texel[3] = 255;
        }
    return picture;
}

Bitmap Halved(const Bitmap& picture) {
    return picture.Scaled(std::max(1, picture.Width() / 2), std::max(1, picture.Height() / 2), false);
}

}  // namespace

GTexture::~GTexture() {
    // A texture released before, as ~GeoS does with its whole list, no longer calls the engine.
    if (!IsReleased()) geo.ReleaseTexture(*this);
}

uint32_t GTexture::Power2ClosestMin(uint32_t n) {
    return std::bit_floor(n);
}

uint32_t GTexture::Power2ClosestMax(uint32_t n) {
    // For 300, `below` is 256 and the result 512; 256 stays as it is.
    const uint32_t below = Power2ClosestMin(n);
    return below == n ? below : 2 * below;
}

// --- From pictures

bool GTexture::Make(std::shared_ptr<const Bitmap> picture, bool mips, std::shared_ptr<const Bitmap> alpha) {
    FreeGpu();
    bitmapData = nullptr;
    bMips = mips;
    if (!picture) return false;
    lSrcBitmapWidth = picture->Width();
    lSrcBitmapHeight = picture->Height();
    const int width = int(Power2ClosestMax(lSrcBitmapWidth));
    const int height = int(Power2ClosestMax(lSrcBitmapHeight));
    const bool fits = width == lSrcBitmapWidth && height == lSrcBitmapHeight;
    // bitmapData stays null, so a refused picture isn't kept for OnInit3D.
    if (!fits && lConvertSizeToPower2Mode == kPower2Refuse) return false;

    if (!fits && lConvertSizeToPower2Mode == kPower2Rescale) {
        auto scaled = std::make_shared<Bitmap>(Opaque(picture->Scaled(width, height, true)));
        if (alpha) scaled->CopyRedToAlpha(Opaque(alpha->Scaled(width, height, true)));
        picture = scaled;
    } else if (!fits || alpha) {
        // Padding: a 300x200 picture lies at 0, 0 on an opaque black 512x256. A fitting picture
        // comes here too if it has an alpha picture, since the source is const and the mask needs
        // a copy.
        auto composed = std::make_shared<Bitmap>(width, height, 0xFF000000);
        composed->Copy(*picture, 0, 0);
        // The mask is brought to the size of the picture and not of the padded canvas, so that
        // both still cover each other.
        const bool bSameSize =
            alpha && alpha->Width() == lSrcBitmapWidth && alpha->Height() == lSrcBitmapHeight;
        if (alpha)
            composed->CopyRedToAlpha(bSameSize ? *alpha
                                               : alpha->Scaled(lSrcBitmapWidth, lSrcBitmapHeight, true));
        picture = composed;
    }
    bitmapData = picture;
    return MakeFromPicture();
}

bool GTexture::MakeFromPicture() {
    // Create can raise lForceMip while it runs, so the value used for these sides is kept for the
    // comparison below.
    const int forcedMip = geo.lForceMip;
    lWidth = bitmapData->Width();
    lHeight = bitmapData->Height();
    // With 1, 512x256 becomes 256x128; a picture with a side of 1 isn't halved.
    for (int i = 0; i < forcedMip && lWidth > 1 && lHeight > 1; ++i) {
        lWidth /= 2;
        lHeight /= 2;
    }
    if (!Create(HWTexture, bMips)) return false;
    if (geo.lForceMip != forcedMip) {  // all pictures are being halved just now: its turn comes
        FreeGpu();
        return false;
    }
    return SetUploaded(Upload());
}

// --- From bytes

bool GTexture::MakeFromByteArray(std::shared_ptr<Bytes> bytes, int width, int height) {
    FreeGpu();
    byteData = nullptr;
    lWidth = lSrcBitmapWidth = width;
    lHeight = lSrcBitmapHeight = height;
    // The sign is tested by itself, because Is2 takes an unsigned number and the lowest int would
    // pass there as a power of two.
    if (width <= 0 || height <= 0 || !Is2(width) || !Is2(height)) {
        geo.Log("Error: attempt to create not power 2 texture from byte array");
        return false;
    }
    // Four bytes a texel. Dividing avoids an overflow of width * height * 4: for 64x64, 16384 / 4
    // / 64 = 64 is just enough.
    if (!bytes || bytes->size() / 4 / width < size_t(height)) {
        geo.Log("Error: too few bytes for texture " + sFilename);
        return false;
    }
    byteData = std::move(bytes);
    return Create(HWTexture, false) && SetUploaded(UploadFromByteArray());
}

bool GTexture::MakeRenderTexture(int width, int height) {
    FreeGpu();
    bOptimizeForRenderToTexture = true;
    lWidth = width;
    lHeight = height;
    bValid = Is2(width) && Is2(height) && Create(HWTexture, false);
    return bValid;
}

void GTexture::LoadSDXT(const std::string& filename) {
    bSDXT = true;
    geo.LoadFile(filename, [this, life = Life()](std::shared_ptr<Bytes> bytes) {
        if (!life.expired()) onSDXTDataLoad(std::move(bytes));
    });
}

bool GTexture::onSDXTDataLoad(std::shared_ptr<Bytes> bdata) {
    FreeGpu();
    byteData = std::move(bdata);
    if (!byteData) return false;
    const BlockTexture blocks = ReadBlockTexture(*byteData);
    lWidth = lSrcBitmapWidth = blocks.across;
    lHeight = lSrcBitmapHeight = blocks.down;
    if (!blocks.HasPowerOf2Sides()) {
        geo.Log("Error: attempt to create not power 2 texture from byte array");
        return false;
    }
    if (blocks.codes.empty()) {
        Trace("Too short for its size: " + sFilename);
        return false;
    }
    return Create(HWTexture, false) && Create(SDXTHWTexture, false) &&
           SetUploaded(geo.context3D->UploadBytes(HWTexture, 0, blocks.codes) &&
                       geo.context3D->UploadBytes(SDXTHWTexture, 0, blocks.endColours));
}

// --- The GPU side

bool GTexture::Create(GpuTexture& texture, bool mips) {
    if (!geo.context3D) return false;
    texture = geo.CreateTexture(lWidth, lHeight, bOptimizeForRenderToTexture, mips);
    if (!texture)
        geo.DevLog(
            (bOptimizeForRenderToTexture ? "error_on_system texture_create: " : "error_on_texture_create: ") +
            WithoutQuery(sFilename) + " [ " + std::to_string(lWidth) + "x" + std::to_string(lHeight) + " ]");
    return bool(texture);
}

// The picture at the texture's size, which may have been halved, and its mip levels.
bool GTexture::Upload() {
    if (byteData) return UploadFromByteArray();
    if (!geo.context3D || !bitmapData || !HWTexture) return false;
    // Comparing widths is enough below, since MakeFromPicture halves both sides together.
    std::shared_ptr<const Bitmap> level = bitmapData;
    while (level->Width() > lWidth) level = std::make_shared<Bitmap>(Halved(*level));
    if (!geo.context3D->UploadPicture(HWTexture, 0, *level)) return false;
    // Down to 1x1: 256x64 gets levels 1 to 8.
    for (int i = 1; bMips && (level->Width() > 1 || level->Height() > 1); ++i) {
        level = std::make_shared<Bitmap>(Halved(*level));
        geo.context3D->UploadPicture(HWTexture, i, *level);
    }
    return true;
}

bool GTexture::UploadFromByteArray() {
    return geo.context3D && byteData && HWTexture && geo.context3D->UploadBytes(HWTexture, 0, *byteData);
}

bool GTexture::SetUploaded(bool isUploaded) {
    bValid = isUploaded;
    Trace((isUploaded ? "make tex: " : "The GPU took no picture for ") + WithoutQuery(sFilename));
    return isUploaded;
}

void GTexture::Update() {
    // A block texture is left out: Upload would send its whole file as plain texels.
    if (bValid && !bSDXT) Upload();
}

bool GTexture::HasSource() const {
    return bOptimizeForRenderToTexture || byteData || bitmapData;
}

bool GTexture::HasFailed() const {
    const bool waits = bRestoreDue && HasSource();  // after a loss of the context, for its turn
    // Only textures that load through g_bitmap can fail in this sense; with a separate alpha
    // picture, both loads must have ended.
    return !bValid && !waits && g_bitmap && g_bitmap->IsFinished() &&
           (!g_bitmap_alpha || g_bitmap_alpha->IsFinished());
}

void GTexture::OnInit3D() {
    FreeGpu();
    if (!geo.context3D || !HasSource()) return;
    if (bOptimizeForRenderToTexture) {
        MakeRenderTexture(lWidth, lHeight);
    } else if (bSDXT) {
        // This kind keeps its file in byteData too, so it has to be told apart before the plain
        // bytes.
        onSDXTDataLoad(byteData);
    } else if (byteData) {
        // Passed by value: this copy of the pointer keeps the bytes while the callee clears the
        // member.
        MakeFromByteArray(byteData, lWidth, lHeight);
    } else {
        MakeFromPicture();
    }
}

void GTexture::FreeGpu() {
    for (GpuTexture* texture : {&HWTexture, &SDXTHWTexture}) {
        if (!*texture) continue;
        if (geo.context3D) geo.context3D->Release(*texture);
        --geo.lHWTexturesNum;
        *texture = {};
    }
    bValid = bRendered = false;
}

void GTexture::Release() {
    if (IsReleased()) return;
    FreeGpu();
    bitmapData = nullptr;
    byteData = nullptr;
    g_bitmap = g_bitmap_alpha = nullptr;
    Core::Release();
}
