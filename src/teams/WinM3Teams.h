// The teams window: at the left the player's team and five tabs, at the right what belongs to the chosen one.
// That is built anew with each choice.
#pragma once

#include <vector>

#include "teams/WinM3TeamFrame.h"
#include "teams/WinM3TeamWindow.h"

class WinM3TeamIcon;

class WinM3Teams : public WinM3TeamWindow {
public:
    explicit WinM3Teams(GeoS& geo);

    void Init() override { ShowFrame(); }
    void SetActiveTab(int tab);
    void SetTeam(int team_id);  // its badge and name; 0 for none
    void OnButtonClick(WinG* win) override;

    std::vector<std::shared_ptr<WinButton>> TabsList;
    int lActiveTab = 0;
    std::shared_ptr<WinM3TeamFrame> winFrame;  // of the active tab
    std::shared_ptr<WinM3TeamIcon> winTeamIcon;
    std::shared_ptr<WinText> winTeamName;

private:
    void AddTeamPanel(WinG& column);
    void AddTab(WinG& column, const char* label);
    void ShowFrame();

    std::shared_ptr<WinG> winTeamPanel;
};
