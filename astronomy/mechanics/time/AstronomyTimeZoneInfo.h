#pragma once

#include <chrono>
#include <optional>
#include <string>

namespace Tovu {

// A time zone of the system's database: a small value, UTC unless it says otherwise.
//
//   const auto berlin = AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Berlin");
//   if (berlin) AstroDate(2451545.0, *berlin).hour;  // 13
class AstronomyTimeZoneInfo {
public:
    AstronomyTimeZoneInfo() = default;
    static AstronomyTimeZoneInfo Utc() { return {}; }
    // Where the device is now; UTC when nobody knows.
    static AstronomyTimeZoneInfo Local();
    static std::optional<AstronomyTimeZoneInfo> FindSystemTimeZoneById(const std::string& id);

    // Local time minus UTC. Times before the clocks of a country were set alike have offsets with seconds, which are
    // dropped.
    std::chrono::minutes GetUtcOffset(std::chrono::sys_seconds utc) const;
    // A time that the clocks show twice is the first of the two. One that they skip counts on from before the gap:
    // when they jump from 0:00 to 1:00, then 0:00 is the moment of the jump and 0:30 is 1:30.
    std::chrono::minutes GetUtcOffset(std::chrono::local_seconds wallClock) const;

    // The identifier, "UTC" for UTC.
    std::string ToString() const;
    friend bool operator==(const AstronomyTimeZoneInfo&, const AstronomyTimeZoneInfo&) = default;

private:
    struct Zone;
    explicit AstronomyTimeZoneInfo(const Zone* zone) : zone_(zone) {}

    const Zone* zone_ = nullptr;  // one for each identifier, for as long as the process lives; none for UTC
};

}  // namespace Tovu
