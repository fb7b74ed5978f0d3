/*
 * Checks the rows that the sky data providers compute, against almanac figures and against rules
 * that rows have to keep. Open sets the place and the clock, makes the provider for a kind and
 * recalculates it; the tests then read rows through GetData. A row begins with the moment it
 * starts at and ends with the moment at which the next one starts, with its figures between.
 * Moments are Julian dates, lengths are parts of a day, and a moment of 0 stands for an event that
 * does not happen.
 */
#include <cmath>
#include <string>

#include "app/core/test/CoreFixture.h"
#include "app/core/test/Days.h"
#include "app/tables/ISkyDataProvider.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

constexpr double kDay = 24, kNone = -99;

struct Observer {
    const char* zone;
    double latitude;
    double longitude;
};
constexpr Observer kFunchal{"Atlantic/Madeira", 32.65, -16.92};
constexpr Observer kBerlin{"Europe/Berlin", 52.52, 13.4};
constexpr Observer kDelhi{"Asia/Kolkata", 28.61, 77.21};
constexpr Observer kLongyearbyen{"Arctic/Longyearbyen", 78.22, 15.65};

class RowSourceTest : public CoreTest {
protected:
    // Sets the place before midnight is worked out, because the start of the day depends on the
    // zone. Each call moves midnight, so Clock measures from the day that was opened last.
    std::unique_ptr<ISkyDataProvider> Open(TableKind kind, const Observer& at, int year, int month, int day,
                                           double hour = 12) {
        Place().SetCurrentLocation({at.latitude, at.longitude, 0, at.zone, LocationService::Location::Type::User});
        midnight = TimeUtils::StartOfDay(year, month, day, Place().TimeZone());
        Time().SetJd(midnight + hour * Hour);
        auto rows = MakeSkyDataProvider(kind);
        rows->Recalculate();
        return rows;
    }
    // In hours since midnight.
    double Clock(double jd) const { return jd == 0 ? kNone : (jd - midnight) / Hour; }
    // A minute is added so that a start that rounding has put just before midnight still gets its
    // own date and not the one before.
    std::string Date(double jd) const {
        const Astronomy::AstroDate date(jd + Minute, Place().TimeZone());
        return std::to_string(date.month) + "-" + std::to_string(date.day);
    }

    double midnight = 0;
};

constexpr double At(int hour, int minute, int second = 0) {
    return hour + minute / 60.0 + second / 3600.0;
}

