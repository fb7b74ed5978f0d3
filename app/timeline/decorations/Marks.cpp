#include "app/timeline/decorations/Marks.h"

#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI {

using Sky::AstroDateFormatter::Style;

void CenterMark::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    if (!mark) return;
    const float x = PlaceOf(param.Jd, centerOfCurrentPeriod, singlePeriod);
    mark->borderMin.x = WholePixel(x - mark->designSize.x / 2);
}

void PeriodMark::UpdatePeriod(const SkyParams& param, double period, double) {
    const auto name = [&](double part) { return Format({param.Jd + period * part, param.TimeZone}); };
    const std::string current = name(3 / 6.0);
    const float third = Size(true).x / 3;
    Place(currentLine, third, name(1 / 6.0), current);
    Place(nextLine, 2 * third, current, name(5 / 6.0));
}

void PeriodMark::Place(const Border& border, float x, const std::string& left, const std::string& right) const {
    const bool isShown = !showsChangesOnly || left != right;
    for (Control* part : {border.line.Get(), static_cast<Control*>(border.leftText.Get()),
                          static_cast<Control*>(border.rightText.Get())}) {
        part->Object().SetActive(isShown);
    }
    border.line->borderMin.x = WholePixel(x - border.line->designSize.x / 2);
    border.leftText->borderMin.x = WholePixel(x - border.leftText->designSize.x - textBorder);
    border.rightText->borderMin.x = WholePixel(x + textBorder);
    border.leftText->SetText(left);
    border.rightText->SetText(right);
}

std::string DayMark::Format(const Astronomy::AstroDate& date) const {
    return Sky::AstroDateFormatter::FormatMonthDay(date, Style::Medium);
}

std::string YearMark::Format(const Astronomy::AstroDate& date) const {
    return Formatters::DateTimeFormatter::FormatYear(date.year);
}

}  // namespace Tovu::Quenvar::UI
