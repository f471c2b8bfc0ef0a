// Contact sheets: pictures that show the finished data folder at a glance, for the eyes of those who make it.
#pragma once

#include <filesystem>
#include <vector>

#include "Builder.h"
#include "check/DataFolder.h"
#include "levels/LevelTuner.h"

// Texts of every language at several sizes, on the colours that lie behind them in the game.
void DrawTextSheet(const std::filesystem::path& data, const std::filesystem::path& file);

// The token atlas, and a board on screens of two sizes.
void DrawBoardSheets(const std::filesystem::path& data, const std::filesystem::path& folder);

// levels.png: the first levels as they open, with turns and goals. levels-far.png:
// chapters from all over the game.
void DrawLevelSheets(const DataFolder& data, const std::filesystem::path& folder);

// How often the levels are won, as the tuner has found out, and which things are met where.
void DrawLevelPlot(const DataFolder& data, const std::vector<LevelFigures>& figures,
                   const std::filesystem::path& file);

// Windows and buttons as the game lays them out, and everything in interface/, backs/ and avatars/.
void DrawInterfaceSheets(const std::filesystem::path& data, const std::filesystem::path& folder);

// fish.png: every kind with its shop picture and its skin. fish-views.png: how it swims and turns.
// fish-shapes.png: as a grey shape as long as in the tank; no two may be alike.
void DrawFishSheets(const ContentPaths& paths, const std::filesystem::path& folder);

// decor.png: the shop pictures in the order of the shop, with price and level. decor-10000.png and so on: all
// decorations on the floor of each tank.
void DrawDecorSheets(const DataFolder& data, const std::filesystem::path& folder);
