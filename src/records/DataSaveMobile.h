// The player's saves in the storage folder: length-prefixed records of text and plain byte files, both
// scrambled on request. The scrambling key is drawn at the first start and stays in that folder; it keeps
// curious players from editing their coins, nothing more.
#pragma once

#include <array>
#include <cstdint>
#include <set>
#include <span>

#include "records/DataSaveBase.h"

class Clock;
class Storage;

class DataSaveMobile : public DataSaveBase {
public:
    using KeyWords = std::array<uint32_t, 4>;

    static constexpr const char* kSaveFile = "coralvina_mobile.dat";
    static constexpr const char* kKeyFile = "coralvina_mobile.key";

    // The given words serve only while the storage folder holds none.
    DataSaveMobile(Storage& storage, const Clock& clock, std::optional<KeyWords> words = std::nullopt);

    // Four hexadecimal numbers; nothing for any other text.
    static std::optional<KeyWords> ReadKeyWords(std::string_view text);
    static std::string Hexadecimal(const KeyWords& words, const char* separator = "");

    void Save(const std::string& data, const std::string& filename = "", bool bEncoding = false) override;
    std::optional<std::string> Load(const std::string& filename = "", bool bEncoding = false) override;
    bool SaveFile(const Bytes& data, const std::string& filename, bool bEncoding = false) override;
    std::optional<Bytes> LoadFile(const std::string& filename = "", bool bEncoding = false) override;
    void SetAside(const std::string& filename = "") override;
    bool HasSetAside() const override { return bSetAside; }
    bool HasFailed() const override;
    void Flush() override;

private:
    void Scramble(std::span<uint8_t> bytes) const;  // and back: it is the same operation
    bool StoreKey();
    bool IsFree(const std::string& name);  // nothing that is worth keeping would be written over

    Storage& storage;
    const Clock& clock;
    KeyWords words;
    std::string key;
    bool bKeyStored = false;
    bool bSetAside = false;
    std::set<std::string> NotSetAside;  // damaged files that are still under their own name
};
