/*
 * Drives the built time machine with touches, direct clicks and changes of the screen, and reads
 * the result back from the shared clock and the shown texts. The fixture puts the control into a
 * scene and the place in Berlin, which is two hours ahead of UTC in summer. A typical test calls
 * Show to set moment and scale, moves a finger with Flick or Pull, runs frames and compares
 * Time().Jd(). A glide advances with the frames, so how many of them run is part of what is
 * tested.
 */
#include "app/timeline/TimeMachine.h"

#include <fmt/format.h>

#include "app/core/test/CoreFixture.h"
#include "app/core/test/Days.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::Global;
using Interface::Vector2;

// The whole time machine on a screen of 360 x 640 points, with one pixel for each, touched with raw fingers.
class TimeMachineTest : public CoreTest {
protected:
    TimeMachineTest() { Open(); }

    // The screen is set before the control is built, and the style is applied to the finished
    // tree. After a Restart it can run again, and machine then points to the new control.
    void Open() {
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Global<Engine::Screen>().Set(360, 640, 160, {});
        auto& root = Global<Engine::Scene>().Add("root").Add<Interface::BaseInterface>();
        Engine::SceneObject& object = root.Object().Instantiate(BuildTimeMachine, "TimeMachine");
        Interface::UIUtils::ChangeStyleRecursively(object);
        machine = object.Get<TimeMachine>();
        root.SetForcedScaleRecursive(1);
        GoTo("Europe/Berlin", 52.5, 13.4);
    }

    // With both clocks.
    template <class Check>
    void InEveryLanguage(Check check) {
        // Language and clock are set between Restart and Open, so that the control is built with
        // them already in force. The old machine is stale until Open has run.
        for (const std::string& language : Localization::SupportedLanguages()) {
            for (const bool is24Hours : {true, false}) {
                SCOPED_TRACE(language + (is24Hours ? "" : " PM"));
                Restart();
                Localization::SetActiveLanguage(language);
                Phone().facts.uses24HourClock = is24Hours;
                Open();
                check();
            }
        }
    }

    // Hides the method of the same name in CoreTest, hence the qualified call inside. Input goes
    // first, so that a touch set just before is seen in the same frame.
    static void Frame(int count = 1) {
        for (int i = 0; i < count; ++i) {
            Global<Engine::Input>().NextFrame(1 / 60.0f);
            CoreTest::Frame();
        }
    }
    static void GoTo(const char* zone, double latitude, double longitude) {
        Place().SetCurrentLocation({latitude, longitude, 0, zone, LocationService::Location::Type::User});
    }
    // The clock is set before the scale, so that the line of that scale opens on the new moment.
    void Show(double jd, TimeLineType type = TimeLineType::Day) {
        Time().SetJd(jd);
        machine->UpdateTimeLineScale(type);
        machine->Object().Parent()->Get<Interface::Control>()->SetForcedScaleRecursive(1);
        Frame(3);
    }

    // Lets the line glide on.
    static void Flick(float step = 20) {
        // With steps of 20 the finger goes from 300 to 200, 20 points a frame, and is released
        // while still moving: that starts the glide. The loop ends before 180 is reached.
        auto& input = Global<Engine::Input>();
        input.PressTouch(1, {300, 100});
        for (float x = 300; x > 180; x -= step) {
            input.MoveTouch(1, {x, 100});
            Frame();
        }
        input.ReleaseTouch(1);
        Frame();
    }
    // Pulls the line, slowly enough that it does not glide on.
    static void Pull(float way, int steps = 20) {
        // A pull to the left begins near the right edge and the other way round, so that 120
        // points fit: 330 to 210, or 30 to 150. The twenty frames of rest before the release take
        // the speed away.
        const Vector2 begin{way < 0 ? 330.0f : 30.0f, 100};
        auto& input = Global<Engine::Input>();
        input.PressTouch(1, begin);
        Frame();
        for (int i = 1; i <= steps; ++i) {
            input.MoveTouch(1, begin + Vector2{way * static_cast<float>(i) / static_cast<float>(steps), 0});
            Frame();
        }
        Frame(20);
        input.ReleaseTouch(1);
        Frame(30);
    }
    // Calls the click handler directly, without a touch, so it says nothing about whether a finger
    // could reach the control.
    void Tap(Interface::Control& control) {
        control.OnClick({});
        Frame();
    }
    std::string Texts() const {
        return machine->time->year->Text() + " " + machine->time->day->Text() + " " + machine->time->hour->Text();
    }

