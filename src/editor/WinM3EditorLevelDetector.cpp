/*
 * Runs a picture through the detector frame by frame and turns the result into a level.
 * ProcessFrame has three stages: waiting for the textures, which LoadPictures hands to the
 * detector once they are valid; one detector.Process call per frame; then a single build on the
 * map's board. Finish ends the run, with or without an error, and later frames do only the base
 * window's work. Render draws what the detector has so far over the picture, in the picture's own
 * pixels.
 */
#include "editor/WinM3EditorLevelDetector.h"

#include <algorithm>
#include <utility>

#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/Log.h"
#include "ui/WinText.h"

namespace {

constexpr const char* kLevelPicture = "devshots/lvl_1467.png";
constexpr int kSizeBefore = 512;  // pixels, until the picture is there

std::shared_ptr<GTexture> LoadPicture(GeoS& geo, const std::string& name) {
    return geo.LoadTexture(name, false, false, kPower2Pad, "", 0);
}

// Needs a texture whose bitmap is loaded; LoadPictures calls it only after IsRead has said yes to
// all of them.
LevelDetector::Pixels PixelsOf(const GTexture& texture) {
    return {*texture.bitmapData, texture.lSrcBitmapWidth, texture.lSrcBitmapHeight};
}

}  // namespace

WinM3EditorLevelDetector::WinM3EditorLevelDetector(GeoS& geo, WinM3Map& winmap,
                                                   std::function<void()> onLevelBuilt)
    : WinG(geo),
      winmap(winmap),
      pOnLevelBuilt(std::move(onLevelBuilt)),
      SpriteShader(geo.NewShader("sprite_copy")) {
    SetBackColor(0xA0A0A0);
    WinTexture = LoadPicture(geo, kLevelPicture);
    WinShader = SpriteShader;
    WinTech = geo.NewTech(sTech);
    // One index ties together TokensDesc, TokenTextures and SetToken, and RenderFound looks up
    // textures by entry.id, so the order must be the same everywhere.
    for (size_t i = 0; i < TokenTextures.size(); ++i)
        TokenTextures[i] =
            LoadPicture(geo, "devshots/tokens/" + std::string(LevelDetector::TokensDesc[i].picture));
    winText = NewChild<WinText>();
    winText->bMultyline = winText->bWordWrap = true;
    PlaceInCorner(kSizeBefore, kSizeBefore);
}

void WinM3EditorLevelDetector::PlaceInCorner(int width, int height) {
    constexpr int kEdge = 8;
    SetSize(width, height);
    Move(geo.lWidth - width - kEdge, kEdge);
}

// --- The frame

void WinM3EditorLevelDetector::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (bFinished) return;
    if (!bPicturesReady) {
        bPicturesReady = LoadPictures();
        return;
    }
    detector.Process();
    if (!detector.bDetected) return;
    // The build starts from the largest cell size; the old one is kept so that a picture without a
    // board leaves the map's size as it was.
    const int size = std::exchange(winmap.lNodeRefSize, WinM3Map::lNodeRefSizeMax);  // less, if it has to be
    if (!detector.BuildMapDyDetectedData(winmap.board)) {
        winmap.lNodeRefSize = size;
        Finish("There is no board in the picture.");
        return;
    }
    winmap.PlaceBeside();
    winmap.DetGroundCodes();
    // Finish comes before the callback, so bFinished is already set when the owner hears of the
    // new level.
    Finish();
    if (pOnLevelBuilt) pOnLevelBuilt();
}

void WinM3EditorLevelDetector::Finish(const std::string& error) {
    bFinished = true;
    sError = error;
    if (error.empty()) return;
    Trace("level detector: " + error);
    constexpr int kMargin = 12;
    winText->Move(kMargin, kMargin);
    winText->SetSize(lWidth - 2 * kMargin, lHeight - 2 * kMargin);
    winText->SetColor(0);
    winText->SetText(error, 24);
}

// Whether all are there: then the detector has them. A missing one ends everything.
bool WinM3EditorLevelDetector::LoadPictures() {
    // The check stops at the first texture that isn't valid yet, and is made again each frame
    // until the last one is in.
    if (!std::ranges::all_of(TokenTextures, [this](const auto& texture) { return IsRead(texture); }) ||
        !IsRead(WinTexture))
        return false;
    for (size_t i = 0; i < TokenTextures.size(); ++i) detector.SetToken(i, PixelsOf(*TokenTextures[i]));
    detector.SetLevelImage(PixelsOf(*WinTexture));
    PlaceInCorner(WinTexture->lSrcBitmapWidth, WinTexture->lSrcBitmapHeight);
    // A texture can be larger than the picture in it, and only the picture's share is shown: 700
    // pixels in a texture 1024 wide end at u = 0.68 or so.
    SetUV(0, 0, double(lWidth) / WinTexture->lWidth, double(lHeight) / WinTexture->lHeight);
    return true;
}

bool WinM3EditorLevelDetector::IsRead(const std::shared_ptr<GTexture>& texture) {
    if (texture->HasFailed() && !bFinished)
        Finish(texture->sFilename + " can't be read. makedata --devshots makes it.");
    return texture->bValid;
}

// --- Drawing

void WinM3EditorLevelDetector::Render(bool bProcessList) {
    WinG::Render(bProcessList);
    if (bVisible && !IsReleased() && geo.context3D && bPicturesReady && IsImageLoaded()) RenderFound();
}

void WinM3EditorLevelDetector::RenderFound() {
    constexpr int kThumbnail = 32, kScanMark = 8, kGridMark = 4;
    constexpr float kWhite[] = {1, 1, 1, 1};
    geo.SetTech(WinTech);
    for (const auto& entry : detector.DetectedList) {
        const GTexture& token = *TokenTextures[entry.id];
        if (!token.bValid) continue;
        geo.SetTextures(token.HWTexture);
        geo.context3D->SetFragmentConstants(0, kWhite);
        geo.DisplayRect(screen_pos.x + entry.x, screen_pos.y + entry.y, kThumbnail, kThumbnail, SpriteShader,
                        true,
                        {.u1 = double(token.lSrcBitmapWidth) / token.lWidth,
                         .v1 = double(token.lSrcBitmapHeight) / token.lHeight});
    }
    // A red mark follows the scan until the grid is known, then white ones show its places until
    // detection ends; after that only the thumbnails remain.
    if (!detector.bGridDetected)
        DrawMark(detector.lScanX, detector.lScanY, kScanMark, 0xFF0000);
    else if (!detector.bDetected)
        for (const auto& place : detector.GridPosList) DrawMark(place.x, place.y, kGridMark, 0xFFFFFF);
}

void WinM3EditorLevelDetector::DrawMark(int x, int y, int size, uint32_t color) {
    geo.SetTextures();
    SetVectorColor(color, 1);
    geo.context3D->SetFragmentConstants(0, std::span(VectorData).first(4));
    geo.DisplayRect(screen_pos.x + x, screen_pos.y + y, size, size);
}
