/*
 * Moves the application's clock once a frame and tells listeners when the moment, the local day or
 * the shown day has changed. SetJd and SetNow report a new moment at once, while changes of the
 * day wait for the next OnUpdate. There the time is checked first, so that the day is worked out
 * from what the time listeners have left.
 */
#include "app/core/providers/TimeProvider.h"

#include <cmath>
#include <utility>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar {
namespace {

// In days. What is less does not count as a change.
constexpr double kTimeStep = 1e-5;
// This is 86.4 seconds, and the step above 0.864.
constexpr double kDayStep = 0.001;

}  // namespace

// Jd and StartOfDay read the provider and time_, which therefore must stay declared before the
// remembered values.
TimeProvider::TimeProvider(const LocationProvider& locationProvider)
    : locationProvider_(&locationProvider),
      lastJd_(Jd()),
      lastStartOfDay_(StartOfDay()),
      shownPlace_(locationProvider.CurrentLocation()),
      shownStartOfDay_(lastStartOfDay_) {}

void TimeProvider::SetJd(double jd) {
    SetNow(false);
    time_.SetJd(jd);
    CheckTime();
}

void TimeProvider::SetNow(bool now) {
    if (now == Now()) return;
    if (now) {
        time_.SetNowMode(true);
    } else {
        time_.SetJdSpeed(0);
    }
    CheckTime();
}

double TimeProvider::StartOfDay() const {
    return TimeUtils::StartOfDay(Jd(), locationProvider_->TimeZone());
}

void TimeProvider::OnUpdate() {
    time_.Update(Engine::Global<Engine::Clock>().FrameTime());
    CheckTime();
    CheckDay();
    CheckShownDay();
}

void TimeProvider::CheckTime() {
    const double before = std::exchange(lastJd_, Jd());  // a listener may set another date
    if (Now() || std::abs(Jd() - before) > kTimeStep) TimeChanged(Jd());
}

void TimeProvider::CheckDay() {
    const double startOfDay = StartOfDay();
    if (std::abs(startOfDay - lastStartOfDay_) <= kDayStep) return;
    lastStartOfDay_ = startOfDay;
    DayChanged(startOfDay);
}

void TimeProvider::CheckShownDay() {
    const auto& place = locationProvider_->CurrentLocation();
    // The place alone is enough, even if its midnight is the same; when both changed, one event
    // tells it.
    if (place == shownPlace_ && lastStartOfDay_ == shownStartOfDay_) return;
    shownPlace_ = place;
    shownStartOfDay_ = lastStartOfDay_;
    ShownDayChanged();
}

}  // namespace Tovu::Quenvar
