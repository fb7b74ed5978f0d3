/*
 * Places a point on the sky's sphere from a calculator's azimuth and altitude, and finds the
 * moment of the shown day that fits a direction or an azimuth. Init has to come first, since later
 * placements read the stored calculator. Both searches end in a date for SetToJD, which moves the
 * point and its caption, with 0 standing for no moment. The search by direction runs on a cached
 * curve of the day's places.
 */
#include "app/compass/sphere/DynamicPoint.h"

#include <algorithm>

#include "app/core/calculators/AzimuthAltitudeInverseCalculator.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar {

using MathLib::Vector3D;

namespace {
// Ten minutes, so a day of 24 hours has 144 steps.
constexpr double kSampleStep = 1.0 / 144;  // days

Vector3D Direction(const Sky::PositionData& place) {
    return AzimuthAltitudeToDecart(place.Azimuth, place.CorrectedAltitude);
}
}  // namespace

void DynamicPoint::Init(const BasicPositionDataCalculator& calculator, bool isProjection, const SkyParams& skyParams) {
    calculator_ = &calculator;
    isProjection_ = isProjection;
    // The samples are keyed by the day alone, so those of a former calculator would pass for the
    // new one's.
    samples_.clear();
    SetParams(skyParams);
}

void DynamicPoint::Init(const SkyDataProvider& provider, const BasicPositionDataCalculator& calculator,
                        bool isProjection) {
    Init(calculator, isProjection, provider.CurrentParam());
}

void DynamicPoint::SetParams(const SkyParams& skyParams) {
    const Sky::PositionData place = calculator_->PositionData(skyParams);
    const double altitude = isProjection_ ? 0 : place.CorrectedAltitude;
    Object().SetPosition(Engine::Vector3(AzimuthAltitudeToDecart(place.Azimuth, altitude)));
}

void DynamicPoint::SetToJD(const SkyDataProvider& provider, double jd) {
    const bool isShown = jd != 0;
    Object().Get<Engine::MeshRenderer>()->SetEnabled(isShown);
    if (caption) caption->Object().SetActive(isShown);
    if (!isShown) return;
    const SkyParams params(jd, provider.CurrentParam());
    SetParams(params);
    if (caption) {
        const Astronomy::AstroDate date(jd, params.TimeZone);
        caption->SetText(Sky::AstroDateFormatter::FormatTime(date, Sky::AstroDateFormatter::Style::Short));
    }
}

Vector3D DynamicPoint::Passes(double jd) const {
    // A smooth curve through four neighbours; the first sample lies one step before the day.
    const double steps = (jd - sampledDay_.Jd) / kSampleStep + 1;
    // At 25 minutes into the day steps is 3.5, so i is 3 and t is 0.5, halfway from samples_[3] to
    // samples_[4]. The clamp keeps i - 1 and i + 2 inside the vector, which must hold at least
    // four samples; a moment just before the day gets a slightly negative t instead.
    const std::size_t i = std::clamp<std::size_t>(static_cast<std::size_t>(steps), 1, samples_.size() - 3);
    const double t = steps - static_cast<double>(i);
    const Vector3D& a = samples_[i - 1];
    const Vector3D& b = samples_[i];
    const Vector3D& c = samples_[i + 1];
    const Vector3D& d = samples_[i + 2];
    return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}

void DynamicPoint::SetToNearest(const SkyDataProvider& provider, const AzimuthAltitude& direction) {
    const Vector3D aim = AzimuthAltitudeToDecart(direction.azimuth, direction.altitude);
    const SkyParams day = provider.CurrentDayParam();
    const double end = TimeUtils::StartOfNextDay(day.Jd, day.TimeZone);
    if (samples_.empty() || !(sampledDay_ == day)) {
        sampledDay_ = day;
        samples_.clear();
        const SkyParams first(day.Jd - kSampleStep, day);
        // Passes also reads two samples after the current one, so the places run on beyond the end
        // of the day.
        for (const auto& place : calculator_->PositionData(first, end - first.Jd + 2.5 * kSampleStep, kSampleStep)) {
            samples_.push_back(Direction(place));
        }
    }
    const auto distance = [&](double jd) { return Vector3D::SqrDistance(aim, Passes(jd)); };
    double jd =
        Sky::SkyObjectCalculator::GetCulminationTime(distance, day.Jd - SkyParams::Second, end + SkyParams::Second, -1);
    // Near the horizon the air's lift changes too fast for the curve: one step along the real way.
    const auto place = [&](double at) { return Direction(calculator_->PositionData({at, day})); };
    const Vector3D here = place(jd), way = place(jd + SkyParams::Minute) - here;
    // The share of a minute's way that leads to the aim: a quarter of it adds 15 seconds, and an
    // aim that lies behind moves jd back.
    jd += Vector3D::Dot(aim - here, way) / way.SqrMagnitude() * SkyParams::Minute;
    // The end already belongs to the next day; a moment outside the day hides the point.
    SetToJD(provider, day.Jd <= jd && jd < end ? jd : 0);
}

void DynamicPoint::SetToAzimuth(const SkyDataProvider& provider, float azimuth) {
    const auto moments =
        AzimuthAltitudeInverseCalculator::JdByAzimuth(*calculator_, provider.CurrentDayParam(), 1, azimuth, 0);
    // An azimuth that is not reached during the day hides the point.
    SetToJD(provider, moments.empty() ? 0 : moments.front().low);
}

void DynamicPoint::SetAlpha(float value) {
    Object().Get<Engine::MeshRenderer>()->OwnMaterial()->SetFloat("_Alpha", value);
    if (caption) caption->SetAlpha(value);
}

}  // namespace Tovu::Quenvar
