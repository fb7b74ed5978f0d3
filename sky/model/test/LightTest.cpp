/*
 * Checks the times that depend on how high the Sun stands: twilights, golden and blue hours, rise,
 * set and transit, and the part of the night that the Moon leaves dark. The fixture holds one sky
 * and its Sun; each test picks an observer and a start of day as a Julian date in UTC, asks a
 * calculator and compares the answer with printed times or altitudes. A date of 0 in a result
 * means that the Sun does not reach that bound, which the tests at high latitudes rely on.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/search/SunObjectCalculator.h"
#include "sky/model/search/SunlightPhaseCalculator.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

constexpr double Hour = 1.0 / 24;

class Light : public testing::Test {
protected:
    const PlannerSky sky;
    const SunSolarObject& sun = *sky.sun;

    static AstronomyTimeZoneInfo Zone(const char* id) { return *AstronomyTimeZoneInfo::FindSystemTimeZoneById(id); }
};

// Florida, as almanacs print it: dawns and dusks of the three twilights, minutes after midnight UTC.
TEST_F(Light, TwilightsComeAsPrinted) {
    const struct {
        int year, month, day;
        // Minutes may pass 1440 when dusk falls on the next day in UTC: 1458 is 0:18.
        int minutes[6];
    } cases[] = {
        {2021, 11, 7, {621, 649, 677, 1380, 1408, 1436}},
        {2022, 1, 22, {655, 683, 712, 1401, 1430, 1458}},
        {2022, 3, 1, {632, 659, 686, 1429, 1456, 1483}},
        {2022, 4, 15, {578, 607, 635, 1455, 1485, 1513}},
    };
    const PlanetNavigator navigator = sky.At(28.538, -81.379);
    for (const auto& c : cases) {
        const double utc = PlannerSky::Utc(c.year, c.month, c.day);
        // Five hours after midnight UTC is midnight by Florida's winter time. The day from there,
        // minutes 300 to 1740, holds the dawns and the dusks of each row, also in April when the
        // clocks are an hour ahead.
        const SkyParams day(utc + 5 * Hour, {}, {});
        const auto civil = SunObjectCalculator::CivilTwilightTimePeriod(sun, day, navigator);
        const auto nautical = SunObjectCalculator::NauticalTwilightTimePeriod(sun, day, navigator);
        const auto astronomical = SunObjectCalculator::AstronomicalTwilightTimePeriod(sun, day, navigator);
        // Same order as the table: the Sun climbs through -18, -12 and -6 degrees and sinks
        // through them in reverse.
        const double found[] = {astronomical.MorningStartJd, nautical.MorningStartJd,  civil.MorningStartJd,
                                civil.EveningFinishJd,       nautical.EveningFinishJd, astronomical.EveningFinishJd};
        for (int i = 0; i < 6; ++i) EXPECT_NEAR((found[i] - utc) * 1440, c.minutes[i], 1) << c.month << " " << i;
    }
}

// Paris, by an ephemeris library. In May the Sun still sinks at midnight on the clock.
TEST_F(Light, ADayHasItsTenPhasesInOrder) {
    // Marks the bounds at -4 and 6 degrees, for which the table has no time; they are still
    // checked for their order.
    const double none = 0;
    const struct {
        double midnight;
        double bounds[12];  // -18, -12, -6, -4, 0 and 6 degrees, and back
    } cases[] = {
        {PlannerSky::Utc(2024, 3, 19, 23),
         {PlannerSky::Utc(2024, 3, 20, 4, 5, 52), PlannerSky::Utc(2024, 3, 20, 4, 44, 11),
          PlannerSky::Utc(2024, 3, 20, 5, 21, 15), none, PlannerSky::Utc(2024, 3, 20, 5, 52, 42), none, none,
          PlannerSky::Utc(2024, 3, 20, 18, 4, 0), none, PlannerSky::Utc(2024, 3, 20, 18, 35, 33),
          PlannerSky::Utc(2024, 3, 20, 19, 12, 45), PlannerSky::Utc(2024, 3, 20, 19, 51, 16)}},
        {PlannerSky::Utc(2024, 5, 14, 22),
         {PlannerSky::Utc(2024, 5, 15, 1, 35, 42), PlannerSky::Utc(2024, 5, 15, 2, 40, 18),
          PlannerSky::Utc(2024, 5, 15, 3, 30, 21), none, PlannerSky::Utc(2024, 5, 15, 4, 8, 25), none, none,
          PlannerSky::Utc(2024, 5, 15, 19, 26, 19), none, PlannerSky::Utc(2024, 5, 15, 20, 4, 35),
          PlannerSky::Utc(2024, 5, 15, 20, 55, 2), PlannerSky::Utc(2024, 5, 15, 22, 0, 44)}},
    };
    using enum SunlightPhase;
    // Start and end are indices into the twelve bounds. Phases overlap: in the morning the blue
    // hour runs from -6 to -4 degrees (2 to 3), civil twilight from -6 to 0 (2 to 4) and the
    // golden hour from -4 to 6 (3 to 5).
    const struct {
        SunlightPhase phase;
        int start, end;
    } phases[] = {
        {AstronomicalTwilightMorning, 0, 1},  {NauticalTwilightMorning, 1, 2}, {BlueHourMorning, 2, 3},
        {CivilTwilightMorning, 2, 4},         {GoldenHourMorning, 3, 5},       {GoldenHourEvening, 6, 8},
        {CivilTwilightEvening, 7, 9},         {BlueHourEvening, 8, 9},         {NauticalTwilightEvening, 9, 10},
        {AstronomicalTwilightEvening, 10, 11}};
    const PlanetNavigator navigator = sky.At(48.8566, 2.3522);
    for (const auto& c : cases) {
        const SunlightPhasesInfo day = SunlightPhaseCalculator::AllSunlightPhasesTimeCalc(sun, c.midnight, navigator);
        // Not initialised, so the phases together must name each of the twelve indices. A bound
        // shared by several phases is written several times and keeps the last value.
        double times[12];
        for (const auto& p : phases) {
            // Ends the test here when a phase is absent, since its dates are read through the
            // pointer-like result below.
            ASSERT_TRUE(day[p.phase]);
            // Asking for one phase must agree to a second with asking for the whole day.
            const auto alone = SunlightPhaseCalculator::GetTodaySunlightPhasesInfo(sun, c.midnight, navigator, p.phase);
            times[p.start] = day[p.phase]->StartDate;
            times[p.end] = day[p.phase]->EndDate;
            EXPECT_NEAR(alone.StartDate, times[p.start], SkyObjectCalculator::Second) << p.start;
            EXPECT_NEAR(alone.EndDate, times[p.end], SkyObjectCalculator::Second) << p.end;
        }
        EXPECT_TRUE(std::is_sorted(std::begin(times), std::end(times)));
        for (int i = 0; i < 12; ++i) {
            if (c.bounds[i] != none) {
                // Allows 20 seconds. In May the last bound is 22:00:44 UTC, 44 seconds after the
                // day has ended on the clock in Paris, so an evening phase has to be followed past
                // midnight to have its end.
                EXPECT_NEAR(times[i], c.bounds[i], Minute / 3) << i;
            }
        }
        // The golden hour's bounds hold for the Sun as the air shows it.
        const double end = day[GoldenHourMorning]->EndDate;
        EXPECT_NEAR(PositionData::GetPositionData(sun, end, navigator).CorrectedAltitude, 6, 0.001);
    }
    // A span that is not whole is rounded, and a half goes to the even neighbour: 2.5 gives two
    // days and 3.5 gives four.
    EXPECT_EQ(SunlightPhaseCalculator::AllSunlightPhasesTimeCalc(sun, cases[0].midnight, 2.5, navigator).size(), 2u);
    EXPECT_EQ(SunlightPhaseCalculator::AllSunlightPhasesTimeCalc(sun, cases[0].midnight, 3.5, navigator).size(), 4u);
}

TEST_F(Light, FarNorthSomePhasesAreMissing) {
    using enum SunlightPhase;
    const auto phases = [&](double latitude, int month, int day) {
        const PlanetNavigator navigator = sky.At(latitude, 0);
        const auto info =
            SunlightPhaseCalculator::AllSunlightPhasesTimeCalc(sun, PlannerSky::Utc(2024, month, day), navigator);
        std::string text;
        for (std::size_t i = 0; i < SunlightPhaseCount; ++i) {
            const auto& time = info[static_cast<SunlightPhase>(i)];
            // The order of these questions matters: an absent phase has no dates to read, and a
            // missing start is looked for before a missing end.
            text += !time ? '-' : time->StartDate == 0 ? 'e' : time->EndDate == 0 ? 's' : '+';
        }
        return text;
    };
    // A letter for each phase: + whole, s only its start, e only its end, - none. Mornings and evenings take turns:
    // astronomical, nautical, civil, blue, golden.
    // How high the Sun stands at midnight and at noon says which.
    EXPECT_EQ(phases(52, 6, 21), "es++++++++");   // -14.6
    EXPECT_EQ(phases(62, 6, 21), "----eses++");   // -4.6
    EXPECT_EQ(phases(70, 6, 21), "--------es");   // 3.4
    EXPECT_EQ(phases(78, 6, 21), "----------");   // 11.4
    // At noon the Sun has passed -6 and -4 degrees but not 0 or 6. So the blue hours are whole,
    // while the civil and golden ones have a start in the morning and an end in the evening.
    EXPECT_EQ(phases(70, 12, 21), "++++se++se");  // -3.4 at noon
    EXPECT_EQ(phases(82, 12, 21), "se--------");  // -15.4
    EXPECT_EQ(phases(85, 12, 21), "----------");  // -18.4
}

TEST_F(Light, AGoldenHourMayLastAllDay) {
    const PlanetNavigator tromso = sky.At(69.65, 18.96);
    const SkyParams day(PlannerSky::Utc(2024, 12, 20, 23), {}, {});
    const auto golden = SunObjectCalculator::GoldenHour(sun, day, tromso);
    // The Sun climbs past -4 degrees before noon and sinks past it after, without getting to 6.
    // The golden hour is then one stretch, reported as the morning's, with its finish west of
    // south, and the evening's stays empty.
    EXPECT_NEAR(golden.MorningStart.CorrectedAltitude, -4, 0.01);
    EXPECT_NEAR(golden.MorningFinish.CorrectedAltitude, -4, 0.01);
    EXPECT_LT(golden.MorningStart.Azimuth, 180);
    EXPECT_GT(golden.MorningFinish.Azimuth, 180);
    EXPECT_EQ(golden.EveningStart.Jd, 0);
    EXPECT_EQ(golden.EveningFinish.Jd, 0);
    const auto blue = SunObjectCalculator::BlueHour(sun, day, tromso);
    // Exact, because the blue hour must end with the very date at which the golden one begins,
    // without a gap or an overlap.
    EXPECT_EQ(blue.MorningFinish.Jd, golden.MorningStart.Jd);
    EXPECT_LT(blue.EveningStart.Jd, blue.EveningFinish.Jd);
}

TEST_F(Light, TheSunsDay) {
    const struct {
        const char* zone;
        double latitude, longitude, midnight;
        double rise, set, transit;
    } cases[] = {
        {"Europe/London", 51.5074, -0.1278, PlannerSky::Utc(2024, 6, 19, 23), PlannerSky::Utc(2024, 6, 20, 3, 43),
         PlannerSky::Utc(2024, 6, 20, 20, 21), PlannerSky::Utc(2024, 6, 20, 12, 2)},
        // The clocks are put forward between midnight and sunrise.
        {"Europe/Paris", 48.8566, 2.3522, PlannerSky::Utc(2024, 3, 30, 23), PlannerSky::Utc(2024, 3, 31, 5, 30),
         PlannerSky::Utc(2024, 3, 31, 18, 21), PlannerSky::Utc(2024, 3, 31, 11, 55)},
        {"Europe/Oslo", 70, 18.96, PlannerSky::Utc(2024, 6, 20, 22), 0, 0, PlannerSky::Utc(2024, 6, 21, 10, 46)},
        {"Europe/Oslo", 70, 18.96, PlannerSky::Utc(2024, 12, 20, 23), 0, 0, PlannerSky::Utc(2024, 12, 21, 10, 42)},
    };
    for (const auto& c : cases) {
        const LocationService::Location place(c.latitude, c.longitude, 0);
        // The 0.4 day is 9.6 hours, and StartOfDay must undo them. For Paris that is 10:36 in
        // summer time, while the day began in winter time: midnight is 23:00 UTC, and the offset
        // in force at 10:36 would give 22:00.
        const SkyParams day(TimeUtils::StartOfDay(c.midnight + 0.4, Zone(c.zone)), place, Zone(c.zone));
        EXPECT_EQ(day.Jd, c.midnight);
        const RiseSetData data = SunObjectCalculator::RiseSet(sun, day, PlanetNavigator(sky.earth, place));
        EXPECT_NEAR(data.Rise, c.rise, Minute) << c.zone;
        EXPECT_NEAR(data.Set, c.set, Minute) << c.zone;
        // MaxAltitude holds the date of the greatest altitude, not the altitude.
        EXPECT_NEAR(data.MaxAltitude, c.transit, Minute) << c.zone;
    }
}

// Paris, by an ephemeris library.
TEST_F(Light, TheMoonTakesItsPartOfTheNight) {
    const PlanetNavigator navigator = sky.At(48.8566, 2.3522);
    const auto dark = [&](double now) {
        return SunObjectCalculator::TotalDarkness(sun, *sky.moon, {now, {48.8566, 2.3522, 0}, Zone("Europe/Paris")},
                                                  navigator);
    };
    // New: the whole night, also when asked after midnight.
    for (const double now : {PlannerSky::Utc(2024, 3, 10, 15), PlannerSky::Utc(2024, 3, 11, 2)}) {
        const auto night = dark(now);
        ASSERT_TRUE(night);
        // The night is the same for both questions: at 2:00 UTC it still has its start on the
        // evening before, not the start of the night to come.
        EXPECT_NEAR(night->Start.Jd, PlannerSky::Utc(2024, 3, 10, 19, 34), Minute);
        EXPECT_NEAR(night->End.Jd, PlannerSky::Utc(2024, 3, 11, 4, 26), Minute);
    }
    // It sets at a quarter past one.
    const auto half = dark(PlannerSky::Utc(2024, 3, 15, 20));
    ASSERT_TRUE(half);
    // Here the darkness begins with the setting of the Moon instead of the end of twilight, and
    // ends with the dawn as usual.
    EXPECT_NEAR(half->Start.Jd, PlannerSky::Utc(2024, 3, 16, 1, 14), Minute);
    EXPECT_NEAR(half->End.Jd, PlannerSky::Utc(2024, 3, 16, 4, 15), Minute);
    // Full.
    EXPECT_FALSE(dark(PlannerSky::Utc(2024, 3, 25, 20)));
    // It has risen before midnight and taken the rest.
    EXPECT_TRUE(dark(PlannerSky::Utc(2024, 3, 28, 20)));
    // The dark hours lay between dusk and moonrise. Half past eleven UTC is after midnight in
    // Paris: that stretch is over, and the answer is none rather than a past one.
    EXPECT_FALSE(dark(PlannerSky::Utc(2024, 3, 28, 23, 30)));

    // Far north a new Moon stays down for days in winter, and a full one up.
    const PlanetNavigator tromso = sky.At(69.65, 18.96);
    const auto night = [&](int day) {
        const SkyParams now(PlannerSky::Utc(2024, 12, day, 12), {69.65, 18.96, 0}, Zone("Europe/Oslo"));
        return SunObjectCalculator::TotalDarknessTimePeriod(sun, *sky.moon, now, tromso);
    };
    // The Moon is full on 15 December and does not set, so a Sun below -18 degrees is not enough.
    EXPECT_FALSE(night(15));
    const auto whole = night(1);
    ASSERT_TRUE(whole);
    for (const double end : {whole->StartJd, whole->EndJd}) {
        // SunlightPhaseAltitude gives the distance of the Sun from the altitude passed in, so 0
        // means exactly -18: twilight alone bounds this night.
        EXPECT_NEAR(SunlightPhaseCalculator::SunlightPhaseAltitude(sun, end, tromso, -18), 0, 0.001);
    }
}

}  // namespace
}  // namespace Tovu::Sky
