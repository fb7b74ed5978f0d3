/*
 * Shows a month as a grid of days with the Moon's phase and the Milky Way's night hours, and
 * details of one chosen day. Each change goes through Turn, which settles the month and has
 * LookAhead calculate its days on a pool thread. The result returns through the Dispatcher, waits
 * until nothing on the page is held and is shown only if no newer request was made. Show then
 * replaces the cells, and Choose fills in the texts. The page needs its navigation bar before
 * OnStart.
 */
#include "gallery/app/MonthScene.h"

#include <algorithm>
#include <optional>

#include "app/core/calculators/PeriodLoop.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/legend/Format.h"
#include "app/legend/GeneralLegendDataProvider.h"
#include "app/tables/TableTexts.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Texts.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/render/Camera.h"
#include "gallery/guide/DevicePlace.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"
#include "sky/model/texts/MoonPhaseName.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using Astronomy::AstroDate;
using Engine::SceneObject;
using Sky::AstroDateFormatter::Style;
using Alignment = SpriteText::HorizontalAlignment;

constexpr int kWeek = 7;
constexpr float kMoon = 28;
constexpr float kSmallMoon = 20;  // beside its date
constexpr float kNameRow = 20;    // of the days of the week
constexpr float kHighestCell = 76;
constexpr float kLine = 24;
constexpr float kGap = 12;

// Holds all that a cell and the details need from the slow calculations, as plain values that can
// be copied from the pool thread to the page.
struct Day {
    SkyParams begin;
    double light;  // phase angle and lean of the Moon's picture
    double lean;
    double percent;
    double age;
    Sky::MoonPhase phase;
    RiseSetData moon;
    RiseSetData milkyWay;
    std::optional<EventData> event;  // a new or a full moon
};

// Calculates count days from begin on. It runs on a pool thread, so it gets its calculators from a
// factory of its own and does not touch the page.
std::vector<Day> LookAhead(const SkyParams& begin, int count) {
    const BasicCalculatorFactory factory;
    const auto moon = factory.MoonDataCalculator();
    const auto milkyWay = factory.MilkyWayDataCalculator();
    // These lists have one entry for each day, so the index of the day being built finds its
    // values. Percents and angles can lack a value; ages and phases are taken as they are.
    const auto percents = moon->IlluminationPercentInMeridian(begin, count);
    const auto angles = moon->IlluminationAngleInMeridian(begin, count);
    const auto ages = moon->Age(begin, count);
    const auto phases = moon->Phase(begin, count);
    const auto events = moon->LongEventsData(begin, count + 1);  // the clocks may give a month one more hour
    // NextDay gives the beginning of the following day, where adding 1 would be an hour off once
    // the clocks have changed.
    std::vector<Day> days;
    for (SkyParams day = begin; std::ssize(days) < count; day.Jd = PositionDataCalculatorUtils::NextDay(day)) {
        const std::size_t i = days.size();
        const double end = PositionDataCalculatorUtils::NextDay(day);
        // On a day without a transit the Moon is highest about its midnights, and its light is that of noon between
        // them.
        const SkyParams noon(day.Jd + 0.5, day);
        days.push_back({day, angles[i].value_or(moon->IlluminationAngle(noon)),
                        moon->AngleInMeridian(day).value_or(moon->Angle(day)),
                        percents[i].value_or(moon->IlluminationPercent(noon)), ages[i], phases[i], moon->RiseSet(day),
                        milkyWay->NightVisibility(day)});
        // The beginning belongs to the day and the end does not, so an event exactly at midnight
        // is given to one day only. If there are several, the first in the list is taken.
        const auto event = std::ranges::find_if(
            events, [&](const EventData& found) { return found.Jd() >= day.Jd && found.Jd() < end; });
        if (event != events.end()) days.back().event = *event;
    }
    return days;
}

