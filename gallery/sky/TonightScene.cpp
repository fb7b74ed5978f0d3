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
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/events/forecast/StargazingIndexCalculator.h"
#include "sky/events/forecast/StargazingIndexDelegate.h"
#include "sky/events/tonight/DataFormatter.h"
#include "sky/events/tonight/EventFormatter.h"
#include "sky/events/tonight/TodaySpecialEventsCalculator.h"
#include "sky/info/SkyObjectIconLoader.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"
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

// When something stands best in a dark sky, and where.
struct Sight {
    Body object;
    double jd = 0;
    double altitude = 8;  // lower it is lost in the haze
    double azimuth = 0;
};

struct Night {
    std::shared_ptr<Calculator> calculator;
    TodaySummary summary;
    std::vector<CalendarEvent> events;
    std::vector<Sight> sights;  // in the order of the night
    DoubleRange dark;           // from sunset to sunrise; from noon to noon where there is none of them
    bool isPolar = false;
    std::optional<StargazingIndex> index;
};

// Every ten minutes of what is left of a night.
std::vector<std::pair<double, double>> SunAltitudes(Calculator& calculator, const DoubleRange& night, double now) {
    std::vector<std::pair<double, double>> altitudes;
    for (double jd = std::ceil(std::max(night.low, now) * 144) / 144; jd < night.High(); jd += 1.0 / 144)
        altitudes.emplace_back(jd, calculator.CalcElevation(Body::Sun, jd).value_or(0));
    return altitudes;
}

Sight SightOf(const Body& object, Calculator& calculator, const std::vector<std::pair<double, double>>& sun) {
    Sight sight{object};
    // Bright ones show in the twilight.
    const double darkness = object.Type == Sky::SkyObjectType::Planet ? -4 : -10;
    for (const auto& [jd, sunAltitude] : sun) {
        if (sunAltitude > darkness) continue;
        const double altitude = calculator.CalcElevation(object, jd).value_or(0);
        if (altitude > sight.altitude) sight = {object, jd, altitude};
    }
    if (sight.jd != 0) sight.azimuth = calculator.GetSkyObject(object)->GetAzimuth(sight.jd, calculator.Navigator());
    return sight;
}

