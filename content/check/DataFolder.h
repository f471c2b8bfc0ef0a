// A finished data folder as the checks read it.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/ItemDesc.h"

class DataFolder {
public:
    // The content folder holds the list of pictures. Throws when the item database can't be read.
    DataFolder(std::filesystem::path content, std::filesystem::path data);

    bool Exists(const std::string& file) const;  // a name without a file is none
    std::string Read(const std::string& file) const;

    std::vector<const ItemDesc*> OfClass(std::string_view cclass) const;  // in the order of the file
    const ItemDesc* FindToken(int id) const;
    bool HasText(const std::string& id) const;

    const std::filesystem::path content, data;
    std::vector<ItemDesc> records;
    // For each dictionary in the order of kLanguages: its phrases.
    std::vector<std::map<std::string, std::string>> texts;

private:
    std::map<int, const ItemDesc*> tokens;
};
