/*
 * Checks where comets stand, how bright they are, how large coma and tail become, and what is made
 * of incomplete records. Encke's record is the base: the tests change a copy of it and build the
 * comet through Make, with the fixture's Sun and Earth. Lengths are in Earth radii, which the
 * factor 6371 turns into kilometres.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/test/LogCapture.h"
#include "sky/model/bodies/CometSolarObject.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/StillViewer.h"

namespace Tovu::Sky {
namespace {

using Astronomy::AstroConstants::AU;

// Encke in 1990: the example of a well-known textbook of astronomical algorithms.
Data::Comet Encke() {
    Data::Comet comet;
    comet.Name = "Encke";
    comet.AbsoluteMagnitude = 5;
    comet.Slope = 4;
    OrbitalElements& orbit = comet.Orbit.emplace();
    orbit.eccentricity = 0.8502196;
    orbit.semiMajorAxis = 2.2091404;
    // The nearest distance to the Sun is 2.2091404 * 0.1497804, about 0.331 astronomical units.
    orbit.periapsisDistance = orbit.semiMajorAxis * (1 - orbit.eccentricity);
    orbit.inclination = 11.94524;
    orbit.ascendingNode = 334.75006;
    orbit.argumentOfPeriapsis = 186.23352;
    orbit.periapsisTime = 2448193.04502;
    // Kepler's third law, in degrees a day: the root of the cube of 2.209 is about 3.283, which
    // leaves 0.300.
    orbit.meanMotion = 0.9856076686 / std::pow(orbit.semiMajorAxis, 1.5);
    orbit.epoch = 2448200.5;
    return comet;
}

struct CometTest : testing::Test {
    PlannerSky sky;
    PlanetNavigator navigator = sky.At(0, 0);
    std::shared_ptr<CometSolarObject> Make(const Data::Comet& record) const {
        return SolarConstructor::CreateComet(record, sky.sun, *sky.earth);
    }
};

TEST_F(CometTest, StandsWhereOthersHaveIt) {
    Data::Comet haleBopp = Encke();
    OrbitalElements& orbit = *haleBopp.Orbit;
    orbit.eccentricity = 0.994929;
    orbit.periapsisDistance = 0.916241;
    orbit.inclination = 88.9908;
    orbit.ascendingNode = 283.3593;
    orbit.argumentOfPeriapsis = 130.6448;
    orbit.periapsisTime = 2450537.1333;
    // The orbit is close to a parabola: 0.916241 / 0.005071 makes a semi-major axis of about 181,
    // and the mean motion follows from that.
    orbit.meanMotion = 0.9856076686 / std::pow(orbit.periapsisDistance / (1 - orbit.eccentricity), 1.5);
    // Places are compared to seconds of arc, so the time that the light takes must count. The
    // fixture's own navigator is left as it is.
    struct : PlanetNavigator {
        using PlanetNavigator::PlanetNavigator;
        bool SimulatesLightSpeed() const override { return true; }
    } slowLight(sky.earth, LocationService::Location(0, 0, 0));
    // The textbook's answer, and that of a widely used ephemeris program.
    const struct {
        Data::Comet record;
        double jd, ra, dec;
    } cases[] = {
        {Encke(), Astronomy::AstroDate::TDBtoJD(2448170.5), 10 + 34 / 60.0 + 14.2 / 3600, 19 + 9 / 60.0 + 31 / 3600.0},
        {haleBopp, PlannerSky::Utc(2020, 5, 31), 23 + 59 / 60.0 + 16.85 / 3600, -84 - 46 / 60.0 - 57.8 / 3600}};
    for (const auto& c : cases) {
        const auto place = SkyUtils::WorldToRaDec(Make(c.record)->GetPosition(c.jd, slowLight));
        // Right ascension is in hours and declination in degrees: the tolerances are one second of
        // time and five seconds of arc.
        EXPECT_NEAR(place.ra, c.ra, 1.0 / 3600);
        EXPECT_NEAR(place.dec, c.dec, 5.0 / 3600);
    }
}

TEST_F(CometTest, FadesAsItLeavesTheSun) {
    const auto comet = Make(Encke());
    // About 93 days before the perihelion, at it, and 207 days after.
    for (const double jd : {2448100.5, 2448193.0, 2448400.5}) {
        const double r = comet->GetPosition(jd, MathLib::Vector3D::zero).Magnitude() / AU;
        const double delta = comet->GetPosition(jd, navigator).Magnitude() / AU;
        // The first 5 is the absolute magnitude, and 10 is 2.5 times the slope of 4.
        EXPECT_NEAR(comet->GetMagnitude(*sky.sun, jd, navigator), 5 + 5 * std::log10(delta) + 10 * std::log10(r), 1e-5);
        // The tail belongs to comets within two astronomical units of the Sun, here and in its
        // estimated size.
        EXPECT_EQ(comet->MayTailBeVisible(jd), r < 2);
        const auto coma = comet->GetComaParameters(jd, navigator, r * AU);
        EXPECT_EQ(coma.scale, 1);
        // From the Earth the coma may span one degree at most. The factor leaves room for
        // rounding.
        EXPECT_LE(coma.diameter, delta * AU * std::tan(M_PI / 180) * 1.0001);
        EXPECT_EQ(comet->EstimatedTailSize(jd, navigator) > 0, r < 2);
    }

    // From near by the coma leaves room for the tail.
    StillViewer viewer;
    viewer.tan = 0.5;
    SkyHost host;
    // The host keeps a reference to the viewer, which is declared first and so outlives it.
    host.GetViewer = [&] { return &viewer; };
    const double jd = 2448193;
    const MathLib::Vector3D place = comet->GetPosition(jd, navigator);
    const double r = comet->GetPosition(jd, MathLib::Vector3D::zero).Magnitude();
    viewer.place = place + MathLib::Vector3D{1e9, 0, 0};
    const auto fromAfar = comet->GetComaParameters(jd, navigator, r);
    EXPECT_EQ(fromAfar.scale, 1);
    // At five diameters the coma shrinks to a quarter, while the tail keeps its length.
    viewer.place = place + MathLib::Vector3D{5 * fromAfar.diameter, 0, 0};
    const auto near = comet->GetComaParameters(jd, navigator, r);
    EXPECT_NEAR(near.scale, 0.25, 1e-6);
    EXPECT_NEAR(near.diameter, fromAfar.diameter / 4, 1e-6);
    EXPECT_EQ(near.tailLength, fromAfar.tailLength);

    const auto estimate = comet->EstimateComaParameters(AU);
    EXPECT_NEAR(estimate.diameter * 6371, 585e3, 1e3);
    EXPECT_NEAR(estimate.tailLength * 6371, 9.08e6, 1e4);
}

TEST_F(CometTest, IsMadeOfWhatIsKnown) {
    const struct {
        std::optional<double> slope;
        float expected;
    } cases[] = {{25, 4}, {-1, 4}, {{}, 4}, {20, 20}};
    // Slopes of 25 and -1, or none, become 4, while 20 is kept. The magnitude is missing in each
    // case, so 8.5 takes its place, and the log has one line even where the slope is good.
    for (const auto& c : cases) {
        const LogCapture log;
        Data::Comet record = Encke();
        record.Slope = c.slope;
        record.AbsoluteMagnitude.reset();
        const auto comet = Make(record);
        EXPECT_EQ(comet->Slope(), c.expected);
        EXPECT_EQ(comet->AbsoluteMagnitude(), 8.5f);
        EXPECT_NEAR(comet->Radius() * 6371, 8, 1e-9);
        EXPECT_NEAR(comet->SurfaceRadiusAtMaximalZoom() * 6371, 50, 0.1);
        EXPECT_EQ(log.Lines(), std::vector<std::string>{"<color=red>Comet Encke has invalid data</color>"});
    }
    // Without an orbit there is no comet, but a null pointer.
    Data::Comet nowhere;
    EXPECT_EQ(Make(nowhere), nullptr);
}

}  // namespace
}  // namespace Tovu::Sky
