// Asks whether the player really wants to leave the level. The level goes on behind it.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3OptionsLevelExit : public WinM3Dialog {
public:
    explicit WinM3OptionsLevelExit(GeoS& geo);

    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinText> winGameServiceText;  // the question
    std::shared_ptr<WinButton> winGSButton;       // quit
    std::shared_ptr<WinButton> winContButton;     // continue

private:
    std::shared_ptr<WinButton> MakeButton(ButtonColor color, const char* sid, const char* command,
                                          int number);
};