// The date above the Moon, or beside it where weeks are low.
class DayCell : public Button {
public:
    // Called once, while the cell is being built. It creates the parts and sets what does not
    // depend on size; OnLayout places them.
    void Fill(const Day& day) {
        anchor = {Anchor::MinSide, Anchor::MaxSide};
        SetMouseControl(true);
        chosen_ = &Object().Instantiate(MakeBox({.radius = 10, .colorTag = "AccentTint"}), "Chosen");
        date_ = Object()
                    .Instantiate(MakeText({.text = std::to_string(AstroDate(day.begin.Jd, day.begin.TimeZone).day),
                                           .colorTag = day.event ? "Text" : "TextQuiet",
                                           .sizeTag = "SizeSmall",
                                           .alignment = Alignment::Center,
                                           .bold = day.event.has_value()}),
                                 "Date")
                    .Get<Control>();
        // Anchored to the top left, while the Moon below is anchored to the bottom right. That is
        // why OnLayout moves the one by borderMax.y and the other by borderMin.y and borderMax.x.
        date_->anchor = {Anchor::MinSide, Anchor::MaxSide};
        moon_ = Object().Instantiate(MakeMoonPhase(kMoon), "Moon").Get<MoonPhaseControl>();
        moon_->anchor = {Anchor::MaxSide, Anchor::MinSide};
        moon_->UpdateState(static_cast<float>(day.light), static_cast<float>(day.lean));
        night_ = day.milkyWay;
        // The midnight that ends this day, as the night shown begins in its evening and runs into
        // the next morning.
        midnight_ = PositionDataCalculatorUtils::NextDay(day.begin);
        // A rise of 0 means that there are no such hours. Then bar_ stays empty, and OnLayout
        // stops before using it.
        if (night_.Rise == 0) return;
        bar_ = Object().Instantiate(MakeBox({.radius = 2, .colorTag = "MilkyWayColor"}), "Milky Way").Get<Control>();
        bar_->anchor = {Anchor::MinSide, Anchor::MinSide};
        bar_->designSize.y = 4;
    }
    void SetChosen(bool chosen) { chosen_->SetActive(chosen); }

    void OnLayout() override {
        constexpr float kDate = 15;
        constexpr float kBar = 8;
        const Vector2 size = Size(true);
        // What is left above and below once date, Moon and bar are stacked, 51 in all. A cell 76
        // high has 12.5 at each end. One 45 high comes to -3, so the date and a Moon of 20 stand
        // side by side and the bar keeps its 8 at the bottom.
        const float spare = (size.y - kDate - kMoon - kBar) / 2;
        const bool isLow = spare < 0;
        const float below = isLow ? 0 : spare;
        const float moon = isLow ? kSmallMoon : kMoon;
        date_->designSize = {isLow ? size.x - moon - 2 : size.x, isLow ? size.y - kBar : kDate};
        date_->borderMax.y = below;
        moon_->designSize = moon_->sprite->designSize = {moon, moon};
        moon_->borderMin.y = kBar + (isLow ? (size.y - kBar - moon) / 2 : below);
        moon_->borderMax.x = isLow ? 2 : (size.x - moon) / 2;
        if (!bar_) return;
        // The width of the cell stands for the twelve hours around midnight, from 18:00 to 6:00,
        // and what lies outside is cut off at the edges. For 21:00, -0.125 * 2 + 0.5 is 0.25; in a
        // cell 50 wide that is 4 + 42 * 0.25 = 14.5.
        const auto place = [&](double jd) {
            return 4 + (size.x - 8) * static_cast<float>(std::clamp((jd - midnight_) * 2 + 0.5, 0.0, 1.0));
        };
        bar_->borderMin = {place(night_.Rise), below + 1};
        // At least 4 wide, since hours that fall wholly outside that span would otherwise give a
        // bar without width.
        bar_->designSize.x = std::max(4.0f, place(night_.Set) - place(night_.Rise));
    }

private:
    SceneObject* chosen_ = nullptr;
    Engine::Ref<Control> date_;
    Engine::Ref<MoonPhaseControl> moon_;
    Engine::Ref<Control> bar_;
    RiseSetData night_;
    double midnight_ = 0;  // after the day
};

