#pragma once

#include <string>

namespace bench {

// What one benchmark may cost, measured against another one of the same run. `./check bench` prints a line
// for each and fails when one costs more. A yardstick may also be a fixed time.
//
//     BENCHMARK(readsTable);
//     BENCHMARK(copiesFile);
//     static const bench::Ratio table("table", "readsTable", "copiesFile", 5);
class Ratio {
public:
    Ratio(std::string name, std::string measured, std::string yardstick, double limit);
    Ratio(std::string name, std::string measured, double yardstickSeconds, double limit);
};

} // namespace bench
