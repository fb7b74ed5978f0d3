/*
 * Places a spacecraft on Kepler orbits whose elements vary with the date. MultiEllipseBodyMath
 * picks the orbit whose epoch has begun and bends it toward the next one, using rotations that
 * Connect prepares once. DynamicEllipseBodyMath instead builds a fresh orbit for each request from
 * its base orbit and the functions that are set. Both compute in the frame of the orbit, convert
 * to the scene, and add GetCorrection last, in scene axes. Epochs have to ascend, since both
 * classes search them by order.
 */
#include "astronomy/satellites/missions/ElementLegs.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy::Missions {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using Planets::Theory::EllipticalOrbit;

namespace {

// Columns are fixed by position, 24 characters apart from 51 on. The last one begins at 315 and is
// 22 wide, which gives the shortest line of 337.
EllipticalOrbit ReadOrbit(const std::string& line) {
    constexpr std::size_t shortestLine = 337;
    if (line.size() < shortestLine) throw std::invalid_argument("MultiEllipseBodyMath: a line is too short");
    const auto number = [&](std::size_t start, std::size_t length) {
        std::string_view text = std::string_view(line).substr(start, length);
        // from_chars accepts neither leading spaces nor a plus sign, so " +1.5E+00 " is cut to
        // "1.5E+00". A blank column becomes empty text and ends in the exception below.
        text.remove_prefix(std::min(text.find_first_not_of(" +"), text.size()));
        text = text.substr(0, text.find_last_not_of(' ') + 1);
        double value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        // Characters left over after the number also count as an error, which reveals shifted
        // columns.
        if (error != std::errc() || end != text.data() + text.size()) {
            throw std::invalid_argument("MultiEllipseBodyMath: no number in a column");
        }
        return value;
    };
    // Read ahead of the others because the pericenter is computed from it and column 267.
    const double eccentricity = number(51, 22);
    return {AstroConstants::Pericenter(number(267, 22), eccentricity),
            eccentricity,
            number(99, 22),
            number(123, 22),
            number(147, 22),
            number(219, 22),
            number(315, 22),
            number(0, 17)};
}

// The last epoch that has begun, or the first one.
template <class Epochs, class EpochOf>
std::size_t IndexAt(const Epochs& epochs, double jd, EpochOf epochOf) {
    // An empty list also gives 0, so callers must make sure that there is an element to use. Of
    // equal epochs the last one is chosen.
    const auto next = std::ranges::upper_bound(epochs, jd, {}, epochOf);
    return next == epochs.begin() ? 0 : static_cast<std::size_t>(next - epochs.begin() - 1);
}

}  // namespace

// --- Orbit after orbit

MultiEllipseBodyMath::MultiEllipseBodyMath(const std::vector<std::string>& lines)
    : orbitFrame_(BodyMath::EclipticFrame()) {
    bodyFrame_ = BodyMath::EclipticFrame();
    for (const std::string& line : lines) orbits_.push_back(ReadOrbit(line));
    Connect();
}

MultiEllipseBodyMath::MultiEllipseBodyMath(std::vector<EllipticalOrbit> orbits,
                                           std::shared_ptr<const Planets::Theory::RotationModel> rotation,
                                           std::shared_ptr<const ReferenceFrame> bodyFrame, Body parentOfOrbitFrame)
    : orbits_(std::move(orbits)), orbitFrame_(std::make_shared<BodyMeanEquatorFrame>(std::move(parentOfOrbitFrame))) {
    rotation_ = std::move(rotation);
    bodyFrame_ = std::move(bodyFrame);
    Connect();
}

// For each orbit but the last, finds the rotation from its direction at the next epoch to the
// direction that the next orbit has then. Correction k thus belongs to the step from orbit k to k
// + 1.
void MultiEllipseBodyMath::Connect() {
    if (orbits_.empty()) throw std::invalid_argument("MultiEllipseBodyMath: no orbit");
    for (std::size_t i = 0; i + 1 < orbits_.size(); ++i) {
        const double epoch = orbits_[i + 1].epoch;
        corrections_.push_back(QuaternionD::FromToRotation(orbits_[i].PositionAtTime(epoch).Normalized(),
                                                           orbits_[i + 1].PositionAtTime(epoch).Normalized()));
    }
}

std::size_t MultiEllipseBodyMath::OrbitIndex(double jd) const {
    return IndexAt(orbits_, jd, &EllipticalOrbit::epoch);
}

double MultiEllipseBodyMath::OrbitSize(double jd) const {
    // The orbit is in kilometres and the legs are in Earth radii.
    return At(jd).BoundingRadius() * AstroConstants::EarthRadiusKMInverse;
}

double MultiEllipseBodyMath::MaxEccentricity() const {
    return std::ranges::max(orbits_, {}, &EllipticalOrbit::eccentricity).eccentricity;
}

