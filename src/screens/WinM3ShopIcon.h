// A shop item's picture, cut to the outline that a mask gives.
#pragma once

#include "base/ItemDesc.h"
#include "ui/WinG.h"

class WinM3ShopIcon : public WinG {
public:
    explicit WinM3ShopIcon(GeoS& geo);
    const char* GetClass() const override { return "WinM3ShopIcon"; }

    void SetItem(const ItemDesc& desc);
    bool IsFinished() const;  // everything has arrived, or never will

    void Render(bool bProcessList = true) override;

    std::shared_ptr<GTexture> AlphaTexture;  // the mask
    std::shared_ptr<GTexture> DCCTexture;    // the plain ground of the pictures of decorations
    double fVOffset = 0;                     // shifts the picture up, as a part of its height
    bool bDecor = false;
};
