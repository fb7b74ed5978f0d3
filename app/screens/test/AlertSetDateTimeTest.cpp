/*
 * Tests the alert that picks a date and a time for a place. The fixture sets the clock, opens the
 * alert and lets it settle. Show then hands it a moment with a place, Turn sets the picker without
 * a touch, and Picked reads the result back in UTC. Most of the tests thus compare the clocks of a
 * place with an instant, across time zones, leap days and the end of summer time; the others tap
 * and drag the drums, the tabs and the reset button.
 */
#include "app/screens/reminders/AlertSetDateTime.h"

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/base/Clock.h"
#include "sky/catalog/places/TimeZoneMap.h"
#include "sky/model/search/TimeManager.h"

namespace Tovu::Quenvar::UI {
namespace {

using namespace std::chrono;
using Engine::Clock;
using Engine::Global;
using LocationService::Location;
using Sky::SkyParams;

class AlertSetDateTimeTest : public Interface::ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        // The 30 seconds matter: the tests expect "now" to be picked as 12:00:00, so seconds are
        // cut off and not rounded up.
        Global<Clock>().SetUtc(sys_days(2026y / January / 15) + 12h + 30s);
        alert = root->Object().Instantiate(BuildAlertSetDateTime, "Alert").Get<AlertSetDateTime>();
        alert->Open();
        Frame(40);
    }

    void Show(sys_seconds time, const Location& place) {
        alert->SetJDTimePick({Astronomy::AstroDate::Convert(time).JulianDate(), place, Sky::TimeZoneOf(place)});
        Frame();
    }
    // A Julian date of this size in a double is exact to about 40 microseconds. Rounded to
    // seconds, it can be compared with ==.
    sys_seconds Picked() const { return round<seconds>(Astronomy::TimeOfJulianDate(alert->JDTimePick().Jd)); }
    void Turn(const Interface::Alerts::PickedTime& time) { alert->timePickView->timePicker->SetTime(time); }

    AlertSetDateTime* alert = nullptr;
    const Location tokyo{35.7, 139.7, 40};
    const Location london{51.5, -0.1, 10};
    const Location berlin{52.5, 13.4, 40};
    const Location kathmandu{27.7, 85.3, 1400};
};

TEST_F(AlertSetDateTimeTest, ReadsTheClocksOfThePlace) {
    const std::pair<Location, minutes> places[] = {{tokyo, 9h}, {london, 0h}, {berlin, 1h}, {kathmandu, 5h + 45min}};
    for (const auto& [place, ahead] : places) {
        Show(sys_days(2026y / January / 1), place);
        Turn({2026, 1, 20, 21, 40});
        // The picker shows local time, so the offset is taken away: 21:40 in Tokyo is 12:40 UTC,
        // in Kathmandu 15:55 UTC.
        EXPECT_EQ(Picked(), sys_days(2026y / January / 20) + 21h + 40min - ahead) << ahead.count();
        EXPECT_EQ(alert->JDTimePick().Location, place);
    }
}

// Somebody may agree before the drum of the days has followed that of the months.
TEST_F(AlertSetDateTimeTest, StaysInTheMonthThatWasPicked) {
    Show(sys_days(2026y / January / 31), london);
    // There is no 31 February. The day falls back to the 28th and does not run on into March; in
    // 2024 it stops at the 29th.
    Turn({2026, 2, 31, 12, 0});
    EXPECT_EQ(Picked(), sys_days(2026y / February / 28) + 12h);
    Turn({2024, 2, 30, 12, 0});
    EXPECT_EQ(Picked(), sys_days(2024y / February / 29) + 12h);
    for (const int year : {-100, 1500}) {  // with a leap day in the old calendar only
        const double jd = Astronomy::AstroDate(year, 2, 29, 12, 0, 0, {}).JulianDate();
        alert->SetJDTimePick({jd, london, {}});
        Frame(60);
        // The day must survive 60 frames of settling drums. The tolerance of 1e-6 days is about
        // 0.09 seconds.
        EXPECT_NEAR(alert->JDTimePick().Jd, jd, 1e-6) << year;
    }
}

TEST_F(AlertSetDateTimeTest, OffersOnlyDaysThatHaveASky) {
    for (const int year : {-9000, 9000}) {
        for (const int month : {1, 12}) {
            Turn({year, month, 25, 12, 0});
            const double picked = alert->JDTimePick().Jd;
            Sky::TimeManager clock;
            clock.SetJdSpeed(0);
            clock.SetJd(picked);
            // TimeManager has to give the picked day back unchanged, so the picker must have
            // stopped within the range that the sky accepts.
            EXPECT_EQ(clock.Update(0), picked) << year << " " << month;
        }
    }
}

