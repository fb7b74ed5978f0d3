/*
 * Derives what an observer sees of an object from its position. FromObserver takes the observer's
 * place off GetPosition, and right ascension, declination, azimuth and altitude are read from the
 * result, while longitude goes by FromCenter. A kind that overrides one of these two hooks shifts
 * the angles that rest on it. The drawn path is kept apart from this and is made when it is
 * chosen.
 */
#include "sky/model/frames/SkyObject.h"

#include <utility>

#include "mathlib/MathEx.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/RelativeTrajectoryObject.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

using MathLib::Vector3D;

SkyObject::~SkyObject() = default;

bool SkyObject::IsElliptical() const {
    const SkyObjectType kind = type();
    return kind == SkyObjectType::Asteroid || kind == SkyObjectType::Dwarf || kind == SkyObjectType::Comet;
}

bool SkyObject::AreObjectsEqual(const SkyObject* a, const SkyObject* b) {
    // Comparing the pointers first makes two nulls equal; a single null equals nothing.
    return a == b || (a && b && a->IsEqualTo(*b));
}

Vector3D SkyObject::FromObserver(double jd, const INavigator& navigator) const {
    // Both positions count from the centre of the observer's planet, so their difference starts at
    // the observer.
    return GetPosition(jd, navigator) - navigator.Position(jd);
}

Vector3D SkyObject::GetDirection(const Vector3D& from, double jd, const INavigator& navigator) const {
    return (GetPosition(jd, navigator) - from).Normalized();
}

Vector3D SkyObject::GetDirection(const IViewer& viewer, double jd, const INavigator& navigator) const {
    return GetDirection(viewer.Position(), jd, navigator);
}

float SkyObject::GetRa(double jd, const INavigator& navigator) const {
    // Taken from where the observer stands and not from the planet's centre, so the values of a
    // near body depend on his place.
    return SkyUtils::WorldToRaDec(FromObserver(jd, navigator)).ra;
}

float SkyObject::GetDec(double jd, const INavigator& navigator) const {
    return SkyUtils::WorldToRaDec(FromObserver(jd, navigator)).dec;
}

double SkyObject::GetAzimuth(double jd, const INavigator& navigator) const {
    const double azimuth = SkyUtils::Azimuth(FromObserver(jd, navigator), navigator.LookRotation(jd));
    const double wrapped = MathLib::MathEx::CircleRemainder(azimuth, 360);
    return wrapped < 360 ? wrapped : 0;  // the smallest negative angles round up to the whole circle
}

double SkyObject::GetAltitude(double jd, const INavigator& navigator) const {
    return SkyUtils::Altitude(FromObserver(jd, navigator), navigator.Up(jd));
}

double SkyObject::GetCorrectedAltitude(double jd, const INavigator& navigator) const {
    // An altitude of -0.5 with a correction of 0.8 gives 0.3, which counts as up although the
    // centre is still below the horizon.
    return GetAltitude(jd, navigator) + GetRiseSetCorrection(jd, navigator);
}

double SkyObject::GetLongitude(double jd, const INavigator& navigator) const {
    // The vector must start at the centre: seen from the surface, a near body would seem to stand
    // over another place.
    return SkyUtils::Longitude(FromCenter(jd, navigator), navigator.PlanetLocalRotation(jd));
}

std::optional<std::vector<Appearance>> SkyObject::FindAppearances(const INavigator&, int, double, double, double,
                                                                  double) const {
    // No value means that this kind has no search of its own, which is not the same as an empty
    // list of appearances.
    return std::nullopt;
}

// The usual path is built anew with each call, and a kind without one is left with no path. A
// relative path that is already there stays, and the navigator passed in is then ignored. Where
// one has to be made, the navigator must not be null, because the path reads it without a check.
void SkyObject::SetTrajectoryObject(bool usual, std::shared_ptr<const INavigator> navigator) {
    if (usual) {
        trajectory_ = CreateUsualTrajectoryObject();
    } else if (!dynamic_cast<const RelativeTrajectoryObject*>(trajectory_.get())) {
        trajectory_ = CreateRelativeTrajectoryObject(std::move(navigator));
    }
}

std::shared_ptr<ITrajectoryObject> SkyObject::CreateRelativeTrajectoryObject(
    std::shared_ptr<const INavigator> navigator) const {
    // The path keeps a plain reference to this object, so holding the path does not keep the
    // object alive.
    return std::make_shared<RelativeTrajectoryObject>(*this, std::move(navigator));
}

}  // namespace Tovu::Sky
