// Record files: a set of 6,667 map cells, and a save's mix of small objects.
#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>

#include "data/record.h"
#include "data/record_vectors.h"

using Cells = engine::OrderedSet<QV::SVector3Int>;

static std::string CellFile() {
  std::ifstream in(TEST_DATA "/records/cells.bin", std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

static void ReadCells(benchmark::State& state) {
  const std::string file = CellFile();
  for (auto _ : state) benchmark::DoNotOptimize(data::ReadRecord<Cells>(file, "cells"));
  state.SetBytesProcessed(state.iterations() * file.size());
}
BENCHMARK(ReadCells)->Unit(benchmark::kMicrosecond);

static void WriteCells(benchmark::State& state) {
  const std::string file = CellFile();
  const auto cells = data::ReadRecord<Cells>(file, "cells");
  for (auto _ : state) benchmark::DoNotOptimize(data::WriteRecord(cells));
  state.SetBytesProcessed(state.iterations() * file.size());
}
BENCHMARK(WriteCells)->Unit(benchmark::kMicrosecond);
