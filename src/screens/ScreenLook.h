// What the screens share in looks: the fills of buttons and panels, the picture of a goal, a time as text.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

class ItemDesc;
class WinButton;
class WinClick;
class WinG;

enum class ButtonColor {
    Green,  // goes ahead: OK, buy, "+"; also marks what is chosen
    Red,    // gives something up; badges
    Grey,   // neither
    Blue,   // leaves everything as it is: cancel
};

inline constexpr uint32_t kCaptionHalo = 0x042A34;  // behind the light letters on buttons

void SetButtonFill(WinG& win, ButtonColor color);  // with round corners
void SetPanelFill(WinG& win);                      // the blue ground of texts in a dialog
void SetLocked(WinG& win);                         // pale: a later level unlocks it

// A square picture that fades with its window. The size is in pixels; the caller places it.
std::shared_ptr<WinG> NewPicture(WinG& parent, const std::string& file, double size);

// The red cross in the upper right corner
std::shared_ptr<WinButton> NewCloseButton(WinG& window, const std::string& command, WinClick onClick,
                                          double ref_size = 90);

// The token that a goal asks for; dark grey when there is no such token. Without bOvIcon the token's own
// atlas cell shows, also where another one stands for it.
void SetGoalPicture(WinG& win, int token_id, bool bOvIcon = true);
// The same for a description: a picture of its own, if there is one, or else its atlas cell.
void SetTokenPicture(WinG& win, const ItemDesc& desc, const std::string& picture, bool bOvIcon);

std::string TimeText(int seconds);  // 1:05, 90:00
