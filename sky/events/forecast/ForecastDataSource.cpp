#include "sky/events/forecast/ForecastDataSource.h"

#include <fmt/format.h>

#include <memory>

#include "common/foundation/basics/ParseJson.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using Engine::Files::Join;
using Service::Core::GraphQL::QueryRequest;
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

std::string ForecastDataSource::CombineForecastDataPath(Time utc, double latitude, double longitude) {
    const std::string time = utc ? std::to_string(round<seconds>(utc->time_since_epoch()).count()) : "now";
    return Join(Folder(), fmt::format("forecast_{:.2f}_{:.2f}_{}.json", latitude, longitude, time));
}

void ForecastDataSource::DeleteOldData(double oldAgeInDays) {
    for (const std::string& path : Engine::Files::List(Folder(), "forecast_*.json")) {
        const auto written = Engine::Files::LastWriteTime(path);
        if (written && Now() - *written > duration<double, days::period>(oldAgeInDays)) Engine::Files::Delete(path);
    }
}

bool ForecastDataSource::IsActualForecastDataInCache(Time utc, double latitude, double longitude) {
    const auto written = Engine::Files::LastWriteTime(CombineForecastDataPath(utc, latitude, longitude));
    if (!written) return false;
    const bool isOver = utc && *utc + days(1) <= Now();
    return (isOver ? *utc : Now()) - *written < hours(1);
}

std::optional<ForecastData> ForecastDataSource::Read(const std::string& text, ForecastUnits units) {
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
    struct Download {
        Json fields = Json::object();
        Completion completion;  // until it was called
    };
    QueryRequest request("GetWeatherForecastAndLightPollution", kQuery);
    request.tags = {"weatherForecast", "lightPollution"};
    request.completion = [download = std::make_shared<Download>(Download{.completion = std::move(completion)}),
                          path = CombineForecastDataPath({}, latitude, longitude), units = Units,
                          count = request.tags.size()](const std::string& tag, QueryRequest::Status status,
                                                       const Json& json) {
        const auto answer = [&](const std::optional<ForecastData>& forecast) {
            if (const Completion call = std::exchange(download->completion, {})) call(forecast);
        };
        if (status != QueryRequest::Status::Complete) {
            constexpr const char* kNames[] = {"Complete", "ConnectionError", "ParseDataError", "DataError"};
            Engine::Log::Error(fmt::format("ForecastDataSource.DownloadForecast: completion: {} error: {} status: {}",
                                           tag.empty() ? "NULL" : tag, json.is_null() ? "NULL" : json.dump(),
                                           kNames[static_cast<int>(status)]));
            return answer(std::nullopt);
        }
        download->fields[tag] = json;
        if (download->fields.size() != count || !download->completion) return;
        const std::string text = Json{{"data", download->fields}}.dump();
        if (Engine::Files::MakeFolder(Folder())) Engine::Files::Write(path, text, Engine::Files::Flush::Start);
        answer(Read(text, units));
    };
    Service::Core::GraphQL::QueryPool::Post(std::move(request), {{"latitude", latitude}, {"longitude", longitude}},
                                            *states_, true);
}

}  // namespace Tovu::Sky::SkyCalculator
