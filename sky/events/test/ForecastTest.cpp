#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/UtcText.h"
#include "common/services/test/ServerFixture.h"
#include "engine/files/Files.h"
#include "sky/events/forecast/ForecastDataSource.h"
#include "sky/events/forecast/StargazingIndexCalculator.h"
#include "sky/events/forecast/StargazingIndexParams.h"
#include "sky/events/test/StillSky.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using Engine::Global;
using Engine::StandInServer;
using namespace std::chrono_literals;

// The text must be one that Parse can read, because its optional result is dereferenced at once.
Engine::Clock::TimePoint Utc(const char* text) {
    return *UtcText::Parse(text);
}

// The values are in the CA system: wind 36 is kilometres an hour and becomes 36 / 3.6 = 10 metres
// a second in SI, and cloud cover 75 is a percentage that is held as 0.75. Humidity comes as a
// string and still has to be read as the number 40.
Json Hour(const std::string& time) {
    return {{"dateTime", time}, {"temp", 10},       {"weatherIconId", "clear"}, {"windSpeed", 36},
            {"visibility", 10}, {"cloudCover", 75}, {"humidity", "40"}};
}

// Two whole days from a midnight, hour by hour, as the server sends them.
Json ServerAnswer(const std::string& day, const std::string& next) {
    Json days = Json::array();
    for (const std::string& date : {day, next}) {
        Json hours = Json::array();
        for (int hour = 0; hour < 24; ++hour)
            hours.push_back(Hour(date + (hour < 10 ? "T0" : "T") + std::to_string(hour) + ":00:00Z"));
        days.push_back({{"dateTime", date + "T00:00:00Z"}, {"minTemp", 0}, {"maxTemp", 20}, {"hourlyForecast", hours}});
    }
    // An entry that is no object must be skipped without spoiling the rest: two days are expected
    // from these three entries.
    days.push_back("no day");
    // Latitude is a string and longitude a number, so both forms have to be accepted. Light
    // pollution stands beside the forecast, not inside it, and either can be null without the
    // other.
    return {{"weatherForecast",
             {{"latitude", "55.751"},
              {"longitude", 37.617},
              {"timezone", "Europe/Moscow"},
              {"currentConditions", nullptr},
              {"dailyForecast", days}}},
            {"lightPollution", 0.4}};
}

// A system is not simply metric or imperial: UK has Celsius and kilometres like SI, but wind in
// miles an hour. So US to UK turns 50 degrees into 10 and a visibility of 100 into 160.934, yet
// leaves the wind at 10.
TEST(Forecast, UnitsPassFromSystemToSystem) {
    using enum ForecastUnits;
    struct Case {
        ForecastUnits from, to;
        double temperature, visibility, wind;  // of 50, 100 and 10
    };
    // Auto counts as metric for temperature and distance, but the wind is left alone when one side
    // is Auto: 10 stays 10 both from Auto to US and from CA to Auto.
    const Case kCases[] = {{US, SI, 10, 160.934, 10 * 1.60934 / 3.6},
                           {US, CA, 10, 160.934, 16.0934},
                           {US, UK, 10, 160.934, 10},
                           {SI, US, 122, 62.1371, 10 * 0.621371 * 3.6},
                           {CA, US, 122, 62.1371, 6.21371},
                           {Auto, US, 122, 62.1371, 10},
                           {CA, SI, 50, 100, 10 / 3.6},
                           {SI, CA, 50, 100, 36},
                           {UK, SI, 50, 100, 10 * 1.60934 / 3.6},
                           {CA, UK, 50, 100, 6.21371},
                           {UK, CA, 50, 100, 16.0934},
                           {CA, Auto, 50, 100, 10},
                           {US, US, 50, 100, 10}};
    for (const Case& c : kCases) {
        ForecastCurrentData hour;
        hour.Temperature = 50;
        hour.Visibility = 100;
        hour.WindSpeed = 10;
        hour.ConvertSystemOfUnits(c.from, c.to);
        const std::string name =
            std::string(ForecastUtils::UnitsToName(c.from)) + " " + std::string(ForecastUtils::UnitsToName(c.to));
        EXPECT_DOUBLE_EQ(*hour.Temperature, c.temperature) << name;
        EXPECT_DOUBLE_EQ(*hour.Visibility, c.visibility) << name;
        EXPECT_DOUBLE_EQ(*hour.WindSpeed, c.wind) << name;
        // A value that was not set has to remain unset; a missing temperature must not be
        // converted into a number.
        EXPECT_FALSE(hour.TemperatureFeelsLike);
    }
    EXPECT_EQ(ForecastUtils::NameToUnits("uk"), UK);
    // Capital letters are not accepted, and a name that isn't found gives no units instead of a
    // default.
    EXPECT_EQ(ForecastUtils::NameToUnits("US"), std::nullopt);
}

