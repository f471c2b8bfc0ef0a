// Measurements are tests of the suite "Bench", and only ./test --bench runs them. Each reports one line or
// more of its table.
//
//     TEST(Bench, Words) {
//         if (!IsMeasuring()) GTEST_SKIP();
//         Report("a line of text", MedianMilliseconds(100, [&] { layout.Set(text); }), "ms", "below 0.1");
//     }
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <vector>

inline bool IsMeasuring() {
    return std::getenv("BENCH");
}

inline void Report(const char* subject, double value, const char* unit, const char* aim = "") {
    const int decimals = value < 1 ? 3 : value < 10 ? 1 : 0;
    std::printf("| %s | %.*f %s | %s\n", subject, decimals, value, unit, aim);
}

class Stopwatch {
public:
    double Seconds() const {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    double Milliseconds() const { return 1000 * Seconds(); }

private:
    const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

// Of one step, which the machine's other work disturbs least.
template <class Step>
double MedianMilliseconds(int steps, Step step) {
    std::vector<double> times;
    for (int i = 0; i < steps; ++i) {
        const Stopwatch time;
        step();
        times.push_back(time.Milliseconds());
    }
    std::ranges::nth_element(times, times.begin() + steps / 2);
    return times[size_t(steps / 2)];
}
