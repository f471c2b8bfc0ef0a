// What the teams' windows share in looks: panels in shades of one blue, and pill-shaped buttons.
#pragma once

#include <memory>
#include <string>

#include "ui/WinButton.h"

class WinStyleBack;
class WinStyleBack2;

void SetPanelStyle(WinStyleBack& back);    // light, the ground of a window
void SetSunkenStyle(WinStyleBack2& back);  // dark, for what lies in it
void SetRimStyle(WinStyleBack2& back);     // laid over a sunken panel, hides what sticks out at its corners

// A box filled from the top down, with half discs for ends until lRoundRect says otherwise; lengths in pixels
std::shared_ptr<WinG> AddBox(WinG& parent, double width, double height, uint32_t top, uint32_t bottom);

enum class PillColor {
    Tab,
    TabChosen,
    Choice,
    Chosen,
    Green,  // goes ahead
    Blue,   // shows more
    Pale,   // nothing to do
    Field,  // to type in
};

// A button in its shallow trough; lengths in pixels
struct Pill {
    double left = 0, top = 0, width = 0, height = 0;  // of the trough
    double inset = 0;                                 // of the button in it
    PillColor color = PillColor::Chosen;
    std::string caption = {};
    double letters = 0;  // their height
    std::string command = {};
};
std::shared_ptr<WinButton> AddPill(WinG& parent, const Pill& pill, WinClick onClick = {});
void SetPillColor(WinButton& button, PillColor color);

std::string MembersText(int members);  // 12/30
