/*
 * Turns a reminder into a dictionary of texts and back, and writes the texts that the phone shows
 * for it. UserInfo writes the dictionary and the second constructor reads it, so their keys and
 * formats have to change together. The small readers at the top throw when a value is missing or
 * wrong. The two static readers catch that and answer with nothing, which the constructor turns
 * into an exception again, so a caller gets either a whole reminder or an error.
 */
#include "app/screens/reminders/Notification.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <cmath>
#include <stdexcept>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "sky/catalog/places/TimeZoneMap.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Quenvar {
namespace {

using Place = LocationService::Location;

constexpr double kLastDate = 5373484;  // at the end of the year 9999

// What is no number would make the whole reminder unreadable.
std::string Write(double value) {
    return Engine::FormatNumber(std::isfinite(value) ? value : 0);
}
std::string Write(float value) {
    return fmt::format("{:.7g}", std::isfinite(value) ? value : 0);
}

Json TextOrNull(const std::string& text) {
    return text.empty() ? Json() : Json(text);
}

std::string ReadText(const Json& json, const char* key) {
    // A missing key throws in at(), whereas a value that is there but gives no text reads as
    // empty. TextOrNull is the other half: it writes an empty text as null.
    return Sky::JsonHelper::ParseString(json.at(key)).value_or("");
}

double ReadNumber(const Json& json, const char* key) {
    const auto number = Sky::JsonHelper::ParseDouble(json.at(key));
    if (!number) throw std::invalid_argument(std::string(key) + " is not a number");
    return *number;
}

double ReadAngle(const Json& json, const char* key, double most) {
    const double angle = ReadNumber(json, key);
    // Asked this way round so that NaN, for which no comparison holds, is refused as well.
    // Longitudes come with a limit of 360, so both ways of counting pass, from -180 to 180 and
    // from 0 to 360.
    if (!(std::abs(angle) <= most)) throw std::out_of_range(std::string(key) + " is not on the Earth");
    return angle;
}

bool ReadBool(const Json& json, const char* key) {
    const Json& value = json.at(key);
    if (value.is_boolean()) return value.get<bool>();
    // Capitals do not matter, so "true" reads like "True". A number is neither a boolean nor a
    // text and throws in get.
    const std::string text = InCapitals(value.get<std::string>());
    if (text != "TRUE" && text != "FALSE") throw std::invalid_argument(std::string(key) + " is neither True nor False");
    return text == "TRUE";
}

// The result refers into the dictionary and is good only as long as that lives.
const std::string& Member(const UserInfo& userInfo, const char* key) {
    const auto found = userInfo.find(key);
    if (found == userInfo.end()) throw std::out_of_range(std::string("there is no ") + key);
    return found->second;
}

double ReadDate(const std::string& text) {
    const auto jd = Sky::JsonHelper::ParseDouble(text);
    if (!jd || !(*jd >= 0 && *jd <= kLastDate)) throw std::invalid_argument("Jd is not a date: " + text);
    return *jd;
}

template <class T>
T Require(std::optional<T> value, const char* otherwise) {
    if (!value) throw std::invalid_argument(otherwise);
    return *std::move(value);
}

}  // namespace

Notification::Notification(std::string name, SkyParams param, const ResultItemData& data)
    : name_(std::move(name)), param_(std::move(param)), data_(data) {}

// Location and Data are JSON within a text, so each is parsed by itself. The time zone is looked
// up for the place, not taken from the dictionary as it is. The first value that is missing or out
// of range throws, and then there is no reminder at all.
Notification::Notification(int id, const Tovu::UserInfo& userInfo) : id_(id), name_(Member(userInfo, "Name")) {
    const double jd = ReadDate(Member(userInfo, "Jd"));
    const auto location = Require(UserInfoToLocation(ParseJson(Member(userInfo, "Location"))), "Location is null");
    data_ = Require(UserInfoToResultItemData(ParseJson(Member(userInfo, "Data"))), "Data is null");
    param_ = SkyParams(jd, location, Sky::TimeZoneOf(location));
}

// --- Texts

std::chrono::local_seconds Notification::Date() const {
    if (const auto date = TimeUtils::LocalDate(param_.Jd, param_.TimeZone)) return *date;
    // When the moment gives no date by the clocks of the place, the texts show the present time by
    // the phone's own zone.
    return *TimeUtils::LocalDate(TimeUtils::GetNowJD(), AstronomyTimeZoneInfo::Local());
}

