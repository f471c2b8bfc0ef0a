/*
 * Animates a gift box from closed to open. A tap opens it at once through ProcessClick, AutoOpen
 * does so after a delay, and both end in OpenGift, which starts the opening and the glow.
 * ProcessFrame then advances the drift and both animations, and PlaceParts puts every part at its
 * new place. A negative timer means that its animation or delay is off. bClicked makes the chosen
 * box differ from the others, so it must be set before the animations run.
 */
#include "social/WinM3DailyGiftIcon2.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/Random.h"
#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "screens/WinM3Lettering.h"

namespace {

using std::numbers::pi;

constexpr double kOpeningTime = 0.3, kGlowTime = 3;
constexpr double kFollowTime = 0.2;                          // by which the present is behind its bubble
constexpr double kNumHeight = 0.26, kChosenNumHeight = 0.3;  // of the box

constexpr const char* PictureOf(const Gift& gift) {
    constexpr const char* kBoosterPictures[M3_BONUSES_NUM] = {
        "interface/gift_harpoon.png", "interface/trident_2.png",     "interface/bonus_mine_s.png",
        "interface/bonus_dyna_s.png", "interface/bonus_prism_s.png", "interface/glove.png",
    };
    switch (gift.kind) {
        case GiftKind::Coins:
            return "interface/gift_coins.png";
        case GiftKind::Gems:
            return "interface/prem_shop_item_gem_2.png";
        case GiftKind::Booster:
            return kBoosterPictures[gift.bonus];
        case GiftKind::UnlimLives:
            return "interface/lives_u.png";
    }
    return "";
}

}  // namespace

WinM3DailyGiftIcon2::WinM3DailyGiftIcon2(GeoS& geo) : WinG(geo) {
    bMouse = true;
    // Random phases keep several boxes from floating in step.
    fPhase0 = 2 * pi * geo.platform.random.Next();
    fPhase1 = 2 * pi * geo.platform.random.Next();
    winGift = AddPart("font", "interface/gift_box.png");
    winRays = NewChild<WinG>();
    winRays->SetCenterPosMode();
    winRays->SetTech("m3tile_add");
    winRays->SetShader("radial_rays");
    winRays->bShaderImage = true;
    winRays->fTime = 2 * pi * geo.platform.random.Next();
    winBonus = AddPart("font", "interface/gift_coins.png");
    winBubble = AddPart("m3tile_add", "interface/gift_bubble.png");
    winNum = NewChild<WinM3Lettering>();
    winNum->SetColor(0xFEFADE);
    winNum->SetShadow(0x00008F, 0.5);
    winNum->SetBrightness(1.2);
}

std::shared_ptr<WinG> WinM3DailyGiftIcon2::AddPart(const char* tech, const char* picture) {
    auto part = NewChild<WinG>();
    part->SetCenterPosMode();
    part->SetTech(tech);
    part->SetShader("sprite_copy_a");
    part->SetImage(picture);
    return part;
}

// Needs the final size of the box, since the parts are measured from it here.
void WinM3DailyGiftIcon2::InitGift() {
    winGift->SetSize(0.8 * lWidth, 0.8 * lHeight);
    winRays->SetSize(1.5 * lWidth, 1.5 * lHeight);
    winRays->SetColor(0xFFFF80, 0);
    winBonus->bVisible = false;
    winBubble->SetSize(lWidth, lHeight);
    winNum->SetAlpha(0);
    PlaceParts();
}

// The old number is cleared first, so a code outside kGifts leaves none. Lives are given in
// seconds and shown in minutes: 1800 becomes "30m". A single booster goes without a number.
void WinM3DailyGiftIcon2::Set(int code, int num_override) {
    SetNum(0, "");
    if (code < 0 || code >= int(kGifts.size())) return;
    const Gift& gift = kGifts[code];
    winBonus->SetImage(PictureOf(gift));
    if (num_override > 0)
        SetNum(num_override, "");
    else if (gift.kind == GiftKind::UnlimLives)
        SetNum(gift.amount / 60, "m");
    else if (gift.kind != GiftKind::Booster || gift.amount > 1)
        SetNum(gift.amount, "");
}

void WinM3DailyGiftIcon2::SetNum(int val, const std::string& suffix) {
    winNum->SetText(val == 0 ? "" : std::to_string(val) + suffix, kNumHeight * lHeight);
}

void WinM3DailyGiftIcon2::EnlargeNum() {
    // Copied, so that SetText isn't handed the very string it is replacing.
    winNum->SetText(std::string(winNum->sText), kChosenNumHeight * lHeight);
}

// The order matters: pOnClick may still fill the box, so it runs before the content is shown.
// EnlargeNum comes last because Set puts the number back to its normal height.
void WinM3DailyGiftIcon2::ProcessClick(int, int) {
    bClicked = true;
    bMouse = false;
    if (pOnClick) pOnClick();
    OpenGift();
    EnlargeNum();
}

void WinM3DailyGiftIcon2::ForceOnClick() {
    bClicked = true;
    bMouse = false;
    EnlargeNum();
}

