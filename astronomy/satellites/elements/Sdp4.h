#pragma once

#include <memory>

#include "astronomy/satellites/elements/Sgp4.h"

namespace Tovu::Astronomy::Satellites {

// Far from the Earth the Sun and the Moon pull as well; and where a satellite comes over the same places every day or
// twice a day, the Earth's own shape does.
class Sdp4 : public Norad {
public:
    explicit Sdp4(const Orbit::Elements& elements);
    ~Sdp4() override;
    std::optional<NoradState> At(double t, bool noVelocity) const override;

    // Of the Sun or the Moon: how fast its pull changes the mean orbit, and the waves on it.
    struct Pull {
        double zn, ze, zm;           // its own motion, eccentricity and mean anomaly at the epoch
        double se, si, sl, sgh, sh;  // rates
        double ee2, e3, xi2, xi3, xl2, xl3, xl4, xgh2, xgh3, xgh4, xh2, xh3;
    };
    class Resonance;

private:
    Pull sun_;
    Pull moon_;
    double sse_, ssi_, ssl_, ssg_, ssh_;
    double thgr_;  // sidereal time at the epoch
    std::unique_ptr<Resonance> resonance_;
};

}  // namespace Tovu::Astronomy::Satellites
