/*
 * Prints figures of the current time line and steers a separate clock with overlay buttons, all
 * within one update per frame.
 */
#include "gallery/app/TimeLineTest.h"

#include <fmt/format.h>

#include "app/core/providers/ServiceProvider.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/host/Overlay.h"

namespace Tovu::Quenvar {
namespace {

constexpr int kFont = 20;
constexpr float kRow = 48;
constexpr float kSpeedStep = 0.1f;  // periods a second

}  // namespace

void TimeLineTest::OnUpdate() {
    time_.Update(Engine::Global<Engine::Clock>().FrameTime());
    const UI::TimeLineView* view = timeLine->CurrentTimeLineView();
    auto& overlay = Engine::Global<Engine::Overlay>();
    float y = 520;
    // Holds y by reference, so each call gives a place in the row reached by then.
    const auto row = [&y](float x, float width) { return Engine::Rect{x, y, width, kRow - 8}; };

    // The start of the period follows the time of the application, while the first figure below
    // comes from this component's own clock.
    const double start = view->StartOfCurrentPeriod(ServiceProvider::SkyDataProvider()->CurrentParam());
    for (const double figure : {time_.Jd(), start, static_cast<double>(view->borderMin.x)}) {
        overlay.Label(row(20, 400), fmt::format("{}", figure), kFont);
        y += kRow;
    }
    // Scales with the period of the line in view, so a press changes the speed by a tenth of that
    // period a second; below zero the clock runs backwards.
    const double step = kSpeedStep * view->SinglePeriod();
    if (overlay.Button(row(20, 90), "Now", kFont)) time_.SetNowMode(true);
    if (overlay.Button(row(120, 60), "+", kFont)) time_.SetJdSpeed(time_.JdSpeed() + step);
    if (overlay.Button(row(190, 60), "-", kFont)) time_.SetJdSpeed(time_.JdSpeed() - step);
    if (overlay.Button(row(260, 90), "Next", kFont)) {
        // Goes round the types numbered 0, 1 and 2, and from 2 back to 0.
        timeLine->SetCurrentTimeLine(
            static_cast<UI::TimeLineType>((static_cast<int>(timeLine->CurrentTimeLine()) + 1) % 3));
    }
}

}  // namespace Tovu::Quenvar
