// The entry of a window: it fades in while it slides down into its place.
#pragma once

class WinG;

struct SlideIn {
    double fAnimateTimeMax = 0.25;  // seconds
    double fRefDistance = 100;      // on a screen 1080 high
    double fAnimateTime = 0;
    double fY0 = 0, fY1 = 0;  // top at the start and at the end, in pixels

    void Start(WinG& win, double x, double y);  // towards this place
    void Step(WinG& win, double dt);
};
