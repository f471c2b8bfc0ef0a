/*
 * Reads command lines with good and bad window sizes and checks the result together with the
 * message.
 */
#include "platform/StartOptions.h"

#include <gtest/gtest.h>

TEST(StartOptions, TellWhatIsWrongWithASize) {
    const struct {
        const char *size, *message;  // a part of it
    } cases[] = {
        {"1920x1080", ""},
        {"1280x1024", ""},
        {"720x1280", "wider than that"},
        {"1000x1000", "wider than that"},
        {"1920", "--help"},
        {"1920x1080p", "--help"},
    };
    for (const auto& row : cases) {
        std::string arguments[] = {"coralvina", "--size", row.size}, message;
        char* pointers[] = {arguments[0].data(), arguments[1].data(), arguments[2].data()};
        // An empty message in the table marks a size that must be accepted. The search below finds
        // an empty text anywhere, so it checks refusals only.
        EXPECT_EQ(StartOptions().Read(3, pointers, message), *row.message == 0) << row.size;
        EXPECT_NE(message.find(row.message), std::string::npos) << message;
    }
}
