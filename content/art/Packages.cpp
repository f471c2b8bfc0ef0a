/*
 * Finds emoji pictures in the installed packages and keeps them after their first use.
 * UseArtPackages has to name the folder before Emoji is called; Emoji then spells the file name
 * from the code points of the text, decodes the file and stores the picture. One mutex guards the
 * folder and the store, so threads can share them, though they wait while one picture loads.
 */
#include "art/Packages.h"

#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "art/Picture.h"
#include "base/Utf8.h"
#include "platform/Bitmap.h"

namespace {

std::mutex mutex;
std::filesystem::path packages;
std::map<std::string, Picture> emojis;

// The file names are the code points: "1f3f4-200d-2620-fe0f".
std::string CodePoints(std::string_view text) {
    std::string name;
    while (!text.empty()) {
        char digits[12];
        std::snprintf(digits, sizeof digits, "%s%04x", name.empty() ? "" : "-", unsigned(TakeChar(text)));
        name += digits;
    }
    return name;
}

Picture LoadEmoji(const std::string& character) {
    const std::filesystem::path folder = packages / "@lobehub/fluent-emoji-3d/assets";
    const std::string name = CodePoints(character);
    // Some files carry the variation selector fe0f at the end of their names, so a character given
    // without it is tried both ways.
    for (const char* variant : {".webp", "-fe0f.webp"}) {
        std::ifstream file(folder / (name + variant), std::ios::binary);
        if (!file) continue;
        const std::vector<char> bytes(std::istreambuf_iterator<char>(file), {});
        const auto bitmap =
            Bitmap::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, 1024);
        if (bitmap) return Picture(*bitmap);
    }
    throw std::runtime_error("no emoji " + character + " (" + name + ") in " + folder.string());
}

}  // namespace

void UseArtPackages(const std::filesystem::path& folder) {
    std::lock_guard lock(mutex);
    // Clearing destroys the pictures, so references that Emoji returned earlier end here. Naming
    // the same folder again keeps them.
    if (packages != folder) emojis.clear();
    packages = folder;
}

std::filesystem::path ArtPackages() {
    std::lock_guard lock(mutex);
    return packages;
}

const Picture& Emoji(const std::string& character) {
    std::lock_guard lock(mutex);
    auto found = emojis.find(character);
    // A map leaves its elements in place when others are added, so the reference stays good. If
    // loading throws, nothing is stored.
    if (found == emojis.end()) found = emojis.emplace(character, LoadEmoji(character)).first;
    return found->second;
}
