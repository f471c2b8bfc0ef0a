// Fills the tank shown: 20 fish of many kinds, and decorations all over the floor.
#pragma once

#include <string>

#include "aquarium/AquaFood.h"
#include "screens/GameScreen.h"

inline void FillTank(GameScreen& game, int decorations, int firstKind = 0) {
    constexpr int kFish = 20, kFishKinds = 30, kDecorKinds = 85;
    for (int i = 0; i < kFish; ++i)
        game->PlaceFish(std::to_string(1001 + (firstKind + i) % kFishKinds), i, i % 5);
    for (int i = 0; i < decorations; ++i)
        game->PlaceDecor(std::to_string(2001 + (7 * firstKind + 13 * i) % kDecorKinds), i,
                         {.bFlip = i % 3 == 0, .x = double(i * 1236 % 2000), .lDepth = i * 377 % 1000});
}

// Without windows
inline void TankFrame(GameScreen& game) {
    game.machine.stage.gpu.Reset();
    game.geo.Models->ProcessAnimations();
    game->NextFishCycle();
    game->SceneZSort();
    game->ProcessFood();
    game->scene->ProcessFrame();
    game->ProcessFishCollisions();
    game->scene->Render();
}

// As full as can be, and being fed
inline void MakeFullTank(GameScreen& game) {
    FillTank(game, 250);
    game.Run(3);
    while (game->FoodList.size() < 9) game->DropFood();
    game.Run(0.2);
}