// The calendar, and what is said about the chosen day below it or beside it.
class MonthPage : public Control {
public:
    // BuildMonthScene assigns it after adding the page, and OnStart takes both arrow buttons from
    // it.
    Engine::Ref<NavigationBar> bar;

    void OnStart() override {
        const auto turn = [this](Control* button, int months) {
            dynamic_cast<Button&>(*button).OnButtonClick.Add([this, months](Button&) { Turn(months); });
        };
        turn(bar->leftControl.Get(), -1);
        turn(bar->rightControl.Get(), 1);
        for (const std::string& name : Localization::RegionCultureInfo().shortDays) {
            names_.push_back(
                AddText(name, {.colorTag = "TextFaint", .sizeTag = "SizeSmall", .alignment = Alignment::Center}));
        }
        title_ = AddText("", {.bold = true});
        // The order of these five labels has to match that of the values in Choose, which fills
        // them by index.
        for (const std::string& label :
             {UI::Tables::EventName(TableKind::Moon_CurrentInfo, SkyEventType::Rise),
              UI::Tables::EventName(TableKind::Moon_CurrentInfo, SkyEventType::Set),
              Localization::Localize("EVENTDATA_MILKYWAY"), Localization::Localize("DISTANCE_TAG_NAME", "infotags"),
              Localization::Localize("VISUAL_MAGNITUDE_TAG_NAME", "infotags")}) {
            lines_.push_back({AddText(label, {.colorTag = "TextQuiet"}), AddText("", {.alignment = Alignment::Right})});
        }
        // Reaches only what exists by now, so it follows the texts. The cells come later, and Show
        // styles each one itself.
        UIUtils::ChangeStyleRecursively(Object());
        // A new place or a new day changes what is true of the month, so it is calculated again
        // without turning the page.
        moved_ =
            ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe([this](const auto&) { Turn(0); });
        if (auto* updates = Initializer::ServiceInitializer::Instance<Service::UpdateManager>()) {
            dayPassed_ = updates->Subscribe(Service::UpdateManager::DayPassed, [this] { Turn(0); });
        }
        Turn(0);
    }

    // On a wide page the calendar takes 55 percent of the width and the texts stand beside it.
    // Otherwise they go below, where six lines and two gaps take 24 * 6 + 24 = 168 from the height
    // of the weeks.
    void OnLayout() override {
        const Vector2 size = Size(true);
        const bool isWide = size.x > size.y;
        const float width = (isWide ? size.x * 0.55f : size.x) / kWeek;
        const float text = isWide ? kGap : kLine * static_cast<float>(lines_.size() + 1) + 2 * kGap;
        const float top = kTitleBarHeight + kNameRow;
        // Whole numbers, rounded up: 31 days from column 5 on give (5 + 31 + 6) / 7 = 6 weeks.
        // Before the first result there are no cells and this is 0, so the division below uses at
        // least 1.
        const auto weeks = static_cast<float>((firstColumn_ + std::ssize(cells_) + kWeek - 1) / kWeek);
        const float height = std::min((size.y - top - text) / std::max(1.0f, weeks), kHighestCell);
        const auto put = [](Control& control, float x, float y, float w, float h) {
            control.borderMin.x = x;
            control.borderMax.y = y;
            control.designSize = {w, h};
        };
        for (std::size_t i = 0; i < names_.size(); ++i) {
            put(*names_[i], static_cast<float>(Column(static_cast<int>(i))) * width, kTitleBarHeight, width, kNameRow);
        }
        // Counts places in the grid, beginning with the empty ones before the first day: the
        // remainder by 7 is the column and the quotient is the row.
        int place = firstColumn_;
        for (const auto& cell : cells_) {
            put(*cell, static_cast<float>(place % kWeek) * width, top + static_cast<float>(place / kWeek) * height,
                width, height);
            ++place;
        }
        const float left = isWide ? width * kWeek + 2 * kGap : kGap;
        float y = isWide ? top : top + weeks * height + kGap;
        const float room = size.x - left - kGap;
        put(*title_, left, y, room, kLine);
        for (const auto& [label, value] : lines_) {
            y += kLine;
            // The value begins after the measured width of its own label, so the two do not
            // overlap whatever the language.
            const float name = label->GetTextWidth(label->Text()) + kGap;
            put(*label, left, y, room, kLine);
            put(*value, left + name, y, room - name, kLine);
        }
    }

private:
    // Weeks begin on Monday.
    static int Column(int dayOfWeek) { return (dayOfWeek + kWeek - 1) % kWeek; }

