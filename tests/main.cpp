// Runs the tests:
//
//     coralvina_tests                          all of them
//     coralvina_tests screens/HudTest.cpp      those of a file
//     coralvina_tests --gtest_filter='Hud.*'   any
//
// What the game traces for its developers (every picture that it loads) is shown with TRACE=1.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <string>

#include "platform/Log.h"

// The names of the tests that stand in this file, as a filter.
static std::string TestsOf(const std::string& file) {
    std::string filter;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int k = 0; k < suite.total_test_count(); ++k) {
            const testing::TestInfo& test = *suite.GetTestInfo(k);
            if (std::string(test.file()).ends_with("tests/" + file))
                filter.append(suite.name()).append(".").append(test.name()).append(":");
        }
    }
    return filter;
}

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    if (!std::getenv("TRACE")) TraceInto("/dev/null");
    if (argc > 1) {
        testing::GTEST_FLAG(filter) = TestsOf(argv[1]);
        if (testing::GTEST_FLAG(filter).empty()) {
            std::fprintf(stderr, "There is no test in tests/%s\n", argv[1]);
            return 1;
        }
    }
    return RUN_ALL_TESTS();
}
