/*
 * Keeps texts and byte files in the storage folder, optionally XORed with a key that the
 * constructor reads or creates. Save turns text into length-prefixed records and Load undoes the
 * steps in reverse; SaveFile and LoadFile handle bare bytes. A text file that can't be read is
 * renamed by SetAside; if that fails, its name goes into NotSetAside, and Save asks IsFree, which
 * tries the renaming again, before it writes there. Scrambled data is written only once the key is
 * stored.
 */
#include "records/DataSaveMobile.h"

#include <charconv>
#include <cstdio>

#include "base/Utf8.h"
#include "engine/Parser.h"
#include "platform/Clock.h"
#include "platform/Codec.h"
#include "platform/Log.h"
#include "platform/Storage.h"

namespace {

// The most that the two length bytes can express.
constexpr size_t kRecordMax = 65535;  // bytes of text that one record holds

const std::string& NameOf(const std::string& filename) {
    static const std::string save = DataSaveMobile::kSaveFile;
    return filename.empty() ? save : filename;
}

// A text becomes one record; a long one several, cut between characters. Bytes that are no text become "?".
Bytes ToRecords(const std::string& text) {
    Bytes bytes;
    size_t at = 0;
    // The body runs at least once, so an empty text still becomes a record: two zero bytes, which
    // FromRecords accepts.
    do {
        const size_t start = bytes.size();
        bytes.resize(start + 2);
        while (at < text.size()) {
            const size_t length = CharacterLength(std::string_view(text).substr(at));
            // With 65533 bytes in the record, a character of three would make 65536, so it opens
            // the next record whole.
            if (bytes.size() - start - 2 + std::max<size_t>(length, 1) > kRecordMax) break;
            if (length)
                bytes.insert(bytes.end(), text.begin() + at, text.begin() + at + length);
            else
                bytes.push_back('?');
            at += std::max<size_t>(length, 1);
        }
        const size_t count = bytes.size() - start - 2;
        // High byte first: a count of 300 is stored as 1, 44.
        bytes[start] = uint8_t(count >> 8);
        bytes[start + 1] = uint8_t(count);
    } while (at < text.size());
    return bytes;
}

// Nothing, and what is wrong, for bytes that are no records.
std::optional<std::string> FromRecords(std::span<const uint8_t> bytes, const char*& error) {
    std::string text;
    error = "no record";
    if (bytes.size() < 2) return std::nullopt;
    while (!bytes.empty()) {
        error = "a record is cut short";
        if (bytes.size() < 2) return std::nullopt;
        const size_t count = bytes[0] << 8 | bytes[1];
        if (bytes.size() - 2 < count) return std::nullopt;
        text.append(reinterpret_cast<const char*>(bytes.data()) + 2, count);
        bytes = bytes.subspan(2 + count);
    }
    error = "not a text";
    // A length of zero marks bytes that are no character; one such place rejects the whole text.
    for (size_t at = 0, length; at < text.size(); at += length)
        if (!(length = CharacterLength(std::string_view(text).substr(at)))) return std::nullopt;
    return text;
}

}  // namespace

DataSaveMobile::DataSaveMobile(Storage& storage, const Clock& clock, std::optional<KeyWords> given)
    : storage(storage), clock(clock) {
    if (storage.Exists(kKeyFile)) {
        const Bytes file = storage.Read(kKeyFile).value_or(Bytes());
        if (auto kept = ReadKeyWords(std::string(file.begin(), file.end()))) {
            words = *kept;
            bKeyStored = true;
            storage.SetKeyFile(kKeyFile, file);
        } else {
            Warn("The key of the saves can't be read.");
            SetAside(kKeyFile);
        }
    }
    // Reached with no key file or an unreadable one. If StoreKey fails here, the key still serves
    // in memory and the next scrambled save tries to store it again.
    if (!bKeyStored) {
        for (uint32_t& word : words) word = SystemRandom();
        if (given) words = *given;
        StoreKey();
    }
    // Every word gives at least one digit, so the key is never empty and the modulo in Scramble is
    // defined. Digits aren't padded: the words 1, ab, 2, 3 give "1ab23". Another format would make
    // existing scrambled files unreadable.
    key = Hexadecimal(words);
}

std::optional<DataSaveMobile::KeyWords> DataSaveMobile::ReadKeyWords(std::string_view text) {
    Parser data(text);
    KeyWords words;
    if (data.TokenNum() != words.size()) return std::nullopt;
    for (uint32_t& word : words) {
        const std::string token = data.GetToken();
        const auto [end, error] = std::from_chars(token.data(), token.data() + token.size(), word, 16);
        // Refuses a token with anything left after its digits, such as "12x", and a number beyond
        // 32 bits.
        if (error != std::errc() || end != token.data() + token.size()) return std::nullopt;
    }
    return words;
}

