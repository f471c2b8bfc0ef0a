// How the strip of achievements and the rows of friends follow the finger. Unlike WinM3List, a press doesn't
// stop them: what is left of the speed carries on after the release.
#pragma once

#include <algorithm>

#include "base/Numbers.h"

class DragScroll {
public:
    void Press(int at) {
        bScroll = true;
        lLock = fInertia_Lock = at;
        lLockOffset = offset;
    }
    bool Drag(int at, int screen_size) {  // false: nobody has pressed
        if (!bScroll) return false;
        offset = lLockOffset + at - lLock;
        fInertia += 2000. * (at - fInertia_Lock) / screen_size;
        fInertia_Lock = at;
        return true;
    }
    void Release() { bScroll = false; }
    bool Glide(double dt) {  // every frame; true: lay everything out again
        if (fInertia == 0) return false;
        offset = ToInt(offset + fInertia * dt);
        const double lost = 500 * dt;
        fInertia = fInertia > 0 ? std::max(0., fInertia - lost) : std::min(0., fInertia + lost);
        return !bScroll;
    }
    void Clamp(int end) { offset = std::clamp(offset, std::min(0, end), 0); }

    int offset = 0;       // pixels, 0 or less
    double fInertia = 0;  // pixels a second

private:
    bool bScroll = false;
    int lLock = 0, lLockOffset = 0;  // pointer and offset at the press
    int fInertia_Lock = 0;           // pointer at the last move
};
