/*
 * Works out where lines from a satellite meet the ground and draws curves from that.
 * Intersection() solves for the first crossing directly, and CoverageContour() calls it for
 * directions around the edge of a beam, halving angles where the edge slips off the Earth.
 * IsoElevationCircle() instead searches outward from the place below a target, and
 * SolarTerminator() is that circle for the Sun at elevation 0. SurfaceDistance() looks for the
 * lowest point of a line between two positions.
 */
#include "astronomy/satellites/tracks/Coverage.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "astronomy/satellites/elements/Highest.h"
#include "astronomy/satellites/elements/SatelliteDate.h"
#include "astronomy/satellites/tracks/Sun.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites::Coverage {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::TwoPi;

namespace {

// No date is needed, since the Earth's turning changes a longitude but not a height.
double Altitude(const Vector3D& position, const WgsModel& model) {
    return ToGeo(position, model).altitude;
}

Geo OnGround(const Vector3D& position, double jd, double kmLoft, const WgsModel& model) {
    Geo geo = ToGeo(EciTime{position, {}, jd}, model);
    geo.altitude = kmLoft;
    return geo;
}

// Of a way from a satellite that misses the Earth, the point where it comes nearest to the ground.
Vector3D Horizon(const Vector3D& satellite, const Vector3D& beyond, const WgsModel& model) {
    // Halves the way between the Earth's centre, toward which a line surely meets the ground, and
    // a point whose line misses it. Forty halvings bring 20,000 km down to about 0.02 mm.
    Vector3D hit{}, miss = beyond, nearest{};
    for (int i = 0; i < 40; ++i) {
        const Vector3D middle = (hit + miss) * 0.5;
        if (const auto ground = Intersection(satellite, middle, model)) {
            hit = middle;
            nearest = *ground;
        } else {
            miss = middle;
        }
    }
    return nearest;
}

}  // namespace

double SurfaceDistance(const Vector3D& a, const Vector3D& b, const WgsModel& model) {
    const Vector3D way = b - a;
    const double length = way.Magnitude();
    const auto depth = [&](double part) { return -Altitude(a + way * part, model); };
    // The search stops once it has the lowest point within 1 km along the line. For two equal
    // points the length is 0, so it may stop at once and the result is their own altitude.
    const auto isEnough = [&](const HighestPoint&, double width) { return width * length < 1; };
    const double middle = FindHighest(depth, 0, 1, isEnough).value;
    // The ends are compared too, because the lowest point of a line may be one of them. The result
    // is negative where the line runs below the ground.
    return -std::max({middle, depth(0), depth(1)});
}

std::optional<Vector3D> Intersection(const Vector3D& from, const Vector3D& to, const WgsModel& model) {
    // Written as a negation so that NaN is refused as well.
    if (!(Altitude(from, model) > 0)) throw std::invalid_argument("Point p1 must have positive altitude");
    // With the poles pulled out until the Earth is a ball.
    const double stretch = 1 / (1 - model.flattening);
    // Stretching is linear, so the fraction of the way found on the ball also holds on the
    // unstretched way.
    const Vector3D way = to - from, start{from.x, from.y, from.z * stretch}, step{way.x, way.y, way.z * stretch};
    const double a = step.SqrMagnitude(), b = Vector3D::Dot(start, step);
    const double root = b * b - a * (start.SqrMagnitude() - model.xkmper * model.xkmper);
    // A negative root means the line misses the ball; b >= 0 means it does not lead inward. The
    // latter also catches two equal points, where a would be 0 in the division below.
    if (root < 0 || b >= 0) return std::nullopt;
    // The smaller solution is the entry point. From 7000 km straight to the centre of a ball of
    // 6378 km it is 1 - 6378 / 7000 = 0.089, or 622 km along the way.
    const double part = (-b - std::sqrt(root)) / a;
    return part <= 1 ? std::optional(from + way * part) : std::nullopt;
}

