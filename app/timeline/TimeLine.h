#pragma once

#include <map>

#include "app/timeline/decorations/TimeLineView.h"
#include "common/interface/lists/ScrollView.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar::UI {

// The strip that a finger pulls to move through time. The clock always stands in its middle: pulling the strip sets the
// clock, and whoever else sets the clock moves the strip.
//
// Of its three periods the middle one has the clock. When the clock leaves it, the strip jumps back by a period and
// looks the same, so one can pull for ever.
class TimeLine : public Interface::Control {
public:
    Engine::Ref<Interface::ScrollView> scrollView;
    std::map<TimeLineType, Engine::Template> viewTemplates;

    TimeLineType CurrentTimeLine() const { return currentTimeLine_; }
    void SetCurrentTimeLine(TimeLineType type);
    // Null before the first SetCurrentTimeLine.
    const TimeLineView* CurrentTimeLineView() const { return View(); }

    // Ends a glide, for whoever asks about the shown moment.
    void Stop();

    // Sets the clock to what happens next; without such an event it stays.
    void MoveToNextEvent();
    void MoveToPrevEvent();

    // Meanwhile the person may have chosen other clocks.
    void OnPause(bool /*paused*/) override { isStale_ = true; }
    void OnLayout() override;

private:
    TimeLineView* View() const;
    TimeLineView* CreateView(const Engine::Template& build);
    void Arrange();
    bool IsClockSet() const;
    void FollowFinger();
    void FollowClock();
    void UpdatePeriod();

    std::map<TimeLineType, Engine::Ref<TimeLineView>> views_;
    TimeLineType currentTimeLine_ = TimeLineType::Day;
    Interface::Vector2 arrangedSize_;
    AstronomyTimeZoneInfo arrangedZone_;
    bool isArranged_ = false;
    bool isStale_ = true;    // the decorations must be made anew
    double lastBorder_ = 0;  // the scroller's displacement that belongs to the clock
    double rest_ = 0;        // what a finger asked for and the line rounded away
    double lastJd_ = 0;      // as the line showed it
    bool wasNow_ = false;
    SkyParams lastParam_;  // where the three periods begin
    double lastPeriod_ = 0;
};

}  // namespace Tovu::Quenvar::UI
