// One record of the item database: named text values, with at least "cclass" and "id".
// Fish, decorations, tanks, tokens, levels, game parameters, sounds: everything a designer writes is one.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class ItemDesc {
public:
    using Field = std::pair<std::string, std::string>;

    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    const std::string* Find(std::string_view name) const;  // null when the record has no such field

    // A missing field reads as "", 0 and false. A flag is on only as "1".
    const std::string& Text(std::string_view name) const;
    int32_t Int(std::string_view name) const;
    double Real(std::string_view name) const;  // 0 also for a text that is no number
    bool Flag(std::string_view name) const { return Text(name) == "1"; }

    void Set(std::string_view name, std::string value);
    void Remove(std::string_view name);

    const std::vector<Field>& Fields() const { return fields; }  // in the order of the file

private:
    std::vector<Field> fields;
};
