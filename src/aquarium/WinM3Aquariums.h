// The tank map: all tanks along a winding way, the current one in a ring, closed ones under a lock. The map
// is a little wider than the screen and follows a finger. A pointer over a tank previews its water.
#pragma once

#include <vector>

#include "ui/Scroll.h"
#include "ui/WinG.h"

class WinButton;
class WinM3AquariumIcon;
class WinText;
struct M3Aquarium;

class WinM3Aquariums : public WinG {
public:
    explicit WinM3Aquariums(GeoS& geo);

    void OnButtonClick(WinG* win);
    void ShowWarning(int stars, double hold_time = 3);  // so many open the tank
    bool SetSelectedBack(int tank);  // the water to preview, -1 for none; false: there is no such water

    void onMouseDown(int x, int y) override;
    void onMouseMove(int x, int y) override;
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    std::shared_ptr<WinButton> winCloseButton;
    std::vector<std::shared_ptr<WinM3AquariumIcon>> IconsList;
    std::vector<std::shared_ptr<WinG>> DotsList;
    std::shared_ptr<WinText> winWarning;
    Scroll scroll{geo, Scroll::ACROSS, Scroll::STAYS};

private:
    void AddTank(const M3Aquarium& tank, int place);
    void SetActive(int tank);
    void AddPath();
    void AddDot(double px, double py);
    bool IsOnIcon(double px, double py) const;
    void ShowTank(int tank);
    void OffsetUpdate();
    void ProcessWarning();
    void PlaceWarning();
    void ProcessPreview();

    std::shared_ptr<WinG> winDotsBack, winIconsBack;

    enum WarningMode { WARNING_HOLDS, WARNING_ENTERS, WARNING_LEAVES };
    WarningMode lWarningMode = WARNING_HOLDS;
    double fWarningIdleTime = 0, fWarningFadeTime = 0;  // seconds
    double fWarningY = 0;

    enum PreviewMode { PREVIEW_STILL, PREVIEW_ENTERS, PREVIEW_LEAVES };
    PreviewMode lSelectBackFadeMode = PREVIEW_STILL;
    double fFadeTime = 0;                   // seconds
    int lSelectedBackIndex = -1;            // the tank whose water shows
    int lSelectedImageOnHideComplete = -1;  // the one that waits for it to go
};
