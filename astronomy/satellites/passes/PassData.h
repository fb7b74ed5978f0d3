#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "astronomy/satellites/elements/Orbit.h"
#include "astronomy/satellites/passes/Station.h"

// When satellites pass over an observer.
//
//   for (const PassData& pass : CalcPassData(Site({latitude, longitude, 0}), iss, jd, jd + 10)) {
//       if (pass.Aos) pass.Aos->azimuth;  // where it comes up
//   }
//
// Dates are Julian dates in UTC, angles radians.
namespace Tovu::Astronomy::Satellites {

struct AzElTime {
    double jd;
    double azimuth;
    double elevation;
};

// A part of a pass; its ends are seconds that belong to it.
struct PassSegment {
    AzElTime start;
    AzElTime stop;
    bool isVisible;

    double DurationMin() const { return (stop.jd - start.jd) * 1440 + 1.0 / 60; }
};

// From the horizon to the horizon. What lies outside the time that was searched is missing.
struct PassData {
    std::optional<AzElTime> Aos;  // it comes up
    std::optional<AzElTime> Los;  // it goes down
    std::optional<AzElTime> Max;  // it stands highest
    // Set in the last entry of a list alone: when the satellite came down from its orbit.
    std::optional<double> DecayJd;
    std::vector<PassSegment> Segments;

    // How much of the time it is seen, in percent; 0 without segments.
    double Availability() const;
};

// The elevation at a date. It may throw DecayException.
using VisualAltitudeDelegate = std::function<double(double jd)>;

// By the elevation alone: all azimuths are 0. With `single` the search ends after the first whole pass. A satellite
// that stays up all the time has one pass, if its highest point is asked for. Throws std::invalid_argument when the
// start is not before the end; broken elements have no passes, and a line in the log.
std::vector<PassData> CalcPassData(const VisualAltitudeDelegate& elevation, double fromJd, double toJd, bool includeMax,
                                   bool single);
// A long search may use all processors; it finds the same.
std::vector<PassData> CalcPassData(const Site& site, const Orbit& orbit, double fromJd, double toJd,
                                   bool includeMax = true, bool useParallel = false);

// Second by second, what the station sees of a pass. A missing end is that of the time that was searched.
std::vector<PassSegment> CalcPassSegments(const Station& station, const Orbit& orbit, const PassData& pass,
                                          double fromJd, double toJd);

}  // namespace Tovu::Astronomy::Satellites
