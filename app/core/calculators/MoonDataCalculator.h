#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/core/calculators/PositionDataCalculator.h"
#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/frames/MoonPhase.h"

namespace Tovu::Quenvar {

// The Moon: how much of it is lit, how it leans, and when it is new and full.
class BasicMoonDataCalculator : public BasicPositionDataCalculator {
public:
    BasicMoonDataCalculator();

    // The lit part of the disc, from 0 to 100.
    double IlluminationPercent(const SkyParams& param) const;
    // Between the Sun and the observer as seen from the Moon, radians; positive while it waxes.
    double IlluminationAngle(const SkyParams& param) const;
    // How the Moon's axis leans against the observer's vertical, radians.
    double Angle(const SkyParams& param) const;
    // The same when it passes the meridian during the day; now and then a day goes by without.
    std::optional<double> IlluminationPercentInMeridian(const SkyParams& day) const;
    std::optional<double> IlluminationAngleInMeridian(const SkyParams& day) const;
    std::optional<double> AngleInMeridian(const SkyParams& day) const;

    // These two are the same everywhere.
    Sky::MoonPhase Phase(const SkyParams& param) const;
    double Age(const SkyParams& param) const;  // days since the new moon

    // Day by day, each at the same time.
    std::vector<double> IlluminationPercent(const SkyParams& param, double period) const;
    std::vector<double> IlluminationAngle(const SkyParams& param, double period) const;
    std::vector<std::optional<double>> IlluminationPercentInMeridian(const SkyParams& param, double period) const;
    std::vector<std::optional<double>> IlluminationAngleInMeridian(const SkyParams& param, double period) const;
    std::vector<Sky::MoonPhase> Phase(const SkyParams& param, double period) const;
    std::vector<double> Age(const SkyParams& param, double period) const;

    // Kilometres from the observer to where the Moon stands.
    double Distance(const SkyParams& param, const Sky::PositionData& data) const;
    double Magnitude(const SkyParams& param) const;
    // Degrees.
    double AngularSize(const SkyParams& param) const;

    // The new moons, then the full ones.
    std::vector<EventMoment> LongEvents(double begin, double period) const override;

private:
    explicit BasicMoonDataCalculator(std::shared_ptr<const Sky::PlanetSolarObject> moon);
    std::optional<SkyParams> MeridianTime(const SkyParams& day) const;
    double NearestWithAge(double degrees, double jd) const;

    const Sky::PlanetSolarObject& moon_;
    std::shared_ptr<const Sky::SunSolarObject> sun_;
    // Around the date that was asked for last.
    mutable double newMoon_ = 0;
    mutable double nextNewMoon_ = 0;
};

}  // namespace Tovu::Quenvar