    TimeMachine* machine = nullptr;
};

TEST_F(TimeMachineTest, TheClockFollowsTheFinger) {
    struct Case {
        const char* what;
        TimeLineType type;
        double from;
        double step;  // for a third of the width
    };
    // The steps are elapsed time, not local time. From 20:00 UTC on 28 March eight hours lead to
    // 04:00 UTC, although the clocks in Berlin jump at 01:00 UTC. Twenty minutes from 12:50 cross
    // a full hour, and 122 days are a third of 366.
    const Case cases[] = {
        {"a third of a day", TimeLineType::Day, Utc(2026, 6, 21, 12), 8 * Hour},
        {"through midnight", TimeLineType::Day, Utc(2026, 6, 21, 20), 8 * Hour},
        {"through the change to summer time", TimeLineType::Day, Utc(2026, 3, 28, 20), 8 * Hour},
        {"through the change to winter time", TimeLineType::Day, Utc(2026, 10, 24, 20), 8 * Hour},
        {"through the last hour of 25", TimeLineType::Day, Utc(2026, 10, 25, 21), 8 * Hour},
        {"twenty minutes", TimeLineType::Hour, Utc(2026, 6, 21, 12, 50), 20 * Minute},
        {"whole days of a year", TimeLineType::Year, Utc(2026, 6, 21, 12), 122},
        {"over the end of a leap year", TimeLineType::Year, Utc(2028, 12, 30, 12), 122},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // The first moves of a finger only decide who gets the touch.
        Show(c.from, c.type);
        Pull(-120);
        const double there = Time().Jd() - c.from;
        // A tenth of 8 hours is 48 minutes, or 12 of the 120 points: room for the first moves,
        // which may not count.
        EXPECT_NEAR(there, c.step, c.step * 0.1);
        Pull(120);
        // The way back loses as much at its start as the way out, so the limit can be tighter:
        // about 5 minutes for 8 hours. The year goes by whole days and may end one day off.
        EXPECT_NEAR(Time().Jd(), c.from, c.type == TimeLineType::Year ? 1.01 : c.step * 0.01) << "and back";
    }
}

TEST_F(TimeMachineTest, ATapThatTremblesFlingsNothing) {
    // What one point is worth on a width of 360: 1440 minutes / 360 = 4 minutes, 3600 seconds /
    // 360 = 10 seconds, and 366 days / 360 = about 1 day.
    for (const auto& [type, pixel] :
         {std::pair{TimeLineType::Day, 4 * Minute}, {TimeLineType::Hour, 10 * Second}, {TimeLineType::Year, 1.0}}) {
        Show(Utc(2026, 6, 21, 12), type);
        auto& input = Global<Engine::Input>();
        input.PressTouch(1, {200, 100});
        Frame(2);
        input.MoveTouch(1, {199, 100});
        Frame();
        input.ReleaseTouch(1);
        Frame(100);
        EXPECT_NEAR(Time().Jd(), Utc(2026, 6, 21, 12) + pixel, Second);
    }
}

TEST_F(TimeMachineTest, TheClockStaysWhereTheFingerHadRested) {
    Show(Utc(2026, 6, 21, 12));
    auto& input = Global<Engine::Input>();
    input.PressTouch(1, {300, 100});
    for (float x = 300; x > 180; x -= 10) {
        input.MoveTouch(1, {x, 100});
        Frame();
    }
    Frame(20);
    const double rested = Time().Jd();
    input.MoveTouch(1, {188, 100});  // it rolls as it leaves
    input.ReleaseTouch(1);
    Frame(120);
    // The finger rested at 190, so the roll to 188 is two points, or 8 minutes. Ten minutes admit
    // the roll but no glide.
    EXPECT_NEAR(Time().Jd(), rested, 10 * Minute);
}

