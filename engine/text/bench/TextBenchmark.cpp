/*
 * Times the layout of texts with Google Benchmark: a short one repeated, a long one asked for each
 * cursor, a long one that differs each time, and many labels that change together. What stands
 * before the loop over `state` is not timed, and DoNotOptimize keeps the compiler from dropping
 * unused results.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <string>
#include <vector>

#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextMesh.h"

namespace Engine {
namespace {

TextStyle Style(int pixelSize) {
    return {.font = &Global<Fonts>().Default(), .pixelSize = pixelSize};
}

void MeasureShortTextAgain(benchmark::State& state) {
    const TextStyle style = Style(32);
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout("Sunset at 21:29", style).Size());
}
BENCHMARK(MeasureShortTextAgain);

std::string HelpText(int paragraphs) {
    std::string text;
    for (int i = 0; i < paragraphs; ++i) {
        text += fmt::format(
            "{}. Shortly after sunset the sky keeps enough light to show the land, and the Moon, if it is up, draws "
            "long "
            "shadows. Plan the place by day and return before the golden hour begins.\n",
            i);
    }
    return text;
}

// What a truncated or shrinking text asks for: one position for each character.
void AskEveryCursorOfALongText(benchmark::State& state) {
    TextStyle style = Style(32).WithWidth(900);
    style.wraps = true;
    const std::string text = HelpText(20);
    const int length = TextLayout(text, style).Length();
    for (auto _ : state) {
        // Makes the layout anew for each position, and includes the one behind the last character.
        for (int i = 0; i <= length; ++i) benchmark::DoNotOptimize(TextLayout(text, style).Cursor(i));
    }
    state.counters["characters"] = length;
}
BENCHMARK(AskEveryCursorOfALongText)->Unit(benchmark::kMicrosecond);

void LayOutANewLongText(benchmark::State& state) {
    TextStyle style = Style(32).WithWidth(900);
    style.wraps = true;
    const std::string text = HelpText(20);
    int number = 0;
    // The number goes up in each pass, so no text comes twice, though all but its last line stays
    // the same.
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout(text + std::to_string(++number), style).Size());
}
BENCHMARK(LayOutANewLongText)->Unit(benchmark::kMicrosecond);

// 200 labels that each show another time in every frame.
void Change200ShortTexts(benchmark::State& state) {
    // The library may call this function several times; starting over keeps the labels from adding
    // up.
    ResetGlobals();
    std::vector<TextMesh*> texts;
    for (int i = 0; i < 200; ++i) {
        texts.push_back(&Global<Scene>().Add("text").Add<TextMesh>());
        texts.back()->SetStyle(Style(32));
    }
    int second = 0;
    for (auto _ : state) {
        ++second;
        for (std::size_t i = 0; i < texts.size(); ++i) {
            // The labels are 397 seconds apart. The last is 199 * 397 = 79003 seconds ahead of the
            // first, less than a day, so no two show the same time.
            const int time = second + static_cast<int>(i) * 397;
            texts[i]->SetText(fmt::format("{:02}:{:02}:{:02}", time / 3600 % 24, time / 60 % 60, time % 60));
            benchmark::DoNotOptimize(texts[i]->WorldBounds());
        }
    }
    ResetGlobals();
}
BENCHMARK(Change200ShortTexts)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
