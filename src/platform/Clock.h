// Time, as the game asks for it. Tests hand in one that they move by hand.
#pragma once

#include <cstdint>

struct CalendarDay {
    int year;
    int dayOfYear;  // 0 to 365
    int second;     // of the day
};

class Clock {
public:
    virtual ~Clock() = default;
    virtual int64_t Milliseconds() const = 0;                // since the start; never goes back
    virtual int64_t UnixSeconds() const = 0;                 // the player's wall clock; can jump
    virtual CalendarDay Day(int64_t unixSeconds) const = 0;  // in local time
};
