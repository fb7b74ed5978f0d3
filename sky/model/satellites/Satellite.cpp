/*
 * Models a satellite on the orbit that its two lines of elements describe, and works out its
 * place, brightness and passes for an observer. The constructor and UpdateData both parse the
 * lines through MakeOrbit; OrbitAt later reads that orbit back. Apart from the view from the Sun,
 * positions are measured from the centre of the Earth, and an observer on a planet is placed on
 * the ellipsoid before the two are subtracted. IsKnownAt judges the age of the elements, while
 * IsValidTime judges the clock.
 */
#include "sky/model/satellites/Satellite.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/satellites/elements/SatelliteBodyMath.h"
#include "common/foundation/device/PixelScale.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/OrbitTrajectoryObject.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/RelativeTrajectoryObject.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/satellites/SatelliteAppearance.h"

namespace Tovu::Sky {

using Astronomy::SatelliteBodyMath;
using Astronomy::AstroConstants::EarthRadiusKM;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

namespace {

constexpr int kSpaceStation = 25544;

SolarOrbit MakeOrbit(const std::string& name, const std::string& tle1, const std::string& tle2,
                     std::shared_ptr<const SolarObject> earth, double validPeriod) {
    Astronomy::Satellites::Orbit orbit(Astronomy::Satellites::Tle(name, tle1, tle2));
    return SolarOrbit(name, std::move(earth), std::make_shared<SatelliteBodyMath>(std::move(orbit), validPeriod), false,
                      1);
}

// A number in fixed columns.
int ReadNumber(std::string_view line, std::size_t column, std::size_t length) {
    // The start is clamped because substr throws another exception beyond the end; a short line
    // gives an empty text here and fails below.
    const std::string_view text = line.substr(std::min(column, line.size()), length);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole field has to be a number: from_chars skips no leading blank, and a stop before the
    // end is refused too.
    if (error != std::errc() || end != text.data() + text.size()) {
        throw std::invalid_argument("No number in the elements of a satellite: " + std::string(text));
    }
    return number;
}

// Its way over the observer, which takes no longer than a day.
class SatelliteWay : public RelativeTrajectoryObject {
public:
    // Holds the satellite by reference, so the satellite must outlive this object.
    SatelliteWay(const Satellite& satellite, std::shared_ptr<const INavigator> navigator)
        : RelativeTrajectoryObject(satellite, std::move(navigator)), satellite_(satellite) {}