TEST(Forecast, AnswersAreReadAndWrittenBack) {
    // FromDictionary looks for the forecast under "data", and ToDictionary writes it back under
    // the same key.
    const Json answer = {{"data", ServerAnswer("2026-07-17", "2026-07-18")}};
    const auto forecast = ForecastData::FromDictionary(answer, ForecastUnits::CA);
    ASSERT_TRUE(forecast && forecast->Daily);
    EXPECT_EQ(forecast->Latitude, 55.751);
    EXPECT_EQ(forecast->LightPollution, 0.4);
    EXPECT_EQ(forecast->Daily->size(), 2u);
    const ForecastCurrentData& hour = forecast->Daily->front().Hourly->at(5);
    EXPECT_EQ(hour.DateTime, Utc("2026-07-17 05:00:00Z"));
    EXPECT_EQ(hour.CloudCover, 0.75);
    EXPECT_EQ(hour.Humidity, 40);
    // The answer has no wind direction, and an absent field is left empty rather than zero.
    EXPECT_FALSE(hour.WindDirection);

    // Going through text and back makes the comparisons below apply to what a file can really
    // hold.
    const Json written = RequireJson(JsonText(forecast->ToDictionary()));
    // Cloud cover goes back to a percentage; if 0.75 were written as it is, the next reading would
    // make 0.0075 of it.
    EXPECT_EQ(written["data"]["weatherForecast"]["dailyForecast"][0]["hourlyForecast"][5]["cloudCover"], 75);
    // No units are passed here, because the written form carries them itself.
    const auto again = ForecastData::FromDictionary(written);
    ASSERT_TRUE(again);
    EXPECT_EQ(again->Units, ForecastUnits::CA);
    EXPECT_EQ(again->ToDictionary(), written);

    Json broken = answer;
    // A forecast that lacks half of its place is refused as a whole.
    broken["data"]["weatherForecast"].erase("longitude");
    EXPECT_FALSE(ForecastData::FromDictionary(broken, ForecastUnits::CA));
    EXPECT_FALSE(ForecastData::FromDictionary(answer));  // it doesn't name its units
}

