#include "gallery/sky/TonightScene.h"

#include <fmt/ranges.h>

#include <cmath>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Bars.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/render/Camera.h"
#include "gallery/sky/GuideCard.h"
#include "gallery/sky/NightCurve.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/events/forecast/StargazingIndexCalculator.h"
#include "sky/events/forecast/StargazingIndexDelegate.h"
#include "sky/events/tonight/DataFormatter.h"
#include "sky/events/tonight/EventFormatter.h"
#include "sky/events/tonight/TodaySpecialEventsCalculator.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/MoonPhaseName.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using namespace Sky::SkyCalculator;
using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;
using Body = CalendarEventObject;
using Sky::AstroDateFormatter::Style;

// The clouds of every day here, hour by hour from midnight, since no server tells those of tonight.
constexpr double kClouds[] = {0.1, 0.1, 0.15, 0.2, 0.3,  0.4, 0.5, 0.6, 0.7, 0.75, 0.8,  0.8,
                              0.7, 0.6, 0.55, 0.6, 0.65, 0.5, 0.4, 0.3, 0.2, 0.15, 0.05, 0.05};

ForecastData SampleForecast(double midnight) {
    const auto timeOf = [&](double jd) {
        return *Astronomy::AstroDate::Convert(Astronomy::AstroDate(jd, AstronomyTimeZoneInfo()));
    };
    ForecastDayData day{.DateTime = timeOf(midnight)};
    day.Hourly.emplace();
    for (int hour = 0; hour < 24; ++hour) {
        day.Hourly->push_back(
            {.DateTime = day.DateTime + std::chrono::hours(hour), .Visibility = 16, .CloudCover = kClouds[hour]});
    }
    return {.LightPollution = 0.3, .Daily = {{std::move(day)}}};
}

struct Night {
    std::shared_ptr<Calculator> calculator;
    TodaySummary summary;
    std::vector<CalendarEvent> best;
    std::optional<DoubleRange> dark;
    std::optional<StargazingIndex> index;
};

std::shared_ptr<Night> Calculate(std::shared_ptr<Calculator> calculator, double midnight) {
    auto night = std::make_shared<Night>();
    night->calculator = calculator;
    night->summary = CalcToday(midnight, *calculator, Global<Sky::CalendarEventsDB>().GetEvents());
    night->best = TodaySpecialEventsCalculator(night->summary, *calculator).SkyTodayEvents();
    night->dark = TodayPeriods::SkyTodayPeriodOfInterest(*calculator, midnight).night;
    night->index = StargazingIndexCalculator::Calc(midnight, StargazingIndexDelegate(calculator),
                                                   SampleForecast(midnight), StargazingIndexParams::CreateDefault());
    return night;
}

std::string Text(const std::string& key) {
    return Localization::Localize(key, "guide");
}

struct Launcher : Engine::Component {
    void OnStart() override {
        Dispatcher::Instance();
        ServiceInitializer::RegisterInstance<Sky::SkyObjectsDataProvider>(ServiceRef(records_));
        names_ = std::make_shared<Sky::SkyObjectsInfoProvider>();
        const auto* places = ServiceProvider::LocationProvider();
        const auto calculate = [calculator =
                                    std::make_shared<Calculator>(std::make_shared<SkyObjectCache>(records_),
                                                                 places->CurrentLocation(), places->TimeZone()),
                                midnight = ServiceProvider::TimeProvider()->StartOfDay(), self = Engine::Ref(this)] {
            Dispatcher::Add([self, night = Calculate(calculator, midnight)] {
                if (self) self->Show(*night);
            });
        };
        // Where time goes by frames, the night is there in the same frame of every run.
        Global<Engine::Clock>().HasFixedStep() ? calculate() : Global<Engine::ThreadPool>().Run(calculate);
    }

    void OnUpdate() override {
        if (card_) card_->StayBelow(*bar_);
    }

private:
    using Value = GuideCard::Value;

