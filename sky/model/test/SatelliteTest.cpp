/*
 * Tests an Earth satellite from its two element lines to what an observer sees: position, passes,
 * brightness, shadow, renewed elements and the times at which it is shown. Expected values come
 * from another program, from the pass finder working on the same orbit, or from properties any
 * orbit must have. The fixture builds a new station for each test, so a test may change its
 * elements freely.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/satellites/passes/PassData.h"
#include "common/foundation/test/LogCapture.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/StillViewer.h"

namespace Tovu::Sky {
namespace {

using MathLib::Vector3D;

// Fields are found by their column, so the spaces count, and tests that edit a line replace
// characters one for one.
constexpr char Line1[] = "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082";
constexpr char Line2[] = "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473";

// The order of members matters: the satellite is made with sky.earth, so sky has to be initialized
// first.
struct SatelliteTest : testing::Test {
    PlannerSky sky;
    Satellite iss{{25544, 25544, "1998-067A", Line1, Line2}, "ISS", sky.earth, 10};
    // About two and a half days after the epoch of the elements, day 20.93 of 2014.
    const double jd = PlannerSky::Utc(2014, 1, 23, 11, 18, 7);
};

// Against a widely used ephemeris program.
TEST_F(SatelliteTest, TheSpaceStationStandsWhereOthersSeeIt) {
    const PlanetNavigator navigator = sky.At(40.8939, -83.8917);
    EXPECT_NEAR(iss.GetAltitude(jd, navigator), 16 + 16 / 60.0 + 32.6 / 3600, 1 / 60.0);
    EXPECT_NEAR(iss.GetAzimuth(jd, navigator), 350 + 15 / 60.0 + 20.4 / 3600, 1 / 60.0);
    // Positions are in Earth radii, and 6371 turns them into kilometres. The axes are then
    // reordered and two signs turned to match the other program's frame, with at most 1 km of
    // difference.
    const Vector3D scene = Astronomy::AstroConstants::J2000EquatorFrameRotD * iss.LocalPosition(jd) * 6371;
    EXPECT_LT(Vector3D::Distance({-scene.x, -scene.z, scene.y}, {-3918.877, -1887.648, 5209.088}), 1);
}

TEST_F(SatelliteTest, PassesAsThePassFinderSays) {
    const PlanetNavigator navigator = sky.At(48.85, 2.35, 100);
    const double toJD = jd + 3;
    const auto& orbit = iss.OrbitAt(jd);
    const auto passes = CalcPassData(Astronomy::Satellites::Site(Satellite::Place(navigator)), orbit, jd, toJD);
    const auto found = SkyObjectCalculator::GetAppearances(iss, navigator, 100, jd, toJD, 0);
    ASSERT_EQ(found.size(), passes.size());
    // Without this, two empty lists would agree and the loop would check nothing.
    ASSERT_GT(found.size(), 10u);
    const double second = SkyObjectCalculator::Second;
    for (std::size_t i = 0; i < found.size(); ++i) {
        EXPECT_NEAR(found[i].rise, passes[i].Aos->jd, second / 10);
        EXPECT_NEAR(found[i].set, passes[i].Los->jd, second / 10);
        // Altitude hardly changes around its peak, so the time of the maximum is less sharp than
        // rise and set and gets ten times their tolerance.
        EXPECT_NEAR(found[i].max, passes[i].Max->jd, second);
        // The model sees the same.
        EXPECT_NEAR(iss.GetAltitude(found[i].max, navigator), passes[i].Max->elevation * 180 / M_PI, 0.02);
    }
    // The third argument limits the number of passes, and the first ones are kept.
    EXPECT_EQ(SkyObjectCalculator::GetAppearances(iss, navigator, 3, jd, toJD, 0).size(), 3u);
    EXPECT_EQ(SkyObjectCalculator::GetNextAppearance(iss, navigator, jd, toJD), found[0]);
    // An empty span of time gives a default Appearance.
    EXPECT_EQ(SkyObjectCalculator::GetNextAppearance(iss, navigator, jd, jd), Appearance());
    // Ten days behind its elements nobody knows.
    const double end = orbit.Epoch() + 10;
    // The search is allowed 30 days and 1000 passes but has to stop by itself ten days after the
    // epoch, with its last pass on the final day.
    const Appearance last = SkyObjectCalculator::GetAppearances(iss, navigator, 1000, jd, jd + 30, 0).back();
    EXPECT_GT(last.max, end - 1);
    EXPECT_LT(last.max, end);
}

// The fifth argument of GetNextAppearance selects passes by their greatest altitude, and the sixth
// moves rise and set up to a given altitude.
TEST_F(SatelliteTest, AHighPassIsFoundBehindLowOnesAndCutAtAnAltitude) {
    const PlanetNavigator navigator = sky.At(48.85, 2.35);
    const auto height = [&](double date) { return iss.GetAltitude(date, navigator); };
    int low = 0;
    double from = jd;
    Appearance high;
    for (const Appearance& pass : SkyObjectCalculator::GetAppearances(iss, navigator, 20, jd, jd + 3, 0)) {
        // The pass is stored before it is tested, so after the break high holds the first one that
        // reaches 30 degrees, and from the set of the low one before it.
        if (high = pass; height(pass.max) >= 30) break;
        ++low;
        from = pass.set;
    }
    // If the first pass were already high, skipping low ones would not be tested.
    ASSERT_GT(low, 0);
    // Full equality: selecting by altitude alone leaves rise and set at the horizon.
    EXPECT_EQ(SkyObjectCalculator::GetNextAppearance(iss, navigator, jd, jd + 3, 30), high);

    const Appearance cut = SkyObjectCalculator::GetNextAppearance(iss, navigator, from, jd + 3, 30, 10);
    EXPECT_NEAR(height(cut.rise), 10, 0.2);
    EXPECT_NEAR(height(cut.set), 10, 0.2);
    EXPECT_NEAR(cut.max, high.max, SkyObjectCalculator::Second);
    EXPECT_LT(high.rise, cut.rise);
}

TEST_F(SatelliteTest, ShinesByItsDistanceAndPhase) {
    const PlanetNavigator navigator = sky.At(40.8939, -83.8917);
    const float station = iss.GetMagnitude(*sky.sun, jd, navigator);
    // The same orbit under another id, so at equal distance and phase only the fixed difference of
    // 0.5 is left. The empty name is replaced by the catalogue number.
    const Satellite other({1, 25544, "", Line1, Line2}, "", sky.earth, 10);
    EXPECT_EQ(other.name, "25544");
    EXPECT_NEAR(station, other.GetMagnitude(*sky.sun, jd, navigator) - 0.5, 1e-5);
    // 1169 km away and lit from behind the observer's horizon.
    EXPECT_NEAR(station, 7 - 1.3 + 5 * std::log10(1.1687) - 0.5, 0.8);
}

TEST_F(SatelliteTest, GoesThroughTheShadowOncePerTurn) {
    // At about 15.5 turns a day a turn takes some 93 minutes, so a step is roughly one minute.
    const double turn = iss.Period(jd), step = turn / 90;
    double in = jd;
    while (!iss.CheckInEarthShadow(in, *sky.earth) || iss.CheckInEarthShadow(in - step, *sky.earth)) in += step;
    // The loop above stops at the first step inside the shadow, and the quarter turn after it is
    // wholly dark.
    EXPECT_TRUE(iss.CheckIntervalInEarthShadow(in, in + turn / 4, *sky.earth));
    EXPECT_TRUE(iss.CheckInEarthShadow(in + step + turn, *sky.earth));
    // Both ends of this interval lie in shadow but the lit part of the turn is between them, so
    // testing the ends alone would give the wrong answer.
    EXPECT_FALSE(iss.CheckIntervalInEarthShadow(in + step, in + step + turn, *sky.earth));
}

TEST_F(SatelliteTest, TakesNewElements) {
    const PlanetNavigator navigator = sky.At(0, 0);
    const Vector3D before = iss.LocalPosition(jd);
    // Computes a position for this date from the old elements, so that the comparison below would
    // notice if it were kept after the update.
    iss.UpdatePositions(jd, navigator, nullptr);
    std::string later = Line1;
    // Changes the launch year to 40 and moves the epoch from day 20 to day 21; the same date then
    // falls on another point of the orbit.
    later.replace(9, 2, "40").replace(20, 3, "021");
    iss.UpdateData("Station", later, Line2, 10);
    EXPECT_GT(Vector3D::Distance(before, iss.LocalPosition(jd)), 0.1);
    EXPECT_EQ(iss.GetPosition(jd, navigator), iss.LocalPosition(jd));
    EXPECT_EQ(iss.name, "Station");
    EXPECT_EQ(iss.LaunchDate(), "1940");
    EXPECT_EQ(Satellite::GetNoradID(Line2), 25544);
    // Broken ones change nothing.
    EXPECT_THROW(iss.UpdateData("Broken", "1 25544U", Line2, 10), std::invalid_argument);
    EXPECT_EQ(iss.name, "Station");
    EXPECT_EQ(iss.Tle1(), later);

    Satellite update({25544, 25545, "1998-067B", Line1, Line2}, "Other", sky.earth, 10);
    update.ModelId = "iss";
    update.StdMagnitude = 3;
    // Updating from another satellite takes over its model and magnitude along with name and
    // elements.
    iss.UpdateData(update, 10);
    EXPECT_EQ(iss.name + iss.ModelId, "Otheriss");
    EXPECT_EQ(iss.StdMagnitude, 3);
    EXPECT_EQ(iss.Tle1(), Line1);
}

TEST_F(SatelliteTest, OneThatIsAboutToFallIsLeftOutWithALineInTheLog) {
    // Has to exist before Convert runs in order to catch what it logs.
    const LogCapture log;
    Data::Satellite record;
    record.Id = 7;
    record.Name = "Skylab";
    record.NoradId = "7";
    // The second line gives 16.3 turns a day, about 88 minutes each, which is a very low orbit.
    record.Tle = {"1 00007U 00001A   06176.40000000  .00000000  00000-0  10000-2 0  9990",
                  "2 00007  72.8435 115.9689 0086731  52.6988 110.5714 16.30000000000010"};
    EXPECT_FALSE(Data::Convert(record, sky.earth, 10));
    ASSERT_EQ(log.Errors().size(), 1u);
    EXPECT_NE(log.Errors()[0].find("Skylab has decayed"), std::string::npos);
}

// Two conditions have to hold: the shown date is close enough to now, and the clock's step is
// small enough.
TEST_F(SatelliteTest, ShowsWhileTheClockIsNearAndSlow) {
    struct Time : ITimeData {
        double now, jd, step;
        Time(double now, double jd, double step) : now(now), jd(jd), step(step) {}
        double NowJd() const override { return now; }
        double Jd() const override { return jd; }
        double JdStep() const override { return step; }
        bool NowMode() const override { return false; }
    };
    // Around a whole date ten days still pass. With now at a half day the window is narrower: 9.5
    // days ahead passes, but 9.6 days fail in either direction.
    const struct {
        double now, jd, step;
        bool isValid;
    } cases[] = {{2456000, 2455990, 0, true},       {2456000, 2456010, 0, true},      {2456000.5, 2455990.9, 0, false},
                 {2456000.5, 2456010, 0, true},     {2456000.5, 2456010.1, 0, false}, {2456000, 2456000, 0.0012, true},
                 {2456000, 2456000, -0.0014, false}};
    for (const auto& c : cases) EXPECT_EQ(iss.IsValidTime(Time(c.now, c.jd, c.step)), c.isValid) << c.jd << c.step;

    // Whoever follows it may go faster.
    StillViewer viewer;
    // Set up after the cases above, which are for a satellite nobody follows. Being tracked raises
    // the limit on the step: 0.03 now passes, where -0.0014 failed before.
    viewer.tracked = &iss;
    SkyHost host;
    host.GetViewer = [&] { return &viewer; };
    EXPECT_TRUE(iss.IsValidTime(Time(2456000, 2456000, 0.03)));
    EXPECT_FALSE(iss.IsValidTime(Time(2456000, 2456000, 0.04)));
}

}  // namespace
}  // namespace Tovu::Sky
