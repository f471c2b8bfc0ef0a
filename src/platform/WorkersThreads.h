// Workers on threads of their own.
#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>
#include <thread>
#include <vector>

#include "platform/Workers.h"

class WorkersThreads final : public Workers {
public:
    // With one thread, results come in the order of the calls.
    explicit WorkersThreads(int threads);
    ~WorkersThreads() override;  // finishes all work; results that were not delivered are dropped

    void Run(Work work, int lane = 0) override;
    void Deliver() override;
    void Finish() override;

private:
    struct Job {
        Work work;
        int lane;
    };

    void Loop();
    std::deque<Job>::iterator NextJob();  // the first whose lane is free

    std::mutex mutex;
    std::condition_variable wakeUp;  // a job has come or a lane is free again
    std::condition_variable idle;    // the last job is done
    std::deque<Job> jobs;
    std::set<int> busyLanes;
    int running = 0;
    bool stopping = false;
    std::vector<Result> results;
    std::vector<std::thread> threads;
};
