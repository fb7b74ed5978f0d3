/*
 * Tells where a body is, how it is turned and how it looks at a date, out of a list of orbit
 * segments. A UTC date is put on the time scale of the body's theory, OrbitByJd picks the segment,
 * and its orbit gives the position in Earth radii; sizes, phases, brightness and shadow tests are
 * built on that. UpdatePositions stores the answers for one moment in frame_, and the getters
 * return them while the date matches. Const methods write currentOrbit_ too, so a body must not be
 * asked from several threads at once.
 */
#include "sky/model/bodies/SolarObject.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "astronomy/mechanics/bodies/Refraction.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarTrajectoryObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

using Astronomy::AstroConstants::AU;
using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Rad2Deg;

namespace {

// One standard air for all observers, whatever their height or weather.
constexpr double kPressure = 1013, kTemperature = 15;

// One question about the sky asks several bodies for the same moment.
double Tdb(double jd) {
    // Each thread has its own pair, so no lock is needed. The pair starts out matched, so a first
    // question about date 0 is answered correctly too.
    thread_local double lastJd = 0, lastTdb = Astronomy::AstroDate::JDtoTDB(0);
    if (jd != lastJd) {
        lastTdb = Astronomy::AstroDate::JDtoTDB(jd);
        lastJd = jd;
    }
    return lastTdb;
}

// By how much, in radians, a body lies within the two cones that bound the Earth's full shadow; the apex is 108 times
// nearer than the Sun. Only for bodies on the far side of the Earth.
struct ShadowMargins {
    double beyondEarth;
    double beforeApex;
};
// Seen from the Earth's centre, the body must lie within a right angle less halfAngle of the axis;
// seen from the apex, within halfAngle. Taking off the body's own angular radius lets a grazing
// edge count. With the Earth 23455 radii from the Sun the apex is 217 away and halfAngle 0.0046; a
// Moon on the axis at 60 has 0.0046 + 0.0017 = 0.0063 before the apex.
ShadowMargins MarginsInShadow(const Vector3D& earth, const Vector3D& fromEarth, double radius) {
    const Vector3D apex = earth / 108;
    const double halfAngle = std::asin(1 / apex.Magnitude());
    const Vector3D fromApex = fromEarth - apex;
    const auto offAxis = [radius](const Vector3D& body, const Vector3D& axis) {
        return Vector3D::Angle(body, axis) - std::asin(radius / body.Magnitude());
    };
    return {std::numbers::pi / 2 - halfAngle - offAxis(fromEarth, apex), halfAngle - offAxis(fromApex, -apex)};
}

}  // namespace

// The radius is kept in Earth radii, the unit of the positions. A body starts with one segment, so
// that orbits_.front() exists.
SolarObject::SolarObject(int id, SkyObjectType type, std::string name, SolarOrbit orbit, double radiusKm, bool isMoon)
    : type_(type), radius_(radiusKm * Astronomy::AstroConstants::EarthRadiusKMInverse), isMoon_(isMoon) {
    this->id = id;
    this->name = std::move(name);
    orbits_.push_back(std::move(orbit));
}

// The first segment decides the time scale for all of them, and the list must not be empty.
double SolarObject::CalculationTime(double jd) const {
    return orbits_.front().bodyMath->TakesUtc() ? jd : Tdb(jd);
}

void SolarObject::SetOrbits(std::vector<SolarOrbit> orbits) {
    orbits_ = std::move(orbits);
    // The pointer leads into the list that was just replaced, and the frame holds positions of the
    // old orbits; both have to go with it.
    currentOrbit_ = nullptr;
    frame_ = {};
}

const SolarOrbit* SolarObject::OrbitByJd(double jd) const {
    // Neighbouring dates mostly fall into the same segment, so the last one is tried before the
    // search. Where segments overlap, it stays in use until the date leaves it.
    if (currentOrbit_ && currentOrbit_->IsInside(jd)) return currentOrbit_;
    const auto found = std::find_if(orbits_.begin(), orbits_.end(), [jd](const auto& o) { return o.IsInside(jd); });
    if (found != orbits_.end()) currentOrbit_ = &*found;
    return currentOrbit_;
}

