/*
 * Shows the moment as three texts and fits them between the two arrows. UpdateTime turns the clock
 * into texts and colours, and skips the work while minute, place and scale stay the same. OnLayout
 * measures those texts and shares out the row: spare room goes to gaps and margins, while missing
 * room is taken from the texts. The two meet in the year's text, whose change makes OnLayout fit
 * again, and in the remembered state, which OnLayout drops when the device changes its clock
 * style.
 */
#include "app/timeline/TimeControl.h"

#include <algorithm>
#include <cmath>

#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI {
namespace {

namespace Formatter = Sky::AstroDateFormatter;

// As wide as it gets.
constexpr const char* kLongestHour12 = "00:00 WW";
constexpr const char* kLongestHour24 = "00:00";
constexpr const char* kLongestDay = "WWW 00 WWW";
constexpr const char* kLongestYear = "0000";
constexpr float kBetween = 5;  // texts, where they have to be narrower
// What all letters may shrink to, and what they must beside a long year.
constexpr float kSmall = 11;
constexpr float kSmallest = 9;

// Dates are rounded to milliseconds before they become texts.
double MinuteOf(double jd) {
    // Counts whole minutes, so equal numbers mean equal texts. A minute has 60000 milliseconds,
    // hence the added term is half of one: a moment 0.4 ms before 12:00 already counts as 12:00,
    // just as its rounded text would show.
    return std::floor(jd * 1440 + 0.5 / 60000);
}

// The widest real date at this size, which is narrower than the pattern in kLongestDay may
// suggest. Day 28 has two digits and exists in each month, so the loop compares the month names
// without running over an end.
float WidestDay(const Interface::SpriteText& text, float size) {
    float widest = 0;
    for (int month = 1; month <= 12; ++month) {
        const Astronomy::AstroDate date(2026, month, 28, 12, 0, 0, {});
        const std::string day = Formatter::FormatMonthDay(date, Formatter::Style::Medium);
        widest = std::max(widest, text.GetTextWidthForCharacterSize(day, size));
    }
    return widest;
}

// 10 and 22 are the two-digit hours of morning and evening on a 12-hour clock, and 20 and 22 add
// the wide digits of a 24-hour one.
float WidestHour(const Interface::SpriteText& text, float size) {
    float widest = 0;
    for (const int hour : {10, 20, 22}) {
        const std::string time = Formatter::FormatTime({2026, 1, 1, hour, 0, 0, {}}, Formatter::Style::Short);
        widest = std::max(widest, text.GetTextWidthForCharacterSize(time, size));
    }
    return widest;
}

}  // namespace

void TimeControl::OnCreate() {
    prev->OnButtonClick.Add([this](Interface::Button&) { PrevButtonClicked(); });
    next->OnButtonClick.Add([this](Interface::Button&) { NextButtonClicked(); });
    setTimeButton->OnButtonClick.Add([this](Interface::Button&) { SetTimeButtonClicked(); });
}

void TimeControl::UpdateTime(const SkyParams& param, TimeLineType scale) {
    const double minute = MinuteOf(param.Jd);
    // Called in each frame, so this comparison is what saves the formatting and the measuring that
    // new texts bring.
    if (shown_ && shown_->scale == scale && shown_->minute == minute && shown_->param.Location == param.Location)
        return;
    shown_ = {minute, param, scale};

    const Astronomy::AstroDate date(param.Jd, param.TimeZone);
    hour->SetText(Formatter::FormatTime(date, Formatter::Style::Short));
    day->SetText(Formatter::FormatMonthDay(date, Formatter::Style::Medium));
    year->SetText(Formatters::DateTimeFormatter::FormatYear(date.year));

    const auto& styles = Engine::Global<Interface::Styles>();
    const auto colorize = [&](Interface::SpriteText& text, TimeLineType type) {
        text.color = styles.ColorByKey(type == scale ? "TimeMachineTimeSelectedColor" : "TimeMachineTimeNormalColor");
    };
    colorize(*hour, TimeLineType::Hour);
    colorize(*day, TimeLineType::Day);
    colorize(*year, TimeLineType::Year);
}

