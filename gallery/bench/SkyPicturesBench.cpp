#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>

#include "gallery/guide/SkyPictures.h"

namespace Tovu::Quenvar {
namespace {

// For every page of an object, on another thread: how long the page stands without its picture.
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