const SolarObject* SolarObject::Parent(double jd) const {
    const SolarOrbit* segment = OrbitByJd(jd);
    return segment ? segment->parent.get() : nullptr;
}

std::string SolarObject::ParentName(double jd) const {
    const SolarObject* parent = Parent(jd);
    return parent ? parent->name : std::string();
}

std::vector<const SolarObject*> SolarObject::AllParents() const {
    std::vector<const SolarObject*> parents;
    for (const SolarOrbit& segment : orbits_) parents.push_back(segment.parent.get());
    return parents;
}

double SolarObject::Period(double jd) const {
    const SolarOrbit* segment = OrbitByJd(jd);
    return segment ? segment->orbit->OrbitPeriod(jd) : 0;
}

double SolarObject::OrbitSize(double jd) const {
    const SolarOrbit* segment = OrbitByJd(jd);
    return segment ? segment->orbit->OrbitSize(jd) : 0;
}

// Climbs until the next parent has no parent itself. From the Moon the walk goes to the Earth,
// then finds the Sun at the end and returns the Earth's period; a planet directly below the Sun
// keeps its own.
double SolarObject::GlobalPeriod(double jd) const {
    const SolarObject* body = this;
    for (const SolarObject* parent = Parent(jd); parent && parent->Parent(jd); parent = parent->Parent(jd))
        body = parent;
    return body->Period(jd);
}

double SolarObject::SpinPeriod(double jd) const {
    const SolarOrbit* segment = OrbitByJd(jd);
    if (!segment) return 0;
    return segment->bodyMath->HasRotation() ? segment->bodyMath->RotationPeriod() : segment->orbit->OrbitPeriod(jd);
}

// There must be a segment: the time has to fall into one, or an earlier call must have found one.
Vector3D SolarObject::EclipticPosition(double time) const {
    return OrbitByJd(time)->orbit->GetPositionFromCache(time);
}

Vector3D SolarObject::HeliocentricEclipticPosition(double time) const {
    return OrbitByJd(time)->orbit->GetRealPositionFromCache(time);
}

Vector3D SolarObject::GetPosition(double jd, const Vector3D& zeroPoint) const {
    // An empty frame has NaN as its date, which equals nothing, so it is never taken for an
    // answer.
    return (jd == frame_.jd ? frame_.realPosition : HeliocentricEclipticPosition(CalculationTime(jd))) - zeroPoint;
}

Vector3D SolarObject::GetPosition(double jd, const INavigator& navigator) const {
    const bool lightSpeed = navigator.SimulatesLightSpeed();
    // The navigator is not compared. Whoever asks at the moment of the frame has to use the one
    // that UpdatePositions was given.
    if (jd == frame_.jd && lightSpeed == frame_.lightSpeed) return frame_.position;
    if (!lightSpeed) return GetPosition(jd, navigator.Center(jd));
    // The light time comes from the distance at jd, in one step without iteration.
    const double left = jd - LightSpeedTimeCorrection(jd, navigator);
    // The body is shown where it was when the light left, from where the planet is now. The Sun
    // rests at the origin, so an earlier date would not move it; the planet's earlier place is
    // used instead.
    return IsSun() ? -navigator.Center(left) : GetPosition(left, navigator.Center(jd));
}

double SolarObject::LightSpeedTimeCorrection(double jd, const INavigator& navigator) const {
    if (!navigator.SimulatesLightSpeed()) return 0;
    // This has to be the overload with a zero point. The one with a navigator calls this method,
    // and the two would never end.
    return SkyUtils::LightTime(GetPosition(jd, navigator.Center(jd)).Magnitude());
}

Vector3D SolarObject::GetDirection(const IViewer& viewer, double jd, const INavigator& navigator) const {
    const Vector3D from = viewer.Position();
    return jd == frame_.jd && from == frame_.viewer ? frame_.direction : GetDirection(from, jd, navigator);
}

