/*
 * Gets the weather and light pollution of a place from the server and keeps the answers as JSON
 * files in a cache folder. A download passes the answer through Read, writes the text only if that
 * gave a forecast, and then hands the forecast over. Loading sends the file through the same Read,
 * so both ways end in the units asked for. Writing, loading and the check of a file's age meet
 * only in the name that CombineForecastDataPath builds.
 */
#include "sky/events/forecast/ForecastDataSource.h"

#include <fmt/format.h>

#include "common/foundation/basics/Json.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "sky/catalog/feeds/ServerQuestion.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using Engine::Files::Join;
using namespace std::chrono;

// The units that it asks for are those of the files.
constexpr const char* kQuery =
    R"(query GetWeatherForecastAndLightPollution($latitude: Latitude!, $longitude: Longitude!) {
  weatherForecast(latitude:$latitude, longitude:$longitude) {
    latitude
    longitude
    timezone
    offset
    currentConditions {
      dateTime
      temp(unit: C)
      tempFeelsLike(unit: C)
      weatherIconId
      windSpeed(unit: KMPH)
      windDirection
      windDirectionDegree
      humidity
      visibility(unit: KM)
      cloudCover
    }
    dailyForecast {
      dateTime
      maxTemp(unit: C)
      minTemp(unit: C)
      avgTemp(unit: C)
      hourlyForecast {
        dateTime
        temp(unit: C)
        tempFeelsLike(unit: C)
        weatherIconId
        windSpeed(unit: KMPH)
        windDirection
        windDirectionDegree        
        humidity
        visibility(unit: KM)
        cloudCover
      }
    }
  }
  lightPollution(latitude:$latitude, longitude:$longitude)
})";

std::string Folder() {
    return Join(Engine::Global<Engine::Folders>().TemporaryCache(), "forecast_v2");
}

Engine::Clock::TimePoint Now() {
    return Engine::Global<Engine::Clock>().Utc();
}

}  // namespace

// Two decimals let close places share a file: latitudes 55.7512 and 55.7489 both become 55.75. The
// time is rounded to whole seconds, so 10.9996 s and 11.0002 s name the same file. Without a time
// the name ends in "now", and each new current forecast replaces the last one.
std::string ForecastDataSource::CombineForecastDataPath(Time utc, double latitude, double longitude) {
    const std::string time = utc ? std::to_string(round<seconds>(utc->time_since_epoch()).count()) : "now";
    return Join(Folder(), fmt::format("forecast_{:.2f}_{:.2f}_{}.json", latitude, longitude, time));
}

void ForecastDataSource::DeleteOldData(double oldAgeInDays) {
    for (const std::string& path : Engine::Files::List(Folder(), "forecast_*.json")) {
        const auto written = Engine::Files::LastWriteTime(path);
        if (!written) continue;
        const auto age = Now() - *written;
        // The age is a fraction of days, so a limit of 2.5 works too. A negative age means a file
        // dated in the future, which IsActualForecastDataInCache would refuse as well.
        if (age > duration<double, days::period>(oldAgeInDays) || age.count() < 0) Engine::Files::Delete(path);
    }
}

bool ForecastDataSource::IsActualForecastDataInCache(Time utc, double latitude, double longitude) {
    const auto written = Engine::Files::LastWriteTime(CombineForecastDataPath(utc, latitude, longitude));
    if (!written || *written > Now()) return false;  // a clock ran ahead
    // Once 24 hours have passed since the date, the age is measured up to the date and stops
    // growing. A file written three hours after the date then gives minus three hours, which is
    // below the limit, however late it is asked for.
    const bool isOver = utc && *utc + days(1) <= Now();
    return (isOver ? *utc : Now()) - *written < hours(1);
}

std::optional<ForecastData> ForecastDataSource::Read(const std::string& text, ForecastUnits units) {
    // Neither the server's answer nor the file names its units, so they are given here; they must
    // match those in kQuery.
    auto forecast = ForecastData::FromDictionary(ParseJson(text), ServerAndCachedUnits);
    if (forecast) forecast->ConvertSystemOfUnits(units);
    return forecast;
}

std::optional<ForecastData> ForecastDataSource::LoadCachedForecast(Time utc, double latitude, double longitude) const {
    const auto text = Engine::Files::ReadText(CombineForecastDataPath(utc, latitude, longitude));
    return text ? Read(*text, Units) : std::nullopt;
}

void ForecastDataSource::DownloadForecast(Time utc, double latitude, double longitude, Completion completion) const {
    if (utc) {
        Engine::Log::Error("ForecastDataSource.DownloadForecast: Not null date is not supported now. ");
        return completion(std::nullopt);
    }
    const ServerQuestion question{"ForecastDataSource.DownloadForecast",
                                  "GetWeatherForecastAndLightPollution",
                                  kQuery,
                                  {"weatherForecast", "lightPollution"},
                                  {{"latitude", latitude}, {"longitude", longitude}},
                                  true};
    // The callback holds copies of the path, the units and the completion but not this object, so
    // changing Units later doesn't affect a question already asked.
    question.Ask(*states_, [path = CombineForecastDataPath({}, latitude, longitude), units = Units,
                            completion = std::move(completion)](const Json* answer) {
        if (!answer) return completion(std::nullopt);
        // The answer is put back under "data" and parsed from the very text that goes to the file.
        // If it can't be read, the file from before stays.
        const std::string text = JsonText(Json{{"data", *answer}});
        const auto forecast = Read(text, units);
        if (forecast && Engine::Files::MakeFolder(Folder())) {
            Engine::Files::Write(path, text, Engine::Files::Flush::Start);
        }
        completion(forecast);
    });
}

}  // namespace Tovu::Sky::SkyCalculator