// As an almanac has it for the first row, in hours after midnight; lengths in hours too. It leaves out how the air
// lifts the Sun at 4 degrees below the horizon, which is a good minute.
TEST_F(RowSourceTest, DaysAgreeWithAnAlmanac) {
    using enum TableKind;
    const struct {
        const char* what;
        TableKind kind;
        Observer place;
        int month, day;
        std::vector<double> times;  // by cell, after the date
    } cases[] = {
        {"sun", Sun_DayInfo, kFunchal, 7, 17, {At(7, 11, 59), At(21, 15, 27)}},
        {"golden hour",
         Sun_GoldenHour,
         kFunchal,
         7,
         17,
         {At(6, 55, 2), At(7, 47, 25), At(0, 52, 23), At(20, 40, 4), At(21, 32, 22), At(0, 52, 18)}},
        {"blue hour",
         Sun_BlueHour,
         kFunchal,
         7,
         17,
         {At(6, 44, 9), At(6, 55, 2), At(0, 10, 53), At(21, 32, 22), At(21, 43, 14), At(0, 10, 52)}},
        {"civil", Sun_CivilTwilight, kFunchal, 7, 17, {At(6, 44, 9), At(21, 43, 14)}},
        {"nautical", Sun_NauticalTwilight, kFunchal, 7, 17, {At(6, 10, 20), At(22, 16, 57)}},
        {"astronomical", Sun_AstronomicalTwilight, kFunchal, 7, 17, {At(5, 34, 4), At(22, 53, 6)}},
        {"core", MilkyWay_DayInfo, kFunchal, 7, 17, {At(19, 35, 57), At(4, 51, 48)}},
        {"core in the dark",
         MilkyWay_Visibility,
         kFunchal,
         7,
         17,
         {At(22, 53, 6), kDay + At(4, 47, 52), At(5, 54, 46)}},
        // Of the night to come, though the one before is as long.
        {"core before dawn",
         MilkyWay_Visibility,
         kDelhi,
         3,
         10,
         {kDay + At(2, 4, 49), kDay + At(5, 17, 27), At(3, 12, 38)}},
        {"half an hour", Sun_DayInfo, kDelhi, 3, 10, {At(6, 36, 48), At(18, 26, 29)}},
        {"no dark night", Sun_AstronomicalTwilight, kBerlin, 7, 17, {kNone, kNone}},
        {"no dark night for the core", MilkyWay_Visibility, kBerlin, 7, 17, {kNone, kNone, 0}},
        {"polar day", Sun_DayInfo, kLongyearbyen, 6, 21, {kNone, kNone, 24, 0}},
        {"polar day", Sun_GoldenHour, kLongyearbyen, 6, 21, {kNone, kNone, -1 / Hour, kNone, kNone, -1 / Hour}},
        {"polar night", Sun_DayInfo, kLongyearbyen, 12, 21, {kNone, kNone, 0, 0}},
        {"polar night", Sun_NauticalTwilight, kLongyearbyen, 12, 21, {At(10, 58, 7), At(12, 52, 44)}},
    };
    for (const auto& c : cases) {
        const auto data = Open(c.kind, c.place, 2026, c.month, c.day)->GetData(0);
        // Two more than the expected figures: the date in front, and the start of the next row at
        // the end.
        ASSERT_GE(data.size(), c.times.size() + 2) << c.what;
        for (std::size_t i = 0; i < c.times.size(); ++i) {
            const double value = data[i + 1];
            // Julian dates of 2026 lie near 2.46 million, so a value above 1e6 is a moment and a
            // smaller one a length in days. A 0 can be either: where kNone is expected it is read
            // as a missing moment, elsewhere as a length of nothing.
            const double hours = value > 1e6 || c.times[i] == kNone ? Clock(value) : value / Hour;
            EXPECT_NEAR(hours, c.times[i], 1.3 / 60) << c.what << ", cell " << i + 1;
        }
    }
}

TEST_F(RowSourceTest, TheMoonAgreesWithAnAlmanac) {
    const auto rows = Open(TableKind::Moon_DayInfo, kFunchal, 2026, 7, 17);
    const auto first = rows->GetData(0), second = rows->GetData(1);
    EXPECT_NEAR(Clock(first[2]), At(10, 32, 37), 1 / 60.0);
    EXPECT_NEAR(Clock(first[3]), At(23, 33, 58), 1 / 60.0);
    EXPECT_NEAR(first[4], 14.2, 0.2);
    // Still counted from the midnight of the first row, hence a day more. After the set at 23:34
    // on the 17th there is none on the 18th, which gives the 0 below.
    EXPECT_NEAR(Clock(second[2]), kDay + At(11, 36, 59), 1 / 60.0);
    EXPECT_EQ(second[3], 0);
    EXPECT_NEAR(second[4], 23.1, 0.2);
    // Once a month a day goes by in which the Moon does not pass the meridian.
    for (int i = 0; i < 40; ++i) {
        const auto row = rows->GetData(i);
        EXPECT_GE(row[4], 0) << i;
        EXPECT_LE(row[4], 100) << i;
    }
}

