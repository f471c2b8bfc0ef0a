/*
 * Games are saved and loaded through a storage kept in memory, whose files can be looked at and
 * damaged between two steps. Each call of Start builds a new DataSaveMobile over the same storage,
 * so whatever it knows must come from the files. Full disks and failing renames are switched on by
 * flags of the storage, and the saves after them show what is kept, set aside or tried again.
 */
#include "records/DataSaveMobile.h"

#include <gtest/gtest.h>

#include "platform/TestPlatform.h"

namespace {

class DataSaveMobileTest : public testing::Test {
protected:
    TestStorage storage;
    TestClock clock;

    // A start of the game: what the last run kept is in the storage folder alone.
    DataSaveMobile Start(std::optional<DataSaveMobile::KeyWords> words = std::nullopt) {
        return DataSaveMobile(storage, clock, words);
    }
    // Indexing makes an empty file where there is none, so this is called after a save or in order
    // to put a file there.
    Bytes& SaveFile() { return storage.files[DataSaveMobile::kSaveFile]; }
    size_t FilesSetAside() const {
        return std::count_if(storage.files.begin(), storage.files.end(),
                             [](const auto& file) { return file.first.find(".bad") != std::string::npos; });
    }
};

}  // namespace

TEST_F(DataSaveMobileTest, TheFileHoldsARecord) {
    // The words are joined as hex digits without leading zeros: 61, b, 0 and ffffffff. The
    // characters of that string are the key.
    DataSaveMobile save = Start(DataSaveMobile::KeyWords{0x61, 0xB, 0, 0xFFFFFFFF});  // "61b0ffffffff"
    save.Save("abc");
    // Two length bytes, the high one first, then the text.
    EXPECT_EQ(SaveFile(), Bytes({0, 3, 'a', 'b', 'c'}));
    save.Save("abc", "", true);
    // Four length bytes come first, in the clear, and count the 5 bytes of the plain record. Those
    // are combined by XOR with the key's characters from its start: 0 with '6', 3 with '1', 'a'
    // with 'b' and so on.
    EXPECT_EQ(SaveFile(), Bytes({0, 0, 0, 5, 0 ^ '6', 3 ^ '1', 'a' ^ 'b', 'b' ^ '0', 'c' ^ 'f'}));
    save.Save("");
    // An empty text is a record of its own, which is how Load can tell it from no game at all.
    EXPECT_EQ(SaveFile(), Bytes({0, 0}));
    EXPECT_EQ(save.Load(), "");
}

TEST_F(DataSaveMobileTest, TextsOfAnyLengthComeBack) {
    for (const bool encoding : {false, true})
        for (const size_t length : {0, 65534, 65535, 65536, 65537, 300000}) {
            // The size is always odd: 0 gives 1, 65534 gives 65535 and 65536 gives 65537. So the
            // texts lie at and above 65535, the most that two length bytes can count.
            std::string text = "x";
            while (text.size() < length) text += "ё";  // two bytes, so that the cut falls into one
            Start().Save(text, "", encoding);
            EXPECT_EQ(Start().Load("", encoding), text) << length;
        }
    // 0xFF occurs nowhere in UTF-8, so it comes back as a question mark while its neighbours stay.
    Start().Save("a\xFFz");
    EXPECT_EQ(Start().Load(), "a?z");
}

TEST_F(DataSaveMobileTest, TheKeyIsDrawnOnceAndStays) {
    Start().Save("mine", "", true);
    EXPECT_TRUE(storage.ownerOnly.contains(DataSaveMobile::kKeyFile));
    // The words given here would make another key. The stored one has to win, or the game could no
    // longer be read.
    EXPECT_EQ(Start(DataSaveMobile::KeyWords{1, 2, 3, 4}).Load("", true), "mine");  // other settings since
}

TEST_F(DataSaveMobileTest, NothingIsSavedThatCouldNotBeReadAgain) {
    // The key can't be stored now either. A game scrambled with a key that is known only in memory
    // would be lost at the next start.
    storage.full = true;
    DataSaveMobile save = Start();
    save.Save("lost", "", true);
    EXPECT_EQ(save.Load("", true), std::nullopt);
    storage.full = false;
    save.Save("kept", "", true);
    EXPECT_EQ(Start().Load("", true), "kept");
}

TEST_F(DataSaveMobileTest, FilesThatCannotBeReadAreSetAside) {
    // A missing file is the normal first start and not damage, so nothing is set aside.
    EXPECT_EQ(Start().Load("", true), std::nullopt);
    EXPECT_EQ(FilesSetAside(), 0u);

    Start().Save("a whole game", "", true);
    Bytes cut = SaveFile();
    cut.pop_back();
    // No bytes, half a length, a record of one byte that can't hold its own two length bytes, a
    // length far beyond the file, a length made of letters, and a real game without its last byte.
    const Bytes bad[] = {{}, {1}, {0, 0, 0, 1, 7}, {0xFF, 0xFF, 0xFF, 0xFF, 0, 0}, Bytes(500, 'P'), cut};
    size_t kept = 0;
    for (const Bytes& file : bad) {
        SaveFile() = file;
        EXPECT_EQ(Start().Load("", true), std::nullopt) << kept;
        Start().Save("a new game", "", true);
        // The clock isn't moved between the rounds, so the copies need different names even at the
        // same time.
        EXPECT_EQ(FilesSetAside(), ++kept);  // all within one second
    }
}

TEST_F(DataSaveMobileTest, ByteFilesComeBackScrambled) {
    const Bytes bytes = {0, 1, 2, 0xFF, 0};
    EXPECT_TRUE(Start().SaveFile(bytes, "update.xml", true));
    EXPECT_NE(storage.files["update.xml"], bytes);
    EXPECT_EQ(Start().LoadFile("update.xml", true), bytes);
    storage.full = true;
    EXPECT_FALSE(Start().SaveFile({1}, "update.xml", true));
    // The failed write must leave the former file whole, not a shorter one.
    EXPECT_EQ(Start().LoadFile("update.xml", true), bytes);
}

TEST_F(DataSaveMobileTest, NothingIsWrittenOverADamagedFileThatStaysInTheWay) {
    // While stuck is set, a damaged file can't be moved out of the way, though writing still
    // works.
    struct : TestStorage {
        bool stuck = true;
        bool Rename(const std::string& from, const std::string& to) override {
            return !stuck && TestStorage::Rename(from, to);
        }
    } disk;
    for (const char* name : {DataSaveMobile::kSaveFile, DataSaveMobile::kKeyFile}) {
        disk.files = {{name, {'?'}}};
        disk.stuck = true;
        DataSaveMobile save(disk, clock);
        EXPECT_FALSE(save.Load("", true));
        save.Save("the game", "", true);
        // It may still be of use to someone, so as long as it can't be set aside the new game
        // waits and HasFailed reports it.
        EXPECT_EQ(disk.files[name], Bytes{'?'}) << name;
        EXPECT_TRUE(save.HasFailed()) << name << ": it is to be saved again";

        disk.stuck = false;
        save.Save("the game", "", true);
        EXPECT_FALSE(save.HasFailed()) << name;
        // A new start reads the game, so the key made in the second attempt was stored along with
        // it.
        EXPECT_EQ(DataSaveMobile(disk, clock).Load("", true), "the game") << name;
    }
}