void SolarObject::UpdatePositions(double jd, const INavigator& navigator, const IViewer* viewer) {
    // The old frame is emptied first, so that the getters below compute afresh. The new one is
    // filled aside and stored last, because a half-filled frame with a matching date would be
    // returned as an answer.
    frame_ = {};
    Frame frame{jd, navigator.SimulatesLightSpeed()};
    frame.realPosition = GetPosition(jd, Vector3D::zero);
    frame.position = GetPosition(jd, navigator);
    if (viewer) {
        frame.viewer = viewer->Position();
        frame.direction = GetDirection(frame.viewer, jd, navigator);
    }
    frame_ = frame;
}

QuaternionD SolarObject::LocalRotation(double jd, double lightTime) const {
    // The segment is chosen by the moment itself, and only the turn within it is taken back by the
    // light time.
    const SolarOrbit* segment = OrbitByJd(CalculationTime(jd));
    if (!segment) return {};
    const double tdb = CalculationTime(jd) - lightTime;
    if (const auto rotation = segment->GetSelfRotation(tdb)) return *rotation;
    // Forward along the orbit, its head away from the parent.
    const double step = std::min(RenderShared::MaxPeriod, Period(tdb)) / 1000;
    const Vector3D here = segment->orbit->GetPositionFromCache(tdb);
    const Vector3D up = here.Normalized();
    const Vector3D ahead = (segment->orbit->GetPositionFromCache(tdb + step) - here).Normalized();
    // On an ellipse the motion is not at right angles to the line to the parent. The part along up
    // is taken off, so up stays exact and forward gives way.
    return QuaternionD::LookRotation((ahead - up * Vector3D::Dot(ahead, up)).Normalized(), up);
}

QuaternionD SolarObject::LocalRotation(double jd) const {
    return LocalRotation(jd, 0.0);
}

QuaternionD SolarObject::LocalRotation(double jd, const INavigator& navigator) const {
    return LocalRotation(jd, LightSpeedTimeCorrection(jd, navigator));
}

QuaternionD SolarObject::RotationEquatorialToVSOP(double jd) const {
    const SolarObject* parent = Parent(jd);
    // The turns are chained from the outermost parent down to this body. The order of the factors
    // matters, as quaternion products do not commute.
    return parent ? parent->RotationEquatorialToVSOP(jd) * LocalRotation(jd) : LocalRotation(jd);
}

QuaternionD SolarObject::EquatorialRotation(double jd) const {
    const double tdb = CalculationTime(jd);
    return QuaternionD::Rh2Lh(QuaternionD::Conjugate(OrbitByJd(tdb)->bodyMath->GetEquatorOrientation(tdb)));
}

double SolarObject::AngularSize(double jd, const INavigator& navigator) const {
    // atan2 stays finite even at a distance of 0, where the size becomes pi.
    return 2 * std::atan2(Radius(), FromObserver(jd, navigator).Magnitude());
}

double SolarObject::GetRiseSetCorrection(double jd, const INavigator& navigator) const {
    return AngularSize(jd, navigator) / 2 * Rad2Deg;
}

SolarObject::Limb SolarObject::UpperLimb(double jd, const INavigator& navigator) const {
    const Vector3D seen = FromObserver(jd, navigator);
    const double altitude = SkyUtils::Altitude(seen, navigator.Up(jd));
    const double semiDiameter = std::atan2(Radius(), seen.Magnitude()) * Rad2Deg;
    // Refraction changes quickly near the horizon, so it is taken at the height of the upper edge
    // and not of the centre.
    return {altitude, semiDiameter,
            Astronomy::Refraction::ForwardCorrection(altitude + semiDiameter, kPressure, kTemperature)};
}

double SolarObject::GetRefractionCorrection(double jd, const INavigator& navigator) const {
    return UpperLimb(jd, navigator).refraction;
}

