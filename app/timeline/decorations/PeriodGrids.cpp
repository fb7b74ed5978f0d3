/*
 * Fills the three periods with evenly spaced items and, where these are texts, labels them with
 * hours, times or months. The items are made or removed first, then placed, then given texts by
 * walking through time from the start of the first period. The places come from the width alone,
 * while the texts follow the clock or the calendar. One rule for all three periods decides which
 * labels have room to show.
 */
#include "app/timeline/decorations/PeriodGrids.h"

#include <algorithm>
#include <cmath>

#include "app/timeline/decorations/UpperCase.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"
#include "engine/math/Rounding.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI {

using Sky::AstroDateFormatter::Style;

namespace {

constexpr float kBetweenLabels = 4;

// "11:20 p. m." has no room: as clocks write it, "11:20 PM".
std::string AsOnClocks(const std::string& time) {
    constexpr std::string_view gap = ".\u00a0";
    // "11:20 p. m." becomes "11:20 P. M.", loses the point and hard space in the middle, then the
    // last point. A time without these is just put in capitals.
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

double TimePeriodGrid::Step(double period, double singlePeriod) const {
    // 3 days, 24 items and a width of 3000 give 3 / 24 * 1000 = 125 points.
    return period / singlePeriod / objectCount * Size(true).x / 3;
}

void TimePeriodGrid::UpdatePeriod(const SkyParams&, double period, double singlePeriod) {
    SetCount(objectCount);
    const double step = Step(period, singlePeriod);
    for (std::size_t i = 0; i < objects_.size(); ++i) {
        Control& item = *objects_[i];
        item.borderMin.x = WholePixel(step * static_cast<double>(i) - item.designSize.x / 2);
    }
}

void TextPeriodGrid::UpdatePeriod(const SkyParams& param, double period, double singlePeriod) {
    TimePeriodGrid::UpdatePeriod(param, period, singlePeriod);
    std::vector<Interface::SpriteText*> labels;
    std::vector<std::string> texts;
    double jd = param.Jd;
    for (const auto& item : Objects()) {
        if (jd >= param.Jd + period) break;
        if (auto* label = dynamic_cast<Interface::SpriteText*>(item.Get())) {
            labels.push_back(label);
            texts.push_back(Text({jd, param.TimeZone}));
            jd = NextPeriod(jd, param, singlePeriod);
        }
    }
    // The first label is needed below to measure with.
    if (labels.empty()) return;

    // All day the same ones show: as if it were ten o'clock, when they are widest.
    float widest = 0;
    const auto measure = [&](const std::string& text) { widest = std::max(widest, labels[0]->GetTextWidth(text)); };
    for (const std::string& text : texts) measure(text);
    for (const int hour : {10, 22}) measure(Text({2026, 12, 22, hour, 0, 0, param.TimeZone}));
    const double room = Step(period, singlePeriod);
    // Rounded, since years differ in length: 36 * 365.2425 / 1096 = 11.997 stands for 12 months.
    const int inPeriod = Engine::Truncate<int>(std::round(objectCount * singlePeriod / period));
    // Looks for the smallest step that divides the labels of a period and leaves enough room, so
    // that the same ones show in all three. Of 8 labels the steps 1, 2, 4 and 8 can do; at 8 it
    // stops even if the room is too small.
    int nth = 1;
    while (nth < inPeriod && (inPeriod % nth != 0 || nth * room < widest + kBetweenLabels)) ++nth;
    for (std::size_t i = 0; i < labels.size(); ++i) {
        labels[i]->SetText(i % static_cast<std::size_t>(nth) == 0 ? texts[i] : "");
    }
}

std::string DayPeriodGrid::Text(const Astronomy::AstroDate& date) const {
    return AsOnClocks(Sky::AstroDateFormatter::FormatHour(date));
}

std::string HourPeriodGrid::Text(const Astronomy::AstroDate& date) const {
    return AsOnClocks(Sky::AstroDateFormatter::FormatTime(date, Style::Short));
}

double YearPeriodGrid::NextPeriod(double jd, const SkyParams& param, double) const {
    // 32 days from the start of a month end in the next one: 1 January leads to 2 February, 1
    // February to 5 March at the latest.
    return TimeUtils::StartOfMonth(jd + 32, param.TimeZone);
}

std::string YearPeriodGrid::Text(const Astronomy::AstroDate& date) const {
    return Formatters::DateTimeFormatter::FormatMonthName(date.month, false);
}

}  // namespace Tovu::Quenvar::UI
