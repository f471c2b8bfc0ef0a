/*
 * Jobs are handed to a pool from one thread, and what they return is collected there later. Run
 * takes a job for a worker, which may return a second function; Finish waits for the jobs, and
 * Deliver then calls the returned functions on the calling thread.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <thread>
#include <vector>

#include "platform/WorkersThreads.h"

TEST(Workers, ResultsComeOnTheCallersThreadAndALaneKeepsItsOrder) {
    WorkersThreads workers(4);
    std::vector<int> order;
    int others = 0;
    bool elsewhere = false;
    for (int i = 0; i < 200; ++i) {
        workers.Run(
            [&, i, caller = std::this_thread::get_id()] {
                // Every seventh job gives way, so that later ones could overtake it if the lane
                // didn't hold them back.
                if (i % 7 == 0) std::this_thread::yield();
                return [&, i, caller] {
                    order.push_back(i);
                    elsewhere |= std::this_thread::get_id() != caller;
                };
            },
            kLaneStorage);
        workers.Run([&] { return [&] { ++others; }; });
    }
    workers.Finish();
    EXPECT_TRUE(order.empty());
    workers.Deliver();
    EXPECT_EQ(others, 200);
    EXPECT_FALSE(elsewhere);
    ASSERT_EQ(order.size(), 200u);
    EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
}

// Saving on the way out relies on this.
TEST(Workers, WorkThatWaitsIsDoneBeforeTheEnd) {
    // Declared outside the block, since waiting jobs still count it up while workers is being
    // destroyed.
    int done = 0;
    {
        WorkersThreads workers(1);
        for (int i = 0; i < 50; ++i)
            workers.Run([&] {
                ++done;
                return nullptr;
            });
    }
    EXPECT_EQ(done, 50);
}
