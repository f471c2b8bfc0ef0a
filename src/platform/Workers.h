// Work beside the frame thread: reading, decoding, downloading, writing. A worker never touches the game:
// it returns a function, and Deliver runs that function on the frame thread at the start of a frame.
#pragma once

#include <functional>

class Workers {
public:
    using Result = std::function<void()>;
    using Work = std::function<Result()>;

    virtual ~Workers() = default;

    // Works of one lane run one after the other, in the order of the calls; lane 0 has no order.
    virtual void Run(Work work, int lane = 0) = 0;

    virtual void Deliver() = 0;  // results in the order in which they were finished
    virtual void Finish() = 0;   // waits until all work is done; its results still wait for Deliver
};

enum WorkLane { kLaneAny = 0, kLaneStorage = 1 };
