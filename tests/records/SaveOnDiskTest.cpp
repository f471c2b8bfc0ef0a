// The save file on a real disk, under what happens to games: they are killed, and disks run full.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "platform/StorageFolder.h"
#include "platform/TestPlatform.h"
#include "platform/WorkersThreads.h"
#include "records/DataSaveMobile.h"

namespace {

// A whole game's worth of saving on one folder. The order of the members matters: save is
// destroyed first, then storage, and workers last, which still does the work that waits. So a Disk
// made for a single statement has written its game when the statement ends.
struct Disk {
    WorkersThreads workers{1};
    TestClock clock;
    StorageFolder storage;
    DataSaveMobile save;

    explicit Disk(const std::filesystem::path& folder) : storage(workers, folder), save(storage, clock) {}
};

class SaveOnDisk : public testing::Test {
protected:
    std::filesystem::path folder;

    void SetUp() override {
        // mkdtemp writes the final name over the six X, so it needs a string of its own that it
        // may change.
        std::string name = std::filesystem::temp_directory_path() / "coralvina-XXXXXX";
        folder = mkdtemp(name.data());
    }
    void TearDown() override { std::filesystem::remove_all(folder); }

    // The number fills the whole text, "12 12 12 " and so on, for at least 100000 characters.
    // Writing takes a while, a mixture of two games would show, and std::stoi gets the number back
    // from the start.
    static std::string Game(int number) {
        std::string text;
        while (text.size() < 100000) text += std::to_string(number) + " ";
        return text;
    }
};

}  // namespace

TEST_F(SaveOnDisk, SurvivesBeingKilledAtAnyMoment) {
    int number = 0;  // of the last game that was reported as safe
    // Game 0 is on the disk before the first kill, so there is a game to find in each round.
    Disk(folder).save.Save(Game(number), "", true);
    for (int kill_at = 0; kill_at < 25; kill_at++) {
        int reports[2];
        ASSERT_EQ(pipe(reports), 0);
        const pid_t child = fork();
        if (child == 0) {
            // Made after the fork, because a child gets only the thread that called fork; the
            // workers of an older Disk would be missing in it.
            Disk disk(folder);
            while (true) {
                disk.save.Save(Game(++number), "", true);
                // Only after this wait may the number be reported, since a report is a promise
                // that the game is on the disk.
                disk.save.Flush();
                // number is the child's own copy here; the pipe is how the parent learns of it.
                if (write(reports[1], &number, sizeof number) < 0) _exit(1);
            }
        }
        // As long as the parent held a writing end itself, the reading loop below would never see
        // the end of the pipe.
        close(reports[1]);
        // Waits for the first report, so that the child is surely saving when the time begins to
        // run.
        ASSERT_EQ(read(reports[0], &number, sizeof number), ssize_t(sizeof number));
        // From 0 to 9624 microseconds in steps of 401, so that the kill falls into different parts
        // of a save.
        usleep(401 * kill_at);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(reports[0], &number, sizeof number) == sizeof number) continue;
        close(reports[0]);

        // The child may die after a game has reached the disk but before its report. So the game
        // after the last reported one is right, too, but no older one and no broken one.
        const std::string found = Disk(folder).save.Load("", true).value_or("");
        ASSERT_TRUE(found == Game(number) || found == Game(number + 1))
            << number << ": " << found.substr(0, 20);
        // The next child goes on from the game that was found, which may be one further than the
        // last report.
        number = std::stoi(found);
    }
}

TEST_F(SaveOnDisk, AFullDiskLeavesTheOldGame) {
    Disk(folder).save.Save("the old game", "", true);
    const pid_t child = fork();
    if (child == 0) {
        // The signal for passing the size limit would end the process. Ignored, it leaves a
        // failing write, much as a full disk gives.
        signal(SIGXFSZ, SIG_IGN);
        // Half of what Game(1) needs. The limit is set in the child, so the parent can still
        // write.
        const rlimit limit = {50000, 50000};
        setrlimit(RLIMIT_FSIZE, &limit);
        Disk disk(folder);
        disk.save.Save(Game(1), "", true);
        disk.save.Flush();
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // 0 means that the child got to its _exit and was not ended by a signal.
    EXPECT_EQ(status, 0);
    EXPECT_EQ(Disk(folder).save.Load("", true), "the old game");
}

TEST_F(SaveOnDisk, OnlyTheOwnerReadsTheKey) {
    // No game is saved: starting is enough for the key file to be made.
    Disk(folder).save.Flush();
    const auto mode = std::filesystem::status(folder / DataSaveMobile::kKeyFile).permissions();
    EXPECT_EQ(mode, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(SaveOnDisk, OneGameAtATimeWorksOnAFolder) {
    WorkersThreads workers{1};
    // Held by a pointer so that it can be let go in the middle; the lock has to end with its
    // owner.
    auto first = std::make_unique<StorageFolder>(workers, folder);
    EXPECT_TRUE(first->Lock());
    EXPECT_FALSE(StorageFolder(workers, folder).Lock());
    first.reset();
    EXPECT_TRUE(StorageFolder(workers, folder).Lock());
}

TEST_F(SaveOnDisk, AFolderThatWasMovedAwayIsMadeAgain) {
    Disk disk(folder);
    ASSERT_TRUE(disk.storage.Lock());
    std::filesystem::remove_all(folder);
    disk.save.Save("played on", "", true);
    disk.save.Flush();
    EXPECT_FALSE(disk.storage.HasFailed());
    // The game is scrambled, so a new Disk can read it only if the key went into the new folder as
    // well.
    EXPECT_EQ(Disk(folder).save.Load("", true), "played on") << "the key is there, too";
    // The lock must hold in the new folder, too, while disk is still there.
    EXPECT_FALSE(Disk(folder).storage.Lock());
}

TEST_F(SaveOnDisk, AGameThatWasBegunInItsPlaceIsLeftAlone) {
    Disk disk(folder);
    ASSERT_TRUE(disk.storage.Lock());
    // From here on disk holds a lock in a folder that is gone, and another gets the one in the new
    // folder.
    std::filesystem::remove_all(folder);
    {
        Disk another(folder);
        ASSERT_TRUE(another.storage.Lock());
        another.save.Save("begun anew", "", true);
        another.save.Flush();
        disk.save.Save("played on", "", true);
        disk.save.Flush();
        EXPECT_TRUE(disk.storage.HasFailed());
    }
    // The other game has ended and its lock is free, but its save still isn't this game's to
    // overwrite.
    disk.save.Save("played on", "", true);
    disk.save.Flush();
    EXPECT_TRUE(disk.storage.HasFailed());
    EXPECT_EQ(Disk(folder).save.Load("", true), "begun anew");
}
