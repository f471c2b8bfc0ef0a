// The scene's camera: a target point, a distance and two angles, and the view matrix that follows from them.
// In the game it stands still, 150 units before the tank, looking along +z. Developers' views may hand it the
// pointer and let it step each frame.
#pragma once

#include "engine/CMatrix.h"

class OrbitCamera {
public:
    OrbitCamera() { SetTarget(0, -30, 0); }

    // The view
    void SetTarget(double x, double y, double z);
    void MovTarget(double dx, double dy, double dz);
    void Orbit(double x, double y);  // adds to the angles; 1 turns by 50 degrees
    void Zoom(double value);         // adds to the distance

    // The pointer, in pixels. A drag turns the view; in map-pan mode it moves the target.
    void MouseDown(double x, double y);
    void MouseMove(double x, double y);
    void MouseUp() { bMouseDown = false; }
    void MouseWheel(int delta) { Zoom(0.4 * delta); }
    void ProcessFrame(double dt, int screenWidth, int screenHeight);

    CMatrix viewMatrix;
    bool bOnBorderScrollMode = false;        // the target moves while the pointer is near the screen's edge
    bool bHexmapMode = false;                // map-pan: a fixed tilt, and a target that stays in the area
    CVector vHexmapAreaMin, vHexmapAreaMax;  // its x and z

private:
    void UpdateView();
    void PanMap(double dt);
    void ScrollAtBorder(double dt, int screenWidth, int screenHeight);

    double fCam2ObjDistance = -150;
    CVector vCameraTarget;
    CVector vAng;

    bool bMouseDown = false;
    int lMouseX = 0, lMouseY = 0;
    double XAngLock = 0, YAngLock = 0;            // where the drag began
    CVector vAngLock;                             // and the angles there
    double fScrollSpeedX = 0, fScrollSpeedY = 0;  // units a second
};
