// Builds the data folder: a list of jobs, each of which makes one file or a few that belong together.
// A job runs again only when something it is made from has changed; jobs run side by side on all cores,
// and give the same bytes every time.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

// Where a job finds and leaves things.
struct ContentPaths {
    std::filesystem::path content;   // our sources: tables, drawings, scores
    std::filesystem::path packages;  // node_modules, with the art and the fonts of the packages
    std::filesystem::path data;      // the folder that is built; for a job, where its outputs go

    std::filesystem::path Source(const std::string& name) const;  // of a job, see there
};

struct ContentJob {
    std::vector<std::string> outputs;  // files inside the data folder, such as "interface/coin.png"
    // Files or folders, as seen from content/ ("packages/..." inside the packages), that the outputs are made
    // from, the code that draws them included: a change of any of them runs the job again.
    std::vector<std::string> sources;
    std::function<void(const ContentPaths&)>
        make;                   // writes the outputs; throws std::runtime_error when it can't
    std::string settings = {};  // what else they depend on, such as a row of a table
};

class ContentBuilder {
public:
    explicit ContentBuilder(ContentPaths paths) : paths(std::move(paths)) {}

    void Add(ContentJob job) { jobs.push_back(std::move(job)); }

    // Runs what is out of date, then puts the new files in the place of the old ones and removes those that
    // no job makes any more. A game that runs meanwhile never finds half of anything. False when a job failed,
    // which leaves the folder as it was: each failure is one line that names the file.
    bool Run(int threads);

private:
    ContentPaths paths;
    std::vector<ContentJob> jobs;
};
