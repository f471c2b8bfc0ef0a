// A message that asks for one of two answers.
#pragma once

#include "screens/WinM3MessageBase.h"

class WinM3Message2B : public WinM3MessageBase {
public:
    explicit WinM3Message2B(GeoS& geo);

    void Set(const std::string& text, const std::string& label0, const std::string& command0,
             const std::string& label1, const std::string& command1);
    void SetText(const std::string& text) override;
    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinButton> winLoadButton, winContinueButton;  // left, right
};
