// One effect of the board: a picture that runs through a few stages and ends. It decides nothing. Not a
// window: its owner steps it, asks for its sprite, and drops it once bNeedDelete is set.
//
// What an effect looks like is a row of the table in WinM3Particles.cpp.
#pragma once

#include <array>
#include <string_view>

#include "match3_view/M3Sprites.h"

class Random;
struct M3EffectPlan;

class WinM3Particles {
public:
    // The effect stands at x, y (pixels of the screen) already.
    struct Start {
        double x = 0, y = 0;
        double cell = 110;  // edge of a cell of the board, in reference pixels
        int param0 = 0, param1 = 0;
        std::string_view file;  // picture of the pieces of a broken cover
        double scale = 1;
    };
    void Set(GeoS& geo, std::string_view id, const Start& start);
    void ProcessFrame(double dt);
    void Move(double new_x, double new_y);
    M3Sprite Sprite() const;

    bool bNeedDelete = false;
    int lStage = 0;  // from 0
    double x = 0, y = 0;

private:
    const M3EffectPlan* plan = nullptr;
};
