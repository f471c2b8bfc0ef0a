#include "social/WinM3List.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "social/WinM3Clip.h"

namespace {

constexpr double kSlowDown = 400;  // pixels a second, each second

}  // namespace

WinM3List::WinM3List(GeoS& geo) : WinG(geo) {
    bMouse = true;
    winContentFrame = NewChild<WinG>();
    winContent = NewChild<WinM3Clip>(*winContentFrame);
}

void WinM3List::SetClip(double left, double top, double width, double height) {
    winContentFrame->SetSize(width, height);
    winContentFrame->Move(left, top);
    OffsetUpdate();
}

void WinM3List::Clear() {
    while (!winContent->List.empty()) {
        auto row = std::static_pointer_cast<WinG>(winContent->List.back());
        CloseWin(row);
    }
    fNextRow = fInertia = lContentOffset = 0;
    SetContentSize(0);
}

void WinM3List::SetContentSize(double height) {
    lContentSize = ToInt(height);
    OffsetUpdate();
}

void WinM3List::ScrollTo(double offset) {
    lContentOffset = offset;
    fInertia = 0;
    OffsetUpdate();
}

void WinM3List::OffsetUpdate() {
    const double end = std::min(0, winContentFrame->lHeight - lContentSize);
    lContentOffset = std::clamp(lContentOffset, end, 0.0);
    winContent->Move(0, lContentOffset);
}

void WinM3List::onMouseDown(int, int y) {
    bScroll = true;
    lLock = y;
    lLockOffset = ToInt(lContentOffset);
    fInertia = 0;
}

void WinM3List::onMouseMove(int, int y) {
    if (!bScroll) return;
    lContentOffset = lLockOffset + y - lLock;
    fInertia = 1000. * (y - lLock) / geo.lHeight;
    OffsetUpdate();
}

void WinM3List::onMouseUp(int, int) {
    bScroll = false;
}

void WinM3List::ProcessClick(int x, int y) {
    if (pOnTap) pOnTap(x, y);
}

void WinM3List::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (!geo.bLMBOn) bScroll = false;
    if (bScroll) {
        fScrollTime += geo.fDeltaTime;
        return;
    }
    if (fScrollTime > 0) {  // the finger has just left: a long way in a short time makes the speed
        fInertia /= 2 * fScrollTime;
        fScrollTime = 0;
    }
    if (fInertia == 0) return;
    lContentOffset += fInertia * geo.fDeltaTime;
    const double lost = kSlowDown * geo.fDeltaTime;
    fInertia = fInertia > 0 ? std::max(0., fInertia - lost) : std::min(0., fInertia + lost);
    OffsetUpdate();
}
