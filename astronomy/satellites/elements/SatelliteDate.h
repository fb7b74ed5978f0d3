#pragma once

// Satellites take Julian dates in UTC, and count them by the day of a year.
namespace Tovu::Astronomy::Satellites {

// Day 1.0 is 1 January, 0:00. Throws std::out_of_range for a year outside 1900 to 2100 or a day outside 1 to below 367.
double JulianDate(int year, double dayOfYear);

// Greenwich mean sidereal time by the expression of 1982, and the same for an eastern longitude: radians from 0 to
// below a whole turn.
double Gmst(double jd);
double Lmst(double jd, double longitude);

}  // namespace Tovu::Astronomy::Satellites
