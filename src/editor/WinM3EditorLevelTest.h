// The bar along the lower edge of the screen while a level is tested: how the games have ended, a button that
// lets the game play by itself, and the way back, which also puts the level back. With the options for
// developers it has four buttons more, and a network learns from the boards (LevelLearning.h).
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "match3/M3LevelTester.h"
#include "ui/WinG.h"

class LevelLearning;
class WinButton;
class WinM3Map;
class WinText;

class WinM3EditorLevelTest : public WinG {
public:
    WinM3EditorLevelTest(GeoS& geo, WinM3Map& winmap);
    ~WinM3EditorLevelTest() override;

    void OnButtonClick(WinG* win);
    void ProcessFrame(bool bProcessList = true) override;
    void Release() override;

    std::shared_ptr<WinText> winStatsText;
    std::shared_ptr<WinButton> winExitButton, winStartButton;
    std::shared_ptr<WinButton> winLearnButton, winServerConnect, winViewDevSampleN, winViewDevSampleP;

private:
    // Each new button stands to the left of those before it, and moves when their captions change.
    std::shared_ptr<WinButton> AddButton(const std::string& caption, const std::string& command);
    void SetCaption(WinButton& button, const std::string& caption);
    void UpdateCaptions();

    std::unique_ptr<M3LevelTester> tester;  // until the bar closes
    std::unique_ptr<LevelLearning> learning;
    std::vector<std::shared_ptr<WinButton>> ButtonsList;

    // Pixels of every screen
    static constexpr int lLineHeight = 20, lFontH = 18, lGap = 1;
};
