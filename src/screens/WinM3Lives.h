// The heart in the upper left corner: the player's lives, and the time until the next one. Without a life it
// offers to buy some; while lives are unlimited it shows for how long.
#pragma once

#include <memory>

#include "ui/WinG.h"

class WinButton;
class WinText;

class WinM3Lives : public WinG {
public:
    explicit WinM3Lives(GeoS& geo);

    void Update();       // from the player's counters
    void UpdateTimer();  // once a second
    void OnButtonClick(WinG* win);
    void ProcessClick(int x, int y) override;

    std::shared_ptr<WinText> winVal;          // none while lives are unlimited
    std::shared_ptr<WinButton> winAddButton;  // only without a life
    std::shared_ptr<WinButton> winTimer;      // none with all lives
    bool bUnlimLivesImage = false;

    static constexpr int lRefWidth = 128, lRefHeight = 128;
    static constexpr int lRefOffsetX = 16, lRefOffsetY = 16;  // from the left and the upper edge

private:
    void UpdateVal();
    void UpdateLivesImage();
    void UpdateAddButton();
    void SetTimerVal(int seconds);
};
