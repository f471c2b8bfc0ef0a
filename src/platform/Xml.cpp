/*
 * Turns the elements under one parent into flat attribute records, and escapes text so that it can
 * stand in an attribute value.
 */
#include "platform/Xml.h"

#include <pugixml.hpp>

bool XmlRecords::Parse(std::span<const uint8_t> bytes, const std::string& parent) {
    // Records of an earlier call go first, so a failed parse leaves the list empty.
    records.clear();
    pugi::xml_document document;
    if (!document.load_buffer(bytes.data(), bytes.size())) return false;
    const pugi::xml_node list = document.document_element().child(parent.c_str());
    if (!list) return false;
    for (const pugi::xml_node element : list.children()) {
        // Text between the elements is a node as well and would otherwise become an empty record.
        if (element.type() != pugi::node_element) continue;
        ItemDesc& record = records.emplace_back();
        for (const pugi::xml_attribute attribute : element.attributes())
            record.Set(attribute.name(), attribute.value());
    }
    return true;
}

std::string XmlEscape(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        switch (c) {
            case '&':
                escaped += "&amp;";
                break;
            case '<':
                escaped += "&lt;";
                break;
            case '>':
                escaped += "&gt;";
                break;
            case '"':
                escaped += "&quot;";
                break;
            case '\'':
                escaped += "&apos;";
                break;
            // A parser turns raw line breaks and tabs in an attribute value into spaces; as
            // character references they survive.
            case '\n':
                escaped += "&#10;";
                break;
            case '\r':
                escaped += "&#13;";
                break;
            case '\t':
                escaped += "&#9;";
                break;
            default:
                escaped += c;
        }
    }
    return escaped;
}
