/*
 * Turns a level number and a variant into a finished level, with the later half of the seeds
 * asking for a simpler plan.
 */
#include "levels/LevelMaker.h"

LevelMaker::LevelMaker(const std::filesystem::path& file)
    : drawings(ReadDrawings(file)), shapes(drawings), patterns(drawings) {}

LevelDesign LevelMaker::Make(int id, int variant, int turns) const {
    constexpr int kFirstSimple = kSeeds / 2, kFirstPlain = kSeeds * 3 / 4;
    const int size = variant / kSeeds % kSizes, seed = variant % kSeeds;
    LevelPlan plan(id);
    // Seeds 12 to 17 keep the idea, 18 to 23 may lose it.
    if (seed >= kFirstSimple) plan.Simplify(seed >= kFirstPlain);
    return LevelDrawing(plan, size, seed, shapes, patterns).Finish(turns);
}
