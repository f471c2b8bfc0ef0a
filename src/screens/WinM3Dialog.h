// A framed dialog in the middle of the screen, and the parts that dialogs are made of. Sizes are those on a
// screen 1080 high. It takes every tap on it, so nothing behind it is touched.
#pragma once

#include <memory>
#include <string>

#include "screens/ScreenLook.h"
#include "ui/WinButton.h"
#include "ui/WinStyleBack.h"
#include "ui/WinText.h"

class WinM3Dialog : public WinG {
public:
    enum class Frame {
        Window,   // blue, for what is won or bought
        Message,  // light, for questions and messages
    };
    WinM3Dialog(GeoS& geo, Frame frame, double ref_width, double ref_height);

    virtual void OnButtonClick(WinG* win);  // here "close" ends Game::OpenDialog, the game takes the others

    std::shared_ptr<WinStyleBack> winBack;
    std::shared_ptr<WinButton> winCloseButton;  // none in message boxes
    std::shared_ptr<WinButton> winTab;          // the title, over the upper edge; none in light frames

protected:
    void Resize(double width, double height);  // the frame too, in pixels
    void MoveToCenter();                       // of the screen

    void AddCloseButton(const std::string& command = "close");
    void AddTab(const std::string& title, double ref_font_height = 80);
    std::shared_ptr<WinG> AddPanel(double ref_y, double ref_height);  // the blue ground of texts
    std::shared_ptr<WinG> AddPicture(const std::string& file, double ref_size, double ref_y);
    std::shared_ptr<WinButton> AddButton(ButtonColor color, const std::string& command, double ref_width,
                                         double ref_height);
    // Centred lines in dark letters, broken between words
    std::shared_ptr<WinText> AddParagraph(double ref_width, double ref_height);
    double CenterX(const WinG& win) const { return (lWidth - win.lWidth) / 2.; }

    bool CanPay(int gems);  // false: too few, and the player is told
};
