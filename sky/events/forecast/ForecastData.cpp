/*
 * Carries weather forecasts between JSON and records, converts their units, and picks out days and
 * hours. VisitMembers names the simple members of each record; ReadMembers and WriteMembers go
 * through those names, while the FromDictionary and ToDictionary methods add dates, coordinates
 * and the nesting of hours in days in a forecast. A bad element is left out of its list without
 * failing the whole. Only ForecastData knows the units of the numbers, so its parts have to be
 * converted along with it.
 */
#include "sky/events/forecast/ForecastData.h"

#include <algorithm>
#include <chrono>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/UtcText.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using ForecastUtils::Conversion;
using JsonHelper::Member;

// Each record names its members once, for reading and for writing.
template <class Record, class Visitor>
void VisitMembers(Record& record,
                  Visitor&& member) requires std::same_as<std::remove_const_t<Record>, ForecastCurrentData> {
    // A member added here is both read and written without further code, provided it is an
    // optional number or text. Renaming a key loses that value in texts written before.
    member("temp", record.Temperature);
    member("tempFeelsLike", record.TemperatureFeelsLike);
    member("weatherIconId", record.Icon);
    member("windSpeed", record.WindSpeed);
    member("windDirection", record.WindDirection);
    member("windDirectionDegree", record.WindDirectionDegree);
    member("humidity", record.Humidity);
    member("visibility", record.Visibility);
    member("cloudCover", record.CloudCover);
}

template <class Record, class Visitor>
void VisitMembers(Record& record,
                  Visitor&& member) requires std::same_as<std::remove_const_t<Record>, ForecastDayData> {
    // The hours are missing here because they are a list, which the record's own FromDictionary
    // and ToDictionary handle.
    member("minTemp", record.TemperatureMin);
    member("maxTemp", record.TemperatureMax);
    member("avgTemp", record.TemperatureAvg);
}

template <class Record, class Visitor>
void VisitMembers(Record& record, Visitor&& member) requires std::same_as<std::remove_const_t<Record>, ForecastData> {
    // Coordinates are not here, since a forecast can't do without them and FromDictionary has to
    // check them.
    member("timezone", record.Timezone);
    member("offset", record.Offset);
}

template <class Record>
void ReadMembers(const Json& dictionary, Record& record) {
    // The member's type decides how it is read: optional doubles through GetDouble, the rest as
    // text. A text that is missing or of another type leaves the member as it was.
    VisitMembers(record, [&](const char* key, auto& value) {
        if constexpr (std::is_same_v<std::remove_reference_t<decltype(value)>, std::optional<double>>) {
            value = JsonHelper::GetDouble(dictionary, key);
        } else if (const Json& text = Member(dictionary, key); text.is_string()) {
            value = text.template get<std::string>();
        }
    });
}

template <class Record>
void WriteMembers(const Record& record, Json& dictionary) {
    // A member without a value is written as null, so its key is there in any case.
    VisitMembers(record, [&](const char* key, const auto& value) { dictionary[key] = value ? Json(*value) : Json(); });
}

// Of what has a date; nothing without one.
template <class Record>
std::optional<Record> ReadDated(const Json& dictionary) {
    const Json& date = Member(dictionary, "dateTime");
    const auto time = date.is_string() ? UtcText::Parse(date.get_ref<const std::string&>()) : std::nullopt;
    // Days and hours are later found by their date, so a record without a readable one is given
    // up.
    if (!time) return std::nullopt;
    Record record;
    record.DateTime = *time;
    ReadMembers(dictionary, record);
    return record;
}

template <class Record>
std::optional<std::vector<Record>> ReadList(const Json& list) {
    // No list and an empty list are different things: what is no array gives nothing, an empty
    // array gives an empty vector. Writing keeps them apart by leaving out the key when there is
    // no list.
    if (!list.is_array()) return std::nullopt;
    std::vector<Record> records;
    for (const Json& element : list) {
        // Rejected elements are skipped, so the result can be shorter than the array.
        if (auto record = Record::FromDictionary(element)) records.push_back(*std::move(record));
    }
    return records;
}

