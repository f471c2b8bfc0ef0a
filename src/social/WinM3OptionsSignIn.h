// What the sign-in dialogs have in common: why to sign in, the switch, and who is signed in. They only keep
// the player's wish and hand it on; the outcome comes back through Game::Update.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3OptionsSignIn : public WinM3Dialog {
public:
    std::shared_ptr<WinButton> winGSButton;  // the switch
    std::shared_ptr<WinText> winGSID;        // the account

protected:
    struct Texts {
        const char *info, *on, *off;  // dictionary ids
    };
    static Texts GameServiceTexts(const GeoS& geo);  // of this build's games service
    WinM3OptionsSignIn(GeoS& geo, double ref_height, const Texts& texts, const std::string& command);
    std::shared_ptr<WinText> AddReason(const char* text_id, double y);
    std::shared_ptr<WinButton> AddSwitch(const std::string& command);

    // Signed in, wished for, and the account then
    void ShowState(bool bConnected, bool bWanted, const std::string& account);
    void ShowSwitch(WinButton& button, const char* text_id, bool bOn, const WinText& reason);
    void ToggleGameServices();

    static constexpr double kRefGap = 32;

    const Texts texts;
    std::shared_ptr<WinText> winGameServiceText;
};
