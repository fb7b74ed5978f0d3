/*
 * Keeps a scroller and the clock in step, in both directions. Each layout first decides who moved:
 * a changed size or zone arranges the strip anew, a clock set from elsewhere ends a glide, and
 * otherwise the scroller's way since the last layout becomes a change of time. After that
 * FollowClock puts the strip where the clock is, and the view gets new decorations if its periods
 * changed. The displacement and time noted at the end are what the next layout compares with, so
 * the order of these steps matters.
 */
#include "app/timeline/TimeLine.h"

#include <cmath>

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/display/UIUtils.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI {
namespace {

constexpr double kTouching = 1e-5;  // displacements and lengths of time that are the same
constexpr int kReach = 20;          // periods to each side, more than the quickest finger lets the line glide through

SkyParams Current() {
    return ServiceProvider::SkyDataProvider()->CurrentParam();
}

}  // namespace

TimeLineView* TimeLine::View() const {
    const auto found = views_.find(currentTimeLine_);
    return found != views_.end() ? found->second.Get() : nullptr;
}

// Views are made at their first use and then kept, switched off while another scale is shown. A
// type without an entry in viewTemplates makes at() throw.
void TimeLine::SetCurrentTimeLine(TimeLineType type) {
    if (type == currentTimeLine_ && View()) return;
    if (TimeLineView* old = View()) old->Object().SetActive(false);
    currentTimeLine_ = type;
    if (TimeLineView* view = View()) {
        view->Object().SetActive(true);
    } else {
        views_[type] = CreateView(viewTemplates.at(type));
    }
    isArranged_ = false;
}

TimeLineView* TimeLine::CreateView(const Engine::Template& build) {
    // The name comes from currentTimeLine_, so that has to be set before this is called.
    Engine::SceneObject& object = scrollView->Object().Instantiate(
        build, std::string(kTimeLineTypeNames[static_cast<std::size_t>(currentTimeLine_)]));
    Interface::UIUtils::ChangeStyleRecursively(object);
    return object.Get<TimeLineView>();
}

// The scroller may have gone on since the clock was set.
void TimeLine::Stop() {
    // Goes back to the place that belongs to the clock, so that the next layout finds no way left
    // to turn into time.
    scrollView->SetDisplacement(lastBorder_);
    scrollView->StopScrolling();
}

void TimeLine::MoveToNextEvent() {
    if (const auto jd = View()->NextEvent(Current())) ServiceProvider::TimeProvider()->SetJd(*jd);
}

void TimeLine::MoveToPrevEvent() {
    if (const auto jd = View()->PrevEvent(Current())) ServiceProvider::TimeProvider()->SetJd(*jd);
}

void TimeLine::OnLayout() {
    if (!View() || Size(true).x <= 0) return;
    // This comes first because a new width also changes displacements, and FollowFinger would read
    // that as a pull.
    if (!isArranged_ || arrangedSize_ != Size() || arrangedZone_ != Current().TimeZone) {
        Arrange();
    } else if (IsClockSet() && !Engine::Global<Interface::MouseManager>().IsHeld(*scrollView)) {
        scrollView->StopScrolling();  // a glide would take it away again
        rest_ = 0;
    } else {
        FollowFinger();
    }
    FollowClock();
    UpdatePeriod();
    const SkyParams now = Current();
    // Noted after FollowFinger has set the clock, or the next layout would take the line's own
    // step for somebody else's.
    lastJd_ = now.Jd;
    wasNow_ = ServiceProvider::TimeProvider()->Now();
    View()->UpdateCenter(now, View()->CenterOfCurrentPeriod(now), View()->SinglePeriod());
}

// Another scale, width or time zone: the strip stops, and nothing of that reaches the clock.
void TimeLine::Arrange() {
    isArranged_ = true;
    arrangedSize_ = Size();
    arrangedZone_ = Current().TimeZone;
    isStale_ = true;
    rest_ = 0;
    const float width = Size(true).x;
    View()->designSize.x = 3 * width;
    // 41 widths in all, with 20 on each side of the middle one, where FollowClock starts counting.
    scrollView->SetContentSize((2 * kReach + 1) * width);
    scrollView->StopScrolling();
    scrollView->Layout(this);  // the decorations are asked about their sizes below
}

// Whether somebody else has done that since the last layout.
bool TimeLine::IsClockSet() const {
    const TimeProvider& time = *ServiceProvider::TimeProvider();
    // While the clock runs with the present its time changes by itself, so then only the switch to
    // it counts.
    return time.Now() ? !wasNow_ : time.Jd() != lastJd_;
}

void TimeLine::FollowFinger() {
    const double way = scrollView->Displacement() - lastBorder_;
    const bool isHeld = Engine::Global<Interface::MouseManager>().IsHeld(*scrollView);
    if (!isHeld) rest_ = 0;  // a glide keeps count itself
    if (std::abs(way) <= kTouching) return;
    const double wish = View()->SinglePeriod() * way / scrollView->VisibleSize() + rest_;
    const double step = View()->RoundDeltaTime(wish);
    // FollowClock takes the strip back to the rounded time, so a slow pull would never get
    // anywhere without this. If a wish of 1.3 is rounded to 1, the other 0.3 waits for the next
    // layout.
    if (isHeld) rest_ = wish - step;
    TimeProvider& time = *ServiceProvider::TimeProvider();
    if (step != 0) time.SetJd(time.Jd() + step);
}

void TimeLine::FollowClock() {
    const SkyParams now = Current();
    // How far the clock is from the centre of its period, in periods. At 0.5 the scroller stands
    // at 20.5 widths and the view is moved by -1.5, which shows the border between the middle
    // period and the next.
    const double periods = (now.Jd - View()->CenterOfCurrentPeriod(now)) / View()->SinglePeriod();
    scrollView->SetDisplacement((kReach + periods) * scrollView->VisibleSize());
    // Read back instead of reusing the formula, so that whatever the scroller makes of the value
    // is not mistaken for a pull.
    lastBorder_ = scrollView->Displacement();
    View()->borderMin.x = -WholePixel((1 + periods) * scrollView->VisibleSize());
}

void TimeLine::UpdatePeriod() {
    const SkyParams now = Current();
    const SkyParams start(View()->StartOfPrevPeriod(now), now);
    const double period = View()->FinishOfNextPeriod(now) - start.Jd;
    const double single = View()->SinglePeriod();
    // The start moves by about a whole period when the clock enters another one, so half a period
    // tells this apart from small differences. The total length is compared as well, because
    // periods may differ in length.
    const bool isSame = lastParam_.Location == start.Location && std::abs(lastParam_.Jd - start.Jd) < single / 2 &&
                        std::abs(lastPeriod_ - period) < kTouching;
    if (isSame && !isStale_) return;
    isStale_ = false;
    lastParam_ = start;
    lastPeriod_ = period;
    View()->UpdatePeriod(start, period, single);
}

}  // namespace Tovu::Quenvar::UI
