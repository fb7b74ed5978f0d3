#include "app/timeline/decorations/Marks.h"

#include <algorithm>
#include <array>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI {

using Sky::AstroDateFormatter::Style;

void CenterMark::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    if (!mark) return;
    const float x = PlaceOf(param.Jd, centerOfCurrentPeriod, singlePeriod);
    mark->borderMin.x = WholePixel(x - mark->designSize.x / 2);
}

void PeriodMark::UpdatePeriod(const SkyParams& param, double period, double singlePeriod) {
    const auto name = [&](double part) { return Format({param.Jd + period * part, param.TimeZone}); };
    const std::string current = name(3 / 6.0);
    const float third = Size(true).x / 3;
    Place(currentLine, third, name(1 / 6.0), current);
    const double periods = (NextBorder(param, singlePeriod) - param.Jd) / singlePeriod;
    Place(nextLine, static_cast<float>(periods) * third, current, name(5 / 6.0));
}

void PeriodMark::Place(const Border& border, float x, const std::string& left, const std::string& right) const {
    const bool isShown = !showsChangesOnly || left != right;
    for (Control* part : {border.plate.Get(), border.line.Get(), static_cast<Control*>(border.leftText.Get()),
                          static_cast<Control*>(border.rightText.Get())}) {
        part->Object().SetActive(isShown);
    }
    border.line->borderMin.x = WholePixel(x - border.line->designSize.x / 2);
    border.leftText->borderMin.x = WholePixel(x - border.leftText->designSize.x - textBorder);
    border.rightText->borderMin.x = WholePixel(x + textBorder);
    border.leftText->SetText(left);
    border.rightText->SetText(right);
    const float leftEnd = x - border.leftText->GetTextWidth(left) - 2 * textBorder;
    const float rightEnd = x + border.rightText->GetTextWidth(right) + 2 * textBorder;
    border.plate->borderMin.x = WholePixel(leftEnd);
    border.plate->designSize.x = WholePixel(rightEnd - leftEnd);
}

bool PeriodMark::Covers(float from, float to) const {
    return std::ranges::any_of(std::array{&currentLine, &nextLine}, [&](const Border* border) {
        const Control& plate = *border->plate;
        return plate.Object().IsActive() && plate.borderMin.x < to && from < plate.borderMin.x + plate.designSize.x;
    });
}

std::string DayMark::Format(const Astronomy::AstroDate& date) const {
    return Sky::AstroDateFormatter::FormatMonthDay(date, Style::Medium);
}

double DayMark::NextBorder(const SkyParams& param, double) const {
    return TimeUtils::StartOfDay(param.Jd + 2.5, param.TimeZone);
}

std::string HourMark::Format(const Astronomy::AstroDate& date) const {
    return Sky::AstroDateFormatter::FormatMonthDay(date, Style::Medium);
}

std::string YearMark::Format(const Astronomy::AstroDate& date) const {
    return Formatters::DateTimeFormatter::FormatYear(date.year);
}

}  // namespace Tovu::Quenvar::UI
