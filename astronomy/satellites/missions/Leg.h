#pragma once

#include <memory>

#include "astronomy/mechanics/bodies/BaseBodyMath.h"

// The way of a spacecraft is a chain of legs. Each is a body among others, and fits those that it leaves and joins: it
// asks their caches, which the caller makes before the leg and keeps. Dates are those of the bodies, lengths Earth
// radii in scene axes, angles radians and times days, unless a name says otherwise.
namespace Tovu::Astronomy::Missions {

using Body = std::shared_ptr<const IBodyMath>;

// A place on a body, which turns with it.
struct SurfacePoint {
    double longitude;  // degrees
    double latitude;
    double radius;  // from the body's centre
};
// From the body's centre, in scene axes.
MathLib::Vector3D Direction(const SurfacePoint& point, const IBodyMath& body, double jd);
// From the body's own axes to those of the scene.
MathLib::QuaternionD LocalRotation(const IBodyMath& body, double jd);

// From one body to another. Throws std::invalid_argument for a body without a cache.
MathLib::Vector3D Relative(const IBodyMath& body, const IBodyMath& parent, double jd);
// How long it exists.
double Span(const IBodyMath& body);
// From 0 to 1, beginning and ending gently.
double Ramp(double part);

// The angle from one direction to another about an axis, with as many whole turns as bring the mean rate nearest to the
// wanted one.
double SweepAngle(const MathLib::Vector3D& from, const MathLib::Vector3D& to, const MathLib::Vector3D& axis,
                  double rate, double duration);

}  // namespace Tovu::Astronomy::Missions