// Arrow, year, day, time, arrow: in the middle, and narrower texts where there is no room.
void TimeControl::OnLayout() {
    const float width = Size(true).x;
    const bool is12Hours = !Engine::Global<Engine::DeviceServices>().facts.uses24HourClock;
    // The texts were written for the other kind of clock. Forgetting them makes the next
    // UpdateTime write them again, even within the same minute.
    if (fittedTo12Hours_ != is12Hours) shown_.reset();
    // The first layout gets past this because no real width matches the initial -1.
    if (std::abs(fittedWidth_ - width) <= 1e-5f && fittedTo12Hours_ == is12Hours && fittedYear_ == year->Text()) return;
    fittedWidth_ = width;
    fittedTo12Hours_ = is12Hours;
    fittedYear_ = year->Text();

    // Early years are longer: "999 BC".
    const auto widthOfYear = [&](float size) {
        return std::max(year->GetTextWidthForCharacterSize(kLongestYear, size),
                        year->GetTextWidthForCharacterSize(fittedYear_, size));
    };
    const float yearWidth = widthOfYear(year->BaseCharacterSize());
    const float dayWidth = day->GetTextWidthForCharacterSize(kLongestDay, day->BaseCharacterSize());
    const float hourWidth =
        hour->GetTextWidthForCharacterSize(is12Hours ? kLongestHour12 : kLongestHour24, hour->BaseCharacterSize());
    const float texts = yearWidth + dayWidth + hourWidth;
    // What is left beside full-sized texts and arrows; negative where they don't fit.
    const float free = width - texts - prev->designSize.x - next->designSize.x;
    // The gaps are served first, up to border on each side, and the margins get the rest. With a
    // width of 390, texts of 250 and arrows of 44, 52 are free: gaps of 10 and margins of 16.
    const float gap = WholePixel(std::clamp(free, 0.0f, 2 * border) / 2);
    const float margin = WholePixel(std::max(0.0f, free - 2 * gap) / 2);
    const float between = free < 0 ? kBetween : 0;
    // The spaces between the texts have to be paid for too. With 200 of texts and 40 missing, the
    // factor is 1 - (40 + 10) / 200 = 0.75, so 150 of texts and two spaces of 5 fill the 160 there
    // are.
    const float shrink = 1 + std::min(0.0f, free - 2 * between) / texts;

    float x = margin;
    const auto place = [&x](Control& control) {
        control.borderMin.x = x;
        x += control.designSize.x;
    };
    // Nothing is cut. Days are rarely as long as the longest, so they give way before the clock does.
    const float all = WholePixel(texts * shrink);
    float leastYear = 0, leastDay = 0, leastHour = 0;
    // Tries 11, 10 and 9 and stops at the first size at which the three real texts fit. If none
    // does, the last size and its widths remain. The 1 added to each width is slack against
    // rounding.
    for (float size = kSmall; size >= kSmallest; --size) {
        for (auto* text : {year.Get(), day.Get(), hour.Get()}) text->minCharacterSize = size;
        leastYear = year->GetTextWidthForCharacterSize(fittedYear_, size) + 1;
        leastDay = WidestDay(*day, size) + 1;
        leastHour = WidestHour(*hour, size) + 1;
        if (leastYear + leastDay + leastHour <= all) break;
    }
    year->designSize.x = WholePixel(std::max(yearWidth * shrink, leastYear));
    const float clock = WholePixel(std::max(hourWidth * shrink, leastHour));
    // The day gets what year and clock leave over, but not less than its widest real date.
    day->designSize.x = WholePixel(std::max(all - year->designSize.x - clock, leastDay));
    // The remainder instead of the clock's own width, so that the three add up to the row exactly.
    // Of 150, a year of 40 and a day of 62 leave 48.
    hour->designSize.x = all - year->designSize.x - day->designSize.x;
    place(*prev);
    x += gap;
    setTimeButton->borderMin.x = x;
    place(*year);
    x += between;
    place(*day);
    x += between;
    place(*hour);
    // The button reaches from the start of the year to the end of the time, including the spaces
    // between them.
    setTimeButton->designSize.x = x - setTimeButton->borderMin.x;
    x += gap;
    place(*next);
}

}  // namespace Tovu::Quenvar::UI
