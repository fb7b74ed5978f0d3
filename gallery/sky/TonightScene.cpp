/*
 * Fills one page with a rating, a picture of the night and lists of what can be seen at the
 * current place. Open makes the tools that Renew needs, so it has to come first. Renew gathers the
 * day's data and a stargazing index, LookUp has LookAtTonight work on a pool thread, and Show
 * fills the card from what comes back through the dispatcher. Both Renew and LookUp raise wish_,
 * so a result that has been overtaken is dropped. Events and forecast arrive at times of their
 * own, and the card is then filled anew.
 */
#include "gallery/sky/TonightScene.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Pictures.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Preferences.h"
#include "gallery/guide/GuideScene.h"
#include "gallery/sky/TonightSky.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/events/calendar/LocationHelper.h"
#include "sky/events/forecast/StargazingIndexCalculator.h"
#include "sky/events/forecast/StargazingIndexDelegate.h"
#include "sky/events/tonight/DataFormatter.h"
#include "sky/events/tonight/EventFormatter.h"
#include "sky/events/tonight/EventVisibility.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/MoonPhaseName.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using namespace Sky::SkyCalculator;
using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;
using Body = CalendarEventObject;
using Sky::AstroDateFormatter::Style;

class TonightScene : public GuideScene {
public:
    // The page stands at once, and waits for what it tells.
    void OnStart() override {
        bar_ = Object()
                   .Instantiate(MakeTitleBar({.title = GuideText("HEADING_TONIGHT"), .left = "", .isTopmost = true}),
                                "Bar")
                   .Get<NavigationBar>();
        wheel_ = &Object().Instantiate(MakeWaitWheel(32), "Wait");
        // This reaches only what already hangs below the object, so the bar and the wheel must be
        // there first.
        UIUtils::ChangeStyleRecursively(Object());
        GuideScene::OnStart();
    }
    void OnUpdate() override {
        if (card_) card_->StayBelow(*bar_);
    }

private:
    using Cell = GuideCard::Cell;
    using Type = Sky::SkyObjectType;

    // Holds the last index that came with a server's forecast, as JSON. The callback in Renew
    // writes it and TakeLastRating reads it; the forecast itself comes from the cache behind
    // forecasts_.
    static constexpr const char* kLastRating = "Gallery.Tonight.LastRating";

    void Open() override {
        names_ = ServiceInitializer::Instance<Sky::ISkyObjectsInfoProvider>();
        const auto& states = *ServiceInitializer::Instance<Service::Core::IBaseServiceStates>();
        forecasts_.emplace(states);
        indices_.emplace(states);
        dayChanged_ = ServiceProvider::TimeProvider()->DayChanged.Subscribe([this](double) { Renew(); });
        Renew();
    }

    // What a server tells later draws the page anew.
    void Renew() override {
        // Raised here and not just in LookUp: a job still at work for the old day must not reach
        // Show once today_ has been replaced.
        ++wish_;
        const double midnight = ServiceProvider::TimeProvider()->StartOfDay();
        DataProvider::Request request;
        if (HasServer()) request = {{DataProvider::ServerEventsRequest, ""}, {DataProvider::IssRequest, ""}};
        today_ = MakeToday(midnight, request);
        refreshed_ = today_->Refresh.Subscribe([this] { LookUp(); });
        today_->UpdateData();
        known_ = HasServer() ? MakeToday(midnight, {}) : nullptr;
        if (known_) {
            knownCame_ = known_->Refresh.Subscribe([this] {
                // Once today_ has a summary, the one without the server's events must not replace
                // it. Until then it is handed to today_, because LookUp and Show read only from
                // there.
                if (today_->Summary() || !known_->Summary()) return;
                today_->SetSummary(*known_->Summary());
                LookUp();
            });
            known_->UpdateData();
        }

        const auto sky = std::make_shared<StargazingIndexDelegate>(MakeCalculator());
        TakeLastRating(midnight, sky->Location());
        // TakeLastRating leaves forecast_ empty when the stored rating doesn't fit, even if it has
        // filled index_ with that of another night or place. So forecast_ decides here, and index_
        // is worked out again.
        if (!forecast_) index_ = indices_->CalcForCache(midnight, 0, *sky, {}, true).index;
        if (!HasServer()) return;
        indices_->UpdateDataAndCalc(
            midnight, 0, sky, [self = Engine::Ref(this), place = sky->Location(), today = today_](const auto& index) {
                // The answer may come after the scene is gone or after another Renew. The captured
                // today keeps the old object alive, so a newer one can't have the same address and
                // the comparison holds.
                if (!self || self->today_ != today || !index) return;
                self->forecast_ = self->forecasts_->LoadCachedForecast({}, place.Latitude, place.Longitude);
                self->index_ = index;
                Global<Engine::Preferences>().SetString(kLastRating, JsonText(index->ToDictionary()));
                Global<Engine::Preferences>().Save();
                self->LookUp();
            });
    }

