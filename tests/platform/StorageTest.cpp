/*
 * Checks StorageFolder against a real temporary folder with real worker threads. The program
 * defines renameat2, link and fsync itself, so that a test can make the first two fail and count
 * the third. Writes are done by the workers, so a test calls Flush before it looks at the disk or
 * at the count. The last test works with a child process instead, which it kills while it saves.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <future>
#include <thread>

#include "platform/StorageFolder.h"
#include "platform/WorkersThreads.h"

namespace {

// File systems differ in what they can do: these take the place of the system's calls.
bool canRenameSafely = true, canLink = true;
// Atomic, as files may be synced on a worker's thread while the test counts on its own.
std::atomic<int> syncs = 0;

}  // namespace

extern "C" int renameat2(int from_folder, const char* from, int to_folder, const char* to,
                         unsigned flags) noexcept {
    // Goes straight to the kernel: a call by name would end up in this function again.
    if (canRenameSafely) return int(syscall(SYS_renameat2, from_folder, from, to_folder, to, flags));
    // What the kernel answers when a file system doesn't know the flags.
    errno = EINVAL;
    return -1;
}

extern "C" int link(const char* from, const char* to) noexcept {
    if (canLink) return int(syscall(SYS_linkat, AT_FDCWD, from, AT_FDCWD, to, 0));
    // What link reports on a file system without hard links.
    errno = EPERM;
    return -1;
}

extern "C" int fsync(int file) {
    ++syncs;
    return int(syscall(SYS_fsync, file));
}

namespace {

class StorageTest : public testing::Test {
protected:
    std::filesystem::path folder = testing::TempDir() + "storage" + std::to_string(getpid());
    // Stands before the storage, which uses it and so has to be destroyed first.
    WorkersThreads workers{3};
    StorageFolder storage{workers, folder / "made/on/the/way"};

    ~StorageTest() override { std::filesystem::remove_all(folder); }
};

}  // namespace

TEST_F(StorageTest, TheLastWriteIsWhatIsRead) {
    EXPECT_FALSE(storage.Read("save"));
    for (int i = 0; i <= 30; ++i) storage.Write("save", Bytes(size_t(i) * 100, uint8_t(i)));
    // Nothing was flushed: Read has to know of writes that are still waiting. The last one, i =
    // 30, has 30 * 100 bytes of value 30.
    EXPECT_EQ(storage.Read("save"), Bytes(3000, 30));
    storage.Write("keys", {1}, true);
    storage.Flush();
    struct stat info {};
    ASSERT_EQ(stat((folder / "made/on/the/way/keys").c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
}

// Each one waits for the disk: hundreds would hold up the end of the game.
TEST_F(StorageTest, AWriteThatWaitsGivesWayToANewerOne) {
    std::promise<void> disk;
    // Keeps the storage lane busy until the promise is kept, so that all writes below queue up
    // behind it.
    workers.Run([&] { return disk.get_future().wait(), nullptr; }, kLaneStorage);
    const int before = syncs;
    for (uint8_t i = 0; i < 200; ++i) {
        storage.Write("save", {i});
        // Another name in between must neither get lost nor split the saves into two writes.
        if (i == 100) storage.Write("settings", {1});
    }
    disk.set_value();
    storage.Flush();
    EXPECT_EQ(syncs - before, 4) << "two files, and twice their folder";
    EXPECT_EQ(storage.Read("save"), Bytes{199});
    EXPECT_EQ(storage.Read("settings"), Bytes{1});
}

TEST_F(StorageTest, RenamingNeverHitsAnExistingFile) {
    const struct {
        const char* name;
        bool renames, links;
    } systems[] = {{"in one step", true, true}, {"with links", false, true}, {"by a copy", false, false}};
    for (const auto& system : systems) {
        canRenameSafely = system.renames, canLink = system.links;
        storage.Write("a", {1});
        storage.Write("b", {2});
        // The refused rename must leave \"a\" in place, since the next line still moves it.
        EXPECT_FALSE(storage.Rename("a", "b")) << system.name;
        EXPECT_TRUE(storage.Rename("a", "c")) << system.name;
        EXPECT_FALSE(storage.Exists("a")) << system.name;
        EXPECT_EQ(storage.Read("b"), Bytes{2}) << system.name;
        EXPECT_EQ(storage.Read("c"), Bytes{1}) << system.name;
        // The next round renames to \"c\" again and would be refused if it were still there.
        std::filesystem::remove(folder / "made/on/the/way/c");
    }
    // The switches hold for the whole process, so later tests need them back on.
    canRenameSafely = canLink = true;
}

TEST_F(StorageTest, NamesStayInTheFolder) {
    for (const char* name : {"../outside", "/tmp/outside", "..", ".", "", "a/b"}) {
        storage.Write(name, {1});
        EXPECT_FALSE(storage.Exists(name)) << name;
        EXPECT_FALSE(storage.Rename(name, "c")) << name;
    }
    // Where \"../outside\" would have ended up, seen from the storage's folder.
    EXPECT_FALSE(std::filesystem::exists(folder / "made/on/the/outside"));
}

TEST_F(StorageTest, AFullDiskLeavesTheOldFile) {
    storage.Write("save", Bytes(100, 1));
    storage.Flush();
    // Writing past the size limit raises this signal, which would end the process; ignored, it
    // lets the write fail with an error.
    signal(SIGXFSZ, SIG_IGN);
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit sinks. The hard one stays, or the old limit couldn't be restored.
    const rlimit small{4096, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    storage.Write("save", Bytes(100'000, 2));
    storage.Flush();
    setrlimit(RLIMIT_FSIZE, &limit);
    EXPECT_EQ(storage.Read("save"), Bytes(100, 1));
}

// Another process saves without end and is killed in the middle of it. This one must have no threads when it
// forks: one that holds the memory's lock just then would leave it locked in the child.
TEST(Storage, AKilledProgramLeavesAWholeFile) {
    const std::filesystem::path folder = testing::TempDir() + "killed" + std::to_string(getpid());
    for (int run = 0; run < 5; ++run) {
        const pid_t child = fork();
        if (child == 0) {
            WorkersThreads workers(1);
            StorageFolder storage(workers, folder);
            // Never ends by itself, so the child can't run on into the rest of the test. The value
            // wraps from 255 to 0.
            for (uint8_t i = 0;; ++i) {
                storage.Write("save", Bytes(500'000, i));
                storage.Flush();
            }
        }
        const auto wait = [](int milliseconds) {
            std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        };
        for (int i = 0; i < 6000 && !std::filesystem::exists(folder / "save"); ++i) wait(10);
        // Kills after 20, 27, 34, 41 and 48 ms, to hit different moments of a save.
        wait(20 + run * 7);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        WorkersThreads workers(1);
        const std::optional<Bytes> left = StorageFolder(workers, folder).Read("save");
        ASSERT_TRUE(left);
        ASSERT_EQ(left->size(), 500'000u);
        // Each save repeats a single value, so a mix of two saves would show.
        EXPECT_EQ(*left, Bytes(500'000, left->front()));
    }
    std::filesystem::remove_all(folder);
}
