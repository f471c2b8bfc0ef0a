// The round button that starts a level, with the level's number. It sits in the lower right corner of the
// main screen; the level goal window shows a larger one.
#pragma once

#include <memory>

#include "ui/WinG.h"

class WinText;

class WinM3PlayButton : public WinG {
public:
    explicit WinM3PlayButton(GeoS& geo);

    void SetCustomScale(double scale = 1);
    void Update();  // size, place on the screen, and the current level
    void ProcessClick(int x, int y) override;

    std::shared_ptr<WinText> winVal;
    double fCustomScale = 1;

    static constexpr int lRefWidth = 192, lRefHeight = 192;
    static constexpr int lRefOffsetX = 8, lRefOffsetY = 8;  // from the right and the lower edge of the screen

private:
    void SetVal(int level);
};