// Both arms start at the body, and all places are counted from the centre of the observer's
// planet. Neither arm may have length 0.
double SolarObject::CosChi(const SkyObject& sun, double jd, const INavigator& navigator) const {
    const Vector3D body = GetPosition(jd, navigator);
    const Vector3D toSun = sun.GetPosition(jd, navigator) - body;
    const Vector3D toObserver = navigator.Position(jd) - body;
    return Vector3D::Dot(toSun, toObserver) / (toSun.Magnitude() * toObserver.Magnitude());
}

double SolarObject::Illumination(const SkyObject& sun, double jd, const INavigator& navigator) const {
    // For the Sun the arm to the Sun is 0 and the cosine would be 0 / 0, so it is answered
    // beforehand. An angle of 60 degrees gives (1 + 0.5) / 2 = 0.75.
    return id == 0 ? 0 : (1 + CosChi(sun, jd, navigator)) / 2;
}

double SolarObject::IlluminatedFraction(double phaseAngle) {
    return (std::cos(phaseAngle) + 1) / 2;
}

double SolarObject::PhaseAngle(const SkyObject& sun, double jd, const INavigator& navigator) const {
    const Vector3D body = GetPosition(jd, navigator);
    const Vector3D toSun = sun.GetPosition(jd, navigator) - body;
    const Vector3D toObserver = navigator.Position(jd) - body;
    const double side = Vector3D::Cross(toSun, toObserver).y;
    // The angle between two vectors has no sign; the y of their cross product tells on which side
    // the observer stands. Where it vanishes there is no side, and the result is 0.
    return side == 0 ? 0 : std::copysign(Vector3D::Angle(toSun, toObserver), side);
}

double SolarObject::UnsignedPhaseAngle(double jd, const INavigator& navigator) const {
    // The directions from the Sun to the body and from the planet's centre to the body. Reversing
    // both leaves the angle unchanged, so this is the angle at the body.
    return Vector3D::Angle(GetPosition(jd, Vector3D::zero), GetPosition(jd, navigator));
}

double SolarObject::PhaseAngleAtTransitTime(const SkyObject& sun, double jd, const AstronomyTimeZoneInfo& zone,
                                            const INavigator& navigator) const {
    // The end is asked for and not taken as day + 1, since a day on which the clocks change has 23
    // or 25 hours.
    const double day = TimeUtils::StartOfDay(jd, zone), end = TimeUtils::StartOfNextDay(jd, zone);
    const double longitude = SkyUtils::ObserverLongitude(navigator, jd);
    return PhaseAngle(sun, SkyObjectCalculator::GetTransitTime(*this, navigator, longitude, day, end), navigator);
}

double SolarObject::Elongation(double jd, const INavigator& navigator) const {
    // The observer's place from the Sun, so that its negative points to the Sun.
    const Vector3D observer = navigator.Position(jd) + navigator.Center(jd);
    return Vector3D::Angle(-observer, GetPosition(jd, Vector3D::zero) - observer);
}

float SolarObject::GetMagnitude(const SkyObject&, double jd, const INavigator& navigator) const {
    // Both distances are squared already, so they enter the quotient below as they are.
    const double toObserver = FromObserver(jd, navigator).SqrMagnitude() / (AU * AU);
    const double toSun = GetPosition(jd, Vector3D::zero).SqrMagnitude() / (AU * AU);
    const double phase = UnsignedPhaseAngle(jd, navigator);
    const double radius = Radius() / AU;
    // The phases of a ball under Lambert's law.
    const double lit = std::sin(phase) / std::numbers::pi + (1 - phase / std::numbers::pi) * std::cos(phase);
    // A body of 470 km radius with an albedo of 0.09, at 2.77 from the Sun and 1.77 from the
    // observer, gets 2.5e-14 at phase 0, a magnitude of 7.3. An Albedo left at 0 gives no light
    // and an infinite magnitude.
    const double light = 2 * Albedo * radius * radius * lit / (3 * toSun * toObserver);
    return static_cast<float>(-26.73 - 2.5 * std::log10(light));
}