// Blends direction and distance separately, so that the path meets the next orbit at its epoch
// without a jump. Before the first epoch and from the last one on, the chosen orbit is used as it
// is.
Vector3D MultiEllipseBodyMath::GetPosition(double jd) const {
    const std::size_t k = OrbitIndex(jd);
    Vector3D p = orbits_[k].PositionAtTime(jd);
    if (k + 1 < orbits_.size() && jd > orbits_[k].epoch) {
        // The search makes jd earlier than the next epoch, and the condition makes it later than
        // this one, so the divisor is positive and the part lies between 0 and 1.
        const double part = Ramp((jd - orbits_[k].epoch) / (orbits_[k + 1].epoch - orbits_[k].epoch));
        const double radius = p.Magnitude(), next = orbits_[k + 1].PositionAtTime(jd).Magnitude();
        // The rotation leaves the length alone, and the last factor sets it. Halfway between radii
        // of 10 and 12 it is 1.1, which gives 11.
        p = QuaternionD::Slerp({}, corrections_[k], part) * p * (std::lerp(radius, next, part) / radius);
    }
    const Vector3D position = BodyMath::ToScene(p, *orbitFrame_, jd);
    return GetCorrection ? position + GetCorrection(jd) : position;
}

// --- An orbit that changes

DynamicEllipseBodyMath::DynamicEllipseBodyMath(const EllipticalOrbit& orbit,
                                               std::shared_ptr<const ReferenceFrame> orbitFrame)
    : orbit_(orbit), orbitFrame_(std::move(orbitFrame)) {}

// Works on a copy, so the base orbit stays as it was and elements without a function keep their
// values.
EllipticalOrbit DynamicEllipseBodyMath::OrbitAt(double jd) const {
    EllipticalOrbit orbit = orbit_;
    const auto set = [jd](double& element, const Function<double>& function) {
        if (function) element = function(jd);
        return static_cast<bool>(function);
    };
    // Each result is stored before the test below, because calls joined by || would stop at the
    // first one that is true and skip the other angles.
    const bool isInclined = set(orbit.inclination, GetInclination);
    const bool isTurned = set(orbit.ascendingNode, GetAscendingNode);
    const bool isShifted = set(orbit.argOfPeriapsis, GetArgPeriapsis);
    if (isInclined || isTurned || isShifted) orbit.RefreshPlaneRotation();
    // Has to come after the refresh, which would otherwise replace this rotation with that of the
    // angles.
    if (GetPlaneRotation) orbit.orbitPlaneRotation = GetPlaneRotation(jd);
    set(orbit.pericenterDistance, GetPericenter);
    set(orbit.eccentricity, GetEccentricity);
    set(orbit.meanAnomalyAtEpoch, GetMeanAnomalyInEpoch);
    if (Epochs.size() > 1) {
        // The last epoch has no successor and takes the length of the revolution before it. With
        // epochs 0, 10 and 22, day 25 gets epoch 22 and a period of 12. A single epoch changes
        // nothing.
        const std::size_t i = IndexAt(Epochs, jd, std::identity()), j = std::min(i, Epochs.size() - 2);
        orbit.epoch = Epochs[i];
        orbit.period = Epochs[j + 1] - Epochs[j];
    }
    return orbit;
}

Vector3D DynamicEllipseBodyMath::GetPosition(double jd) const {
    const Vector3D position = BodyMath::ToScene(OrbitAt(jd).PositionAtTime(jd), *orbitFrame_, jd);
    return GetCorrection ? position + GetCorrection(jd) : position;
}

double DynamicEllipseBodyMath::OrbitSize(double jd) const {
    return OrbitAt(jd).BoundingRadius() * AstroConstants::EarthRadiusKMInverse;
}

// Steps from revolution to revolution by Kepler's third law: an orbit 4 times as wide takes 8
// times as long. The base period is taken to belong to the size at fromJd. Functions for
// pericenter and eccentricity must be set before the call, and later changes to them need a new
// one.
double DynamicEllipseBodyMath::CalculateDynamicPeriods(double fromJd, double toJd) {
    const auto semiMajor = [this](double jd) {
        const EllipticalOrbit orbit = OrbitAt(jd);
        return orbit.pericenterDistance / (1 - orbit.eccentricity);
    };
    Epochs = {fromJd};
    const double first = semiMajor(fromJd);
    for (double jd = fromJd; jd < toJd;) {
        const double step = orbit_.period * std::pow(semiMajor(jd) / first, 1.5);
        // The negated test also stops on a step that is not a number. A revolution is added only
        // if at least half of it fits: with steps of 10 from 0, an end at 24 gives 20 and an end
        // at 26 gives 30.
        if (!(step > 0) || toJd - jd < step / 2) break;
        Epochs.push_back(jd += step);
    }
    return Epochs.back();
}

}  // namespace Tovu::Astronomy::Missions
