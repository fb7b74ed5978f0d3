/*
 * Rates a night for looking at the sky by putting clouds, visibility, planets, light pollution and
 * the Moon into an equation that comes as text with the parameters. UpdateDataAndCalc uses a fresh
 * cached forecast or downloads parameters and then a forecast, while CalcForCache works at once
 * from what is there. Both lead to Calc, which turns the weather into numbers for the equation,
 * or, for CalcForCache on request, to CalcDefault, which puts defaults in their place. Complete
 * then adds what the sky delegate knows and computes the rating last, because the equation needs
 * all the other values.
 */
#include "sky/events/forecast/StargazingIndexCalculator.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Extensions.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "sky/events/forecast/Equation.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

const std::vector<int> kMainPlanetNums = {2, 4, 5, 6};  // Venus, Mars, Jupiter, Saturn

// A Julian date of 0 or less means the current forecast, which the data source knows as a missing
// time.
ForecastDataSource::Time ForecastTime(double forecastJd) {
    return forecastJd > 0 ? ForecastDataSource::Time(Astronomy::TimeOfJulianDate(forecastJd)) : std::nullopt;
}

StargazingIndexParams CachedParams() {
    return StargazingIndexParams::LoadCached().value_or(StargazingIndexParams::CreateDefault());
}

// No values give nothing rather than 0, so callers can tell missing weather from a clear sky or no
// visibility.
std::optional<float> Mean(const std::vector<float>& values) {
    if (values.empty()) return std::nullopt;
    float sum = 0;
    for (const float value : values) sum += value;
    return sum / static_cast<float>(values.size());
}

// What needs no weather, and the rating.
StargazingIndex Complete(StargazingIndex index, double localNightJd, const IStargazingIndexDelegate& sky,
                         const StargazingIndexParams& params) {
    // The caller must have filled in the weather and light pollution before, as the rating below
    // reads them. The phase runs from -1 to 1, and its absolute value makes a waxing and a waning
    // Moon count the same.
    index.LocalNightJd = localNightJd;
    index.Location = sky.Location();
    index.MoonFormulaValue = std::abs(sky.MoonPhase(localNightJd));
    index.PlanetsFormulaValue =
        StargazingIndexCalculator::CalcPlanetsFormulaValue(sky.PlanetNumsAboveHorizon(kMainPlanetNums, localNightJd));
    // An equation that is missing or can't be evaluated leaves the rating at 0.
    index.MagicValue = StargazingIndexCalculator::CalcMagicValue(params, index).value_or(0);
    return index;
}

}  // namespace

// Clears cached forecasts older than three days each time a calculator is made.
StargazingIndexCalculator::StargazingIndexCalculator(const Service::Core::IBaseServiceStates& states)
    : source_(states) {
    ForecastDataSource::DeleteOldData(3);
}

bool StargazingIndexCalculator::IsAllDataActualForStargazingIndex(double forecastJd,
                                                                  const LocationService::Location& location) {
    return ForecastDataSource::IsActualForecastDataInCache(ForecastTime(forecastJd), location.Latitude,
                                                           location.Longitude);
}

void StargazingIndexCalculator::UpdateDataAndCalc(double localNightJd, double forecastJd,
                                                  std::shared_ptr<const Delegate> sky, Completion completion) {
    // Without a delegate there is neither a place nor a night to fall back on, so the completion
    // is called at once with nothing.
    if (!sky) return completion(std::nullopt);
    const double night = localNightJd > 0 ? localNightJd : sky->LocalNightJD();
    const auto time = ForecastTime(forecastJd);
    const LocationService::Location place = sky->Location();
    // Shares ownership of the delegate, so it is still there when the downloads end. Each path
    // below calls this once.
    const auto answer = [night, sky, completion = std::move(completion)](const std::optional<ForecastData>& forecast,
                                                                         const StargazingIndexParams& params) {
        completion(forecast ? Calc(night, *sky, *forecast, params) : std::nullopt);
    };
    if (IsAllDataActualForStargazingIndex(forecastJd, place)) {
        // A fresh file may still fail to load or parse; then the download below takes over.
        const auto cached = source_.LoadCachedForecast(time, place.Latitude, place.Longitude);
        if (cached) return answer(cached, CachedParams());
    }
    // The forecast is asked for only after the parameters have arrived or failed, and a failure
    // just means defaults. The callback keeps a copy of the source, not the calculator, but that
    // copy points to the same service states, which must still exist when it runs.
    StargazingIndexParams::Download(
        [source = source_, time, place, answer](const std::optional<StargazingIndexParams>& downloaded) {
            const StargazingIndexParams params = downloaded.value_or(StargazingIndexParams::CreateDefault());
            source.DownloadForecast(
                time, place.Latitude, place.Longitude,
                [params, answer](const std::optional<ForecastData>& forecast) { answer(forecast, params); });
        });
}

