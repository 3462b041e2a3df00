#pragma once

#include <benchmark/benchmark.h>

/// Shows beside each figure how many times that of the first one it is.
class RatioReporter : public benchmark::ConsoleReporter
{
public:
    RatioReporter() : ConsoleReporter(OO_Tabular) {}

    void ReportRuns(const std::vector<Run>& runs) override
    {
        std::vector<Run> shown = runs;
        for (Run& run : shown) {
            if (first == 0)
                first = run.GetAdjustedCPUTime();
            run.counters["ratio"] = run.GetAdjustedCPUTime() / first;
        }
        ConsoleReporter::ReportRuns(shown);
    }

private:
    double first = 0;
};

/// Runs all benchmarks of the program.
inline int RunWithRatios(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments))
        return 1;
    RatioReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return 0;
}
