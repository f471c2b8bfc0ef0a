// The top folder of the sources, where tests find the data folder and leave their pictures.
#pragma once

#include <filesystem>

std::filesystem::path SourceDir();
