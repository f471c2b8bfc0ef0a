// The named texts that model parts and named points carry. The first one of a name wins.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "models/ByteReader.h"

struct ATTRIBUTE {
    void Copy(const ATTRIBUTE& a) { *this = a; }

    std::string Name, Value;
};

class AttributeList {
public:
    bool Read(ByteReader& reader, uint32_t count);                // false: cut short
    void SetAttributesNum(int count) { Attr.assign(count, {}); }  // empty ones

    int FindAttr(std::string_view name) const;                      // -1: there is none
    const ATTRIBUTE* GetAttr(std::string_view name) const;          // null: there is none
    const std::string* GetAttrString(std::string_view name) const;  // null: there is none
    int GetAttrInt(std::string_view name) const;                    // 0: there is none, or it is no number
    int GetAttrCount(std::string_view name) const { return std::max(GetAttrInt(name), 0); }

    std::vector<ATTRIBUTE> Attr;
};
