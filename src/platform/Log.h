// The debug trace: one line for each thing that a developer may want to know afterwards.
#pragma once

#include <string_view>

void Trace(std::string_view line);
