#pragma once

#include <string>

#include "mathlib/Vector3D.h"
#include "sky/Sky.h"
#include "sky/catalog/records/SkyObjectType.h"
#include "sky/model/frames/INavigator.h"

namespace Tovu::Sky {

// Anything that has a place in the sky.
//
//   const double altitude = moon->GetAltitude(jd, navigator);  // of its centre, without the air
//   const bool up = moon->GetCorrectedAltitude(jd, navigator) > 0;
//
// Dates are Julian dates in UTC, lengths Earth radii, angles degrees; directions are in the axes of INavigator. Objects
// remember their last answers: each belongs to one thread.
class SkyObject {
public:
    using Vector3D = MathLib::Vector3D;

    virtual ~SkyObject() = default;

    int id = 0;
    std::string name;
    virtual SkyObjectType type() const = 0;
    // Whether it is a small body on an orbit of its own around the Sun.
    bool IsElliptical() const;
    // The same entry of the catalogue.
    bool IsEqualTo(const SkyObject& that) const { return id == that.id && type() == that.type(); }
    // Two missing objects are equal too.
    static bool AreObjectsEqual(const SkyObject* a, const SkyObject* b);

    // From a point that is given from the Sun; from the centre of the observer's planet.
    virtual Vector3D GetPosition(double jd, const Vector3D& zeroPoint) const = 0;
    virtual Vector3D GetPosition(double jd, const INavigator& navigator) const = 0;
    // The unit vector to the object from a point that is given from the centre of the observer's planet.
    virtual Vector3D GetDirection(const Vector3D& from, double jd, const INavigator& navigator) const;
    virtual Vector3D GetDirection(const IViewer& viewer, double jd, const INavigator& navigator) const;

    // Hours in (0, 24] and degrees, by the equator of J2000.
    virtual float GetRa(double jd, const INavigator& navigator) const;
    virtual float GetDec(double jd, const INavigator& navigator) const;

    // 0 is north, 90 east; always below 360.
    double GetAzimuth(double jd, const INavigator& navigator) const;
    double GetAltitude(double jd, const INavigator& navigator) const;
    // What rises and sets: GetAltitude and GetRiseSetCorrection.
    virtual double GetCorrectedAltitude(double jd, const INavigator& navigator) const;
    virtual double GetRiseSetCorrection(double, const INavigator&) const { return 0; }
    // Of the place on the observer's planet that has the object overhead.
    double GetLongitude(double jd, const INavigator& navigator) const;

    virtual float GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const = 0;
    // The field of view that frames the object, seen from a point as above.
    virtual double TargetFov(const Vector3D& from, double jd, const INavigator& navigator) const = 0;

protected:
    // From the observer and from the centre of his planet, of any length.
    virtual Vector3D FromObserver(double jd, const INavigator& navigator) const;
    virtual Vector3D FromCenter(double jd, const INavigator& navigator) const { return GetPosition(jd, navigator); }
};

}  // namespace Tovu::Sky
