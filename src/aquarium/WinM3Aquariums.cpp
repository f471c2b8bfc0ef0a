/*
 * Shows the tanks as icons joined by a dotted way on a map that scrolls sideways, and lets the
 * player switch between them. The constructor builds icons, ring and dots, then scrolls to the
 * current tank. After that, dragging moves the layers, while ProcessFrame advances two small state
 * machines: the warning about a locked tank and the preview of a tank's water. The preview borrows
 * the background object of the tank screen, so only one water can be loaded at a time and the old
 * one has to fade out first.
 */
#include "aquarium/WinM3Aquariums.h"

#include <algorithm>

#include "aquarium/AquaBack.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/Tanks.h"
#include "aquarium/WinM3AquariumIcon.h"
#include "engine/GeoS.h"
#include "engine/PathSpline.h"
#include "screens/ScreenLook.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

namespace {
constexpr double kUVFrame = 0.95;  // part of the map's picture that is seen at once
constexpr double kPreviewTime = 2, kWarningTime = 0.5;
constexpr int kDotsPerTank = 16;
}  // namespace

WinM3Aquariums::WinM3Aquariums(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetTech("copy");
    SetSize(geo.lWidth, geo.lHeight);
    SetImage("interface/aquariums_back_4.jpg");
    SetUV(0, 0, kUVFrame, 1);
    winDotsBack = NewChild<WinG>();
    winCloseButton = NewChild<WinButton>();
    winCloseButton->SetSize(Px(120), Px(120));
    winCloseButton->Move(Px(20), lHeight - winCloseButton->lHeight - Px(20));
    winCloseButton->SetImage("interface/shop_back_button.png");
    winCloseButton->bCross = true;
    winCloseButton->sCommand = "close_aquariums";
    winCloseButton->pOnButtonClick = Bind(this, &WinM3Aquariums::OnButtonClick);
    winIconsBack = NewChild<WinG>();
    const auto& tanks = Game::As<Tanks>().AquariumsList;
    // The icons must exist before the rest: the ring, the way and the scroll position are all
    // worked out from IconsList.
    for (size_t i = 0; i < tanks.size(); ++i) AddTank(*tanks[i], int(i));
    SetActive(geo.lCurrentAquariumID);
    AddPath();
    ShowTank(geo.lCurrentAquariumID);
}

void WinM3Aquariums::AddTank(const M3Aquarium& tank, int place) {
    auto icon = winIconsBack->NewChild<WinM3AquariumIcon>();
    // Positions are stored on a grid of 2048 by 1024 and stretched to the window: pos_x 512 lands
    // at 480 on a width of 1920.
    icon->Move(double(lWidth) * tank.pos_x / 2048, double(lHeight) * tank.pos_y / 1024);
    icon->Set(place);
    icon->pOnButtonClick = Bind(this, &WinM3Aquariums::OnButtonClick);
    icon->pMouseMoveNotify = [this](int tank) { SetSelectedBack(tank); };
    IconsList.push_back(icon);
    scroll.SetLength(icon->x + icon->lWidth + int(Px(100)), lWidth);
}

void WinM3Aquariums::SetActive(int tank) {
    for (const auto& icon : IconsList) icon->SetActive(icon->lParam0 == tank);
}

// --- The way: dots from tank to tank

void WinM3Aquariums::AddPath() {
    std::vector<CVector> points;
    for (size_t i = 0; i < IconsList.size(); ++i) {
        const M3Aquarium& tank = *Game::As<Tanks>().AquariumsList[i];
        const WinG& icon = *IconsList[i];
        const CVector point{icon.x + icon.lWidth / 2 + Px(tank.spline_offset_x), 0,
                            icon.y + icon.lHeight / 2 + Px(tank.spline_offset_y)};
        // An extra corner bends the way. From (100, 50) to (300, 200), mode 1 inserts (300, 50) to
        // go sideways first, and mode 2 inserts (100, 200) to go up or down first. points.back()
        // is still the previous tank's point here.
        if (i > 0 && tank.lSplineDummy == 1) points.push_back({point.x, 0, points.back().z});
        if (i > 0 && tank.lSplineDummy == 2) points.push_back({points.back().x, 0, point.z});
        points.push_back(point);
    }
    if (points.size() < 2) return;
    PathSpline path;
    path.SetPath(points);
    const int dots = kDotsPerTank * int(IconsList.size());
    for (int k = 0; k < dots; ++k) {
        CVector place, way;
        path.GetPathPos(double(k) / dots, place, way);
        // Dots that would fall on an icon are left out, so the way seems to run from edge to edge.
        if (!IsOnIcon(place.x, place.z)) AddDot(place.x, place.z);
    }
}

