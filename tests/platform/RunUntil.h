// Waiting for threads and peers in real time, however slow the machine is.
#pragma once

#include <chrono>
#include <functional>
#include <thread>

// Repeats the step until the test holds. False: it never did, in half a minute.
inline bool RunUntil(const std::function<bool()>& test, const std::function<void()>& step) {
    using Clock = std::chrono::steady_clock;
    for (const auto end = Clock::now() + std::chrono::seconds(30); !test() && Clock::now() < end;) {
        step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return test();
}
