#include "app/timeline/decorations/EventLines.h"

#include "app/timeline/UpperCase.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteText.h"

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

void EventTitles::Show(Control& item, const JdColor& event, float place) const {
    auto& title = static_cast<Interface::SpriteText&>(item);
    title.color = event.Color;
    title.SetText(UpperCase(Localization::Localize(std::string(event.Type))));
    title.designSize.x = title.GetTextWidth(title.Text()) + 1;
    title.borderMin.x = WholePixel(place - title.designSize.x / 2);
}

}  // namespace Tovu::Quenvar::UI
