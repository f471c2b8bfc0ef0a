// The scene's camera: a target point, a distance and two angles, and the view matrix that follows from them.
// In this game it stands still: 150 units before the tank, looking along +z.
#pragma once

#include "engine/CMatrix.h"

class OrbitCamera {
public:
    OrbitCamera() { SetTarget(0, -30, 0); }

    void SetTarget(double x, double y, double z);
    void MovTarget(double dx, double dy, double dz);
    void Orbit(double x, double y);  // adds to the angles; 1 turns by 50 degrees
    void Zoom(double value);         // adds to the distance

    CMatrix viewMatrix;

private:
    void UpdateView();

    double fCam2ObjDistance = -150;
    CVector vCameraTarget;
    CVector vAng;
};
