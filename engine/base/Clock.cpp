/*
 * Takes time from the steady clock, or from the frames alone when the step is fixed. NextFrame
 * measures the time since the last frame began and adds it to the running time. Utc() is the
 * system's time, or the one that was set, moved on by RealTime().
 */
#include "engine/base/Clock.h"

#include <cctz/time_zone.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>

namespace Engine {

namespace {

// Where nothing else is set, the system's zone is a link into the database: its target names the zone.
std::string SystemTimeZone() {
    const std::string name = cctz::local_time_zone().name();
    std::error_code error;
    // For what is no link the error is filled instead of thrown and the target is empty, so the
    // name stays as it is.
    const std::string target = std::filesystem::read_symlink(name, error).string();
    const std::string folder = "/zoneinfo/";
    const std::size_t at = target.find(folder);
    // /usr/share/zoneinfo/Europe/Berlin gives Europe/Berlin.
    return at == std::string::npos ? name : target.substr(at + folder.size());
}

std::chrono::microseconds Microseconds(double seconds) {
    return std::chrono::microseconds(std::llround(seconds * 1e6));
}

}  // namespace

Clock::Clock() : timeZone_(SystemTimeZone()) {}

double Clock::RealTime() const {
    if (HasFixedStep()) return runningTime_;
    return std::chrono::duration<double>(Steady::now() - start_).count() + 1e-3;
}

Clock::TimePoint Clock::Utc() const {
    const TimePoint start = utcAtStart_;
    if (start != kFollowsSystem) return start + Microseconds(RealTime());
    return std::chrono::time_point_cast<std::chrono::microseconds>(std::chrono::system_clock::now());
}

void Clock::SetUtc(TimePoint utc) {
    // Taken back to the real time 0: Utc() adds RealTime() again, so the time goes on from the one
    // set.
    utcAtStart_ = utc - Microseconds(RealTime());
}

double Clock::JulianDate() const {
    // The Unix epoch is 2440587.5, as Julian days begin at noon.
    return 2440587.5 + static_cast<double>(Utc().time_since_epoch().count()) / 86400e6;
}

std::chrono::seconds Clock::UtcOffset(TimePoint utc) const {
    cctz::time_zone zone;
    cctz::load_time_zone(timeZone_, &zone);
    return std::chrono::seconds(zone.lookup(utc).offset);
}

void Clock::NextFrame() {
    const double last = std::exchange(frameBegin_, RealTime());
    // After a standstill of 5 seconds the running time grows by only a third of a second.
    const double step = HasFixedStep() ? fixedStep_.load() : std::min(frameBegin_ - last, kLongestFrame);
    frameTime_ = static_cast<float>(step);
    runningTime_ = runningTime_ + step;
    ++frameNumber_;
}

}  // namespace Engine
