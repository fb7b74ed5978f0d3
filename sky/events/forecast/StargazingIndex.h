#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/services/place/Location.h"

namespace Tovu::Sky::SkyCalculator {

// How good one night at one place is for looking at the sky, and why.
struct StargazingIndex {
    double LocalNightJd = 0;  // the midnight before the evening
    LocationService::Location Location;
    int MagicValue = 0;  // 0 to 100

    // What the equation takes.
    double CloudinessFormulaValue = 0;
    double VisibilityFormulaValue = 0;
    double PlanetsFormulaValue = 0;
    double LightPollution = 0;
    double MoonFormulaValue = 0;  // 0 at new Moon, 1 at full Moon

    // What was measured; 0 where nobody knows.
    double Cloudiness = 0;  // 0 to 1, the mean of the night
    double Visibility = 0;  // kilometres, the mean of the day

    std::string_view GetMagicLevel() const {
        return MagicValue <= 40 ? "Poor" : MagicValue <= 60 ? "Fair" : MagicValue <= 80 ? "Good" : "Great";
    }

    Json ToDictionary() const;
    // Nothing without a night and a place.
    static std::optional<StargazingIndex> FromDictionary(const Json& dictionary);
};

// What the rating of a night asks about Sun, Moon and planets. Dates are Julian dates in UTC.
class IStargazingIndexDelegate {
public:
    virtual ~IStargazingIndexDelegate() = default;

    // The midnight with which today began.
    virtual double LocalNightJD() const = 0;
    virtual const LocationService::Location& Location() const = 0;
    // From -1 to 1; 0 at new Moon.
    virtual double MoonPhase(double jd) const = 0;
    // Those of the given ones that are up in the night of a day.
    virtual std::vector<int> PlanetNumsAboveHorizon(const std::vector<int>& planets, double jd) const = 0;
    struct RiseSet {
        double rise = 0;  // 0 for none
        double set = 0;
    };
    virtual RiseSet SunRiseSetTime(double jd) const = 0;
    // Whether the Sun is up at a moment.
    virtual bool IsSunUp(double jd) const = 0;
};

}  // namespace Tovu::Sky::SkyCalculator
