// makedata: builds the data folder of the game from content/ and the installed packages.
//
//     makedata CONTENT PACKAGES DATA        for example: makedata content content/node_modules data
//         --check                           then holds the folder against what the game needs
//         --sheets FOLDER                   then draws contact sheets, to look at what was made
//         --tune GAMES THREADS [FIRST LAST] first plays all levels, or some, to renew levels/tuning.txt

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

static void DrawSheets(const ContentPaths& paths, const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    UseArtPackages(paths.packages);
    DrawTextSheet(paths.data, folder / "text.png");
    DrawBoardSheets(paths.data, folder);
    DrawInterfaceSheets(paths.data, folder);
    DrawLevelSheets(DataFolder(paths.content, paths.data), folder);
    DrawFishSheet(paths.data, folder / "fish.png");
}

static bool Check(const ContentPaths& paths) {
    const Problems problems = CheckEverything(DataFolder(paths.content, paths.data));
    for (const std::string& problem : problems) std::printf("%s\n", problem.c_str());
    std::printf("%zu problems\n", problems.size());
    return problems.empty();
}

// Prints what doesn't follow the plan, and everything when only a few levels are tuned.
static void Tune(const ContentPaths& paths, const std::vector<int>& numbers) {
    const int games = numbers.size() > 0 ? numbers[0] : 60, threads = numbers.size() > 1 ? numbers[1] : 4;
    const int first = numbers.size() > 2 ? numbers[2] : 1,
              last = numbers.size() > 3 ? numbers[3] : kLastLevel;
    int off = 0;
    const auto levels = TuneLevels(paths.content, first, last, games, threads);
    for (const LevelFigures& level : levels) {
        const bool isOff = std::abs(level.planned - level.won) >= 0.15;
        off += isOff;
        if (levels.size() > 60 && (!isOff || off > 30)) continue;
        std::printf("level %d: %.0f %% won, planned %.0f %% (%d turns)\n", level.id, level.won * 100,
                    level.planned * 100, level.tuning.turns);
    }
    std::printf("%zu levels tuned, %d off the plan\n", levels.size(), off);
}

int main(int argc, char** argv) {
    if (argc < 4) {
        std::fprintf(stderr, "usage: makedata CONTENT PACKAGES DATA [--check] [--sheets FOLDER]\n");
        return 2;
    }
    const ContentPaths paths{argv[1], argv[2], argv[3]};
    for (int i = 4; i < argc; ++i) {
        if (std::string(argv[i]) != "--tune") continue;
        std::vector<int> numbers;
        for (int j = i + 1; j < argc && std::isdigit(argv[j][0]); ++j) numbers.push_back(std::atoi(argv[j]));
        Tune(paths, numbers);
    }
    ContentBuilder builder(paths);
    AddEverything(builder, paths.content);
    if (!builder.Run(static_cast<int>(std::thread::hardware_concurrency()))) return 1;

    bool isSound = true;
    for (int i = 4; i < argc; ++i) {
        const std::string option = argv[i];
        if (option == "--check") isSound = Check(paths) && isSound;
        if (option == "--sheets" && i + 1 < argc) DrawSheets(paths, argv[++i]);
    }
    return isSound ? 0 : 1;
}