    SpriteText* AddText(const std::string& text, TextOptions options) {
        options.text = text;
        auto* line = Object().Instantiate(MakeText(options), text).Get<SpriteText>();
        line->anchor = {Anchor::MinSide, Anchor::MaxSide};
        return line;
    }

    // Moves by that many months, or with 0 calculates the present choice again. Until somebody has
    // chosen, it follows today. After that, 0 keeps the month and day, while a turn chooses today
    // if it lies in the new month, or else the first: on 17 July, one month forward gives index 0
    // and the way back gives 16.
    void Turn(int months) {
        const SkyParams now = ServiceProvider::SkyDataProvider()->CurrentParam();
        const AstroDate today(now.Jd, now.TimeZone);
        isChosen_ = isChosen_ || months != 0;
        const AstroDate shown = isChosen_ ? month_ : today;
        const AstroDate first = AstroDate(shown.year, shown.month, 1, now.TimeZone).AddMonths(months);
        const bool hasToday = first.year == today.year && first.month == today.month;
        if (!isChosen_ || months != 0) chosen_ = hasToday ? static_cast<std::size_t>(today.day - 1) : 0;
        // Set at once and not with the result, so quick taps add up: two from July ask for
        // September even if August was not shown yet.
        month_ = first;
        Engine::Global<Engine::ThreadPool>().Run(
            [self = Engine::Ref(this), wish = ++wish_, begin = SkyParams(first.JulianDate(), now), first] {
                // The days are calculated where the capture is initialized, so still on the pool
                // thread. The Dispatcher receives the finished list, and the reference is checked
                // there because the page may be gone by then.
                Dispatcher::Add(
                    [self, wish, first, days = LookAhead(begin, AstroDate::DaysInMonth(first.year, first.month))] {
                        if (self) self->StartRoutine(self->ShowWhenFree(wish, first, days));
                    });
            });
    }

    // What is tapped stays until then.
    Engine::Routine ShowWhenFree(int wish, AstroDate first, std::vector<Day> days) {
        while (Engine::Global<MouseManager>().IsHeld(*this)) co_await Engine::NextFrame{};
        // Compared after the waiting, as another request may have come meanwhile. With 4 and 5
        // under way, 4 is dropped whichever is ready first.
        if (wish == wish_) Show(first, days);
    }

    void Show(const AstroDate& first, const std::vector<Day>& days) {
        dynamic_cast<SpriteText&>(*bar->centerControl)
            .SetText(Sky::AstroDateFormatter::FormatYearMonth(first, Style::Long));
        // The old cells are destroyed here, which is why ShowWhenFree waits for a held one.
        for (const auto& cell : cells_) cell->Object().Destroy();
        cells_.clear();
        // Days of the week count from Sunday as 0: a month that begins on a Wednesday, 3, starts
        // in column 2, and one that begins on a Sunday in column 6.
        firstColumn_ = Column(first.DayOfWeek());
        for (const Day& day : days) {
            const auto build = [&](SceneObject& object) {
                object.Add<DayCell>().Fill(day);
                UIUtils::ChangeStyleRecursively(object);
            };
            auto& cell = *Object().Instantiate(build, "Day").Get<DayCell>();
            // The day is copied, since the list ends with the routine while the cell lives on. The
            // size is read before this cell is added, so it is the cell's own index.
            cell.OnButtonClick.Add([this, day, place = cells_.size()](Button& button) {
                chosen_ = place;
                isChosen_ = true;
                Choose(button, day);
            });
            cells_.emplace_back(&cell);
        }
        // An index of 30 in a month of 28 days becomes 27. The list must not be empty, as the size
        // less one would wrap around.
        chosen_ = std::min(chosen_, days.size() - 1);  // one may still have tapped the last day of a longer month
        Choose(*cells_[chosen_], days[chosen_]);
    }

