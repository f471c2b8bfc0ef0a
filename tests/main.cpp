// Runs the tests:
//
//     coralvina_tests                          all of them
//     coralvina_tests screens/HudTest.cpp      those of a file
//     coralvina_tests --gtest_filter='Hud.*'   any
//     coralvina_tests --server                 none, but a game server to play against, see ./test
//
// What the game traces for its developers (every picture that it loads) is shown with TRACE=1.
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "SourceDir.h"
#include "platform/Log.h"
#include "server/StandInServer.h"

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

static int Serve() {
    const int port = 8127;
    const StandInServer server(port);
    if (!server.Address().ends_with(std::to_string(port) + "/")) {
        std::fprintf(stderr, "Port %d is taken: the server runs already, or somebody else does.\n", port);
        return 1;
    }
    std::printf(
        "A game server stands in until Ctrl+C. It forgets everything then.\n"
        "Copy these lines into coralvina.settings, beside the saved game:\n\n%sCORALVINA_PLAYER_ID=ann\n",
        server.SettingsFile().c_str());
    std::fflush(stdout);
    for (;;) pause();
}

int main(int argc, char** argv) {
    if (argc > 1 && std::string(argv[1]) == "--server") return Serve();
    if (!std::filesystem::exists(SourceDir() / "data/db/k7db.xml")) {
        std::fprintf(stderr, "There is no data folder; ./test makes it\n");
        return 1;
    }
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
