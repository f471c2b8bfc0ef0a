// Pictures for the level detector of the development build, taken from our own board. The game doesn't need
// them, so they are made only on demand.
#pragma once

#include "check/DataFolder.h"
#include "devshots/BoardCamera.h"

// A cell with each thing that the detector knows, in its order.
std::vector<Bitmap> TakeTokenPictures(BoardCamera& camera);

// All of them, and a level to begin with, into devshots/ of the data folder.
void MakeDevShots(const DataFolder& data);
