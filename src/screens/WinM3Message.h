// The game's one message box: a text, an OK button with a command, if wanted a second button and a picture
// under the text. Game::MessageBox opens, fills and closes it.
#pragma once

#include "screens/WinM3MessageBase.h"

class WinM3Map;

class WinM3Message : public WinM3MessageBase {
public:
    explicit WinM3Message(GeoS& geo, WinM3Map* winmap = nullptr);

    // The text first: it lays the box out anew, without a picture. Each SetButton makes the box longer.
    // bAlone: neither button nor picture will follow, so it stands in the middle, and larger.
    void SetText(const std::string& text, bool bAlone = false);
    void SetWidth(double width);  // in pixels, until the next text
    // It says that the text was read, and so does the key Escape. What costs something asks in a WinM3Message2B.
    void SetButton(const std::string& label, const std::string& command);
    void ClearButton();
    void SetExtraButton(const std::string& label, const std::string& command, uint32_t color = 0xE4F66B,
                        ButtonColor back = ButtonColor::Green);
    void ClearExtraButton();
    void SetBottomImage(const std::string& file = "", double width = 0, double height = 0);  // in pixels

    // 0 centre; then around the screen: 1 left middle, 2 top left, 3 top centre, 4 top right, 5 right middle,
    // 6 bottom right, 7 bottom centre, 8 bottom left
    void Align(int code);

    void SetCause(WinG& dialog);  // whose text it is: both go together, until the next text
    void ProcessFrame(bool bProcessList = true) override;
    void ProcessClick(int x, int y) override;

    std::shared_ptr<WinButton> winOk, winExtraButton;
    std::shared_ptr<WinG> winBottomImage;
    bool bGamesService = false;  // its second button signs in and out, and follows what comes of it

    static constexpr int lRefHeight = 300;  // the least
    static constexpr int lOkButtonRefWidth = 170, lOkButtonRefHeight = 90;

private:
    void LayBox(double width, const std::string& text);
    void CenterText();
    void MakeRoom();  // for what joins the text
    bool bTextAlone = false;
    Weak<WinG> pCause;
    bool bCaused = false;
    bool ProcessCommand(const std::string& command) override;
};
