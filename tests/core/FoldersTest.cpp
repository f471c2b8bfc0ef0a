// The order of the folders, as the README's table gives it: each builds only on those above it.
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <string>

#include "SourceDir.h"

namespace {

// Folder under src/ and its place; folders of one row follow each other.
std::map<std::string, int> FolderOrder() {
    std::ifstream readme(SourceDir() / "README.md");
    std::map<std::string, int> order;
    for (std::string line; std::getline(readme, line);) {
        if (!line.starts_with("| `src/")) continue;
        // Keeps only the first cell of the row. The search starts at 1 to pass the opening bar,
        // and folders mentioned in later cells don't count.
        const std::string names = line.substr(0, line.find('|', 1));
        for (size_t at = 0; (at = names.find("`src/", at)) != std::string::npos;) {
            at += 5;
            // The size before the insertion is the place: a first row with `src/a` and `src/b`
            // gives 0 and 1. A folder named again keeps its first place.
            order.emplace(names.substr(at, names.find('`', at) - at), int(order.size()));
        }
    }
    return order;
}

}  // namespace

TEST(Folders, BuildOnlyOnThoseAboveThem) {
    const std::map<std::string, int> order = FolderOrder();
    const std::string include = "#include \"";
    int includes = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SourceDir() / "src")) {
        const std::string folder = file.path().parent_path().filename();
        if (!file.is_regular_file() || folder == "src") continue;
        ASSERT_TRUE(order.contains(folder)) << folder << " is missing in the README's table";
        std::ifstream source(file.path());
        for (std::string line; std::getline(source, line);) {
            if (!line.starts_with(include)) continue;
            // Takes what stands before the slash, so "ui/WinButton.h" gives ui. Without a slash
            // the rest of the line is taken, which is no folder and fails the next check.
            const std::string included = line.substr(include.size(), line.find('/') - include.size());
            ASSERT_TRUE(order.contains(included)) << file.path() << ": " << line;
            includes++;
            // Equal places are allowed, since a folder may include its own files.
            EXPECT_LE(order.at(included), order.at(folder)) << file.path() << ": " << line;
        }
    }
    // Guards against a search that finds nothing and so would pass without having compared
    // anything.
    EXPECT_GT(includes, 500);
}