    static std::shared_ptr<TodayData> MakeToday(double midnight, const DataProvider::Request& request) {
        const auto* places = ServiceProvider::LocationProvider();
        return std::make_shared<TodayData>(midnight, std::make_shared<DataProvider>(request, places->TimeZone()),
                                           places->CurrentLocation(), places->TimeZone());
    }

    // Out in the field, without a network, what was foretold near here for this night still holds.
    void TakeLastRating(double midnight, const LocationService::Location& place) {
        forecast_.reset();
        index_ = StargazingIndex::FromDictionary(ParseJson(Global<Engine::Preferences>().GetString(kLastRating)));
        // Midnights lie about a day apart, so half a day tells them apart and still forgives a
        // small shift. A rating for 2460310.5 holds for a midnight at 2460310.54, but not for one
        // at 2460311.5.
        if (!index_ || std::abs(index_->LocalNightJd - midnight) > 0.5) return;
        if (!LocationHelper::AreNear(index_->Location, place)) return;
        forecast_ = forecasts_->LoadCachedForecast({}, index_->Location.Latitude, index_->Location.Longitude);
    }

    std::shared_ptr<Calculator> MakeCalculator() const {
        const auto* places = ServiceProvider::LocationProvider();
        // Each call makes a calculator with a cache of its own, so a job on the pool shares
        // neither with the page nor with another job that is still running.
        return std::make_shared<Calculator>(std::make_shared<SkyObjectCache>(Records()), places->CurrentLocation(),
                                            places->TimeZone());
    }

    void LookUp() {
        if (!today_->Summary()) return;
        // Forecast and score are captured now, before the job starts, so later changes to
        // forecast_ or index_ can't reach it halfway.
        Global<Engine::ThreadPool>().Run([self = Engine::Ref(this), wish = ++wish_, summary = today_->Summary(),
                                          calculator = MakeCalculator(), forecast = forecast_,
                                          score = index_->MagicValue] {
            // LookAtTonight runs on the pool thread, because a captured value is worked out when
            // the lambda is made. Only the lambda's body waits for the dispatcher; with the call
            // moved into it, the long work would go there too.
            Dispatcher::Add(
                [self, wish,
                 tonight = std::make_shared<const TonightSky>(LookAtTonight(*summary, *calculator, forecast, score))] {
                    // If job 5 is still at work when LookUp asks for 6, the result of 5 finds
                    // wish_ at 6 and is dropped, whichever of the two ends first.
                    if (self && self->wish_ == wish) self->Show(*tonight);
                });
        });
    }

    // Runs only for the latest wish, so today_ is still the one that LookUp asked about. The first
    // call puts the card in the wheel's place; later ones empty the same card and fill it again.
    void Show(const TonightSky& tonight) {
        if (!card_) {
            card_ = &Object().AddChild("Card").Add<GuideCard>();
            card_->minInset = 20;
            wheel_->Destroy();
        }
        card_->Clear();
        const TodaySummary& today = *today_->Summary();
        std::string note = Day(tonight.NoonBefore(), Style::Long);
        const bool isSomewhere = today.Location.type != LocationService::Location::Type::Default;
        const std::string place = isSomewhere ? today.Location.Name : Localization::Localize("LOCATION_TITLE_NOT_SET");
        if (!place.empty()) note = place + " · " + note;
        if (tonight.hasStars && !forecast_) note += "\n" + GuideText("NO_FORECAST");
        // Without stars the level of index_ is passed over for "Light". The score is 0 then, so
        // the words and the gauge agree.
        card_->AddAnswer(GuideText("RATING_" + std::string(tonight.hasStars ? index_->GetMagicLevel() : "Light")), note,
                         tonight.score, LatePicture(tonight.gauge));
        AddNight(tonight);
        // A moonless time that isn't over is told with its hours, and one that has ended adds no
        // line. NEVER_DARK is left for a night with stars but no such time at all.
        if (const auto& moonless = tonight.moonless) {
            if (moonless->EndJd > today.NowOrLocalNightJd()) {
                const std::string from = Replace(GuideText("MOONLESS"), "%{FROM}", Time(moonless->StartJd));
                card_->AddText(Replace(from, "%{TO}", Time(moonless->EndJd)), "TextQuiet", "SizeSmall", 22);
            }
        } else if (tonight.hasStars) {
            card_->AddText(GuideText("NEVER_DARK"), "TextQuiet", "SizeSmall", 22);
        }

        if (!tonight.tips.empty() || !tonight.sights.empty()) card_->AddHeading(GuideText("HEADING_BEST"));
        AddTips(tonight);
        AddSights(tonight, Type::Planet, {});
        AddPasses(tonight);
        AddSights(tonight, Type::Constellation, {.narrowest = 96, .picture = {420, 280}, .isBelow = true});
        AddSights(tonight, Type::Star, {.narrowest = 150});
        AddSights(tonight, Type::DeepSpace, {});
        AddSoon(tonight);
        card_->ShowInPlace();
    }

