#include "platform/Log.h"

#include <atomic>
#include <cstdio>
#include <string>

namespace {

constexpr size_t kMaxFileSize = 1 << 20;

std::atomic<std::FILE*> file = nullptr;  // open to the end of the program
std::atomic<size_t> fileSize = 0;

// One write, so that lines from workers don't run into each other.
void Write(std::FILE* to, std::string_view line) {
    const std::string text = std::string(line) + '\n';
    std::fwrite(text.data(), 1, text.size(), to);
}

}  // namespace

void Trace(std::string_view line) {
    std::FILE* const to = file;
    if (!to)
        Write(stderr, line);
    else if ((fileSize += line.size() + 1) <= kMaxFileSize)
        Write(to, line);
}

void Warn(std::string_view line) {
    Write(stderr, line);
    if (file) Trace(line);
}

void TraceInto(const std::filesystem::path& path) {
    std::FILE* const opened = std::fopen(path.c_str(), "w");
    if (!opened) return;
    std::setvbuf(opened, nullptr, _IOLBF, BUFSIZ);  // the last lines before a crash are the ones to read
    fileSize = 0;
    if (std::FILE* const old = file.exchange(opened)) std::fclose(old);
}