    // Marks the one cell that is this very button and unmarks the rest, then writes the title and
    // the five values.
    void Choose(const Button& chosen, const Day& day) {
        for (const auto& cell : cells_) cell->SetChosen(cell.Get() == &chosen);
        const auto time = [](double jd) { return Format::FormatTableValue(jd, ColumnKind::MoonRise); };
        // The moment of a new or a full moon, or else the beginning of the day.
        const BasicMoonDataCalculator& moon = ServiceProvider::SkyDataProvider()->MoonDataCalculator();
        // The distance and the magnitude further down are for this moment too, so on a day with an
        // event they belong to the event and not to the day's beginning.
        const Sky::PositionData place = day.event ? day.event->Position : moon.PositionData(day.begin);
        title_->SetText(day.event ? Localization::Localize("TM_" + std::string(Quenvar::Name(day.event->Type))) +
                                        " · " + time(place.Jd)
                                  : Sky::MoonPhaseName(day.phase) + " · " + Localization::Percent(day.percent, "0") +
                                        " · " + Format::FormatTableValue(day.age, ColumnKind::MoonAge));
        // The night reaches past the day, so DateSign gets the limits of the day along with the
        // moment.
        const auto nightTime = [&, end = PositionDataCalculatorUtils::NextDay(day.begin)](double jd) {
            return time(jd) + Format::DateSign(jd, day.begin.Jd, end);
        };
        const std::string milkyWay = day.milkyWay.Rise == 0
                                         ? UI::Legend::GeneralLegendDataProvider::Shared().MilkyWayObstacle(day.begin)
                                         : nightTime(day.milkyWay.Rise) + " – " + nightTime(day.milkyWay.Set);
        const std::string values[] = {time(day.moon.Rise), time(day.moon.Set), milkyWay,
                                      Sky::FormatUtils::FormatKM(moon.Distance(day.begin, place)),
                                      Sky::FormatUtils::FormatMagnitude(moon.Magnitude({place.Jd, day.begin}))};
        for (std::size_t i = 0; i < lines_.size(); ++i) lines_[i].second->SetText(values[i]);
    }

    AstroDate month_;         // its first day
    std::size_t chosen_ = 0;  // day
    bool isChosen_ = false;   // by somebody; until then it is today, also once the device knows where it is
    int wish_ = 0;            // only what was asked for last is shown
    int firstColumn_ = 0;
    std::vector<SpriteText*> names_;  // of the days, from Sunday
    // The cell at index i is day i + 1 of the month, and chosen_ counts in the same way.
    std::vector<Engine::Ref<DayCell>> cells_;
    SpriteText* title_ = nullptr;
    std::vector<std::pair<SpriteText*, SpriteText*>> lines_;
    Engine::Subscription moved_, dayPassed_;
};

}  // namespace

void BuildMonthScene(SceneObject& root) {
    // Asked for before the page exists, since the page's results come back through it.
    Dispatcher::Instance();
    root.Add<ServiceProvider>();
    root.Add<DevicePlace>();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Styles>().ColorByKey("ScreenBackground"));
    root.Add<BaseInterface>();
    auto& page = AddFilling<MonthPage>(AddFilling<SafeZoneControl>(root, "Safe area").Object(), "Month");
    // The space only holds the title's place until Show writes the month there. Both arrows are
    // needed, because OnStart takes the two controls as buttons.
    const TitleBarOptions title{.title = " ", .left = "chevronLeft", .right = "chevronRight", .isTopmost = true};
    page.bar = root.Instantiate(MakeTitleBar(title), "Bar").Get<NavigationBar>();
    UIUtils::ChangeStyleRecursively(page.bar->Object());
}

}  // namespace Tovu::Quenvar
