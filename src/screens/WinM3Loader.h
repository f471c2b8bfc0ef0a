// The loading screen: it covers everything, with a thin bar along the lower edge, until the game is ready to
// be seen. Then it fades out and closes itself.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/WinG.h"

class GBitmap;

class WinM3Loader : public WinG {
public:
    explicit WinM3Loader(GeoS& geo);

    // Names in the folder of the interface, between blanks or commas. Until they are given, the screen stays.
    void SetInterfacePreloadImages(const std::string& text);
    void ProcessFrame(bool bProcessList = true) override;

    std::shared_ptr<WinG> winProgressBack, winProgress;  // only where the game is an app

    std::vector<std::string> PreloadFilesList;
    std::vector<std::shared_ptr<GBitmap>> PreloadBitmapsList;  // as asked for, in the same order
    bool bProcessPreload = false;                              // pictures are waited for
    bool bPreloadFilesListProcessed = false;                   // their loads have been started

    bool bFadeOut = false;
    double fFadeTime = 0;  // seconds
    static constexpr double fFadeTimeMax = 1;

private:
    void StartPreload();
    void ProcessPreload();
    void ProcessFadeOut();
};
