/*
 * Checks the texts the sky shows for dates, angles, distances, periods and winds, in several
 * languages. Each test lists values with the exact text expected and compares them in a loop.
 * Start switches the language by resetting the fixture and then setting the phone's language and
 * country, so it has to run before the formatting it is meant for. The tests that don't call it
 * expect English.
 */
#include "common/foundation/test/Fixture.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {
namespace {

using Astronomy::AstroDate;
using enum Formatters::DateTimeFormatterStyle;

class SkyTextTest : public ServicesTest {
protected:
    void Start(const std::string& language) {
        Reset();
        // Splits at the separator: "zh_CN" becomes "zh" and "CN", and a bare "en" has an empty
        // country.
        Phone().facts.language = language.substr(0, 2);
        Phone().facts.country = language.size() > 3 ? language.substr(3) : "";
    }
};

TEST_F(SkyTextTest, DatesReachBackBeforeTheYear1) {
    // Years are counted with a year 0, which is 1 BC, so -44 is written as 45 BC.
    const AstroDate ides(-44, 3, 15, 11, 5, 0, {});
    const struct {
        const char* language;
        const char* date;
    } cases[] = {{"en", "March 15, 45 BC"},        {"ru", "15 марта 45 до н. э."},    {"de", "15. März 45 v. Chr."},
                 {"fr", "15 mars 45 av. J.-C."},   {"es", "15 de marzo de 45 a. C."}, {"it", "15 marzo 45 a.C."},
                 {"pt", "15 de março de 45 a.C."}, {"zh_CN", "公元前45年3月15日"},    {"zh_TW", "西元前45年3月15日"},
                 {"ja", "紀元前45年3月15日"},      {"ko", "기원전 45년 3월 15일"}};
    for (const auto& [language, text] : cases) {
        Start(language);
        EXPECT_EQ(AstroDateFormatter::FormatDate(ides, Long), text);
        EXPECT_EQ(AstroDateFormatter::FormatTime(ides, Short), "11:05");
    }
}

TEST_F(SkyTextTest, DatesFollowTheJulianCalendar) {
    // 1500 is a leap year in the Julian calendar but not in the Gregorian, so this day shows which
    // one is in use.
    EXPECT_EQ(AstroDateFormatter::FormatDate(AstroDate(1500, 2, 29, {}), Medium), "Feb 29, 1500");
    EXPECT_EQ(AstroDateFormatter::FormatMonthDay(AstroDate(-4, 2, 29, {}), Long), "February 29");
    // The number is the days since 1 January, so 31 is the first day after January.
    EXPECT_EQ(AstroDateFormatter::FormatDayMonthFromStartOfYear(AstroDate(2026, 8, 12, {}), 0), "Jan 1");
    EXPECT_EQ(AstroDateFormatter::FormatDayMonthFromStartOfYear(AstroDate(2026, 8, 12, {}), 31), "Feb 1");
    for (const int year : {2027, 2028}) {
        const AstroDate date(year, 8, 12, {});
        EXPECT_EQ(AstroDateFormatter::FormatDayMonthFromStartOfYear(date, 58), "Feb 28") << year;
        // 212 days lie before August in a common year, and 11 more give 12 August. The leap year
        // 2028 gives the same text, so the count takes no notice of 29 February.
        EXPECT_EQ(AstroDateFormatter::FormatDayMonthFromStartOfYear(date, 223), "Aug 12") << year;
    }
    // Minutes appear as soon as they aren't zero.
    EXPECT_EQ(AstroDateFormatter::FormatHour(AstroDate(2026, 8, 12, 11, 0, 0, {})), "11");
    EXPECT_EQ(AstroDateFormatter::FormatHour(AstroDate(2026, 8, 12, 11, 30, 0, {})), "11:30");
}

TEST_F(SkyTextTest, WritesAngles) {
    using namespace FormatUtils;
    // Rounding has to carry into the larger units: 3.99999999 hours become 4h 00m 00.00s, not 3h
    // 59m 60.00s, and 59.97 seconds of arc become a whole minute. The second argument of
    // DegreeToString asks for a plus sign. The short forms choose their units by size.
    // FormatDimension takes arc minutes and writes one number when both are equal or the second is
    // missing. FormatLonLat wraps first, so 200 east is 160 west, and its last argument says how
    // many units to write.
    const std::pair<std::string, const char*> cases[] = {
        {HourToString(5.5), "5h 30m 00.00s"},
        {HourToString(3.99999999), "4h 00m 00.00s"},
        {DegreeToString(-12.5, false), "-12° 30' 00.0\""},
        {DegreeToString(12.5, true), "+12° 30' 00.0\""},
        {DegreeToString(10 + 59.97 / 3600, false), "10° 01' 00.0\""},
        {DegreeToStringShort(12.3, false, true), "12°"},
        {DegreeToStringShort(12.3, false, false), "12°18'"},
        {DegreeToStringShort(0.5, false, true), "0°30'"},
        {DegreeToStringShort(0.5, false, false), "30'00\""},
        {DegreeToStringShort(-0.05, false, false), "-3'00\""},
        {DegreeToStringShort(0.005, false, true), "0'18\""},
        {DegreeToStringShort(0.005, true, false), "+18.00\""},
        {FormatDimension(30, 30), "30'00\""},
        {FormatDimension(30, 15), "30'00\" x 15'00\""},
        {FormatDimension(90, {}), "1°30'"},
        {FormatLonLat(-73.5, "E", "W", 3), "73° 30' 00\"W"},
        {FormatLonLat(200, "E", "W", 1), "160°W"},
        {FormatLonLat(-200, "E", "W", 1), "160°E"},
        {FormatLonLat(73.995, "E", "W", 2), "74° 00'E"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(SkyTextTest, WritesValuesWithTheirUnits) {
    using namespace FormatUtils;
    // The arguments stay metric or in days, whatever the unit of the text: FormatMI takes
    // kilometres, FormatFT metres. The size picks the unit, so 0.01 day is 14.4 minutes and 730.5
    // days are two years of 365.25. Speeds show decimals in km/s only when they aren't whole.
    const std::pair<std::string, const char*> cases[] = {
        {TimeToString(5, 9), "5h 09m"},
        {FormatDistancePC(999), "999 pc"},
        {FormatDistancePC(1000), "1 kpc"},
        {FormatDistancePC(2.5e6), "2.5 Mpc"},
        {FormatDistanceLY(4.246), "4.3 ly"},
        {FormatDistanceAU(30.069), "30.07 AU"},
        {FormatKM(384400), "384,400 km"},
        {FormatKM(0.254), "0.25 km"},
        {FormatMI(100), "62.14 mi"},
        {FormatM(3463), "3463 m"},
        {FormatFT(100), "328 ft"},
        {FormatSpeed(12, false), "12 km/s"},
        {FormatSpeed(12.3, false), "12.30 km/s"},
        {FormatSpeed(12, true), "7.5 mi/s"},
        {FormatPeriod(0.5), "12 h"},
        {FormatPeriod(0.01), "14.4 m"},
        {FormatPeriod(53.5), "53.5 days"},
        {FormatPeriod(730.5), "2 years"},
        {FormatMagnitude(-1.46), "-1.5"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(SkyTextTest, UnitsAgreeWithTheirNumbers) {
    using namespace FormatUtils;
    const struct {
        const char* language;
        // The word follows the number as written: 0.999 is rounded to 1 and takes the singular.
        // For 1.88 French and Portuguese keep the singular, while Russian has one form for 1.88
        // and 3 and another for 25.
        const char* years;  // 0.999, 1.88, 3 and 25
        const char* lightYears;
    } cases[] = {
        {"en", "1 year, 1.88 years, 3 years, 25 years", "1 ly, 4 ly"},
        {"ru", "1 год, 1,88 года, 3 года, 25 лет", "1 св. год, 4 св. года"},
        {"de", "1 Jahr, 1,88 Jahre, 3 Jahre, 25 Jahre", "1 Lj, 4 Lj"},
        {"fr", "1 an, 1,88 an, 3 ans, 25 ans", "1 al, 4 al"},
        {"es", "1 año, 1,88 años, 3 años, 25 años", "1 año luz, 4 años luz"},
        {"it", "1 anno, 1,88 anni, 3 anni, 25 anni", "1 anno luce, 4 anni luce"},
        {"pt", "1 ano, 1,88 ano, 3 anos, 25 anos", "1 ano-luz, 4 anos-luz"},
        {"ja", "1年, 1.88年, 3年, 25年", "1光年, 4光年"},
    };
    for (const auto& [language, years, lightYears] : cases) {
        Start(language);
        EXPECT_EQ(FormatYears(0.999) + ", " + FormatYears(1.88) + ", " + FormatYears(3) + ", " + FormatYears(25),
                  years);
        EXPECT_EQ(FormatDistanceLY(1) + ", " + FormatDistanceLY(4), lightYears);
    }
}

TEST_F(SkyTextTest, WritesAzimuthsFromZero) {
    // Rounding comes before wrapping, or 359.7 would read 360°. A small negative angle must not
    // leave a minus before the zero.
    const std::pair<double, const char*> cases[] = {
        {0, "0°"}, {12.6, "13°"}, {359.7, "0°"}, {-0.4, "0°"}, {-90, "270°"}};
    for (const auto& [azimuth, text] : cases) EXPECT_EQ(FormatUtils::FormatAzimuth(azimuth), text);
}

TEST_F(SkyTextTest, NamesWinds) {
    // Sixteen winds of 22.5 degrees, each centred on its direction: NW reaches from 303.75 to
    // 326.25, so 326 just belongs to it, and N takes in 350 as well as -10.
    const std::pair<double, const char*> cases[] = {{350, "N"}, {100, "E"}, {200, "SSW"}, {-10, "N"}, {326, "NW"}};
    for (const auto& [azimuth, wind] : cases) EXPECT_EQ(FormatUtils::FormatDirection(azimuth), wind);
    Start("ja");
    EXPECT_EQ(FormatUtils::FormatDirection(200), "南南西");
    Start("zh_CN");
    EXPECT_EQ(FormatUtils::FormatDirection(45), "东北");
    Start("ru");
    EXPECT_EQ(FormatUtils::FormatDirection(247), "ЗЮЗ");
    // East is "L" alone, not in the winds beside it.
    Start("pt");
    // 112 is within the sector around 112.5, the wind next to east but one.
    EXPECT_EQ(FormatUtils::FormatDirection(90) + " " + FormatUtils::FormatDirection(112), "L ESE");
}

}  // namespace
}  // namespace Tovu::Sky
