// makedata: builds the data folder of the game from content/ and the installed packages.
//
//     makedata CONTENT PACKAGES DATA            for example: makedata content content/node_modules data
//     makedata CONTENT PACKAGES DATA --check    then holds the folder against what the game needs

#include <cstdio>
#include <string>
#include <thread>

#include "Builder.h"

// Each subject adds its own jobs: declare its function here and call it in AddEverything.

static void AddEverything([[maybe_unused]] ContentBuilder& builder) {}

int main(int argc, char** argv) {
    if (argc < 4) {
        std::fprintf(stderr, "usage: makedata CONTENT PACKAGES DATA [--check]\n");
        return 2;
    }
    ContentBuilder builder({argv[1], argv[2], argv[3]});
    AddEverything(builder);
    return builder.Run(static_cast<int>(std::thread::hardware_concurrency())) ? 0 : 1;
}