    void AddTips(const TonightSky& tonight) {
        const EventFormatter sentences(*names_, ServiceProvider::LocationProvider()->TimeZone());
        for (const auto& [event, sight] : tonight.tips) {
            card_->AddText(sentences.Format(event, tonight.dark), "Text", "SizeTitle", 4);
            std::string note = sight.jd == 0 ? "" : WhenAndWhere(sight);
            if (const auto covered = CoveredPart(event)) note += " · " + CoveredText(*covered);
            if (IsSolarEclipse(event.Type)) note += "\n" + GuideText("SEEN_SUN");
            card_->AddText(note, "TextQuiet", "SizeBody", 14);
        }
    }

    void AddNight(const TonightSky& tonight) {
        // Turns a time into its place along the picture, 0 where that begins and 1 where it ends.
        // For a night from 20:00 to 06:00 the picture runs from 19:00 to 07:00, so dusk lies at
        // 1/12, about 0.08, and dawn at about 0.92.
        const auto partOf = [&](double jd) { return (jd - tonight.pictured.low) / tonight.pictured.length; };
        std::vector<GuideCard::Mark> marks;
        for (const auto& sight : tonight.sights) {
            if (sight.object.Type == Type::Planet)
                marks.push_back({PictureOf(sight), NameOf(sight.object), sight.places});
        }
        // The highest choose their places first.
        std::ranges::sort(marks, std::greater(),
                          [](const auto& mark) { return mark.places.empty() ? 0 : mark.places.front().y; });
        const auto [dusk, dawn] = std::pair(tonight.dark.low, tonight.dark.High());
        std::vector<GuideCard::Hour> hours;
        for (const double jd : {dusk, dawn}) {
            if (!tonight.isPolar) hours.push_back({partOf(jd), Time(jd), "SunColor"});
        }
        // Every second hour of the clocks, clear of those two.
        constexpr double hour = 1 / 24.0, second = hour / 3600;
        // For a night from 20:00 to 06:00, hours must lie between about 0.20 and 0.80, which
        // leaves 22:00, 0:00, 2:00 and 4:00. A polar night has no labels for dusk and dawn, so
        // less room will do.
        const double room = tonight.isPolar ? 0.02 : 0.12;
        // Starts a day before midnight, as the night may have begun the evening before. Hours that
        // are too early are passed over inside the loop.
        for (double jd = today_->Summary()->LocalNightJd - 1; partOf(jd) < partOf(dawn) - room; jd += hour) {
            // The sum of many steps of 1/24 can end just short of the hour. 22:00 would then read
            // as 21 and be left out as odd; one second more prevents that.
            const Astronomy::AstroDate shown = Date(jd + second);
            if (partOf(jd) > partOf(dusk) + room && shown.hour % 2 == 0)
                hours.push_back({partOf(jd), Sky::AstroDateFormatter::FormatHour(shown)});
        }
        card_->AddNight(LatePicture(tonight.picture), TonightSky::PictureHeight, hours, marks);
    }

    void AddSights(const TonightSky& tonight, Type type, const GuideCard::Grid& grid) {
        std::vector<Cell> cells;
        for (const auto& sight : tonight.sights) {
            if (sight.object.Type != type) continue;
            Cell& cell = cells.emplace_back(PictureOf(sight), NameOf(sight.object));
            const bool isMoon = sight.object == Body::Moon;
            if (IsNone(cell.picture) && !isMoon) cell.icon = "milkyWay";
            cell.moonPhase = tonight.moon.angle;
            if (type == Type::Planet || type == Type::DeepSpace) {
                cell.note = type == Type::DeepSpace ? names_->GetComment({type, sight.object.Number})
                            : isMoon                ? MoonPhaseName(tonight.moon.phase) + " · " +
                                           Localization::Percent(tonight.moon.percent, "0")
                                     : RiseAndSet(sight);
                cell.value = Time(sight.jd);
                cell.valueNote = PlaceText({sight.azimuth, sight.altitude});
            } else {
                cell.note = WhenAndWhere(sight);
            }
        }
        if (cells.empty()) return;
        if (type != Type::Planet) {
            // This finds one for certain: cells isn't empty here, so there is a sight of this
            // type.
            const auto first =
                std::ranges::find(tonight.sights, type, [](const auto& sight) { return sight.object.Type; });
            card_->AddHeading(names_->GetLocalizedTypes({type, first->object.Number}).front());
        }
        card_->AddCells(cells, grid);
    }

