#include "platform/ClockReal.h"

#include <ctime>

int64_t ClockReal::Milliseconds() const {
    using namespace std::chrono;
    if (fixedStep > 0) return stepped;
    return duration_cast<milliseconds>(steady_clock::now() - start).count();
}

int64_t ClockReal::UnixSeconds() const {
    constexpr int64_t kFixedStart = 1'750'000'000;  // a Sunday in June 2025
    return fixedStep > 0 ? kFixedStart + stepped / 1000 : std::time(nullptr);
}

CalendarDay ClockReal::Day(int64_t unixSeconds) const {
    const std::time_t time = unixSeconds;
    std::tm day{};
    localtime_r(&time, &day);
    return {day.tm_year + 1900, day.tm_yday, (day.tm_hour * 60 + day.tm_min) * 60 + day.tm_sec};
}
