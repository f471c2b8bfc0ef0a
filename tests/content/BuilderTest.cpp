/*
 * Runs ContentBuilder on small jobs in a temporary folder and looks at which jobs ran, what Run
 * returned and which files are left. Build makes a new builder each time, so skipping a job there
 * rests on what an earlier run left on disk. Jobs write below the folder they are handed, while
 * the tests read finished files below paths.data.
 */
#include "Builder.h"

#include <gtest/gtest.h>

#include <fstream>

namespace fs = std::filesystem;

namespace {

void Write(const fs::path& path, const std::string& text) {
    fs::create_directories(path.parent_path());
    std::ofstream(path) << text;
}

std::string Read(const fs::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

class ContentBuilderTest : public testing::Test {
protected:
    void SetUp() override {
        fs::remove_all(root);
        Write(paths.content / "a.txt", "a");
        Write(paths.packages / "p/b.txt", "b");
    }
    void TearDown() override { fs::remove_all(root); }

    // Copies the source into the output and counts its runs.
    ContentJob Copy(const std::string& output, const std::string& source, fs::path from) {
        // The job runs after this function has returned, so output and from are captured by value.
        return {{output}, {source}, [this, output, from](const ContentPaths& to) {
                    ++runs;
                    // copy_file makes no folders and throws when the target exists, so the builder
                    // must hand over a place that has x/ but no a.txt in it.
                    fs::copy_file(from, to.data / output);
                }};
    }
    bool Build(bool withSecond = true) {
        runs = 0;
        ContentBuilder builder(paths);
        builder.Add(Copy("x/a.txt", "a.txt", paths.content / "a.txt"));
        if (withSecond) builder.Add(Copy("y/b.txt", "packages/p", paths.packages / "p/b.txt"));
        return builder.Run(2);
    }

    // paths is built from root and must stay below it, as members are initialised in the order of
    // declaration.
    const fs::path root = fs::temp_directory_path() / ("builder_test_" + std::to_string(getpid()));
    const ContentPaths paths{root / "content", root / "node_modules", root / "data"};
    std::atomic<int> runs = 0;
};

TEST_F(ContentBuilderTest, RunsOnlyWhatIsOutOfDate) {
    EXPECT_TRUE(Build());
    EXPECT_EQ(runs, 2);
    EXPECT_TRUE(Build());
    EXPECT_EQ(runs, 0);

    // The job names the folder packages/p as its source, so a change to a file inside it must
    // count.
    Write(paths.packages / "p/b.txt", "changed");
    EXPECT_TRUE(Build());
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(Read(paths.data / "y/b.txt"), "changed");

    Write(paths.data / "x/a.txt", "spoilt by hand");
    EXPECT_TRUE(Build());
    EXPECT_EQ(Read(paths.data / "x/a.txt"), "a");
}

TEST_F(ContentBuilderTest, RemovesWhatNobodyMakesAnyMore) {
    Build();
    // No job made this file, so the builder must tell it from y/b.txt, whose job is gone.
    Write(paths.data / "own.txt", "not ours");
    Build(false);
    EXPECT_TRUE(fs::exists(paths.data / "x/a.txt"));
    EXPECT_FALSE(fs::exists(paths.data / "y/b.txt"));
    EXPECT_TRUE(fs::exists(paths.data / "own.txt"));
}

TEST_F(ContentBuilderTest, AFailedJobIsTriedAgain) {
    ContentBuilder builder(paths);
    builder.Add({{"z.txt"}, {"a.txt"}, [](const ContentPaths&) { throw std::runtime_error("no ink"); }});
    builder.Add({{"silent.txt"}, {"a.txt"}, [](const ContentPaths&) {}});
    EXPECT_FALSE(builder.Run(1));
    EXPECT_FALSE(builder.Run(1));
    EXPECT_TRUE(Build());
}

TEST_F(ContentBuilderTest, AGameThatRunsMeanwhileReadsWholeFiles) {
    ASSERT_TRUE(Build());
    Write(paths.content / "a.txt", "new");
    std::string meanwhile;
    const auto build = [&](bool fails) {
        runs = 0;
        ContentBuilder builder(paths);
        builder.Add(Copy("x/a.txt", "a.txt", paths.content / "a.txt"));
        builder.Add({{"last.txt"}, {"a.txt"}, [&, fails](const ContentPaths& to) {
                         // Reads what a running game would see: still the old a, and also b, whose
                         // job is gone.
                         meanwhile = Read(paths.data / "x/a.txt") + Read(paths.data / "y/b.txt");
                         Write(to.data / "last.txt", "half");
                         if (fails) throw std::runtime_error("stopped");
                     }});
        return builder.Run(1);
    };
    // The copy succeeds and the second job fails, so nothing may reach paths.data, not even the
    // finished copy.
    EXPECT_FALSE(build(true));
    EXPECT_EQ(Read(paths.data / "x/a.txt"), "a");
    EXPECT_FALSE(fs::exists(paths.data / "last.txt"));

    EXPECT_TRUE(build(false));
    EXPECT_EQ(meanwhile, "ab");
    EXPECT_EQ(runs, 0);  // it goes on where the first one stopped
    EXPECT_EQ(Read(paths.data / "x/a.txt"), "new");
    EXPECT_EQ(Read(paths.data / "last.txt"), "half");
    EXPECT_FALSE(fs::exists(paths.data / "y/b.txt"));
    EXPECT_EQ(std::distance(fs::directory_iterator(paths.data), {}), 4);  // x, y, last.txt and the stamps
}

}  // namespace
