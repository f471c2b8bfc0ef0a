// The dial of the prism's charge: a ring that fills clockwise around a prism. The prism blinks when charge
// comes in, and a glow flares when the board is about to make one.
#pragma once

#include <memory>

#include "ui/WinG.h"

class WinM3Energy : public WinG {
public:
    explicit WinM3Energy(GeoS& geo);

    void SetCharge(double part);  // 0 to 1; less than shown: the ring fills up and starts again
    void SetChargeGlow();

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    double ShownCharge() const;  // the part of the ring that is drawn now

    static constexpr int lRefWidth = 140, lRefHeight = 140;
    std::shared_ptr<WinG> winChargeIcon, winChargeGlow;

private:
    void ProcessBlink(double dt);
    void ProcessGlow(double dt);
    void ProcessCharge(double dt);

    double fCharge = 0, fChargeDest = 0;

    // The ring overshoots its target for a moment
    bool bChargeAnimation = false;
    double fChargeAnimationTime = 0, fChargeAnimationAdd = 0;
    static constexpr double fChargeAnimationTimeMax = 0.25, fChargeAnimationAmp = 0.05;

    // At its end, each is at rest
    static constexpr double fPrismBlinkTimeMax = 1.5, fGlowTimeMax = 1;
    double fPrismBlinkTime = fPrismBlinkTimeMax, fGlowTime = fGlowTimeMax;
};
