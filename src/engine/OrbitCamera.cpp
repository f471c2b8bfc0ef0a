#include "engine/OrbitCamera.h"

#include <numbers>

void OrbitCamera::SetTarget(double x, double y, double z) {
    vCameraTarget.SetN(x, y, z);
    UpdateView();
}

void OrbitCamera::MovTarget(double dx, double dy, double dz) {
    vCameraTarget.AddN(dx, dy, dz);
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
    constexpr double kUnit = 50 * std::numbers::pi / 180;
    viewMatrix.SetIdentity();
    // Only x is negated: the target's y and z count from the far side of the origin.
    viewMatrix.AppendTranslation(-vCameraTarget.x, vCameraTarget.y, vCameraTarget.z);
    viewMatrix.AppendRotation({0, 1, 0}, vAng.y * kUnit);
    viewMatrix.AppendRotation({1, 0, 0}, vAng.x * kUnit);
    viewMatrix.AppendTranslation(0, 0, -fCam2ObjDistance);
}
