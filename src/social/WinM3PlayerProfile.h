// The name and the portrait under which others see the player. Both count at once; others hear of them when
// the dialog closes.
#pragma once

#include "social/WinM3Portrait.h"
#include "social/WinM3SocialDialog.h"

class WinM3PlayerProfile : public WinM3SocialDialog {
public:
    explicit WinM3PlayerProfile(GeoS& geo);

    void UpdateIcon();  // another portrait has been chosen
    void OnButtonClick(WinG* win) override;
    void OnSoftKeyboard(const std::string& text) override;

    std::string sPlayerNameBuffer;  // as typed so far
    std::shared_ptr<WinM3Portrait> winIcon;
    std::shared_ptr<WinText> winName;

private:
    void AddName();
    void AddButtons();
    void UpdateName(const std::string& text);

    static constexpr int lNameMaxLen = 11;
    std::shared_ptr<WinG> winNameBox;
};
