// The part of the game core that shows the heads-up display: buttons around the tank, counters, lives, stars.
// It leaves the screen after some seconds without a touch and comes back with the next one.
#pragma once

#include <vector>

#include "game/Game.h"

class WinButton;
class WinM3AquariumSP;
class WinM3Coins;
class WinM3Lives;
class WinM3Options;
class WinM3PlayButton;
class WinText;

class Hud : public virtual Game {
public:
    void MakeHud();         // in drawing order; the frames lay it out
    void UpdateHud();       // figures and places, after a change of the player's state
    void UpdateCounters();  // figures alone
    void ResizeHud();       // for a screen of another size
    void ShowHud(bool v);
    void ResetIdleTime() override;
    bool IsIdle() const { return bIdle; }  // nobody has touched anything for some seconds

    // Every frame, in this order
    // Busy: something is going on that the player watches. True in the frame in which nobody has touched
    // anything for long enough.
    bool ProcessIdle(bool bBusy);
    void ProcessIdleSlide();
    void ShowFrameRate();
    void PlaceHudEveryFrame(bool bFoodButton);

    std::shared_ptr<WinM3PlayButton> winPlay;
    std::shared_ptr<WinM3Options> winEdit;  // the options button
    std::shared_ptr<WinButton> winAchievButton, winSocialButton, winLeaderboardButton;
    std::shared_ptr<WinButton> winShopButton, winAquariumsButton, winFoodButton;
    std::shared_ptr<WinM3Coins> winCoins, winGems;
    std::shared_ptr<WinM3Lives> winLives;
    std::shared_ptr<WinM3AquariumSP> winSP;
    std::shared_ptr<WinText> winFps;

private:
    std::shared_ptr<WinButton> NewHudButton(const char* image, const char* command, double size);
    std::vector<WinG*> HudWindows() const;  // those that are hidden during a level
    void PlaceHud();                        // what UpdateCounters and the slide move

    enum IdleHideMode { HUD_STILL = 0, HUD_HIDING = 1, HUD_SHOWING = 2 };
    double fIdleTime = 0;
    static constexpr double fIdleTimeMax = 4;
    bool bIdle = false;
    int lIdleHideMode = HUD_STILL;
    double fIdleHideTime = 0;
    static constexpr double fIdleHideTimeMax = 0.3;
    double fIdleHideBlend = 0;                    // 0 shown, 1 hidden
    double hide_offset_0 = 0, hide_offset_1 = 0;  // pixels, of the left and the right side

    // Sizes of the display's buttons on a screen 1080 high
    static constexpr double fButtonRelSize = 192;
    static constexpr double fButtonRelOffset = 8;
    static constexpr double fButtonSizeScale1 = 0.65;
};
