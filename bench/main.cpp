#include "bench/Ratio.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <limits>
#include <map>
#include <vector>

namespace bench {

struct Limit {
    std::string name, measured, yardstick;
    double yardstickSeconds;
    double limit;
};

static std::vector<Limit>& limits()
{
    static std::vector<Limit> all;
    return all;
}

Ratio::Ratio(std::string name, std::string measured, std::string yardstick, double limit)
{
    limits().push_back({ std::move(name), std::move(measured), std::move(yardstick), 0, limit });
}

Ratio::Ratio(std::string name, std::string measured, double yardstickSeconds, double limit)
{
    limits().push_back({ std::move(name), std::move(measured), {}, yardstickSeconds, limit });
}

// Keeps the fastest of each benchmark's repetitions: the one that the rest of the machine disturbed least.
class Report : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs) {
            failed_ |= run.error_occurred;
            if (run.error_occurred)
                std::fprintf(
                    stderr, "%s: %s\n", run.run_name.function_name.c_str(), run.error_message.c_str());
            if (run.error_occurred || run.run_type != Run::RT_Iteration)
                continue;
            const double seconds = run.real_accumulated_time / static_cast<double>(run.iterations);
            const auto [entry, isNew] = seconds_.try_emplace(run.run_name.function_name, seconds);
            entry->second = std::min(entry->second, seconds);
        }
    }

    // False when a benchmark failed or a limit was passed.
    bool concludes() const
    {
        static constexpr double microseconds = 1e6;
        for (const auto& [name, seconds] : seconds_)
            std::fprintf(stderr, "%-40s %12.2f us\n", name.c_str(), seconds * microseconds);
        bool holds = !failed_;
        for (const Limit& limit : limits()) {
            const double yardstick =
                limit.yardstick.empty() ? limit.yardstickSeconds : timeOf(limit.yardstick);
            const double ratio = timeOf(limit.measured) / yardstick;
            std::printf("ratio %s %.3f %g\n", limit.name.c_str(), ratio, limit.limit);
            holds &= ratio <= limit.limit;
        }
        return holds;
    }

private:
    double timeOf(const std::string& name) const
    {
        const auto found = seconds_.find(name);
        return found == seconds_.end() ? std::numeric_limits<double>::quiet_NaN() : found->second;
    }

    std::map<std::string, double> seconds_;
    bool failed_ = false;
};

} // namespace bench

int main(int count, char** arguments)
{
    // Many short repetitions, mixed: each benchmark meets a quiet moment of the machine.
    std::string defaults[]{ arguments[0], "--benchmark_repetitions=100", "--benchmark_min_time=0.005",
        "--benchmark_enable_random_interleaving=true" };
    std::vector<char*> all;
    for (auto& each : defaults)
        all.push_back(each.data());
    all.insert(all.end(), arguments + 1, arguments + count);
    int all_count = static_cast<int>(all.size());
    benchmark::Initialize(&all_count, all.data());
    if (benchmark::ReportUnrecognizedArguments(all_count, all.data()))
        return 2;
    bench::Report report;
    benchmark::RunSpecifiedBenchmarks(&report);
    return report.concludes() ? 0 : 1;
}
