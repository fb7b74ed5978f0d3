/*
 * Places what marks moments on a line that shows three periods: a mark centred on the shown
 * moment, and two borders with the names of the periods at their sides. When the periods change,
 * the names are taken from the middles of the three periods and the borders are laid out.
 * MakeWayFor then moves names aside for another mark, starting from the lines, so UpdatePeriod has
 * to come first.
 */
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
    // Sixths of the whole span hit the middles of its three periods: for 3 days these are days
    // 0.5, 1.5 and 2.5, far from a midnight that the clocks move.
    const auto name = [&](double part) { return Format({param.Jd + period * part, param.TimeZone}); };
    const std::string current = name(3 / 6.0);
    const float third = Size(true).x / 3;
    Place(currentLine, third, name(1 / 6.0), current);
    // Usually 2, but a day of 25 hours puts the border at 49 / 24 = 2.04 periods.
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
    // The texts must be set before PlaceNames, which measures them.
    border.leftText->SetText(left);
    border.rightText->SetText(right);
    PlaceNames(border, x - textBorder, x + textBorder);
}

void PeriodMark::PlaceNames(const Border& border, float leftEnd, float rightStart) const {
    border.leftText->borderMin.x = WholePixel(leftEnd - border.leftText->designSize.x);
    border.rightText->borderMin.x = WholePixel(rightStart);
    const float start = leftEnd - border.leftText->GetTextWidth(border.leftText->Text()) - textBorder;
    const float end = rightStart + border.rightText->GetTextWidth(border.rightText->Text()) + textBorder;
    border.plate->borderMin.x = WholePixel(start);
    border.plate->designSize.x = WholePixel(end - start);
}

void PeriodMark::MakeWayFor(const Control& mark) const {
    constexpr float kGap = 1;
    const float from = mark.borderMin.x - kGap;
    const float to = mark.borderMin.x + mark.designSize.x + kGap;
    for (const Border* border : {&currentLine, &nextLine}) {
        const auto& [plate, line, left, right] = *border;
        // Counted afresh from the line, so that earlier shifts don't add up. With the line at 100,
        // a text border of 4 and a mark from 94 to 107, the names go from 96 and 104 to 93 and
        // 108.
        const float x = line->borderMin.x + line->designSize.x / 2;
        float leftEnd = x - textBorder;
        float rightStart = x + textBorder;
        // A mark that begins below the plate moves no name.
        if (mark.borderMax.y < plate->borderMax.y + plate->designSize.y) {
            if (from < leftEnd && leftEnd - left->GetTextWidth(left->Text()) < to) leftEnd = from;
            if (rightStart < to && from < rightStart + right->GetTextWidth(right->Text())) rightStart = to;
        }
        PlaceNames(*border, leftEnd, rightStart);
    }
}

bool PeriodMark::Covers(float from, float to) const {
    return std::ranges::any_of(std::array{&currentLine, &nextLine}, [&](const Border* border) {
        const Control& plate = *border->plate;
        // Hidden plates don't count, nor do places that merely touch.
        return plate.Object().IsActive() && plate.borderMin.x < to && from < plate.borderMin.x + plate.designSize.x;
    });
}

std::string DayMark::Format(const Astronomy::AstroDate& date) const {
    return Sky::AstroDateFormatter::FormatMonthDay(date, Style::Medium);
}

double DayMark::NextBorder(const SkyParams& param, double) const {
    // Half a day into the third day, so an hour more or less doesn't matter.
    return TimeUtils::StartOfDay(param.Jd + 2.5, param.TimeZone);
}

std::string HourMark::Format(const Astronomy::AstroDate& date) const {
    return Sky::AstroDateFormatter::FormatMonthDay(date, Style::Medium);
}

std::string YearMark::Format(const Astronomy::AstroDate& date) const {
    return Formatters::DateTimeFormatter::FormatYear(date.year);
}

}  // namespace Tovu::Quenvar::UI
