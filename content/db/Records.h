// The records of the item database as designers write them: a table for each class, "fish.tsv" for the fish.
//
// The first line names the fields; an empty cell is a field that the record doesn't have. The
// column "*" holds rare fields as name=value, parted by blanks. Columns whose name begins
// with # are remarks, and so are lines.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "base/ItemDesc.h"

using Records = std::vector<ItemDesc>;

Records ReadTable(const std::filesystem::path& file);  // throws with file and line when a line doesn't fit

std::string WriteDatabase(const Records& records);  // as the game reads it