StargazingIndexCalculator::Cached StargazingIndexCalculator::CalcForCache(double localNightJd, double forecastJd,
                                                                          const Delegate& sky,
                                                                          std::optional<ForecastData> forecast,
                                                                          bool useDefaultValues) const {
    const double night = localNightJd > 0 ? localNightJd : sky.LocalNightJD();
    const LocationService::Location& place = sky.Location();
    // Takes the file whatever its age; the flag returned at the end tells whether it is still
    // fresh.
    if (!forecast) forecast = source_.LoadCachedForecast(ForecastTime(forecastJd), place.Latitude, place.Longitude);
    // Calc treats visibility as kilometres, so a forecast handed in with other units is converted
    // first. It is taken by value, so the caller's own stays as it was.
    if (forecast) forecast->ConvertSystemOfUnits(ForecastUnits::SI);
    // A rating made from defaults is reported as not up to date, even if a fresh forecast is in
    // the cache.
    if (useDefaultValues) return {CalcDefault(night, sky, forecast, CachedParams()), false};
    return {forecast ? Calc(night, sky, *forecast, CachedParams()) : std::nullopt,
            IsAllDataActualForStargazingIndex(forecastJd, place)};
}

// Gives nothing if the forecast has no day near the night. A day without cloud cover or visibility
// is still rated, with the defaults of the parameters.
std::optional<StargazingIndex> StargazingIndexCalculator::Calc(double localNightJd, const Delegate& sky,
                                                               const ForecastData& forecast,
                                                               const StargazingIndexParams& params) {
    if (!(localNightJd > 0)) return std::nullopt;
    const auto date = Astronomy::TimeOfJulianDate(localNightJd);
    const auto day = ForecastUtils::GetDailyForecast(forecast, date, ForecastUnits::SI);
    if (!day) return std::nullopt;

    // Stays empty if the Sun doesn't set or no hour of the night has a cloud cover.
    std::optional<float> clouds;
    if (const auto night = CalcNightTime(localNightJd, sky))
        clouds =
            GetCloudinessFromHourlyData(ForecastUtils::GetHourlyForecast(forecast, date, ForecastUnits::SI), *night);
    StargazingIndex index;
    index.Cloudiness = clouds.value_or(0);
    // The equation takes clearness, so a mean cover of 0.25 becomes 0.75. Without data, Cloudiness
    // shows 0 but the default enters here, so a 0 there need not mean a clear sky.
    index.CloudinessFormulaValue = clouds ? 1 - *clouds : params.CloudinessDefault;
    index.Visibility = GetDailyVisibility(*day).value_or(0);
    const auto visibility = GetDailyVisibilityFormulaValue(*day, params, true);
    index.VisibilityFormulaValue = visibility ? *visibility : params.VisibilityDefault;
    index.LightPollution = forecast.LightPollution.value_or(0);
    return Complete(index, localNightJd, sky, params);
}

std::optional<StargazingIndex> StargazingIndexCalculator::CalcDefault(double localNightJd, const Delegate& sky,
                                                                      const std::optional<ForecastData>& forecast,
                                                                      const StargazingIndexParams& params) {
    if (!(localNightJd > 0)) return std::nullopt;
    StargazingIndex index;
    index.CloudinessFormulaValue = params.CloudinessDefault;
    index.VisibilityFormulaValue = params.VisibilityDefault;
    // Light pollution doesn't depend on the hour, so it is taken from the forecast if there is
    // one, even though the weather is not.
    index.LightPollution = forecast ? forecast->LightPollution.value_or(0) : 0;
    return Complete(index, localNightJd, sky, params);
}

// Finds the dark part of the 24 hours that start at the given midnight, which are also the hours
// that Calc passes on. With sunrise at 6 and sunset at 20, it is 0 to 6 if that day is today and
// the Sun has not risen yet, and otherwise 20 to 24.
std::optional<DoubleRange> StargazingIndexCalculator::CalcNightTime(double localNightJd, const Delegate& sky) {
    if (!(localNightJd > 0)) return std::nullopt;
    const double begin = localNightJd, end = localNightJd + 1;
    const auto [rise, set] = sky.SunRiseSetTime(begin);
    // Sunset before sunrise on the same day, say at 0:30 and 2:30, leaves one short night between
    // them. This must come before the usual case, which would take the time from sunset to the end
    // of the day.
    if (set > 0 && set < rise) return DoubleRange::CreateFromBounds(set, rise);  // a summer night far north
    if (rise > 0 && set > 0) {
        const double now = TimeUtils::GetNowJD();
        const bool isUnderWay = now >= begin && now < end && now < rise;
        return isUnderWay ? DoubleRange::CreateFromBounds(begin, rise) : DoubleRange::CreateFromBounds(set, end);
    }
    // With just one of the two events, the dark part reaches from it to the edge of the day. With
    // neither, the Sun is up or down all day, and its place at the start decides.
    if (rise > 0) return DoubleRange::CreateFromBounds(begin, rise);
    if (set > 0) return DoubleRange::CreateFromBounds(set, end);
    if (sky.IsSunUp(begin)) return std::nullopt;
    return DoubleRange::CreateFromBounds(begin, end);
}

