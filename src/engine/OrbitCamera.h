// The scene's camera: a target point, a distance and two angles, and the view matrix that follows from them.
// In the game it stands still, 150 units before the tank, looking along +z. Developers' views may turn it
// with the pointer and let it step each frame.
#pragma once

#include "engine/CMatrix.h"
#include "engine/PlaneBase.h"

class OrbitCamera {
public:
    OrbitCamera();

    // The view
    void SetTarget(double x, double y, double z);
    void MovTarget(double dx, double dy, double dz);
    void Orbit(double x, double y);  // adds to the angles; 1 turns by 50 degrees
    void Zoom(double value);         // adds to the distance, without limits

    // The pointer, in pixels: the engine hands on every event. Only a drag moves anything: it turns the view,
    // or in map-pan mode pulls the target.
    void MouseDown(double /*x*/, double /*y*/) {}  // the game's clicks are no drags
    void MouseMove(double x, double y);
    void MouseUp() { bMouseDown = false; }
    void MouseWheel(int delta) { Zoom(0.4 * delta); }
    void ProcessFrame(double dt, int screenWidth, int screenHeight);

    CMatrix viewMatrix;
    CVector vCameraTarget;
    CVector vAng;
    double fCam2ObjDistance = -150;
    double fCam2ObjDistanceMin = 5, fCam2ObjDistanceMax = 50;  // for callers that want to limit it
    double fSense = 0.0025;                                    // angle for each pixel of a drag
    double fOrbitSense = 2;                                    // so many times more sideways
    int lMouseX = 0, lMouseY = 0;

    // A drag. Whoever wants one begins it here; MouseUp ends it.
    bool bMouseDown = false;
    double XAngLock = 0, YAngLock = 0;  // where it began
    CVector vAngLock;                   // and the angles there

    // The target moves while the pointer is near the screen's edge.
    bool bOnBorderScrollMode = false;

    // Map-pan: a fixed tilt over the ground, and a target that stays in the area.
    bool bHexmapMode = false;
    CVector vHexmapAreaMin, vHexmapAreaMax;  // its x and z
    PlaneBase HexmapPlane;                   // the ground
    CVector vTemp1;                          // set by the view's owner: far end of the line under the pointer
    CVector vHexmapCursorTarget;             // where the line from vPos to there meets the ground

    // The same camera as a body on a sphere around the target. Pictures don't come from there: viewMatrix
    // counts the target's y and z from the far side of the origin.
    CVector vPos;
    CVector vUp{0, 1, 0};
    CMatrix WorldMatrix;  // looks from vPos to the target

private:
    void UpdateView();
    void DetHexmapCursorTarget();
    void PanMap(double dt);
    void ScrollAtBorder(double dt, int screenWidth, int screenHeight);

    double fScrollSpeedX = 0, fScrollSpeedY = 0;  // units a second
};
