#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <string>

#include "platform/Xml.h"

TEST(Bench, ItemDatabase) {
    std::string text = "<xml><objects>";
    for (int level = 0; level < 5200; ++level) {
        text += "<obj cclass=\"level\" id=\"" + std::to_string(level) + "\"";
        for (int field = 0; field < 30; ++field)
            text += " field_" + std::to_string(field) + "=\"" + std::string(20, 'x') + "\"";
        text += "/>\n";
    }
    text += "</objects></xml>";
    const auto start = std::chrono::steady_clock::now();
    XmlRecords xml;
    ASSERT_TRUE(xml.Parse({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, "objects"));
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    std::printf("milliseconds for %zu records in %.1f MB: %.0f\n", xml.records.size(),
                double(text.size()) / 1e6, time.count());
}
