/*
 * Brings one picture from a file or a web address into memory and tells pOnLoaded when it is
 * there. Start sends a request whose bytes are decoded in the digest; the reply goes through
 * OnReply either to SetPicture or to OnError, which starts another try, then the fallback, and
 * only then sets bError. Further tries share one time budget, counted from lStartTime. A request
 * counts only as long as its token in `request` lives, so a newer Start or a picture handed in
 * directly silences the older one.
 */
#include "engine/GBitmap.h"

#include <cstdio>
#include <utility>

#include "engine/GeoS.h"
#include "platform/Clock.h"
#include "platform/Log.h"

namespace {
// Anybody can be behind a picture from the web.
constexpr size_t kMaxWebBytes = 8 << 20;
constexpr int kMaxWebSide = 1024;
constexpr int kMaxWebSilence = 4;  // seconds
constexpr int kMaxSide = 16384;
}  // namespace

GBitmap::GBitmap(GeoS& geo) : geo(geo), lRetry(geo.bMobile ? 8 : 200) {}

void GBitmap::SetSequentialLoad(const std::string& name, bool fullPath, int tries,
                                const std::string& fallback) {
    sFilename = name;
    bFullPath = fullPath;
    // A negative number keeps the count that is there, at first the constructor's.
    if (tries >= 0) lRetry = tries;
    sErrorImageFallback = fallback;
    bLoaded = bError = false;
    bitmapData = nullptr;
    bSequentialLoad = true;
    bSequentialLoadProcessed = false;
}

void GBitmap::ProcessSequentialLoad() {
    if (!bSequentialLoad || bSequentialLoadProcessed) return;
    Trace("sload: " + WithoutQuery(sFilename));
    bSequentialLoadProcessed = true;
    lStartTime = geo.platform.clock.Milliseconds();
    Start(sFilename, bFullPath);
}

void GBitmap::SetImage(const std::string& name, bool fullPath, int tries, const std::string& fallback) {
    SetSequentialLoad(name, fullPath, tries, fallback);
    bSequentialLoad = false;
    lStartTime = geo.platform.clock.Milliseconds();
    Start(name, fullPath);
}

int64_t GBitmap::TimeLeft() const {
    return lStartTime + kMaxLoadMilliseconds - geo.platform.clock.Milliseconds();
}

void GBitmap::Start(const std::string& name, bool fullPath) {
    // Replacing the token lets the weak pointers of earlier callbacks expire, and so does the end
    // of this object: a late reply never touches `this`.
    request = std::make_shared<char>();
    bSetImageFailed = false;
    const std::weak_ptr<const void> life = request;
    const auto picture = std::make_shared<Bitmap>();  // the worker's until the reply comes
    FetchRequest fetch{fullPath ? name : geo.sDataDir + name};
    if (fullPath) {
        fetch.maxBytes = kMaxWebBytes;
        fetch.maxMilliseconds = TimeLeft();
        fetch.maxSilentSeconds = kMaxWebSilence;
    }
    // The digest holds the picture and not this object; if decoding fails, the picture stays
    // empty, which OnReply checks.
    fetch.digest = [picture, maxSide = fullPath ? kMaxWebSide : kMaxSide](const Bytes& bytes) {
        if (auto decoded = Bitmap::Decode(bytes, maxSide)) *picture = std::move(*decoded);
    };
    geo.platform.transport.Fetch(std::move(fetch), [this, life, picture](const FetchReply& reply) {
        if (!life.expired()) OnReply(reply, picture);
    });
}

void GBitmap::OnReply(const FetchReply& reply, std::shared_ptr<const Bitmap> picture) {
    const std::string name = WithoutQuery(sFilename);
    bSetImageFailed = reply.refused;
    if (reply.refused) geo.Log("SecurityError [" + reply.error + "] on load object: " + name);
    if (!reply.ok) return OnError(reply.error, !reply.final);
    if (picture->IsEmpty()) return OnError("no picture, or too large", false);
    char size[32];
    std::snprintf(size, sizeof size, "%.3f", picture->Width() * picture->Height() * 4 / 1000.0);
    Trace("loaded: " + name + "  [" + size + "] kb");
    SetPicture(std::move(picture));
}

void GBitmap::SetPicture(std::shared_ptr<const Bitmap> picture) {
    bitmapData = std::move(picture);
    lWidth = bitmapData->Width();
    lHeight = bitmapData->Height();
    bLoaded = true;
    if (pOnLoaded) pOnLoaded(*this);
}

void GBitmap::OnError(const std::string& reason, bool tryAgain) {
    const std::string name = WithoutQuery(sFilename);
    geo.DevLog("error_on_load: " + name + " " + reason);
    // With lRetry at 2, the picture is asked for three times at most, fewer if the time runs out.
    if (tryAgain && lRetry > 0 && TimeLeft() > 0) {
        --lRetry;
        Start(sFilename, bFullPath);
    } else if (!sErrorImageFallback.empty()) {
        // Zero, because another try would ask for sFilename and not for the fallback; the exchange
        // empties the name, so that a failing fallback ends in bError.
        lRetry = 0;
        Start(std::exchange(sErrorImageFallback, ""), false);
    } else {
        geo.Log("Unable to load object:" + name + " (" + reason + ")");
        bError = true;
    }
}

void GBitmap::CopyImageFromBitmap(std::shared_ptr<const Bitmap> picture) {
    if (!picture) return;
    request = nullptr;  // what still loads comes too late
    // A load still waiting in a queue would otherwise start later and replace this picture.
    bSequentialLoadProcessed = true;
    bError = false;
    SetPicture(std::move(picture));
}

void GBitmap::FlipW() {
    if (!bitmapData) return;
    // A new bitmap, because others may hold the old one through GetBitmapData.
    const auto flipped = std::make_shared<Bitmap>(lWidth, lHeight);
    for (int y = 0; y < lHeight; ++y)
        for (int x = 0; x < lWidth; ++x) flipped->SetPixel(x, y, bitmapData->GetPixel(lWidth - 1 - x, y));
    bitmapData = flipped;
}

uint32_t GBitmap::GetPixel(int x, int y) const {
    return bitmapData ? bitmapData->GetPixel(x, y) & 0xFFFFFF : 0;
}
