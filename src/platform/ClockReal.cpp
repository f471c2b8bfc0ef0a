#include "platform/ClockReal.h"

#include <ctime>

int64_t ClockReal::Milliseconds() const {
    using namespace std::chrono;
    return duration_cast<milliseconds>(steady_clock::now() - start).count();
}

int64_t ClockReal::UnixSeconds() const {
    return std::time(nullptr);
}

CalendarDay ClockReal::Day(int64_t unixSeconds) const {
    const std::time_t time = unixSeconds;
    std::tm day{};
    localtime_r(&time, &day);
    return {day.tm_year + 1900, day.tm_yday};
}
