#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "mathlib/Vector3D.h"
#include "sky/Sky.h"
#include "sky/catalog/records/SkyObjectType.h"
#include "sky/model/frames/Appearance.h"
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

    SkyObject() = default;
    SkyObject(const SkyObject&) = delete;
    SkyObject& operator=(const SkyObject&) = delete;
    virtual ~SkyObject();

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

    // When it is up, for a kind that finds that in a way of its own; SkyObjectCalculator asks here first.
    virtual std::optional<std::vector<Appearance>> FindAppearances(const INavigator& navigator, int count,
                                                                   double fromJD, double toJD, double filter,
                                                                   double minAltitude) const;

    virtual float GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const = 0;
    // The field of view that frames the object, seen from a point as above.
    virtual double TargetFov(const Vector3D& from, double jd, const INavigator& navigator) const = 0;

    // The path that is drawn for it; none until one is chosen. It lives no longer than the object.
    virtual std::shared_ptr<ITrajectoryObject> TrajectoryObject() { return trajectory_; }
    // The usual one of its kind, or its way through the sky of an observer, which then stays.
    void SetTrajectoryObject(bool usual, std::shared_ptr<const INavigator> navigator = nullptr);
    virtual std::shared_ptr<ITrajectoryObject> CreateUsualTrajectoryObject() const { return nullptr; }
    virtual std::shared_ptr<ITrajectoryObject> CreateRelativeTrajectoryObject(
        std::shared_ptr<const INavigator> navigator) const;
    // From the observer, no farther away than it is drawn on such a way.
    virtual Vector3D DrawnFromObserver(double jd, const INavigator& navigator) const {
        return FromObserver(jd, navigator);
    }

protected:
    // From the observer and from the centre of his planet, of any length.
    virtual Vector3D FromObserver(double jd, const INavigator& navigator) const;
    virtual Vector3D FromCenter(double jd, const INavigator& navigator) const { return GetPosition(jd, navigator); }

private:
    std::shared_ptr<ITrajectoryObject> trajectory_;
};

// The name of its entry in the catalogue.
inline std::pair<SkyObjectType, int> KeyOf(const SkyObject& object) {
    return {object.type(), object.id};
}

}  // namespace Tovu::Sky
