// What is new in the game: one picture, with its message over it in the player's language.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3News : public WinM3Dialog {
public:
    explicit WinM3News(GeoS& geo);

    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinG> winImage;
};
