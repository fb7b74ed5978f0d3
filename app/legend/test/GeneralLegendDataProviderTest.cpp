/*
 * Compares the texts of the legend with values known for certain places and moments. GoTo moves
 * the shared place and clock and lets a frame pass; the tests then read from the one shared
 * provider. The long table goes through all layers at four places, among them the polar day and
 * night, where many events do not happen. The shorter tests look at dates next to the chosen one,
 * at nights without darkness and at the line that says where and when.
 */
#include "app/legend/GeneralLegendDataProvider.h"

#include <array>
#include <functional>

#include "app/core/test/CoreFixture.h"
#include "app/core/test/Days.h"
#include "app/legend/LegendUtils.h"
#include "app/legend/test/Almanac.h"
#include "engine/files/Folders.h"

namespace Tovu::Quenvar::UI::Legend {
namespace {

using LocationService::Location;
using enum ColumnKind;

class LegendValues : public CoreTest {
protected:
    LegendValues() { Engine::Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped()); }

    static const GeneralLegendDataProvider& Legend() { return GeneralLegendDataProvider::Shared(); }
    // Place and clock are shared by the whole program, so only the last call counts. The frame
    // comes after both, so that whatever follows them frame by frame has seen the new values
    // before a text is read.
    static void GoTo(const char* zone, double latitude, double longitude, double jd) {
        Place().SetCurrentLocation({latitude, longitude, 0, zone, Location::Type::User});
        Time().SetJd(jd);
        Frame();
    }
};

// Altitudes and azimuths without the air's lift; the hours of light are told to two minutes, since nobody agrees where
// they begin. Seconds are in no almanac.
TEST_F(LegendValues, AllLinesSayWhatAlmanacsPrint) {
    struct Line {
        ColumnKind kind;
        // One text for each of the places below, in their order.
        std::array<const char*, 4> printed;
        // In units of the last digit, as SaysAsPrinted counts them: with 2, "6:55" also passes as
        // "6:57", and with 1, "+4.1°" as "+4.2°".
        int tolerance = 1;
    };
    // Functions rather than data, since a place has to be visited just before its values are read.
    const std::array<std::function<void()>, 4> places = {
        [] { GoTo("Atlantic/Madeira", 32.65, -16.92, Utc(2026, 7, 17, 19, 50)); },
        [] { GoTo("Asia/Kolkata", 28.6139, 77.209, Utc(2026, 10, 25, 11, 30)); },     // half an hour off
        [] { GoTo("Arctic/Longyearbyen", 78.22, 15.65, Utc(2026, 6, 21, 10, 0)); },   // the polar day
        [] { GoTo("Arctic/Longyearbyen", 78.22, 15.65, Utc(2026, 12, 21, 11, 0)); },  // and night
    };
    // The rows follow the layers of LegendUtils line by line, 37 in all, because the loop below
    // walks both side by side. A line added to a layer needs its row at the same spot. A dash
    // means that there is no such event or value, as for the shadow of a Sun below the horizon.
    const Line lines[] = {
        {SunAltitude, {"+4.1°", "+8.0°", "+34.8°", "-11.7°"}},
        {SunAzimuth, {"292.5°", "251.3°", "163.4°", "181.1°"}},
        {ShadowRatio, {"14.1 : 1", "7.1 : 1", "1.4 : 1", "-"}},
        {SunRise, {"7:12 (\u052264.0°)", "6:28 (\u0522103.3°)", "-", "-"}},
        {Noon,
         {"14:13\n(\u0522180.0°, \u0521+78.5°)", "12:05\n(\u0522180.0°, \u0521+49.3°)",
          "12:59\n(\u0522180.0°, \u0521+35.2°)", "11:55\n(\u0522180.0°, \u0521-11.7°)"}},
        {SunSet, {"21:15 (\u0522295.9°)", "17:42 (\u0522256.5°)", "-", "-"}},
        {SunDayLength, {"14h 03m 28s", "11h 13m 55s", "24h 00m 00s", "00h 00m 00s"}},
        {SunSize, {"0° 31' 28.3\"", "0° 32' 9.6\"", "0° 31' 28.7\"", "0° 32' 30.8\""}},
        {GoldenHourMorning, {"6:55 - 7:47", "6:13 - 7:00", "-", "-"}, 2},
        {GoldenHourMorningDuration, {"52m 23s", "47m 05s", "-", "-"}},
        {GoldenHourEvening, {"20:40 - 21:32", "17:09 - 17:56", "-", "-"}, 2},
        {GoldenHourEveningDuration, {"52m 18s", "47m 03s", "-", "-"}},
        {BlueHourMorning, {"6:44 - 6:55", "6:04 - 6:13", "-", "-"}, 2},
        {BlueHourMorningDuration, {"10m 53s", "9m 17s", "-", "-"}, 2},
        {BlueHourEvening, {"21:32 - 21:43", "17:56 - 18:06", "-", "-"}, 2},
        {BlueHourEveningDuration, {"10m 52s", "9m 17s", "-", "-"}, 2},
        {CTwDawn, {"6:44", "6:04", "-", "-"}},
        {CTwDusk, {"21:43", "18:06", "-", "-"}},
        {NTwDawn, {"6:10", "5:36", "-", "10:58"}},
        {NTwDusk, {"22:16", "18:33", "-", "12:52"}},
        {ATwDawn, {"5:34", "5:08", "-", "7:36"}},
        {ATwDusk, {"22:53", "19:01", "-", "16:13"}},
        {MoonAltitude, {"+32.9°", "-0.0°", "-2.1°", "+13.5°"}},
        {MoonAzimuth, {"254.4°", "76.0°", "81.5°", "38.9°"}},
        {MoonIllumination, {"15.19%", "99.35%", "45.44%", "90.00%"}},
        {MoonAge, {"3.42 days", "14.82 days", "6.30 days", "12.42 days"}},
        {MoonRise, {"10:32 (\u052279.3°)", "16:56 (\u052275.6°)", "12:29 (\u052288.5°)", "-"}},
        {MoonSet, {"23:33 (\u0522276.6°)", "5:21 (\u0522281.1°)", "1:17 (\u0522285.8°)", "-"}},
        {MoonPhase, {"Waxing crescent", "Waxing gibbous", "First quarter", "Waxing gibbous"}},
        {MoonSize, {"0° 32' 13.1\"", "0° 32' 25.2\"", "0° 31' 18.1\"", "0° 32' 50.8\""}},
        {MWAltitude, {"+11.9°", "+30.2°", "-40.5°", "-17.3°"}},
        {MWAzimuth, {"136.3°", "196.9°", "346.7°", "183.5°"}},
        {MWVisibility, {"No", "No", "No", "No"}},
        {MWRise, {"19:35", "11:04", "-", "-"}},
        {MWSet, {"4:51", "20:41", "-", "-"}},
        {MWVisibilityInterval, {"22:53 - 4:47⁺¹", "19:01 - 20:41", "Below the horizon", "Below the horizon"}},
        {MWVisibilityDuration, {"5h 54m", "1h 40m", "-", "-"}},
    };
    for (std::size_t place = 0; place < places.size(); ++place) {
        places[place]();
        // Starts again for each place and runs on across the layers.
        auto line = std::begin(lines);
        for (const TableKind layer : TableKinds) {
            for (int i = 0; i < LegendUtils::DataItemCount(layer); ++i, ++line) {
                // Ends the test when the layers have more lines than there are rows, before
                // anything is read past the table.
                ASSERT_LT(line, std::end(lines));
                // Tells a row in the wrong spot from a wrong value.
                EXPECT_EQ(line->kind, LegendUtils::DataItemToKind(layer, i));
                EXPECT_TRUE(SaysAsPrinted(Legend().GetDataString(line->kind), line->printed[place], line->tolerance))
                    << Name(line->kind) << " at place " << place;
            }
        }
    }
}

// The Sun sets after midnight, and the golden hour lasts until it has risen again.
TEST_F(LegendValues, WhatEndsOnAnotherDateSaysSo) {
    // It is three in the afternoon of the 21st there, and the small signs count dates from that
    // one: the sunset at 0:21 belongs to the 22nd.
    GoTo("Europe/Helsinki", 65.01, 25.47, Utc(2026, 6, 21, 12));
    EXPECT_TRUE(SaysAsPrinted(Legend().GetDataString(SunSet), "0:21⁺¹ (\u0522346.5°)"));
    // The morning's golden hour began on the evening before, at 22:07 on the 20th. The raised
    // signs are no digits for SaysAsPrinted, so they must match exactly, whatever the tolerance.
    EXPECT_TRUE(SaysAsPrinted(Legend().GetDataString(GoldenHourMorning), "22:07⁻¹ - 4:32"));
    EXPECT_TRUE(SaysAsPrinted(Legend().GetDataString(GoldenHourEvening), "22:07 - 4:32⁺¹"));
}

// In spring the core of the Milky Way rises on the next date only.
TEST_F(LegendValues, TheNightIsTheComingOne) {
    GoTo("Atlantic/Madeira", 32.65, -16.92, Utc(2026, 3, 20, 12));
    // Both ends carry the sign here, while in July, in the table above, the evening still belongs
    // to the chosen date and only the end is marked.
    EXPECT_TRUE(SaysAsPrinted(Legend().GetDataString(MWVisibilityInterval), "2:23⁺¹ - 5:48⁺¹"));
}

// In Berlin the Sun sinks only about 14° below the horizon in this night, short of the 18° of full
// darkness. The text differs from "Below the horizon", which the table expects in the far north.
TEST_F(LegendValues, AMidsummerNightIsTooLightForTheMilkyWay) {
    GoTo("Europe/Berlin", 52.5, 13.4, Utc(2026, 6, 21, 12));
    EXPECT_EQ(Legend().GetDataString(MWVisibilityInterval), "Too light");
}

// It stands beside the light of the same moment.
TEST_F(LegendValues, TheAgeOfTheMoonIsThatOfTheMoment) {
    // The same place and moment as in the first column of the table, so the phase and the 3.42
    // days agree with the rows for them there.
    GoTo("Atlantic/Madeira", 32.65, -16.92, Utc(2026, 7, 17, 19, 50));
    EXPECT_EQ(Legend().GetDataString(MoonPhaseAndAge), "Waxing crescent (3.42 days)");
}

// The offsets are those of July, with summer time where it is kept: St. John's is at -2:30 then
// and not at -3:30. Kathmandu and St. John's show minutes, the others whole hours only, and Accra
// no number at all.
TEST_F(LegendValues, SayWhereAndWhen) {
    const double jd = Utc(2026, 7, 17, 12);
    const struct {
        const char* zone;
        double latitude;
        double longitude;
        const char* text;
    } cases[] = {
        {"Europe/Berlin", 52.5, 13.4, "(GMT+2)"},     {"Africa/Accra", 5.6, -0.2, "(GMT)"},
        {"Asia/Kathmandu", 27.7, 85.3, "(GMT+5:45)"}, {"America/St_Johns", 47.6, -52.7, "(GMT-2:30)"},
        {"America/Lima", -12, -77, "(GMT-5)"},
    };
    for (const auto& c : cases) {
        GoTo(c.zone, c.latitude, c.longitude, jd);
        EXPECT_EQ(Legend().LocationTimeZone(), c.text);
    }
    // Lima is the last of the cases and still the current place, so their order matters here.
    // Without a name the coordinates come first and the offset last.
    EXPECT_EQ(Legend().ViewParameters(), "7/17/2026  12° 00'S 77° 00'W (GMT-5)");
    // With a name the coordinates move to the end. The 0.05 of a degree are three minutes of arc,
    // hence 12° 03'.
    Location lima(-12.05, -77.05, 0, "America/Lima", Location::Type::User);
    lima.Name = "Lima";
    Place().SetCurrentLocation(lima);
    EXPECT_EQ(Legend().ViewParameters(), "7/17/2026  Lima (GMT-5) 12° 03'S 77° 03'W");
    // The clocks have been changed in the night.
    GoTo("Europe/Berlin", 52.5, 13.4, Utc(2026, 3, 29, 12));
    // Central Europe changed at 1:00 UTC on this day, eleven hours before the moment asked for, so
    // the offset must be that of the moment and not of the day's beginning.
    EXPECT_EQ(Legend().LocationTimeZone(), "(GMT+2)");
}

}  // namespace
}  // namespace Tovu::Quenvar::UI::Legend
