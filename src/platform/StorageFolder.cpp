/*
 * Keeps files in one folder and writes them on the storage lane of the workers, one after the
 * other. Each write makes sure of the folder, the lock and the key file again before it replaces
 * its file. Reading, renaming and asking for a file first wait for the workers, so they see what
 * was written before. The mutex guards only the counts of waiting writes and the names of failed
 * ones; the key belongs to the lane. Lock shares its fields with the lane without a mutex, so it
 * has to come before the first write.
 */
#include "platform/StorageFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iterator>
#include <utility>

#include "platform/Log.h"

namespace {

constexpr const char* kLockFile = "coralvina.lock";

// The length of 2 is needed: without it the string would end at its null character, and names with
// one inside would pass.
bool IsBareName(const std::string& name) {
    return !name.empty() && name != "." && name != ".." &&
           name.find_first_of(std::string("/\0", 2)) == name.npos;
}

// One call may take only a part, so the next one goes on behind it. Zero bytes written counts as a
// failure, or the loop might never end.
bool WriteAll(int file, const Bytes& bytes) {
    for (size_t done = 0; done < bytes.size();) {
        const ssize_t written = write(file, bytes.data() + done, bytes.size() - done);
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        done += size_t(written);
    }
    return true;
}

}  // namespace

std::filesystem::path StorageFolder::UserFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    // A relative path in the variable is passed over.
    if (data && data[0] == '/') return std::filesystem::path(data) / "coralvina";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share/coralvina";
}

StorageFolder::StorageFolder(Workers& workers, std::filesystem::path folder)
    : workers(workers), folder(std::move(folder)) {
    std::error_code error;
    std::filesystem::create_directories(this->folder, error);
    if (error) Warn("Nothing can be saved in " + this->folder.string() + ": " + error.message());
}

StorageFolder::~StorageFolder() {
    Flush();  // writes under way use this object
    if (lock >= 0) close(lock);
}

