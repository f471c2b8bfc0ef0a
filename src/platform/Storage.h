// The player's own folder: saved game, settings, keys. Writing goes on beside the frames and never leaves
// half a file: a new one is written, flushed and renamed over the old one, in the order of the calls. A write
// that still waits gives way to a newer one of the same file.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/Transport.h"

class Storage {
public:
    virtual ~Storage() = default;

    // Names are bare file names. Reading waits for writes under way.
    virtual std::optional<Bytes> Read(const std::string& name) = 0;
    virtual void Write(const std::string& name, Bytes bytes, bool ownerOnly = false) = 0;
    virtual bool Rename(const std::string& from, const std::string& to) = 0;  // never over an existing file
    virtual bool Exists(const std::string& name) = 0;
    // The file without which the others can't be read. When the folder has been moved away, the new one gets
    // it, too; and nothing is written where another one lies.
    virtual void SetKeyFile(const std::string& /*name*/, const Bytes& /*bytes*/) {}
    virtual void Flush() = 0;            // returns when everything written so far is safe on the disk
    virtual bool HasFailed() const = 0;  // the last write of some file went wrong: it is to be written again
};
