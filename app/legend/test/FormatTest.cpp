/*
 * Checks how values, samples and event colours of the tables are written, and how the lists of the
 * legend end. The expected texts are exact, so they fix rounding, signs, padding and the dash for
 * a missing value. The fixture supplies the shipped resources and a place in India, whose zone
 * turns the UTC moments into local ones.
 */
#include "app/legend/Format.h"

#include "app/core/test/CoreFixture.h"
#include "app/core/test/Days.h"
#include "app/legend/LegendUtils.h"
#include "common/interface/look/Styles.h"
#include "engine/files/Folders.h"

namespace Tovu::Quenvar {
namespace {

using enum ColumnKind;
using Format::FormatTableValue;

class FormatTest : public CoreTest {
protected:
    FormatTest() {
        Engine::Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
        Place().SetCurrentLocation({28.6, 77.2, 0, "Asia/Kolkata", LocationService::Location::Type::User});
    }
};

TEST_F(FormatTest, EachValueIsWrittenForItsKind) {
    const double noon = Utc(2026, 3, 9, 6, 30);  // 12:00 in Delhi
    const struct {
        ColumnKind kind;
        double value;
        const char* text;
    } cases[] = {
        {ColumnKind::Time, noon, "12:00"},
        {ColumnKind::Time, 0, "-"},
        {MoonPhaseImage, noon, "12:00"},
        {MWVisibilityInterval, 0, "-"},
        {Date, noon - 0.5 - 4e-6, "3/9/2026"},
        {SunAltitude, 12.34, "+12.3°"},
        {MoonAltitude, 0, "+0.0°"},
        {MWAltitude, -0.04, "-0.0°"},
        {SunAltitude, -0.05, "-0.1°"},
        {SunAzimuth, 222.25, "222.3°"},
        {SunAzimuth, 359.94, "359.9°"},
        {MoonAzimuth, 359.96, "0.0°"},
        {ShadowRatio, 2.24, "2.2 : 1"},
        {ShadowRatio, 0, "-"},
        {SunDayLength, 0.932199075, "22h 22m 22s"},
        {SunDayLength, 1, "24h 00m 00s"},
        {SunDayDifference, 0.0155324075, "+22m 22s"},
        {SunDayDifference, -59.9 / 86400, "-0m 59s"},
        {SunDayDifference, 0, "-"},
        {GoldenHourLength, 65.5 / 1440, "1h 05m"},
        {MWVisibilityDuration, 0, "-"},
        {BlueHourMorningDuration, -1, "-"},
        {MoonIllumination, 0, "0.00%"},
        {MoonIllumination, -1, "-"},
        {MWVisibility, 1, "Yes"},
        {MWVisibility, 0, "No"},
        {SunSize, 0.5, "0° 30' 00.00\""},
        {MoonSize, 31 / 60.0 - 1e-9, "0° 31' 00.00\""},  // not 60 seconds
        {MoonAge, 3.8, "3.80 days"},
    };
    for (const auto& c : cases) EXPECT_EQ(FormatTableValue(c.value, c.kind), c.text) << Name(c.kind);
}

// The sample for GoldenHourLength has minutes and seconds, since from an hour on the seconds are
// dropped, as in "1h 05m" above.
TEST_F(FormatTest, SamplesAreAsWideAsWideValues) {
    const struct {
        ColumnKind kind;
        const char* text;
    } cases[] = {
        {SunRise, "22:22"},
        {Date, "12/22/222 BC"},
        {SunAzimuth, "222.2°"},
        {SunAltitude, "+22.2°"},
        {SunDayLength, "22h 22m 22s"},
        {SunDayDifference, "+22m 22s"},
        {GoldenHourLength, "22m 22s"},
        {ShadowRatio, "22.2 : 1"},
        {MWVisibility, "Yes"},
        {MoonIllumination, "22.22%"},
    };
    for (const auto& c : cases) EXPECT_EQ(Format::FormatDefaultTableValue(c.kind), c.text) << Name(c.kind);
}

// Within the layer of the current Sun the event decides: a transit takes the colour of the day,
// the end of the blue hour that of the blue hour.
TEST_F(FormatTest, EventsHaveTheColourOfTheirLayer) {
    const auto& styles = Engine::Global<Interface::Styles>();
    using enum SkyEventType;
    using enum TableKind;
    EXPECT_EQ(Format::FormatEventColor(Sun_CurrentInfo, Transit), styles.ColorByKey("Sun_DayInfo_Color"));
    EXPECT_EQ(Format::FormatEventColor(Sun_CurrentInfo, BlueHourMorningEnd), styles.ColorByKey("Sun_BlueHour_Color"));
    EXPECT_EQ(Format::FormatEventColor(Moon_CurrentInfo, Rise), styles.ColorByKey("Moon_DayInfo_Color"));
    // Fully transparent stands for no colour: for a layer other than the current ones, for an
    // empty event, and for an event of the Sun asked of the Moon.
    for (const auto color : {Format::FormatEventColor(Sun_DayInfo, Rise), Format::FormatEventColor(Sun_CurrentInfo, {}),
                             Format::FormatEventColor(Moon_CurrentInfo, BlueHourMorningEnd)}) {
        EXPECT_EQ(color.a, 0);
    }
}

TEST_F(FormatTest, LinesEndWithAnUnknownOne) {
    EXPECT_EQ(UI::LegendUtils::DataItemToKind(TableKind::Sun_DayInfo, 4), SunSize);
    for (const auto& [layer, index] : {std::pair(TableKind::Sun_DayInfo, 5), {TableKind::Count, 0}}) {
        EXPECT_EQ(UI::LegendUtils::DataItemToKind(layer, index), ColumnKind::Error);
        EXPECT_STREQ(UI::LegendUtils::DataItemToSymbol(layer, index), "?");
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
