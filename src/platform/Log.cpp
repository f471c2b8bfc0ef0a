#include "platform/Log.h"

#include <cstdio>
#include <string>

void Trace(std::string_view line) {
    // One write, so that lines from workers don't run into each other.
    const std::string text = std::string(line) + '\n';
    std::fwrite(text.data(), 1, text.size(), stderr);
}
