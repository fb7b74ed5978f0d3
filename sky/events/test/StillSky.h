/*
 * Gives stargazing code a sky without astronomy: each answer is a plain member or constant, and
 * the time passed in is ignored, so a test changes the sky by assignment alone.
 */
#pragma once

#include "sky/events/forecast/StargazingIndex.h"
#include "sky/events/test/Dates.h"

namespace Tovu::Sky::SkyCalculator {

// A sky whose answers are set by hand.
struct StillSky : IStargazingIndexDelegate {
    LocationService::Location place{55.751, 37.617, 0};
    double moon = 0;
    std::vector<int> planets;
    RiseSet sun;
    bool isSunUp = false;

    // No member alters the night, so expected times have to be counted from 17 July 2026.
    double LocalNightJD() const override { return Jd("2026-07-17"); }
    const LocationService::Location& Location() const override { return place; }
    double MoonPhase(double) const override { return moon; }
    std::vector<int> PlanetNumsAboveHorizon(const std::vector<int>&, double) const override { return planets; }
    RiseSet SunRiseSetTime(double) const override { return sun; }
    bool IsSunUp(double) const override { return isSunUp; }
};

}  // namespace Tovu::Sky::SkyCalculator
