/*
 * Measures how long the news panel takes to open a long article and to draw a frame while its list
 * is dragged. OpenNews builds the panel from made-up articles, with a fixed clock, a fixed screen
 * and a temporary folder. It works on the global objects, so only one may exist at a time. The
 * benchmarks then move the panel on by running frames.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "common/content/pages/NewsFeedView.h"
#include "common/content/test/FakeNews.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu::Interface::NewsFeed {
namespace {

using Engine::Global;

// The panel with so many articles, of so many blocks each.
class OpenNews {
public:
    // The order matters: globals are cleared before they are set up, and the provider and the
    // templates are ready before the view is made from them. The 30 frames, half a second on the
    // fixed clock, let the opened panel settle before anything is measured.
    OpenNews(int articles, int blocks) {
        Engine::ResetGlobals();
        Global<Engine::Folders>().KeepAllIn(data_.Path());
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Global<Engine::Screen>().Set(1080, 2340, 480, {});
        Dispatcher::Instance();
        auto loader = std::make_unique<FakeNews>();
        for (int i = 0; i < articles; ++i) loader->first.push_back(Article(std::to_string(i), Text(blocks)));
        NewsFeedProvider::Instance()->Init(std::move(loader));
        RegisterNewsFeedTemplates();
        auto& root = Global<Engine::Scene>().Add("root").Add<BaseInterface>();
        view = Global<Engine::Templates>()
                   .Instantiate("Templates/Interface/NewsFeed/NewsFeedView", root.Object())
                   ->Get<NewsFeedView>();
        view->Open();
        Engine::RunFrames(30);
    }
    // Runs before data_ is destroyed, so the globals that use the folder go first.
    ~OpenNews() { Engine::ResetGlobals(); }

    NewsFeedView* view = nullptr;

private:
    // No two paragraphs are alike, so that none is laid out already.
    static std::string Text(int blocks) {
        std::string text;
        // Four blocks repeat: a heading, a paragraph and two list items. 300 blocks make 75
        // headings, 75 paragraphs and 150 items; a single block is just a heading.
        for (int i = 0; i < blocks; ++i) {
            const std::string number = std::to_string(++paragraphs_);
            text += i % 4 == 0 ? "\n## Head " + number + "\n"
                    : i % 4 == 1
                        ? "Paragraph " + number +
                              " of a long article that tells **how** to find [a place](https://example.org) from which "
                              "the Moon stands over the lighthouse, and what to bring along for the wait.\n"
                        : "- item " + number + ", with a few words about it that need a second line\n";
        }
        return text;
    }

    // Shared by all instances, so that the numbers run on and a later panel doesn't repeat the
    // texts of an earlier one.
    static inline int paragraphs_ = 0;
    Engine::TemporaryFolder data_;
};

// From the tap to the first frame. Aim: below 50 ms.
void OpenAnArticleOf300Blocks(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto news = std::make_unique<OpenNews>(1, 300);
        state.ResumeTiming();
        news->view->SetItemIdToOpen("0");
        Engine::RunFrames(1);
        state.PauseTiming();
        // Taken down while the timer stands still. It also has to be gone before the next round
        // builds a panel, or its destructor would reset the globals of the new one.
        news.reset();
        state.ResumeTiming();
    }
}
// The count is fixed because the untimed building takes long, and the library would otherwise
// choose the rounds by the measured time alone.
BENCHMARK(OpenAnArticleOf300Blocks)->Unit(benchmark::kMillisecond)->Iterations(10);

// One frame of a fast drag. Aim: none above 16 ms.
void ScrollThrough500News(benchmark::State& state) {
    const OpenNews news(500, 1);
    double slowest = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        auto& list = *news.view->list;
        // Moves on by 50 each frame and jumps back to the top at 31000, after about 620 of the
        // 1000 frames.
        list.ScrollToPos(list.ScrollPosition() < 31000 ? list.ScrollPosition() + 50 : 0, false, false);
        Engine::RunFrames(1);
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        // The benchmark itself reports a mean, in which a single slow frame would disappear.
        slowest = std::max(slowest, time.count());
    }
    state.counters["slowest_ms"] = slowest;
    // Shows in the results how far down the list the drag ended.
    state.counters["row"] = news.view->list->FirstVisibleItem().second;
}
BENCHMARK(ScrollThrough500News)->Unit(benchmark::kMillisecond)->Iterations(1000);

}  // namespace
}  // namespace Tovu::Interface::NewsFeed
