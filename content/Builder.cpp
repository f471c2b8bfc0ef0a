#include "Builder.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <thread>

namespace fs = std::filesystem;

namespace {

// What the last run left in the data folder: a line for each output, "sources content name".
constexpr const char* kStampFile = ".made";

uint64_t Hash(const std::string& bytes, uint64_t hash = 0xCBF29CE484222325u) {
    for (unsigned char byte : bytes) hash = (hash ^ byte) * 0x100000001B3u;
    return hash;
}

uint64_t HashFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("cannot read " + path.string());
    return Hash(std::string(std::istreambuf_iterator<char>(file), {}));
}

// A folder counts with the names and contents of everything in it.
uint64_t HashTree(const fs::path& path) {
    if (!fs::is_directory(path)) return HashFile(path);
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(path))
        if (entry.is_regular_file()) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    uint64_t hash = Hash("");
    for (const fs::path& file : files)
        hash = Hash(fs::relative(file, path).generic_string() + std::to_string(HashFile(file)), hash);
    return hash;
}

// The state of the sources, read once for all jobs that share them.
class SourceHashes {
public:
    explicit SourceHashes(const ContentPaths& paths) : paths(paths) {}

    uint64_t Of(const ContentJob& job) {
        std::string all = job.settings;
        for (const std::string& output : job.outputs) all += output + '\n';
        for (const std::string& source : job.sources) all += source + std::to_string(Of(source)) + '\n';
        return Hash(all);
    }

private:
    uint64_t Of(const std::string& source) {
        auto [place, isNew] = known.try_emplace(source, 0);
        if (!isNew) return place->second;
        const std::string packages = "packages/";
        const bool inPackages = source.starts_with(packages);
        return place->second = HashTree(inPackages ? paths.packages / source.substr(packages.size())
                                                   : paths.content / source);
    }

    const ContentPaths& paths;
    std::map<std::string, uint64_t> known;
};

struct Stamp {
    uint64_t sources = 0;
    uint64_t content = 0;
};
using Stamps = std::map<std::string, Stamp>;

Stamps ReadStamps(const fs::path& path) {
    Stamps stamps;
    std::ifstream file(path);
    Stamp stamp;
    std::string name;
    while (file >> std::hex >> stamp.sources >> stamp.content && std::getline(file >> std::ws, name))
        stamps[name] = stamp;
    return stamps;
}

void WriteStamps(const fs::path& path, const Stamps& stamps) {
    std::ofstream file(path);
    for (const auto& [name, stamp] : stamps)
        file << std::hex << stamp.sources << ' ' << stamp.content << ' ' << name << '\n';
}

// The content is compared too: a file that was changed by hand, or left half written, is made again.
bool IsUpToDate(const fs::path& data, const ContentJob& job, uint64_t sources, const Stamps& stamps) {
    return std::all_of(job.outputs.begin(), job.outputs.end(), [&](const std::string& output) {
        const auto stamp = stamps.find(output);
        return stamp != stamps.end() && stamp->second.sources == sources && fs::exists(data / output) &&
               HashFile(data / output) == stamp->second.content;
    });
}

void Make(const ContentPaths& paths, const ContentJob& job) {
    for (const std::string& output : job.outputs) {
        fs::create_directories((paths.data / output).parent_path());
        fs::remove(paths.data / output);
    }
    job.make(paths);
    for (const std::string& output : job.outputs)
        if (!fs::exists(paths.data / output)) throw std::runtime_error("was not written");
}

}  // namespace

bool ContentBuilder::Run(int threads) {
    fs::create_directories(paths.data);
    const Stamps before = ReadStamps(paths.data / kStampFile);
    Stamps after;
    std::set<std::string> claimed;
    SourceHashes hashes(paths);
    std::mutex mutex;
    std::atomic<size_t> next = 0;
    std::atomic<bool> ok = true;
    int made = 0;

    const auto fail = [&](const ContentJob& job, const char* reason) {
        std::fprintf(stderr, "%s: %s\n", job.outputs.empty() ? "?" : job.outputs[0].c_str(), reason);
        ok = false;
    };
    const auto runJob = [&](const ContentJob& job) {
        uint64_t sources = 0;
        {
            std::lock_guard lock(mutex);
            for (const std::string& output : job.outputs)
                if (!claimed.insert(output).second) throw std::runtime_error(output + " is made by two jobs");
            sources = hashes.Of(job);
        }
        const bool isNew = !IsUpToDate(paths.data, job, sources, before);
        if (isNew) Make(paths, job);
        Stamps stamps;
        for (const std::string& output : job.outputs)
            stamps[output] = {sources, HashFile(paths.data / output)};
        std::lock_guard lock(mutex);
        after.merge(stamps);
        made += isNew;
        if (!isNew) return;
        Stamps known = after;  // whoever stops the program now goes on from here
        known.merge(Stamps(before));
        WriteStamps(paths.data / kStampFile, known);
    };
    const auto work = [&] {
        for (size_t i = next++; i < jobs.size(); i = next++) {
            try {
                runJob(jobs[i]);
            } catch (const std::exception& error) {
                fail(jobs[i], error.what());
            }
        }
    };
    {
        std::vector<std::jthread> pool;
        for (int i = 0; i < std::max(threads, 1); ++i) pool.emplace_back(work);
    }

    for (const auto& [name, stamp] : before)
        if (!claimed.contains(name)) fs::remove(paths.data / name);
    WriteStamps(paths.data / kStampFile, after);
    if (made > 0)
        std::printf("%s: %d of %zu jobs were out of date\n", paths.data.string().c_str(), made, jobs.size());
    return ok;
}