bool WinM3Aquariums::IsOnIcon(double px, double py) const {
    return std::ranges::any_of(IconsList,
                               [&](const auto& icon) { return icon->IsPointInside(px, py, -Px(20)); });
}

void WinM3Aquariums::AddDot(double px, double py) {
    DotsList.push_back(NewPicture(*winDotsBack, "interface/aquariums_spline_dot.png", Px(16)));
    DotsList.back()->Move(px, py);
}

// --- Moving the map

// In the middle of the screen, as far as the map reaches
void WinM3Aquariums::ShowTank(int tank) {
    // This offset brings the icon's centre to the middle of the screen: an icon 256 wide at x 1500
    // on a width of 1920 needs 832 - 1500 = -668.
    for (const auto& icon : IconsList)
        if (icon->lParam0 == tank) scroll.MoveTo((lWidth - icon->lWidth) / 2. - icon->x);
    OffsetUpdate();
}

void WinM3Aquariums::OffsetUpdate() {
    // Offset and end are both negative, so their quotient runs from 0 to 1 and u from 0 to 0.05.
    // The picture thus shifts much less than the icons and dots, which move by the whole offset. A
    // map that can't scroll has an end of 0 and must not be divided by it.
    const double u = scroll.End() < 0 ? scroll.Offset() / scroll.End() * (1 - kUVFrame) : 0;
    SetUV(u, 0, u + kUVFrame, 1);
    winIconsBack->Move(scroll.Offset(), 0);
    winDotsBack->Move(scroll.Offset(), 0);
}

void WinM3Aquariums::onMouseDown(int x, int y) {
    scroll.Press(x, y);
}

void WinM3Aquariums::onMouseMove(int x, int y) {
    // A move over the map itself asks for no preview; an icon's own callback names its tank.
    SetSelectedBack(-1);
    if (scroll.Drag(x, y)) OffsetUpdate();
}

// --- Touches

void WinM3Aquariums::OnButtonClick(WinG* win) {
    // OpenAquariums also puts back the current tank's water, which a preview may have replaced.
    if (win->sCommand == "close_aquariums") return Game::me->OpenAquariums(false);
    if (win->sCommand != "set_aquarium") return;
    const int tank = win->lParam0;
    // Tanks count from 0 and have three stars each, so tank 2 asks for 3 * 2 - 1 = 5 of the six
    // stars that the two before it can give.
    if (tank > geo.lUnlockedAquariumIndex) return ShowWarning(3 * tank - 1);
    SetActive(tank);
    if (tank != geo.lCurrentAquariumID) Game::As<Tanks>().SetActiveTank(tank);
}

void WinM3Aquariums::ShowWarning(int stars, double hold_time) {
    // Another touch on a locked tank restarts the hold time, and a warning that is sinking turns
    // round from where it is.
    fWarningIdleTime = hold_time;
    lWarningMode = WARNING_ENTERS;
    if (winWarning) return;
    std::string text = Game::me->GetString("locked_aquarium_info");
    if (const size_t place = text.find("%d"); place != std::string::npos)
        text.replace(place, 2, std::to_string(stars));
    const double margin = winCloseButton->x, left = 2 * margin + winCloseButton->lWidth;
    winWarning = NewChild<WinText>();
    winWarning->SetParagraph();
    winWarning->bDropShadow = winWarning->bRenderChilds = true;
    winWarning->SetSize(lWidth - left - margin - Px(50), Px(50));
    winWarning->SetText(text, Px(50));
    winWarning->SetBackColor(0x0B4A9C, 0.6);  // the sand is as light as the letters
    winWarning->lRoundRect = int(Px(20));
    winWarning->Move(left, lHeight);
    // The resting place; the window itself starts just below the lower edge.
    fWarningY = lHeight - winWarning->lHeight - Px(16);
    auto star = winWarning->NewChild<WinG>();  // behind the last word
    star->SetTech("font");
    star->SetSize(Px(50), Px(50));
    star->SetImage("interface/star.png");
    star->Move(winWarning->fLastSymbolX, winWarning->lHeight - star->lHeight);
}

