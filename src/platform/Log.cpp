#include "platform/Log.h"

#include <atomic>
#include <cstdio>
#include <functional>
#include <mutex>
#include <set>
#include <string>

namespace {

constexpr size_t kMaxFileSize = 1 << 20;

std::atomic<std::FILE*> file = nullptr;  // open to the end of the program
std::atomic<bool> nowhere = false;       // there should be one, but it can't be written
std::atomic<size_t> fileSize = 0;

// One write, so that lines from workers don't run into each other.
void Write(std::FILE* to, std::string_view line) {
    const std::string text = std::string(line) + '\n';
    std::fwrite(text.data(), 1, text.size(), to);
}

}  // namespace

void Trace(std::string_view line) {
    std::FILE* const to = file;
    if (!to) {
        if (!nowhere) Write(stderr, line);
    } else if ((fileSize += line.size() + 1) <= kMaxFileSize) {
        Write(to, line);
    }
}

void Warn(std::string_view line) {
    static std::mutex mutex;
    static std::set<std::string, std::less<>> told;
    {
        const std::scoped_lock guard(mutex);
        if (told.emplace(line).second) Write(stderr, line);
    }
    if (file) Trace(line);
}

void TraceInto(const std::filesystem::path& path) {
    std::FILE* const opened = std::fopen(path.c_str(), "w");
    nowhere = !opened;
    if (!opened) return;
    std::setvbuf(opened, nullptr, _IOLBF, BUFSIZ);  // the last lines before a crash are the ones to read
    fileSize = 0;
    if (std::FILE* const old = file.exchange(opened)) std::fclose(old);
}