    void AddPasses(const TonightSky& tonight) {
        std::vector<Cell> cells;
        for (const auto& [jd, way, picture] : tonight.passes)
            cells.push_back({LatePicture(picture), Time(jd), PassText(way)});
        if (cells.empty()) return;
        card_->AddHeading(NameOf(Body::Iss));
        card_->AddCells(cells, {.narrowest = 96, .picture = {800, 410}, .isBelow = true});
    }

    void AddSoon(const TonightSky& tonight) {
        const DataFormatter texts(*names_);
        std::vector<Cell> cells;
        for (const auto& [event, moonPhase] : tonight.soon) {
            const Body& object = event.Objects.empty() ? Body::Moon : event.Objects.front();
            const std::string who = fmt::format("{}", fmt::join(EventFormatter(*names_).ObjectNames(event), " · "));
            // Where the objects have names, only the type is passed on, so the text can't repeat
            // names that are already in the title. Without names the event's own text becomes the
            // title and the note stays empty.
            const std::string what = texts.FormatEventName(who.empty() ? event : CalendarEvent{.Type = event.Type});
            cells.push_back({IconOf(object),
                             who.empty() ? what : who,
                             who.empty() ? "" : what,
                             Day(event.StartDate, Style::Medium),
                             {},
                             object == Body::Sun ? "sun" : "",
                             moonPhase});
        }
        if (cells.empty()) return;
        card_->AddHeading(GuideText("HEADING_SOON"));
        card_->AddCells(cells, {.picture = {32, 32}});
    }

    std::string NameOf(const Body& object) const { return names_->GetTitle({object.Type, object.Number}); }
    LatePicture PictureOf(const TonightSky::Sight& sight) const {
        return sight.figure ? LatePicture(sight.figure) : IconOf(sight.object);
    }
    LatePicture IconOf(const Body& object) const {
        const auto body = Find({object.Type, object.Number});
        return body ? Sky().Icon(*body) : LatePicture();
    }

    // Of an eclipse.
    static std::optional<double> CoveredPart(const CalendarEvent& event) {
        const auto visibility = VisibilityInfo::Of(event);
        return visibility ? Sky::JsonHelper::GetDouble(visibility->Extra, Calculator::CoveredKey) : std::nullopt;
    }
    // A sliver of the Sun still makes a day: only what is total may read like it.
    static std::string CoveredText(double part) {
        // A part of 0.997 would give 99.7 and could be rounded to 100 percent, so it is held at
        // 99.
        return part < 1 ? Localization::Percent(std::min(100 * part, 99.0), "0") : GuideText("ECLIPSE_TOTAL");
    }
    static std::string WhenAndWhere(const TonightSky::Sight& sight) {
        return Time(sight.jd) + " · " + PlaceText({sight.azimuth, sight.altitude});
    }
    static std::string RiseAndSet(const TonightSky::Sight& sight) {
        std::string text;
        // 0 stands for a rise or set that doesn't fall in this night. With neither, the text is
        // empty.
        if (sight.rise != 0) text += "↑ " + Time(sight.rise) + "  ";
        if (sight.set != 0) text += "↓ " + Time(sight.set);
        return text;
    }

    static Astronomy::AstroDate Date(double jd) { return {jd, ServiceProvider::LocationProvider()->TimeZone()}; }
    static std::string Time(double jd) { return Sky::AstroDateFormatter::FormatTime(Date(jd), Style::Short); }
    static std::string Day(double jd, Style style) { return Sky::AstroDateFormatter::FormatMonthDay(Date(jd), style); }

    Sky::ISkyObjectsInfoProvider* names_ = nullptr;
    int wish_ = 0;  // only what was asked for last is shown
    std::shared_ptr<TodayData> today_;
    std::shared_ptr<TodayData> known_;  // without the server, which may take its time
    std::optional<ForecastDataSource> forecasts_;
    std::optional<StargazingIndexCalculator> indices_;
    std::optional<ForecastData> forecast_;  // none while no server tells
    std::optional<StargazingIndex> index_;  // then without the weather
    // The callbacks behind these capture a bare this, unlike the guarded ones for the server and
    // the pool, so none of them may outlive the scene.
    Engine::Subscription dayChanged_, refreshed_, knownCame_;

    Engine::Ref<GuideCard> card_;
    Engine::Ref<NavigationBar> bar_;
    Engine::Ref<SceneObject> wheel_;  // until there is a card
};

}  // namespace

void BuildTonightScene(SceneObject& root) {
    GuideScene::Build<TonightScene>(root);
}

}  // namespace Tovu::Quenvar
