// A message with a dolphin that looks over its upper right corner. It fades in with each new text.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3MessageBase : public WinM3Dialog {
public:
    WinM3MessageBase(GeoS& geo, double ref_min_height);

    virtual void SetText(const std::string& text);
    void ProcessFrame(bool bProcessList = true) override;
    void OnButtonClick(WinG* win) override;  // tells the tutorial, then the game core

    std::shared_ptr<WinText> winTextBlock;
    std::shared_ptr<WinG> winIcon;  // the dolphin

    int lRefWidth = 800;
    int lRefHeight;  // the least height

    static constexpr double fAnimateTimeMax = 0.5;  // seconds
    double fAnimateTime = 0;                        // since the last text

protected:
    std::shared_ptr<WinButton> NewButton(ButtonColor color, const std::string& label,
                                         const std::string& command, double ref_width, double ref_height,
                                         double font_part);
};
