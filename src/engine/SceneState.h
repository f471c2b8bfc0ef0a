// What the tank's background decides and the objects in front of it read: fog, depth, the band where
// decorations stand, the moving light. GeoS carries the one copy.
#pragma once

#include <cstdint>

class GTexture;

struct SceneState {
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
    GTexture* CausticTex = nullptr;
    double fCausticOffsetX = 0, fCausticOffsetZ = 0;
    double fCausticScaleX = 0.01, fCausticScaleZ = 0.01;

    // What is shown and moves
    bool bShowFishes = true;
    bool bFishesOff = false;
    bool bDecorOff = false;
    bool bProcessScene = true;
};