std::string DataSaveMobile::Hexadecimal(const KeyWords& words, const char* separator) {
    std::string text;
    for (uint32_t word : words) {
        char digits[9];
        std::snprintf(digits, sizeof digits, "%x", word);
        if (!text.empty()) text += separator;
        text += digits;
    }
    return text;
}

// A save without its key would be lost at the next start, so the key is on the disk first.
bool DataSaveMobile::StoreKey() {
    if (!IsFree(kKeyFile)) return false;
    const std::string text = Hexadecimal(words, " ") + "\n";
    const Bytes file(text.begin(), text.end());
    storage.Write(kKeyFile, file, true);
    // Waits for the write, so that Exists tells whether the file really came to be.
    storage.Flush();
    bKeyStored = storage.Exists(kKeyFile);
    if (bKeyStored) storage.SetKeyFile(kKeyFile, file);
    return bKeyStored;
}

// The key starts anew at the first byte of the span, so Save scrambles before it puts the length
// in front, and Load cuts the length off first.
void DataSaveMobile::Scramble(std::span<uint8_t> bytes) const {
    for (size_t i = 0; i < bytes.size(); i++) bytes[i] ^= uint8_t(key[i % key.size()]);
}

bool DataSaveMobile::IsFree(const std::string& name) {
    if (!NotSetAside.contains(name)) return true;
    SetAside(name);
    return !NotSetAside.contains(name);
}

void DataSaveMobile::Save(const std::string& data, const std::string& filename, bool bEncoding) {
    if (!IsFree(NameOf(filename))) return Warn("Nothing saved: a damaged file is in the way.");
    Bytes bytes = ToRecords(data);
    if (bEncoding) {
        if (!bKeyStored && !StoreKey()) return Warn("Nothing saved: the key can't be written.");
        Scramble(bytes);
        const size_t count = bytes.size();
        // The total length stays unscrambled; 300 bytes give 0, 0, 1, 44.
        const uint8_t length[] = {uint8_t(count >> 24), uint8_t(count >> 16), uint8_t(count >> 8),
                                  uint8_t(count)};
        bytes.insert(bytes.begin(), std::begin(length), std::end(length));
    }
    storage.Write(NameOf(filename), std::move(bytes));
}

std::optional<std::string> DataSaveMobile::Load(const std::string& filename, bool bEncoding) {
    const std::string& name = NameOf(filename);
    if (!storage.Exists(name)) return std::nullopt;

    const char* error = "the file can't be opened";
    std::optional<std::string> text;
    if (auto file = storage.Read(name)) {
        std::span<uint8_t> bytes = *file;
        if (bEncoding) {
            error = "the file is cut short";
            uint32_t count = 0;
            for (size_t i = 0; i < 4 && i < bytes.size(); i++) count = count << 8 | bytes[i];
            // The first test keeps the subtraction from wrapping below zero. Bytes beyond the
            // count are ignored.
            if (bytes.size() >= 4 && bytes.size() - 4 >= count) {
                bytes = bytes.subspan(4, count);
                Scramble(bytes);
                text = FromRecords(bytes, error);
            }
        } else {
            text = FromRecords(bytes, error);
        }
    }
    if (!text) {
        Trace(std::string("Couldn't load due to error: ") + error);
        // Moves the file out of the way, so that the next Save doesn't replace it.
        SetAside(filename);
    }
    return text;
}

bool DataSaveMobile::SaveFile(const Bytes& data, const std::string& filename, bool bEncoding) {
    if (bEncoding && !bKeyStored && !StoreKey()) return false;
    Bytes bytes = data;
    if (bEncoding) Scramble(bytes);
    storage.Write(filename, bytes);
    storage.Flush();
    // Success means that the storage gives back the same bytes; a failed read compares unequal.
    return storage.Read(filename) == bytes;
}

std::optional<Bytes> DataSaveMobile::LoadFile(const std::string& filename, bool bEncoding) {
    const std::string& name = NameOf(filename);
    if (!storage.Exists(name)) return std::nullopt;
    auto bytes = storage.Read(name);
    if (!bytes) Trace("Couldn't load due to error: the file can't be opened");
    if (bytes && bEncoding) Scramble(*bytes);
    return bytes;
}

void DataSaveMobile::SetAside(const std::string& filename) {
    const std::string& name = NameOf(filename);
    if (!storage.Exists(name)) return;
    // If the name with .bad1000 is taken, 1001 is tried, so files set aside earlier stay.
    int64_t time = clock.UnixSeconds();
    while (storage.Exists(name + ".bad" + std::to_string(time))) time++;
    if (storage.Rename(name, name + ".bad" + std::to_string(time))) {
        NotSetAside.erase(name);
        bSetAside = true;
    } else {
        NotSetAside.insert(name);
        Warn("Couldn't set " + name + " aside");
    }
}

bool DataSaveMobile::HasFailed() const {
    // A damaged file still in place counts too, since Save refuses to write there until it can be
    // moved.
    return storage.HasFailed() || !NotSetAside.empty();
}

void DataSaveMobile::Flush() {
    storage.Flush();
}
