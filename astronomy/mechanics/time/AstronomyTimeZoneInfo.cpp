/*
 * Finds zones in the cctz database by identifier and gives their offsets from UTC, for a moment or
 * for what the clocks show. A zone that was found stays in a table shared by the process, and a
 * value only points to its entry, so copies are cheap and equality compares pointers. UTC has no
 * entry: its pointer is null, and each query answers for it first.
 */
#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"

#include <cctz/time_zone.h>

#include <algorithm>
#include <iterator>
#include <memory>
#include <mutex>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu {

using std::chrono::duration_cast;
using std::chrono::minutes;
using std::chrono::seconds;

namespace {

// Names of the last years, which the database of an older phone does not have, and zones in it with the same clocks.
constexpr std::pair<std::string_view, const char*> kNewNames[] = {
    {"America/Ciudad_Juarez", "America/Denver"},
    {"America/Coyhaique", "America/Punta_Arenas"},
    {"America/Nuuk", "America/Godthab"},
    {"Asia/Qostanay", "Asia/Aqtobe"},
    {"Europe/Kyiv", "Europe/Kiev"},
    {"Pacific/Kanton", "Pacific/Enderbury"},
};

// The name itself goes first, so a database that has it uses its own rules. Zone keeps the name
// asked for: "Europe/Kyiv" stays that even with the rules of "Europe/Kiev", and the two are not
// equal.
bool Load(const std::string& id, cctz::time_zone& rules) {
    if (cctz::load_time_zone(id, &rules)) return true;
    const auto* found = std::ranges::find(kNewNames, id, [](const auto& name) { return name.first; });
    return found != std::end(kNewNames) && cctz::load_time_zone(found->second, &rules);
}

}  // namespace

struct AstronomyTimeZoneInfo::Zone {
    std::string id;
    cctz::time_zone rules;
};

AstronomyTimeZoneInfo AstronomyTimeZoneInfo::Local() {
    return FindSystemTimeZoneById(Engine::Global<Engine::Clock>().TimeZone()).value_or(Utc());
}

std::optional<AstronomyTimeZoneInfo> AstronomyTimeZoneInfo::FindSystemTimeZoneById(const std::string& id) {
    // Without this, UTC by name would differ from the default value.
    if (id == "UTC") return Utc();
    static std::mutex mutex;
    static std::unordered_map<std::string, std::unique_ptr<const Zone>> zones;
    const std::lock_guard lock(mutex);
    auto found = zones.find(id);
    if (found == zones.end()) {
        cctz::time_zone rules;
        // Failures are not stored, so an unknown name is looked up again at the next call.
        if (!Load(id, rules)) return std::nullopt;
        found = zones.emplace(id, std::make_unique<const Zone>(id, rules)).first;
    }
    return AstronomyTimeZoneInfo(found->second.get());
}

minutes AstronomyTimeZoneInfo::GetUtcOffset(std::chrono::sys_seconds utc) const {
    if (!zone_) return minutes(0);
    // The cast cuts towards zero: -1521 seconds become -25 minutes.
    return duration_cast<minutes>(seconds(zone_->rules.lookup(utc).offset));
}

minutes AstronomyTimeZoneInfo::GetUtcOffset(std::chrono::local_seconds wallClock) const {
    if (!zone_) return minutes(0);
    const seconds sinceEpoch = wallClock.time_since_epoch();
    // A default civil_second is 1970-01-01 0:00, the epoch of the wall clock too. In a gap `pre`
    // applies the old offset: 2:30, skipped between +1 and +2, gives 1:30 UTC and so 60 minutes.
    const auto utc = zone_->rules.lookup(cctz::civil_second() + sinceEpoch.count()).pre;
    return duration_cast<minutes>(sinceEpoch - utc.time_since_epoch());
}

std::string AstronomyTimeZoneInfo::ToString() const {
    return zone_ ? zone_->id : "UTC";
}

}  // namespace Tovu
