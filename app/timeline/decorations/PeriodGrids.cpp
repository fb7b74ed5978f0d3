#include "app/timeline/decorations/PeriodGrids.h"

#include "app/timeline/decorations/UpperCase.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI {

using Sky::AstroDateFormatter::Style;

namespace {

// "11:20 p. m." has no room: as clocks write it, "11:20 PM".
std::string AsOnClocks(const std::string& time) {
    constexpr std::string_view gap = ".\u00a0";
    std::string text = UpperCase(time);
    if (const auto place = text.find(gap); place != text.npos) text.erase(place, gap.size());
    if (text.ends_with('.')) text.pop_back();
    return text;
}

}  // namespace

void TimePeriodGrid::SetCount(int count) {
    const auto wanted = static_cast<std::size_t>(count);
    while (objects_.size() > wanted) {
        objects_.front()->Object().Destroy();
        objects_.erase(objects_.begin());
    }
    while (objects_.size() < wanted) {
        Engine::SceneObject& item = Object().Instantiate(itemTemplate, "Item");
        Interface::UIUtils::ChangeStyleRecursively(item);
        objects_.emplace_back(item.Get<Control>());
    }
}

void TimePeriodGrid::UpdatePeriod(const SkyParams&, double period, double singlePeriod) {
    SetCount(objectCount);
    const double step = period / singlePeriod / objectCount * Size(true).x / 3;
    for (std::size_t i = 0; i < objects_.size(); ++i) {
        Control& item = *objects_[i];
        item.borderMin.x = WholePixel(step * static_cast<double>(i) - item.designSize.x / 2);
    }
}

void TextPeriodGrid::UpdatePeriod(const SkyParams& param, double period, double singlePeriod) {
    TimePeriodGrid::UpdatePeriod(param, period, singlePeriod);
    double jd = param.Jd;
    for (const auto& item : Objects()) {
        if (jd >= param.Jd + period) return;
        if (auto* text = dynamic_cast<Interface::SpriteText*>(item.Get())) {
            text->SetText(Text({jd, param.TimeZone}));
            jd = NextPeriod(jd, param, singlePeriod);
        }
    }
}

std::string DayPeriodGrid::Text(const Astronomy::AstroDate& date) const {
    return AsOnClocks(Sky::AstroDateFormatter::FormatHour(date));
}

std::string HourPeriodGrid::Text(const Astronomy::AstroDate& date) const {
    return AsOnClocks(Sky::AstroDateFormatter::FormatTime(date, Style::Short));
}

double YearPeriodGrid::NextPeriod(double jd, const SkyParams& param, double) const {
    return TimeUtils::StartOfMonth(jd + 32, param.TimeZone);
}

std::string YearPeriodGrid::Text(const Astronomy::AstroDate& date) const {
    return Formatters::DateTimeFormatter::FormatMonthName(date.month, false);
}

}  // namespace Tovu::Quenvar::UI
