// Makes the levels that nobody drew by hand. The same number and variant give the same level every time.
#pragma once

#include <filesystem>

#include "levels/BoardShapes.h"
#include "levels/LevelDrawing.h"
#include "levels/Patterns.h"

class LevelMaker {
public:
    explicit LevelMaker(const std::filesystem::path& drawings);

    // A variant is another board for the same plan, or asks for more on a board: variant = size * kSeeds +
    // seed. `turns` are moves or seconds. Throws when this variant has no fair start.
    static constexpr int kSeeds = 24, kSizes = LevelDrawing::kSizes, kVariants = kSeeds * kSizes;
    LevelDesign Make(int id, int variant, int turns) const;

private:
    std::vector<CellSet> drawings;
    BoardShapes shapes;
    Patterns patterns;
};