TEST(Forecast, ADayHasItsHoursAndTheNextMidnight) {
    const auto forecast =
        *ForecastData::FromDictionary({{"data", ServerAnswer("2026-07-17", "2026-07-18")}}, ForecastUnits::CA);
    const auto midnight = Utc("2026-07-17");
    const auto hours = ForecastUtils::GetHourlyForecast(forecast, midnight, ForecastUnits::SI);
    // Both ends of the day count: 24 hours of the 17th and 00:00 of the 18th, which comes from the
    // second day's list.
    ASSERT_EQ(hours.size(), 25u);
    EXPECT_EQ(hours.back().DateTime, midnight + 24h);
    EXPECT_EQ(*hours.front().WindSpeed, 10);
    // The midnight of another zone; a moment's inaccuracy.
    EXPECT_EQ(ForecastUtils::GetHourlyForecast(forecast, midnight - 3h, ForecastUnits::SI).size(), 22u);
    // The window above runs from 21:00 on the 16th, where there is no data, to 21:00 on the 17th
    // inclusive, so hours 0 to 21 make 22. Here the first hour lies 59 seconds before the window
    // and is still taken, which keeps the count at 25.
    EXPECT_EQ(ForecastUtils::GetHourlyForecast(forecast, midnight + 59s, ForecastUnits::SI).size(), 25u);
    EXPECT_TRUE(ForecastUtils::GetHourlyForecast(forecast, midnight + 72h, ForecastUnits::SI).empty());

    // A day also answers for a moment less than 24 hours before its start: 01:00 on the 16th gets
    // the 17th, 00:00 on the 16th gets nothing. The maximum of 20 degrees becomes 20 * 1.8 + 32 =
    // 68.
    EXPECT_EQ(*ForecastUtils::GetDailyForecast(forecast, midnight - 23h, ForecastUnits::US)->TemperatureMax, 68);
    EXPECT_FALSE(ForecastUtils::GetDailyForecast(forecast, midnight - 24h, ForecastUnits::US));
}

class ForecastSourceTest : public ServerTest {
protected:
    // Noon of the first day puts the present inside the forecast and makes file ages independent
    // of when the tests run. A test may replace the answer or the time afterwards.
    ForecastSourceTest() {
        Global<Engine::Clock>().SetUtc(Utc("2026-07-17T12:00Z"));
        server_.SetAnswer("GetWeatherForecastAndLightPollution", ServerAnswer("2026-07-17", "2026-07-18"));
    }

    // Answer supplies the callback and returns what it receives. The empty moment asks for the
    // current forecast.
    std::optional<ForecastData> Download() {
        return ServerTest::Answer<std::optional<ForecastData>>(
            [&](auto done) { source_.DownloadForecast({}, 55.751, 37.617, done); });
    }
    static std::optional<StargazingIndexParams> DownloadParams() {
        return ServerTest::Answer<std::optional<StargazingIndexParams>>(
            [](auto done) { StargazingIndexParams::Download(done); });
    }

    ForecastDataSource source_{states_};
};

TEST_F(ForecastSourceTest, AnAnswerIsKeptForAnHour) {
    EXPECT_FALSE(ForecastDataSource::IsActualForecastDataInCache({}, 55.751, 37.617));
    const auto forecast = Download();
    ASSERT_TRUE(forecast);
    EXPECT_EQ(*forecast->Daily->front().Hourly->front().WindSpeed, 10);  // metres a second
    EXPECT_EQ(server_.Asked("GetWeatherForecastAndLightPollution").back(),
              Json({{"latitude", 55.751}, {"longitude", 37.617}}));
    // The file name has the coordinates rounded to two decimals, 37.617 to 37.62, so places that
    // round alike share a file. An empty moment becomes "now".
    const std::string path = data_ / "cache/forecast_v2/forecast_55.75_37.62_now.json";
    ASSERT_TRUE(Engine::Files::Exists(path));
    EXPECT_EQ(source_.LoadCachedForecast({}, 55.751, 37.617)->ToDictionary(), forecast->ToDictionary());

    auto& clock = Global<Engine::Clock>();
    const auto now = clock.Utc();
    clock.SetUtc(now + 59min);
    EXPECT_TRUE(ForecastDataSource::IsActualForecastDataInCache({}, 55.751, 37.617));
    // The age has to lie between zero and an hour: 61 minutes is too old, and at minus one minute
    // the file would come from the future.
    for (const auto later : {61min, -1min}) {  // or the clock ran ahead
        clock.SetUtc(now + later);
        EXPECT_FALSE(ForecastDataSource::IsActualForecastDataInCache({}, 55.751, 37.617));
    }
    // What was foretold for a day that is over by now cannot change any more.
    Engine::Files::Write(ForecastDataSource::CombineForecastDataPath(now - 30h, 1, 2), "{}");
    // A forecast for 06:00 on the 16th still counts two days later, far beyond the hour granted to
    // a current one. The bare "{}" is enough, as this check needs no readable forecast.
    clock.SetUtc(now + 48h);
    EXPECT_TRUE(ForecastDataSource::IsActualForecastDataInCache(now - 30h, 1, 2));
    // The limit is in days: 48 hours is less than 3 days and the file stays, 84 hours is 3.5 days
    // and it goes.
    ForecastDataSource::DeleteOldData(3);
    EXPECT_TRUE(Engine::Files::Exists(path));
    clock.SetUtc(now + 84h);
    ForecastDataSource::DeleteOldData(3);
    EXPECT_FALSE(Engine::Files::Exists(path));
}

