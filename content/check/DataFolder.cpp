/*
 * Loads the item database and the dictionaries once, in the constructor, and answers questions
 * about records and phrases from memory, while Exists and Read go to the disk. The index of tokens
 * and the results of OfClass point into records, so that vector must not change after
 * construction, and a copy of the object would still point into the first one.
 */
#include "check/DataFolder.h"

#include <stdexcept>

#include "Files.h"
#include "platform/Xml.h"
#include "texts/Languages.h"

namespace {

std::vector<ItemDesc> ReadRecords(const std::filesystem::path& file, const std::string& parent) {
    const std::string bytes = ReadFile(file);
    XmlRecords xml;
    if (!xml.Parse({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, parent))
        throw std::runtime_error(file.string() + ": no XML with an element " + parent);
    return xml.records;
}

}  // namespace

// The member data has to be declared before records, because members are initialised in that order
// and ReadRecords already uses it.
DataFolder::DataFolder(std::filesystem::path contentFolder, std::filesystem::path dataFolder)
    : content(std::move(contentFolder)),
      data(std::move(dataFolder)),
      records(ReadRecords(data / "db/k7db.xml", "objects")) {
    // When an id occurs twice, try_emplace keeps the first record.
    for (const ItemDesc* token : OfClass("token")) tokens.try_emplace(token->Int("id"), token);
    for (const Language& language : kLanguages)
        for (auto& phrases = texts.emplace_back();
             const ItemDesc& phrase : ReadRecords(data / language.file, "dictionary"))
            phrases.try_emplace(phrase.Text("id"), phrase.Text("val"));
}

bool DataFolder::Exists(const std::string& file) const {
    return !file.empty() && std::filesystem::is_regular_file(data / file);
}

std::string DataFolder::Read(const std::string& file) const {
    return ReadFile(data / file);
}

std::vector<const ItemDesc*> DataFolder::OfClass(std::string_view cclass) const {
    std::vector<const ItemDesc*> found;
    for (const ItemDesc& record : records)
        if (record.Text("cclass") == cclass) found.push_back(&record);
    return found;
}

const ItemDesc* DataFolder::FindToken(int id) const {
    const auto token = tokens.find(id);
    return token == tokens.end() ? nullptr : token->second;
}

// Asks the first dictionary only.
bool DataFolder::HasText(const std::string& id) const {
    return texts[0].contains(id);
}
