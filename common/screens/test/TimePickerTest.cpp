/*
 * Tests the turning drums of the time picker, first a single TextDrum, then the whole picker in
 * its view, by taps, flicks, the wheel and direct calls. A drum measures its position in degrees
 * and counts its items by index; on the drum made here an item takes 360 / 13, about 27.7 degrees.
 * Picker tests set a time, turn one or more drums and read Time(), sometimes before the drums
 * rest, because the drums correct one another on the way. Where a picker has to start with another
 * clock or language, that is set before it is made.
 */
#include "common/foundation/texts/Localization.h"
#include "common/screens/pickers/TimePickView.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/render/MeshRenderer.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::Global;

class TimePickerTest : public ScreensTest {
protected:
    // The set function runs after the defaults while the object is being made, so its limits hold
    // before the first frame. A finished turn is noted as "previous>index ", for example "7>6 ".
    TextDrum& MakeDrum(const std::function<void(TextDrum&)>& set = {}) {
        return *root->Object()
                    .Instantiate(
                        [&](Engine::SceneObject& object) {
                            auto& drum = object.Add<TextDrum>();
                            drum.designSize = {60, 120};
                            drum.drumRadius = 60;
                            drum.itemHeight = 30;
                            drum.SetMouseControl(true);
                            drum.OnIndexChanged.Add([this](int index, int previous) {
                                settled += std::to_string(previous) + ">" + std::to_string(index) + " ";
                            });
                            if (set) set(drum);
                        },
                        "Drum")
                    .Get<TextDrum>();
    }
    DrumTimePicker& MakePicker() {
        view = root->Object().Instantiate(MakeTimePickView(), "View").Get<TimePickView>();
        Frame();
        return *view->timePicker;
    }
    static void Rest() { Frame(240); }

    TimePickView* view = nullptr;
    std::string settled;
};

TEST_F(TimePickerTest, ADrumHasRoomForWholeItems) {
    TextDrum& drum = MakeDrum([](TextDrum& d) {
        d.minIndex = 3;
        d.maxIndex = 9;
    });
    // The edge of the drum is 2 * pi * 60, about 377, long. Divided by 30 that is 12.6, for which
    // the drum takes 13 whole items. The limits play no part: 3 to 9 are only seven indices.
    EXPECT_EQ(drum.ItemCount(), 13);
    // An index out of range is held at the nearer limit. Setting it directly tells no listener, so
    // settled stays empty.
    drum.SetCurrentIndex(50);
    EXPECT_EQ(drum.CurrentIndex(), 9);
    drum.SetCurrentIndex(-2);
    EXPECT_EQ(drum.CurrentIndex(), 3);
    Rest();
    EXPECT_EQ(settled, "");
}

TEST_F(TimePickerTest, AFlickCarriesOnAndRestsOnAnItem) {
    TextDrum& drum = MakeDrum();
    drum.SetCurrentIndex(100);
    Frame();
    Press({0, -30});
    // Five steps of 8 move the finger by 40. An item takes about 29 of the edge, so the finger
    // alone turns the drum by less than two items; the way beyond 104 is the drum's own run.
    for (int i = 1; i <= 5; ++i) MoveTo({0, -30.0f + 8 * static_cast<float>(i)});
    Lift();
    EXPECT_TRUE(drum.IsScrolling());
    Rest();
    EXPECT_FALSE(drum.IsScrolling());
    EXPECT_GT(drum.CurrentIndex(), 104) << "upwards, and further than the finger went";
    EXPECT_NEAR(drum.ScrollPosition(), static_cast<float>(drum.CurrentIndex()) * 360 / 13, 0.01f);
    EXPECT_EQ(settled, "100>" + std::to_string(drum.CurrentIndex()) + " ");
}

