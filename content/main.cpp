// makedata: builds the data folder of the game from content/ and the installed packages.
//
//     makedata CONTENT PACKAGES DATA        for example: makedata content content/node_modules data
//         --check                           then holds the folder against what the game needs
//         --sheets FOLDER                   then draws contact sheets, to look at what was made
//         --tune [GAMES THREADS FIRST LAST] first plays all levels, or some, to renew levels/tuning.txt
//         --measure [GAMES THREADS]         plays the finished levels and tells how far they are off the plan
//         --devshots                        adds what the level detector of the development build needs

#include <algorithm>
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
#include "check/Economy.h"
#include "devshots/DevShots.h"
#include "levels/LevelTuner.h"
#include "sound/Sounds.h"

// Each subject adds its own jobs: declare its function here and call it in AddEverything.
void AddDatabase(ContentBuilder& builder);
void AddDecorations(ContentBuilder& builder, const std::filesystem::path& content);
void AddFish(ContentBuilder& builder, const std::filesystem::path& content);
void AddFont(ContentBuilder& builder);
void AddLicences(ContentBuilder& builder);
void AddTexts(ContentBuilder& builder);
void AddBoardArt(ContentBuilder& builder);
void AddInterfaceArt(ContentBuilder& builder);

static void AddEverything(ContentBuilder& builder, const std::filesystem::path& content) {
    AddDatabase(builder);
    AddDecorations(builder, content);
    AddFish(builder, content);
    AddFont(builder);
    AddLicences(builder);
    AddTexts(builder);
    AddInterfaceArt(builder);
    AddBoardArt(builder);
    AddSounds(builder, content);
}

static void DrawSheets(const ContentPaths& paths, const std::filesystem::path& folder,
                       const std::vector<LevelFigures>& figures) {
    std::filesystem::create_directories(folder);
    UseArtPackages(paths.packages);
    DrawTextSheet(paths.data, folder / "text.png");
    DrawBoardSheets(paths.data, folder);
    DrawInterfaceSheets(paths.data, folder);
    const DataFolder data(paths.content, paths.data);
    DrawLevelSheets(data, folder);
    if (!figures.empty()) DrawLevelPlot(data, figures, folder / "levels-plot.png");
    DrawFishSheets(paths, folder);
    DrawDecorSheets(data, folder);
}

static bool Check(const ContentPaths& paths) {
    const DataFolder data(paths.content, paths.data);
    std::printf("%s", RoadTable(data).c_str());
    const Problems problems = CheckEverything(data);
    for (const std::string& problem : problems) std::printf("%s\n", problem.c_str());
    std::printf("%zu problems\n", problems.size());
    return problems.empty();
}

static void Print(const LevelFigures& level) {
    std::printf("level %d: %.0f %% won, planned %.0f %% (%d turns)\n", level.id, level.won * 100,
                level.planned * 100, level.tuning.turns);
}

// Every level when there are only a few, else how many are how far off the plan, and the worst.
static void Print(std::vector<LevelFigures> levels) {
    constexpr size_t kFew = 60, kWorst = 10;
    const auto distance = [](const LevelFigures& level) { return std::abs(level.won - level.planned); };
    if (levels.size() > kFew) {
        std::printf("%zu levels.", levels.size());
        for (const int points : {5, 10, 15, 20})
            std::printf(" Off the plan by %d points: %d.", points,
                        int(std::count_if(levels.begin(), levels.end(), [&](const LevelFigures& level) {
                            return distance(level) * 100 >= points;
                        })));
        std::printf("\n");
        std::partial_sort(levels.begin(), levels.begin() + kWorst, levels.end(),
                          [&](const auto& a, const auto& b) { return distance(a) > distance(b); });
        levels.resize(kWorst);
    }
    for (const LevelFigures& level : levels) Print(level);
}

// What follows an option and is a number; `usual` for those that aren't given.
static std::vector<int> ReadNumbers(char** argument, std::vector<int> usual) {
    for (int& number : usual) {
        if (!*argument || !std::isdigit(**argument)) break;
        number = std::atoi(*argument++);
    }
    return usual;
}

int main(int argc, char** argv) try {
    if (argc < 4) {
        std::fprintf(stderr,
                     "usage: makedata CONTENT PACKAGES DATA [--tune] [--check] [--measure] [--sheets FOLDER] "
                     "[--devshots]\n");
        return 2;
    }
    const ContentPaths paths{argv[1], argv[2], argv[3]};
    std::vector<LevelFigures> figures;
    for (int i = 4; i < argc; ++i) {
        if (std::string(argv[i]) != "--tune") continue;
        const std::vector<int> numbers = ReadNumbers(argv + i + 1, {400, 4, 1, kLastLevel});
        figures = TuneLevels(paths.content, numbers[2], numbers[3], numbers[0], numbers[1]);
        Print(figures);
    }
    ContentBuilder builder(paths);
    AddEverything(builder, paths.content);
    if (!builder.Run(static_cast<int>(std::thread::hardware_concurrency()))) return 1;

    bool isSound = true;
    for (int i = 4; i < argc; ++i) {
        const std::string option = argv[i];
        if (option == "--check") isSound = Check(paths) && isSound;
        if (option == "--measure") {
            const std::vector<int> numbers = ReadNumbers(argv + i + 1, {200, 4});
            figures = MeasureLevels(DataFolder(paths.content, paths.data), numbers[0], numbers[1]);
            Print(figures);
        }
        if (option == "--sheets" && i + 1 < argc) DrawSheets(paths, argv[++i], figures);
        if (option == "--devshots") MakeDevShots(DataFolder(paths.content, paths.data));
    }
    return isSound ? 0 : 1;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
