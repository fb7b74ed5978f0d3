/*
 * Checks the orbits, the precession and the time scales together against the published minutes of
 * seasons and lunar phases. Longitude turns an orbit into an apparent angle on the ecliptic of the
 * date, the fixture offers it for Sun and Moon, and Moment searches for the UTC date at which such
 * an angle reaches a target. Each test starts the search at the printed date and asks that it stay
 * within a minute of it.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <numbers>

#include "astronomy/mechanics/orbits/LunarElp82Orbit.h"
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "astronomy/mechanics/rotation/Precession.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"

// What people read in almanacs: the moments of seasons and phases, to the minute.
namespace Tovu::Astronomy {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using Planets::Theory::Orbit;

constexpr double Degree = std::numbers::pi / 180, Minute = 1.0 / 1440;

// Along the ecliptic of the date, in degrees, of a body that is seen where it was when its light left.
double Longitude(Orbit& orbit, double sign, double tdb) {
    // The distance in light days is the age of the light. For the Sun it is about 8.3 minutes, in
    // which the longitude grows by some 20 arcseconds; without it the seasons would come 8 minutes
    // early and miss the limit of one minute.
    const double light = orbit.PositionAtTime(tdb).Magnitude() / AstroConstants::SpeedOfLightPerDay;
    const Vector3D p = orbit.PositionAtTime(tdb - light) * sign;
    const VondrakPrecessionAngles angles = VondrakPrecessionAngles::Calculate(tdb);
    // Read from the right: the last vector undoes the axes of the orbits, where y is up, then psi,
    // omega and chi lead from the fixed ecliptic to the equator of the date, and epsilon from
    // there to its ecliptic.
    const Vector3D ofDate = QuaternionD::XRotation(-angles.epsilon) * QuaternionD::ZRotation(-angles.chi) *
                            QuaternionD::XRotation(angles.omega) * QuaternionD::ZRotation(angles.psi) *
                            Vector3D(p.x, -p.z, p.y);
    return std::atan2(ofDate.y, ofDate.x) / Degree;
}

class Almanac : public testing::Test {
protected:
    // The orbit gives the Earth as seen from the Sun, and the sign -1 reverses it to the Sun as
    // seen from the Earth. The Moon's orbit starts from the Earth already.
    double Sun(double tdb) { return Longitude(*earth_, -1, tdb); }
    double Moon(double tdb) { return Longitude(moon_, 1, tdb); }

    // The largest wave of the nutation and the two next: the equinox from which an almanac counts.
    static double Nutation(double tdb) {
        const double days = tdb - AstroConstants::J2000;
        const double node = (125.045 - 0.0529538 * days) * Degree, sun = (280.466 + 0.9856474 * days) * Degree;
        const double moon = (218.316 + 13.1763965 * days) * Degree;
        // The heights are in arcseconds, hence the 3600. The Sun needs about 7 minutes for 17.2 of
        // them, so the seasons can't do without this.
        return (-17.2 * std::sin(node) - 1.32 * std::sin(2 * sun) - 0.23 * std::sin(2 * moon)) / 3600;
    }

    // The UTC date near `jd` at which the angle, in degrees, is `target`.
    static double Moment(const std::function<double(double)>& angle, double target, double jd, double degreesPerDay) {
        for (int i = 0; i < 6; ++i) {
            // A step at the mean rate, repeated until the true, uneven rate no longer matters. The
            // remainder takes the short way round: for a target of 270 and a longitude of -90.5
            // the difference 360.5 becomes 0.5. The angle wants TDB while jd stays in UTC.
            jd += std::remainder(target - angle(AstroDate::JDtoTDB(jd)), 360) / degreesPerDay;
        }
        return jd;
    }

private:
    std::shared_ptr<Orbit> earth_ = Planets::Theory::VSOP87Orbits::CreateVSOP87Orbit("vsop87-earth");
    Planets::Theory::LunarElp82Orbit moon_;
};

struct Event {
    int year, month, day, hour, minute;
    double degrees;
    double JulianDate() const { return AstroDate(year, month, day, hour, minute, 0, {}).JulianDate(); }
};

TEST_F(Almanac, SeasonsBeginOnTheMinute) {
    const Event events[] = {
        {1950, 3, 21, 4, 35, 0},  {1950, 6, 21, 23, 36, 90}, {1950, 9, 23, 14, 43, 180}, {1950, 12, 22, 10, 13, 270},
        {1968, 3, 20, 13, 22, 0}, {1968, 6, 21, 8, 13, 90},  {1968, 9, 22, 23, 26, 180}, {1968, 12, 21, 19, 0, 270},
        {1986, 3, 20, 22, 3, 0},  {1986, 6, 21, 16, 30, 90}, {1986, 9, 23, 7, 59, 180},  {1986, 12, 22, 4, 2, 270},
        {1999, 3, 21, 1, 46, 0},  {1999, 6, 21, 19, 49, 90}, {1999, 9, 23, 11, 32, 180}, {1999, 12, 22, 7, 44, 270},
        {2025, 3, 20, 9, 1, 0},   {2025, 6, 21, 2, 42, 90},  {2025, 9, 22, 18, 19, 180}, {2025, 12, 21, 15, 3, 270},
    };
    for (const Event& event : events) {
        const auto angle = [&](double tdb) { return Sun(tdb) + Nutation(tdb); };
        const double jd = event.JulianDate();
        EXPECT_NEAR(Moment(angle, event.degrees, jd, 0.9856), jd, Minute) << event.year << "-" << event.month;
    }
}

TEST_F(Almanac, TheMoonChangesOnTheMinute) {
    const Event events[] = {
        {2000, 1, 6, 18, 14, 0},     {2000, 1, 14, 13, 34, 90},   {2000, 1, 21, 4, 40, 180}, {2000, 1, 28, 7, 57, 270},
        {2000, 6, 9, 3, 29, 90},     {2000, 6, 16, 22, 27, 180},  {2000, 6, 25, 1, 0, 270},  {2000, 7, 1, 19, 20, 0},
        {2000, 11, 11, 21, 15, 180}, {2000, 11, 18, 15, 24, 270}, {2000, 11, 25, 23, 11, 0}, {2000, 12, 4, 3, 55, 90},
    };
    for (const Event& event : events) {
        // Nutation moves the equinox for both bodies alike and drops out of the difference. New
        // Moon is at 0, first quarter at 90, full Moon at 180 and last quarter at 270.
        const auto angle = [&](double tdb) { return Moon(tdb) - Sun(tdb); };
        const double jd = event.JulianDate();
        EXPECT_NEAR(Moment(angle, event.degrees, jd, 12.19), jd, Minute) << event.month << "-" << event.day;
    }
}

}  // namespace
}  // namespace Tovu::Astronomy