std::shared_ptr<Night> Calculate(std::shared_ptr<Calculator> calculator, double midnight) {
    auto night = std::make_shared<Night>();
    night->calculator = calculator;
    night->summary = CalcToday(midnight, *calculator, Global<Sky::CalendarEventsDB>().GetEvents());
    const auto dark = TodayPeriods::SkyTodayPeriodOfInterest(*calculator, midnight).night;
    night->isPolar = !dark || dark->length >= 1;
    night->dark = night->isPolar ? DoubleRange{midnight + 0.5, 1} : *dark;
    const auto sun = SunAltitudes(*calculator, night->dark, night->summary.NowOrLocalNightJd());
    for (CalendarEvent& event : TodaySpecialEventsCalculator(night->summary, *calculator).SkyTodayEvents()) {
        if (event.Type != CalendarEventType::AboveHorizon) {
            night->events.push_back(std::move(event));
        } else if (const Sight sight = SightOf(event.Objects.front(), *calculator, sun); sight.jd != 0) {
            night->sights.push_back(sight);
        }
    }
    std::ranges::stable_sort(night->sights, {}, &Sight::jd);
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
        ServiceInitializer::RegisterInstance<Sky::SkyObjectsInfoProvider>(ServiceRef(names_));
        icons_.emplace();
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
    using Cell = GuideCard::Cell;
    using Type = Sky::SkyObjectType;

    void Show(const Night& night) {
        card_ = &Object().AddChild("Card").Add<GuideCard>();
        card_->minInset = 20;
        bar_ = Object()
                   .Instantiate(MakeTitleBar({.title = Text("HEADING_TONIGHT"), .left = "", .isTopmost = true}), "Bar")
                   .Get<NavigationBar>();
        UIUtils::ChangeStyleRecursively(bar_->Object());
        const TodaySummary& today = night.summary;
        const std::string day = Day(today.LocalNightJd, Style::Long);
        const std::string place = today.Location.Name.empty() ? day : today.Location.Name + " · " + day;
        // Where it doesn't get dark no star shows.
        const bool isDark = !night.isPolar || !night.sights.empty();
        if (night.index) {
            card_->AddAnswer(Text("RATING_" + std::string(isDark ? night.index->GetMagicLevel() : "Poor")), place,
                             isDark ? night.index->MagicValue : 0);
        }
        AddSky(night);

        if (!night.events.empty() || !night.sights.empty()) card_->AddHeading(Text("HEADING_BEST"));
        const EventFormatter sentences(*names_, ServiceProvider::LocationProvider()->TimeZone());
        for (const CalendarEvent& event : night.events)
            card_->AddText(sentences.Format(event, night.dark), "Text", "SizeTitle", 14);
        AddSights(night, Type::Planet, {});
        AddPasses(night);
        AddSights(night, Type::Constellation, {.narrowest = 96, .picture = {420, 280}, .isBelow = true});
        AddSights(night, Type::Star, {.narrowest = 150});
        AddSights(night, Type::DeepSpace, {});
        AddSoon(night);
        card_->ShowFromTop();
    }

    void AddSky(const Night& night) {
        constexpr double hour = 1 / 24.0;
        constexpr float height = 190;
        const double around = night.isPolar ? 0 : hour;
        const double start = night.dark.low - around, length = night.dark.length + 2 * around;
        Calculator& calculator = *night.calculator;
        const auto altitudeOf = [&](const Body& object) {
            constexpr int steps = 120;
            std::vector<double> altitudes;
            for (int i = 0; i <= steps + 1; ++i)
                altitudes.push_back(calculator.CalcElevation(object, start + length * i / steps).value_or(0));
            return [altitudes](double part) {
                const double at = std::clamp(part, 0.0, 1.0) * steps;
                const auto i = static_cast<std::size_t>(at);
                return std::lerp(altitudes[i], altitudes[i + 1], at - std::floor(at));
            };
        };
        const OfPart sun = altitudeOf(Body::Sun);
        std::vector<NightSky::Path> paths;
        std::vector<GuideCard::Mark> marks;
        for (const Sight& sight : night.sights) {
            if (sight.object.Type != Type::Planet) continue;
            const OfPart altitude = altitudeOf(sight.object);
            const bool isMoon = sight.object == Body::Moon;
            paths.push_back(
                {altitude, isMoon ? Engine::Vector3{214, 223, 240} : Engine::Vector3{232, 206, 170}, 0.04f});
            GuideCard::Mark& mark =
                marks.emplace_back(PictureOf(night, sight), names_->GetTitle({sight.object.Type, sight.object.Number}));
            std::vector<std::pair<double, Engine::Vector2>> places;
            for (double part = 0; part < 1; part += 0.01) {
                const double degrees = altitude(part);
                if (degrees < 4) continue;
                places.push_back({(sun(part) > -4 ? 100 : 0) - degrees,
                                  {static_cast<float>(part), static_cast<float>(NightHeight(degrees))}});
            }
            std::ranges::sort(places, {}, [](const auto& place) { return place.first; });
            for (const auto& place : places) mark.places.push_back(place.second);
        }
        // The highest choose their places first.
        std::ranges::sort(marks, std::greater(),
                          [](const auto& mark) { return mark.places.empty() ? 0 : mark.places.front().y; });
        std::vector<GuideCard::Hour> hours;
        for (const double jd : {night.dark.low, night.dark.High()}) {
            if (!night.isPolar) hours.push_back({(jd - start) / length, Time(jd), "SunColor"});
        }
        const double midnight = night.summary.LocalNightJd;
        for (int i = -48; i < 72; i += 2) {
            const double jd = midnight + i * hour;
            if (jd < night.dark.low + 1.25 * hour || jd > night.dark.High() - 1.25 * hour) continue;
            hours.push_back({(jd - start) / length, std::to_string((i + 48) % 24)});
        }
        const auto clouds = [&](double part) {
            const double at = (start + part * length - midnight) * 24 + 24;
            const auto cover = [](double when) { return kClouds[static_cast<int>(when) % 24]; };
            return std::lerp(cover(at), cover(at + 1), at - std::floor(at));
        };
        card_->AddNight(DrawNight({.sunAltitude = sun,
                                   .paths = std::move(paths),
                                   .clouds = clouds,
                                   .now = (ServiceProvider::TimeProvider()->Jd() - start) / length,
                                   .height = height}),
                        height, hours, marks);
    }

    void AddSights(const Night& night, Type type, const GuideCard::Grid& grid) {
        std::vector<Cell> cells;
        for (const Sight& sight : night.sights) {
            if (sight.object.Type != type) continue;
            const std::string place = PlaceText({sight.azimuth, sight.altitude});
            Cell& cell = cells.emplace_back(PictureOf(night, sight), names_->GetTitle({type, sight.object.Number}));
            if (!cell.picture && sight.object != Body::Moon) cell.icon = "milkyWay";
            if (type == Type::Planet || type == Type::DeepSpace) {
                cell.note = type == Type::DeepSpace ? names_->GetComment({type, sight.object.Number})
                            : sight.object == Body::Moon
                                ? fmt::format("{} · {} %", MoonPhaseName(night.summary.MoonPhase),
                                              night.summary.MoonPhasePercent)
                                : RiseAndSet(night, sight.object);
                cell.value = Time(sight.jd);
                cell.valueNote = place;
            } else {
                cell.note = Time(sight.jd) + " · " + place;
            }
        }
        if (cells.empty()) return;
        if (type != Type::Planet) {
            const auto first =
                std::ranges::find(night.sights, type, [](const Sight& sight) { return sight.object.Type; });
            card_->AddHeading(names_->GetLocalizedTypes({type, first->object.Number}).front());
        }
        card_->AddCells(cells, grid);
    }

    // The passes of this night, each as it crosses the sky.
    void AddPasses(const Night& night) {
        Calculator& calculator = *night.calculator;
        const auto station = std::dynamic_pointer_cast<Sky::Satellite>(calculator.GetSkyObject(Body::Iss));
        std::vector<Cell> cells;
        for (const CalendarEvent& pass : night.summary.IssEvents) {
            if (!station || pass.StartDate > night.dark.High()) break;
            const auto way = WayOf(*station, *calculator.GetSkyObject(Body::Sun), calculator.Navigator(),
                                   pass.StartDate, pass.EndDate);
            if (!IsSeen(way)) continue;
            cells.push_back({DrawPass(way, calculator.CalcElevation(Body::Sun, pass.StartDate).value_or(0)),
                             Time(pass.StartDate), PassText(way)});
        }
        if (cells.empty()) return;
        card_->AddHeading(names_->GetTitle({Body::Iss.Type, Body::Iss.Number}));
        card_->AddCells(cells, {.narrowest = 96, .picture = {800, 410}, .isBelow = true});
    }

    void AddSoon(const Night& night) {
        const DataFormatter texts(*names_);
        std::vector<Cell> cells;
        for (const CalendarEvent& event : night.summary.CalendarEvents) {
            if (event.StartDate < night.summary.LocalNightJd + 1) continue;
            const auto object = event.Objects.empty() ? nullptr : night.calculator->GetSkyObject(event.Objects.front());
            cells.push_back({object ? icons_->Icon(*object) : nullptr,
                             texts.FormatEventName(event),
                             {},
                             Day(event.StartDate, Style::Medium),
                             {},
                             {},
                             night.calculator->CalcMoonPhaseAngle(event.StartDate)});
        }
        if (cells.empty()) return;
        card_->AddHeading(Text("HEADING_SOON"));
        card_->AddCells(cells, {.picture = {32, 32}});
    }

    // Constellations are drawn as they stand at that moment.
    Picture PictureOf(const Night& night, const Sight& sight) const {
        Calculator& calculator = *night.calculator;
        const auto object = calculator.GetSkyObject(sight.object);
        const auto* figure = dynamic_cast<const Sky::Constellation*>(object.get());
        if (!figure) return icons_->Icon(*object);
        const auto starOf = [&](int id) { return calculator.GetSkyObject({Type::Star, id}); };
        return DrawFigure(*figure, starOf, *calculator.GetSkyObject(Body::Sun), calculator.Navigator(), sight.jd);
    }

    // What of it happens in this night.
    static std::string RiseAndSet(const Night& night, const Body& planet) {
        std::string text;
        for (const CalendarEvent& event :
             night.calculator->CalcCalendarEvents(planet, night.dark.low, night.dark.length)) {
            if (event.Type == CalendarEventType::Rise) text += "↑ " + Time(event.StartDate) + "  ";
            if (event.Type == CalendarEventType::Set) text += "↓ " + Time(event.StartDate) + "  ";
        }
        return text;
    }

    static Astronomy::AstroDate Date(double jd) { return {jd, ServiceProvider::LocationProvider()->TimeZone()}; }
    static std::string Time(double jd) { return Sky::AstroDateFormatter::FormatTime(Date(jd), Style::Short); }
    static std::string Day(double jd, Style style) { return Sky::AstroDateFormatter::FormatMonthDay(Date(jd), style); }

    std::shared_ptr<Sky::SkyObjectsDataProvider> records_ = std::make_shared<Sky::SkyObjectsDataProvider>();
    std::shared_ptr<Sky::SkyObjectsInfoProvider> names_;
    std::optional<Sky::SkyObjectIconLoader> icons_;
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