std::string Notification::FormatTime() const {
    using Style = Formatters::DateTimeFormatterStyle;
    return Formatters::DateTimeFormatter::Format(CalendarTime(Date()), Style::Medium, Style::Short);
}

std::string Notification::FormatLocation() const {
    const Place& place = param_.Location;
    if (place.Name.empty()) return place.ToString(true);
    return place.Name + " (" + place.ToString(false) + ")";
}

// The name comes last: what the person wrote is no template.
LocalNotification Notification::Local(Engine::Clock::TimePoint fireDate) const {
    std::string body = Replace(Localization::Localize("NotificationBody"), "%TIME%", FormatTime());
    // A reminder named "%TIME%" keeps that name in the text, since the mark of the time has been
    // replaced before the name is put in.
    body = Replace(Replace(std::move(body), "%LOCATION%", FormatLocation()), "%NAME%", name_);
    return {id_, fireDate, std::move(body), Replace(Localization::Localize("NotificationTitle"), "%NAME%", name_),
            UserInfo()};
}

// --- The stored form

Tovu::UserInfo Notification::UserInfo() const {
    // A dictionary holds only texts, so Location and Data are packed into one each.
    // NotificationProvider finds a reminder among the phone's notifications by the exact texts of
    // Jd and Location: if these were written in another way, it would take those already scheduled
    // for different ones.
    return {{"Name", name_},
            {"Jd", Write(param_.Jd)},
            {"Location", JsonText(LocationToUserInfo(param_.Location))},
            {"Data", JsonText(ResultItemDataToUserInfo(data_))}};
}

Json Notification::LocationToUserInfo(const Place& location) {
    return {{"Id", std::to_string(location.id)},       {"Name", TextOrNull(location.Name)},
            {"Search", TextOrNull(location.Search)},   {"TimeZone", TextOrNull(location.TimeZone)},
            {"Country", TextOrNull(location.Country)}, {"Latitude", Write(location.Latitude)},
            {"Longitude", Write(location.Longitude)},  {"Altitude", Write(location.Altitude)}};
}

Json Notification::ResultItemDataToUserInfo(const ResultItemData& data) {
    return {{"Jd", Write(data.jd)},
            {"SunAlt", Write(data.sunAlt)},
            {"SunAz", Write(data.sunAz)},
            {"SunShadowRatio", Write(data.sunShadowRatio)},
            {"MoonAlt", Write(data.moonAlt)},
            {"MoonAz", Write(data.moonAz)},
            {"MoonIllumination", Write(data.moonIllumination)},
            {"MilkyWayAlt", Write(data.milkyWayAlt)},
            {"MilkyWayAz", Write(data.milkyWayAz)},
            {"MilkyWayVisibility", data.milkyWayVisibility ? "True" : "False"}};
}

std::optional<Place> Notification::UserInfoToLocation(const Json& json) {
    try {
        const auto id = Sky::JsonHelper::ParseInt(json.at("Id"));
        return Place(Require(id, "Id is not a number"), ReadText(json, "Name"), ReadText(json, "Search"),
                     ReadText(json, "TimeZone"), ReadText(json, "Country"), ReadAngle(json, "Latitude", 90),
                     ReadAngle(json, "Longitude", 360), ReadNumber(json, "Altitude"));
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("Notification.UserInfoToLocation: ") + error.what());
        return std::nullopt;
    }
}

std::optional<ResultItemData> Notification::UserInfoToResultItemData(const Json& json) {
    try {
        // Only the figures of the sky are narrowed to float. Jd stays a double, because near
        // 2460000 a float can only step by a quarter of a day, which is six hours.
        const auto number = [&](const char* key) { return static_cast<float>(ReadNumber(json, key)); };
        return ResultItemData{ReadNumber(json, "Jd"),
                              number("SunAlt"),
                              number("SunAz"),
                              number("SunShadowRatio"),
                              number("MoonAlt"),
                              number("MoonAz"),
                              number("MoonIllumination"),
                              number("MilkyWayAlt"),
                              number("MilkyWayAz"),
                              ReadBool(json, "MilkyWayVisibility")};
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

}  // namespace Tovu::Quenvar
