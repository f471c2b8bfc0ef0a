// The player's folder on the disk.
#pragma once

#include <filesystem>
#include <map>
#include <mutex>
#include <set>

#include "platform/Storage.h"
#include "platform/Workers.h"

class StorageFolder final : public Storage {
public:
    StorageFolder(Workers& workers, std::filesystem::path folder);
    ~StorageFolder() override;

    // One game at a time may work on the folder. False: another one does, and nothing may be read or written.
    // The lock goes with the process, however it ends.
    bool Lock();

    // Where the user's programs keep their data: $XDG_DATA_HOME/coralvina, or ~/.local/share/coralvina.
    static std::filesystem::path UserFolder();

    std::filesystem::path PathOf(const std::string& name) const { return folder / name; }

    std::optional<Bytes> Read(const std::string& name) override;
    void Write(const std::string& name, Bytes bytes, bool ownerOnly = false) override;
    bool Rename(const std::string& from, const std::string& to) override;
    bool Exists(const std::string& name) override;
    void SetKeyFile(const std::string& name, const Bytes& bytes) override;
    void Flush() override { workers.Finish(); }
    bool HasFailed() const override;

private:
    bool TakeTurn(const std::string& name);
    bool WriteNow(const std::string& name, const Bytes& bytes, bool ownerOnly);
    bool Replace(const std::string& name, const Bytes& bytes, bool ownerOnly) const;
    bool KeepLock();
    bool KeepKeyFile() const;

    Workers& workers;
    const std::filesystem::path folder;
    int lock = -1;         // the open file that holds it
    bool bLocked = false;  // it was asked for

    std::string sKeyFile;  // of the storage lane, as its bytes
    Bytes KeyBytes;

    mutable std::mutex mutex;
    std::set<std::string> failed;        // files whose last write went wrong
    std::map<std::string, int> waiting;  // writes of each file
};
