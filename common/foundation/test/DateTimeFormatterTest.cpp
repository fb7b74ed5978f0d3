/*
 * Compares dates, times, numbers, units and years with the way they are written in several
 * languages. Start makes a phone with a given language, country and clock, and the formatters then
 * take their patterns from those settings. Most checks use the one fixed moment of Evening. The
 * last test works on the patterns themselves, turning the letters of the phone's patterns into
 * those the formatter uses.
 */
#include "common/foundation/texts/DateTimeFormatter.h"

#include "common/foundation/test/Fixture.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/DateTimePatterns.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Formatters {
namespace {

using enum DateTimeFormatterStyle;

class DateTimeFormatterTest : public ServicesTest {
protected:
    void Start(const std::string& language, bool uses24HourClock = true) {
        // Reset comes first because it drops the globals, and the phone whose facts are set below
        // is one of them.
        Reset();
        // Splits by position: "zh_CN" gives "zh" and "CN", while a bare "en" leaves the country
        // empty.
        Phone().facts.language = language.substr(0, 2);
        Phone().facts.country = language.size() > 3 ? language.substr(3) : "";
        Phone().facts.uses24HourClock = uses24HourClock;
    }

    static CalendarTime Evening() {
        using namespace std::chrono;
        // Day, month and minute have one digit each, which shows where a zero is added, and 2 and
        // 5 differ, which shows the order of day and month. It is a local time, so the zone of the
        // machine doesn't matter.
        return CalendarTime(local_days(2026y / May / 2) + 17h + 5min + 9s);
    }
};

TEST_F(DateTimeFormatterTest, WritesDatesAsPeopleOfEachLanguageDo) {
    const struct {
        const char* language;
        const char* shortDate;
        const char* mediumDate;
        const char* longDate;
        const char* monthDay;
        const char* yearMonth;
        const char* time12;
    } cases[] = {
        {"en", "5/2/2026", "May 2, 2026", "May 2, 2026", "May 2", "May 2026", "5:05 PM"},
        {"ru", "02.05.2026", "2 мая 2026", "2 мая 2026", "2 мая", "май 2026", "05:05 PM"},
        {"de", "02.05.2026", "2. Mai 2026", "2. Mai 2026", "2. Mai", "Mai 2026", "05:05 PM"},
        {"fr", "02/05/2026", "2 mai 2026", "2 mai 2026", "2 mai", "mai 2026", "05:05 PM"},
        {"es", "02/05/2026", "2 may 2026", "2 de mayo de 2026", "2 de mayo", "mayo de 2026", "05:05 p. m."},
        {"it", "02/05/2026", "2 mag 2026", "2 maggio 2026", "2 maggio", "maggio 2026", "05:05 PM"},
        {"pt", "02/05/2026", "2 mai. 2026", "2 de maio de 2026", "2 de maio", "maio de 2026", "05:05 PM"},
        {"zh_CN", "2026/5/2", "2026年5月2日", "2026年5月2日", "5月2日", "2026年5月", "下午 05:05"},
        {"zh_TW", "2026/5/2", "2026年5月2日", "2026年5月2日", "5月2日", "2026年5月", "下午 5:05"},
        {"ja", "2026/05/02", "2026年5月2日", "2026年5月2日", "5月2日", "2026年5月", "午後 5:05"},
        {"ko", "2026-05-02", "2026년 5월 2일", "2026년 5월 2일", "5월 2일", "2026년 5월", "오후 5:05"},
    };
    for (const auto& expected : cases) {
        Start(expected.language);
        EXPECT_EQ(DateTimeFormatter::FormatDate(Evening(), Short), expected.shortDate);
        EXPECT_EQ(DateTimeFormatter::FormatDate(Evening(), Medium), expected.mediumDate);
        EXPECT_EQ(DateTimeFormatter::FormatDate(Evening(), Long), expected.longDate);
        EXPECT_EQ(DateTimeFormatter::FormatMonthDay(Evening(), Long), expected.monthDay);
        EXPECT_EQ(DateTimeFormatter::FormatYearMonth(Evening(), Long), expected.yearMonth);
        // With the 24-hour clock all these languages agree on the time. They part in the 12-hour
        // form below, in the zero before the hour and in the place and wording of the day half.
        EXPECT_EQ(DateTimeFormatter::FormatTime(Evening(), Short), "17:05") << expected.language;
        EXPECT_EQ(DateTimeFormatter::FormatHour(Evening()), "17");
        Start(expected.language, false);
        EXPECT_EQ(DateTimeFormatter::FormatTime(Evening(), Short), expected.time12);
    }
}

TEST_F(DateTimeFormatterTest, WritesNumbersAsPeopleOfEachLanguageDo) {
    const struct {
        const char* language;
        const char* numbers;
    } cases[] = {{"en", "-1,234,567.5, 9876.5, 15%"},
                 {"de", "-1.234.567,5, 9876,5, 15\u00a0%"},
                 {"fr", "-1\u202f234\u202f567,5, 9876,5, 15\u00a0%"},
                 {"ja", "-1,234,567.5, 9876.5, 15%"}};
    for (const auto& [language, numbers] : cases) {
        Start(language);
        using namespace Localization;
        // Four digits before the point stay ungrouped, 9876.5, while seven are grouped. Percent
        // takes 15.2 as percent already, not as a fraction, and "0" rounds it to 15.
        EXPECT_EQ(Number(-1234567.5, "0.0") + ", " + Number(9876.5, "0.##") + ", " + Percent(15.2, "0"), numbers);
    }
}

TEST_F(DateTimeFormatterTest, UnitsFollowTheNumberAsItIsShown) {
    const struct {
        const char* language;
        const char* number;
        const char* text;
    } cases[] = {{"en", "1", "1 day"},  {"en", "1.00", "1.00 days"}, {"fr", "1.50", "1,50 jour"}, {"ru", "2", "2 дня"},
                 {"ru", "5", "5 дней"}, {"ru", "5.00", "5,00 дня"},  {"ru", "21", "21 день"},     {"ja", "5", "5日"}};
    for (const auto& [language, number, text] : cases) {
        Start(language);
        // The number goes in as text because its visible decimals choose the plural: English has
        // "1 day" but "1.00 days", Russian "5 дней" but "5,00 дня". The decimal point is still
        // changed to that of the language.
        EXPECT_EQ(Localization::RegionCultureInfo().Format(number, Localization::Common("COMMON_TIME_DAYS")), text);
    }
}

TEST_F(DateTimeFormatterTest, LeavesOutPartsWithoutAStyle) {
    Start("en", false);
    EXPECT_EQ(DateTimeFormatter::Format(Evening(), Long, Short), "May 2, 2026 5:05 PM");
    // A part with the style None takes the space between date and time with it.
    EXPECT_EQ(DateTimeFormatter::Format(Evening(), None, Medium), "5:05:09 PM");
    EXPECT_EQ(DateTimeFormatter::Format(Evening(), Short, None), "5/2/2026");
    EXPECT_EQ(DateTimeFormatter::Format(Evening(), None, None), "");
    EXPECT_EQ(DateTimeFormatter::FormatHour(Evening()), "5 PM");
    EXPECT_EQ(DateTimeFormatter::FormatMonthDay(Evening(), Short), "5/2");
    EXPECT_EQ(DateTimeFormatter::FormatYearMonth(Evening(), Short), "5/2026");
    Start("ko", false);
    EXPECT_EQ(DateTimeFormatter::FormatHour(Evening()), "오후 5");
    Start("de");
    // The short forms without year or day keep the zeros and dots of the full short date,
    // 02.05.2026.
    EXPECT_EQ(DateTimeFormatter::FormatMonthDay(Evening(), Short), "02.05");
    EXPECT_EQ(DateTimeFormatter::FormatYearMonth(Evening(), Short), "05.2026");
}

TEST_F(DateTimeFormatterTest, NamesTheEraOfEarlyYears) {
    const struct {
        const char* language;
        const char* text;
    } cases[] = {{"en", "100|99 AD|1 BC|45 BC"},
                 {"de", "100|99 n. Chr.|1 v. Chr.|45 v. Chr."},
                 {"ru", "100|99 н. э.|1 до н. э.|45 до н. э."},
                 {"ja", "100|西暦99|紀元前1|紀元前45"}};
    for (const auto& [language, text] : cases) {
        Start(language);
        // An era is named for years below 100. Zero and negative years count back from 1 BC, so
        // the number shown is 1 minus the year: 0 gives 1 BC and -44 gives 45 BC.
        EXPECT_EQ(DateTimeFormatter::FormatYear(100) + "|" + DateTimeFormatter::FormatYear(99) + "|" +
                      DateTimeFormatter::FormatYear(0) + "|" + DateTimeFormatter::FormatYear(-44),
                  text);
    }
    // The language is still Japanese here, from the last round of the loop.
    EXPECT_EQ(DateTimeFormatter::FormatYearInDate(-44) + DateTimeFormatter::FormatYearInDate(0), "紀元前45年紀元前1年");
    EXPECT_EQ(DateTimeFormatter::FormatYearInDate(99) + DateTimeFormatter::FormatYearInDate(100), "西暦99年100年");
    EXPECT_EQ(DateTimeFormatter::FormatDayInDate(5), "05日");
    EXPECT_EQ(DateTimeFormatter::FormatMonthName(3, true), "3");
    EXPECT_EQ(DateTimeFormatter::FormatMonthInDate(3), "3月");
    Start("it");
    // Months outside 1 to 12 wrap around: 13 is January again and 0 is December.
    EXPECT_EQ(DateTimeFormatter::FormatMonthName(13, false), "gen");
    EXPECT_EQ(DateTimeFormatter::FormatMonthName(0, true), "dic");
}

TEST(DateTimePatterns, TurnsThePhonesLettersIntoOurs) {
    // Quoted text must stay as it is, though "at day" holds letters that mean something in a
    // pattern.
    EXPECT_EQ(ReplaceAll("d LLLL y 'at day' h:mm a"), "d MMMM yyyy 'at day' h:mm tt");
    // A run of y or Y becomes a full year whatever its length, so "yy" also gives four digits.
    EXPECT_EQ(ReplaceAll("YYYY-yy kk K"), "yyyy-yyyy HH h");
    // Separators left behind by removed parts go from both ends, and a doubled one becomes single.
    EXPECT_EQ(ClearPattern("/M//yy/"), "M/yyyy");
}

}  // namespace
}  // namespace Tovu::Formatters
