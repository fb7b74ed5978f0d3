/*
 * Checks when the core of the Milky Way can be seen, which needs both a dark sky and a core above
 * the horizon. Visibility gives one span for a day, VisibilityParts the pieces of it,
 * NightVisibility the night that follows the day, and Visible answers for a single moment. Times
 * are Julian days, so hours and minutes are fractions of 1, and a Rise or Set of 0 means that
 * there is none. The basic and the cached calculator are held to the same expectations where both
 * are asked.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "app/core/calculators/CalculatorFactory.h"
#include "app/core/test/Days.h"
#include "mathlib/MathEx.h"

namespace Tovu::Quenvar {
namespace {

class MilkyWay : public testing::Test {
protected:
    // The factory is a temporary that is gone after this line, so a calculator must not depend on
    // it later.
    const std::unique_ptr<BasicMilkyWayDataCalculator> basic = BasicCalculatorFactory().MilkyWayDataCalculator();
    const std::unique_ptr<BasicMilkyWayDataCalculator> cached = CachedCalculatorFactory().MilkyWayDataCalculator();

    static SkyParams Rio(int month, int day) { return Day("America/Sao_Paulo", -22.9, -43.2, 2024, month, day); }
};

TEST_F(MilkyWay, ShowsItsCoreInDarkNights) {
    for (const auto* milkyWay : {basic.get(), cached.get()}) {
        const RiseSetData winter = milkyWay->Visibility(Rio(7, 1));
        // The night before is seconds longer than the one after.
        EXPECT_NEAR(winter.Rise, Utc(2024, 6, 30, 21, 40), 3 * Minute);
        // Rio is three hours behind UTC: the span runs from 18:40 on June 30 to 5:14 on July 1, so
        // it began on the evening before the day asked for.
        EXPECT_NEAR(winter.Set, Utc(2024, 7, 1, 8, 14), 3 * Minute);
        // MaxAltitude holds a time, not an angle: here the middle of the span.
        EXPECT_EQ(winter.MaxAltitude, (winter.Rise + winter.Set) / 2);
        const RiseSetData none = milkyWay->Visibility(Day("Asia/Novosibirsk", 55, 83, 2024, 6, 21));
        EXPECT_EQ(none.Rise, 0);
        EXPECT_EQ(none.Set, 0);
    }
}

// Just after midnight, and again just before the next.
TEST_F(MilkyWay, MaySetTwiceInOneDay) {
    const SkyParams day = Rio(9, 29);
    const RiseSetData visible = basic->Visibility(day);
    // Both values must belong to one stretch. The end just after midnight paired with the rise of
    // the evening would give about -19 hours.
    EXPECT_NEAR(visible.Set - visible.Rise, 4.9 * Hour, 0.2 * Hour);
    EXPECT_TRUE(cached->Visible({day.Jd + 23.5 * Hour, day}));
    EXPECT_FALSE(cached->Visible({day.Jd + 3 * Hour, day}));
    EXPECT_FALSE(cached->Visible({day.Jd + 12 * Hour, day}));
}

TEST_F(MilkyWay, StaysUpAllNightNearTheSouthPole) {
    const SkyParams day = Day("Antarctica/McMurdo", -77.85, 166.7, 2024, 4, 25);
    // The core stays above the horizon all day here, so it has no rise and darkness alone limits
    // the view.
    EXPECT_EQ(basic->RiseSet(day).Rise, 0);
    const RiseSetData visible = basic->Visibility(day);
    // It is already dark at midnight, so the span is cut at the start of the day.
    EXPECT_EQ(visible.Rise, day.Jd);
    EXPECT_LT(visible.Set, day.Jd + 1);
    EXPECT_GT(visible.Set - visible.Rise, 5 * Hour);
    const RiseSetData night = basic->NightVisibility(day);
    const BasicSunDataCalculator sun;
    EXPECT_NEAR(night.Rise, sun.AstronomicalTwilight(day).EveningFinish.Jd, Second);
    // The night ends after midnight, so its end is the morning twilight of the next day.
    EXPECT_NEAR(night.Set, sun.AstronomicalTwilight({day.Jd + 1, day}).MorningStart.Jd, Second);
}

// The Sun stays more than 18 degrees below the horizon.
TEST_F(MilkyWay, ShowsItsCoreAllDayInThePolarNight) {
    // At -84.9 degrees the Sun stands at 5.1 - 23.44 = -18.34 degrees even at noon, just enough
    // for a full day of darkness.
    for (const double latitude : {-84.9, -90.0}) {
        const SkyParams day = Day("Antarctica/McMurdo", latitude, 0, 2024, 6, 21);
        const auto parts = basic->VisibilityParts(day);
        ASSERT_EQ(parts.size(), 1u) << latitude;
        EXPECT_EQ(parts[0].begin, day.Jd);
        EXPECT_EQ(parts[0].end, day.Jd + 1);
        EXPECT_TRUE(cached->Visible({day.Jd + 12 * Hour, day}));
        EXPECT_TRUE(basic->VisibilityParts(Day("Antarctica/McMurdo", latitude, 0, 2024, 12, 21)).empty());
    }
}

// In spring the nights become shorter: that before a day would be the better one.
TEST_F(MilkyWay, ANightIsTheOneAfterTheDay) {
    for (int i = 1; i <= 28; ++i) {
        const SkyParams day = Day("Europe/London", 54, 0, 2024, 5, i);
        for (const auto& part : basic->VisibilityParts(day)) EXPECT_LT(part.begin, day.Jd + 1) << i;
        const RiseSetData night = basic->NightVisibility(day);
        // At 54 degrees the Sun sinks 90 - 54 - 18 = 18 degrees at midnight when its declination
        // is 18. From about the middle of May it is higher, and there is no dark night to test.
        if (night.Rise == 0) continue;
        EXPECT_GT(night.Rise, day.Jd + 0.5) << i;
        EXPECT_LT(night.Set, day.Jd + 1.5) << i;
    }
}

// It gets dark there once a year, at whatever hour.
TEST_F(MilkyWay, AppearsWithTheOnlyDuskOfThePole) {
    const BasicSunDataCalculator sun;
    const SkyParams autumn = Day("Antarctica/McMurdo", -90, 0, 2024, 5, 10);
    ASSERT_FALSE(cached->Visible(autumn));
    ASSERT_TRUE(cached->Visible({autumn.Jd + 3, autumn}));
    for (int hour = 0; hour < 72; ++hour) {
        const SkyParams now(autumn.Jd + hour * Hour, autumn);
        // At the pole the core neither rises nor sets, so the height of the Sun alone must decide,
        // hour by hour.
        EXPECT_EQ(cached->Visible(now), sun.PositionData(now).CorrectedAltitude < -18) << hour;
    }
}

TEST_F(MilkyWay, ADayHasOneAnswerAtAnyHour) {
    const SkyParams day = Rio(7, 1);
    // Compared exactly below: the answer belongs to the date, whichever hour is asked first.
    const RiseSetData morning = cached->Visibility({day.Jd + 8 * Hour, day});
    const RiseSetData evening = cached->Visibility({day.Jd + 20 * Hour, day});
    EXPECT_EQ(morning.Rise, evening.Rise);
    EXPECT_EQ(morning.Set, evening.Set);
    EXPECT_TRUE(cached->Visible({day.Jd + 23 * Hour, day}));
    EXPECT_TRUE(cached->Visible({day.Jd + 25 * Hour, day}));
    // Both ends belong to the span; a minute outside does not.
    EXPECT_TRUE(cached->Visible({morning.Rise, day}));
    EXPECT_TRUE(cached->Visible({morning.Set, day}));
    EXPECT_FALSE(cached->Visible({morning.Rise - Minute, day}));
    EXPECT_FALSE(cached->Visible({morning.Set + Minute, day}));
    EXPECT_EQ(cached->Visibility(day, 30).size(), 30u);
}

TEST_F(MilkyWay, EachDayOfAPeriodHasItsOwnNight) {
    // The clocks go back on April 7.
    const auto nights = cached->Visibility(Day("Australia/Sydney", -33.87, 151.2, 2024, 4, 1), 14);
    ASSERT_EQ(nights.size(), 14u);
    // A night given twice would make the difference 0, a skipped one 2.
    for (std::size_t i = 1; i < nights.size(); ++i) EXPECT_NEAR(nights[i].Rise - nights[i - 1].Rise, 1, 5 * Minute);
}

TEST_F(MilkyWay, ItsPlaneTurnsWithTheSky) {
    const SkyParams now = Rio(7, 1);
    const Engine::Vector3 toCore = basic->PlaneRotation(now) * Engine::Vector3{0, 0, 1};
    const Sky::PositionData core = basic->PositionData(now);
    // The rotation takes the z axis to the core, and y points up: a core 30 degrees high gives y =
    // 0.5.
    EXPECT_NEAR(toCore.y, std::sin(core.Altitude * MathLib::MathEx::Deg2Rad), 1e-3);
}

}  // namespace
}  // namespace Tovu::Quenvar
