#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>

#include "gallery/guide/SkyPictures.h"

namespace Tovu::Quenvar {
namespace {

// Of every page of an object, in the frame that opens it. Aim: below 4 ms.
void DrawANight(benchmark::State& state) {
    const auto wave = [](double part) { return 50 * std::sin(2 * std::numbers::pi * part); };
    for (auto _ : state) {
        benchmark::DoNotOptimize(
            DrawNight({.sunAltitude = wave, .paths = {{[&](double part) { return -wave(part); }}}, .now = 0.5}));
    }
}
BENCHMARK(DrawANight)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Tovu::Quenvar
