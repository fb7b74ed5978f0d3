/*
 * Places a line or a name at each event of the shown periods and keeps the names readable.
 * EventLines::UpdatePeriod runs the sequence: the subclass fills events_, the items are brought to
 * the number of events found, and Show sets up each one. EventTitles then moves its names apart,
 * and at each change of the moment fades those that collide with the needle, the light's title or
 * the dates.
 */
#include "app/timeline/decorations/EventLines.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "app/timeline/decorations/UpperCase.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

void EventLines::UpdatePeriod(const SkyParams& param, double period, double singlePeriod) {
    UpdateEvents(param, period);
    const std::vector<JdColor> events = events_.FilterEvents(param, period);
    // Has to come before the loop, which takes one object for each event.
    SetCount(static_cast<int>(events.size()));
    for (std::size_t i = 0; i < events.size(); ++i) {
        const double periods = (events[i].Jd - param.Jd) / singlePeriod;
        // The width holds three periods: at 1080, an event 1.25 periods after the start stands at
        // 450.
        Show(*Objects()[i], events[i], static_cast<float>(periods) * Size(true).x / 3);
    }
}

void EventLines::Show(Control& item, const JdColor& event, float place) const {
    item.borderMin.x = place;
    // Items that are not Colored keep their look and only get a place.
    if (auto* colored = dynamic_cast<Interface::Colored*>(&item)) colored->color = event.Color;
}

void HourEventLines::UpdateEvents(const SkyParams& param, double) {
    events_.UpdateShortEvents(DayBefore(param), kThreeDays);
}

void YearEventLines::UpdateEvents(const SkyParams& param, double period) {
    events_.UpdateLongEvents(param, period);
}

void YearEventLines::Show(Control& item, const JdColor& event, float place) const {
    EventLines::Show(item, event, place);
    const bool isMoon = event.Type == "FullMoon" || event.Type == "NewMoon";
    item.designSize =
        isMoon ? Interface::Vector2{1.5f, Size(true).y * 0.52f} : Interface::Vector2{2.5f, Size(true).y * 0.67f};
}

// Names beyond the ends count, too: where a name stands must not depend on the hours that are shown.
void EventTitles::UpdatePeriod(const SkyParams& param, double period, double singlePeriod) {
    // Begins one whole period early and spans three, so places count from one width further left.
    // EventTitles::Show takes that width off again.
    EventLines::UpdatePeriod({param.Jd - period, param}, 3 * period, singlePeriod);
    MoveApart();
}

void EventTitles::Show(Control& item, const JdColor& event, float place) const {
    auto& title = static_cast<Interface::SpriteText&>(item);
    title.color = event.Color;
    title.SetText(UpperCase(Localization::Localize(std::string(event.Type))));
    // The width is set first, since the line below centres the name by it and MoveApart reads it
    // too.
    title.designSize.x = title.GetTextWidth(title.Text()) + 1;
    title.borderMin.x = place - title.designSize.x / 2 - Size(true).x;
}

// A name leaves the middle of its line for its neighbours, but not the line while there is another way.
void EventTitles::MoveApart() const {
    constexpr float kGap = 8;
    constexpr float kInside = 3;  // from the line to the end of its name
    const auto& names = Objects();
    std::vector<float> last(names.size());  // from where on those that follow would miss their lines
    float next = std::numeric_limits<float>::max();
    for (std::size_t i = names.size(); i-- > 0;) {
        const float half = names[i]->designSize.x / 2;
        next = last[i] = std::min(names[i]->borderMin.x + half - kInside, next - kGap - 2 * half);
    }
    float end = std::numeric_limits<float>::lowest();
    for (std::size_t i = 0; i < names.size(); ++i) {
        float& place = names[i]->borderMin.x;
        const float half = names[i]->designSize.x / 2;
        // The second value keeps the end of the name 3 beyond its line. The last one wins over
        // both, so names never overlap, even if one has to leave its line.
        place = WholePixel(std::max({std::min(place, last[i]), place - half + kInside, end}));
        end = place + 2 * half + kGap;
    }
}

bool EventTitles::IsBelowDates(const Control& name) const {
    if (dates->borderMax.y > borderMax.y) return false;  // they have a row of their own
    return dates->Covers(name.borderMin.x, name.borderMin.x + name.designSize.x);
}

void EventTitles::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    constexpr float kFade = 8;
    const float now = PlaceOf(param.Jd, centerOfCurrentPeriod, singlePeriod);
    // Starts at full anew, as the loop only lowers it.
    needle->alpha = 1;
    for (const auto& item : Objects()) {
        auto& name = static_cast<Interface::SpriteText&>(*item);
        const float half = name.designSize.x / 2;
        // 0 while the needle is within the name, then rising to 1 over 8 units. A name 60 wide
        // centred at 200 with the needle at 234 gives 0.5.
        const float beside = std::clamp((std::abs(name.borderMin.x + half - now) - half) / kFade, 0.0f, 1.0f);
        name.alpha = IsBelowDates(name) ? 0 : name.Text() == light->Text() ? std::max(beside, 1 - light->alpha) : 1;
        // Uses the alpha just set: a name that has faded out leaves the needle visible.
        needle->alpha = std::min(needle->alpha, std::max(beside, 1 - name.alpha));
    }
}

}  // namespace Tovu::Quenvar::UI
