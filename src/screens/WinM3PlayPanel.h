// The column beside the board: the way out of the level, the goals, the turns or the time left, the tools and
// the prism's charge. It only shows: the board, the server client and the dialogs tell it every change.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "match3_view/M3PanelListener.h"

class WinButton;
class WinM3Energy;
class WinM3Map;
class WinM3PlayPanelBonus;
class WinM3PlayPanelTask;
class WinText;

class WinM3PlayPanel : public M3PanelListener {
public:
    // Places itself in the lower left corner of the screen. The level may still be missing on the board.
    WinM3PlayPanel(GeoS& geo, const WinM3Map* winmap);

    // --- What the board tells
    void SetTurns(int value, bool bTimeLevel = false) override;  // turns, or seconds
    void SetTaskIcon1(int token_id) override;                    // 0: the level has no such goal
    void SetTaskIcon2(int token_id) override;
    void SetTaskProgress1(int progress, int total) override;
    void SetTaskProgress2(int progress, int total) override;
    void ClearChecks() override;
    void SetCharge(double part) override;
    void SetChargeGlow() override;
    void SelectBonus(int code) override;  // a selected one is put back
    void UpdateBonusState(int code) override;

    void OnButtonClick(WinG* win);
    void ProcessClick(int, int) override {}  // a tap beside the buttons ends here

    bool bTimeLevel = false;
    std::shared_ptr<WinButton> winButtonOptions;  // leaves the level
    std::shared_ptr<WinM3PlayPanelTask> winTask1, winTask2;
    std::shared_ptr<WinG> winTurnsIcon;
    std::shared_ptr<WinText> winTurns;
    std::vector<std::shared_ptr<WinM3PlayPanelBonus>> BonusList;  // harpoon, trident, glove
    std::shared_ptr<WinM3Energy> winChargeBack;

    static constexpr int lRefHeight = 1050;

private:
    void AddOptionsButton();
    void AddBack();
    void AddBonusButton(int code, const std::string& image);  // without ".png"
    void ShowTurnsIcon();
    void SetTaskIcon(std::shared_ptr<WinM3PlayPanelTask>& task, int token_id, double ref_y);
};
