// makedata: builds the data folder of the game from content/ and the installed packages.
//
//     makedata CONTENT PACKAGES DATA        for example: makedata content content/node_modules data
//         --check                           then holds the folder against what the game needs
//         --sheets FOLDER                   then draws contact sheets, to look at what was made
//         --tune [GAMES THREADS FIRST LAST] first plays all levels, or some, to renew levels/tuning.txt

#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <thread>

#include "Builder.h"
#include "Sheets.h"
#include "art/Packages.h"
#include "check/Check.h"
#include "levels/LevelTuner.h"
#include "sound/Sounds.h"

// Each subject adds its own jobs: declare its function here and call it in AddEverything.
void AddDatabase(ContentBuilder& builder);
void AddFish(ContentBuilder& builder, const std::filesystem::path& content);
void AddFont(ContentBuilder& builder);
void AddTexts(ContentBuilder& builder);
void AddBoardArt(ContentBuilder& builder);
void AddInterfaceArt(ContentBuilder& builder);

static void AddEverything(ContentBuilder& builder, const std::filesystem::path& content) {
    AddDatabase(builder);
    AddFish(builder, content);
    AddFont(builder);
    AddTexts(builder);
    AddInterfaceArt(builder);
    AddBoardArt(builder);
    AddSounds(builder);
}

static void DrawSheets(const ContentPaths& paths, const std::filesystem::path& folder,
                       const std::vector<LevelFigures>& tuned) {
    std::filesystem::create_directories(folder);
    UseArtPackages(paths.packages);
    DrawTextSheet(paths.data, folder / "text.png");
    DrawBoardSheets(paths.data, folder);
    DrawInterfaceSheets(paths.data, folder);
    const DataFolder data(paths.content, paths.data);
    DrawLevelSheets(data, folder);
    if (!tuned.empty()) DrawLevelPlot(data, tuned, folder / "levels-plot.png");
    DrawFishSheet(paths.data, folder / "fish.png");
}

static bool Check(const ContentPaths& paths) {
    const Problems problems = CheckEverything(DataFolder(paths.content, paths.data));
    for (const std::string& problem : problems) std::printf("%s\n", problem.c_str());
    std::printf("%zu problems\n", problems.size());
    return problems.empty();
}

// Prints what doesn't follow the plan, and everything when only a few levels are tuned.
static std::vector<LevelFigures> Tune(const ContentPaths& paths, std::vector<int> numbers) {
    const std::vector<int> usual{60, 4, 1, kLastLevel};  // games, threads, first and last level
    numbers.insert(numbers.end(), usual.begin() + std::min(numbers.size(), usual.size()), usual.end());
    constexpr size_t kFew = 60;
    constexpr int kLinesMax = 30;
    int off = 0;
    const auto levels = TuneLevels(paths.content, numbers[2], numbers[3], numbers[0], numbers[1]);
    for (const LevelFigures& level : levels) {
        const bool isOff = std::abs(level.planned - level.won) >= 0.15;
        off += isOff;
        if (levels.size() > kFew && (!isOff || off > kLinesMax)) continue;
        std::printf("level %d: %.0f %% won, planned %.0f %% (%d turns)\n", level.id, level.won * 100,
                    level.planned * 100, level.tuning.turns);
    }
    std::printf("%zu levels tuned, %d off the plan\n", levels.size(), off);
    return levels;
}

int main(int argc, char** argv) {
    if (argc < 4) {
        std::fprintf(stderr, "usage: makedata CONTENT PACKAGES DATA [--check] [--sheets FOLDER]\n");
        return 2;
    }
    const ContentPaths paths{argv[1], argv[2], argv[3]};
    std::vector<LevelFigures> tuned;
    for (int i = 4; i < argc; ++i) {
        if (std::string(argv[i]) != "--tune") continue;
        std::vector<int> numbers;
        for (int j = i + 1; j < argc && std::isdigit(argv[j][0]); ++j) numbers.push_back(std::atoi(argv[j]));
        tuned = Tune(paths, numbers);
    }
    ContentBuilder builder(paths);
    AddEverything(builder, paths.content);
    if (!builder.Run(static_cast<int>(std::thread::hardware_concurrency()))) return 1;

    bool isSound = true;
    for (int i = 4; i < argc; ++i) {
        const std::string option = argv[i];
        if (option == "--check") isSound = Check(paths) && isSound;
        if (option == "--sheets" && i + 1 < argc) DrawSheets(paths, argv[++i], tuned);
    }
    return isSound ? 0 : 1;
}
