// What starting the game waits for before anything can be shown.
#include <benchmark/benchmark.h>

#include "app/CSVReader.h"
#include "runtime/resources/Resources.h"

static void ReadAllTables(benchmark::State& state) {
    const auto files = runtime::Resources::List(".csv");
    for (auto _ : state)
        for (const std::string& file : files)
            benchmark::DoNotOptimize(
                varnholt::CSVReader::Read(std::string_view(file).substr(0, file.size() - 4)));
    state.counters["tables"] = double(files.size());
}
BENCHMARK(ReadAllTables)->Unit(benchmark::kMillisecond);