TEST_F(TimeMachineTest, APositionThatArrivesDuringAGlideDoesNotMoveTheClock) {
    Show(Utc(2026, 6, 21, 6));
    Flick();
    GoTo("America/New_York", 40.7, -74);  // six hours apart
    for (int i = 0; i < 60; ++i) {
        const double before = Time().Jd();
        Frame();
        // The glide may go on, but a change of zone that leaked into the clock would show as a
        // jump of about six hours in one frame.
        EXPECT_LT(Time().Jd() - before, 2 * Hour) << i;
    }
}

TEST_F(TimeMachineTest, ASlowFingerMovesTheYearToo) {
    Show(Utc(2026, 6, 21, 12), TimeLineType::Year);
    // 60 points in 300 frames are 0.2 points a frame, less than the whole day by which the year
    // moves. Rounding each frame by itself would leave the clock standing, so the parts must add
    // up to about 61 days.
    Pull(-60, 300);  // a fifth of a day in each frame
    EXPECT_NEAR(Time().Jd() - Utc(2026, 6, 21, 12), 61, 7);
}

TEST_F(TimeMachineTest, GlidesOnThroughMidnightAndStops) {
    // This is 21:00 in Berlin, so local midnight lies three hours ahead.
    Show(Utc(2026, 6, 21, 19));
    Flick();
    const double released = Time().Jd();
    Frame(20);
    EXPECT_GT(Time().Jd(), released + 4 * Hour);
    Frame(300);
    const double end = Time().Jd();
    EXPECT_LT(end, released + 2);
    Frame(60);
    // Exact on purpose: a glide that merely became very slow would still change the last digits.
    EXPECT_EQ(Time().Jd(), end);
}

TEST_F(TimeMachineTest, GlidesAsFarFromAnyHour) {
    std::vector<double> ways;
    // In Berlin these are 3, 11, 19 and 0 o'clock, so the glides meet midnight after different
    // distances and must still be equally long.
    for (const int hour : {1, 9, 17, 22}) {
        const double start = Utc(2026, 6, 21, hour);
        Show(start);
        Flick(40);
        Frame(300);
        ways.push_back(Time().Jd() - start);
        EXPECT_NEAR(ways.back(), ways.front(), Minute) << hour;
    }
    EXPECT_GT(ways.front(), 1.5);
}

TEST_F(TimeMachineTest, AGlideEndsUnderOneFingerOrTwo) {
    for (const int fingers : {1, 2}) {
        Show(Utc(2026, 6, 21, 12));
        Flick();
        auto& input = Global<Engine::Input>();
        for (int i = 0; i < fingers; ++i) {
            input.PressTouch(2 + i, {150 + 50.0f * static_cast<float>(i), 100});
            Frame(2);
        }
        // Read while the fingers still rest, so that what is compared is movement after letting
        // go.
        const double caught = Time().Jd();
        for (int i = 0; i < fingers; ++i) input.ReleaseTouch(2 + i);
        Frame(120);
        EXPECT_NEAR(Time().Jd(), caught, Minute) << fingers;
    }
}

TEST_F(TimeMachineTest, AGlideEndsWhereAButtonSetsTheClock) {
    Show(Utc(2026, 6, 21, 19));
    Flick();
    // The glide is still running when the button is clicked. If it went on, its next frames would
    // take the clock away from the present.
    Tap(*machine->now);
    Frame(60);
    EXPECT_TRUE(Time().Now());

    Show(Utc(2026, 6, 21, 19));
    Flick();
    Tap(*machine->time->next);
    const double event = Time().Jd();
    Frame(60);
    EXPECT_EQ(Time().Jd(), event);
}

TEST_F(TimeMachineTest, AGlideEndsWhereTheBellOrTheDateIsTapped) {
    double asked = 0;
    const auto bell = machine->NotificationClicked.Subscribe([&](const SkyParams& param) { asked = param.Jd; });
    const auto date = machine->SetTimeButtonClicked.Subscribe([&] { asked = Time().Jd(); });
    for (Interface::Control* button : {static_cast<Interface::Control*>(machine->notification.Get()),
                                       static_cast<Interface::Control*>(machine->time->setTimeButton.Get())}) {
        Show(Utc(2026, 6, 21, 19));
        Flick();
        // Position() counts from the middle of the screen and touches from its corner, hence half
        // of the size is added.
        const Vector2 place = button->Position() + Global<Engine::Screen>().Size() / 2;
        Global<Engine::Input>().PressTouch(2, place);
        Frame(3);
        Global<Engine::Input>().ReleaseTouch(2);
        Frame(60);
        // More than an hour past the start shows that the flick had moved the clock, and the
        // equality below that it stopped at the moment handed over.
        EXPECT_GT(asked, Utc(2026, 6, 21, 20));
        EXPECT_EQ(Time().Jd(), asked);
    }
}

