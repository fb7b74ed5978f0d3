/*
 * Searches a span of time for the passes of a satellite, batch by batch, until enough are found or
 * no further set is known. An elevation function, built from the orbit at the starting date and a
 * station at the navigator's place, feeds the search. Each pass is then filtered by its peak and,
 * if a minimum altitude is given, cut into its visible parts.
 */
#include "sky/model/satellites/SatelliteAppearance.h"

#include <algorithm>
#include <cstddef>

#include "astronomy/satellites/elements/SatelliteBodyMath.h"
#include "astronomy/satellites/passes/PassData.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::SatelliteAppearance {

using namespace Astronomy::Satellites;

std::vector<Appearance> GetAppearances(const Sky::Satellite& satellite, const PlanetNavigator& navigator, int count,
                                       double fromJD, double toJD, double filter, double minAltitude) {
    const Orbit& orbit = satellite.OrbitAt(fromJD);
    // Both ends are clamped to the interval around the epoch in which the elements hold. A request
    // wholly outside it leaves fromJD beyond toJD, so the loop never runs.
    fromJD = std::max(fromJD, orbit.Epoch() - Sky::Satellite::ValidTimeInterval);
    toJD = std::min(toJD, orbit.Epoch() + Sky::Satellite::ValidTimeInterval);
    Station station(Sky::Satellite::Place(navigator));
    if (minAltitude > 0) station.HorizonMasks.emplace_back(0, 360, minAltitude);
    const auto elevation = [&](double jd) {
        return station.GetLookAngleElevation(orbit.PositionAt(jd, true).position, jd);
    };

    std::vector<Appearance> found;
    // A negative count becomes 0 here; cast directly to the unsigned type it would turn into a
    // huge number.
    const auto wanted = static_cast<std::size_t>(std::max(count, 0));
    while (found.size() < wanted && fromJD < toJD) {
        const std::vector<PassData> passes = CalcPassData(elevation, fromJD, toJD, true, true);
        for (const PassData& pass : passes) {
            // The peak is in radians and the filter in degrees. Passes with a decay date or
            // without a peak are dropped as well.
            if (pass.DecayJd || !pass.Max || pass.Max->elevation * MathLib::MathEx::Rad2Deg < filter) continue;
            if (minAltitude <= 0) {
                // A rise or set that the pass lacks is reported as 0.
                found.push_back({pass.Aos ? pass.Aos->jd : 0, pass.Los ? pass.Los->jd : 0, pass.Max->jd});
                continue;
            }
            for (const PassSegment& part : CalcPassSegments(station, orbit, pass, fromJD, toJD)) {
                if (part.isVisible) found.push_back({part.start.jd, part.stop.jd, pass.Max->jd});
            }
        }
        // Without a last set there is no moment from which to go on.
        if (passes.empty() || !passes.back().Los) break;
        // One second past the set, so that the same pass is not found again.
        fromJD = passes.back().Los->jd + SkyObjectCalculator::Second;
    }
    // A batch is appended whole and may overshoot the count.
    found.resize(std::min(found.size(), wanted));
    return found;
}

}  // namespace Tovu::Sky::SatelliteAppearance
