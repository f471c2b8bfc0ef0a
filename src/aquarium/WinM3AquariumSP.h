// The stars of the tank that is shown, with a bar that fills towards the next one. Touching it tells how many
// star points are still missing.
#pragma once

#include <array>

#include "ui/WinG.h"

class WinButton;
class WinM3StarIcon;

class WinM3AquariumSP : public WinG {
public:
    explicit WinM3AquariumSP(GeoS& geo);

    void Update();
    void ProcessClick(int x, int y) override;

    int lRefWidth = 128, lRefHeight = 128;  // on a screen 1080 high
    int lRefOffsetX = 16, lRefOffsetY = 160;
    std::shared_ptr<WinButton> winBarBack;
    std::shared_ptr<WinG> winBar, winBarCap;
    std::array<std::shared_ptr<WinM3StarIcon>, 3> StartList;

private:
    void UpdateBar(double progress);
    void UpdateStars(int stars, double progress);
};
