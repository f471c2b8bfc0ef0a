// One picture file on its way into memory: loading, retries, a picture to fall back on. Shared by file name
// through GeoS::LoadImage; textures are made from it.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/Bitmap.h"

class GeoS;

class GBitmap {
public:
    explicit GBitmap(GeoS& geo);

    // Starts loading at once. bFullPath: the name is a web address, not a name in the data folder.
    void SetImage(const std::string& name, bool bFullPath = false, int tries = -1,
                  const std::string& fallback = "");
    // Keeps the arguments until ProcessSequentialLoad starts the load.
    void SetSequentialLoad(const std::string& name, bool bFullPath = false, int tries = -1,
                           const std::string& fallback = "");
    void ProcessSequentialLoad();

    bool IsFinished() const { return bLoaded || bError; }
    std::shared_ptr<const Bitmap> GetBitmapData() const { return bitmapData; }
    uint32_t GetPixel(int x, int y) const;  // 0xRRGGBB

    std::string sFilename;
    bool bLoaded = false;
    bool bError = false;
    bool bFullPath = false;
    bool bTextureUpdate = false;  // a texture waits for this image
    bool bSequentialLoad = false;
    bool bSequentialLoadProcessed = false;
    std::string sl_filename;
    int lRetry;
    int lWidth = 0, lHeight = 0;
    std::function<void(GBitmap&)> pOnLoaded;

private:
    GeoS& geo;
    std::shared_ptr<const Bitmap> bitmapData;
};
