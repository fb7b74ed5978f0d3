/*
 * Checks the stargazing index from its parts up to the whole: the weighing equation, the evaluator
 * of arithmetic texts, the worth of visibility, the dark hours of a day and finally a full
 * calculation from a forecast. StillSky stands in for the real sky, with rise and set times, Moon
 * and planets set by hand. The tests that depend on the present set the global clock and reset the
 * globals before and after, so that nothing passes between tests.
 */
#include <gtest/gtest.h>

#include "common/foundation/texts/UtcText.h"
#include "engine/base/Global.h"
#include "sky/events/forecast/Equation.h"
#include "sky/events/forecast/StargazingIndexCalculator.h"
#include "sky/events/test/StillSky.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using Index = StargazingIndexCalculator;

TEST(StargazingIndex, TheEquationWeighsFiveTerms) {
    struct Case {
        double clouds, visibility, planets, pollution, moon;
        int value;
        const char* level;
    };
    // The cases fit clouds * visibility * (0.75 + planets / 4 + (1 - pollution) / 4 + (1 - moon) /
    // 10) / 1.35, as a percentage cut to a whole number. With planets at 0.6 that is 1.25 / 1.35 =
    // 92.6, hence 92. Clouds and visibility are factors, so a zero in one of them makes the result
    // 0.
    const Case kCases[] = {{1, 1, 0, 0, 0, 81, "Great"},  {1, 1, 0.6, 0, 0, 92, "Great"}, {1, 1, 0, 0, 1, 74, "Good"},
                           {1, 1, 1, 0, 0, 100, "Great"}, {0, 1, 1, 0, 0, 0, "Poor"},     {0.6, 1, 0, 0, 0, 48, "Fair"},
                           {1e-7, 1, 0, 0, 0, 0, "Poor"}};
    for (const Case& c : kCases) {
        StargazingIndex index;
        index.CloudinessFormulaValue = c.clouds;
        index.VisibilityFormulaValue = c.visibility;
        index.PlanetsFormulaValue = c.planets;
        index.LightPollution = c.pollution;
        index.MoonFormulaValue = c.moon;
        // A failed calculation becomes -1, which can't be mistaken for a real 0 such as that of
        // the last case.
        index.MagicValue = Index::CalcMagicValue(StargazingIndexParams::CreateDefault(), index).value_or(-1);
        EXPECT_EQ(index.MagicValue, c.value);
        EXPECT_EQ(index.GetMagicLevel(), c.level);
    }
}

TEST(StargazingIndex, OnlySumsAreEvaluated) {
    // Empty braces mean no value. Subtraction goes from left to right, so 2 - 3 - 4 is -5 and not
    // 3. The text must be used up to its end, which rules out "2 3" and "1)", and names,
    // hexadecimal numbers and unfilled placeholders are refused.
    const std::pair<const char*, std::optional<double>> kCases[] = {
        {"1 + 2 * 3", 7}, {"-(1 - 3) / 4", 0.5}, {"2 - 3 - 4", -5}, {"1.5e-1*2", 0.3}, {"--2", 2},      {"1 / 0", {}},
        {"", {}},         {"2 3", {}},           {"(1", {}},        {"1)", {}},        {"exit(1)", {}}, {"inf", {}},
        {"0x10", {}},     {"1 +", {}},           {"%%x%% * 1", {}},
    };
    for (const auto& [text, value] : kCases) {
        const auto found = Evaluate(text);
        ASSERT_EQ(found.has_value(), value.has_value()) << text;
        EXPECT_DOUBLE_EQ(found.value_or(0), value.value_or(0)) << text;
    }
    // Nesting this deep has to end in a refusal; recursion without a limit would exhaust the
    // stack.
    EXPECT_FALSE(Evaluate(std::string(1000000, '(')));
}

TEST(StargazingIndex, VisibilityIsWorthWhatTheListsSay) {
    auto params = StargazingIndexParams::CreateDefault();
    const auto value = [&](double distance, bool isMetric = true) {
        ForecastDayData day;
        // The second hour has no visibility and must be left out of the day's value; counted as
        // zero it would halve the mean.
        day.Hourly = {{.Visibility = distance}, {}};
        return Index::GetDailyVisibilityFormulaValue(day, params, isMetric).value_or(-1);
    };
    EXPECT_FLOAT_EQ(value(7), 0.85f);
    EXPECT_FLOAT_EQ(value(0.75), 0.225f);
    EXPECT_FLOAT_EQ(value(20), 1);
    EXPECT_FLOAT_EQ(value(0), 0);
    EXPECT_FLOAT_EQ(value(7 / 1.60934, false), 0.85f);
    // With one list an entry short, the calculation has to give no value instead of reading past
    // the end.
    params.VisibilityMetersValues->pop_back();  // a damaged file
    EXPECT_EQ(value(7), -1);
}

