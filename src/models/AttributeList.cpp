/*
 * Reads pairs of name and value from model data and finds them by name. The getters build on one
 * another down to FindAttr, which searches from the front.
 */
#include "models/AttributeList.h"

#include "base/Numbers.h"

// An empty text has the size 0 or 1, and one byte follows in either case.
static std::string ReadText(ByteReader& reader) {
    return reader.Text(std::max(reader.U32(), 1u));
}

bool AttributeList::Read(ByteReader& reader, uint32_t count) {
    constexpr int kSmallest = 10;  // two sizes and two terminating bytes
    // Five attributes need at least 50 bytes. The test comes before the list is sized by a count
    // from the file.
    if (!reader.Holds(count, kSmallest)) return false;
    SetAttributesNum(int(count));
    for (ATTRIBUTE& attribute : Attr) {
        attribute.Name = ReadText(reader);
        attribute.Value = ReadText(reader);
    }
    return !reader.IsCut();
}

int AttributeList::FindAttr(std::string_view name) const {
    for (size_t i = 0; i < Attr.size(); ++i)
        if (Attr[i].Name == name) return int(i);
    return -1;
}

const ATTRIBUTE* AttributeList::GetAttr(std::string_view name) const {
    const int i = FindAttr(name);
    // Points into Attr, so it is valid only until the list is read or sized again.
    return i < 0 ? nullptr : &Attr[i];
}

const std::string* AttributeList::GetAttrString(std::string_view name) const {
    const ATTRIBUTE* attribute = GetAttr(name);
    return attribute ? &attribute->Value : nullptr;
}

int AttributeList::GetAttrInt(std::string_view name) const {
    const std::string* value = GetAttrString(name);
    return value ? TextToInt(*value) : 0;
}
