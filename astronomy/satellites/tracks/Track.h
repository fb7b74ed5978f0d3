#pragma once

#include <optional>
#include <vector>

#include "astronomy/satellites/elements/Orbit.h"

// The way of a satellite over the ground and through space. Dates are Julian dates in UTC, angles radians, lengths
// kilometres.
namespace Tovu::Astronomy::Satellites::Track {

struct GeoTime {
    Geo place;
    double jd;
};

// The place under the satellite, lifted to an altitude.
GeoTime Subpoint(const Orbit& orbit, double jd, double kmLoft = 0);
// From one date to the other, both included: every so many days, or as soon as the place has moved so far, give or take
// a twentieth. Throws std::invalid_argument for a start after the end, and for steps that lead nowhere or to more than
// a million points.
std::vector<GeoTime> GroundTrack(const Orbit& orbit, double fromJd, double toJd, double step, double kmLoft = 0);
std::vector<GeoTime> GroundTrackBySpacing(const Orbit& orbit, double fromJd, double toJd, double kmSpacing,
                                          double kmLoft = 0);
std::vector<EciTime> OrbitTrack(const Orbit& orbit, double fromJd, double toJd, double step);
std::vector<EciTime> OrbitTrackBySpacing(const Orbit& orbit, double fromJd, double toJd, double kmSpacing);

// Where it passes the equator.
struct Node {
    GeoTime at;
    bool isAscending;  // to the north
    double radiusKm;   // from the Earth's centre
};
// The last one at or before a date; none for an orbit along the equator, or a satellite that has come down.
std::optional<Node> CalcAscendingNode(const Orbit& orbit, double jd);
// The one between that and the next ascending node.
std::optional<Node> CalcDescendingNode(const Orbit& orbit, double jd);

// Where it is farthest and nearest.
struct Apsis {
    GeoTime at;
    bool isApogee;
    double radiusKm;
};
struct Apsides {
    Apsis apogee;
    Apsis perigee;
};
// Of the revolution from node to node; none without nodes.
std::optional<Apsides> CalcApsides(const Orbit& orbit, double jd);
Apsides CalcApsides(const Orbit& orbit, double fromJd, double toJd);

// How many times it has gone round since its launch; none without a node.
std::optional<int> RevAtTime(const Orbit& orbit, double jd);

}  // namespace Tovu::Astronomy::Satellites::Track
