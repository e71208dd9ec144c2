#include <benchmark/benchmark.h>

#include <cstdio>

namespace {

/// Prints the medians as they come, and for each pair NAME and NAME/baseline their ratio. Figures are times, or the
/// counter "bytes" where a benchmark reports one.
class PairReporter : public benchmark::ConsoleReporter {
  public:
    PairReporter() : ConsoleReporter(OO_Tabular) {}

    void ReportRuns(const std::vector<Run>& runs) override {
        std::vector<Run> medians;
        for (const Run& run : runs) {
            if (run.run_type != Run::RT_Aggregate || run.aggregate_name != "median") continue;
            medians.push_back(run);
            auto bytes = run.counters.find("bytes");
            figures_[run.run_name.function_name] =
                bytes == run.counters.end() ? run.GetAdjustedRealTime() : bytes->second.value;
        }
        ConsoleReporter::ReportRuns(medians);
    }

    void Finalize() override {
        for (const auto& [name, figure] : figures_) {
            auto baseline = figures_.find(name + "/baseline");
            if (baseline != figures_.end()) std::printf("%s ratio %.3g\n", name.c_str(), figure / baseline->second);
        }
    }

  private:
    std::map<std::string, double> figures_;
};

}  // namespace

int main(int argc, char** argv) {
    benchmark::Initialize(&argc, argv);
    PairReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
}