TEST_F(AlertSetDateTimeTest, ADrumThatIsPutAwayHasArrived) {
    Show(sys_days(2026y / January / 1) + 12h, london);
    alert->timePickView->timePicker->day->ScrollToIndex(25);
    // Few enough frames that the drum is still on its way when the mode changes.
    Frame(5);
    alert->SetMode(AlertSetDateTime::DrumMode::Time);
    Frame(60);
    // The day that it was heading for counts, not the one it was passing.
    EXPECT_EQ(Picked(), sys_days(2026y / January / 25) + 12h);
    EXPECT_TRUE(alert->timeResetButton->Enabled());
}

TEST_F(AlertSetDateTimeTest, StaysInTheHourThatComesTwice) {
    const sys_seconds change = sys_days(2026y / October / 25) + 1h;  // from 3:00 back to 2:00
    // Half an hour before and after the change, at 0:30 and 1:30 UTC, the clocks of Berlin both
    // say 2:30. The picker shows the same, and only the instant kept behind it tells them apart.
    for (const minutes offset : {-30min, 30min}) {
        Show(change + offset + 20s, berlin);
        EXPECT_EQ(alert->timePickView->timePicker->Time(), (Interface::Alerts::PickedTime{2026, 10, 25, 2, 30}));
        EXPECT_EQ(Picked(), change + offset);
        Turn({2026, 10, 25, 2, 35});
        EXPECT_EQ(Picked(), change + offset + 5min) << "also who turns the minutes on";
        Turn({2026, 10, 24, 2, 30});
        // A day earlier 2:30 comes only once, in summer time, and is 0:30 UTC whichever of the two
        // hours was shown before.
        EXPECT_EQ(Picked(), change - 24h - 30min);
    }
}

TEST_F(AlertSetDateTimeTest, LeadsBackToNowUnlessItShowsNow) {
    Show(sys_days(2026y / June / 1), kathmandu);
    EXPECT_TRUE(alert->timeResetButton->Enabled());
    Tap(alert->timeResetButton->Position());
    Frame(2);
    EXPECT_EQ(Picked(), sys_days(2026y / January / 15) + 12h);
    EXPECT_FALSE(alert->timeResetButton->Enabled());
    // The alert still shows 12:00 while the clock has gone on to 12:01, so there is a way back to
    // offer again.
    Global<Clock>().SetUtc(sys_days(2026y / January / 15) + 12h + 1min);
    Frame();
    EXPECT_TRUE(alert->timeResetButton->Enabled());
}

TEST_F(AlertSetDateTimeTest, NobodyHasToWaitForADrum) {
    const sys_seconds now = sys_days(2026y / January / 15) + 12h;
    Show(now, london);
    const auto& minute = *alert->timePickView->timePicker->minute;
    Tap(minute.Position() + Engine::Vector2{0, -38});  // the next one
    Frame(3);
    EXPECT_EQ(Picked(), now + 1min) << "as soon as it is touched";
    Tap(alert->timeResetButton->Position());
    // Long enough for a late drum to bring its old minute back, which must not happen.
    Frame(60);
    EXPECT_EQ(Picked(), now);

    Press(minute.Position());
    // Drags the drum by 40 units in five moves, so it is still turning when the finger lifts.
    for (int i = 1; i <= 5; ++i) MoveTo(minute.Position() + Engine::Vector2{0, 8.0f * static_cast<float>(i)});
    Lift();
    Frame(3);
    EXPECT_FALSE(alert->timeResetButton->Enabled()) << "a flick has to end first";
    Frame(240);
    EXPECT_TRUE(alert->timeResetButton->Enabled());
}

TEST_F(AlertSetDateTimeTest, TabsChooseWhatToPick) {
    using DrumMode = AlertSetDateTime::DrumMode;
    Interface::CheckBox* time = nullptr;
    for (auto* tab : alert->tabControl->Object().GetAllBelow<Interface::CheckBox>()) {
        if (tab->Name() == "2") time = tab;
    }
    Tap(time->Position());
    // The tab sets the mode, and below the mode sets the tab; both ways have to agree.
    EXPECT_EQ(alert->Mode(), DrumMode::Time);
    alert->SetMode(DrumMode::Date);
    EXPECT_EQ(alert->tabControl->Selected, "1");
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