double SolarObject::TargetFov(const Vector3D& from, double jd, const INavigator& navigator) const {
    // A moon is framed with the radius of its parent, which leaves the view wider than the moon's
    // own disc would.
    const SolarObject* parent = IsMoon() ? Parent(jd) : nullptr;
    const double radius = parent ? parent->Radius() : SurfaceRadiusAtMaximalZoom();
    const double distance = (GetPosition(jd, navigator) - from).Magnitude();
    return 2 * std::atan2(radius * SkyUtils::FramingRatio(), distance) * Rad2Deg;
}

// Small bodies count as at least 1 Earth radius, comets as at least 50 km. For the others only an
// unknown radius of 0 is replaced, as it would give a field of view of 0.
double SolarObject::SurfaceRadiusAtMaximalZoom() const {
    constexpr double smallestComet = 50 * Astronomy::AstroConstants::EarthRadiusKMInverse;
    switch (type()) {
        case SkyObjectType::Asteroid:
        case SkyObjectType::Dwarf:
            return std::max(Radius(), 1.0);
        case SkyObjectType::Comet:
            return std::max(Radius(), smallestComet);
        default:
            return Radius() > 0 ? Radius() : 1;
    }
}

bool SolarObject::CheckInEarthShadow(double jd, const SolarObject& earth) const {
    const Vector3D center = earth.GetPosition(jd, Vector3D::zero);
    const Vector3D body = GetPosition(jd, center);
    // The Earth casts no shadow towards the Sun, and MarginsInShadow is meant for the far side
    // only.
    if (Vector3D::Dot(center, body) < 0) return false;
    const ShadowMargins margins = MarginsInShadow(center, body, Radius());
    return margins.beyondEarth >= 0 && margins.beforeApex >= 0;
}

bool SolarObject::CheckIntervalInEarthShadow(double fromJD, double toJD, const SolarObject& earth) const {
    if (!CheckInEarthShadow(fromJD, earth) || !CheckInEarthShadow(toJD, earth)) return false;
    // The pointer to a member lets one search serve both margins. Being inside at both ends is not
    // enough, as the body could leave and return in between.
    const auto leaves = [&](double ShadowMargins::*margin) {
        const auto inside = [&](double jd) {
            const Vector3D center = earth.GetPosition(jd, Vector3D::zero);
            return MarginsInShadow(center, GetPosition(jd, center), Radius()).*margin;
        };
        constexpr double second = SkyObjectCalculator::Second;
        // The search keeps a second away from the ends, so that an edge touched exactly there is
        // not taken for leaving. A result of 0 means that no crossing was found.
        return SkyObjectCalculator::NextCrossZeroTime(inside, fromJD + second, toJD - second, false) != 0;
    };
    return !leaves(&ShadowMargins::beyondEarth) && !leaves(&ShadowMargins::beforeApex);
}

bool SolarObject::HasLandingMission(const SkyObject* object, double jd) const {
    // The cast gives null for a null object as well as for one of another class, so both answer
    // false.
    const auto* mission = dynamic_cast<const SolarObject*>(object);
    if (!mission || mission->type() != SkyObjectType::Mission) return false;
    const SolarOrbit* segment = mission->OrbitByJd(jd);
    // Parents are compared by address: the probe must have been made with this very object as its
    // parent, not with another copy of the same body.
    return segment && segment->parent.get() == this && segment->orbitType == SolarOrbit::OrbitType::Stationary;
}

ITrajectoryObject::NearFar SolarObject::GetLocalNearFar(const IViewer& viewer) const {
    return {viewer.Near(), viewer.FarMNear()};
}

std::shared_ptr<ITrajectoryObject> SolarObject::TrajectoryObject() {
    // The path is set up at the first request, and a path that is already there is kept.
    if (!SkyObject::TrajectoryObject()) SetTrajectoryObject(true);
    return SkyObject::TrajectoryObject();
}

std::shared_ptr<ITrajectoryObject> SolarObject::CreateUsualTrajectoryObject() const {
    return std::make_shared<SolarTrajectoryObject>(*this);
}

}  // namespace Tovu::Sky