TEST_F(ForecastSourceTest, TheWeatherIsKnownWhereTheLightPollutionIsNot) {
    Json answer = ServerAnswer("2026-07-17", "2026-07-18");
    answer["lightPollution"] = nullptr;
    server_.SetAnswer("GetWeatherForecastAndLightPollution", answer);
    const auto forecast = Download();
    ASSERT_TRUE(forecast);
    EXPECT_FALSE(forecast->LightPollution);

    // A server without any weather leaves the last one.
    answer["weatherForecast"] = nullptr;
    server_.SetAnswer("GetWeatherForecastAndLightPollution", answer);
    EXPECT_FALSE(Download());
    // An answer without weather counts as no forecast and must not replace the file that the first
    // download stored.
    EXPECT_TRUE(source_.LoadCachedForecast({}, 55.751, 37.617));
}

TEST_F(ForecastSourceTest, AFailureIsToldOnce) {
    server_.SetTrouble(StandInServer::Trouble::Errors, "GetWeatherForecastAndLightPollution");
    EXPECT_FALSE(Download());
    EXPECT_FALSE(Engine::Files::Exists(ForecastDataSource::CombineForecastDataPath({}, 55.751, 37.617)));
    // Only the current forecast can be had.
    int answers = 0;
    // A sum of exactly 1 means one call with nothing: a forecast would add 100, and a second empty
    // call would make 2. It is checked at once, so the refusal has to arrive before
    // DownloadForecast returns.
    source_.DownloadForecast(Utc("2026-07-16"), 1, 2, [&](const auto& forecast) { answers += forecast ? 100 : 1; });
    EXPECT_EQ(answers, 1);
}

TEST_F(ForecastSourceTest, APlaceGetsItsRatingFromTheServerAndAgainFromTheFile) {
    StargazingIndexCalculator calculator(states_);
    const std::string file = ForecastDataSource::CombineForecastDataPath({}, 55.751, 37.617);
    // The first round downloads and stores, the second reads the stored file and then damages it,
    // and the third finds it unreadable and has to download again. The two requests counted below
    // prove that the second round asked nobody.
    for (const char* source : {"the server", "the file", "the server again"}) {
        const auto index = ServerTest::Answer<std::optional<StargazingIndex>>(
            [&](auto done) { calculator.UpdateDataAndCalc(0, 0, std::make_shared<StillSky>(), done); });
        ASSERT_TRUE(index) << source;
        EXPECT_EQ(index->Cloudiness, 0.75) << source;
        EXPECT_EQ(index->MagicValue, 18) << source;
        if (source == std::string("the file")) Engine::Files::Write(file, "{");
    }
    EXPECT_EQ(server_.Asked("GetWeatherForecastAndLightPollution").size(), 2u);

    // Without asking anybody: whether that is the best there is, and the same from a file.
    for (const bool isDefault : {false, true}) {
        // With isDefault the forecast's clouds are ignored and reported as 0, and the result is
        // marked as not actual. Light pollution is still taken from the stored forecast.
        const auto [index, isActual] = calculator.CalcForCache(0, 0, StillSky(), {}, isDefault);
        ASSERT_TRUE(index);
        EXPECT_EQ(isActual, !isDefault);
        EXPECT_EQ(index->LightPollution, 0.4);
        EXPECT_EQ(index->Cloudiness, isDefault ? 0 : 0.75);
        const auto again = StargazingIndex::FromDictionary(RequireJson(JsonText(index->ToDictionary())));
        ASSERT_TRUE(again);
        EXPECT_EQ(again->MagicValue, index->MagicValue);
    }
}

