/*
 * A fixed set of threads takes jobs from one queue and gathers their results until Deliver runs
 * them on its caller's thread. One mutex guards the queue, the busy lanes, the results and the
 * count of running jobs, but is let go while a job works.
 */
#include "platform/WorkersThreads.h"

#include <algorithm>

WorkersThreads::WorkersThreads(int count) {
    for (int i = 0; i < count; ++i) threads.emplace_back([this] { Loop(); });
}

WorkersThreads::~WorkersThreads() {
    {
        std::lock_guard lock(mutex);
        // Jobs still queued are done before the threads end, but their results are no longer
        // delivered.
        stopping = true;
    }
    wakeUp.notify_all();
    for (std::thread& thread : threads) thread.join();
}

void WorkersThreads::Run(Work work, int lane) {
    {
        std::lock_guard lock(mutex);
        jobs.push_back({std::move(work), lane});
    }
    wakeUp.notify_one();
}

std::deque<WorkersThreads::Job>::iterator WorkersThreads::NextJob() {
    // The first job whose lane is free: with lane 1 busy and jobs of lanes 1, 1, 0 waiting, it is
    // the third. Searching from the front keeps each lane in order.
    return std::find_if(jobs.begin(), jobs.end(),
                        [this](const Job& job) { return job.lane == 0 || !busyLanes.contains(job.lane); });
}

void WorkersThreads::Loop() {
    std::unique_lock lock(mutex);
    while (true) {
        wakeUp.wait(lock, [this] { return NextJob() != jobs.end() || (stopping && jobs.empty()); });
        const auto next = NextJob();
        if (next == jobs.end()) return;
        Job job = std::move(*next);
        jobs.erase(next);
        if (job.lane != 0) busyLanes.insert(job.lane);
        ++running;
        lock.unlock();

        Result result = job.work();
        job.work = nullptr;  // what it holds is let go here, not under the lock

        lock.lock();
        results.push_back(std::move(result));
        --running;
        if (job.lane != 0) busyLanes.erase(job.lane);
        // A lane that has become free may let a waiting job start.
        if (!jobs.empty() || stopping) wakeUp.notify_all();
        if (jobs.empty() && running == 0) idle.notify_all();
    }
}

void WorkersThreads::Deliver() {
    std::vector<Result> ready;
    {
        std::lock_guard lock(mutex);
        // Swapped out, so that results run without the lock and may call Run themselves.
        ready.swap(results);
    }
    for (const Result& result : ready)
        if (result) result();
}

void WorkersThreads::Finish() {
    std::unique_lock lock(mutex);
    // Never to be called from inside a job: that job counts as running, so the wait would not end.
    idle.wait(lock, [this] { return jobs.empty() && running == 0; });
}
