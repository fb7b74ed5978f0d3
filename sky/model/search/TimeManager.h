#pragma once

#include "sky/model/frames/ITimeData.h"

namespace Tovu::Sky {

// The clock of the sky. It follows the device, or runs at a speed of its own, in days a second.
//
//   TimeManager time;
//   time.SetJdSpeed(1.0 / 24);  // an hour each second
//   time.Update(frameTime);     // once a frame
class TimeManager : public ITimeData {
public:
    TimeManager();
    // Takes date, mode, speed and limits, and reads the device's clock anew.
    TimeManager(const TimeManager& other);
    TimeManager& operator=(const TimeManager&) = delete;

    double NowJd() const override { return nowJd_; }
    double Jd() const override { return jd_; }
    double JdStep() const override;
    bool NowMode() const override { return nowMode_; }
    double JdSpeed() const { return jdSpeed_; }

    // The limits take hold with the next frame.
    void SetJd(double jd) { jd_ = jd; }
    void SetNowMode(bool now);
    // Leaves the device's clock.
    void SetJdSpeed(double speed);

    double MinJd = FromJd;
    double MaxJd = ToJd;
    static constexpr double FromJd = 1356538.5;
    static constexpr double ToJd = 3182029.5;
    // The speed of real time.
    static constexpr double NowSpeed = 1.0 / 86400;

    // Days by which the date may stay behind the device's clock: nobody sees the sky move within them, and what stands
    // still needs no new picture.
    double Rest = 0;

    // After so many seconds. The answer is the new date.
    double Update(float deltaTime);

private:
    bool nowMode_ = true;
    double jdSpeed_ = 0;
    double nowJd_;
    double jd_;
};

}  // namespace Tovu::Sky
