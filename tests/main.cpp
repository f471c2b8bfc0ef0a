// Runs the tests. What the game traces for its developers (every picture that it loads) is shown with
// TRACE=1.
#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/Log.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    if (!std::getenv("TRACE")) TraceInto("/dev/null");
    return RUN_ALL_TESTS();
}
