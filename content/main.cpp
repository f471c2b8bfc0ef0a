// makedata: builds the data folder of the game from content/ and the installed packages.
//
//     makedata CONTENT PACKAGES DATA        for example: makedata content content/node_modules data
//         --check                           then holds the folder against what the game needs
//         --sheets FOLDER                   then draws contact sheets, to look at what was made

#include <cstdio>
#include <filesystem>
#include <string>
#include <thread>

#include "Builder.h"
#include "Sheets.h"
#include "art/Packages.h"
#include "check/Check.h"
#include "sound/Sounds.h"

// Each subject adds its own jobs: declare its function here and call it in AddEverything.
void AddDatabase(ContentBuilder& builder);
void AddFont(ContentBuilder& builder);
void AddTexts(ContentBuilder& builder);
void AddBoardArt(ContentBuilder& builder);
void AddInterfaceArt(ContentBuilder& builder);

static void AddEverything(ContentBuilder& builder) {
    AddDatabase(builder);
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
    DrawLevelSheet(paths.content, paths.data, folder / "levels.png");
}

static bool Check(const ContentPaths& paths) {
    const Problems problems = CheckEverything(DataFolder(paths.content, paths.data));
    for (const std::string& problem : problems) std::printf("%s\n", problem.c_str());
    std::printf("%zu problems\n", problems.size());
    return problems.empty();
}

int main(int argc, char** argv) {
    if (argc < 4) {
        std::fprintf(stderr, "usage: makedata CONTENT PACKAGES DATA [--check] [--sheets FOLDER]\n");
        return 2;
    }
    const ContentPaths paths{argv[1], argv[2], argv[3]};
    ContentBuilder builder(paths);
    AddEverything(builder);
    if (!builder.Run(static_cast<int>(std::thread::hardware_concurrency()))) return 1;

    bool isSound = true;
    for (int i = 4; i < argc; ++i) {
        const std::string option = argv[i];
        if (option == "--check") isSound = Check(paths) && isSound;
        if (option == "--sheets" && i + 1 < argc) DrawSheets(paths, argv[++i]);
    }
    return isSound ? 0 : 1;
}
