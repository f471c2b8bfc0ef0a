/*
 * Draws the arrow and swings it against its target. AimPoint picks the point for a code, SetPos
 * takes that point with the same code, and Render puts place, angle and swing time into one
 * matrix.
 */
#include "tutorial/WinM3TutorialArrow.h"

#include <cmath>
#include <numbers>

#include "engine/GeoS.h"
#include "ui/WinText.h"

namespace {
constexpr int lRefSize = 192;
constexpr double fRefAmp = 32;
}  // namespace

WinM3TutorialArrow::WinM3TutorialArrow(GeoS& geo) : WinG(geo) {
    bEndOfList = true;
    SetTech("font");
    SetShader("tutorial_arrow");
    SetSize(Px(lRefSize), Px(lRefSize));
    SetImage("interface/tutorial_arrow_4.png");
}

void WinM3TutorialArrow::SetPos(int x, int y, int angle_code) {
    Move(x, y);
    // Code 2 gives minus a quarter turn, which brings the arrow from the left of the target to
    // above it.
    fAngle = -angle_code * std::numbers::pi / 4;
}

WinG::Point WinM3TutorialArrow::AimPoint(const WinG& target, int angle_code) {
    static constexpr Point sides[] = {{-1, 0}, {-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}};
    const Point side = sides[angle_code >= 0 && angle_code < 8 ? angle_code : 0];
    // For code 0 and a window 200 wide the point lies 50 in from the left; for a text, on its left
    // edge.
    const double reach = dynamic_cast<const WinText*>(&target) ? 0.5 : 0.25;
    return {target.screen_pos.x + (0.5 + reach * side.x) * target.lWidth,
            target.screen_pos.y + (0.5 + reach * side.y) * target.lHeight};
}

void WinM3TutorialArrow::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    fSwingTime += geo.fDeltaTime;
}

// Its tip lies on the right edge of the picture and touches the target at the end of each bounce.
void WinM3TutorialArrow::Render(bool) {
    if (!bVisible || IsReleased() || !WinTexture || !WinTexture->bValid) return;
    const double W = geo.lWidth, H = geo.lHeight;
    // Runs between 0 and 64 scaled pixels, about once a second.
    const double distance = Px(fRefAmp) * (std::cos(6 * fSwingTime) + 1);
    CMatrix place, narrow;
    // The tip is moved to the origin first, so that the rotation turns the arrow about its tip;
    // only then does it go to its target.
    place.Move(-2 * (lWidth / 2. + distance) / W, 0, 0);
    place.AppendRotation({0, 0, 1}, fAngle);
    narrow.matrix[0] = geo.fAspectRatio;
    place.Append(narrow);
    place.Move(screen_pos.x * 2 / W - 1, 1 - screen_pos.y * 2 / H, 0);

    geo.SetTech(WinTech);
    geo.SetTextures(WinTexture->HWTexture);
    geo.SetVertexMatrix(0, place);
    geo.DisplayRect((W - lWidth) / 2, (H - lHeight) / 2, lWidth, lHeight, WinShader, true);
}
