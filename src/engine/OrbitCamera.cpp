/*
 * Keeps a target, two angles and a distance, and derives the matrices from them. The methods that
 * move, turn or zoom end in UpdateView, which rebuilds viewMatrix, then vPos and WorldMatrix, and
 * last the map point under the pointer. Pointer events only store the position unless a drag is
 * on; ProcessFrame then turns the stored position into steady movement of the target, scaled by
 * the frame time.
 */
#include "engine/OrbitCamera.h"

#include <numbers>

#include "base/Numbers.h"

namespace {

// Towards the edge that the pointer is near to, or 0.
int EdgeDirection(int pointer, int size) {
    constexpr int kBorder = 150;  // pixels
    // In a width of 1000, 149 gives -1, 150 to 850 give 0 and 851 gives 1.
    return pointer < kBorder ? -1 : pointer > size - kBorder ? 1 : 0;
}

void ChangeScrollSpeed(double& speed, int direction, double dt) {
    constexpr double kMaximum = 10, kAcceleration = 10, kBraking = 20;
    // Braking takes off no more than the speed that is left, so it ends at exactly 0 instead of
    // swinging round it: 0.3 with a dt of 0.02 could lose 0.4, but loses 0.3. ScrollAtBorder
    // relies on that zero to stop. dt must not be negative.
    if (direction == 0) speed -= std::clamp(speed, -kBraking * dt, kBraking * dt);
    speed = std::clamp(speed + direction * kAcceleration * dt, -kMaximum, kMaximum);
}

}  // namespace

OrbitCamera::OrbitCamera() {
    HexmapPlane.normal.SetN(0, 1, 0);
    HexmapPlane.d = 0;
    SetTarget(0, -30, 0);
}

// --- The view

void OrbitCamera::SetTarget(double x, double y, double z) {
    vCameraTarget.SetN(x, y, z);
    UpdateView();
}

void OrbitCamera::MovTarget(double dx, double dy, double dz) {
    vCameraTarget.AddN(dx, dy, dz);
    if (bHexmapMode) {
        // The limits hold only for moves in map-pan mode; SetTarget may still put the target
        // outside the area.
        vCameraTarget.x = std::min(std::max(vCameraTarget.x, vHexmapAreaMin.x), vHexmapAreaMax.x);
        vCameraTarget.z = std::min(std::max(vCameraTarget.z, vHexmapAreaMin.z), vHexmapAreaMax.z);
    }
    UpdateView();
}

void OrbitCamera::Orbit(double x, double y) {
    vAng.AddN(x, y, 0);
    UpdateView();
}

void OrbitCamera::Zoom(double value) {
    fCam2ObjDistance += value;
    UpdateView();
}

void OrbitCamera::UpdateView() {
    // An angle of 1 is 50 degrees here, so the map's tilt of 0.8 makes 40.
    constexpr double kUnit = 50 * std::numbers::pi / 180;
    viewMatrix.SetIdentity();
    // Only x is negated: the target's y and z count from the far side of the origin.
    viewMatrix.AppendTranslation(-vCameraTarget.x, vCameraTarget.y, vCameraTarget.z);
    viewMatrix.AppendRotation({0, 1, 0}, vAng.y * kUnit);
    viewMatrix.AppendRotation({1, 0, 0}, vAng.x * kUnit);
    // Appended after the rotations, so that the view turns about the target and not about the eye.
    // The starting distance of -150 shifts the scene by +150.
    viewMatrix.AppendTranslation(0, 0, -fCam2ObjDistance);

    CMatrix(vAng.x, vAng.y, 0).Mult2Dest({0, 0, -fCam2ObjDistance}, vPos);
    vPos.Add(vCameraTarget);
    WorldMatrix.BuildViewMatrix(vPos, vCameraTarget, vUp);
    DetHexmapCursorTarget();
}

void OrbitCamera::DetHexmapCursorTarget() {
    // When the segment misses the ground, the result is ignored and the last cursor target stays.
    if (bHexmapMode) HexmapPlane.Intersection(vPos, vTemp1, vHexmapCursorTarget);
}

// --- The pointer

void OrbitCamera::MouseMove(double x, double y) {
    constexpr double kTilt = 0.8;  // of the map
    lMouseX = ToInt(x);
    lMouseY = ToInt(y);
    // Comes before the drag test, because the cursor target has to follow the pointer without a
    // drag, too.
    DetHexmapCursorTarget();
    if (!bMouseDown) return;
    if (bHexmapMode) {
        vAng.SetN(kTilt, 0, 0);
    } else {
        // Counted from where the drag began, not added up event by event, so going back to that
        // pixel restores the angles. 100 pixels down add 0.25, or 12.5 degrees; 100 sideways add
        // 0.5.
        vAng.x = vAngLock.x + (y - YAngLock) * fSense;
        vAng.y = vAngLock.y + (x - XAngLock) * fSense * fOrbitSense;
    }
    UpdateView();
}

void OrbitCamera::ProcessFrame(double dt, int screenWidth, int screenHeight) {
    if (bHexmapMode) PanMap(dt);
    if (bOnBorderScrollMode) ScrollAtBorder(dt, screenWidth, screenHeight);
}

// The further the pointer has been pulled, the faster.
void OrbitCamera::PanMap(double dt) {
    constexpr double kStill = 5;  // pixels
    constexpr double kSpeed = 0.1;
    vAng.y = 0;
    if (!bMouseDown) return;
    // Screen y grows downwards, so pulling up gives a positive dz. A pull of 100 pixels moves the
    // target 10 units a second.
    const double dx = lMouseX - XAngLock, dz = YAngLock - lMouseY;
    if (std::fabs(dx) > kStill) MovTarget(dx * kSpeed * dt, 0, 0);
    if (std::fabs(dz) > kStill) MovTarget(0, 0, dz * kSpeed * dt);
}

void OrbitCamera::ScrollAtBorder(double dt, int screenWidth, int screenHeight) {
    ChangeScrollSpeed(fScrollSpeedX, EdgeDirection(lMouseX, screenWidth), dt);
    ChangeScrollSpeed(fScrollSpeedY, -EdgeDirection(lMouseY, screenHeight), dt);
    // Goes on after the pointer has left the edge, until braking has brought both speeds to 0.
    if (fScrollSpeedX != 0 || fScrollSpeedY != 0) MovTarget(fScrollSpeedX * dt, 0, fScrollSpeedY * dt);
}
