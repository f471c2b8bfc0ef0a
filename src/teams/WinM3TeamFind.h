// The fourth tab: every team, those for advanced players first, and a field for a name
// to search. Nothing searches yet.
#pragma once

#include "teams/WinM3TeamListFrame.h"

class WinText;

class WinM3TeamFind : public WinM3TeamListFrame {
public:
    explicit WinM3TeamFind(GeoS& geo) : WinM3TeamListFrame(geo, Buttons::Above) {}

    void Init() override;
    void OnButtonClick(WinG* win) override;
    void OnSoftKeyboard(const std::string& text) override;

    std::string sSearchBuffer;  // as typed so far
    std::shared_ptr<WinText> winSearchText;

private:
    void MakeFindBlock();

    std::shared_ptr<WinG> winSearchRoom;  // where the text is seen
};
