/*
 * Checks the typed values that are kept in the preferences and tell listeners when they change. A
 * state compares a new value with the one it has read, so whether Value() was called before
 * SetValue() makes a difference. The last test uses two processes to see what really reaches the
 * disk.
 */
#include "common/foundation/startup/States.h"

#include "common/foundation/basics/Ticks.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/test/Process.h"
#include "engine/files/Preferences.h"

namespace Tovu::States {
namespace {

using Engine::Global;
using Engine::Preferences;

class StatesTest : public ServicesTest {
protected:
    template <class T>
    Engine::Subscription Count(State<T>& state, int& count) {
        // The counter is held by reference and has to outlive the subscription.
        return state.ValueChanged.Subscribe([&] { ++count; });
    }
};

TEST_F(StatesTest, ReadingChangesNothing) {
    // The key is the group followed by the name, here "InstallDay".
    IntState state(7, "Day", "Install");
    int changes = 0;
    const auto token = Count(state, changes);
    // A listener may read the preferences itself, so the value has to be stored before the event
    // is raised.
    state.ValueChanged.Add([] { EXPECT_EQ(Global<Preferences>().GetInt("InstallDay"), 8) << "saved before"; });
    EXPECT_EQ(state.Value(), 7);
    // Setting the default after reading it neither raises the event nor writes the key.
    state.SetValue(7);
    EXPECT_EQ(changes, 0);
    EXPECT_FALSE(Global<Preferences>().HasKey("InstallDay"));
    state.SetValue(8);
    EXPECT_EQ(changes, 1);
}

TEST_F(StatesTest, WhatWasNeverReadAlwaysCountsAsChanged) {
    Global<Preferences>().SetString("Name", "Vega");
    StringState state("", "Name");
    int changes = 0;
    const auto token = Count(state, changes);
    // The stored text is the same, but the state has not read it and so can't know; it reports a
    // change.
    state.SetValue("Vega");
    EXPECT_EQ(changes, 1);
}

TEST_F(StatesTest, AFloatForgivesTheLastDigits) {
    FloatState state(1, "Factor");
    int changes = 0;
    const auto token = Count(state, changes);
    // Without this reading, the next SetValue() would count as a change whatever its value.
    EXPECT_EQ(state.Value(), 1);
    state.SetValue(1.000005f);
    EXPECT_EQ(changes, 0);
    // A difference of 0.000005 raises no event, yet the new value is taken over.
    EXPECT_EQ(state.Value(), 1.000005f);
    state.SetValue(1.5f);
    EXPECT_EQ(changes, 1);
}

TEST_F(StatesTest, LastOverARestart) {
    // 2000-01-01, day 730119 of the calendar that begins with the year 1.
    const Engine::Clock::TimePoint date{std::chrono::seconds(946684800)};
    // Nothing in memory passes from this process to the next, so the values must come from the
    // files.
    RunProcess(data_.Path(), [&] {
        IntState(0, "Int").SetValue(-5);
        BoolState(false, "Bool").SetValue(true);
        StringState("", "String").SetValue("Größe");
        DateTimeState({}, "Date").SetValue(date);
    });
    RunProcess(data_.Path(), [&] {
        EXPECT_EQ(IntState(0, "Int").Value(), -5);
        EXPECT_TRUE(BoolState(false, "Bool").Value());
        EXPECT_EQ(StringState("", "String").Value(), "Größe");
        // Dates are stored as ticks of 100 nanoseconds since the year 1: 730119 days times 86400
        // seconds times 10000000.
        EXPECT_EQ(Global<Preferences>().GetString("Date"), "630822816000000000");
        EXPECT_EQ(DateTimeState({}, "Date").Value(), date);
        EXPECT_EQ(DayNumber(date), 730119);
    });
}

}  // namespace
}  // namespace Tovu::States
