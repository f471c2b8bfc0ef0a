/*
 * Turns a charge between 0 and 1 into a moving ring. SetCharge only stores the target and starts
 * the blink; ProcessFrame then advances blink, glow and ring by the frame time, each with a clock
 * of its own. Render draws the arc from ShownCharge, which adds the momentary overshoot to the
 * charge reached so far.
 */
#include "screens/WinM3Energy.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/GeoS.h"

namespace {
constexpr int lRefGlowSizeAdd = 16;  // by which the glow reaches beyond each edge
constexpr uint32_t dwRingColor = 0xFF9AFE8A;

// A rise and fall over one half wave.
double Wave(double time, double time_max) {
    // Gives 0 at the start, 1 at half of time_max and practically 0 at the end, so whatever is
    // scaled by it returns to where it began.
    return std::sin(std::numbers::pi * time / time_max);
}
}  // namespace

WinM3Energy::WinM3Energy(GeoS& geo) : WinG(geo) {
    SetSize(Px(lRefWidth), Px(lRefHeight));
    SetTech("font");
    SetImage("interface/radial_prism_back.png", false, 0, true);

    winChargeIcon = NewChild<WinG>();
    winChargeIcon->SetShader("sprite_copy_a");
    winChargeIcon->SetTech("font");
    winChargeIcon->SetSize(lWidth / 2, lHeight / 2);
    winChargeIcon->MoveR(R_POS_CENTER, R_POS_CENTER);
    winChargeIcon->SetImage("interface/prism.png");
    winChargeIcon->SetImageAlpha(0.8);

    // Rounded once to whole pixels, so that the shift to the left and up matches the widening: 140
    // units become 172, with 16 on each side.
    const int add = int(Px(lRefGlowSizeAdd));
    winChargeGlow = NewChild<WinG>();
    winChargeGlow->SetShader("sprite_copy_a");
    winChargeGlow->SetTech("m3tile_add");
    winChargeGlow->SetSize(lWidth + 2 * add, lHeight + 2 * add);
    winChargeGlow->Move(-add, -add);
    winChargeGlow->SetImage("interface/radial_prism_glow.png", false, 0, true);
    winChargeGlow->SetImageAlpha(0);
}

void WinM3Energy::SetCharge(double part) {
    fChargeDest = std::clamp(part, 0.0, 1.0);
    // A blink under way isn't restarted; otherwise charge that comes in quick succession would
    // hold the prism at the start of its wave.
    if (fPrismBlinkTime >= fPrismBlinkTimeMax) fPrismBlinkTime = 0;
}

void WinM3Energy::SetChargeGlow() {
    if (fGlowTime >= fGlowTimeMax) fGlowTime = 0;
}

double WinM3Energy::ShownCharge() const {
    // An empty ring stays empty, and the overshoot can't pass a full circle: 0.98 + 0.05 is drawn
    // as 1.
    return fCharge > 0 ? std::min(fCharge + fChargeAnimationAdd, 1.0) : 0;
}

void WinM3Energy::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    ProcessBlink(geo.fDeltaTime);
    ProcessGlow(geo.fDeltaTime);
    ProcessCharge(geo.fDeltaTime);
}

void WinM3Energy::ProcessBlink(double dt) {
    if (fPrismBlinkTime >= fPrismBlinkTimeMax) return;
    fPrismBlinkTime = std::min(fPrismBlinkTime + dt, fPrismBlinkTimeMax);
    // Starts and ends at 0.6, with the peak of 1.0 after 0.75 seconds.
    winChargeIcon->SetImageAlpha(0.6 + 0.4 * Wave(fPrismBlinkTime, fPrismBlinkTimeMax));
}

// It flares up quickly and dies down at half the speed.
void WinM3Energy::ProcessGlow(double dt) {
    if (fGlowTime >= fGlowTimeMax) return;
    // The first 0.3 take 0.3 seconds and the other 0.7 take 1.4, so the glow lasts 1.7 seconds and
    // peaks after 0.7, when fGlowTime is 0.5.
    fGlowTime = std::min(fGlowTime + (fGlowTime < 0.3 ? dt : 0.5 * dt), fGlowTimeMax);
    winChargeGlow->SetImageAlpha(1.2 * Wave(fGlowTime, fGlowTimeMax));
}

// Half a turn a second, always forwards: when the board has started a new turn, the old one ends first.
void WinM3Energy::ProcessCharge(double dt) {
    // An exact comparison works here because the charge is set to its end value on arrival. From
    // 0.8 to 0.3, the ring first runs to 1 in 0.4 seconds, drops to 0, and then needs 0.6 seconds
    // to reach 0.3.
    if (fCharge != fChargeDest) {
        const bool bNextTurn = fCharge > fChargeDest;
        const double end = bNextTurn ? 1 : fChargeDest;
        fCharge += 0.5 * dt;
        fChargeAnimationAdd = 0;
        bChargeAnimation = false;
        if (fCharge < end) return;
        fCharge = bNextTurn ? 0 : end;
        // Only arrival at the real target sets off the overshoot, not the passage through the full
        // circle.
        bChargeAnimation = !bNextTurn;
        fChargeAnimationTime = 0;
    } else if (bChargeAnimation) {
        // At half speed the 0.25 last half a second; the ring is 0.05 too long at the middle of it
        // and back on target at the end.
        fChargeAnimationTime += 0.5 * dt;
        bChargeAnimation = fChargeAnimationTime < fChargeAnimationTimeMax;
        fChargeAnimationAdd =
            bChargeAnimation ? fChargeAnimationAmp * Wave(fChargeAnimationTime, fChargeAnimationTimeMax) : 0;
    }
}

void WinM3Energy::Render(bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    // Passing false holds the children back, so that the ring comes over the background but under
    // the prism and the glow.
    WinG::Render(false);
    if (geo.context3D && fCharge > 0) {
        const double inset = 0.025 * lWidth;
        geo.SetTech(WinTech);
        geo.SetColorFill(dwRingColor);
        geo.DisplayArc(screen_pos.x + inset, screen_pos.y + inset, lWidth - 2 * inset, lHeight - 2 * inset,
                       0.15 * lWidth, ShownCharge());
    }
    if (bProcessList) Core::Render();
}
