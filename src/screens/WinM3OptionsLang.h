// The choice of the game's language. It stays open, so that the player sees the new texts around it.
#pragma once

#include <vector>

#include "screens/WinM3Dialog.h"

class WinM3OptionsLang : public WinM3Dialog {
public:
    explicit WinM3OptionsLang(GeoS& geo);

    void Update();  // captions in the new font; the current language in green
    void OnButtonClick(WinG* win) override;

    std::vector<std::shared_ptr<WinButton>> ButtonsList;

private:
    void MakeButton(const char* label, const char* lang_id);
    bool IsCurrent(const WinButton& button) const;
};
