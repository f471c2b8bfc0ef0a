/*
 * Keeps a record as a plain list of named texts, searched from the front and converted to numbers
 * at each reading. Pointers and references into it hold only until Set or Remove changes the list.
 */
#include "base/ItemDesc.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"

const std::string* ItemDesc::Find(std::string_view name) const {
    for (const Field& field : fields)
        if (field.first == name) return &field.second;
    return nullptr;
}

const std::string& ItemDesc::Text(std::string_view name) const {
    // Static, so that the reference returned for a missing field stays valid after the call.
    static const std::string empty;
    const std::string* value = Find(name);
    return value ? *value : empty;
}

int32_t ItemDesc::Int(std::string_view name) const {
    return TextToInt(Text(name));
}

double ItemDesc::Real(std::string_view name) const {
    const double value = ToNumber(Text(name));
    // A text that is no number arrives as not-a-number and becomes 0 here.
    return std::isfinite(value) ? value : 0;
}

void ItemDesc::Set(std::string_view name, std::string value) {
    for (Field& field : fields) {
        if (field.first != name) continue;
        field.second = std::move(value);
        return;
    }
    fields.emplace_back(name, std::move(value));
}

void ItemDesc::Remove(std::string_view name) {
    std::erase_if(fields, [&](const Field& field) { return field.first == name; });
}
