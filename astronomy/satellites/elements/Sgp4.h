#pragma once

#include <optional>

#include "astronomy/satellites/elements/Orbit.h"

// The theories of Spacetrack Report No. 3 (Hoots and Roehrich, 1980), under its names. Inside them, lengths are radii
// of the Earth's equator and times are minutes since the epoch.
namespace Tovu::Astronomy::Satellites {

struct NoradState {
    MathLib::Vector3D position;
    MathLib::Vector3D velocity;
};

// What both theories share: how the flattened Earth and the air change the mean orbit, and the way from there to the
// satellite.
class Norad {
public:
    explicit Norad(const Orbit::Elements& elements);
    virtual ~Norad() = default;

    // None for a satellite that has come down.
    virtual std::optional<NoradState> At(double t, bool noVelocity) const = 0;

protected:
    struct MeanOrbit {
        double inclination, perigee, eccentricity, semiMajor, longitude, node;
    };
    std::optional<NoradState> FinalPosition(const MeanOrbit& mean, bool noVelocity) const;

    const Orbit::Elements o_;
    double k2_, cosio_, sinio_, betao2_, betao_;
    double s4_, tsi_, eta_, eeta_, coef_, coef1_;
    double c1_, c3_ = 0, c4_, a3ovk2_;
    double xmdot_, omgdot_, xnodot_, xnodcf_, t2cof_;
};

class Sgp4 : public Norad {
public:
    explicit Sgp4(const Orbit::Elements& elements);
    std::optional<NoradState> At(double t, bool noVelocity) const override;

private:
    bool isSimple_;  // low satellites come down before the finer terms of drag matter
    double c5_, omgcof_, xmcof_ = 0, delmo_, sinmo_;
    double d2_ = 0, d3_ = 0, d4_ = 0, t3cof_ = 0, t4cof_ = 0, t5cof_ = 0;
};

}  // namespace Tovu::Astronomy::Satellites
