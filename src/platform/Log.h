// What the program has to say beside its pictures.
#pragma once

#include <filesystem>
#include <string_view>

// For developers: one line for each thing that one may want to know afterwards. Goes to the terminal until
// there is a file for it.
void Trace(std::string_view line);

// For the player: what went wrong and can be mended. Once on the terminal, however often it happens, and in
// the trace.
void Warn(std::string_view line);

// From now on the trace goes into this file, which begins anew and stays small; nowhere if it can't be written.
void TraceInto(const std::filesystem::path& path);
