// What stands in quotes in the game's code, where it names pictures and texts. Names that are put together at
// run time aren't whole there, so nothing can be said about them.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

struct CodeName {
    std::string source;  // the file that names it
    std::string name;
    bool isText;  // a phrase in the player's language, by its id
};

std::vector<CodeName> ReadCodeNames(const std::filesystem::path& folder);
