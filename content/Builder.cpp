/*
 * Brings the data folder up to date for a list of jobs. Worker threads hash what each job depends
 * on, compare that with the stamps of the last run and call the job only where something differs.
 * New outputs gather in a waiting folder inside the data folder, and their stamps are saved after
 * each job. Only when no job has failed are the waiting files renamed into place and the outputs
 * that no job claims deleted, so the steps at the end of Run must keep their order.
 */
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
#include <sstream>
#include <stdexcept>
#include <thread>

#include "Files.h"

namespace fs = std::filesystem;

namespace {

// What the last run left in the data folder: a line for each output, "sources content name".
constexpr const char* kStampFile = ".made";
// New files wait here until all of them are there, also those of a run that was stopped.
constexpr const char* kNewFiles = ".new";

// FNV-1a with 64 bits. The second argument carries a hash on, so hashing "a" and then "b" gives
// the same as "ab". The bytes must be unsigned: a negative char would flip the upper bits too.
uint64_t Hash(const std::string& bytes, uint64_t hash = 0xCBF29CE484222325u) {
    for (unsigned char byte : bytes) hash = (hash ^ byte) * 0x100000001B3u;
    return hash;
}

uint64_t HashFile(const fs::path& path) {
    return Hash(ReadFile(path));
}

// A folder counts with the names and contents of everything in it.
uint64_t HashTree(const fs::path& path) {
    // A source that doesn't exist comes here as well, and ReadFile throws with its name.
    if (!fs::is_directory(path)) return HashFile(path);
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(path))
        if (entry.is_regular_file()) files.push_back(entry.path());
    // The iterator gives no fixed order; unsorted, the same folder could hash differently on the
    // next run.
    std::sort(files.begin(), files.end());
    uint64_t hash = Hash("");
    // Names count relative to the folder: a file renamed inside it changes the hash, a folder
    // moved as a whole does not.
    for (const fs::path& file : files)
        hash = Hash(fs::relative(file, path).generic_string() + std::to_string(HashFile(file)), hash);
    return hash;
}

// The state of the sources, read once for all jobs that share them.
class SourceHashes {
public:
    explicit SourceHashes(const ContentPaths& paths) : paths(paths) {}

    // Joins settings, output names and sources with their hashes into one text. The order of the
    // lists counts. The function of the job can't be hashed, so its code has to be among the
    // sources.
    uint64_t Of(const ContentJob& job) {
        std::string all = job.settings;
        for (const std::string& output : job.outputs) all += output + '\n';
        for (const std::string& source : job.sources) all += source + std::to_string(Of(source)) + '\n';
        return Hash(all);
    }

private:
    // Takes no lock of its own: Run calls it while holding the mutex.
    uint64_t Of(const std::string& source) {
        auto [place, isNew] = known.try_emplace(source, 0);
        if (isNew) place->second = HashTree(paths.Source(source));
        return place->second;
    }

    const ContentPaths& paths;
    std::map<std::string, uint64_t> known;
};

// Both are hashes: of all that the job depends on, and of the output as it was written.
struct Stamp {
    uint64_t sources = 0;
    uint64_t content = 0;
};
using Stamps = std::map<std::string, Stamp>;

// Without a file the result is empty, which makes every output out of date. Reading ends at the
// first line that doesn't fit. The name is the rest of the line, so it may hold spaces: "1f a0 my
// file.png" gives 31, 160 and "my file.png".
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
    std::ostringstream lines;
    for (const auto& [name, stamp] : stamps)
        lines << std::hex << stamp.sources << ' ' << stamp.content << ' ' << name << '\n';
    // Renamed like the files: without its stamps everything would be made again.
    const fs::path written = path.string() + kNewFiles;
    WriteFile(written, lines.str());
    fs::rename(written, path);
}

// A stopped or failed run leaves finished files waiting with their stamps already saved; they are
// found here and not made again.
fs::path Newest(const fs::path& data, const std::string& output) {
    const fs::path waiting = data / kNewFiles / output;
    return fs::exists(waiting) ? waiting : data / output;
}

