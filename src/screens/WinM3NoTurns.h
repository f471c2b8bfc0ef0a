// The dialog after a lost level: how far the player got, and more turns or time for gems.
#pragma once

#include "screens/SlideIn.h"
#include "screens/WinM3Dialog.h"

class M3Board;
class WinM3LineItem;
class WinM3Map;
class WinM3ProgressBar;

class WinM3NoTurns : public WinM3Dialog {
public:
    WinM3NoTurns(GeoS& geo, WinM3Map* winmap);

    void AnimateTo(double x, double y);
    void ProcessFrame(bool bProcessList = true) override;
    void OnButtonClick(WinG* win) override;

    Weak<WinM3Map> winmap;

    std::shared_ptr<WinG> winResultBlock;
    std::shared_ptr<WinM3LineItem> winTask1, winTask2;  // none without such a goal
    std::shared_ptr<WinM3ProgressBar> winProgress;      // of all goals together, below them
    std::shared_ptr<WinG> winAddTurnsIcon;
    std::shared_ptr<WinButton> winOk;
    std::shared_ptr<WinG> winPremIcon;

private:
    std::shared_ptr<WinM3LineItem> AddTask(int token_id, int reached, int total);
    void AddProgress(const M3Board& board);
    void AddContinueButton();
    void ContinueLevel();

    SlideIn entry;
};
