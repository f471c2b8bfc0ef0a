#include "levels/LevelPlan.h"

#include <algorithm>

#include "base/Random.h"
#include "levels/LevelThings.h"
#include "levels/LevelTokens.h"

namespace {

constexpr int kChapterLevels = 20, kFirstGenerated = 31;
constexpr int kPlatesThing = 0;  // in LevelThing::kAll

int Chapter(int id) {
    return (id - 1) / kChapterLevels;
}
int PlaceInChapter(int id) {
    return (id - 1) % kChapterLevels;
}

// --- What the levels of a chapter are about ---

enum Part { kNone, kFirst, kSecond, kGuest, kColours, kPlates };

// The first thing of the chapter is met alone, then with the second, then both with a guest.
constexpr struct {
    Part goal1, goal2, obstacle;
    bool isTimed, hasIdea;
} kRhythm[kChapterLevels] = {
    {kFirst, kNone, kNone, false, false},   {kFirst, kColours, kNone, false, false},
    {kSecond, kNone, kNone, false, true},   {kColours, kColours, kFirst, false, false},
    {kFirst, kSecond, kNone, false, false}, {kFirst, kNone, kGuest, false, true},
    {kPlates, kNone, kNone, false, true},   {kSecond, kColours, kNone, false, false},
    {kColours, kNone, kNone, true, false},  {kPlates, kNone, kFirst, false, true},
    {kGuest, kFirst, kNone, false, false},  {kColours, kColours, kNone, false, true},
    {kFirst, kSecond, kNone, false, false}, {kGuest, kNone, kNone, false, true},
    {kSecond, kNone, kFirst, false, false}, {kColours, kFirst, kSecond, false, false},
    {kFirst, kNone, kNone, true, true},     {kPlates, kNone, kSecond, false, true},
    {kGuest, kSecond, kNone, false, false}, {kFirst, kSecond, kNone, false, true},
};

// The middle of a chapter begins elsewhere each time: the player feels the rhythm
// but doesn't know it by heart.
const auto& Beat(int id) {
    constexpr int kBegins[] = {0, 8, 2, 11, 5};
    constexpr int kMiddle = 6, kFinale = kChapterLevels - 1;
    const int place = PlaceInChapter(id);
    if (place < kMiddle || place == kFinale) return kRhythm[place];
    const int begin = kBegins[Chapter(id) % int(std::size(kBegins))];
    return kRhythm[kMiddle + (place - kMiddle + begin) % (kFinale - kMiddle)];
}

// --- How hard they are ---

// How many games a casual player should win: an easy level, then ever harder ones with a breath between, and
// a summit. A chapter has two such waves, the second one ends with it.
constexpr double kEasy = 0.75, kSummit = 0.45;

int LevelsSinceSummit(int id) {                  // -1 for a summit itself
    constexpr int kFirstSummits[] = {9, 8, 10};  // places in the chapter
    const int place = PlaceInChapter(id), summit = kFirstSummits[Chapter(id) % int(std::size(kFirstSummits))];
    if (place == summit || place == kChapterLevels - 1) return -1;
    return place < summit ? place : place - summit - 1;
}

double WinShare(int id) {
    constexpr double kSlope[] = {kEasy, 0.68, 0.62, 0.66, 0.58, 0.7, 0.62, 0.56, 0.64, 0.54};
    constexpr double kFullHeightFrom = 300;  // until then the waves are lower
    const int since = LevelsSinceSummit(id);
    const double height = 0.6 + 0.4 * std::min(id / kFullHeightFrom, 1.0);
    return kEasy - (kEasy - (since < 0 ? kSummit : kSlope[since])) * height;
}

// --- Things and ideas ---

template <class List>
void Shuffle(List& list, Random& random) {
    for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[i], list[random.Below(i + 1)]);
}

template <class Entry>
bool IsNews(const Entry& entry, int chapter) {
    return entry.from > kFirstGenerated && Chapter(entry.from) == chapter;
}

std::vector<int> KnownThings(int id) {
    std::vector<int> known;
    for (int i = 0; i < LevelThing::kCount; ++i)
        if (LevelThing::kAll[i].from <= std::max(id, kFirstGenerated)) known.push_back(i);
    return known;
}

struct Pair {
    int first, second;
};

// What is new in a chapter is its first thing. Otherwise each chapter has a pair that no other had before.
Pair ChapterThings(int chapter) {
    Random random(chapter);
    const std::vector<int> known = KnownThings(chapter * kChapterLevels + 1);
    for (int i = 0; i < LevelThing::kCount; ++i)
        if (IsNews(LevelThing::kAll[i], chapter)) return {i, known[random.Below(int(known.size()) - 1)]};
    std::vector<Pair> pairs;
    for (const int first : known)
        for (const int second : known)
            if (first != second) pairs.push_back({first, second});
    Random order(int(known.size()));
    Shuffle(pairs, order);
    return pairs[chapter % pairs.size()];
}

const LevelIdea* ChapterNews(int chapter) {
    const auto news = std::find_if(std::begin(LevelIdea::kAll), std::end(LevelIdea::kAll),
                                   [&](const LevelIdea& idea) { return IsNews(idea, chapter); });
    return news == std::end(LevelIdea::kAll) ? nullptr : news;
}