TEST_F(RowSourceTest, TenMinutesApartTheSkyStandsWhereAnAlmanacHasIt) {
    const struct {
        TableKind kind;
        double altitude, azimuth, tolerance;
    } cases[] = {{TableKind::Sun_CurrentInfo, 58.18, 102.71, 0.02},
                 // Seen from the ground and not from the Earth's centre.
                 {TableKind::Moon_CurrentInfo, 16.71, 90.92, 0.05},
                 {TableKind::MilkyWay_CurrentInfo, -85.30, 319.64, 0.1}};
    for (const auto& c : cases) {
        const auto rows = Open(c.kind, kFunchal, 2026, 7, 17);
        const auto noon = rows->GetData(rows->NearestRow());
        EXPECT_NEAR(Clock(noon.front()), 12, 1e-6);
        EXPECT_NEAR(Clock(noon.back()), At(12, 10), 1e-6);
        EXPECT_NEAR(noon[1], c.altitude, c.tolerance) << Name(c.kind);
        // Close to the zenith or the nadir a small shift on the sky is a large one in azimuth: at
        // an altitude of -85.30 a degree of azimuth spans about 0.08 degrees. Hence the wider
        // tolerance.
        EXPECT_NEAR(noon[2], c.azimuth, 5 * c.tolerance) << Name(c.kind);
    }
    const auto core = Open(TableKind::MilkyWay_CurrentInfo, kFunchal, 2026, 7, 17);
    // This table has six rows an hour and none for events, so 6 * 12 is the row of noon and 6 * 23
    // that of 23:00.
    EXPECT_LT(core->GetData(6 * 12)[3], 0) << "below the ground at noon";
    EXPECT_GT(core->GetData(6 * 23)[3], 0) << "in the dark";
}

TEST_F(RowSourceTest, ADayOfTheSunHoldsAllThatHappensBetweenItsMidnights) {
    // Marks are the rows of ten minutes: 24 * 6 = 144 on a plain day, 138 and 150 where the clocks
    // change. Events add a row each, so the summer day has 144 + 13 = 157.
    const struct {
        const char* what;
        Observer place;
        int month, day, marks, events;
    } cases[] = {
        {"summer", kFunchal, 7, 17, 144, 13},
        {"polar day", kLongyearbyen, 6, 21, 144, 1},
        {"23 hours", kBerlin, 3, 29, 138, 13},
        {"25 hours", kBerlin, 10, 25, 150, 13},
    };
    for (const auto& c : cases) {
        const auto rows = Open(TableKind::Sun_CurrentInfo, c.place, 2026, c.month, c.day);
        EXPECT_EQ(rows->Count(), c.marks + c.events) << c.what;
        // Walks the rows as a chain: each has to begin exactly where the one before ended, from
        // midnight to midnight, and none may be empty.
        double before = midnight;
        for (int i = 0; i < rows->Count(); ++i) {
            const auto row = rows->GetData(i);
            EXPECT_EQ(row.front(), before) << c.what << ", row " << i;
            EXPECT_GT(row.back(), row.front()) << c.what << ", row " << i;
            before = row.back();
        }
        EXPECT_EQ(before, TimeUtils::StartOfNextDay(midnight, Place().TimeZone())) << c.what;
        EXPECT_EQ(rows->JD2(), before) << c.what;
    }
}

// The twilight of May 14 ends at 0:17, and that of May 15 on the date after.
TEST_F(RowSourceTest, ALateDuskStandsInTheDayOfItsTime) {
    const auto rows = Open(TableKind::Sun_CurrentInfo, kBerlin, 2026, 5, 15);
    int found = 0;
    for (int i = 0; i < rows->Count(); ++i) {
        if (rows->GetEventType(i) != SkyEventType::AstronomicalTwilightEveningEnd) continue;
        ++found;
        EXPECT_NEAR(Clock(rows->GetData(i).front()), At(0, 17, 18), 1.0 / 60);
    }
    EXPECT_EQ(found, 1);
}

TEST_F(RowSourceTest, TheMoonMayRiseTwiceADay) {
    // So far north the rise can come earlier from day to day, and two rises less than 24 hours
    // apart fit between the same midnights.
    const auto rows = Open(TableKind::Moon_CurrentInfo, {"Europe/Oslo", 69.65, 18.96}, 2026, 7, 5);
    int rises = 0;
    for (int i = 0; i < rows->Count(); ++i) rises += rows->GetEventType(i) == SkyEventType::Rise;
    EXPECT_EQ(rises, 2);
}

