// Builds the level on the board from a picture: data/devshots/lvl_1467.png, with the tokens to look for in
// data/devshots/tokens. Both are for developers only, and made by makedata --devshots. The picture lies in
// the upper right corner of the screen, with what was found so far.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>

#include "editor/LevelDetector.h"
#include "ui/WinG.h"

class WinM3Map;
class WinText;

class WinM3EditorLevelDetector : public WinG {
public:
    // onLevelBuilt: the board is another one now
    WinM3EditorLevelDetector(GeoS& geo, WinM3Map& winmap, std::function<void()> onLevelBuilt);

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    bool bFinished = false;
    std::string sError;  // why there is no level, in the window, too

private:
    bool LoadPictures();
    bool IsRead(const std::shared_ptr<GTexture>& texture);
    void Finish(const std::string& error = "");
    void PlaceInCorner(int width, int height);
    void RenderFound();
    void DrawMark(int x, int y, int size, uint32_t color);

    WinM3Map& winmap;
    const std::function<void()> pOnLevelBuilt;
    LevelDetector detector;
    std::array<std::shared_ptr<GTexture>, LevelDetector::kTokensNum> TokenTextures;
    std::shared_ptr<WinText> winText;
    GShader* SpriteShader;
    bool bPicturesReady = false;
};
