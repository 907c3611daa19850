/*
 * Runs the benchmarks and turns their counters into an exit code. Report gathers what each Ratio
 * leaves in its state and keeps the lowest cost and yardstick over all repetitions; concludes
 * prints and judges them once the runs are over. An error in one benchmark fails the whole run.
 */
#include "bench/Ratio.h"

#include <cstdio>
#include <map>
#include <vector>

namespace bench {

class Report : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        // Repetitions share a function name and so one entry in found_. Aggregates are passed
        // over: a standard deviation would otherwise count as a very low cost.
        for (const Run& run : runs) {
            const std::string& name = run.run_name.function_name;
            failed_ |= run.error_occurred;
            if (run.error_occurred)
                std::fprintf(stderr, "%s: %s\n", name.c_str(), run.error_message.c_str());
            else if (run.run_type == Run::RT_Iteration && run.counters.contains("limit"))
                add(name, run.counters);
        }
    }

    // False when a benchmark failed or a limit was passed.
    bool concludes() const
    {
        static constexpr double microseconds = 1e6;
        bool holds = !failed_;
        for (const auto& [name, found] : found_) {
            // A cost of 5 us over a yardstick of 2 us is 2.5 and holds under a limit of 3. Without
            // a single round both are infinite, the ratio is NaN, and the comparison below fails.
            const double ratio = found.cost / found.yardstick;
            std::printf("ratio %-28s %7.3f of %-5g %12.2f us to %.2f us\n", name.c_str(), ratio, found.limit,
                found.cost * microseconds, found.yardstick * microseconds);
            holds &= ratio <= found.limit;
        }
        return holds;
    }

private:
    struct Found {
        double cost, yardstick, limit;
    };

    void add(const std::string& name, const benchmark::UserCounters& counters)
    {
        const Found now{ counters.at("cost"), counters.at("yardstick"), counters.at("limit") };
        Found& found = found_.try_emplace(name, now).first->second;
        // Each minimum stands alone: repetitions of 6 to 2 and 5 to 3 end as 5 to 2.
        found.cost = std::min(found.cost, now.cost);
        found.yardstick = std::min(found.yardstick, now.yardstick);
    }

    std::map<std::string, Found> found_;
    bool failed_ = false;
};

} // namespace bench

int main(int count, char** arguments)
{
    // Mixed repetitions: each benchmark meets a quiet moment of the machine.
    std::string defaults[]{ arguments[0], "--benchmark_repetitions=20", "--benchmark_min_time=0.02",
        "--benchmark_enable_random_interleaving=true" };
    std::vector<char*> all;
    for (auto& each : defaults)
        all.push_back(each.data());
    // Later flags win, so those of the command line override the defaults.
    all.insert(all.end(), arguments + 1, arguments + count);
    int all_count = static_cast<int>(all.size());
    benchmark::Initialize(&all_count, all.data());
    if (benchmark::ReportUnrecognizedArguments(all_count, all.data()))
        return 2;
    bench::Report report;
    benchmark::RunSpecifiedBenchmarks(&report);
    return report.concludes() ? 0 : 1;
}
