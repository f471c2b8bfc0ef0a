// Reads the small XML files of the game: elements with attributes, nothing else. No external entities.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "base/ItemDesc.h"

class XmlRecords {
public:
    // The children of the first element of that name below the root, each as a record of its attributes.
    // False when the bytes are no XML or hold no such element.
    bool Parse(std::span<const uint8_t> bytes, const std::string& parent);

    std::vector<ItemDesc> records;
};

std::string XmlEscape(std::string_view text);
