// Where the player's state is kept between two runs: texts and byte files by name. This base keeps nothing.
// No name means the save file. bEncoding asks for the scrambled form, in writing and in reading.
#pragma once

#include <optional>
#include <string>

#include "platform/Transport.h"

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"  // the defaults do nothing

class DataSaveBase {
public:
    virtual ~DataSaveBase() = default;

    virtual void Init() {}

    // Returns at once; a later Load waits for it. A write that fails leaves the old file.
    virtual void Save(const std::string& data, const std::string& filename = "", bool bEncoding = false) {}
    // Nothing when there is no file or it can't be read; one that can't be read is set aside first.
    virtual std::optional<std::string> Load(const std::string& filename = "", bool bEncoding = false) {
        return std::nullopt;
    }

    virtual bool SaveFile(const Bytes& data, const std::string& filename, bool bEncoding = false) {
        return false;
    }
    virtual std::optional<Bytes> LoadFile(const std::string& filename = "", bool bEncoding = false) {
        return std::nullopt;
    }

    // Keeps a file that is of no use to the game under another name, so that no save goes over it.
    virtual void SetAside(const std::string& filename = "") {}
    virtual bool HasSetAside() const { return false; }  // in this run; the player wants to know

    virtual bool HasFailed() const { return false; }  // something could not be saved: save it again

    virtual void Flush() {}  // returns when everything saved so far is safe on the disk
};

#pragma GCC diagnostic pop
