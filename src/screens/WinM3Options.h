// The options button of the main screen, and the grid of switches and dialogs that it opens above itself.
// Nothing of it works during the tutorial.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/WinG.h"

class WinButton;

class WinM3Options : public WinG {
public:
    explicit WinM3Options(GeoS& geo);

    void Update();             // sizes and places, for the screen as it is now
    void ShowButtons(bool v);  // and the switches as they stand
    void OnButtonClick(WinG* win);
    void ProcessClick(int x, int y) override;
    void ToggleMusic();
    void ToggleSound();

    WinClick pVudaOnButtonClick;  // the game core's, for the level editor

    bool bShowButtons = false;
    int lButtonSize = 0;                                  // pixels
    std::vector<std::shared_ptr<WinButton>> ButtonsList;  // two to a row, upwards

private:
    void AddButton(const std::string& command, const std::string& image, const std::string& image_off);
    void ShowSwitch(WinButton& button, bool v);
};
