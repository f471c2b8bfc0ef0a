// Fills the tank shown: 20 fish of many kinds, and decorations all over the floor.
#pragma once

#include <string>

#include "screens/GameScreen.h"

inline void FillTank(GameScreen& game, int decorations, int firstKind = 0) {
    constexpr int kFish = 20, kFishKinds = 30, kDecorKinds = 85;
    for (int i = 0; i < kFish; ++i)
        game->PlaceFish(std::to_string(1001 + (firstKind + i) % kFishKinds), i, i % 5);
    for (int i = 0; i < decorations; ++i)
        game->PlaceDecor(std::to_string(2001 + (7 * firstKind + 13 * i) % kDecorKinds), i,
                         {.bFlip = i % 3 == 0, .x = double(i * 1236 % 2000), .lDepth = i * 377 % 1000});
}