    double TrajectoryPeriod(double jd) const override {
        return std::min(satellite_.Period(jd), RelativeTrajectoryObject::TrajectoryPeriod(jd));
    }
    double TrajectorySize(double jd) const override {
        return std::max(satellite_.OrbitSize(jd), RelativeTrajectoryObject::TrajectorySize(jd));
    }

private:
    const Satellite& satellite_;
};

}  // namespace

// Members follow their order in the class: the base reads data before it is moved into data_, and
// launchDate_ reads the moved copy, so data_ must stay declared before it.
Satellite::Satellite(Satellites::RawData data, std::string name, std::shared_ptr<const SolarObject> earth,
                     double validPeriod)
    : MissionSolarObject(data.Id, SkyObjectType::Satellite, name.empty() ? std::to_string(data.NoradId) : name,
                         MakeOrbit(name, data.Tle1, data.Tle2, std::move(earth), validPeriod), 10, true),
      PixelSize(10 * NotRoundedPixelScale(1)),
      data_(std::move(data)),
      launchDate_(ParseLaunchDate(data_.Tle1)) {}

// Whatever can reject the lines runs before the first assignment, so lines that throw leave the
// old elements in place. The parent is taken from the current orbit.
void Satellite::UpdateData(std::string newName, const std::string& tle1, const std::string& tle2, double validPeriod) {
    std::string launchDate = ParseLaunchDate(tle1);
    SetOrbits({MakeOrbit(newName, tle1, tle2, Orbits().front().parent, validPeriod)});
    name = std::move(newName);
    launchDate_ = std::move(launchDate);
    data_.Tle1 = tle1;
    data_.Tle2 = tle2;
}

void Satellite::UpdateData(const Satellite& other, double validPeriod) {
    UpdateData(other.name, other.Tle1(), other.Tle2(), validPeriod);
    StdMagnitude = other.StdMagnitude;
    ModelId = other.ModelId;
    data_.NoradId = other.data_.NoradId;
    data_.CosparId = other.data_.CosparId;
}

std::string Satellite::ParseLaunchDate(std::string_view tle) {
    const int year = ReadNumber(tle, 9, 2);
    // Two digits are split at 40: "98" gives 1998, "05" gives 2005 and "39" gives 2039.
    return std::to_string(year + (year < 40 ? 2000 : 1900));
}

int Satellite::GetNoradID(std::string_view tle) {
    return ReadNumber(tle, 2, 5);
}

const Astronomy::Satellites::Orbit& Satellite::OrbitAt(double jd) const {
    // The unchecked cast relies on MakeOrbit, which gives the orbit a SatelliteBodyMath; SetOrbits
    // with another kind would break it.
    return static_cast<const SatelliteBodyMath&>(*Orbits().front().bodyMath).Orbit(jd);
}

Astronomy::Satellites::Geo Satellite::Place(const PlanetNavigator& navigator) {
    const auto& location = navigator.Observer().CurrentLocation();
    return {location.Latitude * Deg2Rad, location.Longitude * Deg2Rad, location.Altitude / 1000};
}

Vector3D Satellite::GetPosition(double jd, const Vector3D& zeroPoint) const {
    return zeroPoint == Vector3D::zero ? MissionSolarObject::GetPosition(jd, zeroPoint) : LocalPosition(jd);
}

Vector3D Satellite::FromObserver(double jd, const INavigator& navigator) const {
    const auto* onGround = dynamic_cast<const PlanetNavigator*>(&navigator);
    if (!onGround) return MissionSolarObject::FromObserver(jd, navigator);
    return GetPosition(jd, navigator) - SkyUtils::OnEllipsoid(Place(*onGround), navigator.PlanetLocalRotation(jd));
}

float Satellite::GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const {
    const Vector3D fromObserver = FromObserver(jd, navigator);
    const double range = fromObserver.Magnitude() * EarthRadiusKM / 1000;
    const Vector3D toSun = sun.GetPosition(jd, Earth().GetPosition(jd, Vector3D::zero)) - LocalPosition(jd);
    const double phase = Vector3D::Angle(toSun, -fromObserver);
    // By so much they outshine their standard magnitudes: a rule of thumb, no theory.
    const double brighter = id == kSpaceStation ? 1.3 : 0.8;
    // Range is in thousands of kilometres, and the phase is the angle at the satellite between the
    // Sun and the observer. With a standard magnitude of 7, at 2000 km and half lit, 7 - 0.8 + 1.5
    // - 0 gives 7.7; fully lit takes off another 0.75.
    return static_cast<float>(StdMagnitude - brighter + 5 * std::log10(range) - 2.5 * std::log10(1 + std::cos(phase)));
}

double Satellite::TargetFov(const Vector3D& from, double jd, const INavigator& navigator) const {
    const double distance = Vector3D::Distance(GetPosition(jd, navigator), from);
    // With the framed size and the distance equal this gives 90 degrees; atan2 also copes with a
    // distance of zero.
    return 2 * std::atan2(SurfaceRadius * SkyUtils::FramingRatio(), distance) * Rad2Deg;
}

std::shared_ptr<ITrajectoryObject> Satellite::CreateUsualTrajectoryObject() const {
    return std::make_shared<OrbitTrajectoryObject>(*this, SurfaceRadius);
}

std::shared_ptr<ITrajectoryObject> Satellite::CreateRelativeTrajectoryObject(
    std::shared_ptr<const INavigator> navigator) const {
    return std::make_shared<SatelliteWay>(*this, std::move(navigator));
}

bool Satellite::IsKnownAt(double jd) const {
    const Astronomy::Satellites::Orbit& orbit = OrbitAt(jd);
    // The negated form also refuses a date that is NaN.
    if (!(std::abs(jd - orbit.Epoch()) <= ValidTimeInterval)) return false;
    try {
        // The position is dropped: the call is made for its exception.
        orbit.PositionAt(jd, true);
        return true;
    } catch (const Astronomy::Satellites::PropagationException&) {
        return false;  // it has come down
    }
}

bool Satellite::IsValidTimeInterval(const ITimeData& time) {
    // The limits move in whole days: for a now of 100.3 they are 91 and 110.
    return std::ceil(time.NowJd()) - ValidTimeInterval <= time.Jd() &&
           time.Jd() <= std::floor(time.NowJd()) + ValidTimeInterval;
}

double Satellite::TopSpeed(const ITimeData& time) const {
    const IViewer* viewer = SkyCoreBase::Viewer();
    const bool isTracked = viewer && viewer->TrackedObject() == this;
    // Period is in days: at 0.0625, or 90 minutes, the clock may move 0.00125 days a frame, and
    // 0.03125 when tracked.
    return (isTracked ? ValidSelectedTopSpeed : ValidTopSpeed) * Period(time.NowJd());
}

bool Satellite::IsValidTime(const ITimeData& time) const {
    // The step is taken without its sign, so a clock running backwards obeys the same limit.
    return IsValidTimeInterval(time) && TopSpeed(time) >= std::abs(time.JdStep());
}

std::optional<std::vector<Appearance>> Satellite::FindAppearances(const INavigator& navigator, int count, double fromJD,
                                                                  double toJD, double filter,
                                                                  double minAltitude) const {
    const auto* onGround = dynamic_cast<const PlanetNavigator*>(&navigator);
    // Passes need a place on the ground, so another navigator gets no value rather than an empty
    // list.
    if (!onGround) return std::nullopt;
    return SatelliteAppearance::GetAppearances(*this, *onGround, count, fromJD, toJD, filter, minAltitude);
}

}  // namespace Tovu::Sky
