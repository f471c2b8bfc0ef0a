// A tool on the play panel: harpoon, trident or glove. A badge shows how many the player owns, or offers to
// buy some. Below the level that unlocks it, it is pale and deaf.
#pragma once

#include <memory>
#include <string>

#include "ui/WinG.h"

class WinButton;

class WinM3PlayPanelBonus : public WinG {
public:
    explicit WinM3PlayPanelBonus(GeoS& geo);

    void Set(int code, const std::string& image, const std::string& image_active);  // after its size
    void Update();                                                                  // the number owned
    void SetActive(bool v);                                                         // picked for the next tap
    void ProcessClick(int x, int y) override;

    int lBonusCode = -1;
    bool bActive = false;
    bool bLocked = false;
    std::shared_ptr<WinButton> winPlusIcon, winValue;  // at most one of the two badges is there

private:
    void ShowBadge(std::shared_ptr<WinButton>& badge, bool v, const std::string& text);

    std::string sImage, sImageA;
};
