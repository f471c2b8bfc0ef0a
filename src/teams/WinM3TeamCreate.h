// The third tab: the form for a team of one's own. Founding one isn't possible yet: the form can be filled
// in, and nothing reads it.
#pragma once

#include <vector>

#include "teams/WinM3TeamFrame.h"

class WinM3TeamCreateBlock;

class WinM3TeamCreate : public WinM3TeamFrame {
public:
    explicit WinM3TeamCreate(GeoS& geo) : WinM3TeamFrame(geo, Buttons::Below) {}

    void Init() override;

    std::vector<std::shared_ptr<WinM3TeamCreateBlock>> BlocksList;  // name, description, badge, type, level

private:
    WinM3TeamCreateBlock& AddBlock(const std::string& id, const std::string& name, double ref_height);
    void MakeBuyButton();
};
