#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <string>

namespace Engine {

// The application's only source of time: Global<Clock>().
//
// It follows the system until somebody sets it. With a fixed step (pictures, tests) nothing moves but by frames, so
// that the same run gives the same times.
class Clock {
public:
    using TimePoint = std::chrono::time_point<std::chrono::system_clock, std::chrono::microseconds>;

    Clock();

    // However long the application stood still, as while its window was minimised, one frame takes no more of the
    // running time.
    static constexpr double kLongestFrame = 1 / 3.0;

    // Seconds of the present frame; seconds and frames since the start. The running time is never exactly 0.
    float FrameTime() const { return frameTime_; }
    double RunningTime() const { return runningTime_; }
    std::int64_t FrameNumber() const { return frameNumber_; }
    // Seconds since the start that also pass within a frame. Any thread may ask for this and for Utc().
    double RealTime() const;

    TimePoint Utc() const;
    void SetUtc(TimePoint utc);
    // Julian date of Utc().
    double JulianDate() const;
    // Less than a period ago. What a clock that ran ahead has dated into the future is not.
    bool IsRecent(TimePoint moment, std::chrono::seconds period) const {
        const auto age = Utc() - moment;
        return age.count() >= 0 && age < period;
    }

    // The zone of the device: an identifier of the zone database, at first the system's.
    const std::string& TimeZone() const { return timeZone_; }
    void SetTimeZone(std::string identifier) { timeZone_ = std::move(identifier); }
    // Local time minus UTC in the device's zone; 0 for a zone that nobody knows.
    std::chrono::seconds UtcOffset(TimePoint utc) const;
    std::chrono::seconds UtcOffset() const { return UtcOffset(Utc()); }

    // For the host: begins a frame, after the time that really passed or after a fixed step.
    void NextFrame();
    // The application stood still since the frame began, as it does under a dialog of the phone: that takes none of its
    // running time.
    void ForgetStandstill() { frameBegin_ = RealTime(); }
    void SetFixedStep(double seconds) { fixedStep_ = seconds; }
    bool HasFixedStep() const { return fixedStep_ > 0; }

private:
    using Steady = std::chrono::steady_clock;
    static constexpr TimePoint kFollowsSystem = TimePoint::min();

    Steady::time_point start_ = Steady::now();
    std::atomic<double> fixedStep_ = 0;
    float frameTime_ = 0;
    std::atomic<double> runningTime_ = 1e-3;
    double frameBegin_ = 1e-3;  // in real time
    std::int64_t frameNumber_ = 0;
    std::atomic<TimePoint> utcAtStart_ = kFollowsSystem;  // at the real time 0
    std::string timeZone_;
};

}  // namespace Engine
