/*
 * Reads and writes whole files as plain bytes and lists the text files of a folder.
 */
#include "Files.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <stdexcept>

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(file), {});
    // Reading through the buffer sets no flag at the end, so an empty file passes and one that
    // can't be opened throws.
    if (!file) throw std::runtime_error("cannot read " + path.string());
    return bytes;
}

void WriteFile(const std::filesystem::path& path, std::string_view bytes) {
    std::ofstream file(path, std::ios::binary);
    // Flushed before the test, so that a full disk is noticed here and not lost in the destructor.
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size())).flush();
    if (!file) throw std::runtime_error("cannot write " + path.string());
}

std::vector<std::string> TextFiles(const std::filesystem::path& folder) {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") names.push_back(entry.path().stem().string());
    std::sort(names.begin(), names.end());
    return names;
}
