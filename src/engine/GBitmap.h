// One picture file on its way into memory: loading, decoding, further tries, a picture to fall back on.
// Shared by file name through GeoS::LoadImage; textures are made from it.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/Bitmap.h"
#include "platform/Transport.h"

class GeoS;

class GBitmap {
public:
    explicit GBitmap(GeoS& geo);

    // Starts loading at once. bFullPath: the name is a web address, not a name in the data folder.
    void SetImage(const std::string& name, bool bFullPath = false, int tries = -1,
                  const std::string& fallback = "");
    // The same, but the load waits until ProcessSequentialLoad starts it.
    void SetSequentialLoad(const std::string& name, bool bFullPath = false, int tries = -1,
                           const std::string& fallback = "");
    void ProcessSequentialLoad();

    // Without a file, or instead of it
    void CopyImageFromBitmap(std::shared_ptr<const Bitmap> picture);  // null: nothing
    void FlipW();                                                     // left to right

    bool IsFinished() const { return bLoaded || bError; }
    std::shared_ptr<const Bitmap> GetBitmapData() const { return bitmapData; }  // null until loaded
    uint32_t GetPixel(int x, int y) const;                                      // 0xRRGGBB

    std::string sFilename;  // as asked for, also while the fallback loads
    bool bFullPath = false;
    bool bLoaded = false;
    bool bError = false;
    bool bSetImageFailed = false;           // its address was refused
    bool bSequentialLoad = false;           // waits, or waited, for its turn
    bool bSequentialLoadProcessed = false;  // and has had it
    bool bTextureUpdate = false;            // a texture waits for this image
    int lWidth = 0, lHeight = 0;
    std::function<void(GBitmap&)> pOnLoaded;

private:
    void Start(const std::string& name, bool bFullPath);
    void OnReply(const FetchReply& reply, std::shared_ptr<const Bitmap> picture);
    void SetPicture(std::shared_ptr<const Bitmap> picture);
    void OnError(const std::string& reason, bool tryAgain);
    int64_t TimeLeft() const;  // milliseconds

    GeoS& geo;
    int lRetry;  // tries left after the current one
    int64_t lStartTime = 0;
    std::string sErrorImageFallback;
    std::shared_ptr<const Bitmap> bitmapData;
    std::shared_ptr<const void> request;  // replies to earlier ones find theirs gone
};
