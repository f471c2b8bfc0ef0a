// All achievements, as a strip of cards that is dragged sideways.
#pragma once

#include <vector>

#include "screens/WinM3Dialog.h"
#include "social/WinM3AchievIcon.h"
#include "ui/Scroll.h"

class WinM3Achievements : public WinM3Dialog {
public:
    explicit WinM3Achievements(GeoS& geo);

    void Update();  // counters or prizes have changed

    void OnButtonClick(WinG* win) override;
    void onMouseDown(int x, int y) override;
    void onMouseMove(int x, int y) override;
    void ProcessFrame(bool bProcessList = true) override;

    std::vector<std::shared_ptr<WinM3AchievIcon>> IconsList;
    Scroll scroll{geo, Scroll::ACROSS, Scroll::PUSHED};

private:
    void MakeObjectsList();
    void OffsetUpdate();  // cards out of sight are hidden

    std::shared_ptr<WinG> winStripFrame, winStrip;  // where the cards are seen, and what holds them

    // Pixels
    double step_x = 0;
    int border_offset_x = 0, border_offset_y = 0;
};