template <class Record>
Json WriteList(const std::vector<Record>& records) {
    Json list = Json::array();
    for (const Record& record : records) list.push_back(record.ToDictionary());
    return list;
}

}  // namespace

std::optional<ForecastCurrentData> ForecastCurrentData::FromDictionary(const Json& dictionary) {
    auto record = ReadDated<ForecastCurrentData>(dictionary);
    // The JSON has percent and the record a fraction: 40 becomes 0.4. ToDictionary turns it back,
    // so the two must change together.
    if (record && record->CloudCover) *record->CloudCover /= 100;
    return record;
}

Json ForecastCurrentData::ToDictionary() const {
    Json dictionary = {{"dateTime", UtcText::Format(DateTime)}};
    WriteMembers(*this, dictionary);
    // Replaces the fraction that WriteMembers has just stored, and so has to come after it.
    if (CloudCover) dictionary["cloudCover"] = *CloudCover * 100;
    return dictionary;
}

// Converts in place, and the record doesn't remember its units: a second call with the same pair
// would convert the numbers again. Humidity, cloud cover and the wind's direction stay as they
// are.
void ForecastCurrentData::ConvertSystemOfUnits(ForecastUnits current, ForecastUnits target) {
    const Conversion conversion(current, target);
    Conversion::Apply(conversion.temperature, Temperature);
    Conversion::Apply(conversion.temperature, TemperatureFeelsLike);
    Conversion::Apply(conversion.visibility, Visibility);
    Conversion::Apply(conversion.windSpeed, WindSpeed);
}

std::optional<ForecastDayData> ForecastDayData::FromDictionary(const Json& dictionary) {
    auto day = ReadDated<ForecastDayData>(dictionary);
    if (day) day->Hourly = ReadList<ForecastCurrentData>(Member(dictionary, "hourlyForecast"));
    return day;
}

Json ForecastDayData::ToDictionary() const {
    Json dictionary = {{"dateTime", UtcText::Format(DateTime)}};
    WriteMembers(*this, dictionary);
    if (Hourly) dictionary["hourlyForecast"] = WriteList(*Hourly);
    return dictionary;
}

void ForecastDayData::ConvertSystemOfUnits(ForecastUnits current, ForecastUnits target) {
    const Conversion conversion(current, target);
    for (auto* temperature : {&TemperatureMin, &TemperatureMax, &TemperatureAvg})
        Conversion::Apply(conversion.temperature, *temperature);
    if (!Hourly) return;
    // The hours were in the same units as their day and must follow it, or the two would disagree.
    for (ForecastCurrentData& hour : *Hourly) hour.ConvertSystemOfUnits(current, target);
}

// For JSON whose units the caller knows. They are only noted, and no number is converted.
// Coordinates are the one thing that must be there; the current conditions, the days and the rest
// may be missing.
std::optional<ForecastData> ForecastData::FromDictionary(const Json& dictionary, ForecastUnits units) {
    const Json& data = Member(dictionary, "data");
    const Json& forecast = Member(data, "weatherForecast");
    const auto latitude = JsonHelper::GetDouble(forecast, "latitude");
    const auto longitude = JsonHelper::GetDouble(forecast, "longitude");
    if (!latitude || !longitude) return std::nullopt;
    ForecastData result;
    result.Latitude = *latitude;
    result.Longitude = *longitude;
    result.Units = units;
    ReadMembers(forecast, result);
    // Stands beside weatherForecast in data, not inside it.
    result.LightPollution = JsonHelper::GetDouble(data, "lightPollution");
    result.Currently = ForecastCurrentData::FromDictionary(Member(forecast, "currentConditions"));
    result.Daily = ReadList<ForecastDayData>(Member(forecast, "dailyForecast"));
    return result;
}