// Nobody touches the line: whatever happens to the screen, the clock stays.
TEST_F(TimeMachineTest, OnlyFingersMoveTheClock) {
    // The first two are 23:30 in Berlin, in the last hour of a day with 25 hours and of a year
    // with 366 days, where the least error would slip into the next day or year.
    const double moments[] = {Utc(2026, 10, 25, 22, 30), Utc(2028, 12, 31, 22, 30), Utc(2026, 6, 21, 12)};
    for (const double jd : moments) {
        for (const TimeLineType type : {TimeLineType::Year, TimeLineType::Hour, TimeLineType::Day}) {
            Show(jd, type);
            for (const int width : {640, 1080, 360}) {
                Global<Engine::Screen>().Set(width, width == 360 ? 640 : 360, 160, {});
                Frame(3);
                EXPECT_EQ(Time().Jd(), jd);
            }
        }
    }
    Time().SetNow(true);
    Frame(5);
    EXPECT_TRUE(Time().Now());
    Global<Engine::Screen>().Set(640, 360, 160, {});
    Frame(5);
    EXPECT_TRUE(Time().Now());
    Pull(-100);
    EXPECT_FALSE(Time().Now()) << "after a turn it can be pulled still";
}

TEST_F(TimeMachineTest, StepsByPartsOfItsScaleAndGoesRoundTheScales) {
    std::vector<TimeLineType> told;
    machine->ButtonTimeScaleClicked = [&](TimeLineType type) { told.push_back(type); };
    // An hour for Day, a minute for Hour, a day for Year, in the order in which the button goes
    // round. The dots are compared by the same index, so their order must match.
    const double steps[] = {1.0 / 24, 1.0 / 1440, 1};
    for (const double step : steps) {
        const double jd = Utc(2026, 6, 21, 12);
        Time().SetJd(jd);
        Tap(*machine->next);
        EXPECT_NEAR(Time().Jd(), jd + step, 1e-9);
        Tap(*machine->prev);
        Tap(*machine->prev);
        EXPECT_NEAR(Time().Jd(), jd - step, 1e-9);
        const auto& dots = machine->scale->looks[0].dots;
        for (std::size_t i = 0; i < dots.size(); ++i) EXPECT_EQ(dots[i]->alpha == 1, steps[i] == step) << i;
        Tap(*machine->scale);
    }
    Tap(*machine->scale);
    using enum TimeLineType;
    EXPECT_EQ(told, (std::vector{Hour, Year, Day, Hour}));
}

// Also where the clocks are changed.
TEST_F(TimeMachineTest, AStepOfTheYearIsADayOf24Hours) {
    GoTo("Europe/Berlin", 52.5, 13.4);
    // The clocks go forward in the coming night, so a step by the local calendar would be 23 hours
    // and give jd + 23 / 24.
    const double jd = Utc(2026, 3, 28, 12);
    Show(jd, TimeLineType::Year);
    Tap(*machine->next);
    EXPECT_DOUBLE_EQ(Time().Jd(), jd + 1);
    Tap(*machine->prev);
    EXPECT_DOUBLE_EQ(Time().Jd(), jd);
}

TEST_F(TimeMachineTest, AScaleComesBackWithTheLightOfItsMoment) {
    const auto title = [&] {
        const auto& text =
            *machine->timeLine->CurrentTimeLineView()->Object().Find("Title/Text")->Get<Interface::SpriteText>();
        return text.alpha > 0 ? text.Text() : "";
    };
    Show(Utc(2026, 6, 21, 12));
    Frame(60);
    EXPECT_EQ(title(), "DAYLIGHT");
    Show(Utc(2026, 6, 21, 20), TimeLineType::Hour);
    // Called directly, because the three frames in Show would pass unchecked. The view of the day
    // last stood at noon, and now, at 22:00 in Berlin, its old title must not appear for even one
    // frame.
    machine->UpdateTimeLineScale(TimeLineType::Day);
    for (int i = 0; i < 60; ++i) {
        Frame();
        EXPECT_NE(title(), "DAYLIGHT");
    }
    EXPECT_EQ(title(), "CIVIL TWILIGHT");
}

