#pragma once

#include <benchmark/benchmark.h>

#include <cstdio>
#include <string>
#include <vector>

// Prints each result as "name: value unit" and nothing else, so that figures can be compared over time. A label takes
// the place of the unit where the figure is no time.
class FigureReporter : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs) {
            if (run.error_occurred) {
                std::printf("%s: failed, %s\n", run.run_name.function_name.c_str(), run.error_message.c_str());
                continue;
            }
            std::printf("%s: %.4g %s\n", run.run_name.function_name.c_str(), run.GetAdjustedRealTime(),
                        run.report_label.empty() ? benchmark::GetTimeUnitString(run.time_unit)
                                                 : run.report_label.c_str());
            for (const auto& [name, counter] : run.counters)
                std::printf("%s.%s: %.4g\n", run.run_name.function_name.c_str(), name.c_str(), counter.value);
        }
        std::fflush(stdout);
    }
};

// Runs the benchmarks whose names hold one of the given words, or all when there are none.
inline int PrintFigures(int argc, char** argv)
{
    std::string filter;
    for (int i = 1; i < argc; ++i) filter += (filter.empty() ? "" : "|") + std::string(argv[i]);
    FigureReporter reporter;
    int one = 1;
    benchmark::Initialize(&one, argv);
    benchmark::RunSpecifiedBenchmarks(&reporter, filter.empty() ? "." : filter);
    return 0;
}