    void Show(const Night& night) {
        card_ = &Object().AddChild("Card").Add<GuideCard>();
        card_->minInset = 16;
        bar_ = Object()
                   .Instantiate(MakeTitleBar({.title = Text("HEADING_TONIGHT"), .left = "", .isTopmost = true}), "Bar")
                   .Get<NavigationBar>();
        UIUtils::ChangeStyleRecursively(bar_->Object());
        const TodaySummary& today = night.summary;
        const DataFormatter texts(*names_);
        card_->AddText(today.Location.Name, "Text", "SizeHeadline", 4);
        card_->AddText(Day(today.LocalNightJd, Style::Long), "Accent", "SizeSmall", 14);
        if (night.dark && night.index) {
            const std::string rating = Text("RATING_" + std::string(night.index->GetMagicLevel()));
            card_->AddText(fmt::format("{} · {} / 100", rating, night.index->MagicValue), "Text", "SizeBody", 14);
        }
        if (night.dark) {
            card_->AddHeading(Text("HEADING_CLOUDS"));
            card_->AddNight(Clouds(night));
        }

        if (!night.best.empty()) card_->AddHeading(Text("HEADING_BEST"));
        const EventFormatter sentences(*names_, ServiceProvider::LocationProvider()->TimeZone());
        for (const CalendarEvent& event : night.best) {
            const bool hasSentence = !EventFormatter::FormatVariant(event, night.dark).empty();
            card_->AddText(hasSentence ? sentences.Format(event, night.dark) : PlainText(event), "Text", "SizeBody",
                           12);
        }
        AddValues(texts.FormatEventObjectTitle(Body::Iss), Passes(today));
        AddValues(Text("HEADING_BODIES"), Bodies(today, texts));
        std::vector<Value> soon;
        for (const CalendarEvent& event : today.GetSoonEvents()) {
            soon.push_back({texts.FormatEventName(event), Day(event.StartDate, Style::Short)});
        }
        AddValues(Text("HEADING_SOON"), soon);
        card_->ShowFromTop();
    }

    void AddValues(const std::string& heading, const std::vector<Value>& values) {
        if (!values.empty()) card_->AddHeading(heading);
        card_->AddValues(values);
    }

    // "Mars: 20:15 – 11:40"
    std::string PlainText(const CalendarEvent& event) const {
        return fmt::format("{}: {} – {}", fmt::join(EventFormatter(*names_).ObjectNames(event), ", "),
                           Time(event.StartDate), Time(event.EndDate));
    }

    static std::shared_ptr<Engine::Texture> Clouds(const Night& night) {
        const double noon = night.summary.LocalNightJd + 0.5;
        return DrawNightCurve(
            [&](double part) { return night.calculator->CalcElevation(Body::Sun, noon + part).value_or(0); },
            [](double part) {
                const double hour = 12 + 24 * part;
                const auto clouds = [&](double at) { return kClouds[static_cast<int>(at) % 24]; };
                return 90 * std::lerp(clouds(hour), clouds(hour + 1), hour - std::floor(hour));
            },
            ServiceProvider::TimeProvider()->Jd() - noon);
    }

    static std::vector<Value> Passes(const TodaySummary& today) {
        std::vector<Value> passes;
        for (const CalendarEvent& pass : today.IssEvents) {
            passes.push_back({Day(pass.StartDate, Style::Short), Time(pass.StartDate) + " – " + Time(pass.EndDate)});
        }
        return passes;
    }

    // When they rise and set, as far as the night has them.
    static std::vector<Value> Bodies(const TodaySummary& today, const DataFormatter& texts) {
        const auto riseAndSet = [](double rise, double set) {
            std::string text = rise > 0 ? "↑ " + Time(rise) : "";
            if (set > 0) text += (text.empty() ? "↓ " : "  ↓ ") + Time(set);
            return text.empty() ? "–" : text;
        };
        std::vector<Value> bodies = {
            {texts.FormatEventObjectTitle(Body::Sun), riseAndSet(today.SunRiseTime, today.SunSetTime)},
            {texts.FormatEventObjectTitle(Body::Moon), riseAndSet(today.MoonRiseTime, today.MoonSetTime)},
            {MoonPhaseName(today.MoonPhase), fmt::format("{} %", today.MoonPhasePercent)}};
        for (const Body& planet : today.PlanetsAboveHorizon) {
            double rise = 0, set = 0;
            if (const auto events = today.PlanetEvents.find(planet); events != today.PlanetEvents.end()) {
                for (const CalendarEvent& event : events->second) {
                    if (event.Type == CalendarEventType::Rise) rise = event.StartDate;
                    if (event.Type == CalendarEventType::Set) set = event.StartDate;
                }
            }
            if (planet != Body::Sun && planet != Body::Moon)
                bodies.push_back({texts.FormatEventObjectTitle(planet), riseAndSet(rise, set)});
        }
        return bodies;
    }

    static Astronomy::AstroDate Date(double jd) { return {jd, ServiceProvider::LocationProvider()->TimeZone()}; }
    static std::string Time(double jd) { return Sky::AstroDateFormatter::FormatTime(Date(jd), Style::Short); }
    static std::string Day(double jd, Style style) { return Sky::AstroDateFormatter::FormatMonthDay(Date(jd), style); }

    std::shared_ptr<Sky::SkyObjectsDataProvider> records_ = std::make_shared<Sky::SkyObjectsDataProvider>();
    std::shared_ptr<Sky::SkyObjectsInfoProvider> names_;
    Engine::Ref<GuideCard> card_;
    Engine::Ref<NavigationBar> bar_;
};

}  // namespace

void BuildTonightScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
