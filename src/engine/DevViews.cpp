/*
 * Draws test pictures for development and writes test data to storage. The block compression view
 * encodes an image once, then in each call decodes it on the GPU into MeltBufferTexture and shows
 * that on the screen. SaveTestImage stores the bytes which that encoding left in TestByteData.
 */
#include "engine/DevViews.h"

#include <numbers>

#include "engine/GeoS.h"
#include "platform/Codec.h"
#include "platform/Storage.h"
#include "shaders/BlockTexture.h"

void DevViews::DisplaySdf() {
    if (!atlas) atlas = geo.LoadTexture("interface/font_sdf.png");
    // The texture may not be ready yet; a later call draws it once it is.
    if (!atlas->bValid) return;
    const float edge[] = {0.49f, 1, 16, 1};  // where it lies, the highest alpha, how steep it is
    geo.SetTech(geo.NewTech("font_sdf"));
    geo.SetTextures(atlas->HWTexture);
    geo.context3D->SetFragmentConstants(0, edge);
    geo.DisplayRect(0, 0, geo.lHeight, geo.lHeight, geo.NewShader("sdf"), true);
}

void DevViews::DisplayTestIcon3() {
    constexpr double kPi = std::numbers::pi;
    // The phase grows by 0.1 pi for each unit of fDeltaTime, so 20 units make 2 pi.
    waveClock += geo.fDeltaTime * 0.1 * kPi;
    const float constants[] = {0, 0, 0, 1, float(kPi), 0.5f, 100, float(waveClock)};
    geo.SetTech(geo.NewTech("copy"));
    geo.SetTextures();
    geo.context3D->SetFragmentConstants(0, constants);
    geo.DisplayRect(0, 0, geo.lCursorX, geo.lCursorY, geo.NewShader("screen_waves"), true);
}

// --- Block compression

void DevViews::DisplayTestIcon(const std::string& filename) {
    const auto image = geo.LoadImage(filename);
    // Another image makes the encoded textures stale. A null test_icon_tex is the sign for Encode
    // below, which otherwise isn't repeated.
    if (image != test_icon_bmp) test_icon_tex = nullptr;
    test_icon_bmp = image;
    if (!image->bLoaded) return;
    if (!test_icon_tex) Encode(*image);
    if (!test_icon_tex->bValid || !test_icon_tex2->bValid || !MeltBufferTexture->bValid) return;

    geo.SetTech(geo.NewTech("copy"));
    // The melt buffer may still be bound from the last call, and a texture can't be read while it
    // is being drawn into.
    geo.SetTextures();
    geo.context3D->SetRenderToTexture(MeltBufferTexture->HWTexture);
    geo.context3D->Clear(1, 1, 1);
    geo.SetTextures(test_icon_tex->HWTexture, test_icon_tex2->HWTexture);
    geo.context3D->SetFragmentConstants(0,
                                        BlockTextureConstants(test_icon_tex->lWidth, test_icon_tex->lHeight));
    geo.DisplayRect(0, 0, image->lWidth, image->lHeight, geo.NewShader("sprite_copy_sdxt1"), true, {}, 0,
                    image->lWidth, image->lHeight);
    geo.SetTextures();
    // Drawing has to go back to the screen before the melt buffer can serve as a source below.
    geo.context3D->SetRenderToBackBuffer();
    MeltBufferTexture->bRendered = true;

    geo.SetTextures(MeltBufferTexture->HWTexture);
    geo.DisplayRect(0, 0, geo.lCursorX, geo.lCursorX, geo.NewShader("sprite_copy"), true);
}

void DevViews::Encode(const GBitmap& image) {
    test_icon_tex = test_icon_tex2 = MeltBufferTexture = nullptr;  // their names are wanted again
    // Kept as a member because SaveTestImage writes these same bytes later.
    TestByteData = EncodeBlockTexture(*image.GetBitmapData(), 0);
    const BlockTexture blocks = ReadBlockTexture(TestByteData);
    const auto texture = [&](const char* name, std::span<const uint8_t> texels) {
        // Both textures are blocks.across by blocks.down in size, while the melt buffer has the
        // full size of the image.
        return geo.NewTextureFromByteArray(name, std::make_shared<Bytes>(texels.begin(), texels.end()),
                                           blocks.across, blocks.down);
    };
    test_icon_tex = texture("test_sdxt", blocks.codes);
    test_icon_tex2 = texture("test_sdxt_lts", blocks.endColours);
    MeltBufferTexture = geo.NewRenderTexture("melt_buffer", image.lWidth, image.lHeight);
}

// --- Files

void DevViews::SaveTestImage() {
    // DataLoader runs LzmaDecompress on files with this extension, so the data has to be packed
    // the same way.
    geo.platform.storage.Write("test_image.sdxt", LzmaCompress(TestByteData));
}

void DevViews::CompressAndSaveData(const std::string& filename, std::span<const uint8_t> data) {
    // Without a separator find_last_of gives npos, and npos + 1 wraps to 0, so the whole name
    // stays. "maps/a.bin" is stored as "a.bin.z".
    const std::string name = filename.substr(filename.find_last_of("/\\") + 1);
    geo.platform.storage.Write(name + ".z", ZlibCompress(data));
}
