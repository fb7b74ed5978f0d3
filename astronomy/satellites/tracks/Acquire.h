#pragma once

#include <cstddef>
#include <vector>

#include "astronomy/satellites/passes/PassData.h"
#include "astronomy/satellites/passes/Schedule.h"

namespace Tovu::Astronomy::Satellites {

// When a site or a satellite has which of its targets in view, between two Julian dates in UTC. Targets go by their
// number in the list.
//
//   const Acquire plan(berlin, {iss, hubble}, jd, jd + 1);
//   plan.All().Periods();  // both at once
class Acquire {
public:
    using Targets = Schedule<std::size_t>;

    Acquire(const Site& primary, const std::vector<Orbit>& targets, double fromJd, double toJd);
    Acquire(const Orbit& primary, const std::vector<Site>& targets, double fromJd, double toJd);
    // Two satellites see each other while the line between them stays so many kilometres above the ground.
    Acquire(const Orbit& primary, const std::vector<Orbit>& targets, double fromJd, double toJd, double kmAltitude);

    const Targets& Any() const { return schedule_; }
    Targets All() const { return Targets(schedule_.Periods(count_, count_)); }
    Targets Min() const { return Targets(schedule_.OverlapMin()); }
    Targets Max() const { return Targets(schedule_.OverlapMax()); }

    // Another satellite as seen from the first: the azimuth counts in the plane of its local east, from downward; the
    // elevation from that plane. Radians.
    struct Direction {
        double azimuth;
        double elevation;
    };
    static Direction OriginPlaneCoord(const MathLib::Vector3D& from, const MathLib::Vector3D& to);

private:
    void Add(std::size_t target, double fromJd, double toJd);
    void AddPasses(std::size_t target, const Site& site, const Orbit& orbit, double fromJd, double toJd);
    void AddView(std::size_t target, const Orbit& a, const Orbit& b, double fromJd, double toJd, double kmAltitude);

    int count_;
    Targets schedule_;
};

}  // namespace Tovu::Astronomy::Satellites