// It rises from the lower edge, holds, and sinks.
void WinM3Aquariums::ProcessWarning() {
    if (!winWarning) return;
    const double dt = geo.fDeltaTime;
    if (lWarningMode == WARNING_HOLDS) {
        fWarningIdleTime -= dt;
        if (fWarningIdleTime <= 0) lWarningMode = WARNING_LEAVES;
        return;
    }
    // One clock serves both directions, up while entering and down while leaving, so a change of
    // direction never jumps.
    fWarningFadeTime =
        std::clamp(fWarningFadeTime + (lWarningMode == WARNING_ENTERS ? dt : -dt), 0.0, kWarningTime);
    PlaceWarning();
    if (fWarningFadeTime >= kWarningTime) lWarningMode = WARNING_HOLDS;
    if (fWarningFadeTime <= 0) CloseWin(winWarning);
}

void WinM3Aquariums::PlaceWarning() {
    // After 0.25 of the 0.5 seconds the warning is halfway up, but its opacity is only 0.25, as
    // that grows with the square.
    const double part = fWarningFadeTime / kWarningTime;
    winWarning->Move(winWarning->x, fWarningY * part + lHeight * (1 - part));
    winWarning->SetColor(0xFFFFFF, part * part);
}

// --- The water of the tank under the pointer

bool WinM3Aquariums::SetSelectedBack(int tank) {
    // While another tank's water shows, or when none is wanted, the request is only noted and the
    // fade-out starts; ProcessPreview picks it up at the end.
    if (tank < 0 || (tank != lSelectedBackIndex && lSelectedBackIndex >= 0)) {
        lSelectedImageOnHideComplete = tank;
        if (fFadeTime > 0 || lSelectBackFadeMode == PREVIEW_ENTERS) lSelectBackFadeMode = PREVIEW_LEAVES;
        if (lSelectBackFadeMode == PREVIEW_LEAVES || tank < 0) return true;
    }
    // The same tank again keeps its water and fade time and merely turns a fade-out back into a
    // fade-in. So a call with -1 followed by one for this tank within a frame leaves no trace on
    // screen.
    if (tank != lSelectedBackIndex) {
        Tanks& tanks = Game::As<Tanks>();
        const ItemDesc* desc = Game::me->GetDecorDesc(tanks.GetBackID(tank));
        if (!desc || desc->Text("cclass") != "back") return false;
        tanks.AquaBackground->SetBack(desc->Text("file"), desc->Text("filehp"), desc->Text("filehp_comp"));
        fFadeTime = 0;
    }
    lSelectedBackIndex = tank;
    lSelectedImageOnHideComplete = -1;
    lSelectBackFadeMode = PREVIEW_ENTERS;
    return true;
}

void WinM3Aquariums::ProcessPreview() {
    // The fade-in waits until loading is done, so that unfinished water doesn't appear.
    if (lSelectBackFadeMode == PREVIEW_ENTERS && Game::me->IsTankLoaded())
        fFadeTime = std::min(fFadeTime + geo.fDeltaTime, kPreviewTime);
    if (lSelectBackFadeMode != PREVIEW_LEAVES) return;
    // Full water goes in one second, or in half a second if another tank is waiting.
    fFadeTime -= geo.fDeltaTime * (lSelectedImageOnHideComplete >= 0 ? 4 : 2);
    if (fFadeTime > 0) return;
    fFadeTime = 0;
    lSelectBackFadeMode = PREVIEW_STILL;
    // With mode, time and index reset, the waiting tank counts as a fresh one: its water is loaded
    // and fades in from zero.
    lSelectedBackIndex = -1;
    if (lSelectedImageOnHideComplete >= 0) SetSelectedBack(lSelectedImageOnHideComplete);
}

void WinM3Aquariums::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    scroll.ProcessFrame();
    ProcessWarning();
    ProcessPreview();
}

// The water lies over map and way, and under the tanks.
void WinM3Aquariums::Render(bool) {
    if (!bVisible || IsReleased()) return;
    // A picture that failed to load doesn't hold up the map, so the tanks can still be reached.
    if (!IsImageLoaded() && !WinTexture->HasFailed()) return;  // tanks on the sea floor of another tank
    WinG::Render(false);
    winDotsBack->Render();
    // The layers are drawn by hand because the water has to come between dots and icons.
    if (fFadeTime > 0) Game::As<Tanks>().AquaBackground->RenderInWindow(fFadeTime / kPreviewTime);
    winCloseButton->Render();
    winIconsBack->Render();
    if (winWarning) winWarning->Render();
}
