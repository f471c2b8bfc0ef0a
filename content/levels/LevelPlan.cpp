#include "levels/LevelPlan.h"

#include <algorithm>
#include <cmath>

#include "base/Random.h"
#include "levels/LevelThings.h"

namespace {

constexpr int kChapterLevels = 20, kFirstGenerated = 13;
constexpr int kPlatesThing = 0;  // in kLevelThings

enum Part { kNone, kFirst, kSecond, kGuest, kColours, kPlates };

// One chapter. The first thing of the chapter is met alone, then with the second, then both with a guest.
constexpr struct {
    Part goal1, goal2, obstacle;
    double ease;  // added to the share of won games
    bool isTimed, hasStructure;
} kRhythm[kChapterLevels] = {
    {kFirst, kNone, kNone, +0.15, false, false},   {kFirst, kColours, kNone, +0.05, false, false},
    {kSecond, kNone, kNone, 0, false, true},       {kColours, kColours, kFirst, 0, false, false},
    {kFirst, kSecond, kNone, -0.05, false, false}, {kFirst, kNone, kGuest, -0.15, false, true},
    {kPlates, kNone, kNone, +0.15, false, false},  {kSecond, kColours, kNone, 0, false, false},
    {kColours, kNone, kNone, +0.05, true, false},  {kPlates, kNone, kFirst, -0.05, false, true},
    {kGuest, kFirst, kNone, -0.1, false, false},   {kColours, kColours, kNone, +0.15, false, true},
    {kFirst, kSecond, kNone, -0.2, false, false},  {kGuest, kNone, kNone, +0.15, false, false},
    {kSecond, kNone, kFirst, 0, false, false},     {kColours, kFirst, kSecond, -0.05, false, false},
    {kFirst, kNone, kNone, 0, true, false},        {kPlates, kNone, kSecond, -0.05, false, true},
    {kGuest, kSecond, kNone, +0.05, false, false}, {kFirst, kSecond, kGuest, -0.22, false, true},
};

// The middle of a chapter begins elsewhere each time: the player feels the rhythm but doesn't know it by
// heart.
const auto& Beat(int id) {
    constexpr int kBegins[] = {0, 8, 2, 11, 5};  // no two hard levels follow each other
    constexpr int kMiddle = 6, kFinale = kChapterLevels - 1;
    const int chapter = (id - 1) / kChapterLevels, place = (id - 1) % kChapterLevels;
    if (place < kMiddle || place == kFinale) return kRhythm[place];
    const int begin = kBegins[chapter % int(std::size(kBegins))];
    return kRhythm[kMiddle + (place - kMiddle + begin) % (kFinale - kMiddle)];
}

// From the first days to the far end: steep at first, then hardly any more.
double WinShare(int id) {
    return 0.55 + 0.3 * std::exp(-(id - 12) / 300.0);
}

std::vector<int> KnownThings(int id) {
    std::vector<int> known;
    for (int i = 0; i < kLevelThingsNum; ++i)
        if (kLevelThings[i].from <= id) known.push_back(i);
    return known;
}

template <class List>
void Shuffle(List& list, Random& random) {
    for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[i], list[random.Below(i + 1)]);
}

struct Pair {
    int first, second;
};

// What is new in a chapter is its first thing. Otherwise each chapter has a pair that no other had before.
Pair ChapterThings(int chapter) {
    const int begin = chapter * kChapterLevels + 1;
    Random random(chapter);
    std::vector<int> known = KnownThings(std::max(begin, kFirstGenerated));
    for (int i = 0; i < kLevelThingsNum; ++i)
        if (kLevelThings[i].from >= begin && kLevelThings[i].from < begin + kChapterLevels &&
            kLevelThings[i].from > 31)
            return {i, known[random.Below(int(known.size()) - 1)]};
    std::vector<Pair> pairs;
    for (const int first : known)
        for (const int second : known)
            if (first != second) pairs.push_back({first, second});
    Random order(int(known.size()));
    Shuffle(pairs, order);
    return pairs[chapter % pairs.size()];
}

// Plates lie over pictures, too: their goals would get into each other's way.
bool AreAlike(const LevelThing& a, const LevelThing& b) {
    const auto hasPlates = [](const LevelThing& thing) {
        return thing.goal == 20 || thing.layer == LevelThing::kPicture;
    };
    return a.goal == b.goal || (hasPlates(a) && hasPlates(b));
}

// Five colours of seven; four for relief, where a board nearly clears itself, and six for hard levels of
// later chapters.
void ChooseColours(LevelPlan& plan, Random& chapterRandom) {
    std::vector<int> colours{1, 2, 3, 4, 5, 6, 7};
    if (plan.id > 60) Shuffle(colours, chapterRandom);
    const bool isOfThings = std::count(plan.goals.begin(), plan.goals.end(), LevelPlan::kColour) == 0;
    const bool hasFew = plan.isRelief && isOfThings && plan.id % 2 == 0;
    const int count = hasFew ? 4 : plan.isHard && plan.chapter % 3 == 2 ? 6 : 5;
    plan.spareColour = colours[count];
    colours.resize(count);
    std::sort(colours.begin(), colours.end());
    plan.colours = colours;
}

}  // namespace

LevelPlan::LevelPlan(int id) : id(id), chapter((id - 1) / kChapterLevels) {
    Random chapterRandom(1000 + chapter), random(id);
    const auto& beat = Beat(id);
    const Pair things = ChapterThings(chapter);
    std::vector<int> known = KnownThings(std::max(id, kFirstGenerated));
    const auto choose = [&](Part part) {
        if (part == kColours) return kColour;
        if (part == kPlates) return kPlatesThing;
        if (part == kFirst) return things.first;
        if (part == kSecond) return things.second;
        return known[random.Below(int(known.size()))];
    };
    const auto isFit = [&](int thing) {
        if (thing == kColour) return true;
        const bool isDoubled = std::any_of(goals.begin(), goals.end(), [&](int other) {
            return other != kColour && AreAlike(kLevelThings[thing], kLevelThings[other]);
        });
        return !isDoubled && !(beat.isTimed && kLevelThings[thing].needsMoves);
    };
    for (const Part part : {beat.goal1, beat.goal2})
        if (part != kNone) {
            int thing = choose(part);
            while (!isFit(thing)) thing = known[random.Below(int(known.size()))];
            goals.push_back(thing);
        }
    if (beat.obstacle != kNone)
        if (const int thing = choose(beat.obstacle); isFit(thing)) obstacles.push_back(thing);
    const auto hasPlates = [](int thing) {
        return thing != kColour && AreAlike(kLevelThings[kPlatesThing], kLevelThings[thing]);
    };
    if (std::none_of(goals.begin(), goals.end(), hasPlates) &&
        std::none_of(obstacles.begin(), obstacles.end(), hasPlates))
        spareGoal = kPlatesThing;
    isTimed = beat.isTimed;
    isHard = beat.ease <= -0.15;
    isRelief = beat.ease >= 0.15;
    if (beat.hasStructure) structure = Structure(1 + ((id - 1) % kChapterLevels / 2 + chapter) % 3);
    ChooseColours(*this, chapterRandom);
    if (structure == kSwirls && colours.size() < 5) structure = kBars;  // such a board would clear itself
    winShare = std::clamp(WinShare(id) + beat.ease, 0.25, 0.92);
}