TEST_F(TimePickerTest, ADrumStaysOnTheItemWhereTheFingerHadRested) {
    TextDrum& drum = MakeDrum();
    for (const float roll : {-3.0f, 3.0f}) {  // as the finger leaves
        drum.SetCurrentIndex(100);
        Frame();
        Press({0, -30});
        // Ten steps of 6 bring the finger to 30, where it stands for 30 frames. The last move of 3
        // is the finger rolling off; it must neither flick the drum nor take it to another item.
        for (int i = 1; i <= 10; ++i) MoveTo({0, -30.0f + 6 * static_cast<float>(i)});
        Frame(30);
        const int rested = drum.CurrentIndex();
        MoveTo({0, 30 + roll});
        Lift();
        Rest();
        EXPECT_EQ(drum.CurrentIndex(), rested) << roll;
    }
}

TEST_F(TimePickerTest, ATapTurnsAnItemToTheMiddle) {
    TextDrum& drum = MakeDrum();
    drum.SetCurrentIndex(7);
    Frame();
    // The neighbours of the middle item stand at 60 * sin(27.7°), about 28, and the next ones at
    // 60 * sin(55.4°), about 49. Hence 28 leads from 7 to 6, and -50 from 6 to 8. A tap on the
    // middle is reported as well, as "8>8 ".
    Tap({0, 28});  // the item above
    Rest();
    Tap({0, -50});  // two below
    Rest();
    Tap({0, 0});
    Rest();
    EXPECT_EQ(settled, "7>6 6>8 8>8 ");
}

TEST_F(TimePickerTest, TwoTapsTurnADrumAsOneDoes) {
    TextDrum& drum = MakeDrum();
    for (const int framesBetween : {1, 6, 15}) {
        drum.SetCurrentIndex(7);
        Frame();
        Tap({0, -50});  // two below
        Frame(framesBetween);
        // Up to 15 frames after the first, a second tap on the same spot must not add its two
        // items, which would lead to 11.
        Tap({0, -50});
        Rest();
        EXPECT_EQ(drum.CurrentIndex(), 9) << framesBetween;
    }
}

TEST_F(TimePickerTest, WhoeverTapsOnGoesOnWithEachTap) {
    TextDrum& drum = MakeDrum();
    for (const int framesBetween : {25, 30, 40}) {
        drum.SetCurrentIndex(7);
        Frame(30);
        for (int i = 0; i < 6; ++i) {
            Tap({0, -28});  // the next one
            // With 25 frames or more in between, each tap counts: six of them lead from 7 to 13.
            // Whoever changes the timing has to keep both this and the test above true.
            Frame(framesBetween);
        }
        Rest();
        EXPECT_EQ(drum.CurrentIndex(), 13) << framesBetween;
    }
}

TEST_F(TimePickerTest, ATapStopsWhatAFlickHasSetInMotion) {
    TextDrum& drum = MakeDrum();
    const auto flickFrom = [&](int index) {
        drum.SetCurrentIndex(index);
        Frame();
        Press({0, -30});
        for (int i = 1; i <= 5; ++i) MoveTo({0, -30.0f + 8 * static_cast<float>(i)});
        Lift();
        return drum.TargetIndex() - index;
    };
    const int way = flickFrom(100);
    for (const int end : {100, 0}) {
        // Starts as far before the end as a flick carries. If that were 6 items, it would go from
        // 94 towards 100, and then from -6 towards 0, through negative indices.
        flickFrom(end - way);
        Frame(6);
        const int passing = drum.CurrentIndex();
        Tap({0, 0});
        Rest();
        EXPECT_NEAR(drum.CurrentIndex(), passing, 1) << "on its way to " << end;
    }
}

TEST_F(TimePickerTest, ATapMeansTheSameItemWhenTheFingerTrembles) {
    TextDrum& drum = MakeDrum();
    for (const float tremble : {-2.0f, 2.0f}) {
        drum.SetCurrentIndex(7);
        Frame();
        Press({0, 28});
        MoveTo({0, 28 + tremble});
        Lift();
        Rest();
        EXPECT_EQ(drum.CurrentIndex(), 6) << tremble;
    }
}

