#include "ui/Scroll.h"

#include <algorithm>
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
    if (!geo.bLMBOn) bHeld = bStopped = false;
    if (feel == THROWN && bHeld) {
        fHeldTime += dt;
        return false;
    }
    if (fHeldTime > 0) fInertia /= 2 * std::exchange(fHeldTime, 0);  // a long way in a short time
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

// At an end it waits until the speed has run out.
void Scroll::Glide(double dt) {
    if (fInertia == 0) return;
    offset = Bounded(offset + fInertia * dt);
    const double lost = (feel == THROWN ? 400 : 500) * dt;
    fInertia = fInertia > 0 ? std::max(0., fInertia - lost) : std::min(0., fInertia + lost);
}

void Scroll::TurnPage(int direction, int length) {
    const int page = std::max(0, int(-offset) / length + direction);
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