TEST_F(TimeMachineTest, GoesFromEventToEvent) {
    Show(Utc(2026, 6, 21,
             12));  // in Berlin the Sun sets at 21:33, and the golden hour begins before and the blue hour after
    std::vector<std::string> times;
    for (int i = 0; i < 3; ++i) {
        machine->timeLine->MoveToNextEvent();
        Frame();
        times.push_back(machine->time->hour->Text().substr(0, 2));
    }
    EXPECT_EQ(times, (std::vector<std::string>{"20", "21", "22"}));
    // Back from 22 over 21 and 20 to noon. Each call starts from the clock as the last one left
    // it, so no frame is needed between them.
    machine->timeLine->MoveToPrevEvent();
    machine->timeLine->MoveToPrevEvent();
    machine->timeLine->MoveToPrevEvent();
    Frame();
    EXPECT_EQ(machine->time->hour->Text().substr(0, 2), "13") << "noon by the Sun";

    const double noon = Time().Jd();
    // From 59 seconds before noon the next event is one after it; from 61 seconds it is noon
    // itself, which is not greater than noon. The way back mirrors this.
    for (const double seconds : {59.0, 61.0}) {
        const bool isNear = seconds < 60;
        Time().SetJd(noon - seconds * Second);
        machine->timeLine->MoveToNextEvent();
        EXPECT_EQ(Time().Jd() > noon, isNear) << "what is less than a minute away has been reached";
        Time().SetJd(noon + seconds * Second);
        machine->timeLine->MoveToPrevEvent();
        EXPECT_EQ(Time().Jd() < noon, isNear);
    }

    Show(Utc(2026, 6, 21, 12), TimeLineType::Year);
    machine->timeLine->MoveToNextEvent();
    EXPECT_NEAR(Time().Jd(), Utc(2026, 6, 29, 23, 57), 0.1) << "the full Moon of June";
}

TEST_F(TimeMachineTest, NowAndTheBellFollowTheClock) {
    Time().SetNow(true);
    Frame(2);
    EXPECT_FALSE(machine->now->GetOn());
    EXPECT_FALSE(machine->now->MouseControl());
    Time().SetJd(Time().NowJd() + 20 * Minute);
    Frame(2);
    EXPECT_TRUE(machine->now->GetOn());
    EXPECT_EQ(machine->notificationMultistateButton->CurrentState(), 0);
    // The reminder is given in days, like Jd: 30 / 1440 is half an hour, more than the 20 minutes
    // left until the chosen moment.
    machine->NotificationReminderMin = 30 / 1440.0f;
    Frame();
    EXPECT_EQ(machine->notificationMultistateButton->CurrentState(), 1) << "it would have rung ten minutes ago";
    Tap(*machine->now);
    EXPECT_TRUE(Time().Now());
}

