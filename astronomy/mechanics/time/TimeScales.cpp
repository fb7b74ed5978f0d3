/*
 * Leads Julian dates through the chain UTC, TAI, TT and TDB and back, one small shift at a time.
 * Between UTC and TAI the shift comes from the table of leap seconds, between TAI and TT it is
 * fixed, and between TT and TDB it swings with the year. The way back takes the same steps in
 * reverse. A double holds such a date to about 40 microseconds, which limits each result.
 */
#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"

namespace Tovu::Astronomy {

namespace {

constexpr double kDaysPerSecond = 1.1574074074074073e-5;
constexpr double kTerrestrialMinusAtomic = 32.184;  // seconds

// TAI minus UTC from each of these dates on.
struct LeapSecondRecord {
    // The whole difference from this date on, not the step.
    int seconds;
    double t;
};
// Must ascend, since both searches walk back from the end. The first row also serves all earlier
// dates and the last all later ones.
constexpr LeapSecondRecord kLeapSeconds[] = {
    {10, 2441317.5}, {11, 2441499.5}, {12, 2441683.5}, {13, 2442048.5}, {14, 2442413.5}, {15, 2442778.5},
    {16, 2443144.5}, {17, 2443509.5}, {18, 2443874.5}, {19, 2444239.5}, {20, 2444786.5}, {21, 2445151.5},
    {22, 2445516.5}, {23, 2446247.5}, {24, 2447161.5}, {25, 2447892.5}, {26, 2448257.5}, {27, 2448804.5},
    {28, 2449169.5}, {29, 2449534.5}, {30, 2450083.5}, {31, 2450630.5}, {32, 2451179.5}, {33, 2453736.5},
    {34, 2454832.5}, {35, 2456109.5}, {36, 2457204.5}, {37, 2457754.5}};
constexpr int kNewest = static_cast<int>(std::size(kLeapSeconds)) - 1;

double AtomicToUtc(double tai) {
    // A leap second begins when the old offset has brought its date and ends when the new one has.
    int i = kNewest;
    while (i > 0 && !(kLeapSeconds[i].t <= tai - kLeapSeconds[i - 1].seconds * kDaysPerSecond)) --i;
    // Before 2457754.5 the offset is 36 s, then 37 s. From 36 to 37 s after that date in TAI the
    // old offset still holds, so UTC runs one second into the new day, then falls back and shows
    // that second again.
    const bool inLeapSecond = i > 0 && !(kLeapSeconds[i].t <= tai - kLeapSeconds[i].seconds * kDaysPerSecond);
    return tai - kLeapSeconds[inLeapSecond ? i - 1 : i].seconds * kDaysPerSecond;
}

}  // namespace

// For 2451545.0 the search stops at the row of 2451179.5 and adds 32 s.
double AstroDate::JDtoTAI(double jd) {
    int i = kNewest;
    while (i > 0 && !(kLeapSeconds[i].t <= jd)) --i;
    return jd + kLeapSeconds[i].seconds * kDaysPerSecond;
}

double AstroDate::TAItoTT(double tai) {
    return tai + kTerrestrialMinusAtomic * kDaysPerSecond;
}

double AstroDate::TTtoTAI(double tt) {
    return tt - kTerrestrialMinusAtomic * kDaysPerSecond;
}

// The wave of the year alone: 0.04 milliseconds off the series of Fairhead and Bretagnon (1990) from 1900 to 2100.
double AstroDate::TDBcorrection(double t) {
    // In seconds, so TDB and TT are at most 1.657 milliseconds apart.
    constexpr double Amplitude = 0.001657;
    constexpr double Eccentricity = 0.01671;
    // Radians, with a rate per second, hence the 86400. One turn takes about 365.26 days.
    const double anomaly = 6.239996 + 1.99096871e-7 * (t - AstroConstants::J2000) * 86400;
    return Amplitude * std::sin(anomaly + Eccentricity * std::sin(anomaly));
}

double AstroDate::TTtoTDB(double tt) {
    return tt + TDBcorrection(tt) * kDaysPerSecond;
}

// The correction is taken at the TDB date instead of the unknown TT date. They are so close that
// this changes it by less than a picosecond.
double AstroDate::TDBtoTT(double tdb) {
    return tdb - TDBcorrection(tdb) * kDaysPerSecond;
}

double AstroDate::JDtoTDB(double jd) {
    return TTtoTDB(TAItoTT(JDtoTAI(jd)));
}

AstroDate AstroDate::TAItoUTC(double tai) {
    return {AtomicToUtc(tai), AstronomyTimeZoneInfo::Utc()};
}

AstroDate AstroDate::TDBtoUTC(double tdb) {
    return {TDBtoJD(tdb), AstronomyTimeZoneInfo::Utc()};
}

double AstroDate::TDBtoJD(double tdb) {
    return AtomicToUtc(TTtoTAI(TDBtoTT(tdb)));
}

}  // namespace Tovu::Astronomy
