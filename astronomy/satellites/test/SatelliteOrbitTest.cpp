/*
 * Checks orbits computed from two-line elements, and the dates, places and looking angles built on
 * them. Set turns plain numbers into the two lines, so most tests run the whole way from text
 * through Tle and Orbit to a position. Orbit answers in kilometres and kilometres per second for
 * minutes since its epoch or for a Julian date. SatelliteBodyMath wraps one or more orbits for
 * display, in units of the Earth's radius, and decides what to show when the elements are too old
 * or lead into the ground. The last tests turn places from ground coordinates into inertial ones
 * and back, and look at them from a site.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <thread>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/satellites/elements/SatelliteBodyMath.h"
#include "astronomy/satellites/elements/SatelliteDate.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {
namespace {

using MathLib::Vector3D;

// Angles are degrees, the motion is in revolutions a day, and the year has two digits as in the
// lines. Lines() must keep every field at its fixed width, because a Tle is read by columns.
struct Set {
    int year;
    double day, bstar, inclination, node, eccentricity, perigee, anomaly, motion;

    Tle Lines() const {
        // The drag term is written as five digits after an assumed point, with a power of ten:
        // 0.66816e-4 has a logarithm of about -4.18, which gives the exponent -4, the digits 66816
        // and the text " 66816-4". It must not be zero, as that has no logarithm.
        const int exponent = static_cast<int>(std::floor(std::log10(std::abs(bstar)))) + 1;
        const long digits = std::lround(bstar / std::pow(10, exponent) * 1e5);
        // The eccentricity loses its "0.", so 0.0086731 becomes 0086731. The last digit of both
        // lines is a fixed 0 and not a computed check sum.
        return {"Sample",
                fmt::format("1 00001U 00001A   {:02}{:012.8f}  .00000000  00000-0 {: 06}{:+} 0  9990", year, day,
                            digits, exponent),
                fmt::format("2 00001 {:8.4f} {:8.4f} {:07} {:8.4f} {:8.4f} {:11.8f}000010", inclination, node,
                            std::lround(eccentricity * 1e7), perigee, anomaly, motion)};
    }
};

// At 16 revolutions a day this one is close to the Earth. The next, at two a day, is the half-day
// case, where the pull of the Earth's shape keeps step with the orbit.
constexpr Set Near{80, 275.98708465, 0.66816e-4, 72.8435, 115.9689, 0.0086731, 52.6988, 110.5714, 16.05824518};
constexpr Set HalfDay{6, 176.33215444, 0.11873e-3, 64.1586, 279.0717, 0.6877146, 264.7651, 20.2257, 2.00491383};

// From the report itself, and from the later verification of its theories.
TEST(SatelliteOrbit, GoesAsTheVerificationSetsSay) {
    const Set deep{80, 230.29629788, 0.14311e-1, 46.7916, 230.4354, 0.7318036, 47.4722, 10.4117, 2.28537848};
    const Set high{6, 176.82412014, 0.12808e-3, 58.0579, 54.0425, 0.0030035, 139.1568, 221.1854, 15.56387291};
    const Set daily{6, 176.46683397, 0.1e-3, 0.0019, 286.9433, 0.0000335, 13.7918, 55.6504, 1.00270176};
    const Set longer{6, 176.02341244, -0.13525e-3, 62.1749, 198.0096, 0.7421690, 253.0462, 20.1561, 2.01269994};
    const Set falling{5, 333.02012661, 0.24476e-3, 96.4736, 157.9986, 0.0303955, 244.0492, 110.6523, 16.46015938};
    const struct {
        const char* name;
        Set set;
        double minutes;
        Vector3D position, velocity;
        double tolerance;  // km
    } cases[] = {
        {"near", Near, 0, {2328.97048951, -5995.22076416, 1719.97067261}, {2.91207230, -0.98341546, -7.09081703}, 0.01},
        {"near",
         Near,
         1440,
         {2742.55133057, -6079.67144775, -326.38095856},
         {1.94850229, 1.21106251, -7.35619372},
         0.01},
        {"deep", deep, 0, {7473.37066650, 428.95261765, 5828.74786377}, {5.1071513, 6.44468284, -0.18613096}, 0.03},
        {"deep",
         deep,
         1440,
         {9787.86975097, 33753.34667969, -15030.81176758},
         {-1.09425966, 0.92358845, -1.52230928},
         0.03},
        {"high", high, 0, {3988.31022699, 5498.96657235, 0.90055879}, {-3.29003, 2.35765, 6.49662}, 1e-4},
        {"high", high, 2880, {1159.27802897, 5056.60175495, 4353.49418579}, {-5.96806, -2.31479, 4.23072}, 2e-4},
        {"half a day", HalfDay, 0, {2349.89483, -14785.93812, 0.02119}, {2.72149, -3.25681, 4.49842}, 1e-4},
        {"half a day", HalfDay, 2880, {3417.20932, -16038.79510, 1894.74934}, {2.58552, -2.59682, 4.45688}, 1e-3},
        {"longer",
         longer,
         120,
         {-19410.46286123, -19143.03318969, 23114.05522619},
         {0.508602237, -1.156882269, 2.379923455},
         1e-4},
        {"falling",
         falling,
         5,
         {-5799.24256134, 2589.14811119, 2011.54515100},
         {2.325207364, -0.047125672, 7.296234071},
         1e-4},
        {"a day", daily, 0, {42080.71852, -2646.86387, 0.81851}, {0.19311, 3.06869, 0.00044}, 1e-4},
        {"a day", daily, 1440, {42119.96263, -1925.77567, -0.19827}, {0.14052, 3.07154, 0.00018}, 1e-3},
    };
    for (const auto& c : cases) {
        // The expected vectors rest on the constants of WGS 72, so the model is named here and not
        // left to the default.
        const Orbit orbit(c.set.Lines(), Wgs72);
        const EciTime found = orbit.PositionEci(c.minutes);
        EXPECT_LT(Vector3D::Distance(found.position, c.position), c.tolerance)
            << c.name << " " << c.minutes << found.position.ToString(6);
        EXPECT_LT(Vector3D::Distance(found.velocity, c.velocity), 5e-5) << c.name << " " << c.minutes;
        // The flag must leave the position exactly as it is, so no tolerance applies.
        EXPECT_EQ(Vector3D::Distance(orbit.PositionEci(c.minutes, true).position, found.position), 0);
    }
}

// The pull of the Earth's shape on half-day orbits is a series in pieces, by the eccentricity.
TEST(SatelliteOrbit, EachPieceOfASeriesMeetsTheNext) {
    const auto placeOf = [](double eccentricity) {
        Set set = HalfDay;
        set.eccentricity = eccentricity;
        // Thirty days give a jump in the series time to grow into a distance that can be measured.
        return Orbit(set.Lines()).PositionEci(30 * 1440).position;
    };
    for (const double border : {0.65, 0.7, 0.715}) {
        // The lines hold seven digits of eccentricity, so 1e-7 is the smallest step that survives
        // them: 0.6499999 against 0.6500001. The places may differ by less than a kilometre.
        EXPECT_LT(Vector3D::Distance(placeOf(border - 1e-7), placeOf(border + 1e-7)), 1) << border;
    }
}

TEST(SatelliteOrbit, SaysTheSameInWhateverOrderAndOnWhateverThreadItIsAsked) {
    const Orbit asked(HalfDay.Lines()), fresh(HalfDay.Lines());
    // Both threads ask the same orbit, far to either side of its epoch. If a call left anything
    // behind for the next, the answers below would differ from those of the fresh orbit.
    std::thread other([&] { asked.PositionEci(-30000); });
    for (const double t : {30000, -4000, 15000}) asked.PositionEci(t);
    // Joined before the comparison, so that no other call is still running. A thread destroyed
    // unjoined would also end the whole program.
    other.join();
    for (const double t : {1500.0, -1500.0, 719.9, 30000.0}) {
        const Vector3D a = asked.PositionEci(t).position, b = fresh.PositionEci(t).position;
        // Compared bit for bit, because even a different order of summing inside would show in the
        // last digits.
        EXPECT_TRUE(a.x == b.x && a.y == b.y && a.z == b.z) << t;
    }
}

TEST(SatelliteOrbit, EndsInTheAir) {
    Set low = Near;
    low.motion = 16.4;
    low.bstar = 0.01;
    const Orbit orbit(low.Lines());
    try {
        // Strong drag has to bring it down within a million minutes, about 694 days. The first
        // call, at the epoch itself, must still succeed, as the decay time has to be later than
        // that.
        for (double t = 0; t < 1e6; t += 100) orbit.PositionEci(t);
        ADD_FAILURE();
    } catch (const DecayException& e) {
        EXPECT_GT(e.DecayTime, orbit.Epoch());
        EXPECT_EQ(e.SatelliteName, "Sample");
    }
}

// This one dips into the ground on some revolutions, but not on the last.
TEST(SatelliteOrbit, IsOutOfSightWhereItsElementsLeadIntoTheGround) {
    // At 7.09 revolutions a day the mean distance is about 11450 km, and times (1 - 0.4306) that
    // leaves about 6520 km at perigee, barely above the ground. Small changes of the orbit are
    // enough to push it under.
    const Orbit orbit(Set{26, 127.5, 0.9e-2, 30, 100, 0.4306, 50, 10, 7.09}.Lines());
    const SatelliteBodyMath body(orbit, 10);
    int fallen = 0, flying = 0;
    for (double t = -10; t < 10; t += 0.002) {
        // A zero vector stands for "no place to show". Any other distance is in Earth radii, so a
        // point well inside the Earth fails the check below.
        const double distance = body.GetPosition(orbit.Epoch() + t).Magnitude();
        distance == 0 ? ++fallen : ++flying;
        ASSERT_TRUE(distance == 0 || distance > 0.99) << t;
    }
    EXPECT_GT(fallen, 0);
    // The loop takes about 10000 samples, so under one in a hundred may be lost. A single dip must
    // not end the satellite for good.
    EXPECT_GT(flying, 9900);
}

TEST(SatelliteOrbit, CirclesOnWhenItsElementsAreOld) {
    const Orbit orbit(Near.Lines());
    // The 10 is how many days the elements count to either side of their epoch.
    const SatelliteBodyMath body(orbit, 10);
    const double epoch = orbit.Epoch(), end = epoch + 10, period = orbit.Period();
    const auto distance = [&](double a, double b) {
        return Vector3D::Distance(body.GetPosition(a), body.GetPosition(b)) * AstroConstants::EarthRadiusKM;
    };
    // Before that range the satellite stands still at one place; after it, it repeats its last
    // revolution. So 300 periods past the end it is back where it was.
    EXPECT_EQ(distance(epoch - 20, epoch - 10), 0);
    EXPECT_LT(distance(end, end + 300 * period), 0.1);
    // Looks for a jump where one revolution joins the next. The two times are 0.17 milliseconds
    // apart, in which it flies little more than a metre, while 10 metres are allowed.
    EXPECT_LT(distance(end + period - 1e-9, end + period + 1e-9), 0.01);
    // A satellite standing still would pass the checks above, but not this one.
    EXPECT_GT(distance(end, end + 0.3 * period), 1000);

    // In scene axes, and over the ground.
    const Vector3D p = orbit.PositionAt(epoch).position / AstroConstants::EarthRadiusKM,
                   scene = body.GetPosition(epoch);
    constexpr double tilt = 0.4090928022894658;
    // Tilts the equator's axes into the plane of the Earth's path, then names them anew: the pole
    // of that plane becomes y, and the other two axes change sign.
    const Vector3D ofDate{-p.x, p.z * std::cos(tilt) - p.y * std::sin(tilt),
                          -p.y * std::cos(tilt) - p.z * std::sin(tilt)};
    // Since 1980 the equinox has moved by 50.3 arcseconds a year.
    const double precession = (2000 - 1980.75) * 50.3 / 3600 * MathLib::MathEx::Deg2Rad;
    // Over 19.25 years the equinox moves by 0.27 degrees, up to about 0.005 radii at this
    // distance. That is far above the tolerance, so the turn cannot be left out.
    EXPECT_LT(Vector3D::Distance(scene, MathLib::QuaternionD::YRotation(-precession) * ofDate), 1e-4);
    // Over the ground the elements are still followed 20 days past their range, not the repeated
    // revolution. Before the range this place stands still too.
    EXPECT_LT(Vector3D::Distance(ToInertial(body.GetCoordGeo(epoch + 30), epoch + 30).position,
                                 orbit.PositionAt(epoch + 30).position),
              0.001);
    EXPECT_EQ(Geo::Distance(body.GetCoordGeo(epoch - 20), body.GetCoordGeo(epoch - 10)), 0);
}

// Half the width of an ellipse is the geometric mean of its nearest and its farthest distance.
TEST(SatelliteOrbit, MeasuresItsEllipse) {
    const Orbit orbit(HalfDay.Lines());
    // Perigee and apogee are heights over the ground, while the half axes are in Earth radii. Both
    // are converted with the radius of the orbit's own model, since another one would break the
    // equality.
    const double radius = orbit.WgsModel().xkmper, nearest = orbit.Perigee() + radius,
                 farthest = orbit.Apogee() + radius;
    EXPECT_NEAR(orbit.SemiMajor() * radius, (nearest + farthest) / 2, 1e-6);
    EXPECT_NEAR(orbit.SemiMinor() * radius, std::sqrt(nearest * farthest), 1e-6);
}

TEST(SatelliteOrbit, TakesTheElementsOfTheDay) {
    Set later = Near;
    later.day += 5;
    const Orbit first(Near.Lines()), second(later.Lines());
    SatelliteBodyMath body(first, 10);
    // Given out of order, and with the first one a second time, to show that neither matters.
    body.AddTles({second, first});
    EXPECT_EQ(body.Orbit(first.Epoch() - 1).Epoch(), first.Epoch());
    // At the very epoch of the newer elements the older ones still hold; the change comes just
    // after.
    EXPECT_EQ(body.Orbit(second.Epoch()).Epoch(), first.Epoch());
    EXPECT_EQ(body.Orbit(second.Epoch() + 0.001).Epoch(), second.Epoch());
    // That is 14 days after the first epoch but 9 after the second. The result must equal that of
    // the second alone, with nothing mixed in from the first.
    const double jd = second.Epoch() + 9;  // the first ones are too old by then
    EXPECT_EQ(body.GetPosition(jd), SatelliteBodyMath(second, 10).GetPosition(jd));
}

TEST(Tle, ReadsItsColumns) {
    const Tle iss("ISS (ZARYA)", "1 25544U 98067A   08264.51782528 -.00002182  00000-0 -11606-4 0  2927",
                  "2 25544  51.6416 247.4627 0006703 130.5360 325.0288 15.72125391563537");
    using enum Tle::Field;
    EXPECT_EQ(iss.NoradNumber(), "25544");
    EXPECT_EQ(iss.Epoch(), "08264.51782528");
    EXPECT_NEAR(iss.EpochJulian(), JulianDate(2008, 264.51782528), 1e-9);
    // A bool asks for text, with or without the unit; no second argument asks for a number. The
    // implied "0." and the power of ten are written out, so -11606-4 becomes -0.000011606.
    EXPECT_EQ(iss.GetField(Inclination, true), "51.6416 degrees");
    EXPECT_NEAR(iss.GetField(Inclination, Tle::Unit::Radians), 0.9013159509979036, 1e-15);
    EXPECT_EQ(iss.GetField(Eccentricity, false), "0.0006703");
    EXPECT_EQ(iss.GetField(BStarDrag, false), "-0.000011606");
    EXPECT_EQ(iss.GetField(MeanMotionDt, false), "-0.00002182");
    EXPECT_EQ(iss.GetField(MeanMotion), 15.72125391);
    EXPECT_EQ(iss.GetField(RevAtEpoch), 56353);
    // The international designator is text and has no number to give.
    EXPECT_THROW(iss.GetField(IntlDesc), std::invalid_argument);
    Set set = Near;
    // Two digits from 57 on mean the 1900s, and up to 56 the 2000s.
    for (const auto& [digits, year] : {std::pair{56, 2056}, {57, 1957}}) {
        set.year = digits;
        EXPECT_EQ(set.Lines().EpochJulian(), JulianDate(year, Near.day));
    }
    // As other distributors write them: a plus before the exponent, and nothing for a number that nobody counts.
    std::string line1 = iss.Line1(), line2 = iss.Line2();
    // Each replacement is as long as what it replaces, so later columns stay in place. The check
    // digits no longer match the changed lines, and the constructor takes them all the same.
    const Tle other("", line1.replace(44, 8, " 00000+0").replace(53, 8, "+11606-4"), line2.replace(63, 5, 5, ' '));
    EXPECT_EQ(other.GetField(MeanMotionDt2), 0);
    EXPECT_EQ(other.GetField(BStarDrag), 0.11606e-4);
    EXPECT_EQ(other.GetField(RevAtEpoch), 0);
    EXPECT_TRUE(Tle::IsValidFormat(iss.Line1(), Tle::Line::One));
    EXPECT_FALSE(Tle::IsValidFormat(iss.Line1(), Tle::Line::Two));
    // Digits count at their value and a minus as one, without the check digit itself. For the
    // first line this sums to 157, which leaves 7.
    EXPECT_EQ(Tle::CheckSum(iss.Line1()), 7);
    EXPECT_EQ(Tle::CheckSum(iss.Line2()), 7);
    EXPECT_THROW(Tle("", iss.Line1().substr(0, 67), iss.Line2()), std::invalid_argument);
    EXPECT_THROW(Tle("", std::string(69, 'x'), iss.Line2()), std::invalid_argument);
}

TEST(SatelliteDate, CountsTheDaysOfAYear) {
    // Days count from 1 at midnight, so day 1.5 is noon on 1 January.
    EXPECT_EQ(JulianDate(2000, 1.5), 2451545);
    EXPECT_EQ(JulianDate(2012, 1), 2455927.5);
    EXPECT_THROW(JulianDate(1899, 10), std::out_of_range);
    // No year has more than 366 days.
    EXPECT_THROW(JulianDate(2020, 367), std::out_of_range);
    EXPECT_NEAR(Gmst(2451545), 4.894961212789145, 1e-12);
}

TEST(SatellitePlace, IsTheSameInAllCoordinates) {
    constexpr double jd = 2460000.3;
    // The poles are included because longitude means nothing there. That is why the places are
    // compared by distance and not by longitude.
    for (const double latitude : {-M_PI / 2, -0.5917, 0.0, 1.0, M_PI / 2}) {
        const Geo geo{latitude, 2.6389, 420};
        const Geo back = ToGeo(ToInertial(geo, jd));
        EXPECT_NEAR(back.latitude, latitude, 1e-9);
        EXPECT_NEAR(back.altitude, 420, 1e-6);
        EXPECT_LT(Geo::Distance(back, geo), 1e-5);
    }
    EXPECT_EQ((Geo{-0.5917, 2.6389, 0.05}.ToString()), "33.9S 151.2E 50m");
}

TEST(SatellitePlace, AnObserverLooksNorthByEast) {
    constexpr double jd = 2460000.3;
    const Geo here{0.8, 0.3, 0};
    const Site site(here);
    const struct {
        double north, east, azimuth;
    } cases[] = {{1, 0, 0}, {1, 1, 45}, {0, 1, 90}, {-1, 1, 135}, {-1, 0, 180}, {0, -1, 270}};
    for (const auto& c : cases) {
        // Meridians draw together towards the poles, so the eastward step is divided by the cosine
        // of the latitude. Equal steps then cover about equal ground and lie at 45 degrees.
        const Geo there{here.latitude + c.north * 1e-4, here.longitude + c.east * 1e-4 / std::cos(here.latitude), 100};
        const EciTime satellite = ToInertial(there, jd);
        const Topo look = site.GetLookAngle(satellite);
        // The remainder folds the difference around north, so 359.9 against 0 counts as -0.1.
        EXPECT_NEAR(std::remainder(look.azimuth * 180 / M_PI - c.azimuth, 360), 0, 0.3);
        EXPECT_NEAR(look.elevation, site.GetLookAngleElevation(satellite.position, jd), 1e-9);
        // A place fixed over the ground turns with the Earth and gets neither nearer nor farther.
        EXPECT_NEAR(look.rangeRate, 0, 0.01);
    }
    EciTime above = ToInertial({0.8, 0.3, 400}, jd);
    EXPECT_NEAR(site.GetLookAngle(above).elevation, M_PI / 2, 1e-6);
    // Adds 3 km/s straight away from the Earth's centre, which for a satellite overhead is almost
    // exactly along the line of sight. A growing distance counts as positive.
    above.velocity += above.position.Normalized() * 3;
    EXPECT_NEAR(site.GetLookAngle(above).rangeRate, 3, 0.01);  // it goes away
}

}  // namespace
}  // namespace Tovu::Astronomy::Satellites
