// Whole files at once. Both throw std::runtime_error, with the name of the file, when it can't be done.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

std::string ReadFile(const std::filesystem::path& path);
void WriteFile(const std::filesystem::path& path, std::string_view bytes);
