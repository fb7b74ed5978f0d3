#include "app/compass/sphere/DynamicPoint.h"

#include "app/core/calculators/AzimuthAltitudeInverseCalculator.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/objects/SkyObjectCalculator.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar {

using MathLib::Vector3D;

void DynamicPoint::Init(const BasicPositionDataCalculator& calculator, bool isProjection, const SkyParams& skyParams) {
    calculator_ = &calculator;
    isProjection_ = isProjection;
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

void DynamicPoint::SetToNearest(const SkyDataProvider& provider, const AzimuthAltitude& direction) {
    const Vector3D aim = AzimuthAltitudeToDecart(direction.azimuth, direction.altitude);
    const SkyParams day = provider.CurrentDayParam();
    const auto distance = [&](double jd) {
        const Sky::PositionData place = calculator_->PositionData(SkyParams(jd, day));
        return Vector3D::SqrDistance(aim, AzimuthAltitudeToDecart(place.Azimuth, place.CorrectedAltitude));
    };
    const double jd = Sky::SkyObjectCalculator::GetCulminationTime(distance, day.Jd - SkyParams::Second,
                                                                   day.Jd + 1 + SkyParams::Second, -1);
    SetToJD(provider, day.Jd <= jd && jd < day.Jd + 1 ? jd : 0);
}

void DynamicPoint::SetToAzimuth(const SkyDataProvider& provider, float azimuth) {
    const auto moments =
        AzimuthAltitudeInverseCalculator::JdByAzimuth(*calculator_, provider.CurrentDayParam(), 1, azimuth, 0);
    SetToJD(provider, moments.empty() ? 0 : moments.front().low);
}

void DynamicPoint::SetAlpha(float value) {
    Object().Get<Engine::MeshRenderer>()->OwnMaterial()->SetFloat("_Alpha", value);
    if (caption) caption->SetAlpha(value);
}

}  // namespace Tovu::Quenvar
