// A message with a dolphin that looks over its upper right corner. It fades in with each new text.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3MessageBase : public WinM3Dialog {
public:
    WinM3MessageBase(GeoS& geo, double ref_height);

    void ProcessFrame(bool bProcessList = true) override;
    void OnButtonClick(WinG* win) override;  // the tutorial hears of it first

    std::shared_ptr<WinText> winTextBlock;
    std::shared_ptr<WinG> winIcon;  // the dolphin

    static constexpr int lRefWidth = 800;
    static constexpr double fAnimateTimeMax = 0.5;  // seconds
    double fAnimateTime = 0;                        // since the last text

protected:
    static constexpr double kRefMargin = 64;  // around the text

    void PlaceIcon();  // after a change of the width

    // Lays the text out and starts the fade-in. The text gets as high as its lines; the caller fits the box.
    void LayText(const std::string& text, double ref_font_height);

    // Answers "close" and the like by closing the box; false for what the game core does.
    virtual bool ProcessCommand(const std::string& command) = 0;
};
