// A picture cut to the shape that another one, its mask, shows in white. Nothing shows until both are there.
#pragma once

#include "ui/WinG.h"

class WinM3MaskedPicture : public WinG {
public:
    void Render(bool bProcessList = true) override;
    void Release() override;

    std::shared_ptr<GTexture> MaskTexture;

protected:
    WinM3MaskedPicture(GeoS& geo, const std::string& shader);
    void SetMask(const std::string& file, bool bMips = false);
};