// Hard levels have something to open.
const LevelIdea* ChooseIdea(const LevelPlan& plan, Random& random) {
    const LevelIdea* news = ChapterNews(plan.chapter);
    const auto isFit = [&](const LevelIdea& idea, bool isLock) {
        return idea.from <= plan.id && (!plan.isTimed || idea.isOnClock) && (!isLock || idea.isLock);
    };
    if (news && isFit(*news, plan.isHard) && random.Below(2) == 0) return news;
    std::vector<const LevelIdea*> fit;
    for (const bool isLock : {plan.isHard, false}) {
        for (const LevelIdea& idea : LevelIdea::kAll)
            if (isFit(idea, isLock)) fit.push_back(&idea);
        if (!fit.empty()) break;
    }
    return fit[random.Below(int(fit.size()))];
}

// They would get into each other's way: plates lie over pictures, too, and chests need the same columns.
bool AreAlike(const LevelThing& a, const LevelThing& b) {
    const auto hasPlates = [](const LevelThing& thing) {
        return thing.goal == kPlate || thing.layer == LevelThing::kPicture;
    };
    const bool areChests = a.layer == LevelThing::kChest && b.layer == LevelThing::kChest;
    return a.goal == b.goal || areChests || (hasPlates(a) && hasPlates(b));
}

bool IsGoalOf(const LevelIdea& idea, int goal) {
    if (idea.goal == LevelIdea::kAnyGoal) return true;
    if (goal == LevelPlan::kColour) return false;
    const LevelThing& thing = LevelThing::kAll[goal];
    const bool isChest = thing.layer == LevelThing::kChest;
    const bool isLoose = thing.layer == LevelThing::kToken && thing.habits.hold == LevelThing::kLoose;
    // A speedboat slides past a narrow way out for ever.
    if (idea.goal == LevelIdea::kChestGoal) return isChest && thing.id != kSpeedboat;
    return idea.goal == LevelIdea::kLooseGoal ? isChest || isLoose : isLoose && !thing.habits.needsMoves;
}

// Five colours of seven; four for relief, where a board nearly clears itself, and six
// for hard levels of later chapters.
void ChooseColours(LevelPlan& plan) {
    Random chapterRandom(1000 + plan.chapter);
    std::vector<int> colours{1, 2, 3, 4, 5, 6, 7};
    if (plan.id > 60) Shuffle(colours, chapterRandom);
    const bool isOfThings = std::count(plan.goals.begin(), plan.goals.end(), LevelPlan::kColour) == 0;
    const bool clearsItself = plan.idea && plan.idea->kind == LevelIdea::kSwirls;
    const bool hasFew = plan.isRelief && isOfThings && !clearsItself && plan.id % 2 == 0;
    const int count = hasFew ? 4 : plan.isHard && plan.chapter % 3 == 2 ? 6 : 5;
    // A lucky star matches with one of them.
    if (plan.idea && plan.idea->kind == LevelIdea::kLuckyStars)
        std::swap(colours[0], *std::find(colours.begin(), colours.end(), kYellow));
    plan.spareColour = colours[count];
    colours.resize(count);
    std::sort(colours.begin(), colours.end());
    plan.colours = colours;
}

}  // namespace

LevelPlan::LevelPlan(int id) : id(id), chapter(Chapter(id)), winShare(WinShare(id)) {
    Random random(id);
    const auto& beat = Beat(id);
    const Pair things = ChapterThings(chapter);
    const std::vector<int> known = KnownThings(id);
    isTimed = beat.isTimed;
    isHard = LevelsSinceSummit(id) < 0;
    isRelief = LevelsSinceSummit(id) == 0;
    const LevelIdea* news = ChapterNews(chapter);
    isFirstMeeting = id == LevelThing::kAll[things.first].from || (news && id == news->from);
    if (news && isFirstMeeting)
        idea = news;
    else if (beat.hasIdea || isHard)
        idea = ChooseIdea(*this, random);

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
            return other != kColour && AreAlike(LevelThing::kAll[thing], LevelThing::kAll[other]);
        });
        return !isDoubled && !(isTimed && LevelThing::kAll[thing].habits.needsMoves);
    };
    for (const Part part : {beat.goal1, beat.goal2}) {
        if (part == kNone || (isFirstMeeting && !goals.empty())) continue;
        int thing = choose(isFirstMeeting && news ? kPlates : part);
        while (!isFit(thing) || (idea && goals.empty() && !IsGoalOf(*idea, thing)))
            thing = known[random.Below(int(known.size()))];
        goals.push_back(thing);
    }
    if (beat.obstacle != kNone && !isFirstMeeting)
        if (const int thing = choose(beat.obstacle); isFit(thing) && LevelThing::kAll[thing].IsObstacle())
            obstacles.push_back(thing);

    std::vector<int> locks;
    for (const int thing : known)
        if (LevelThing::kAll[thing].IsLock(idea && idea->kind == LevelIdea::kStrait)) locks.push_back(thing);
    lock = locks[random.Below(int(locks.size()))];
    // A speedboat needs something to stop it.
    const bool hasBoats = goals[0] != kColour && LevelThing::kAll[goals[0]].id == kSpeedboat;
    if (hasBoats && obstacles.empty()) obstacles.push_back(lock);

    const auto hasPlates = [](int thing) {
        return thing != kColour && AreAlike(LevelThing::kAll[kPlatesThing], LevelThing::kAll[thing]);
    };
    if (std::none_of(goals.begin(), goals.end(), hasPlates) &&
        std::none_of(obstacles.begin(), obstacles.end(), hasPlates))
        spareGoal = kPlatesThing;
    ChooseColours(*this);
}

void LevelPlan::Simplify(bool isPlain) {
    goals.resize(1);
    obstacles.clear();
    if (isPlain && !isFirstMeeting) idea = nullptr;
}
