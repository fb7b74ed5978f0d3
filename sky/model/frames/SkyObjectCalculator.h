#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "sky/Sky.h"
#include "sky/model/frames/Appearance.h"
#include "sky/model/frames/VisualAltitude.h"

namespace Tovu::Sky {

// When something rises, sets and stands highest, to the second.
//
//   const double rise = SkyObjectCalculator::NextCrossZeroTime(*moon, navigator, midnight, midnight + 1, false);
//   const double golden = SkyObjectCalculator::NextCrossZeroTime(
//       [&](double jd) { return sun->GetAltitude(jd, navigator) - 6; }, noon, noon + 1, false);
//
// A search takes an object, which counts as up while its corrected altitude is positive, or any function of the date.
// It looks at the function every half hour and so sees everything that takes longer. Dates are Julian dates in UTC; 0
// stands for none.
namespace SkyObjectCalculator {

inline constexpr double Second = 1.0 / 86400;

// The first change of sign on the way from one date to the other, which may be the earlier one. With `allowOutOfRange`
// it may lie up to half an hour beyond the end.
double NextCrossZeroTime(VisualAltitude altitude, double fromJD, double toJD, bool allowOutOfRange = true);
double NextCrossZeroTime(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD,
                         bool allowOutOfRange = true);

// When the function is largest (sign 1) or smallest (sign -1).
double GetCulminationTime(VisualAltitude altitude, double fromJD, double toJD, int sign);
double GetCulminationTime(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD, int sign);

// When the object comes nearest to the meridian of a longitude.
double GetTransitTime(const SkyObject& object, const INavigator& navigator, double observerLongitude, double fromJD,
                      double toJD);
// When something that goes round with the sky first passes the observer's meridian, between two dates.
double MeridianTime(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD);

// Around the first rise or set on the way from one date to the other.
Appearance GetNextAppearance(VisualAltitude altitude, double fromJD, double toJD);
Appearance GetNextAppearance(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD);
// The first that reaches the altitude `filter`; it begins and ends at `minAltitude`.
Appearance GetNextAppearance(VisualAltitude altitude, double fromJD, double toJD, double filter, double minAltitude);
Appearance GetNextAppearance(const SkyObject& object, const INavigator& navigator, double fromJD, double toJD,
                             double filter, double minAltitude = 0);
// The one that is in progress or was the last before, and up to `count` after it.
std::vector<Appearance> GetAppearances(VisualAltitude altitude, int count, double fromJD, double toJD, double filter,
                                       double minAltitude = 0);
std::vector<Appearance> GetAppearances(const SkyObject& object, const INavigator& navigator, int count, double fromJD,
                                       double toJD, double filter, double minAltitude = 0);

// During the local day that contains a date.
Appearance GetTodayAppearance(const SkyObject& object, double jd, const INavigator& navigator,
                              const AstronomyTimeZoneInfo& zone);
double GetTodayRiseTime(const SkyObject& object, double jd, const INavigator& navigator,
                        const AstronomyTimeZoneInfo& zone);
double GetTodayRiseTime(VisualAltitude altitude, double jd, const AstronomyTimeZoneInfo& zone);
// Not of an appearance that began before `riseTime`.
double GetTodaySetTime(const SkyObject& object, double jd, const INavigator& navigator,
                       const AstronomyTimeZoneInfo& zone, double riseTime = 0);
double GetTodaySetTime(VisualAltitude altitude, double jd, const AstronomyTimeZoneInfo& zone, double riseTime = 0);
// The altitude at the day's highest point, degrees.
double GetMaximalRise(const SkyObject& object, double jd, const INavigator& navigator,
                      const AstronomyTimeZoneInfo& zone);

// When an altitude is passed upward (sign 1) or downward (sign -1), between two dates. Without an accuracy, in days,
// it is half a second for a day. The correction, in degrees, is added to the plain altitude.
double GetCrossTime(const SkyObject& object, const INavigator& navigator, double valueToCross, int sign, double fromJD,
                    double toJD, double accuracy = 0);
double GetCrossTime(const SkyObject& object, const INavigator& navigator, double valueToCross, int sign, double fromJD,
                    double toJD, VisualAltitude correction, double accuracy = 0);

// The steps of that search, each an eighth of the one before: five, and up to three more until the accuracy is reached.
struct Steps {
    std::array<double, 8> length;
    std::size_t count;
};
Steps MinimizationIntervals(double baseInterval, double accuracy = 0);

}  // namespace SkyObjectCalculator
}  // namespace Tovu::Sky
