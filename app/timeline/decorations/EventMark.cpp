/*
 * Shows the event or the light of the shown moment as a title that moves along with it.
 * UpdatePeriod loads the events, UpdateCenter picks the current one, and a change of its type
 * starts a fade. One animation, fade_, serves both halves, out and then in, and OnLayout carries
 * it on frame by frame.
 */
#include "app/timeline/decorations/EventMark.h"

#include <algorithm>

#include "app/timeline/decorations/UpperCase.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar::UI {

void EventMark::OnCreate() {
    title->alpha = 0;
}

void EventMark::UpdatePeriod(const SkyParams& param, double, double) {
    // DayBefore starts a day early, so three days from Tuesday 0:00 need four from Monday 0:00.
    events_.UpdateShortEvents(DayBefore(param), kThreeDays + 1);
}

void YearEventMark::UpdatePeriod(const SkyParams& param, double period, double) {
    events_.UpdateLongEvents(param, period);
}

std::optional<JdColor> EventMark::FindCurrentEvent(const SkyParams& param) const {
    const auto found =
        std::ranges::find_if(events_.Colors(), [&](const JdColor& event) { return IsNow(event, param); });
    // An event that is happening now goes before the light. Events of the year begin no light, so
    // between them there is no title.
    return found != events_.Colors().end() ? *found : events_.PhaseAt(param.Jd);
}

void EventMark::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    CenterMark::UpdateCenter(param, centerOfCurrentPeriod, singlePeriod);
    const std::optional<JdColor> event = FindCurrentEvent(param);
    if (mark) mark->Object().SetActive(!event);
    const float x = PlaceOf(param.Jd, centerOfCurrentPeriod, singlePeriod);
    title->borderMin.x = WholePixel(x - title->designSize.x / 2);
    const auto type = [](const std::optional<JdColor>& e) { return e ? e->Type : std::string_view(); };
    // Only the types are compared: the same light on another day causes no fade. No event counts
    // as an empty type.
    if (type(event) != type(currentEvent_)) Change(event);
    // Comes after Change, which still needs to know.
    wasAway_ = false;
}

// The old title fades out before the new one appears.
void EventMark::Change(const std::optional<JdColor>& event) {
    currentEvent_ = event;
    fade_.OnFinish.Assign([this] {
        // Cleared first, because ShowTitle starts the same animation again and its end must not
        // call this once more.
        fade_.OnFinish.Clear();
        if (currentEvent_) ShowTitle();
    });
    if (wasAway_) title->alpha = 0;  // nobody saw what it said last
    // A hidden title needs no time to fade out. If the event changes again during a fade, it goes
    // on from the present alpha, and the title shown afterwards is that of the latest event.
    const float time = title->alpha > 0 ? animationTime / 2 : 0;
    fade_.StartAnimation(0, title->alpha, MathLib::Curve::NonLinear, time);
}

void EventMark::ShowTitle() {
    title->SetText(UpperCase(Localization::Localize("TM_" + std::string(currentEvent_->Type))));
    title->designSize.x = title->GetTextWidth(title->Text()) + 1;
    title->color = currentEvent_->Color;
    fade_.StartAnimation(1, 0, MathLib::Curve::NonLinear, animationTime / 2);
}

void EventMark::OnLayout() {
    if (fade_.Processing()) title->alpha = fade_.Update(Engine::Global<Engine::Clock>().FrameTime());
}

}  // namespace Tovu::Quenvar::UI
