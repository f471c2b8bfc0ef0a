/*
 * Shows one goal as a picture with the remaining number below it, or a check mark once nothing
 * remains. SetProgress drives it all: it writes the number, sets the check and starts the pulse,
 * which ProcessFrame then plays over fCollectAnimTimeMax seconds.
 */
#include "screens/WinM3PlayPanelTask.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/GeoS.h"
#include "screens/ScreenLook.h"
#include "ui/WinText.h"

namespace {
constexpr int lAreaSize = 154, lIconSize = 110, lProgressOffsetY = 105, lFontHeight = 60;
constexpr double fPulseGrowth = 0.12, fPulseBrightness = 0.5;
}  // namespace

WinM3PlayPanelTask::WinM3PlayPanelTask(GeoS& geo) : WinG(geo) {
    bMouse = true;  // a tap on it stays without effect
    SetSize(Px(lAreaSize), Px(lAreaSize));
}

void WinM3PlayPanelTask::SetIcon(int token_id) {
    CloseWin(winIcon);
    if (token_id <= 0) return;
    winIcon = NewChild<WinG>();
    winIcon->SetTech("font");
    winIcon->SetSize(Px(lIconSize), Px(lIconSize));
    winIcon->Move((lWidth - winIcon->lWidth) / 2, 0);
    winIcon->SetImageShadow(0, 0.3, 3, 3);
    SetGoalPicture(*winIcon, token_id);
}

void WinM3PlayPanelTask::SetProgress(int progress, int total) {
    if (total <= 0) {
        CloseWin(winProgress);
        return;
    }
    if (!winProgress) winProgress = NewChild<WinText>();
    // With 18 of 20 collected it shows 2; at 20 or more the text is empty and the check mark
    // appears. A total of 0 or less has already returned above, with no number, check or pulse.
    const int left = total - progress;
    winProgress->SetText(left > 0 ? std::to_string(left) : "", Px(lFontHeight));
    winProgress->Move((lWidth - winProgress->lWidth) / 2, Px(lProgressOffsetY));
    if (left <= 0) SetCheck();
    CollectAnim();
}

void WinM3PlayPanelTask::SetCheck() {
    if (winIconCheck) return;
    winIconCheck = NewChild<WinG>();
    winIconCheck->SetTech("font");
    winIconCheck->SetSize(Px(64), Px(64));
    winIconCheck->Move(Px(40), Px(75));
    winIconCheck->SetImage("interface/playpanel_check.png");
}

void WinM3PlayPanelTask::ClearCheck() {
    CloseWin(winIconCheck);
}

void WinM3PlayPanelTask::CollectAnim() {
    // A pulse under way runs to its end: tokens collected in quick succession don't start it over.
    if (!winIcon || bCollectAnim) return;
    bCollectAnim = true;
    fCollectAnimTime = 0;
}

// The picture swells about its centre, shrinks a little below its size, and settles.
void WinM3PlayPanelTask::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (!bCollectAnim || !winIcon) return;
    fCollectAnimTime += geo.fDeltaTime;
    // The last step sets the exact size and normal brightness, whatever the frame times were.
    if (fCollectAnimTime >= fCollectAnimTimeMax) {
        bCollectAnim = false;
        ShowPulse(0, 1);
        return;
    }
    const double t = fCollectAnimTime / fCollectAnimTimeMax;
    // The factor 1 - t damps the wave. For an icon of 110 pixels the growth is 0.12 * 110 * 0.75 =
    // 9.9 at a quarter of the time and -3.3 at three quarters. The brightness peaks halfway, at
    // 1.5.
    const double growth = fPulseGrowth * Px(lIconSize) * std::sin(2 * std::numbers::pi * t) * (1 - t);
    ShowPulse(growth, 1 + fPulseBrightness * std::sin(std::numbers::pi * t));
}

void WinM3PlayPanelTask::ShowPulse(double growth, double brightness) {
    winIcon->SetImageScale((Px(lIconSize) + growth) / Px(lIconSize));
    // Half the growth goes to each side: 9.9 pixels more move the picture by -4.95 both ways,
    // which keeps its centre in place.
    winIcon->SetImageOffset(-growth / 2, -growth / 2);
    winIcon->SetImageBrightness(brightness);
}