TEST_F(ForecastSourceTest, ParametersAreFetchedOnceADay) {
    // One changed value tells the server's parameters from the built-in ones.
    StargazingIndexParams changed = StargazingIndexParams::CreateDefault();
    changed.CloudinessDefault = 0.5;
    Json file = changed.ToDictionary();
    EXPECT_EQ(StargazingIndexParams::FromDictionary(RequireJson(JsonText(file))), changed);
    server_.SetFile("/StargazingIndex/StargazingIndexParams.json", JsonText(file));
    // The server's address is read from the settings in the read-only folder, so both must be in
    // place before the first download.
    Engine::Files::Write(data_ / "settings.json", "{\"serverUrl\": \"" + server_.Address("") + "\"}");
    Global<Engine::Folders>().SetReadOnlyData(data_.Path());

    int together = 0;
    // This download is not waited for. The next one starts meanwhile and shares its request: both
    // callbacks get the parameters, but the server is asked once.
    StargazingIndexParams::Download([&](const auto& params) { together += params == changed; });
    EXPECT_EQ(DownloadParams(), changed);
    EXPECT_EQ(together, 1);
    EXPECT_EQ(server_.Requests().size(), 1u);
    auto& clock = Global<Engine::Clock>();
    const auto now = clock.Utc();
    // At 23 hours the file is still good and the count stays at 1; at 25 hours it is asked for
    // again.
    clock.SetUtc(now + 23h);
    EXPECT_EQ(DownloadParams(), changed);
    EXPECT_EQ(server_.Requests().size(), 1u);
    clock.SetUtc(now + 25h);
    EXPECT_EQ(DownloadParams(), changed);
    EXPECT_EQ(server_.Requests().size(), 2u);
    clock.SetUtc(now);  // it ran ahead
    // The last fetch now lies 25 hours in the future, so the file is fetched anew instead of being
    // kept until the clock catches up.
    EXPECT_EQ(DownloadParams(), changed);
    EXPECT_EQ(server_.Requests().size(), 3u);

    // What was damaged meanwhile is not there for a day, though the server says that nothing has changed.
    clock.SetUtc(now + 25h);
    Engine::Files::Write(StargazingIndexParams::CombineParamsPath(), "{");
    // The damage costs one answer: this call yields nothing, and the next has the parameters again
    // with the clock unmoved.
    EXPECT_FALSE(DownloadParams());
    EXPECT_EQ(DownloadParams(), changed);
}

TEST(UtcText, ReadsMomentsAsServersWriteThem) {
    // An empty expectation means that the text is refused. An offset is subtracted, so 18:30+01:00
    // is 17:30 UTC and 23:00-0130 is 00:30 of the next day, here 1 March after a leap day. Without
    // an offset the time is taken as UTC, and fractions of a second don't show in the result.
    const std::pair<const char*, const char*> kCases[] = {
        {"2026-12-23T18:30:00.250+01:00", "2026-12-23 17:30:00Z"},
        {"2026-12-23 18:30", "2026-12-23 18:30:00Z"},
        {"2026-12-23", "2026-12-23 00:00:00Z"},
        {"2024-02-29T23:00:00-0130", "2024-03-01 00:30:00Z"},
        {"2026-02-29", ""},
        {"2026-12-23T25:00Z", ""},
        {"2026-12-23T18:30:00Zz", ""},
        {"", ""},
        {"tomorrow", ""},
    };
    for (const auto& [text, expected] : kCases) {
        const auto time = UtcText::Parse(text);
        EXPECT_EQ(time ? UtcText::Format(*time) : "", expected) << text;
    }
}

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