TEST(StargazingIndex, TheNightIsWhatIsDarkOfTheDay) {
    Engine::ResetGlobals();
    const double day = Jd("2026-07-17"), rise = day + 5 / 24.0, set = day + 21 / 24.0;
    StillSky sky;
    const auto night = [&](const char* now) {
        Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse(now));
        const auto range = Index::CalcNightTime(day, sky);
        // No night at all is shown as a pair of zeros.
        return range ? std::pair(range->low, range->High()) : std::pair(0.0, 0.0);
    };
    sky.sun = {rise, set};
    // A day has two dark parts, before sunrise and after sunset. At 02:00 the current one is
    // meant, until 05:00; at noon, or seen from another day, it is the evening from 21:00 to
    // midnight.
    EXPECT_EQ(night("2026-07-17T02:00Z"), std::pair(day, rise));
    EXPECT_EQ(night("2026-07-17T12:00Z"), std::pair(set, day + 1));
    EXPECT_EQ(night("2026-07-16T02:00Z"), std::pair(set, day + 1));
    const double midnight = day + 0.5 / 24;  // far north in summer
    // The Sun sets at 00:30 and rises at 05:00, so there is a single dark part, whatever the time.
    sky.sun = {rise, midnight};
    for (const char* now : {"2026-07-17T00:10Z", "2026-07-17T12:00Z"}) EXPECT_EQ(night(now), std::pair(midnight, rise));
    // A zero stands for a rise or set that doesn't happen on this day; the night then reaches to
    // the day's edge on that side. If both are missing, isSunUp decides between a whole dark day
    // and no night.
    sky.sun = {rise, 0};
    EXPECT_EQ(night("2026-07-17T12:00Z"), std::pair(day, rise));
    sky.sun = {0, set};
    EXPECT_EQ(night("2026-07-17T02:00Z"), std::pair(set, day + 1));
    sky.sun = {};
    EXPECT_EQ(night("2026-07-17T02:00Z"), std::pair(day, day + 1));
    sky.isSunUp = true;
    EXPECT_EQ(night("2026-07-17T02:00Z"), std::pair(0.0, 0.0));
    Engine::ResetGlobals();
}

TEST(StargazingIndex, OnlyTheCloudsOfTheNightCount) {
    Engine::ResetGlobals();
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-07-17T12:00Z"));
    ForecastData forecast;
    forecast.LightPollution = 0.2;
    forecast.Daily.emplace(1);
    forecast.Daily->front().DateTime = *UtcText::Parse("2026-07-17");
    auto& hours = forecast.Daily->front().Hourly.emplace();
    for (int hour = 0; hour < 24; ++hour) {
        hours.push_back({.DateTime = forecast.Daily->front().DateTime + std::chrono::hours(hour), .CloudCover = 1});
        // From 21:00 the cover is 0.2, 0.4 and 0.6, a mean of 0.4. The overcast daytime would
        // raise it to 0.925 if it were counted.
        if (hour >= 21) hours.back().CloudCover = 0.2 * (hour - 20);
    }
    StillSky sky;
    sky.sun = {Jd("2026-07-17T05:00Z"), Jd("2026-07-17T21:00Z")};
    sky.moon = -1;
    sky.planets = {1, 2, 5, 6};
    const auto params = StargazingIndexParams::CreateDefault();
    const auto index = Index::Calc(sky.LocalNightJD(), sky, forecast, params);
    ASSERT_TRUE(index);
    EXPECT_FLOAT_EQ(static_cast<float>(index->Cloudiness), 0.4f);
    EXPECT_FLOAT_EQ(static_cast<float>(index->CloudinessFormulaValue), 0.6f);
    // The hours carry no visibility, so a default value takes its place.
    EXPECT_EQ(index->VisibilityFormulaValue, 0.95);
    EXPECT_DOUBLE_EQ(index->PlanetsFormulaValue, 0.9);
    EXPECT_EQ(index->MoonFormulaValue, 1);
    // This is 57 * 1.175 / 1.35 = 49.6, cut to 49. The Moon's term is missing because its value of
    // 1 makes it zero.
    EXPECT_EQ(index->MagicValue, static_cast<int>(100 * 0.6 * 0.95 * (0.9 * 0.25 + 0.75 + 0.8 / 4) / 1.35));
    // Two days on there is no forecast: Calc gives nothing, while CalcDefault puts a default in
    // place of the clouds.
    EXPECT_FALSE(Index::Calc(sky.LocalNightJD() + 2, sky, forecast, params));
    EXPECT_EQ(Index::CalcDefault(sky.LocalNightJD() + 2, sky, forecast, params)->CloudinessFormulaValue, 0.7);
    Engine::ResetGlobals();
}

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
