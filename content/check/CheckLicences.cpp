#include <sstream>

#include "Files.h"
#include "check/Check.h"

Problems CheckLicences(const DataFolder& data) {
    std::vector<std::string> packages = {"musescore-general-soundfont-small"};
    std::istringstream list(ReadFile(data.content / "package.json"));
    std::string line;
    while (std::getline(list, line) && !line.ends_with("\"dependencies\": {")) {
    }
    while (std::getline(list, line) && line.find('}') == std::string::npos) {
        const size_t begin = line.find('"') + 1;
        packages.push_back(line.substr(begin, line.find('"', begin) - begin));
    }
    Problems problems;
    for (const std::string& package : packages) {
        const std::string file = "licences/" + package + ".txt";
        if (!data.Exists(file)) problems.push_back(file + ": is missing, Licences.cpp copies it");
    }
    return problems;
}
