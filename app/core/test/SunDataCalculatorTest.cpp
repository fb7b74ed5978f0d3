/*
 * Compares the Sun calculator with printed times and with cases where a simple day breaks down:
 * polar day and night, the poles, and twilight that lasts through midnight. RiseSet and DayLength
 * describe one date, ShortEventsData lists its events in order of time, and LongEventsData finds
 * equinoxes and solstices grouped by type. GoldenHour, BlueHour and LightPhase give the morning
 * and evening ends of a light, and neighbouring days must agree on the light they share. Lengths
 * are fractions of a day, so 1 means a Sun that does not set.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "app/core/calculators/SunDataCalculator.h"
#include "app/core/test/Days.h"
#include "sky/model/frames/SkyObjectCalculator.h"

namespace Tovu::Quenvar {
namespace {

class Sun : public testing::Test {
protected:
    const BasicSunDataCalculator sun;

    // Joins the names of the day's events in their order, each followed by a space; expected texts
    // therefore end with one too.
    std::string Events(const SkyParams& day) const {
        std::string names;
        for (const EventData& event : sun.ShortEventsData(day)) names += std::string(Name(event.Type)) + " ";
        return names;
    }
};

TEST_F(Sun, RisesAndSetsAsPrinted) {
    const struct {
        int month, day;
        // Hours on the local clock: 9 + 53 / 60.0 is 9:53. They are added to the midnight of the
        // day below.
        double rise, transit, set;
    } cases[] = {
        {1, 1, 9 + 53 / 60.0, 13 + 31 / 60.0, 17 + 10 / 60.0},
        {6, 21, 4 + 49 / 60.0, 13.5, 22 + 11 / 60.0},
    };
    for (const auto& c : cases) {
        const SkyParams day = Day("Asia/Novosibirsk", 55, 83, 2020, c.month, c.day);
        const RiseSetData data = sun.RiseSet(day);
        EXPECT_NEAR(data.Rise, day.Jd + c.rise * Hour, 2 * Minute);
        // MaxAltitude is the time of the highest Sun, not its height.
        EXPECT_NEAR(data.MaxAltitude, day.Jd + c.transit * Hour, 2 * Minute);
        EXPECT_NEAR(data.Set, day.Jd + c.set * Hour, 2 * Minute);
        EXPECT_NEAR(sun.DayLength(day), (c.set - c.rise) * Hour, 3 * Minute);
    }
    const SkyParams winter = Day("Asia/Novosibirsk", 55, 83, 2020, 1, 15);
    EXPECT_NEAR(sun.DayLengthIncreasing(winter), 2.6 * Minute, 0.5 * Minute);
}

TEST_F(Sun, EventsOfADayComeInOrder) {
    EXPECT_EQ(Events(Day("Europe/Paris", 48.86, 2.35, 2024, 3, 20)),
              "AstronomicalTwilightMorningBegin NauticalTwilightMorningBegin CivilTwilightMorningBegin "
              "BlueHourMorningEnd Rise GoldenHourMorningEnd Transit GoldenHourEveningBegin Set BlueHourEveningBegin "
              "CivilTwilightEveningEnd NauticalTwilightEveningEnd AstronomicalTwilightEveningEnd ");
    // Never as dark as -12 degrees.
    const std::string june = Events(Day("Asia/Novosibirsk", 55, 83, 2020, 6, 21));
    // At midnight the Sun is 90 - 55 - 23.44 = 11.56 degrees below the horizon: past the 6 of
    // civil twilight, but short of the 12 at which the nautical one ends.
    EXPECT_EQ(june.find("Astronomical"), std::string::npos);
    EXPECT_EQ(june.find("Nautical"), std::string::npos);
    EXPECT_NE(june.find("CivilTwilightEveningEnd"), std::string::npos);

    const SkyParams polarDay = Day("Europe/Oslo", 78.2, 15.6, 2024, 6, 21);
    EXPECT_EQ(Events(polarDay), "Transit ");
    EXPECT_EQ(sun.DayLength(polarDay), 1);
    const SkyParams polarNight = Day("Europe/Oslo", 78.2, 15.6, 2024, 12, 21);
    // At noon the Sun is 11.64 degrees below the horizon: it passes -12 but not -6, so nautical
    // twilight begins and ends while the civil one is absent.
    EXPECT_EQ(Events(polarNight),
              "AstronomicalTwilightMorningBegin NauticalTwilightMorningBegin Transit NauticalTwilightEveningEnd "
              "AstronomicalTwilightEveningEnd ");
    EXPECT_EQ(sun.DayLength(polarNight), 0);
}

TEST_F(Sun, TheLastNightOfSpringEndsTheFirstShortOne) {
    // One hour of night is left on May 9. Two days later there is none, and the length must be
    // exactly 1, though no rise or set marks the day.
    EXPECT_NEAR(sun.DayLength(Day("Asia/Yakutsk", 71.64, 128.87, 2024, 5, 9)), 23 * Hour, Hour / 2);  // Tiksi
    EXPECT_EQ(sun.DayLength(Day("Asia/Yakutsk", 71.64, 128.87, 2024, 5, 11)), 1);
    EXPECT_GT(sun.DayLengthIncreasing(Day("Europe/Oslo", 69.65, 18.96, 2026, 5, 18)), 0);  // it had set at 0:26
}

TEST_F(Sun, RisesAndSetsOnceAYearAtThePoles) {
    const struct {
        double latitude;
        int month;
        bool rises;
    } cases[] = {{90, 3, true}, {90, 9, false}, {-90, 3, false}, {-90, 9, true}};
    for (const auto& c : cases) {
        int found = 0;
        for (int day = 15; day <= 30; ++day) {
            // Directions lose their meaning at the pole, but longitude 15 still fixes noon one
            // hour before 12:00 UTC. The 17 minutes allowed below cover the equation of time.
            const SkyParams pole = Day("UTC", c.latitude, 15, 2024, c.month, day);
            const RiseSetData data = sun.RiseSet(pole);
            // Where the Sun rises in this month no set may appear, and the other way round.
            EXPECT_EQ(c.rises ? data.Set : data.Rise, 0) << c.latitude << " " << c.month << " " << day;
            // Adds 1 for a day with either event, as the comparison is made before the addition.
            found += data.Rise + data.Set != 0;
            // The Sun is over the meridian by which the place is called.
            EXPECT_NEAR(data.MaxAltitude, pole.Jd + 11 * Hour, 17 * Minute);
        }
        EXPECT_EQ(found, 1) << c.latitude << " " << c.month;
    }
}

TEST_F(Sun, EquinoxesAndSolstices) {
    const auto events = sun.LongEventsData({Utc(2024, 3, 1), {}, {}}, 365);
    // Equinoxes come first, then solstices, so September stands before June.
    const std::pair<SkyEventType, double> expected[] = {
        {SkyEventType::SpringEquinox, Utc(2024, 3, 20, 3, 6)},
        {SkyEventType::AutumnalEquinox, Utc(2024, 9, 22, 12, 44)},
        {SkyEventType::SummerSolstice, Utc(2024, 6, 20, 20, 51)},
        {SkyEventType::WinterSolstice, Utc(2024, 12, 21, 9, 20)},
    };
    ASSERT_EQ(events.size(), std::size(expected));
    for (std::size_t i = 0; i < events.size(); ++i) {
        EXPECT_EQ(events[i].Type, expected[i].first);
        EXPECT_NEAR(events[i].Jd(), expected[i].second, Minute);
    }
    // A period that ends right behind the equinox.
    EXPECT_EQ(sun.LongEvents(Utc(2024, 3, 1), Utc(2024, 3, 20, 3, 8) - Utc(2024, 3, 1)).size(), 1u);
}

TEST_F(Sun, ShadowsGrowUntilTheLightIsTooLow) {
    const SkyParams day = Day("Europe/Paris", 48.86, 2.35, 2024, 3, 20);
    const auto shadowAt = [&](double altitude) {
        const auto above = [&](double jd) { return sun.PositionData({jd, day}).Altitude - altitude; };
        // Searches the first half of the day for the moment when the Sun climbs through the wanted
        // height, then asks for the shadow at that moment.
        return sun.ShadowLength({Sky::SkyObjectCalculator::NextCrossZeroTime(above, day.Jd, day.Jd + 0.5), day});
    };
    // The length is that of an object of height 1, 1 / tan(altitude): 1.732 at 30 degrees and
    // 57.29 at 1 degree.
    EXPECT_NEAR(shadowAt(30), 1.732, 0.001);
    EXPECT_NEAR(shadowAt(1), 57.29, 0.1);
    // Below a limit between 0.5 and 1 degree the result is 0 rather than a huge number, and below
    // the horizon it does not turn negative.
    EXPECT_EQ(shadowAt(0.5), 0);
    EXPECT_EQ(shadowAt(-30), 0);
}

// Oulu in June: the Sun sets, but never leaves the golden hour.
TEST_F(Sun, ALightThatLastsThroughMidnightHasBothEnds) {
    const SkyParams day = Day("Europe/Helsinki", 65.01, 25.47, 2026, 6, 21);
    const SkyParams next = Day("Europe/Helsinki", 65.01, 25.47, 2026, 6, 22);
    const auto light = sun.GoldenHour(day);
    // The light began on the evening before, so the morning start lies before the midnight of its
    // own day.
    EXPECT_LT(light.MorningStart.Jd, day.Jd - Hour);
    EXPECT_GT(light.MorningFinish.Jd, day.Jd + 4 * Hour);
    // The evening light of one day is the morning light of the next: both ends must be equal to
    // the last digit.
    EXPECT_EQ(light.EveningFinish.Jd, sun.GoldenHour(next).MorningFinish.Jd);
    EXPECT_EQ(light.EveningStart.Jd, sun.GoldenHour(next).MorningStart.Jd);
}

// Vorkuta keeps the time of Moscow: the middle of its night comes before eleven.
TEST_F(Sun, ALightOfTheMiddleOfTheNightMayEndBeforeMidnight) {
    const SkyParams day = Day("Europe/Moscow", 67.5, 64.04, 2026, 5, 10);
    const auto light = sun.BlueHour(day);
    EXPECT_NEAR(light.EveningStart.Jd, day.Jd + 21.8 * Hour, 2 * Minute);
    // From 21:48 to 23:30, around the lowest Sun at 22:39. The whole light falls on one date and
    // is counted as its evening.
    EXPECT_NEAR(light.EveningFinish.Jd, day.Jd + 23.5 * Hour, 3 * Minute);
    // It has already ended on the 10th, so the 11th must not report that end a second time.
    EXPECT_EQ(sun.BlueHour(Day("Europe/Moscow", 67.5, 64.04, 2026, 5, 11)).MorningFinish.Jd, 0);
    // Lists of two days have it once.
    std::vector<double> ends;
    for (const EventData& event : sun.ShortEventsData(day, 2)) {
        // The end keeps its morning name even though the clock shows 23:30. Ends before the start
        // of the day belong to the night before and are left out.
        if (event.Type == SkyEventType::BlueHourMorningEnd && event.Jd() > day.Jd) ends.push_back(event.Jd());
    }
    ASSERT_EQ(ends.size(), 1u);
    EXPECT_NEAR(ends[0], light.EveningFinish.Jd, Second);
}

TEST_F(Sun, LightPhasesGoOnFromEveningToEvening) {
    const SkyParams day = Day("Europe/Paris", 48.86, 2.35, 2024, 3, 20);
    const auto blue = sun.LightPhase(BasicSunDataCalculator::Light::BlueHour, day, 2.5);
    // A period of 2.5 days has three entries: a day that has begun counts in full, while a period
    // of exactly 3 gets no fourth.
    ASSERT_EQ(blue.size(), 3u);
    EXPECT_NEAR(blue[0].EveningFinish.Jd, Utc(2024, 3, 20, 18, 35), Minute);
    // Entry 1 is the next date, so its morning follows the evening of entry 0.
    EXPECT_NEAR(blue[1].MorningStart.Jd, Utc(2024, 3, 21, 5, 19), Minute);
    EXPECT_EQ(sun.LightPhase(BasicSunDataCalculator::Light::GoldenHour, day, 3).size(), 3u);
}

TEST_F(Sun, LooksBrightAndHalfADegreeWide) {
    // The longitudes bring the Sun high at these hours: 1:00 UTC is about 13:00 at 180 degrees,
    // and 5:00 is about 11:00 at 90.
    const SkyParams perihelion(Utc(2024, 1, 3, 1), {0, 180, 0}, {}), aphelion(Utc(2024, 7, 5, 5), {0, 90, 0}, {});
    EXPECT_NEAR(sun.AngularSize(perihelion), 0.5422, 0.0005);
    EXPECT_NEAR(sun.AngularSize(aphelion), 0.5244, 0.0005);
    EXPECT_NEAR(sun.Magnitude(perihelion), -26.75, 0.1);
}

}  // namespace
}  // namespace Tovu::Quenvar
