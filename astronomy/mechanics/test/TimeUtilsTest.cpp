/*
 * Checks the start of a minute, hour, day, month or year around a Julian date in a time zone, and
 * also zone offsets, the present moment, Unix time and the first day of the week. Many expected
 * moments are written in UTC, so that they do not lean on the zone under test. Tests that need a
 * known present or device zone use the fixture, which sets the global clock and resets the globals
 * afterwards.
 */
#include "astronomy/mechanics/time/TimeUtils.h"

#include <gtest/gtest.h>

#include "engine/base/Global.h"

namespace Tovu::TimeUtils {
namespace {

using Astronomy::AstroDate;

const AstronomyTimeZoneInfo Utc = AstronomyTimeZoneInfo::Utc();

AstronomyTimeZoneInfo Zone(const char* id) {
    return AstronomyTimeZoneInfo::FindSystemTimeZoneById(id).value();
}

struct TimeUtilsWithClock : testing::Test {
    // Without the reset, the clock and zone set by one test would still hold in the next.
    ~TimeUtilsWithClock() override { Engine::ResetGlobals(); }
    static void SetNow(const AstroDate& date) {
        Engine::Global<Engine::Clock>().SetFixedStep(1);
        Engine::Global<Engine::Clock>().SetUtc(AstroDate::Convert(date).value());
    }
};

TEST(TimeUtils, ZonesOfTheDatabase) {
    const double summer = AstroDate(2025, 7, 1, Utc).JulianDate();
    EXPECT_EQ(LocalZoneHour(summer, Zone("Asia/Kathmandu")), 5.75);
    EXPECT_EQ(LocalZoneHour(summer, Zone("America/St_Johns")), -2.5);
    // 180 days after 1 July is 28 December, so the same zone must now give its winter offset.
    EXPECT_EQ(LocalZoneHour(summer + 180, Zone("America/St_Johns")), -3.5);
    EXPECT_EQ(LocalZoneHour(AstroDate(2100, 7, 1, Utc).JulianDate(), Zone("Europe/Berlin")), 2);
    // Before standard time Berlin has its local mean time, 53 minutes 28 seconds ahead of UTC.
    // Offsets are whole minutes, so 53 of 60 remain.
    EXPECT_EQ(LocalZoneHour(AstroDate(-500, 7, 1, Zone("Europe/Berlin"))), 53.0 / 60);
    EXPECT_EQ(Zone("Europe/Berlin"), Zone("Europe/Berlin"));
    EXPECT_FALSE(AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Nowhere"));
}

TEST(TimeUtils, StartsInTheObserversZone) {
    // Julian dates turn at noon: .5 is 0:00 UTC and .375 is 21:00 UTC, which is midnight in
    // Nairobi, three hours ahead.
    EXPECT_EQ(StartOfDay(2460000.4, Zone("Africa/Nairobi")), 2460000.375);
    EXPECT_EQ(StartOfDay(2460000.5, Utc), 2460000.5);
    EXPECT_EQ(StartOfDay(2460000.4999, Utc), 2459999.5);
    // This is already 4:30 UTC on 1 April, so a month taken from the UTC date would be wrong by
    // one.
    const double march = AstroDate(2025, 3, 31, 23, 30, 0, Zone("America/Bogota")).JulianDate();
    EXPECT_EQ(StartOfMonth(march, Zone("America/Bogota")), AstroDate(2025, 3, 1, 5, 0, 0, Utc).JulianDate());
    EXPECT_EQ(StartOfYear(march, Zone("America/Bogota")), AstroDate(2025, 1, 1, 5, 0, 0, Utc).JulianDate());
    // Kathmandu is 5:45 ahead and shows 10:15. Its hour began at 10:00, which is 4:15 UTC and not
    // a full hour there.
    EXPECT_EQ(StartOfHour(march, Zone("Asia/Kathmandu")), AstroDate(2025, 4, 1, 4, 15, 0, Utc).JulianDate());
}

// Whatever the clocks do, a day begins before its moments and after those of the day before.
TEST(TimeUtils, DaysBeginOnceWhereClocksChangeAtMidnight) {
    // Each change is the UTC moment at which the clocks jump. In four cases 0:00 is skipped and
    // the day begins at 1:00; in Havana's November and in Amman 1:00 goes back to 0:00, so
    // midnight comes twice and only the first may count.
    const struct {
        const char* zone;
        AstroDate change;
    } cases[] = {
        {"America/Santiago", {2025, 9, 7, 4, 0, 0, Utc}}, {"America/Havana", {2025, 3, 9, 5, 0, 0, Utc}},
        {"America/Havana", {2025, 11, 2, 5, 0, 0, Utc}},  {"Asia/Amman", {2021, 10, 28, 22, 0, 0, Utc}},
        {"Asia/Beirut", {2025, 3, 29, 22, 0, 0, Utc}},    {"Atlantic/Azores", {2025, 3, 30, 1, 0, 0, Utc}},
    };
    for (const auto& [id, change] : cases) {
        const AstronomyTimeZoneInfo zone = Zone(id);
        // Covers 25 hours on either side of the change. The extra half minute keeps the samples
        // off the change and off the full hours.
        for (int minutes = -1500; minutes <= 1500; minutes += 5) {
            const double jd = change.AddMinutes(minutes + 0.5).JulianDate();
            const double start = StartOfDay(jd, zone);
            ASSERT_LE(start, jd) << id << minutes;
            ASSERT_EQ(AstroDate(start, zone).day, AstroDate(jd, zone).day) << id << minutes;
            // 1e-5 days is a little under a second: enough to step out of the day, and far above
            // the rounding of a Julian date.
            ASSERT_NE(AstroDate(start - 1e-5, zone).day, AstroDate(jd, zone).day) << id << minutes;
            ASSERT_EQ(StartOfDay(start, zone), start) << id << minutes;
            const double next = StartOfNextDay(jd, zone);
            ASSERT_GT(next, jd) << id << minutes;
            ASSERT_EQ(StartOfDay(next - 1e-5, zone), start) << id << minutes;
            ASSERT_EQ(StartOfPreviousDay(next, zone), start) << id << minutes;
        }
    }
}

// Those that moved to the other side of the date line.
TEST(TimeUtils, ASkippedDayIsNoNeighbour) {
    const struct {
        const char* zone;
        AstroDate before, after;
    } cases[] = {{"Pacific/Apia", {2011, 12, 29, {}}, {2011, 12, 31, {}}},
                 {"Pacific/Kwajalein", {1993, 8, 20, {}}, {1993, 8, 22, {}}}};
    // The bindings are copies, so the zone can be filled in here although the table is const.
    // Samoa had no 30 December 2011 and Kwajalein no 21 August 1993, hence the neighbours lie two
    // dates apart.
    for (auto [id, before, after] : cases) {
        before.timeZone = after.timeZone = Zone(id);
        EXPECT_EQ(StartOfNextDay(before.JulianDate(), before.timeZone), after.JulianDate()) << id;
        EXPECT_EQ(StartOfPreviousDay(after.JulianDate() + 0.4, after.timeZone), before.JulianDate()) << id;
    }
}

TEST(TimeUtils, ARepeatedHourBeginsTwice) {
    const AstronomyTimeZoneInfo berlin = Zone("Europe/Berlin");
    // Both passes read 2:30:10 in Berlin, so only UTC fields can tell them apart. The hours begin
    // at 0:00 and 1:00 UTC, each 1810 seconds earlier.
    const AstroDate firstPass(2025, 10, 26, 0, 30, 10, Utc);
    const AstroDate secondPass(2025, 10, 26, 1, 30, 10, Utc);
    for (const AstroDate& date : {firstPass, secondPass}) {
        EXPECT_EQ(AstroDate(date.JulianDate(), berlin).hour, 2);
        EXPECT_EQ(AstroDate(StartOfHour(date.JulianDate(), berlin), Utc), date.AddSeconds(-1810));
        EXPECT_EQ(AstroDate(StartOfMinute(date.JulianDate(), berlin), Utc), date.AddSeconds(-10));
    }
}

TEST_F(TimeUtilsWithClock, NowIsTheClocks) {
    // The clocks went forward in the night: at 10:00 nine hours have passed.
    const AstronomyTimeZoneInfo berlin = Zone("Europe/Berlin");
    // 10:00 summer time is 8:00 UTC, while the day began on winter time, at 23:00 UTC of the 29th.
    const AstroDate now(2025, 3, 30, 10, 0, 0, berlin);
    SetNow(now);
    EXPECT_EQ(AstroDate(GetNowJD(), Utc), now);
    EXPECT_EQ(GetNowHour(berlin), 9);
    EXPECT_EQ(StartOfToday(berlin), AstroDate(2025, 3, 29, 23, 0, 0, Utc).JulianDate());
}

TEST_F(TimeUtilsWithClock, TheDevicesZoneIsReadEachTime) {
    // Two zones in turn, because a zone remembered from the first round would fail the second.
    for (const char* id : {"Asia/Tokyo", "Europe/Berlin"}) {
        Engine::Global<Engine::Clock>().SetTimeZone(id);
        EXPECT_EQ(CurrentTimeZoneName(), id);
        EXPECT_EQ(AstronomyTimeZoneInfo::Local(), Zone(id));
    }
    Engine::Global<Engine::Clock>().SetTimeZone("");
    EXPECT_EQ(AstronomyTimeZoneInfo::Local(), Utc);
}

TEST(TimeUtils, LocalDateIsWhatTheClocksShow) {
    using std::chrono::local_days;
    // 2460000.4 is 21:36 UTC on 24 February, hence 0:36 on the 25th in Nairobi.
    const auto shown = LocalDate(2460000.4, Zone("Africa/Nairobi"));
    ASSERT_TRUE(shown);
    EXPECT_EQ(*shown, local_days(std::chrono::year(2023) / 2 / 25) + std::chrono::minutes(36));
    EXPECT_FALSE(LocalDate(AstroDate(-100, 1, 1, Utc)));
}

TEST(TimeUtils, UnixTime) {
    using std::chrono::milliseconds;
    EXPECT_EQ(ConvertToUnixTimestamp(Engine::Clock::TimePoint(milliseconds(999))), 0);
    // Seconds are rounded down, not towards zero, which would give 0 here.
    EXPECT_EQ(ConvertToUnixTimestamp(Engine::Clock::TimePoint(milliseconds(-500))), -1);
    EXPECT_EQ(AstroDate::Convert(ConvertFromUnixTimestamp(1e9 + 0.25)).ToString(), "2001.09.09 01:46:40:250 UTC");
}

TEST(TimeUtils, FirstDayOfWeek) {
    // Days count from Sunday as 0, as in AstroDate::DayOfWeek: Monday is 1 and Saturday 6.
    EXPECT_EQ(FirstDayOfWeek("en_US"), 0);
    EXPECT_EQ(FirstDayOfWeek("de_DE"), 1);
    EXPECT_EQ(FirstDayOfWeek("ar_EG"), 6);
}

}  // namespace
}  // namespace Tovu::TimeUtils