// Reads what ToDictionary writes, which names its units next to the data. Without a known name the
// numbers would have no meaning, so there is no result.
std::optional<ForecastData> ForecastData::FromDictionary(const Json& dictionary) {
    const Json& name = Member(dictionary, "units");
    const auto units = name.is_string() ? ForecastUtils::NameToUnits(name.get_ref<const std::string&>()) : std::nullopt;
    return units ? FromDictionary(dictionary, *units) : std::nullopt;
}

Json ForecastData::ToDictionary() const {
    Json forecast = {{"latitude", Latitude}, {"longitude", Longitude}};
    WriteMembers(*this, forecast);
    // Missing current conditions are written as null, whereas a missing list of days leaves out
    // its key.
    forecast["currentConditions"] = Currently ? Currently->ToDictionary() : Json();
    if (Daily) forecast["dailyForecast"] = WriteList(*Daily);
    Json data = {{"weatherForecast", std::move(forecast)}};
    data["lightPollution"] = LightPollution ? Json(*LightPollution) : Json();
    return {{"units", ForecastUtils::UnitsToName(Units)}, {"data", std::move(data)}};
}

void ForecastData::ConvertSystemOfUnits(ForecastUnits target) {
    if (Currently) Currently->ConvertSystemOfUnits(Units, target);
    if (Daily) {
        for (ForecastDayData& day : *Daily) day.ConvertSystemOfUnits(Units, target);
    }
    // Set last, because the parts above are converted from the old units.
    Units = target;
}

namespace ForecastUtils {

using namespace std::chrono_literals;

std::optional<ForecastDayData> GetDailyForecast(const ForecastData& forecast, Engine::Clock::TimePoint day,
                                                ForecastUnits units) {
    if (!forecast.Daily) return std::nullopt;
    // Takes the first day less than 24 hours away in either direction, not the nearest. With
    // entries at midnight of the 1st and the 2nd, 18:00 on the 1st finds the 1st, though the 2nd
    // is only 6 hours off. An entry exactly 24 hours away doesn't count, so midnight of the 2nd
    // finds the 2nd.
    const auto found = std::ranges::find_if(
        *forecast.Daily, [&](const ForecastDayData& data) { return std::chrono::abs(data.DateTime - day) < 24h; });
    if (found == forecast.Daily->end()) return std::nullopt;
    // A copy, so that the forecast keeps its own units.
    ForecastDayData data = *found;
    data.ConvertSystemOfUnits(forecast.Units, units);
    return data;
}

std::vector<ForecastCurrentData> GetHourlyForecast(const ForecastData& forecast, Engine::Clock::TimePoint day,
                                                   ForecastUnits units) {
    // On the hour, 0 to 24 make 25 entries, so this limit cuts only lists with shorter steps.
    constexpr std::size_t kMost = 26;
    // The hours of all days in one row, since 24 hours from a moment usually reach into the next
    // day's list. The pointers stay valid because the forecast isn't changed here.
    std::vector<const ForecastCurrentData*> hours;
    if (forecast.Daily) {
        for (const ForecastDayData& data : *forecast.Daily) {
            if (!data.Hourly) continue;
            for (const ForecastCurrentData& hour : *data.Hourly) hours.push_back(&hour);
        }
    }
    // A binary search, which needs the hours in ascending order across all days. An hour that
    // began 59 seconds before the moment still counts, one of exactly 60 seconds before doesn't.
    const auto first = std::ranges::partition_point(
        hours, [&](const ForecastCurrentData* hour) { return hour->DateTime - day <= -60s; });
    std::vector<ForecastCurrentData> found;
    for (auto hour = first; hour != hours.end() && hour - first < static_cast<std::ptrdiff_t>(kMost); ++hour) {
        // The far end has a minute to spare as well: 24:01 after the moment is in, 25:00 is out.
        if (const auto after = (*hour)->DateTime - day; after < -60s || after > 24h + 60s) continue;
        found.push_back(**hour);
        found.back().ConvertSystemOfUnits(forecast.Units, units);
    }
    return found;
}

}  // namespace ForecastUtils
}  // namespace Tovu::Sky::SkyCalculator
