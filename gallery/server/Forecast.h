/*
 * Answers weather queries with a made-up forecast that depends only on the clock and the requested
 * place. Each request works out the local midnight from the longitude, then fills eight days of 24
 * hours from there. Cloud cover follows a daily curve with a three-day pattern; temperatures, wind
 * and light pollution are constant.
 */
#pragma once

#include <fmt/chrono.h>

#include <chrono>
#include <cmath>
#include <numbers>

#include "common/foundation/basics/Json.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/net/test/StandInServer.h"

namespace Tovu {

// Lets a stand-in server tell the weather of any place for eight days from today on: clouds that rise by day and
// dissolve in the evening, on some days more than on others.
inline void ServeForecast(Engine::StandInServer& server) {
    using namespace std::chrono;
    server.SetAnswer("GetWeatherForecastAndLightPollution", [](const Json& variables) {
        const auto now = Engine::Global<Engine::Clock>().Utc();
        const auto text = [](auto time) { return fmt::format("{:%FT%TZ}", fmt::gmtime(time)); };
        // The icon is chosen from the cover before rounding: 49.6 is still "clear", though it is
        // sent as 50.
        const auto weather = [&](auto time, double cover) {
            return Json{{"dateTime", text(time)},
                        {"temp", 12},
                        {"tempFeelsLike", 11},
                        {"windSpeed", 9},
                        {"humidity", 60},
                        {"visibility", 16},
                        {"windDirection", "SW"},
                        {"weatherIconId", cover < 50 ? "clear" : "cloudy"},
                        {"windDirectionDegree", 225},
                        {"cloudCover", std::lround(cover)}};
        };
        // Fifteen degrees make an hour, rounded to whole hours: 139.7 east gives 9, 74 west gives
        // -5. A missing longitude counts as 0.
        const hours offset(std::lround(variables.value("longitude", 0.0) / 15));
        // Local midnight, told in UTC. With an offset of 9 at 20:00 UTC it is already 5:00 of the
        // next day there, and that day began at 15:00 UTC.
        const auto today = floor<days>(now + offset) - offset;
        Json forecast = Json::array();
        for (int day = 0; day < 8; ++day) {
            Json hourly = Json::array();
            for (int hour = 0; hour < 24; ++hour) {
                // A smooth curve over the day: 0 at midnight, 0.5 at 6 and 18 o'clock, 1 at noon.
                const double noon = (1 - std::cos(hour * std::numbers::pi / 12)) / 2;
                hourly.push_back(
                    weather(today + days(day) + hours(hour), (30 + 25 * (day % 3)) * noon + 15 * (day % 3)));
            }
            forecast.push_back({{"dateTime", text(today + days(day))},
                                {"maxTemp", 18},
                                {"minTemp", 7},
                                {"avgTemp", 12},
                                {"hourlyForecast", hourly}});
        }
        // The place is sent back as it came, with the offset in hours. The current conditions use
        // a fixed cover of 20, so their icon is "clear" at any hour.
        return Json{{"weatherForecast",
                     {{"latitude", variables.value("latitude", 0.0)},
                      {"longitude", variables.value("longitude", 0.0)},
                      {"timezone", "UTC"},
                      {"offset", offset.count()},
                      {"currentConditions", weather(now, 20)},
                      {"dailyForecast", forecast}}},
                    {"lightPollution", 0.3}};
    });
}

}  // namespace Tovu