// The content is compared too: a file that was changed by hand, or left half written, is made again.
bool IsUpToDate(const fs::path& data, const ContentJob& job, uint64_t sources, const Stamps& stamps) {
    // Reading the file comes last, after the cheap tests. A job without outputs counts as up to
    // date and is not run.
    return std::all_of(job.outputs.begin(), job.outputs.end(), [&](const std::string& output) {
        const auto stamp = stamps.find(output);
        const fs::path file = Newest(data, output);
        return stamp != stamps.end() && stamp->second.sources == sources && fs::exists(file) &&
               HashFile(file) == stamp->second.content;
    });
}

// The paths are a copy, so only this job sees the waiting folder as its data folder.
void Make(ContentPaths paths, const ContentJob& job) {
    paths.data /= kNewFiles;
    for (const std::string& output : job.outputs) {
        fs::create_directories((paths.data / output).parent_path());
        // A leftover of an earlier run would otherwise pass the check below although the job wrote
        // nothing.
        fs::remove(paths.data / output);
    }
    job.make(paths);
    for (const std::string& output : job.outputs)
        if (!fs::exists(paths.data / output)) throw std::runtime_error("was not written");
}

// All at once, by renaming: a game that runs meanwhile finds the old files or the new ones, each one whole.
void Publish(const fs::path& data, const std::set<std::string>& outputs) {
    for (const std::string& output : outputs) {
        // Outputs that were up to date in their place have no waiting copy.
        if (!fs::exists(data / kNewFiles / output)) continue;
        fs::create_directories((data / output).parent_path());
        fs::rename(data / kNewFiles / output, data / output);
    }
    fs::remove_all(data / kNewFiles);
}

}  // namespace

// "packages/a/b.png" becomes a/b.png inside the packages. An absolute name stays as it is, since
// joining a path with an absolute one gives the latter.
fs::path ContentPaths::Source(const std::string& name) const {
    const std::string inPackages = "packages/";
    return name.starts_with(inPackages) ? packages / name.substr(inPackages.size()) : content / name;
}

bool ContentBuilder::Run(int threads) {
    fs::create_directories(paths.data);
    // The threads read this without a lock, so it must not change; new entries go into the copy,
    // under the mutex.
    const Stamps before = ReadStamps(paths.data / kStampFile);
    Stamps stamps = before;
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
            // Covers claiming and hashing only. The job itself runs outside the lock, or the
            // threads would wait for each other.
            std::lock_guard lock(mutex);
            for (const std::string& output : job.outputs)
                if (!claimed.insert(output).second) throw std::runtime_error(output + " is made by two jobs");
            sources = hashes.Of(job);
        }
        if (IsUpToDate(paths.data, job, sources, before)) return;
        Make(paths, job);
        std::lock_guard lock(mutex);
        for (const std::string& output : job.outputs)
            stamps[output] = {sources, HashFile(Newest(paths.data, output))};
        ++made;
        WriteStamps(paths.data / kStampFile, stamps);  // whoever stops the program now goes on from here
    };
    const auto work = [&] {
        // The atomic counter gives each index to one thread. Exceptions have to end inside the
        // loop: one that left a thread would end the program.
        for (size_t i = next++; i < jobs.size(); i = next++) {
            try {
                runJob(jobs[i]);
            } catch (const std::exception& error) {
                fail(jobs[i], error.what());
            }
        }
    };
    {
        // The threads are joined where this block closes; after that the shared variables are read
        // without the lock.
        std::vector<std::jthread> pool;
        for (int i = 0; i < std::max(threads, 1); ++i) pool.emplace_back(work);
    }

    if (made > 0)
        std::printf("%s: %d of %zu jobs were out of date\n", paths.data.string().c_str(), made, jobs.size());
    // The waiting files and their stamps stay, so the next run makes only what is still out of
    // date.
    if (!ok) return false;
    Publish(paths.data, claimed);
    // Only names from the stamps are deleted; other files that lie in the folder are left alone.
    for (const auto& [name, stamp] : before) {
        if (claimed.contains(name)) continue;
        fs::remove(paths.data / name);
        stamps.erase(name);
    }
    WriteStamps(paths.data / kStampFile, stamps);
    return true;
}