TEST_F(TimePickerTest, TheWheelTurnsADrumByAnItemForEachNotch) {
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    DrumTimePicker& picker = MakePicker();
    picker.SetTime({2026, 6, 21, 9, 30});
    const auto turn = [](const TextDrum& drum, float notches) {
        Global<Engine::Input>().MovePointer(Pixel(drum.Position()));
        Global<Engine::Input>().TurnWheel(notches);
        Frame(2);
    };
    turn(*picker.day, -1);
    // This notch has to count from the item aimed at, not from the one just passing, so that 21
    // becomes 23.
    turn(*picker.day, -1);  // while it still turns
    // Four half notches make two whole items, 2026 to 2024. A negative turn goes forwards, which
    // takes 9 AM to 9 PM, hour 21.
    for (int i = 0; i < 4; ++i) turn(*picker.year, 0.5f);
    turn(*picker.am, -1);
    Rest();
    EXPECT_EQ(picker.Time(), (PickedTime{2024, 6, 23, 21, 30}));
}

TEST_F(TimePickerTest, SpringsBackFromItsEnds) {
    TextDrum& drum = MakeDrum([](TextDrum& d) { d.maxIndex = 5; });
    drum.SetCurrentIndex(5);
    Frame();
    Press({0, -50});
    // The finger travels 297 upwards, but beyond the end at about 138.5 degrees the drum yields
    // only 10 to 18 more, less than one item.
    for (int i = 0; i < 100; ++i) MoveTo({0, -50.0f + 3 * static_cast<float>(i)});
    const float end = 5 * 360.0f / 13;
    EXPECT_GT(drum.ScrollPosition(), end + 10);
    EXPECT_LT(drum.ScrollPosition(), end + 18) << "it follows less and less";
    Frame(10);
    Lift();
    Rest();
    EXPECT_EQ(drum.CurrentIndex(), 5);
}

TEST_F(TimePickerTest, TurnsFastAndArrivesSteadily) {
    TextDrum& drum = MakeDrum();
    drum.SetCurrentIndex(0);
    drum.ScrollToIndex(13);  // once around
    const float start = 360;
    Frame(11);
    const float left = start - drum.ScrollPosition();
    // After t seconds a share of e^(-4t) of the way is left. If a frame took 1/60 of a second, 11
    // frames would leave about 0.48 of the 360 degrees.
    EXPECT_NEAR(left / start, std::exp(-4 * 11 * kFrame), 0.02);
    Rest();
    EXPECT_EQ(settled, "0>13 ");
}

TEST_F(TimePickerTest, DaysThatAMonthLacksTurnBack) {
    DrumTimePicker& picker = MakePicker();
    struct Case {
        PickedTime from;
        int month, year;
        PickedTime to;
    };
    // From each date the month and year drums turn together, and the day has to end on the last
    // one of the new month. Year 0 is a leap year, as 400 divides it, and -1 is not, so their
    // Februaries end on the 29th and the 28th.
    const Case cases[] = {
        {{2023, 1, 31}, 2, 2023, {2023, 2, 28}}, {{2024, 2, 29}, 2, 2023, {2023, 2, 28}},
        {{2023, 1, 29}, 2, 2024, {2024, 2, 29}}, {{0, 1, 31}, 2, 0, {0, 2, 29}},
        {{-1, 1, 31}, 2, -1, {-1, 2, 28}},       {{2023, 3, 31}, 4, 2023, {2023, 4, 30}},
    };
    for (const Case& c : cases) {
        picker.SetTime(c.from);
        picker.month->ScrollToIndex(c.month);
        picker.year->ScrollToIndex(c.year);
        Rest();
        EXPECT_EQ(picker.Time(), c.to) << c.from.year << "-" << c.from.month << "-" << c.from.day;
        EXPECT_FALSE(picker.IsBadDay());
    }
    picker.SetTime({2023, 2, 28});
    // The direction decides where a missing day leads: forwards from the 28th comes the 1st, and
    // backwards from the 1st comes the 28th.
    picker.day->ScrollToIndex(29);
    EXPECT_EQ(picker.Time().day, 1) << "at once";
    Rest();
    EXPECT_EQ(picker.Time().day, 1) << "onwards it begins anew";
    picker.day->ScrollToIndex(picker.day->CurrentIndex() - 1);
    Rest();
    EXPECT_EQ(picker.Time().day, 28);
    picker.SetTime({2023, 1, 31});
    picker.month->ScrollToIndex(2);
    Frame(20);
    EXPECT_EQ(picker.Time(), (PickedTime{2023, 2, 28})) << "while the days still turn back";
}

