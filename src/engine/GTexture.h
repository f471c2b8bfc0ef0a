// One GPU texture with everything it was made from, so that it can make itself again after a loss of the GPU
// context. GeoS::LoadTexture and its neighbours hand it out, shared by name; once nobody holds it any more,
// it gives its memory back. Test bValid before drawing: a picture may still be loading, or may have failed.
#pragma once

#include <memory>
#include <string>

#include "engine/Core.h"
#include "platform/Bitmap.h"
#include "platform/Gpu.h"
#include "platform/Transport.h"

class GBitmap;
class GeoS;

// What to do with a picture whose sides are no powers of two.
enum PowerOf2Mode { kPower2Refuse = 0, kPower2Pad = 1, kPower2Rescale = 2 };

class GTexture : public Core, public std::enable_shared_from_this<GTexture> {
public:
    GTexture(GeoS& geo, const std::string& filename) : sFilename(filename), geo(geo) {}
    ~GTexture() override;

    // Each returns whether the texture is valid afterwards.
    bool Make(std::shared_ptr<const Bitmap> picture, bool mips = false,
              std::shared_ptr<const Bitmap> alpha = nullptr);  // alpha: its red channel
    bool MakeFromByteArray(std::shared_ptr<Bytes> bytes, int width, int height);
    bool MakeRenderTexture(int width, int height);
    void LoadSDXT(const std::string& filename);  // later: a block-compressed file
    void Update();                               // uploads once more what it was made from

    bool HasSource() const;    // everything that a make needs is there
    bool HasFailed() const;    // its picture has come to nothing: nobody needs to wait for it
    void OnInit3D() override;  // makes it again from what it kept
    void FreeGpu();            // gives the GPU side back and keeps the sources
    void Release() override;   // gives the sources back, too

    static bool Is2(uint32_t n) { return n && !(n & (n - 1)); }
    static uint32_t Power2ClosestMin(uint32_t n);  // the largest power of two that isn't above n; 0 for 0
    static uint32_t Power2ClosestMax(uint32_t n);  // the smallest one that isn't below n; 0 for 0

    const std::string sFilename;  // its name in the registry
    bool bValid = false;
    bool bRendered = false;    // a render target holds a picture; set by whoever draws into it
    bool bRestoreDue = false;  // waits for its turn to be made again
    GpuTexture HWTexture;
    GpuTexture SDXTHWTexture;                       // end colours of a block-compressed texture
    int lWidth = 0, lHeight = 0;                    // texels
    int lSrcBitmapWidth = 0, lSrcBitmapHeight = 0;  // of the picture, before it was padded or rescaled
    std::shared_ptr<const Bitmap> bitmapData;       // as uploaded, but with plain colours

    // How it was asked for
    bool bMips = false;
    bool bOptimizeForRenderToTexture = false;
    int lConvertSizeToPower2Mode = kPower2Refuse;
    std::shared_ptr<GBitmap> g_bitmap;
    std::shared_ptr<GBitmap> g_bitmap_alpha;  // null: the picture has its own alpha, or none

private:
    bool MakeFromPicture();
    bool onSDXTDataLoad(std::shared_ptr<Bytes> bdata);  // null: the load failed
    bool Create(GpuTexture& texture, bool mips);
    bool Upload();
    bool UploadFromByteArray();
    bool SetUploaded(bool isUploaded);

    GeoS& geo;
    std::shared_ptr<Bytes> byteData;
    bool bSDXT = false;
};
