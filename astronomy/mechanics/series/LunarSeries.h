#pragma once

namespace Tovu::Astronomy::Planets::Theory {

// Where the Moon stands as seen from the centre of the Earth, in the ecliptic and equinox of the date.
struct LunarPlace {
    double longitude;  // radians, growing with each revolution
    double latitude;   // radians
    double distance;   // km
};

// The whole theory ELP 2000-82B, 37,511 terms. t counts Julian centuries in TDB from J2000.
LunarPlace SumLunarSeries(double t);
// Its larger terms alone: never half an arcsecond off, and many times as fast.
LunarPlace SumLargeLunarTerms(double t);

}  // namespace Tovu::Astronomy::Planets::Theory
