// The picture of a shop item, cut to the outline that a mask gives. While it
// loads, the outline shows in blue.
#pragma once

#include "base/ItemDesc.h"
#include "ui/WinG.h"

class WinM3ItemPicture : public WinG {
public:
    explicit WinM3ItemPicture(GeoS& geo, const std::string& mask = "interface/shop_item_buy_alpha.png");

    void SetItem(const ItemDesc& desc);  // as one large picture
    bool IsFinished() const;             // everything has arrived, or never will

    void Render(bool bProcessList = true) override;
    void Release() override;

    std::shared_ptr<GTexture> AlphaTexture;  // the mask
    std::shared_ptr<GTexture> DCCTexture;    // the plain ground of the pictures of decorations
    double fVOffset = 0;                     // shifts the picture up, as a part of its height
    double fPictureWeight = 1;               // what is less of the picture is more of the blue
    bool bDecor = false;
};
