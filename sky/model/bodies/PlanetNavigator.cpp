/*
 * Gives the position and axes of an observer on a turning planet, and remembers the results for
 * one date. The axes and the position come from At, which fetches the planet's rotation when the
 * date changes; Center has a cache of its own. When the observer's place changes, its event
 * empties both. Const methods write these caches, so threads must not share a navigator without a
 * lock.
 */
#include "sky/model/bodies/PlanetNavigator.h"

#include <limits>
#include <utility>

#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

using MathLib::QuaternionD;
using MathLib::Vector3D;

PlanetNavigator::PlanetNavigator(std::shared_ptr<LocationObserver> observer) : observer_(std::move(observer)) {
    // The callback holds this, so a copy has to subscribe for itself, as the copy constructor does
    // by way of this one.
    moved_ = observer_->LocationChanged.Subscribe([this] { Forget(); });
    Forget();
}

PlanetNavigator::PlanetNavigator(std::shared_ptr<const SolarObject> planet, const LocationService::Location& location)
    : PlanetNavigator(std::make_shared<LocationObserver>(std::move(planet), location)) {}

void PlanetNavigator::Forget() const {
    // NaN equals no date, so the next request computes afresh whatever it asks for.
    turned_.jd = centerJd_ = std::numeric_limits<double>::quiet_NaN();
    distance_ = observer_->GetDistanceFromCenter();
}

const PlanetNavigator::Turned& PlanetNavigator::At(double jd) const {
    if (jd != turned_.jd) {
        const QuaternionD rotation = observer_->GetHomeSolarObject().LocalRotation(jd);
        turned_ = {jd, rotation, rotation * observer_->GetLocalDirection()};
    }
    return turned_;
}

Vector3D PlanetNavigator::Position(double jd) const {
    // Measured from the planet's centre, not from the Sun.
    return At(jd).up * distance_;
}

Vector3D PlanetNavigator::Center(double jd) const {
    if (jd != centerJd_) {
        center_ = observer_->GetHomeSolarObject().GetPosition(jd, Vector3D::zero);
        centerJd_ = jd;
    }
    return center_;
}

Vector3D PlanetNavigator::Forward(double jd) const {
    return At(jd).rotation * observer_->GetLocalForward();
}

Vector3D PlanetNavigator::Up(double jd) const {
    return At(jd).up;
}

QuaternionD PlanetNavigator::LookRotation(double jd) const {
    return QuaternionD::LookRotation(Forward(jd), Up(jd));
}

QuaternionD PlanetNavigator::PlanetLocalRotation(double jd) const {
    return At(jd).rotation;
}

Vector3D PlanetNavigator::NorthPolePosition(double jd) const {
    return At(jd).rotation * Vector3D::up;
}

}  // namespace Tovu::Sky
