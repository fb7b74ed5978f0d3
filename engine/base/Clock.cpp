#include "engine/base/Clock.h"

#include <cctz/time_zone.h>

#include <algorithm>
#include <filesystem>
#include <utility>

namespace Engine {

namespace {

// Where nothing else is set, the system's zone is a link into the database: its target names the zone.
std::string SystemTimeZone() {
    const std::string name = cctz::local_time_zone().name();
    std::error_code error;
    const std::string target = std::filesystem::read_symlink(name, error).string();
    const std::string folder = "/zoneinfo/";
    const std::size_t at = target.find(folder);
    return at == std::string::npos ? name : target.substr(at + folder.size());
}

}  // namespace

Clock::Clock() : timeZone_(SystemTimeZone()) {}

double Clock::RealTime() const {
    if (HasFixedStep()) return runningTime_;
    return std::chrono::duration<double>(Steady::now() - start_).count() + 1e-3;
}

Clock::TimePoint Clock::Utc() const {
    using std::chrono::microseconds;
    if (!utcIsSet_) return std::chrono::time_point_cast<microseconds>(std::chrono::system_clock::now());
    return utcAtSetting_ + microseconds(static_cast<std::int64_t>((RealTime() - realTimeAtSetting_) * 1e6));
}

void Clock::SetUtc(TimePoint utc) {
    utcIsSet_ = true;
    utcAtSetting_ = utc;
    realTimeAtSetting_ = RealTime();
}

double Clock::JulianDate() const {
    return 2440587.5 + static_cast<double>(Utc().time_since_epoch().count()) / 86400e6;
}

std::chrono::seconds Clock::UtcOffset(TimePoint utc) const {
    cctz::time_zone zone;
    cctz::load_time_zone(timeZone_, &zone);
    return std::chrono::seconds(zone.lookup(utc).offset);
}

void Clock::NextFrame() {
    const double last = std::exchange(frameBegin_, RealTime());
    const double step = HasFixedStep() ? fixedStep_ : std::min(frameBegin_ - last, kLongestFrame);
    frameTime_ = static_cast<float>(step);
    runningTime_ += step;
    ++frameNumber_;
}

}  // namespace Engine
