#pragma once

#include "astronomy/Astronomy.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

// Between directions in the model's axes (ecliptic of J2000, y to its north pole) and the angles that people use: right
// ascension in hours, all others in degrees.
namespace Tovu::Sky::SkyUtils {

MathLib::Vector3D RaDecToWorld(double ra, double dec);

struct RaDec {
    float ra;  // in (0, 24]
    float dec;
};
RaDec WorldToRaDec(const MathLib::Vector3D& position);

// Of a direction from the observer, with INavigator's LookRotation and Up. The azimuth lies in (-180, 180].
double Azimuth(const MathLib::Vector3D& position, const MathLib::QuaternionD& observerRot);
double Altitude(const MathLib::Vector3D& position, const MathLib::Vector3D& observerUp);

// Of the place on a planet under a position, with INavigator's PlanetLocalRotation.
double Longitude(const MathLib::Vector3D& position, const MathLib::QuaternionD& planetLocalRotation);
double Latitude(const MathLib::Vector3D& position, const MathLib::QuaternionD& planetLocalRotation);
// Of the place where an observer stands. At a pole it is the one by which that is called.
double ObserverLongitude(const INavigator& navigator, double jd);

// Where a place on the flattened Earth lies, from its middle, with INavigator's PlanetLocalRotation.
MathLib::Vector3D OnEllipsoid(const Astronomy::Satellites::Geo& place, const MathLib::QuaternionD& planetLocalRotation);

// How many days light needs for so many Earth radii.
double LightTime(double distance);

// How much wider than an object its view is, so that the object fits the device's screen however that is held.
double FramingRatio();

// A unit vector from radians: z at 0, -x at a quarter turn.
MathLib::Vector3D Polar(double alpha, double theta);

// Whether a disc of so many pixels around a direction shows on the device's screen; `tan` belongs to half the vertical
// field of view.
bool IsVisible(const MathLib::Vector3D& direction, const MathLib::QuaternionD& rotation, double tan, float pixelSize);

}  // namespace Tovu::Sky::SkyUtils
