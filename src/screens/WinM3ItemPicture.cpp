/*
 * Draws a picture through a mask, choosing in each frame by what has loaded. Without the mask only
 * the children are drawn; with the mask alone its outline is filled with the tint; once the
 * picture is valid, it is mixed in by its weight. IsFinished lets an owner wait for both before
 * showing the item.
 */
#include "screens/WinM3ItemPicture.h"

#include "engine/GeoS.h"

namespace {
constexpr uint32_t kTint = 0x229FFF;  // of the outline while the picture is missing

bool IsValid(const std::shared_ptr<GTexture>& texture) {
    return texture && texture->bValid;
}

// Wider than IsValid, since it answers whether waiting still makes sense: no texture at all counts
// as arrived, and so does one whose bitmap has finished without becoming valid.
bool HasArrived(const std::shared_ptr<GTexture>& texture) {
    return !texture || texture->bValid || (texture->g_bitmap && texture->g_bitmap->IsFinished());
}
}  // namespace

WinM3ItemPicture::WinM3ItemPicture(GeoS& geo, const std::string& mask) : WinG(geo) {
    SetTech("font");
    AlphaTexture = geo.LoadTexture(mask);
    DCCTexture = geo.LoadTexture("interface/dummy_shop_icon.jpg");
}

void WinM3ItemPicture::SetItem(const ItemDesc& desc) {
    // The picture and both values derived from the class are set anew each time, so one window can
    // show different items in turn.
    SetImage(desc.Text("icon"));
    bDecor = desc.Text("cclass") == "decor";
    fVOffset = desc.Text("cclass") == "fish" ? 0.1 : 0;
}

bool WinM3ItemPicture::IsFinished() const {
    // The ground texture isn't waited for, because Render uses the ordinary shader until it is
    // valid.
    return HasArrived(WinTexture) && HasArrived(AlphaTexture);
}

void WinM3ItemPicture::Release() {
    AlphaTexture = DCCTexture = nullptr;
    WinG::Release();
}

void WinM3ItemPicture::Render(bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    if (geo.context3D && IsValid(AlphaTexture)) {
        const bool bPicture = IsValid(WinTexture);
        // The pictures of decorations are compressed hard: a clean ground replaces their own.
        const bool bCleanGround = bPicture && bDecor && IsValid(DCCTexture);
        // Picture and tint share a sum of 1: a weight of 0.7 leaves 0.3 for the tint, and a
        // missing picture leaves all of it.
        const double weight = bPicture ? fPictureWeight : 0;
        SetVectorColor(kTint, 1);
        const float constants[] = {float(weight),
                                   float(1 - weight),
                                   float(fVOffset),
                                   float(fParentAlpha),
                                   float(u0),
                                   float(v0),
                                   16,
                                   16,
                                   0.25f,
                                   2,
                                   2,
                                   0};
        // The twelve values fill entries 4 to 15, behind the first four, so VectorData must hold
        // at least 16. Their order is what the shaders read, and has to change together with them.
        std::copy(std::begin(constants), std::end(constants), VectorData.begin() + 4);
        geo.SetTech(WinTech);
        geo.context3D->SetFragmentConstants(0, VectorData);
        // The mask stands in for a missing picture, so the first slot is filled in either case;
        // the weight of 0 goes with it.
        geo.SetTextures(bPicture ? WinTexture->HWTexture : AlphaTexture->HWTexture, AlphaTexture->HWTexture,
                        bCleanGround ? DCCTexture->HWTexture : GpuTexture{});
        geo.DisplayRect(screen_pos.x, screen_pos.y, lWidth, lHeight,
                        geo.NewShader(bCleanGround ? "aqua_shop_icon_dcc" : "aqua_shop_icon"), true,
                        {u0, v0, u1, v1});
    }
    Core::Render(bProcessList);
}
