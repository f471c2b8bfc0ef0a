// A goal of the level on the play panel: the token to collect and how many are left, or a check mark. The
// picture swells at every step towards the goal.
#pragma once

#include <memory>

#include "ui/WinG.h"

class WinText;

class WinM3PlayPanelTask : public WinG {
public:
    explicit WinM3PlayPanelTask(GeoS& geo);

    void SetIcon(int token_id);  // 0: none
    void SetProgress(int progress, int total);
    void SetCheck();
    void ClearCheck();
    void CollectAnim();

    void ProcessFrame(bool bProcessList = true) override;

    std::shared_ptr<WinG> winIcon;
    std::shared_ptr<WinText> winProgress;  // none before the first count
    std::shared_ptr<WinG> winIconCheck;    // set exactly while the goal is reached

    bool bCollectAnim = false;
    double fCollectAnimTime = 0;
    static constexpr double fCollectAnimTimeMax = 0.5;  // seconds

private:
    void ShowPulse(double growth, double brightness);  // growth in pixels
};