TEST_F(TimePickerTest, WhoeverTapsOnFromALastDayComesToTheFirst) {
    DrumTimePicker& picker = MakePicker();
    const auto tapNextDay = [&](int frames) {
        picker.SetTime({2023, 1, 31});
        picker.month->ScrollToIndex(2);
        Frame(frames);
        // The next day stands 38 below the middle. After the 28th that has to be the 1st, even if
        // the tap follows soon after the month's turn.
        Tap(picker.day->Position() - Engine::Vector2{0, 38});
        Rest();
        return picker.Time();
    };
    for (const int frames : {240, 40, 34}) {
        EXPECT_EQ(tapNextDay(frames), (PickedTime{2023, 2, 1})) << frames << " frames after the month";
    }
}

TEST_F(TimePickerTest, ADayOutlivesWhatPassesWhileDrumsTurn) {
    DrumTimePicker& picker = MakePicker();
    // Starts the second drum a given number of frames after the first, so that their turns can
    // overlap. The result must depend on where both come to rest, not on the dates that pass
    // meanwhile.
    const auto turn = [&](const PickedTime& from, TextDrum& first, int firstIndex, int frames, TextDrum& second,
                          int secondIndex) {
        picker.SetTime(from);
        first.ScrollToIndex(firstIndex);
        Frame(frames);
        second.ScrollToIndex(secondIndex);
        Rest();
        return picker.Time();
    };
    for (const int frames : {2, 6, 10, 14, 18, 22}) {
        EXPECT_EQ(turn({2026, 1, 31, 12, 0}, *picker.year, 2027, frames, *picker.month, 7),
                  (PickedTime{2027, 7, 31, 12, 0}))
            << "short months pass, " << frames;
        // The day drum repeats after 31 items, so 31 + 4 is the 4th reached forwards, past the
        // 29th to 31st that February lacks.
        EXPECT_EQ(turn({2026, 1, 25, 12, 0}, *picker.month, 2, frames, *picker.day, 31 + 4),
                  (PickedTime{2026, 2, 4, 12, 0}))
            << "late days pass, " << frames;
        EXPECT_EQ(turn({2026, 1, 28, 12, 0}, *picker.day, 31, frames, *picker.month, 4),
                  (PickedTime{2026, 4, 30, 12, 0}))
            << "the month that stays has no such day, " << frames;
    }
}

TEST_F(TimePickerTest, DrumsThatArriveOutOfSightTakeTheOthersAlong) {
    using DrumMode = TimePickView::DrumMode;
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    DrumTimePicker& picker = MakePicker();
    picker.SetTime({2023, 1, 31, 11, 0});
    // Hides a drum five frames into its turn and shows it again later. What its arrival means for
    // the others must not get lost: the month shortens the days, the hour sets the half of the
    // day.
    const auto hideWhile = [&](TextDrum& drum, int turnsTo, DrumMode mode) {
        drum.ScrollToIndex(turnsTo);
        Frame(5);
        view->SetMode(mode);
        Frame(5);
        view->SetMode(DrumMode::DateAndTime);
        Rest();
    };
    hideWhile(*picker.month, 2, DrumMode::Time);
    EXPECT_EQ(picker.day->CurrentIndex(), 28) << "February has no more";
    hideWhile(*picker.hour, 13, DrumMode::Date);
    EXPECT_EQ(picker.am->CurrentIndex(), 1) << "it shows 1 o'clock";
    EXPECT_EQ(picker.Time(), (PickedTime{2023, 2, 28, 13, 0}));
}

