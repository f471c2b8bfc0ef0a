#include "ui/Scroll.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Numbers.h"
#include "engine/GeoS.h"

constexpr double kWheelStep = 0.04;  // of the screen's height; a notch of the wheel has three

// Only thrown lists know parts of a pixel: they come to rest slowly.
double Scroll::Bounded(double v) const {
    return std::clamp(feel == THROWN ? v : ToInt(v), end, 0.);
}

void Scroll::SetLength(double content, double opening) {
    end = std::min(0, ToInt(opening) - ToInt(content));
    offset = shown = Bounded(offset);
    page_offset = Bounded(page_offset);
}

void Scroll::MoveTo(double v) {
    fInertia = lPage = 0;
    offset = shown = Bounded(v);
}

// --- The finger

void Scroll::Press(int x, int y, double ratio) {
    bStopped = std::exchange(bMoving, false);
    bHeld = true;
    lLock = lLast = Along(x, y);
    lLockOffset = ToInt(offset);
    fRatio = ratio;
    lPage = 0;
    if (feel == THROWN) fInertia = 0;
}

bool Scroll::Drag(int x, int y) {
    if (!bHeld || !geo.bLMBOn) return false;
    const int at = Along(x, y);
    const double screen = Along(geo.lWidth, geo.lHeight);
    if (feel == THROWN) fInertia = 1000 * (at - lLock) / screen;
    if (feel == PUSHED) fInertia += 2000 * (at - lLast) / screen;
    lLast = at;
    offset = shown = Bounded(lLockOffset + fRatio * (at - lLock));
    return true;
}

// --- By itself

bool Scroll::ProcessFrame() {
    const double dt = geo.fDeltaTime;
    const bool bLetGo = bHeld && !geo.bLMBOn;
    if (!geo.bLMBOn) bHeld = bStopped = false;
    if (feel == THROWN && bHeld) {
        fHeldTime += dt;
        return false;
    }
    constexpr double kShortest = 0.01;  // seconds
    if (feel == THROWN && bLetGo)  // a long way in a short time, which may all have been in one slow frame
        fInertia /= 2 * std::max({std::exchange(fHeldTime, 0), dt, kShortest});
    if (geo.lWheel != 0) {
        fInertia = lPage = 0;
        offset = Bounded(offset + kWheelStep * geo.lHeight * geo.lWheel);
    }
    Glide(dt);
    MovePage(dt);
    // Under a finger a pushed list stands still; it goes on from where it would be by then.
    if (!bHeld) bMoving = std::exchange(shown, offset) != offset;
    return bMoving;
}

// As far in few long frames as in many short ones. At an end it waits until the speed has run out.
void Scroll::Glide(double dt) {
    if (fInertia == 0) return;
    const double friction = feel == THROWN ? 400 : 500;
    const double lost = std::min(friction * dt, std::fabs(fInertia));
    const double slower = fInertia - std::copysign(lost, fInertia);
    offset = Bounded(offset + (fInertia + slower) / 2 * lost / friction);
    fInertia = slower;
}

// From the page that is turning: quick presses add up.
void Scroll::TurnPage(int direction, int length) {
    const double from = lPage ? page_offset : offset;
    const int page = std::max(0, int(-from) / length + direction);
    fInertia = 0;
    lPage = length;
    page_offset = Bounded(-double(page) * length);
}

void Scroll::MovePage(double dt) {
    if (lPage == 0) return;
    const double step = 2 * lPage * dt;
    offset = Bounded(offset + std::clamp(page_offset - offset, -step, step));
    if (offset == page_offset) lPage = 0;
}
