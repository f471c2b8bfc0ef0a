/*
 * An XML text is parsed into records, one for each child of the element named in the call, and
 * their attributes are read back by name; a text without that element, or one that breaks off,
 * makes Parse return false.
 */
#include "platform/Xml.h"

#include <gtest/gtest.h>

namespace {

std::span<const uint8_t> Bytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

}  // namespace

TEST(Xml, RecordsAreTheAttributesOfTheNamedElementsChildren) {
    // Holds characters that an attribute can't carry as they stand, and a two-byte letter: Parse
    // has to undo what XmlEscape did.
    const std::string value = "a<b> \"c\" & 'd'\n\té";
    XmlRecords xml;
    ASSERT_TRUE(xml.Parse(Bytes("\xEF\xBB\xBF<?xml version=\"1.0\"?><!-- c --><xml><other/><objects>"
                                "<obj id=\"1\" text=\"" +
                                XmlEscape(value) + "\"/>text<obj\r\nid='2'></obj></objects></xml>"),
                          "objects"));
    ASSERT_EQ(xml.records.size(), 2u);
    EXPECT_EQ(xml.records[0].Text("text"), value);
    EXPECT_EQ(xml.records[1].Int("id"), 2);
}

TEST(Xml, WhatIsCutOrHasNoSuchElementIsRefused) {
    XmlRecords xml;
    for (const char* text : {"", "<xml><objects><obj id=\"1\"", "<xml><others/></xml>", "no xml"})
        EXPECT_FALSE(xml.Parse(Bytes(text), "objects")) << text;
}
