// Whole files at once. Reading and writing throw std::runtime_error, with the name of
// the file, when it can't be done.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

std::string ReadFile(const std::filesystem::path& path);
void WriteFile(const std::filesystem::path& path, std::string_view bytes);

// The text files of a folder, without their ending ".txt", in order.
std::vector<std::string> TextFiles(const std::filesystem::path& folder);
