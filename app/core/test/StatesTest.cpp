/*
 * Checks the stored choices of the user. A States object reads them when it is created, changes
 * stay in that object, and Save writes them for those created later. Two processes sharing one
 * data folder prove that the values come from storage and not from memory.
 */
#include "app/core/providers/States.h"

#include "common/foundation/test/Fixture.h"
#include "common/foundation/test/Process.h"

namespace Tovu::Quenvar {
namespace {

class StatesTest : public ServicesTest {};

TEST_F(StatesTest, EveryChoiceReachesTheNextProcess) {
    RunProcess(data_.Path(), [] {
        States states;
        // The folder is still empty, so these are the defaults. Each flag is turned round below,
        // so a value that was not saved shows up as its default in the second process.
        EXPECT_TRUE(states.IsAddressLookups && states.IsElevationLookups && states.IsQuickLocation);
        EXPECT_TRUE(states.IsTrueNorth && states.ShouldShowIntro);
        EXPECT_FALSE(states.IsImperial || states.AgreePolicy);
        EXPECT_EQ(states.ChosenReminder(), 0);
        // The joined text is empty only if both modes are.
        EXPECT_EQ(states.GridMode + states.UnderHorizonMode, "");

        states.IsAddressLookups = states.IsElevationLookups = states.IsQuickLocation = false;
        states.IsTrueNorth = states.ShouldShowIntro = false;
        states.IsImperial = states.AgreePolicy = true;
        states.SetChosenReminder(3);
        states.GridMode = "Azimuth";
        states.UnderHorizonMode = "Dim";
        states.Save();
    });
    RunProcess(data_.Path(), [] {
        const States states;
        EXPECT_FALSE(states.IsAddressLookups || states.IsElevationLookups || states.IsQuickLocation);
        EXPECT_FALSE(states.IsTrueNorth || states.ShouldShowIntro);
        EXPECT_TRUE(states.IsImperial && states.AgreePolicy);
        EXPECT_EQ(states.ChosenReminder(), 3);
        EXPECT_EQ(states.GridMode, "Azimuth");
        EXPECT_EQ(states.UnderHorizonMode, "Dim");
    });
}

TEST_F(StatesTest, ANewReminderIsToldOnceAndKeptWithSave) {
    States states;
    std::vector<int> raised;
    const auto token = states.ReminderStateChanged.Subscribe([&](int index) { raised.push_back(index); });
    for (const int index : {0, 2, 2}) states.SetChosenReminder(index);
    // 0 is the choice already held and the second 2 repeats the first, so one event remains.
    EXPECT_EQ(raised, std::vector{2});
    // Another object still reads the old value: the event comes at once, the storage only with
    // Save.
    EXPECT_EQ(States().ChosenReminder(), 0);
    states.Save();
    EXPECT_EQ(States().ChosenReminder(), 2);
}

}  // namespace
}  // namespace Tovu::Quenvar
