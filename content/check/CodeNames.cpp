/*
 * Goes through a folder and its subfolders, reads each regular file line by line and notes what
 * stands between two quotes on the same line, with a mark for the ids of texts.
 */
#include "check/CodeNames.h"

#include <fstream>

std::vector<CodeName> ReadCodeNames(const std::filesystem::path& folder) {
    std::vector<CodeName> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream code(entry.path());
        for (std::string line; std::getline(code, line);)
            for (size_t open = line.find('"'); open != std::string::npos;) {
                const size_t close = line.find('"', open + 1);
                if (close == std::string::npos) break;
                const std::string name = line.substr(open + 1, close - open - 1);
                const bool isAsked =
                    line.substr(0, open).ends_with("GetString(") && line.substr(close + 1).starts_with(')');
                // A name that ends in _ gets its rest at run time, so "sid_fish_" counts as a text
                // only when it stands directly inside GetString().
                const bool isText = isAsked || (name.starts_with("sid_") && !name.ends_with('_'));
                names.push_back({entry.path().filename(), name, isText});
                open = line.find('"', close + 1);
            }
    }
    return names;
}
