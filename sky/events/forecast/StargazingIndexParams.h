#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"

namespace Tovu::Sky::SkyCalculator {

// By which numbers and which equation a night is rated. The maker can change them on the server.
struct StargazingIndexParams {
    using Completion = std::function<void(const std::optional<StargazingIndexParams>&)>;
    using List = std::optional<std::vector<double>>;

    double CloudinessBest = 0;
    double CloudinessGood = 0;
    double CloudinessDefault = 0;  // where the clouds of the night are not known
    double VisibilityBest = 0;
    double VisibilityGood = 0;
    double VisibilityDefault = 0;  // where the visibility of the day is not known
    double PlanetsBest = 0;
    double PlanetsGood = 0;
    double PollutionBest = 0;
    double PollutionGood = 0;
    double MoonBest = 0;
    double MoonGood = 0;
    // How much a visibility is worth: metres, from far to near, and the value at each of them.
    List VisibilityMetersLimits;
    List VisibilityMetersValues;
    // Of %%c%% clouds, %%v%% visibility, %%p%% planets, %%l%% light pollution and %%m%% Moon.
    std::optional<std::string> Equation;

    static StargazingIndexParams CreateDefault();
    // From the file that the last download left; nothing without one.
    static std::optional<StargazingIndexParams> LoadCached();
    // The same after the server was asked, which happens once a day. Any number of callers share one download; each
    // gets one answer, on the main thread.
    static void Download(Completion completion);

    static std::optional<StargazingIndexParams> FromDictionary(const Json& dictionary);
    Json ToDictionary() const;

    static std::string CombineParamsUrl();
    static std::string CombineParamsPath();

    friend bool operator==(const StargazingIndexParams&, const StargazingIndexParams&) = default;
};

}  // namespace Tovu::Sky::SkyCalculator
