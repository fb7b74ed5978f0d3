/*
 * Times the frames of gallery pages at rest, one benchmark run per page. A run starts from fresh
 * globals with a fixed clock step, instantiates the page under the scene root, lets it settle and
 * then times single frames. The page is chosen by the number that the benchmark library passes in.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"

namespace Tovu::Interface {
namespace {

// The clock moves first, because the input takes its new frame time.
void NextFrame() {
    auto& clock = Engine::Global<Engine::Clock>();
    auto& scene = Engine::Global<Engine::Scene>();
    clock.NextFrame();
    Engine::Global<Engine::Input>().NextFrame(clock.FrameTime());
    scene.BeginFrame();
    scene.Update();
    scene.EndFrame();
}

// A frame of an open page that nobody touches, without its drawing.
void RestOnAGalleryPage(benchmark::State& state) {
    Engine::ResetGlobals();
    Engine::Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    const GalleryPage& page = GalleryPages()[static_cast<std::size_t>(state.range(0))];
    state.SetLabel(page.name);
    // The templates are a global too, so the pages are registered after the reset and before one
    // is looked up.
    RegisterGallery();
    Engine::Global<Engine::Templates>().Instantiate("Scenes/gallery/" + page.name,
                                                    Engine::Global<Engine::Scene>().Root());
    // One second of scene time at 1/60 a step, kept out of the measurement so that the work of
    // opening the page does not count.
    for (int i = 0; i < 60; ++i) NextFrame();
    for (auto _ : state) NextFrame();
    Engine::ResetGlobals();
}
// Both ends of the range are included, hence the minus one: ten pages give 0 to 9.
BENCHMARK(RestOnAGalleryPage)
    ->Unit(benchmark::kMicrosecond)
    ->DenseRange(0, static_cast<int>(GalleryPages().size()) - 1);

}  // namespace
}  // namespace Tovu::Interface
