// Contact sheets: pictures that show the finished data folder at a glance, for the eyes of those who make it.
#pragma once

#include <filesystem>

// Texts of every language at several sizes, on the colours that lie behind them in the game.
void DrawTextSheet(const std::filesystem::path& data, const std::filesystem::path& file);

// The token atlas, and a board on screens of two sizes.
void DrawBoardSheets(const std::filesystem::path& data, const std::filesystem::path& folder);

// levels.png: the first levels as they open, with turns and goals. levels-far.png: chapters from all over the
// game.
class DataFolder;
void DrawLevelSheets(const DataFolder& data, const std::filesystem::path& folder);

// Windows and buttons as the game lays them out, and everything in interface/, backs/ and avatars/.
void DrawInterfaceSheets(const std::filesystem::path& data, const std::filesystem::path& folder);

// Every kind of fish: its shop picture and its skin.
void DrawFishSheet(const std::filesystem::path& data, const std::filesystem::path& file);
