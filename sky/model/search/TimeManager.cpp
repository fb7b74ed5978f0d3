/*
 * Keeps two dates, the device's and the shown one, and moves them once in each Update: in now mode
 * the shown date follows the device's, otherwise it gains speed times seconds and stays within the
 * limits.
 */
#include "sky/model/search/TimeManager.h"

#include <cmath>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky {

TimeManager::TimeManager() : nowJd_(TimeUtils::GetNowJD()), jd_(nowJd_) {}

TimeManager::TimeManager(const TimeManager& other)
    : ITimeData(other),
      MinJd(other.MinJd),
      MaxJd(other.MaxJd),
      nowMode_(other.nowMode_),
      jdSpeed_(other.jdSpeed_),
      nowJd_(TimeUtils::GetNowJD()),
      jd_(other.jd_) {}

double TimeManager::JdStep() const {
    return jdSpeed_ * Engine::Global<Engine::Clock>().FrameTime();
}

void TimeManager::SetNowMode(bool now) {
    if (now == nowMode_) return;
    nowMode_ = now;
    if (!now) return;
    // Both are set at once, so the shown date does not wait behind Rest.
    nowJd_ = jd_ = TimeUtils::GetNowJD();
    jdSpeed_ = NowSpeed;
}

void TimeManager::SetJdSpeed(double speed) {
    jdSpeed_ = speed;
    SetNowMode(false);
}

double TimeManager::Update(float deltaTime) {
    nowJd_ = TimeUtils::GetNowJD();
    if (!nowMode_) {
        // At 1.0 / 24, half a second adds 1 / 48 of a day.
        jd_ = MathLib::MathEx::Clamp(jd_ + jdSpeed_ * deltaTime, MinJd, MaxJd);
    } else if (std::abs(nowJd_ - jd_) >= Rest) {
        jd_ = nowJd_;
    }
    return jd_;
}

}  // namespace Tovu::Sky
