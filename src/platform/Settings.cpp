/*
 * Looks a name up in the environment first, then in the settings text, which is read once at
 * construction.
 */
#include "platform/Settings.h"

#include <cstdlib>
#include <sstream>

#include "platform/Storage.h"

Settings::Settings(Storage& storage) {
    const Bytes bytes = storage.Read("coralvina.settings").value_or(Bytes());
    file.assign(bytes.begin(), bytes.end());
}

std::string Settings::Get(const std::string& name) const {
    if (const char* found = std::getenv(name.c_str())) return found;
    std::istringstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(name + "=")) {
            // For "A=" and blanks, end is 2 and the length 0.
            const size_t end = line.find_last_not_of(" \t\r") + 1;  // the "=" at least
            return line.substr(name.size() + 1, end - name.size() - 1);
        }
    return "";
}
