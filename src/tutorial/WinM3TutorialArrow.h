// The arrow that points at a window and bounces towards it. Its code names the side of the target on which it
// lies: 0 left, then clockwise in eighths of a turn.
#pragma once

#include "ui/WinG.h"

class WinM3TutorialArrow : public WinG {
public:
    explicit WinM3TutorialArrow(GeoS& geo);

    void SetPos(int x, int y, int angle_code = 0);
    // A quarter of the target in from that side. A text stays readable: there it is the edge.
    static Point AimPoint(const WinG& target, int angle_code);

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

private:
    double fAngle = 0;
    double fSwingTime = 0;  // seconds
};