void WinM3DailyGiftIcon2::AutoOpen(double delay) {
    bMouse = false;
    // A negative delay would read as "off", so it is raised to 0 and the box opens in the next
    // frame.
    fAutoOpenDelay = std::max(delay, 0.0);
}

void WinM3DailyGiftIcon2::OpenGift() {
    fOpenAnimationTime = fGlowAnimationTime = 0;
    winGift->SetImage("interface/gift_box_open.png");
    winBonus->SetImageShadow(0x000000, 0.5, 2, 2);
    winBonus->SetSize(0.5 * lWidth, 0.5 * lHeight);
    winBonus->bVisible = true;
    winNum->SetAlpha(1);
}

void WinM3DailyGiftIcon2::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    SetImageAlpha(0.9);
    Float();
    if (fOpenAnimationTime >= 0) StepOpening();
    if (fGlowAnimationTime >= 0) StepGlow();
    PlaceParts();
    // Checked after the animation steps, so a box opened here starts to move in the following
    // frame.
    if (fAutoOpenDelay < 0) return;
    fAutoOpenDelay -= geo.fDeltaTime;
    if (fAutoOpenDelay <= 0) {
        fAutoOpenDelay = -1;
        OpenGift();
    }
}

void WinM3DailyGiftIcon2::Float() {
    fFloatTime += geo.fDeltaTime;
    const auto drift = [&](Point& point, double time) {
        point.x += Px(0.4) * std::sin(2 * time + fPhase0);
        point.y += Px(0.4) * std::cos(3 * time + fPhase1);
    };
    drift(offset, fFloatTime);
    // The present's clock runs 0.2 seconds behind the bubble's and is held at 0 until then.
    drift(offset2, std::max(0.0, fFloatTime - kFollowTime));
}

// The bubble swells and is gone, the present jumps up a little and shows what it holds.
void WinM3DailyGiftIcon2::StepOpening() {
    // Capped so that the last step has k at exactly 1: the bubble is then fully transparent,
    // whatever the frame time.
    fOpenAnimationTime = std::min(fOpenAnimationTime + geo.fDeltaTime, kOpeningTime);
    const double k = fOpenAnimationTime / kOpeningTime;
    const auto resize = [](WinG& part, double width, double height, double more) {
        part.SetSize(width + more, height + more);
    };
    resize(*winBubble, lWidth, lHeight, (0.1 + 0.1 * k) * lWidth * (std::sin(pi * k / 2) + 1));
    winBubble->SetAlpha(0.9 * (1 - k));
    // The sine doesn't return to 0, so some growth remains: about 0.19 of the width on a chosen
    // box, 0.08 on the others.
    const double jump = lWidth * (bClicked ? 0.2 * std::sin(0.6 * pi * k) : 0.1 * std::sin(0.7 * pi * k));
    resize(*winGift, 0.8 * lWidth, 0.8 * lHeight, jump);
    resize(*winBonus, 0.5 * lWidth, 0.5 * lHeight, jump / 2);
    const double shadow = 2 + 2 * std::sin(0.7 * pi * k);
    winBonus->SetImageShadowOffset(shadow, shadow);
    // Peaks halfway and ends at 1, or at 1.2 on a chosen box.
    const double light = 1 + 0.5 * std::sin(pi * k) + (bClicked ? 0.2 * k : 0);
    winBonus->SetImageBrightness(light);
    if (bClicked) winGift->SetImageBrightness(light);
    if (k < 1) return;
    fOpenAnimationTime = -1;
    bOpenState = true;
}

// Quickly up and slowly down
void WinM3DailyGiftIcon2::StepGlow() {
    const bool bRising = fGlowAnimationTime < kGlowTime / 2;
    // The first half runs at five times the speed: 1.5 seconds of glow time pass in 0.3, as long
    // as the opening takes, and the rest in 1.5.
    fGlowAnimationTime = std::min(fGlowAnimationTime + geo.fDeltaTime * (bRising ? 5 : 1), kGlowTime);
    const double k = fGlowAnimationTime / kGlowTime;
    const double more = 0.1 * lWidth * std::sin(0.7 * pi * k);
    winRays->SetSize(1.1 * lWidth + more, 1.1 * lHeight + more);
    // From its peak on, the chosen box keeps full light, so its rays stay when the animation ends;
    // elsewhere the sine brings them back to 0.
    const double light = bClicked && k >= 0.5 ? 1 : std::sin(pi * k);
    winRays->SetColor(0xFFFF80, light * (bClicked ? 0.7 : 0.5));
    if (k >= 1) fGlowAnimationTime = -1;
}

void WinM3DailyGiftIcon2::PlaceParts() {
    const double x = lWidth / 2., y = lHeight / 2.;
    winBubble->Move(x + offset.x, y + offset.y);
    winGift->Move(x + offset2.x, y + offset2.y);
    winRays->Move(x + offset2.x, y + offset2.y);
    winBonus->Move(x + offset2.x, y + offset2.y - 0.1 * winBonus->lHeight);
    // The other parts are placed by their centres, the number by its left edge, hence half its
    // width is taken off.
    winNum->Move(x + offset2.x - winNum->lWidth / 2., 0.45 * lHeight + offset2.y);
}