TEST_F(TimeMachineTest, SaysTheMinuteAndFitsItsRow) {
    // At 59 seconds the text still says 14:00, so seconds are cut off and not rounded.
    Show(Utc(2026, 6, 21, 12) + 59 * Second);
    EXPECT_EQ(Texts(), "2026 Jun 21 14:00");
    // Most minutes have no exact value as a fraction of a day. One that falls just short must not
    // be cut down to 14:00.
    Time().SetJd(Utc(2026, 6, 21, 12, 1));
    Frame();
    EXPECT_EQ(Texts(), "2026 Jun 21 14:01");
    GoTo("Asia/Kathmandu", 27.7, 85.3);
    Frame();
    // Kathmandu is 5:45 ahead of UTC, so 12:01 becomes 17:46.
    EXPECT_EQ(Texts(), "2026 Jun 21 17:46");

    // What the line moves stands out.
    const auto selected = Global<Interface::Styles>().ColorByKey("TimeMachineTimeSelectedColor");
    // The order must match the values of TimeLineType, since i is compared with type. Counting
    // down leaves the line on type 0 for the labels read below.
    const Interface::SpriteText* texts[] = {machine->time->day.Get(), machine->time->hour.Get(),
                                            machine->time->year.Get()};
    for (int type = 2; type >= 0; --type) {
        Show(Time().Jd(), static_cast<TimeLineType>(type));
        for (int i = 0; i < 3; ++i) EXPECT_EQ(texts[i]->color == selected, i == type) << type << i;
    }

    const auto labels = [&] {
        std::string all;
        for (const auto* text : machine->timeLine->Object().GetAllBelow<Interface::SpriteText>()) all += text->Text();
        return all;
    };
    EXPECT_EQ(labels().find("PM"), std::string::npos);
    Global<Engine::Scene>().Pause(true);
    Phone().facts.uses24HourClock = false;
    Global<Engine::Scene>().Pause(false);
    Frame(2);
    EXPECT_NE(labels().find("3 PM"), std::string::npos);
    EXPECT_EQ(machine->time->hour->Text().substr(0, 4), "5:46");

    const Interface::SpriteText& year = *machine->time->year;
    for (const double jd : {Utc(-998, 6, 21), Utc(2026, 6, 21)}) {
        Show(jd);
        EXPECT_EQ(year.DisplayString(), year.Text());
    }

    for (const int width : {1080, 360, 240, 320}) {
        Phone().facts.uses24HourClock = width != 320;
        Global<Engine::Screen>().Set(width, 2 * width, 160, {});
        Frame(2);
        const TimeControl& time = *machine->time;
        // Both arrows must keep the same distance from their edges: if the right one ends at 350
        // of 360, the left one has to begin at 10, give or take 2.
        const float right = time.next->borderMin.x + time.next->designSize.x;
        EXPECT_NEAR(time.prev->borderMin.x, static_cast<float>(width) - right, 2) << width;
        EXPECT_GE(time.prev->borderMin.x, 0) << width;
    }
}

TEST_F(TimeMachineTest, TheMomentIsWholeInEveryLanguage) {
    InEveryLanguage([&] {
        // On its side, a small phone keeps its edges free. Half of a screen is low and narrow.
        for (const auto& [width, height] : {std::pair{320, 568}, {536, 320}, {411, 400}}) {
            Global<Engine::Screen>().Set(width, height, 160, {});
            for (const int year : {2026, -998}) {
                for (int month = 1; month <= 12; ++month) {
                    Show(Utc(year, month, 28, 20, 40));
                    for (const auto& text : {machine->time->year, machine->time->day, machine->time->hour}) {
                        EXPECT_EQ(text->DisplayString(), text->Text()) << width << " " << year;
                    }
                }
            }
        }
    });
}

TEST_F(TimeMachineTest, LabelsStandApartInEveryLanguage) {
    constexpr float kLeastGap = 3;
    InEveryLanguage([&] {
        for (const int width : {320, 360, 568, 800}) {
            Global<Engine::Screen>().Set(width, 640, 160, {});
            for (int type = 0; type < 3; ++type) {
                Show(Utc(2026, 3, 29, 20, 40), static_cast<TimeLineType>(type));  // after a change of clocks
                SCOPED_TRACE(fmt::format("{} {}", width, type));
                const auto& line = machine->timeLine->CurrentTimeLineView()->Object();
                // Far to the left, so that the first label passes the check of the gap.
                float end = -1000;
                int count = 0;
                for (const auto* label : line.Find("Band/Labels")->GetAllBelow<Interface::SpriteText>()) {
                    if (label->Text().empty()) continue;
                    const float half = label->GetTextWidth(label->Text()) / 2;
                    const float middle = label->borderMin.x + label->designSize.x / 2;
                    EXPECT_EQ(label->DisplayString(), label->Text());
                    // Relies on the labels coming from left to right. One with its middle at 100
                    // and a width of 20 ends at 110, so the next may begin at 113 at the earliest.
                    EXPECT_GE(middle - half, end + kLeastGap) << label->Text();
                    end = middle + half;
                    ++count;
                }
                EXPECT_GE(count, 9);  // three in each period
            }
        }
    });
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