TEST_F(TimePickerTest, ReachesEveryYearOfTheClock) {
    DrumTimePicker& picker = MakePicker();
    // Years are held between -998 and 3999, so -5000 becomes -998, while the rest of the time
    // stays as it was.
    for (const auto& [year, reached] : {std::pair{-998, -998}, {3999, 3999}, {-5000, -998}, {9000, 3999}}) {
        picker.SetTime({year, 6, 15, 12, 30});
        Frame(2);
        EXPECT_EQ(picker.Time(), (PickedTime{reached, 6, 15, 12, 30}));
    }
}

TEST_F(TimePickerTest, HasADrumForTheHalfOfTheDay) {
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    DrumTimePicker& picker = MakePicker();
    EXPECT_TRUE(picker.am->Object().IsActive());
    // The label is the remainder by 12, with 12 in place of 0: 23 gives "11". Index 24 occurs
    // because the drum runs on past midnight.
    const std::pair<int, const char*> kLabels[] = {{0, "12"},  {1, "01"},  {12, "12"},
                                                   {13, "01"}, {23, "11"}, {24, "12"}};
    for (const auto& [hour, label] : kLabels) EXPECT_EQ(picker.hour->getString(hour), label) << hour;

    picker.SetTime({2023, 6, 1, 9, 0});
    Frame();
    const Engine::Vector2 half = picker.am->Position();
    Tap(half + Engine::Vector2{0, -38});  // PM stands below
    Rest();
    EXPECT_EQ(picker.Time().hour, 21);
    picker.SetTime({2023, 6, 1, 9, 0});
    Tap(half + Engine::Vector2{0, -38});
    Frame(12);
    EXPECT_EQ(picker.Time().hour, 21) << "before the drum has come to rest";
    Tap(picker.minute->Position());
    Rest();
    EXPECT_EQ(picker.Time().hour, 21) << "whatever is touched next";
    picker.SetTime({2023, 6, 1, 23, 0});
    Tap(picker.hour->Position() + Engine::Vector2{0, -38});
    Rest();
    EXPECT_EQ(picker.am->CurrentIndex(), 0) << "past midnight it is AM";
    EXPECT_EQ(picker.Time().hour, 0);
}

TEST_F(TimePickerTest, TheHalfOfTheDayShowsBeforeTheHoursRest) {
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    DrumTimePicker& picker = MakePicker();
    picker.SetTime({2023, 6, 1, 23, 0});
    Frame();
    Tap(picker.hour->Position() + Engine::Vector2{0, -38});
    // By now index 24 is the current one although the drum still turns. The half of the day and
    // Time() have to follow it without waiting for the rest.
    Frame(24);
    EXPECT_TRUE(picker.hour->IsScrolling());
    EXPECT_EQ(picker.hour->CurrentIndex(), 24);
    EXPECT_EQ(picker.am->CurrentIndex(), 0) << "12 AM";
    EXPECT_EQ(picker.Time().hour, 0);
}

TEST_F(TimePickerTest, FitsIntoANarrowAlert) {
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Global<Engine::Screen>().Set(256, 500, 160, {});
    DrumTimePicker& picker = MakePicker();
    Frame(2);
    // Positions count from the middle, so a screen 256 wide reaches from -128 to 128.
    EXPECT_GE(picker.year->Position().x - picker.year->Size().x / 2, -128);
    EXPECT_LE(picker.am->Position().x + picker.am->Size().x / 2, 128);
    EXPECT_LT(picker.day->Position().x + picker.day->Size().x / 2,
              picker.hour->Position().x - picker.hour->Size().x / 2);
}

TEST_F(TimePickerTest, TheHalfOfTheDayStaysWithinTheFrame) {
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    for (const char* language : {"en", "es", "ja"}) {
        Localization::SetActiveLanguage(language);
        const DrumTimePicker& picker = MakePicker();
        Frame(2);
        const auto& labels = picker.am->Object().GetBelow<Engine::MeshRenderer>()->GetMesh();
        // The extents are half the size of the mesh, so twice their x is the full width of the
        // labels.
        EXPECT_LT(2 * labels.GetBounds().extents.x, picker.am->Size().x) << language;
    }
}

