// One effect: a picture that runs through a few stages and ends. It decides nothing. Not a window: its owner
// steps it, asks for its sprite, and drops it once bNeedDelete is set.
//
// What an effect looks like is a row of the table in WinM3Particles.cpp.
#pragma once

#include <string_view>

#include "base/Random.h"
#include "match3_view/M3Sprites.h"

struct M3EffectPlan;

class WinM3Particles {
public:
    struct Parameters {
        int param0 = 0, param1 = 0;
        std::string_view file = {};  // with the pieces of a broken thing
        double cell = 110;           // edge of a cell of the board, in reference pixels
        double scale = 1;            // of the pieces
    };
    // Starts it at x, y, the pixels of the screen where it stands. An unknown id shows nothing and ends soon.
    void Set(GeoS& geo, Random& random, std::string_view id, const Parameters& parameters);
    void ProcessFrame(double dt);
    void Move(double new_x, double new_y);
    void FlyTo(double new_x, double new_y);  // until the end of this stage
    M3Sprite Sprite() const;
    static void LoadTextures(GeoS& geo);  // of the effects of a board, so that the first one shows

    int number = 0;  // for its owner
    double x = 0, y = 0;
    int lStage = 0;
    bool bNeedDelete = false;

private:
    void StartStage();
    void SetPiece(GeoS& geo, std::string_view id, const Parameters& parameters);

    const M3EffectPlan* plan = nullptr;
    M3Sprite sprite;
    double unit = 1;   // pixels for one unit of the plan's heights
    double grow = 0;   // what the parameter adds to the last height
    double scale = 1;  // pixels for one reference pixel
    double fTime = 0;  // into the stage
    double fAngle = 0, fFirstAngle = 0, fRotationSpeed = 0;
    double fromX = 0, fromY = 0, toX = 0, toY = 0;
    double wayX = 0, wayY = 0;  // of a piece or a tool
};
