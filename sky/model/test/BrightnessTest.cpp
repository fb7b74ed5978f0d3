/*
 * Checks how bright the Sun, Moon and planets look, which part of them is lit, how the Moon's
 * phases follow each other, and the colour and scale helpers for stars. Expected numbers stand in
 * tables, and each test runs the model over its table within a tolerance. The fixture holds one
 * sky and one observer for the tests of brightness and eclipse, while the tests of the Moon alone
 * build their own. Angles come from the model in radians and are compared in degrees through
 * Degree.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "sky/model/bodies/SolarMagnitude.h"
#include "sky/model/fixed/StarAppearance.h"
#include "sky/model/search/EclipticCalculator.h"
#include "sky/model/search/MoonObjectCalculator.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

constexpr double Degree = M_PI / 180;

class Brightness : public testing::Test {
protected:
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(48.85, 2.35);
};

// By an ephemeris library. A crescent Moon comes out a magnitude too bright: a plain ball in place of its rough ground.
TEST_F(Brightness, MagnitudesAndPhases) {
    const double spring = PlannerSky::Utc(2024, 3, 25, 7), autumn = PlannerSky::Utc(2017, 10, 15);
    const double conjunction = PlannerSky::Utc(2022, 1, 9);
    const struct {
        int id;
        // The phase is the angle at the body in degrees. The tolerance is for the magnitude alone:
        // angles are held to 0.1 degrees and lit fractions to 0.01.
        double jd, magnitude, phase, tolerance;
    } cases[] = {
        {0, spring, -26.75, 0, 0.02},     {31, spring, -12.58, 0.959, 0.35}, {31, autumn, -8.73, 121.673, 1.3},
        {1, spring, -0.17, 100.160, 0.1}, {2, spring, -3.83, 25.915, 0.15},  {2, conjunction, -4.38, 173.361, 0.3},
        {4, spring, 1.20, 23.135, 0.15},  {5, spring, -2.08, 7.489, 0.1},    {6, spring, 0.96, 2.237, 0.15},
        {6, autumn, 0.41, 4.989, 0.15},   {7, spring, 5.81, 2.075, 0.1},     {8, spring, 7.96, 0.251, 0.15},
    };
    for (const auto& c : cases) {
        const auto body = PlannerSky::Create(c.id);
        EXPECT_NEAR(body->GetMagnitude(*sky.sun, c.jd, navigator), c.magnitude, c.tolerance) << c.id << " " << c.phase;
        // The Sun's row has no phase to compare. Its lit fraction is checked once, after the loop.
        if (c.id == 0) continue;
        EXPECT_NEAR(body->UnsignedPhaseAngle(c.jd, navigator) / Degree, c.phase, 0.1) << c.id;
        // The lit fraction follows from the phase angle: 121.673 degrees give (1 - 0.525) / 2,
        // about 0.24, so a thin Moon.
        EXPECT_NEAR(body->Illumination(*sky.sun, c.jd, navigator), (1 + std::cos(c.phase * Degree)) / 2, 0.01) << c.id;
    }
    EXPECT_EQ(sky.sun->Illumination(*sky.sun, spring, navigator), 0);
    EXPECT_FALSE(SolarMagnitude::PlanetApparentMagnitude(*sky.earth, *sky.sun, spring, navigator));
}

// The examples of a well-known textbook of astronomical algorithms.
TEST_F(Brightness, TheOlderFormulasGiveWhatTheTextbookHas) {
    const struct {
        int id;
        double jd, magnitude;
    } cases[] = {{2, PlannerSky::Utc(1992, 12, 20), -3.8}, {6, PlannerSky::Utc(1992, 12, 16), 0.9}};
    for (const auto& c : cases) {
        const auto body = PlannerSky::Create(c.id);
        const auto magnitude = SolarMagnitude::Mueller1893ApparentMagnitude(*body, *sky.sun, c.jd, navigator);
        // A missing answer becomes 99, which fails the comparison and still lets the other row
        // run.
        EXPECT_NEAR(magnitude.value_or(99), c.magnitude, 0.05) << c.id;
    }
    EXPECT_FALSE(
        SolarMagnitude::Mueller1893ApparentMagnitude(*sky.earth, *sky.sun, PlannerSky::Utc(1992, 12, 20), navigator));
    // The cosine of 69.0756 degrees is 0.3571, and (1 + 0.3571) / 2 is 0.6786.
    EXPECT_NEAR(SolarObject::IlluminatedFraction(69.0756 * Degree), 0.6786, 1e-4);
}

TEST_F(Brightness, TheMoonsPhaseHasASide) {
    // One date lies before the full Moon of 25 March, the other after it.
    const double waxing = PlannerSky::Utc(2024, 3, 17, 20), waning = PlannerSky::Utc(2024, 4, 2, 4);
    const double before = sky.moon->PhaseAngle(*sky.sun, waxing, navigator);
    const double after = sky.moon->PhaseAngle(*sky.sun, waning, navigator);
    // The product is negative only when the signs differ. Which side has which sign is left open
    // here.
    EXPECT_LT(before * after, 0);
    EXPECT_NEAR(std::abs(before), sky.moon->UnsignedPhaseAngle(waxing, navigator), 1 * Degree);
    // Sun, Earth and Moon form a triangle. The angle at the Sun is about 0.15 degrees at most, so
    // the other two make up nearly the whole half circle.
    EXPECT_NEAR(sky.moon->Elongation(waxing, navigator) + std::abs(before), M_PI, 0.2 * Degree);
    EXPECT_NEAR(sky.moon->AngularSize(waxing, navigator) / Degree, 0.53, 0.03);
    // In the meridian at 21:02, on the clocks of the same day.
    const double transit = PlannerSky::Utc(2024, 3, 20, 21, 2);
    const auto paris = AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Paris").value();
    // The date given, 5:00, only names the day: the angle must be that of 16 hours later. The
    // phase angle changes by about half a degree an hour, so 0.01 degrees holds the transit to
    // little more than a minute.
    EXPECT_NEAR(sky.moon->PhaseAngleAtTransitTime(*sky.sun, PlannerSky::Utc(2024, 3, 20, 5), paris, navigator),
                sky.moon->PhaseAngle(*sky.sun, transit, navigator), 0.01 * Degree);
}

// The eclipse of 14 March 2025: total from 6:26 to 7:31.
TEST_F(Brightness, TheMoonGoesThroughTheEarthsShadow) {
    const auto at = [](int hour, int minute) { return PlannerSky::Utc(2025, 3, 14, hour, minute); };
    EXPECT_TRUE(sky.moon->CheckInEarthShadow(at(6, 59), *sky.earth));
    EXPECT_FALSE(sky.moon->CheckInEarthShadow(at(4, 30), *sky.earth));
    // Fourteen days on, the Moon is near the Sun in the sky, far from the shadow.
    EXPECT_FALSE(sky.moon->CheckInEarthShadow(at(6, 59) + 14, *sky.earth));
    EXPECT_TRUE(sky.moon->CheckIntervalInEarthShadow(at(5, 30), at(8, 30), *sky.earth));
    // This interval contains the whole of totality, but its start at 4:30 lies outside the shadow,
    // and that is enough for a no.
    EXPECT_FALSE(sky.moon->CheckIntervalInEarthShadow(at(4, 30), at(8, 30), *sky.earth));

    // Greater magnitudes are fainter: above 5 in totality, below -12 before the eclipse begins.
    EXPECT_GT(sky.moon->GetMagnitude(*sky.sun, at(6, 59), navigator), 5);
    EXPECT_LT(sky.moon->GetMagnitude(*sky.sun, at(2, 0), navigator), -12);
    // At 5:48, 38 minutes before totality, part of the disc is still lit, so the value must lie
    // between the full Moon's and the eclipsed one's, and much nearer to the full.
    const float half = sky.moon->GetMagnitude(*sky.sun, at(5, 48), navigator);
    EXPECT_GT(half, -12.2);
    EXPECT_LT(half, -10.5);
}

TEST(Moon, ItsShortTheoryIsGoodToAQuarterOfAnHour) {
    // New Moon, first quarter and full Moon. The angles are what the short theory gives, not the
    // round ones: 89.90 is 0.1 degrees short of 90, some 12 minutes of the Moon's way.
    const std::pair<double, double> cases[] = {{PlannerSky::Utc(2024, 4, 8, 18, 21), 359.99},
                                               {PlannerSky::Utc(2024, 4, 15, 19, 13), 89.90},
                                               {PlannerSky::Utc(2024, 4, 23, 23, 49), 180.05}};
    for (const auto& [jd, degrees] : cases) {
        // The remainder closes the circle, so that 359.99 and 0.01 would be 0.02 apart and not
        // 359.98.
        EXPECT_NEAR(std::remainder(MoonObjectCalculator::AgeDegrees(jd) - degrees, 360), 0, 0.006) << degrees;
    }
    EXPECT_NEAR(MoonObjectCalculator::Age(cases[2].first), 29.53 / 2, 0.01);
}

// As almanacs print them: to the minute, so that no phase has two dates when it comes around midnight.
TEST(Moon, ItsPhaseNamesTheDayBeforeTheEvent) {
    const PlannerSky sky;
    const auto phase = [&](double jd) { return EclipticCalculator::Phase(*sky.earth, *sky.moon, jd, jd + 1); };
    using enum MoonPhase;
    const struct {
        double jd;
        MoonPhase before, now, after;
    } cases[] = {{PlannerSky::Utc(2022, 9, 25, 21, 55), WaningCrescent, New, WaxingCrescent},
                 {PlannerSky::Utc(2024, 4, 15, 19, 13), WaxingCrescent, FirstQuarter, WaxingGibbous},
                 {PlannerSky::Utc(2021, 6, 24, 18, 40), WaxingGibbous, Full, WaningGibbous},
                 {PlannerSky::Utc(2024, 5, 1, 11, 27), WaningGibbous, LastQuarter, WaningCrescent}};
    for (const auto& c : cases) {
        // Each window is one day long. This one ends two minutes before the event and the next
        // ends two minutes after it; the third begins two minutes before the event, the last two
        // minutes after. Only the middle two contain it.
        EXPECT_EQ(phase(c.jd - 1 - 2 * Minute), c.before) << c.jd;
        EXPECT_EQ(phase(c.jd - 1 + 2 * Minute), c.now) << c.jd;
        EXPECT_EQ(phase(c.jd - 2 * Minute), c.now) << c.jd;
        EXPECT_EQ(phase(c.jd + 2 * Minute), c.after) << c.jd;
    }
    // A date that is no number must end in None.
    EXPECT_EQ(phase(std::nan("")), None);
}

TEST(Moon, IsAsOldAsItsLastNewOne) {
    const PlannerSky sky;
    const auto before = [&](double jd) { return EclipticCalculator::NewMoonBefore(*sky.earth, *sky.moon, jd); };
    double last = before(PlannerSky::Utc(2022, 9, 26));
    EXPECT_NEAR(last, PlannerSky::Utc(2022, 9, 25, 21, 55), Minute);
    for (int month = 0; month < 24; ++month) {
        // Months differ from 29.5 days by some hours only, so the nearest elongation of 0 is the
        // next new Moon and not another one.
        const double next = EclipticCalculator::NearestElongation(*sky.earth, *sky.moon, 0, last + 29.5);
        // A minute before the new Moon the last one still counts, a minute after it the new one
        // does. The tolerance is one second.
        EXPECT_NEAR(before(next - Minute), last, Minute / 60);
        EXPECT_NEAR(before(next + Minute), next, Minute / 60);
        // Even 28 days are less than the shortest month, so no new Moon comes between.
        for (const int days : {1, 15, 28}) EXPECT_NEAR(MoonObjectCalculator::Age(next + days), days, 1);
        last = next;
    }
}

// By an ephemeris library: the rising Moon leans to the left, the setting one to the right.
TEST(Moon, LeansAsItCrossesTheSky) {
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(48.85, 2.35);
    const std::pair<double, double> cases[] = {{PlannerSky::Utc(2024, 3, 24, 18, 30), 62.54},
                                               {PlannerSky::Utc(2024, 3, 25), 19.04},
                                               {PlannerSky::Utc(2024, 3, 25, 5), -18.41},
                                               {PlannerSky::Utc(2024, 6, 15, 20), 9.24}};
    for (const auto& [jd, degrees] : cases) {
        EXPECT_NEAR(MoonObjectCalculator::Angle(*sky.moon, jd, navigator) / Degree, degrees, 1);
    }
}

TEST(StarAppearance, ColoursAndScales) {
    using namespace SkyUtils;
    // The pairs fit 127 steps over -0.5 to 3.5, cut and not rounded: 0.44 gives 0.94 * 31.75 =
    // 29.8, so 29, and 0.45 gives 30.2, so 30. Values beyond the ends take the end's index.
    const std::pair<float, int> indices[] = {{-0.5f, 0},  {0, 15},   {0.44f, 29}, {0.45f, 30},
                                             {3.5f, 127}, {10, 127}, {-3, 0}};
    for (const auto& [bv, index] : indices) EXPECT_EQ(ColorIndexFromBV(bv), index) << bv;
    const Engine::Color white = ColorFromBV(0);
    EXPECT_NEAR(white.r, 0.781223, 1e-6);
    EXPECT_NEAR(white.g, 0.846929, 1e-6);
    EXPECT_NEAR(ColorFromBV(2.65f).b, 0.559706, 1e-6);
    EXPECT_EQ(ColorFromBV(0.45f), (Engine::Color{1, 1, 1, 1}));

    EXPECT_EQ(HSV2Color(120, 1, 1), (Engine::Color{0, 1, 0, 1}));
    EXPECT_EQ(HSV2Color(300, 1, 1), (Engine::Color{1, 0, 1, 1}));
    // The alpha goes with the value too: half the value gives an alpha of 0.5.
    EXPECT_EQ(HSV2Color(0, 0, 0.5f), (Engine::Color{0.5f, 0.5f, 0.5f, 0.5f}));
    EXPECT_EQ(BortleInScale(-1), 1);
    EXPECT_NEAR(BortleInScale(0.5f), 0.40 / 2.45, 1e-6);
    EXPECT_NEAR(BortleInScale(1), 0.09 / 2.45, 1e-6);
    EXPECT_EQ(Star3DDistance(0), 1e12);
    EXPECT_EQ(Star3DDistance(10), 5e8);
    EXPECT_EQ(GetBigScaleKoef(5), 0.5f);
    EXPECT_EQ(GetBigScaleKoef(4), 0);
    EXPECT_EQ(GetSmallScaleKoef(1), 0.25f);
    EXPECT_EQ(GetSmallScaleKoef(5), 1);

    // A ball that fills a tenth of a view of 90 degrees.
    EXPECT_FLOAT_EQ(PixelSizeByRadius(1000, 1, 1, 10), 100);
    // The second argument is the tangent of half the view: 1000 * 1 / (10 * 0.5) is 200, so half
    // the tangent doubles the size.
    EXPECT_FLOAT_EQ(PixelSizeByRadius(1000, 0.5, 1, 10), 200);
    // The way back takes the distance before the size: 200 * 10 * 0.5 / 1000 is 1.
    EXPECT_FLOAT_EQ(RadiusByPixelSize(1000, 0.5, 10, 200), 1);
}

}  // namespace
}  // namespace Tovu::Sky
