// The machine's own time.
#pragma once

#include <chrono>

#include "platform/Clock.h"

class ClockReal : public Clock {
public:
    int64_t Milliseconds() const override;
    int64_t UnixSeconds() const override;
    CalendarDay Day(int64_t unixSeconds) const override;

private:
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

// Time that goes on by the same step with every frame, from the same day on: a run can be repeated exactly,
// and as fast as the machine can.
class ClockSteps final : public ClockReal {
public:
    explicit ClockSteps(int milliseconds) : step(milliseconds) {}
    void Step() { now += step; }

    int64_t Milliseconds() const override { return now; }
    int64_t UnixSeconds() const override { return 1'750'000'000 + now / 1000; }

private:
    int step;
    int64_t now = 0;
};
