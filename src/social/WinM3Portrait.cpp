#include "social/WinM3Portrait.h"

#include "engine/GTexture.h"
#include "social/Social.h"

// Strangers choose the address. The name of one of the game's files would be asked for in vain there, and
// then count as missing everywhere.
void WinM3Portrait::Set(int icon_code, const std::string& address, const std::string& mask) {
    if (icon_code > 0) return SetImage(Social::GetIconCodeFileName(icon_code), false, kPower2Rescale);
    const bool bWeb = address.starts_with("http://") || address.starts_with("https://");
    SetImage(bWeb ? address : "", true, kPower2Rescale, false, mask);
}
