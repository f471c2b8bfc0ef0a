/*
 * Times how XmlRecords reads a generated text of 5200 records with 32 attributes each, and reports
 * the milliseconds. It skips itself unless measuring is on.
 */
#include <gtest/gtest.h>

#include <string>

#include "platform/Bench.h"
#include "platform/Xml.h"

TEST(Bench, ItemDatabase) {
    if (!IsMeasuring()) GTEST_SKIP();
    std::string text = "<xml><objects>";
    for (int level = 0; level < 5200; ++level) {
        text += "<obj cclass=\"level\" id=\"" + std::to_string(level) + "\"";
        for (int field = 0; field < 30; ++field)
            text += " field_" + std::to_string(field) + "=\"" + std::string(20, 'x') + "\"";
        text += "/>\n";
    }
    text += "</objects></xml>";
    // Started only now, so that building the text doesn't count.
    const Stopwatch time;
    XmlRecords xml;
    ASSERT_TRUE(xml.Parse({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, "objects"));
    Report("reading an item database of 5200 levels", time.Milliseconds(), "ms");
}