TEST_F(RowSourceTest, TheNearestRowHoldsTheClock) {
    // 11.99 and 12.0 lie on either side of the edge between two rows, the others at the ends of
    // the day. A row owns its beginning but not its end.
    for (const double hour : {0.0, 11.99, 12.0, 23.99}) {
        const auto rows = Open(TableKind::Moon_CurrentInfo, kFunchal, 2026, 7, 17, hour);
        const auto row = rows->GetData(rows->NearestRow());
        EXPECT_LE(row.front(), Time().Jd()) << hour;
        EXPECT_GT(row.back(), Time().Jd()) << hour;
    }
    // The clock has gone on to another day.
    const auto rows = Open(TableKind::Sun_CurrentInfo, kFunchal, 2026, 7, 17);
    Time().SetJd(Time().Jd() + 3);
    // The rows were not recalculated, so a clock beyond them is held at the last one.
    EXPECT_EQ(rows->NearestRow(), rows->Count() - 1);
}

TEST_F(RowSourceTest, AChosenTimeHasItsOwnRow) {
    for (const int year : {-994, 2026, 3999}) {
        const auto rows = Open(TableKind::MilkyWay_CurrentInfo, kFunchal, year, 7, 17);
        for (int i = 0; i < 144; ++i) {
            // Row i begins at i / 6 hours and i % 6 * 10 minutes: 75 is 12:30. A moment made from
            // the calendar can miss the start of its row by a rounding error and has to find that
            // row all the same.
            Time().SetJd(Astronomy::AstroDate(year, 7, 17, i / 6, i % 6 * 10, 0, Place().TimeZone()).JulianDate());
            EXPECT_EQ(rows->NearestRow(), i) << year;
        }
    }
}

TEST_F(RowSourceTest, HalfAYearHasEachDateOnce) {
    // Half a year runs to the same day six months on, or to the last of a shorter month: from 31
    // August 2026 it is 181 days to 28 February, and a year later 182 to 29 February 2028. The day
    // it runs to has no row of its own.
    const struct {
        Observer place;
        int year, month, day, count;
    } cases[] = {
        {kBerlin, 2026, 1, 15, 181}, {kBerlin, 2026, 8, 31, 181}, {kFunchal, 2027, 8, 31, 182},
        {kDelhi, 2026, 3, 10, 184},  {kDelhi, 2026, 8, 31, 181},
    };
    for (const auto& c : cases) {
        const auto rows = Open(TableKind::Sun_DayInfo, c.place, c.year, c.month, c.day);
        EXPECT_EQ(rows->Count(), c.count);
        for (int i = 0; i < rows->Count(); ++i) {
            const auto row = rows->GetData(i);
            const Astronomy::AstroDate expected =
                Astronomy::AstroDate(c.year, c.month, c.day, Place().TimeZone()).AddDays(i);
            EXPECT_EQ(Date(row.front()), Date(expected.JulianDate())) << i;
            EXPECT_NEAR(row.front(), expected.JulianDate(), 1e-6) << i;
            // i + 1 reaches Count(), so GetData has to answer for the day behind the last row,
            // too.
            EXPECT_EQ(row.back(), rows->GetData(i + 1).front()) << i;
            // From one day to the next it grows and shrinks by minutes, also where the clocks are changed.
            EXPECT_LT(std::abs(row[4]), 5 * Minute) << i;
        }
    }
}

TEST_F(RowSourceTest, RowsStayWhileTheClockMovesAmongThem) {
    const auto rows = Open(TableKind::Sun_DayInfo, kBerlin, 2026, 7, 17);
    const double last = rows->GetData(rows->Count() - 1).front();
    EXPECT_EQ(rows->JD1(), midnight);
    // In a table of days JD2 is the start of the last row; in a table of one day it is that row's
    // end.
    EXPECT_EQ(rows->JD2(), last);
    Time().SetJd(rows->GetData(5)[1]);
    EXPECT_EQ(rows->GetData(0).front(), midnight);
    EXPECT_EQ(rows->NearestRow(), 0);
}

}  // namespace
}  // namespace Tovu::Quenvar::UI::Tables
