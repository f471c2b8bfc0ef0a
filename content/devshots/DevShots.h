// Pictures for the level detector of the development build, taken from our own board. The game doesn't need
// them, so they are made only on demand.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "check/DataFolder.h"
#include "devshots/BoardCamera.h"

// A cell with each thing that the detector knows, in its order.
std::vector<Bitmap> TakeTokenPictures(BoardCamera& camera);

// These and the picture of a level, by their names in the data folder.
std::map<std::string, Bitmap> NameDevShots(const std::vector<Bitmap>& tokens, const Bitmap& level);

// All of them, with a level to begin with, into the data folder.
void MakeDevShots(const DataFolder& data);
