#include <benchmark/benchmark.h>

#include "engine/base/Global.h"
#include "engine/text/Font.h"
#include "sky/render/atlas/AtlasProvider.h"
#include "sky/render/atlas/POIMeshBuilderSky.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

// Over some frames, when somebody comes near the Moon for the first time: every letter is drawn anew.
void NameThePlacesOfTheMoon(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Engine::ResetGlobals();
        state.ResumeTiming();
        auto& provider = Global<Atlas::AtlasProvider>();
        provider.LoadAtlasForPlanet("Moon", 0.2727f);
        const Engine::Font& font = Global<Engine::Fonts>().Find("Inter Medium");
        for (int i = 0; i < provider.CurrentAtlas()->FeatureDataCount(); ++i) {
            const auto& feature = provider.CurrentAtlas()->GetFeatureDataByIndex(i);
            benchmark::DoNotOptimize(Atlas::POIMeshBuilderSky::MakeMesh(feature, font, 48));
        }
    }
    Engine::ResetGlobals();
}
BENCHMARK(NameThePlacesOfTheMoon)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tovu::Sky