std::optional<float> StargazingIndexCalculator::GetCloudinessFromHourlyData(
    const std::vector<ForecastCurrentData>& hours, const DoubleRange& night) {
    // A Julian date held in a double is good to some tens of microseconds, so a second of slack
    // keeps an hour that falls right on sunset or midnight.
    constexpr double second = 1 / 86400.0;
    std::vector<float> covers;
    for (const ForecastCurrentData& hour : hours) {
        const double jd = Astronomy::AstroDate::Convert(hour.DateTime).JulianDate();
        if (hour.CloudCover && jd >= night.low - second && jd <= night.High() + second)
            covers.push_back(static_cast<float>(*hour.CloudCover));
    }
    return Mean(covers);
}

// Covers the whole day, not just the night. Hours without a value are left out instead of counting
// as 0, and the result is in the units of the day.
std::optional<float> StargazingIndexCalculator::GetDailyVisibility(const ForecastDayData& day) {
    std::vector<float> distances;
    for (const ForecastCurrentData& hour : day.Hourly.value_or(std::vector<ForecastCurrentData>())) {
        if (hour.Visibility) distances.push_back(static_cast<float>(*hour.Visibility));
    }
    return Mean(distances);
}

// Turns the mean visibility into a value from 0 to 1 along a line through the parameters' points.
// Limits are in metres and must fall from first to last. With limits 20000 and 10000 and values 1
// and 0.5, 12 km gives 0.5 + 0.2 * 0.5 = 0.6.
std::optional<float> StargazingIndexCalculator::GetDailyVisibilityFormulaValue(const ForecastDayData& day,
                                                                               const StargazingIndexParams& params,
                                                                               bool isMetric) {
    const auto& limits = params.VisibilityMetersLimits;
    const auto& values = params.VisibilityMetersValues;
    const auto visibility = GetDailyVisibility(day);
    // Lists of different lengths come from a damaged file.
    if (!visibility || !limits || !values || limits->size() != values->size()) return std::nullopt;
    const float kilometers =
        isMetric ? *visibility : static_cast<float>(ForecastUtils::KilometersFromMiles(*visibility));
    const double distance = kilometers * 1000;
    double value = 0;
    for (std::size_t i = 1; i < limits->size(); ++i) {
        const double upper = (*limits)[i - 1], lower = (*limits)[i];
        // The first limit below the distance fixes the segment. A distance above the first limit
        // extends the first segment and is clamped at the end; one that exceeds no limit after the
        // first keeps the value 0.
        if (!(distance > lower)) continue;
        value = (*values)[i] + (distance - lower) / (upper - lower) * ((*values)[i - 1] - (*values)[i]);
        break;
    }
    return static_cast<float>(std::clamp(value, 0.0, 1.0));
}

// Each main planet in the sky adds 0.3, so three give 0.9 and four are cut from 1.2 to 1. Other
// numbers in the list add nothing.
double StargazingIndexCalculator::CalcPlanetsFormulaValue(const std::vector<int>& planets) {
    const auto count =
        std::ranges::count_if(planets, [](int planet) { return std::ranges::count(kMainPlanetNums, planet) > 0; });
    return std::min(1.0, 0.3 * static_cast<double>(count));
}

std::optional<int> StargazingIndexCalculator::CalcMagicValue(const StargazingIndexParams& params,
                                                             const StargazingIndex& index) {
    if (!params.Equation || params.Equation->empty()) return std::nullopt;
    const std::pair<const char*, double> kTerms[] = {{"%%c%%", index.CloudinessFormulaValue},
                                                     {"%%v%%", index.VisibilityFormulaValue},
                                                     {"%%p%%", index.PlanetsFormulaValue},
                                                     {"%%l%%", index.LightPollution},
                                                     {"%%m%%", index.MoonFormulaValue}};
    std::string equation = *params.Equation;
    for (const auto& [name, value] : kTerms) equation = Replace(std::move(equation), name, Engine::FormatNumber(value));
    if (const auto value = Evaluate(equation)) return static_cast<int>(std::clamp(*value * 100, 0.0, 100.0));
    // Logs the text after the replacements, so a placeholder that isn't in the table shows up in
    // it.
    Engine::Log::Error("StargazingIndexCalculator.CalcMagicValue: exception: not an equation: " + equation);
    return std::nullopt;
}

}  // namespace Tovu::Sky::SkyCalculator
