// The card of one achievement: its five cups, the way to the next one with its prize, and, once that is
// reached, the button that collects the prize.
#pragma once

#include <array>
#include <string>

#include "base/ItemDesc.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

class WinM3Lettering;
class WinM3ProgressBar;

class WinM3AchievIcon : public WinG {
public:
    explicit WinM3AchievIcon(GeoS& geo);

    void SetSize(double width, double height) override;  // once, before Set
    void Set(ItemDesc& achiev);                          // as it stands now; the record must stay where it is

    ItemDesc* Desc = nullptr;
    std::shared_ptr<WinButton> winOk;  // collects the prize

private:
    static constexpr int kLevels = 5;
    struct Progress {
        int level = 0;          // whose prizes are collected; kLevels: done
        bool bPending = false;  // the next one is reached, its prize waits
        int counter = 0, target = 0;
    };
    static Progress GetProgress(const ItemDesc& achiev);

    void AddCups();
    void AddBar();
    void AddPrize();
    void AddDescription();
    void AddOkButton();
    std::shared_ptr<WinText> AddLine(double ref_y);

    void SetLine(WinText& line, const std::string& text, double ref_height);
    void SetCups(int lit);
    void SetBar(const Progress& progress);
    void SetPrize(const std::string& amount);
    void SetDescription(const std::string& text, bool bBox);
    void OnButtonClick(WinG* win);

    std::array<std::shared_ptr<WinG>, kLevels> winCups;
    std::shared_ptr<WinText> winName, winPrize, winDesc;
    std::shared_ptr<WinM3ProgressBar> winProgressBack;
    std::shared_ptr<WinM3Lettering> winProgressVal;
    std::shared_ptr<WinG> winPrizeTypeIcon, winDescBack;
};
