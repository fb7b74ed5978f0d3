#include "app/timeline/decorations/EventLines.h"

#include <algorithm>
#include <cmath>

#include "app/timeline/UpperCase.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

void EventLines::UpdatePeriod(const SkyParams& param, double period, double singlePeriod) {
    UpdateEvents(param, period);
    const std::vector<JdColor> events = events_.FilterEvents(param, period);
    SetCount(static_cast<int>(events.size()));
    for (std::size_t i = 0; i < events.size(); ++i) {
        const double periods = (events[i].Jd - param.Jd) / singlePeriod;
        Show(*Objects()[i], events[i], static_cast<float>(periods) * Size(true).x / 3);
    }
}

void EventLines::Show(Control& item, const JdColor& event, float place) const {
    item.borderMin.x = place;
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
    EventLines::UpdatePeriod({param.Jd - period, param}, 3 * period, singlePeriod);
    MoveApart();
}

void EventTitles::Show(Control& item, const JdColor& event, float place) const {
    auto& title = static_cast<Interface::SpriteText&>(item);
    title.color = event.Color;
    title.SetText(UpperCase(Localization::Localize(std::string(event.Type))));
    title.designSize.x = title.GetTextWidth(title.Text()) + 1;
    title.borderMin.x = place - title.designSize.x / 2 - Size(true).x;
}

// Neighbours push each other away until nobody moves. A longer name goes farther, and both still stand over their
// lines.
void EventTitles::MoveApart() const {
    constexpr float kGap = 8;
    constexpr int kRounds = 50;
    const auto& names = Objects();
    for (int round = 0; round < kRounds; ++round) {
        for (std::size_t i = 1; i < names.size(); ++i) {
            Control& left = *names[i - 1];
            Control& right = *names[i];
            const float common = std::max(0.0f, left.borderMin.x + left.designSize.x + kGap - right.borderMin.x);
            const float widths = left.designSize.x + right.designSize.x;
            left.borderMin.x -= common * left.designSize.x / widths;
            right.borderMin.x += common * right.designSize.x / widths;
        }
    }
    for (const auto& name : names) name->borderMin.x = WholePixel(name->borderMin.x);
}

void EventTitles::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    constexpr float kFade = 8;
    const float now = PlaceOf(param.Jd, centerOfCurrentPeriod, singlePeriod);
    needle->alpha = 1;
    for (const auto& item : Objects()) {
        auto& name = static_cast<Interface::SpriteText&>(*item);
        const float half = name.designSize.x / 2;
        const float beside = std::clamp((std::abs(name.borderMin.x + half - now) - half) / kFade, 0.0f, 1.0f);
        name.alpha = name.Text() == light->Text() ? std::max(beside, 1 - light->alpha) : 1;
        needle->alpha = std::min(needle->alpha, std::max(beside, 1 - name.alpha));
    }
}

}  // namespace Tovu::Quenvar::UI
