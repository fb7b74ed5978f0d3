#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "sky/Sky.h"
#include "sky/model/bodies/LocationObserver.h"
#include "sky/model/frames/INavigator.h"

namespace Tovu::Sky {

// The view of an observer who stands on a planet and turns with it.
//
//   PlanetNavigator navigator(earth, location);
//   sun->GetAltitude(jd, navigator);
//
// It remembers the last date that it was asked for.
class PlanetNavigator : public INavigator {
public:
    explicit PlanetNavigator(std::shared_ptr<LocationObserver> observer);
    PlanetNavigator(std::shared_ptr<const SolarObject> planet, const LocationService::Location& location);
    // Looks from the same place, and follows when that moves.
    PlanetNavigator(const PlanetNavigator& other) : PlanetNavigator(other.observer_) {}
    PlanetNavigator& operator=(const PlanetNavigator&) = delete;

    LocationObserver& Observer() const { return *observer_; }

    MathLib::Vector3D Position(double jd) const override;
    MathLib::Vector3D Center(double jd) const override;
    MathLib::Vector3D Forward(double jd) const override;
    MathLib::Vector3D Up(double jd) const override;
    MathLib::QuaternionD LookRotation(double jd) const override;
    MathLib::QuaternionD PlanetLocalRotation(double jd) const override;
    // To the planet's north pole.
    MathLib::Vector3D NorthPolePosition(double jd) const;

private:
    struct Turned {
        double jd;
        MathLib::QuaternionD rotation;
        MathLib::Vector3D up;
    };
    const Turned& At(double jd) const;
    void Forget() const;

    std::shared_ptr<LocationObserver> observer_;
    Engine::Subscription moved_;
    mutable double distance_;
    mutable Turned turned_;
    mutable double centerJd_;
    mutable MathLib::Vector3D center_;
};

}  // namespace Tovu::Sky
