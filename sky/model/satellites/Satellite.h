#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "astronomy/satellites/elements/Orbit.h"
#include "sky/model/bodies/MissionSolarObject.h"
#include "sky/model/frames/ITimeData.h"
#include "sky/model/satellites/RawData.h"

namespace Tovu::Sky {

// A satellite of the Earth, on the orbit of its last published elements.
//
//   Satellite iss({25544, 25544, "1998-067A", line1, line2}, "ISS", earth, 10);
//   iss.GetAltitude(jd, navigator);
//   SkyObjectCalculator::GetNextAppearance(iss, navigator, jd, jd + 1);  // its next pass
//
// The elements hold for some days, the valid period, on both sides of their epoch.
class Satellite : public MissionSolarObject {
public:
    static constexpr float DefaultStdMagnitude = 7;
    static constexpr double ValidTimeInterval = 10;  // days
    // Of the clock, in revolutions a frame. Faster than that a satellite is only a flicker.
    static constexpr double ValidTopSpeed = 0.02;
    static constexpr double ValidSelectedTopSpeed = 0.5;
    // Earth radii, of the drawn satellite.
    static constexpr double SurfaceRadius = 1e-4;

    // Without a name it goes by its number. Throws std::invalid_argument or a PropagationException for lines that make
    // no orbit.
    Satellite(Satellites::RawData data, std::string name, std::shared_ptr<const SolarObject> earth, double validPeriod);

    // Newer elements; magnitude, model and size stay.
    void UpdateData(std::string name, const std::string& tle1, const std::string& tle2, double validPeriod);
    // All that another object knows about the same satellite.
    void UpdateData(const Satellite& other, double validPeriod);

    int NoradId() const { return data_.NoradId; }
    const std::string& CosparId() const { return data_.CosparId; }
    const std::string& Tle1() const { return data_.Tle1; }
    const std::string& Tle2() const { return data_.Tle2; }
    // The year, of four digits.
    const std::string& LaunchDate() const { return launchDate_; }
    // The catalogue number in a line of elements, and the year of the launch in the first line. These throw
    // std::invalid_argument for another line.
    static int GetNoradID(std::string_view tle);
    static std::string ParseLaunchDate(std::string_view tle);

    float StdMagnitude = DefaultStdMagnitude;  // at 1000 km, half lit
    std::string ModelId;
    float PixelSize;

    std::string_view TypeIdentifier() const override { return "Satellites"; }

    // From the Sun for the zero point. Any other one is taken for the centre of the Earth: a satellite's place is known
    // much better from there than the Earth's own.
    Vector3D GetPosition(double jd, const Vector3D& zeroPoint) const override;
    using MissionSolarObject::GetPosition;
    float GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const override;
    double TargetFov(const Vector3D& from, double jd, const INavigator& navigator) const override;

    std::shared_ptr<ITrajectoryObject> CreateUsualTrajectoryObject() const override;
    std::shared_ptr<ITrajectoryObject> CreateRelativeTrajectoryObject(
        std::shared_ptr<const INavigator> navigator) const override;

    // Whether its elements still tell where it is. Without them it has no passes and no values.
    bool IsKnownAt(double jd) const;
    // Whether the date is near enough to now for the elements, and the clock slow enough to see it move.
    bool IsValidTime(const ITimeData& time) const;
    static bool IsValidTimeInterval(const ITimeData& time);
    double TopSpeed(const ITimeData& time) const;

    using SolarObject::CheckInEarthShadow;
    using SolarObject::CheckIntervalInEarthShadow;
    bool CheckInEarthShadow(double jd) const { return CheckInEarthShadow(jd, Earth()); }
    bool CheckIntervalInEarthShadow(double fromJD, double toJD) const {
        return CheckIntervalInEarthShadow(fromJD, toJD, Earth());
    }

    std::optional<std::vector<Appearance>> FindAppearances(const INavigator& navigator, int count, double fromJD,
                                                           double toJD, double filter,
                                                           double minAltitude) const override;

    // The elements that hold at a date, and where an observer stands on the ellipsoid.
    const Astronomy::Satellites::Orbit& OrbitAt(double jd) const;
    static Astronomy::Satellites::Geo Place(const PlanetNavigator& navigator);

protected:
    // So near that the shape of the Earth matters: the observer stands on its ellipsoid.
    Vector3D FromObserver(double jd, const INavigator& navigator) const override;

private:
    const SolarObject& Earth() const { return *Orbits().front().parent; }

    Satellites::RawData data_;
    std::string launchDate_;
};

}  // namespace Tovu::Sky
