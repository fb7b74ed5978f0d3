/*
 * Checks how bodies are oriented: a model gives the orientation of the equator and a spin about
 * the pole, and InSpace combines both to carry a direction from the body into orbit axes. The
 * body's up is its pole and its right lies on the prime meridian. Most tests follow one of these
 * two directions through time and compare angles between models, with published axes, or with the
 * fraction of a period that has passed.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>

#include "astronomy/mechanics/rotation/EarthRotation.h"
#include "astronomy/mechanics/rotation/IAURotation.h"
#include "astronomy/mechanics/rotation/PlanetRotation.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Rad2Deg;

// Of a direction fixed to the body, in orbit axes.
Vector3D InSpace(const RotationModel& model, double tdb, const Vector3D& onBody) {
    // The model turns space into body axes, equator first and spin second, so the conjugate leads
    // back from the body to space.
    return QuaternionD::Conjugate(model.ComputeSpin(tdb) * model.ComputeEquatorOrientation(tdb)) * onBody;
}

TEST(Rotation, BothEarthsShareTheirPoleAndAlmostTheirMeridian) {
    const EarthRotationModel longTerm;
    const SEarthRotationModel sidereal;
    for (double year : {1900, 2000, 2025}) {
        const double tdb = 2451545 + (year - 2000) * 365.25;
        const double apart =
            Vector3D::Angle(InSpace(longTerm, tdb, Vector3D::up), InSpace(sidereal, tdb, Vector3D::up));
        EXPECT_LT(apart * Rad2Deg * 3600, 0.002) << year;
    }
    // The meridians are expected to differ by these amounts, not merely to stay below them: each
    // must be met to within a fifth, for example 0.046 ± 0.0092 degrees.
    const struct { double tdb, degrees; } meridians[] = {{2460676.5, 0.002}, {2451545, 0.046}};
    for (const auto& m : meridians) {
        const Vector3D a = InSpace(longTerm, m.tdb, Vector3D::right);
        const Vector3D b = InSpace(sidereal, m.tdb, Vector3D::right);
        EXPECT_NEAR(Vector3D::Angle(a, b) * Rad2Deg, m.degrees, m.degrees / 5) << m.tdb;
    }
}

TEST(Rotation, EarthsAxisMovesEvenlyWhateverWasAskedBefore) {
    const SEarthRotationModel earth;
    double longest = 0, shortest = 1;
    for (double tdb = 2460000; tdb < 2460064; tdb += 1) {
        const double moved = Vector3D::Angle(earth.ComputeEquatorOrientation(tdb + 1) * Vector3D::right,
                                             earth.ComputeEquatorOrientation(tdb) * Vector3D::right);
        longest = std::max(longest, moved);
        shortest = std::min(shortest, moved);
    }
    // 50.3 arcseconds a year.
    EXPECT_NEAR(longest * Rad2Deg * 3600 * 365.25, 50.3, 0.5);
    // The axis moves about 0.138 arcseconds a day. Were an orientation held over several days and
    // then renewed, some steps would be zero and others too long, and this ratio would fall far
    // below 1.
    EXPECT_NEAR(shortest / longest, 1, 1e-3);
}

TEST(Rotation, AnAxisGivenInThePlaneOfReferencePointsThere) {
    // The last argument says that 100 and 30 are ecliptic longitude and latitude; without it, as
    // for Pluto below, they are right ascension and declination.
    const SimpleRotationModel ecliptic(100, 30, 10, true);
    const Vector3D pole = InSpace(ecliptic, 2451545, Vector3D::up);
    // Orbit axes count longitude from +x towards -z, the helper towards +z, so z changes its sign.
    const auto [lon, lat] = MathLib::MathEx::DecartToLonLatDeg({pole.x, pole.y, -pole.z});
    EXPECT_NEAR(lon, 100, 1e-9);
    EXPECT_NEAR(lat, 30, 1e-9);
    // Pluto's: right ascension 300, declination 42.95.
    const Vector3D pluto = InSpace(SimpleRotationModel(300, 42.95, 6.4), 2451545, Vector3D::up);
    // The helper gives western longitudes as negative numbers, so 319.7 is expected as -40.3.
    EXPECT_NEAR(MathLib::MathEx::DecartToLonLatDeg({pluto.x, pluto.y, -pluto.z}).lon, 319.7 - 360, 0.05);
}

TEST(Rotation, BodiesTurnEastwardAndComeRoundAfterAPeriod) {
    const std::shared_ptr<RotationModel> models[] = {
        std::make_shared<UniformRotationModel>(10, 20, 2451545, 97, 30),
        std::make_shared<SimpleRotationModel>(300, 40, 7),
        std::make_shared<IAURotationModel>(IAUMoons::Io),
        std::make_shared<IAURotationModel>(IAUMoons::Oberon),
        std::make_shared<IAULunarRotationModel>(),
        std::make_shared<SEarthRotationModel>(),
    };
    for (const auto& model : models) {
        const double tdb = 2460000;
        const Vector3D pole = InSpace(*model, tdb, Vector3D::up);
        const Vector3D start = InSpace(*model, tdb, Vector3D::right);
        const auto turned = [&](double part) {
            // Positive about the pole means eastward. The angle is signed and folds at half a
            // turn, so a whole period comes out near 0 and not 2π.
            return Vector3D::SignedAngle(start, InSpace(*model, tdb + part * model->Period(), Vector3D::right), pole);
        };
        EXPECT_NEAR(turned(0.25), std::numbers::pi / 2, 0.01) << model->Period();
        EXPECT_NEAR(turned(1), 0, 0.01) << model->Period();
    }
}

// As Hyperion's does.
TEST(Rotation, ANodeThatCirclesGoesBackward) {
    const UniformRotationModel model(5, 0, 2451545, 61, 145, 400);
    const auto node = [&](double tdb) {
        const Vector3D pole = InSpace(model, tdb, Vector3D::up);
        // The ascending node lies 90 degrees ahead of the longitude towards which the pole leans.
        return MathLib::MathEx::DecartToLonLatDeg({pole.x, pole.y, -pole.z}).lon + 90;
    };
    EXPECT_NEAR(std::remainder(node(2451545) - 145, 360), 0, 1e-9);
    // After 100 of the 400 days the node has gone back a quarter turn, from 145 to 55.
    EXPECT_NEAR(std::remainder(node(2451645) - 55, 360), 0, 1e-9);
}

// Against the IAU's System II (43.3 + 870.270 d), in which observers saw the spot wander by some 15 degrees a year.
TEST(Rotation, JupitersRedSpotKeepsItsPlaceAmongTheClouds) {
    const JupiterRotationModel jupiter(0.4135380208333333, 305.38, 2451545, 2.22, 337.8);
    const IAURotationModel clouds({268.05, -0.009, 64.49, 0.003, 43.3, 870.270});
    const auto place = [&](double tdb) {
        const Vector3D spot = QuaternionD::Conjugate(jupiter.ComputeSpin(tdb)) * Vector3D::right;
        const Vector3D cloud = QuaternionD::Conjugate(clouds.ComputeSpin(tdb)) * Vector3D::right;
        // Only the spins are compared, both about the up axis. Measuring about down makes a drift
        // to the west positive.
        return Vector3D::SignedAngle(cloud, spot, Vector3D::down) * Rad2Deg;
    };
    // The spot lags by 1/24 of a degree a day, about 15 a year, so 2000 days make 83.33 degrees.
    // The remainder removes whole turns that the two folded angles may differ by.
    EXPECT_NEAR(MathLib::MathEx::Remainder(place(2461000) - place(2459000), 360.0), 2000 / 24.0, 0.01);
}

// A straight line fitted to our time must not run on for ever: the pole of Iapetus would leave the sphere.
TEST(Rotation, PolesStandStillBeyondFiftyCenturies) {
    const IAURotationModel iapetus(IAUMoons::Iapetus);
    // The argument is in days from J2000, 36525 to a century. Equality must be exact, as both
    // dates are held at the same limit; 40 centuries still lie inside it.
    EXPECT_EQ(iapetus.Pole(60 * 36525).dec, iapetus.Pole(50 * 36525).dec);
    EXPECT_NE(iapetus.Pole(40 * 36525).dec, iapetus.Pole(50 * 36525).dec);
}

}  // namespace
}  // namespace Tovu::Astronomy::Planets::Theory
