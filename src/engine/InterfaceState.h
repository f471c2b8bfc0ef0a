// What the screens share through GeoS, which carries the one copy: pictures that several of them draw with,
// and what a window remembers until it opens again.
#pragma once

#include <string>

class ItemDesc;

struct InterfaceState {
    // Pictures of the board and the dialogs
    std::string sM3TilesTexture = "interface/tiles35_s.png";
    std::string sM3TilesTextureAlpha;  // a picture of its own for the alpha, or none
    int lM3TextureTilesU = 16, lM3TextureTilesV = 8;
    double fM3TextureTexelOffsetU = 1.0 / 1024, fM3TextureTexelOffsetV = 1.0 / 512;
    std::string sWinStyleDialog = "interface/window_style_dialog.png";

    // Scroll position and tab of the shop; other lists keep theirs in the same place
    double lAquaShopOffsetX = 0;
    int lAquaShopActiveTab = 0;
    ItemDesc* CurrentShopObjectDesc = nullptr;  // the item in the buy dialog
    bool bShowDevOptions = false;               // the shop lists everything, and items can be edited
};
