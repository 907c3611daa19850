#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <limits>

namespace bench {

// What something may cost, measured against a yardstick of the same run. They take turns, and the quietest round
// of each counts, so that neither the machine nor what runs beside it decides. `./check bench` prints a line for
// each and fails when one costs more.
//
//     static void readsTable(benchmark::State& state)
//     {
//         bench::Ratio ratio(state, 5);
//         for (auto _ : state)
//             ratio.round(bench::secondsOf(readTable), bench::secondsOf(copyFile));
//     }
//     BENCHMARK(readsTable);
class Ratio {
public:
    Ratio(benchmark::State& state, double limit)
        : state_(state)
        , limit_(limit)
    {
    }
    Ratio(const Ratio&) = delete;
    ~Ratio() { state_.counters = { { "cost", cost_ }, { "yardstick", yardstick_ }, { "limit", limit_ } }; }

    // In seconds. A yardstick may also be a fixed time.
    void round(double cost, double yardstick)
    {
        cost_ = std::min(cost_, cost);
        yardstick_ = std::min(yardstick_, yardstick);
    }

private:
    benchmark::State& state_;
    const double limit_;
    double cost_ = std::numeric_limits<double>::infinity(), yardstick_ = cost_;
};

template <class Work> double secondsOf(const Work& work)
{
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    work();
    return std::chrono::duration<double>(Clock::now() - start).count();
}

} // namespace bench
