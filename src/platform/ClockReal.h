// The machine's own time. With a fixed step, time goes on by that much with every frame instead, always from
// the same day on: a run can be repeated exactly, and as fast as the machine can.
#pragma once

#include <chrono>

#include "platform/Clock.h"

class ClockReal final : public Clock {
public:
    explicit ClockReal(int fixedStep = 0) : fixedStep(fixedStep) {}  // milliseconds; 0: real time

    void NextFrame() { stepped += fixedStep; }

    int64_t Milliseconds() const override;
    int64_t UnixSeconds() const override;
    CalendarDay Day(int64_t unixSeconds) const override;

private:
    const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    const int fixedStep;
    int64_t stepped = 0;  // milliseconds
};