TEST_F(TimePickerTest, EarlyYearsKeepClearOfTheMonths) {
    Localization::SetActiveLanguage("ru");
    const DrumTimePicker& picker = MakePicker();
    for (const int year : {2026, 1, -998}) {
        view->timePicker->SetTime({year, 6, 21, 12, 0});
        Frame(3);
        const auto& labels = picker.year->Object().GetBelow<Engine::MeshRenderer>()->GetMesh();
        EXPECT_LT(2 * labels.GetBounds().extents.x, picker.year->Size().x) << year;
    }
}

TEST_F(TimePickerTest, WhoListensSaysWhenTheTimeIsSet) {
    auto& object = root->Object().Instantiate(
        [&](Engine::SceneObject& made) {
            MakeTimePickView()(made);
            made.Get<TimePickView>()->confirmButton = &made.AddChild("Confirm").Add<Button>();
        },
        "View");
    view = object.Get<TimePickView>();
    int set = 0;
    view->settingTime = [&] { return ++set > 0; };
    view->confirmButton->OnButtonClick(*view->confirmButton);
    EXPECT_EQ(set, 1) << "nobody listens";
    const PickedTime chosen{2026, 6, 21, 14, 30};
    view->timePicker->SetTime(chosen);
    TimePickView::Completion later;
    // With a listener, settingTime waits until the completion is called. The copy kept in "later"
    // lets the test call it after the click is over.
    view->TimeSelected.Add([&](const PickedTime& time, const TimePickView::Completion& completion) {
        EXPECT_EQ(time, chosen);
        later = completion;
    });
    view->confirmButton->OnButtonClick(*view->confirmButton);
    EXPECT_EQ(set, 1);
    later();
    EXPECT_EQ(set, 2);
    EXPECT_EQ(view->FormatText(), "This object cannot be shown at this time.");
}

TEST_F(TimePickerTest, ShowsOnlyWhatIsAskedFor) {
    DrumTimePicker& picker = MakePicker();
    picker.SetTime({2026, 6, 21, 12, 0});
    view->SetMode(TimePickView::DrumMode::Date);
    Frame();
    EXPECT_FALSE(picker.hour->Object().IsActive() || picker.colon->Object().IsActive());
    // Takes 32 left of the year and 20 right of the day as the outer edges; the middle between
    // them has to be at 0, give or take 1.
    EXPECT_NEAR((picker.year->Position().x - 32 + picker.day->Position().x + 20) / 2, 0, 1);
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Global<Engine::Scene>().Pause(true);
    Global<Engine::Scene>().Pause(false);
    Frame();
    EXPECT_FALSE(picker.am->Object().IsActive()) << "a date has no half of the day";
    Global<Engine::SimulatedDevice>().facts.uses24HourClock = true;
    Press(picker.year->Position());
    EXPECT_TRUE(picker.IsMoving());
    // The finger still holds the year drum when this mode hides it, so the drum must let go
    // without waiting for the lift.
    view->SetMode(TimePickView::DrumMode::Time);
    Lift();
    EXPECT_FALSE(picker.IsMoving()) << "the finger's drum is gone";
    Frame();
    EXPECT_FALSE(picker.year->Object().IsActive());
    EXPECT_NEAR((picker.hour->Position().x + picker.minute->Position().x) / 2, 0, 1);
}

TEST_F(TimePickerTest, AnyHourFollowsAnyOtherWithoutHalvesOfTheDay) {
    DrumTimePicker& picker = MakePicker();
    picker.SetTime({2026, 6, 21, 12, 0});
    // Going from 13 to 3 has to give 3; a second half of the day kept from before would make it
    // 15.
    for (const int hour : {11, 13, 3, 23}) {
        picker.hour->ScrollToIndex(hour);
        Rest();
        EXPECT_EQ(picker.Time().hour, hour);
    }
}

}  // namespace
}  // namespace Tovu::Interface::Alerts
