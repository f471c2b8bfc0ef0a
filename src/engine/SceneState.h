// What the tank's background decides and the objects in front of it read: fog, depth, the band where
// decorations stand, the moving light. GeoS carries the one copy.
#pragma once

#include <cstdint>
#include <memory>

#include "engine/CVector.h"

class GTexture;

// What the scene is being drawn for. Flat things show in the default mode only; models are drawn in both.
enum SceneRenderMode : int {
    RENDER_MODE_DEFAULT = 0,
    RENDER_MODE_DEPTH_MAP_Y = 1,  // into the shadow map, seen from above
};

struct SceneState {
    int lRenderMode = RENDER_MODE_DEFAULT;

    // Set from the record of the background
    bool bBackgroundFog = false;
    double fFogBlendMax = 0.4;
    uint32_t dwFogColor = 0x169296;
    double fBackgroundFishesScale = 1;
    double fSwimZDepth = 120;
    double fDecorMinYRel = 0.8;   // back edge of the floor, as a part of the screen height
    double fDecorMaxYRel = 1.05;  // front edge
    double fDecorMinYScale = 0.75;
    double fDecorZCenterVal = 0.8;  // parts the decorations into those behind and those before the fish

    // Set by the background every frame
    uint32_t dwCurrentBackColorMult = 0xFFFFFF;
    std::shared_ptr<GTexture> CausticTex;
    double fCausticOffsetX = 0, fCausticOffsetZ = 0;
    double fCausticScaleX = 0.01, fCausticScaleZ = 0.01;

    // The light on placed models: what is everywhere, and a lamp above the middle of the tank
    CVector vAmbient{0.5, 0.5, 0.5};
    double fLightIntensity = 5000;
    double fLightHeight = 80;
    int lObjectsRenderMode = 0;  // for tools; the game itself never reads it

    // What is shown and moves
    bool bShowFishes = true;
    bool bFishesOff = false;
    bool bDecorOff = false;
    bool bProcessScene = true;
};
