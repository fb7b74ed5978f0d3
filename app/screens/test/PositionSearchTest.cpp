/*
 * Checks PositionSearch and the finders it runs, FindSun and FindMoon, mostly against rises and
 * sets that the calculators compute in another way. A search works through its period in portions
 * in the background, replaces the list of results through ResultsChanged and ends with Finished.
 * The fixture records both events, and Wait holds a test until the end. Two tests pass in
 * functions of their own to watch the portions, and some call the finder directly, without any
 * search.
 */
#include "app/screens/search/PositionSearch.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <thread>

#include "app/core/test/Days.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"

namespace Tovu::Quenvar {
namespace {

class PositionSearchTest : public ServicesTest {
protected:
    PositionSearchTest() {
        Dispatcher::Instance();
        // Each call brings the whole list so far, so it replaces the old one instead of being
        // appended.
        search.ResultsChanged.Add([this](const auto& found) {
            results = found;
            ++updates;
        });
        search.Finished.Add([this] { hasFinished = true; });
    }

    // The flag stays set after a search, so a test with several searches has to clear it before
    // each Start, or this returns at once with the old results.
    void Wait() {
        EXPECT_TRUE(WaitFor([&] { return hasFinished; }));
    }

    const SkyParams greenwich{Utc(2024, 3, 1, 5, 37), {51.477, 0, 0}, {}};
    std::vector<ResultItemData> results;
    int updates = 0;
    bool hasFinished = false;
    // Declared last so that it is destroyed first, while the members its callbacks write to still
    // exist.
    PositionSearch search;
};

// Each minute in which the Sun passes the horizon, over two months that the portions cut in the middle of a sunrise.
TEST_F(PositionSearchTest, FindsWhatAScanOfAllMinutesFinds) {
    // Portions are 30 days long, so 62 days are cut at 30 and at 60.
    constexpr double kPeriod = 62;
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    for (const bool rises : {true, false}) {
        std::vector<double> expected;
        double before = sun->RiseSetCorrectedAltitude(greenwich);
        for (double jd = greenwich.Jd + Minute; jd < greenwich.Jd + kPeriod; jd += Minute) {
            const double altitude = sun->RiseSetCorrectedAltitude({jd, greenwich});
            // An altitude of exactly 0 counts as up in both directions, so a crossing is neither
            // missed nor counted twice.
            if (rises ? before < 0 && altitude >= 0 : before >= 0 && altitude < 0) expected.push_back(jd);
            before = altitude;
        }
        hasFinished = false;
        ASSERT_TRUE(
            search.Start(FindSun(greenwich, {.rises = rises, .sets = !rises}), greenwich, greenwich.Jd, kPeriod));
        // The search started above is still running, so a second one is refused and leaves it
        // undisturbed.
        EXPECT_FALSE(search.Start(FindSun(greenwich, {}), greenwich, greenwich.Jd, 1)) << "one at a time";
        Wait();
        // The first one may have begun before the search.
        while (results.size() > expected.size()) results.erase(results.begin());
        ASSERT_EQ(results.size(), expected.size());
        for (std::size_t i = 1; i < expected.size(); ++i) {
            // The scan notes the first minute after the crossing, so the real moment lies up to
            // one minute before it. The middle of that minute, give or take half of it, covers
            // just this span.
            EXPECT_NEAR(results[i].jd, expected[i] - Minute / 2, Minute / 2) << i;
            EXPECT_NEAR(results[i].sunAlt, 0, 0.001) << i;
        }
    }
}

// Tromsø, from the last days of the polar night on: the Sun only just comes up, and goes down again soon.
TEST_F(PositionSearchTest, EverySunriseIsThatOfItsDay) {
    const SkyParams tromso = Day("Europe/Oslo", 69.65, 18.96, 2026, 1, 10);
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    std::vector<double> expected;
    for (const RiseSetData& day : sun->RiseSet(tromso, 30)) {
        // A Rise of 0 marks a day on which the Sun does not come up.
        if (day.Rise != 0) expected.push_back(day.Rise);
    }
    // The finder's times are called directly here, which gives the raw ranges before a search
    // makes results of them.
    const auto found = FindSun(tromso, {.rises = true}).times(tromso.Jd, 30);
    ASSERT_EQ(found.size(), expected.size());
    for (std::size_t i = 0; i < found.size(); ++i) {
        EXPECT_NEAR(found[i].low, expected[i], Second / 100);
        // A sunrise is a moment and not a span, so its range has no length.
        EXPECT_EQ(found[i].length, 0);
    }
}

// With no more chosen than an altitude. Alps: sunsets of late June that are a few seconds from the next minute.
TEST_F(PositionSearchTest, ASunsetIsTheSameWithoutAskingForSunsets) {
    const SkyParams alps = Day("Europe/Zurich", 46.5, 8, 2026, 6, 1);
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    std::vector<double> expected;
    // Each day gives its sunrise and then its sunset, so 60 days make 120 moments that are already
    // in the order of the results.
    for (const RiseSetData& day : sun->RiseSet(alps, 60)) expected.insert(expected.end(), {day.Rise, day.Set});
    search.Start(FindSun(alps, {}), alps, alps.Jd, 60);
    Wait();
    ASSERT_EQ(results.size(), expected.size());
    for (std::size_t i = 0; i < expected.size(); ++i) EXPECT_NEAR(results[i].jd, expected[i], Second) << i;
}

// Tromsø: after the polar night the Sun comes up for an hour, and before the midnight sun it goes down for one. The
// last search has a portion that ends between such a sunrise and its sunset.
TEST_F(PositionSearchTest, ALowArcHasASunriseAndASunset) {
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    for (const auto& [month, day] : {std::pair(1, 14), std::pair(5, 10), std::pair(12, 17)}) {
        // January and May belong to 2026, and December to 2025, so that the last search runs over
        // the turn of the year.
        const SkyParams tromso = Day("Europe/Oslo", 69.65, 18.96, 2025 + (month < 12), month, day);
        // MaxAltitude is used as a time here, that of the highest Sun. From noon on, the first
        // portion ends 30 days later close to noon again, which is inside a short arc.
        const double noon = sun->RiseSet(tromso).MaxAltitude;
        std::vector<double> expected;
        // The events are asked for from midnight, so 35 days are needed to cover 34 days from
        // noon. What lies outside the search is then left out.
        for (const EventData& event : sun->ShortEventsData(tromso, 35)) {
            const bool isWanted = event.Type == SkyEventType::Rise || event.Type == SkyEventType::Set;
            if (isWanted && event.Jd() > noon && event.Jd() < noon + 34) expected.push_back(event.Jd());
        }
        hasFinished = false;
        search.Start(FindSun(tromso, {}), tromso, noon, 34);
        Wait();
        // Noons at which the Sun almost comes up are found, too.
        std::erase_if(results, [](const ResultItemData& result) { return std::abs(result.sunAlt) > 0.001; });
        ASSERT_EQ(results.size(), expected.size()) << month;
        for (std::size_t i = 0; i < expected.size(); ++i) EXPECT_NEAR(results[i].jd, expected[i], Second) << i;
    }
}

// Four minutes after a sunset, until four minutes before another one.
TEST_F(PositionSearchTest, ASunsetThatIsOverIsNotFoundAnyMore) {
    const SkyParams alps = Day("Europe/Zurich", 46.5, 8, 2026, 6, 21);
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    const std::vector<RiseSetData> days = sun->RiseSet(alps, 3);
    const double start = days[0].Set + 4 * Minute;
    // The period is a length and not an end, so the start is subtracted. Between the first and the
    // third sunset lie a sunrise, a sunset and a sunrise, which makes three results.
    search.Start(FindSun(alps, {}), alps, start, days[2].Set - 4 * Minute - start);
    Wait();
    ASSERT_EQ(results.size(), 3u);
    EXPECT_NEAR(results.front().jd, days[1].Rise, Second);
    EXPECT_NEAR(results.back().jd, days[2].Rise, Second);
}

// Over a tower in the east or the north-east.
TEST_F(PositionSearchTest, ARiseInADirectionIsThatOfItsDay) {
    const SkyParams berlin = Day("Europe/Berlin", 52.5, 13.4, 2026, 3, 1);
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    const auto moon = BasicCalculatorFactory().MoonDataCalculator();
    constexpr double kPeriod = 180;
    for (const float azimuth : {60.0f, 90.0f}) {
        for (const bool isMoon : {false, true}) {
            SCOPED_TRACE(fmt::format("{} over {}", isMoon ? "Moon" : "Sun", azimuth));
            const WantedPosition position{.azimuth = azimuth, .rises = true};
            hasFinished = false;
            search.Start(
                isMoon ? FindMoon(berlin, position, {.illumination = FloatRange{0, 100}}) : FindSun(berlin, position),
                berlin, berlin.Jd, kPeriod);
            Wait();
            const auto& body = isMoon ? static_cast<const BasicPositionDataCalculator&>(*moon) : *sun;
            int rises = 0;
            for (const EventData& event : body.ShortEventsData(berlin, kPeriod)) {
                // Only rises within 0.95 degrees of the wanted direction are required to be found.
                if (event.Type != SkyEventType::Rise || std::abs(event.Position.Azimuth - azimuth) > 0.95) continue;
                ++rises;
                // The check goes one way: each of these rises has to be among the results, which
                // may hold others besides.
                EXPECT_TRUE(std::ranges::any_of(
                    results, [&](const auto& result) { return std::abs(result.jd - event.Jd()) < Second; }));
            }
            // Without a single matching rise the loop would have checked nothing and passed.
            EXPECT_GT(rises, 0);
        }
    }
}

// The Sun's highest point of the year is half a degree below this: the best that there is.
TEST_F(PositionSearchTest, AnAltitudeThatIsAlmostReachedIsFoundAtTheTop) {
    const SkyParams alps = Day("Europe/Zurich", 46.5, 8, 2026, 6, 21);
    // At latitude 46.5 the Sun reaches about 90 - 46.5 + 23.4 = 66.9 degrees, so 67.4 is never
    // met. The single result has to lie in the south, at the top of the arc.
    search.Start(FindSun(alps, {.altitude = 67.4f}), alps, alps.Jd, 1);
    Wait();
    ASSERT_EQ(results.size(), 1u);
    EXPECT_NEAR(results[0].sunAz, 180, 1);
}

TEST_F(PositionSearchTest, AYearArrivesInPortions) {
    std::vector<double> portions;
    const auto calc = [&](double start, double period) {
        portions.push_back(period);
        // The first two touch, so that they are one.
        return std::vector<DoubleRange>{{start, start == greenwich.Jd + 30 ? 1.0 : period}};
    };
    const auto middle = [](const DoubleRange& time) { return std::vector{time.low + time.length / 2}; };
    search.Start({calc, middle}, greenwich, greenwich.Jd, 365);
    Wait();
    // A year is 12 portions of 30 days and one of 5, and each of the 13 brings an update.
    ASSERT_EQ(portions.size(), 13u);
    EXPECT_EQ(portions.front(), 30);
    EXPECT_EQ(portions.back(), 5);
    EXPECT_EQ(updates, 13);
    ASSERT_EQ(results.size(), 2u);
    EXPECT_DOUBLE_EQ(results[0].jd, greenwich.Jd + 15.5);
}

TEST_F(PositionSearchTest, AnAbandonedSearchEndsSoonAndSaysNothing) {
    // The search counts on its own thread while the test reads, hence the atomic.
    std::atomic<int> portions = 0;
    const auto calc = [&](double, double) {
        ++portions;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return std::vector<DoubleRange>{};
    };
    // A million days are over 33,000 portions, which at 5 milliseconds each would take nearly
    // three minutes. Fewer than 100 of them show that the search stopped early.
    search.Start({calc, nullptr}, greenwich, greenwich.Jd, 1e6);
    while (portions == 0) std::this_thread::yield();
    search.Abandon();
    EXPECT_FALSE(search.IsRunning());
    // The function given to the search refers to a local variable, so its work has to be over
    // before the test ends and before the count is read.
    Engine::ResetGlobals();  // waits for it
    EXPECT_LT(portions, 100);
    EXPECT_EQ(updates, 0);
    EXPECT_FALSE(hasFinished);
}

TEST_F(PositionSearchTest, TheMoonIsLitAsWanted) {
    const auto moon = BasicCalculatorFactory().MoonDataCalculator();
    const auto percents = [&](const WantedLight& light) {
        std::vector<double> lit;
        for (const DoubleRange& range : FindMoon(greenwich, {.altitude = 10}, light).times(greenwich.Jd, 365)) {
            // The light is measured in the middle of each range, where it should fit best.
            lit.push_back(moon->IlluminationPercent({(range.low + range.High()) / 2, greenwich}));
        }
        // An empty list would let the loops below pass without a single check.
        EXPECT_FALSE(lit.empty());
        return lit;
    };
    for (const double lit : percents({.fullMoon = true})) EXPECT_GE(lit, 99);
    // A range with a length of 0 asks for exactly 40 percent.
    for (const auto& [light, percent] : {std::pair(WantedLight{.illumination = FloatRange{40, 0}}, 40),
                                         std::pair(WantedLight{.halfMoon = true}, 50)}) {
        const auto lit = percents(light);
        // The lowest value has to lie at most one percent below the wanted one and the highest at
        // most one above, so for 40 they fall into 39 to 40 and 40 to 41.
        EXPECT_NEAR(std::ranges::min(lit), percent - 0.5, 0.5);
        EXPECT_NEAR(std::ranges::max(lit), percent + 0.5, 0.5);
    }
    // From 20 with a length of 30 means 20 to 50, which is 35 give or take 15.
    for (const double lit : percents({.illumination = FloatRange{20, 30}})) EXPECT_NEAR(lit, 35, 15);
}

}  // namespace
}  // namespace Tovu::Quenvar
