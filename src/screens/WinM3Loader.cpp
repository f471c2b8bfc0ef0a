/*
 * Runs a sequence of stages from ProcessFrame: wait for the background picture, start the preloads
 * once, count them until the game is ready, then fade out and close. bProcessPreload,
 * bPreloadFilesListProcessed and bFadeOut mark the stage. Without a call of
 * SetInterfacePreloadImages the sequence stops after the first stage.
 */
#include "screens/WinM3Loader.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/GBitmap.h"
#include "engine/GeoS.h"
#include "engine/Parser.h"
#include "game/Game.h"
#include "records/CDictionary.h"

WinM3Loader::WinM3Loader(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetSize(geo.lWidth, geo.lHeight);
    SetBackColor(0x000000);
    SetShader("sprite_copy_a");
    SetTech("font");
    SetImage("interface/loader_back.jpg");
    if (!geo.bMobile) return;

    // At least 2 pixels, because the bar is one pixel lower than its background and would
    // otherwise vanish.
    const int height = std::max(ToInt(0.0125 * lHeight), 2);
    winProgressBack = NewChild<WinG>();
    winProgressBack->SetSize(lWidth, height);
    winProgressBack->Move(0, lHeight - height);
    winProgressBack->SetBackColor(0x000000, 0.5);
    winProgress = NewChild<WinG>();
    winProgress->SetSize(0, height - 1);
    winProgress->Move(0, lHeight - height + 1);
    winProgress->SetBackColor(0xB7FF2B, 0.9);
}

void WinM3Loader::SetInterfacePreloadImages(const std::string& text) {
    bProcessPreload = true;
    // These sixteen, caustic0.jpg to caustic15.jpg, go in before the named ones, so the list is
    // not empty even if the text is.
    for (int i = 0; i < 16; ++i) PreloadFilesList.push_back("caustic/caustic" + std::to_string(i) + ".jpg");
    Parser names(text);
    while (!names.IsEOF()) PreloadFilesList.push_back("interface/" + names.GetToken());
}

void WinM3Loader::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    const bool bPictureFailed = WinTexture && WinTexture->HasFailed();
    // A picture that failed counts as settled, or else it would hold the loading screen for good.
    if (!IsImageLoaded() && !bPictureFailed) return;
    geo.SetLogo(false);  // the same picture: this window shows it from now on
    if (bProcessPreload && !bPreloadFilesListProcessed) return StartPreload();
    if (bProcessPreload) ProcessPreload();
    if (bFadeOut) ProcessFadeOut();
}

void WinM3Loader::StartPreload() {
    bPreloadFilesListProcessed = true;
    for (const std::string& file : PreloadFilesList) PreloadBitmapsList.push_back(geo.LoadImage(file));
    geo.KeptImages = PreloadBitmapsList;
    bProcessPreload = !PreloadBitmapsList.empty();
}

void WinM3Loader::ProcessPreload() {
    const int all = int(PreloadBitmapsList.size());
    const int done = int(std::count_if(PreloadBitmapsList.begin(), PreloadBitmapsList.end(),
                                       [](const auto& image) { return image->IsFinished(); }));
    const bool bState = Game::me->bServerStateLoaded;
    const bool bTexts = geo.Dict && geo.Dict->bInitialized;
    // The tank opens with all that lives in it.
    if (done == all && bState && bTexts && Game::me->IsTankLoaded() && geo.HavePicturesCome())
        bFadeOut = true;
    // State and texts count as one step each: with 38 pictures, 20 of them done, and only the
    // state loaded, the bar covers 21/40 of the width. The tank is not counted, so a full bar may
    // still have to wait.
    if (winProgress)
        winProgress->SetSize(double(lWidth) * (done + bState + bTexts) / (2 + all), winProgress->lHeight);
}

void WinM3Loader::ProcessFadeOut() {
    // fFadeTime is still 0 in the first frame of the fade.
    if (fFadeTime == 0) geo.ClearSequentialLoad();
    fFadeTime += geo.fDeltaTime;
    SetImageAlpha(1 - fFadeTime / fFadeTimeMax);
    // This stays the last step, since it closes this very window.
    if (fFadeTime >= fFadeTimeMax) Game::me->OpenLoader(false);
}
