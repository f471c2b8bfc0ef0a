// A level as text: one element of the item database's form, with the keys of a level record. The editor
// saves it, and the level tester rebuilds its level from it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/ItemDesc.h"

class M3Board;

std::string MakeLevelDataString(const M3Board& board);

// False when the text is no such element.
bool ReadLevelText(std::string_view text, ItemDesc& record);

// The numbers of a list, parted by commas or white space. Whatever is no number
// reads 0; ";" is an empty list.
std::vector<int> ReadNumbers(std::string_view list);