bool StorageFolder::Lock() {
    bLocked = true;
    // The old file has to be closed first: flock belongs to the open file, so a second one of the
    // same process would be locked out by the first.
    if (lock >= 0) close(lock);
    lock = open((folder / kLockFile).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock < 0) return true;  // nothing can be saved there anyway
    // Only EWOULDBLOCK means that somebody else holds the lock. With other errors, as on a file
    // system without locks, the game goes on without one.
    if (flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
    close(std::exchange(lock, -1));
    return false;
}

// The folder may have been moved away, and the lock with it.
bool StorageFolder::KeepLock() {
    // An open file stays the same one when its folder is moved. So device and inode are compared
    // with what now lies under the path; if they differ or nothing is there, the lock is taken
    // anew. If Lock was never called, writing needs none.
    struct stat ours, there;
    const bool bKept = lock >= 0 && fstat(lock, &ours) == 0 &&
                       stat((folder / kLockFile).c_str(), &there) == 0 && ours.st_dev == there.st_dev &&
                       ours.st_ino == there.st_ino;
    if (bKept || !bLocked || Lock()) return true;
    Warn("Another game works on " + folder.string());
    return false;
}

void StorageFolder::SetKeyFile(const std::string& name, const Bytes& bytes) {
    // Set on the lane, so that writes asked for earlier still go by the old key and later ones by
    // the new, without a mutex.
    workers.Run(
        [this, name, bytes] {
            sKeyFile = name;
            KeyBytes = bytes;
            return nullptr;
        },
        kLaneStorage);
}

// The same for the key
bool StorageFolder::KeepKeyFile() const {
    if (sKeyFile.empty()) return true;
    std::ifstream file(folder / sKeyFile, std::ios::binary);
    // Replace and not Write, which would only queue the key behind the file that needs it.
    if (!file) return Replace(sKeyFile, KeyBytes, true);
    if (Bytes(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()) == KeyBytes)
        return true;
    Warn("Another saved game is in " + folder.string());
    return false;
}

bool StorageFolder::HasFailed() const {
    const std::scoped_lock guard(mutex);
    return !failed.empty();
}

std::optional<Bytes> StorageFolder::Read(const std::string& name) {
    if (!Exists(name)) return std::nullopt;
    std::ifstream file(folder / name, std::ios::binary);
    if (!file) return std::nullopt;
    return Bytes(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
}

void StorageFolder::Write(const std::string& name, Bytes bytes, bool ownerOnly) {
    // Such a name is not counted as failed, so HasFailed doesn't tell of it.
    if (!IsBareName(name)) {
        Trace("Refused to save under the name " + name);
        return;
    }
    {
        const std::scoped_lock guard(mutex);
        // Counted before the work is queued. With two writes of one file waiting, the first brings
        // the count from 2 to 1 and is skipped, the second brings it to 0 and writes.
        waiting[name]++;
    }
    workers.Run(
        [this, name, ownerOnly, bytes = std::move(bytes)] {
            if (!TakeTurn(name)) return nullptr;
            const bool good = WriteNow(name, bytes, ownerOnly);
            const std::scoped_lock guard(mutex);
            if (good)
                failed.erase(name);
            else
                failed.insert(name);
            return nullptr;
        },
        kLaneStorage);
}

// For one of the writes that wait. False: a newer one of the same file is behind it.
bool StorageFolder::TakeTurn(const std::string& name) {
    const std::scoped_lock guard(mutex);
    return --waiting[name] == 0;
}

bool StorageFolder::WriteNow(const std::string& name, const Bytes& bytes, bool ownerOnly) {
    std::error_code error;
    // Before KeepLock, which may have to make a new lock file in here.
    std::filesystem::create_directories(folder, error);
    return KeepLock() && KeepKeyFile() && Replace(name, bytes, ownerOnly);
}

// At every moment either the old file or the new one is there in full, also after a loss of power.
bool StorageFolder::Replace(const std::string& name, const Bytes& bytes, bool ownerOnly) const {
    const std::string path = folder / name;
    const std::string fresh = path + ".new";
    // A remnant of an interrupted write would make O_EXCL fail.
    unlink(fresh.c_str());
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, ownerOnly ? 0600 : 0644);
    // The bytes have to be on the disk before the rename, or a loss of power could leave the name
    // on an unfinished file.
    bool good = file >= 0 && WriteAll(file, bytes) && fsync(file) == 0;
    if (file >= 0) good = close(file) == 0 && good;
    good = good && rename(fresh.c_str(), path.c_str()) == 0;
    if (!good) {
        Warn("Could not save " + name + ": " + std::strerror(errno));
        unlink(fresh.c_str());
        return false;
    }
    // This puts the rename itself on the disk. The new file is already in place, so a failure here
    // doesn't count.
    const int directory = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (directory < 0) return true;
    fsync(directory);
    close(directory);
    return true;
}

bool StorageFolder::Rename(const std::string& from, const std::string& to) {
    if (!IsBareName(from) || !IsBareName(to)) return false;
    // Else a write still waiting would bring the old name back afterwards.
    workers.Finish();
    const std::string old = folder / from, fresh = folder / to;
    if (renameat2(AT_FDCWD, old.c_str(), AT_FDCWD, fresh.c_str(), RENAME_NOREPLACE) == 0) return true;
    if (errno == EEXIST || errno == ENOENT) return false;
    // Some file systems can't do that in one step, and some have no links either.
    if (Exists(to)) return false;
    std::error_code error;
    const bool good =
        (link(old.c_str(), fresh.c_str()) == 0 || std::filesystem::copy_file(old, fresh, error)) &&
        unlink(old.c_str()) == 0;
    if (!good) unlink(fresh.c_str());  // half a copy, or a second name
    return good;
}

bool StorageFolder::Exists(const std::string& name) {
    if (!IsBareName(name)) return false;
    workers.Finish();
    std::error_code error;
    return std::filesystem::is_regular_file(folder / name, error);
}
