// A message that asks for one of two answers.
#pragma once

#include "screens/WinM3MessageBase.h"

class WinM3Message2B : public WinM3MessageBase {
public:
    explicit WinM3Message2B(GeoS& geo);

    // A command of "close" or "close_message_box_2b" closes the box. With another one the box does
    // not close itself; the game gets the button.
    void Set(const std::string& text, const std::string& label0, const std::string& command0,
             const std::string& label1, const std::string& command1);

    std::shared_ptr<WinButton> winLoadButton, winContinueButton;  // left, right

    static constexpr int lOkButtonRefWidth = 310, lOkButtonRefHeight = 90;

private:
    // Takes 0 for the left and 1 for the right; the height is settled in Set.
    std::shared_ptr<WinButton> MakeButton(int number);
    void SetButton(WinButton& button, const std::string& label, const std::string& command);
    bool ProcessCommand(const std::string& command) override;
};
