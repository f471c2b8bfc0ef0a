// The art that the installed packages bring.
#pragma once

#include <filesystem>
#include <string>

class Picture;

// Where the packages lie. It is the same for a whole run, so it is set once and not
// handed through every drawing.
void UseArtPackages(const std::filesystem::path& folder);
std::filesystem::path ArtPackages();

// A glossy picture of 256 x 256 units by its character, such as Emoji("🐳"); throws when there is none.
const Picture& Emoji(const std::string& character);