std::vector<Geo> IsoElevationCircle(const EciTime& target, double elevation, double kmSpacing, double kmLoft,
                                    const WgsModel& model) {
    if (!(elevation >= 0 && elevation <= 90)) throw std::out_of_range("Value must be in range 0..90");
    if (!(kmSpacing > 0)) throw std::out_of_range("Value must exceed zero");
    // From the place below, toward each side of the world, until the target has sunk low enough.
    const Geo below = ToGeo(target, model);
    const Vector3D up{std::cos(below.latitude) * std::cos(below.longitude),
                      std::cos(below.latitude) * std::sin(below.longitude), std::sin(below.latitude)};
    const Vector3D east{-std::sin(below.longitude), std::cos(below.longitude), 0}, north = Vector3D::Cross(up, east);
    const auto placeAt = [&](double side, double distance) {
        const Vector3D v =
            up * std::cos(distance) + (north * std::cos(side) + east * std::sin(side)) * std::sin(distance);
        return Geo{std::asin(std::clamp(v.z, -1.0, 1.0)), MathLib::MathEx::Remainder(std::atan2(v.y, v.x), TwoPi), 0};
    };
    const auto distanceTo = [&](double side) {
        double near = 0, far = 95 * Deg2Rad;
        // Relies on the target sinking as the distance grows. The start at 95 degrees leaves room
        // beyond the quarter turn at which something as far as the Sun reaches the horizon. 1e-9
        // radians are about 6 mm on the ground.
        while (far - near > 1e-9) {
            const double middle = (near + far) / 2;
            const double seen =
                Site(placeAt(side, middle), {}, model).GetLookAngleElevation(target.position, target.jd);
            (seen > elevation * Deg2Rad ? near : far) = middle;
        }
        return (near + far) / 2;
    };
    const double length = TwoPi * std::sin(distanceTo(0)) * model.xkmper;
    // The limit comes before the cast, as a tiny spacing would give a number too big for an int. A
    // circle of 40,074 km at a spacing of 1000 gets 41 points; one shrunk to a spot still gets 3.
    const int count = std::max(3, static_cast<int>(std::min(std::ceil(length / kmSpacing), 1e5)));
    std::vector<Geo> circle;
    for (int i = 0; i <= count; ++i) {
        // The remainder brings the last point back to side 0, so it equals the first and closes
        // the circle.
        const double side = TwoPi * (i % count) / count;
        circle.push_back(placeAt(side, distanceTo(side)));
        circle.back().altitude = kmLoft;
    }
    return circle;
}

std::vector<Geo> SolarTerminator(double jd, double kmSpacing, double kmLoft, const WgsModel& model) {
    return IsoElevationCircle(Solar::PositionEci(jd), 0, kmSpacing, kmLoft, model);
}

CircularBeamProfile::CircularBeamProfile(double beamAngle) : tangent_(std::tan(beamAngle * Deg2Rad)) {
    if (!(beamAngle > 0 && beamAngle < 90)) throw std::invalid_argument("Beam angle must be in interval (0, 90)");
}

// For a beam angle of 45 degrees the tangent is 1, so at 1000 km the edge lies 1000 km off the
// axis.
Vector3D CircularBeamProfile::ProfilePoint(double theta, double kmRange) const {
    return {tangent_ * kmRange * std::cos(theta), tangent_ * kmRange * std::sin(theta), 0};
}

std::vector<Geo> CoverageContour(const EciTime& satellite, const Geo& beamTarget, const CircularBeamProfile& beam,
                                 int numPoints, bool closedPath, double kmLoft, const WgsModel& model) {
    const Vector3D from = satellite.position;
    const Vector3D target = ToInertial({beamTarget.latitude, beamTarget.longitude, 0}, satellite.jd, model).position;
    const Vector3D along = (target - from).Normalized();
    // Across the beam: level, and as far up as that leaves.
    const Vector3D level = Vector3D::Cross({0, 0, 1}, along);
    // A beam parallel to the Earth's axis leaves no level direction to normalize, so the x axis
    // stands in.
    const Vector3D side = level.Magnitude() > 1e-9 ? level.Normalized() : Vector3D{1, 0, 0};
    const Vector3D above = Vector3D::Cross(along, side);
    // Intersection() ignores ground beyond its second point, so edge points must lie far enough
    // out: 19,756 km from a satellite at 7000, whose far side of the Earth is 13,378 km away.
    const double range = 2 * model.xkmper + from.Magnitude();  // behind the Earth
    const auto edge = [&](double theta) {
        const Vector3D point = beam.ProfilePoint(theta, range);
        return from + along * range + side * point.x + above * point.y;
    };

    std::vector<Geo> contour;
    const auto add = [&](const Vector3D& ground) { contour.push_back(OnGround(ground, satellite.jd, kmLoft, model)); };
    // Where the edge leaves the Earth, between a direction that meets it and one that does not.
    const auto addLast = [&](double hit, double miss) {
        // The angle called hit must meet the Earth at the start and does so after every halving,
        // which is what allows the result below to be dereferenced.
        while (std::abs(hit - miss) > 1e-6) {
            const double middle = (hit + miss) / 2;
            (Intersection(from, edge(middle), model) ? hit : miss) = middle;
        }
        add(*Intersection(from, edge(hit), model));
    };
    for (int i = 0; i < numPoints; ++i) {
        // For i = 0 the angle before is negative and equals that of the last point, so a crossing
        // between last and first is found too.
        const double theta = TwoPi * i / numPoints, before = TwoPi * (i - 1) / numPoints;
        const auto ground = Intersection(from, edge(theta), model);
        const bool wasOnEarth = Intersection(from, edge(before), model).has_value();
        if (!ground && wasOnEarth) addLast(before, theta);
        // Coming back onto the Earth, the crossing is added before the point itself, which keeps
        // the contour in order. Crossings come on top of numPoints.
        if (ground && !wasOnEarth) addLast(theta, before);
        if (ground) {
            add(*ground);
        } else if (closedPath) {
            add(Horizon(from, edge(theta), model));
        }
    }
    return contour;
}

}  // namespace Tovu::Astronomy::Satellites::Coverage
