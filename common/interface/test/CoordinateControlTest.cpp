/*
 * Drives the entry of latitude, longitude and elevation the way a person does, with taps, keys and
 * tabs. Each coordinate exists in two sections, decimal degrees and degrees with minutes and
 * seconds, and switching the tab carries the value from one to the other. Most tests show a place,
 * edit fields in one section, switch and compare the texts of the other or the resulting location.
 * The central rule is that rounding for display must not reach the location unless somebody edits
 * that line.
 */
#include "common/interface/fields/CoordinateControl.h"

#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/fields/CoordinateSection.h"
#include "common/interface/fields/CoordinateValidator.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/templates/Coordinates.h"
#include "common/interface/templates/Texts.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::Input;
using Engine::Key;
using LocationService::Location;

class CoordinateTest : public InterfaceTest {
protected:
    // The handler keeps only the latest verdict, so a test can clear it and see whether a change
    // reports again.
    void SetUp() override {
        InterfaceTest::SetUp();
        entry = root->Object().Instantiate(MakeCoordinateControl(), "entry").Get<CoordinateControl>();
        entry->TextChanged.Add([this](bool valid) { isValid = valid; });
    }
    // Everything is scaled by 1 here so that field positions do not depend on the screen's
    // density. The height unit is a factor on the altitude in metres: with 3, an altitude of 100
    // is shown as 300.
    void Show(const Location& location, double heightUnit = 1, const std::string& mode = "") {
        entry->SetState(location, heightUnit, "m", mode);
        entry->SetVisibilityFields(true);
        root->SetForcedScaleRecursive(1);
        Frame(2);
    }
    // All fields of a coordinate in one way of writing, and the name of its hemisphere's tab.
    static std::string Texts(const Engine::Ref<CoordinateSection>& section) {
        std::string texts;
        for (const auto& field : section->validator->fields) texts += field.editText->GetText() + " ";
        return texts + (section->switcher ? section->switcher->Selected : "");
    }
    static EditText& Field(const Engine::Ref<CoordinateSection>& section, std::size_t i = 0) {
        return *section->validator->fields[i].editText;
    }
    // The tap gives the field focus, which the keys need. The old text is deleted in a frame of
    // its own before the new one is typed, and the frames after it let the change reach the
    // validator and the entry.
    static void Enter(EditText& field, const std::string& text) {
        Tap(field.Position());
        Global<Input>().PressKey(Key::SelectAll);
        Global<Input>().PressKey(Key::Backspace);
        Frame();
        Global<Input>().Type(text);
        Frame(2);
    }
    // A tab of the way of writing or of a hemisphere.
    static void TapTab(const AnimatedTabControl& bar, const std::string& name) {
        Tap(bar.checkBoxContainer->Object().Find(name)->Get<Control>()->Position());
        Frame(30);
    }

    CoordinateControl* entry = nullptr;
    // Empty until a change has been reported, which is different from false.
    std::optional<bool> isValid;
};

TEST_F(CoordinateTest, ShowsAPlaceInBothWays) {
    struct Case {
        Location location;
        const char* latitude;
        const char* longitude;
        const char* elevation;
        const char* latitudeParts;
        const char* longitudeParts;
    };
    // In the second case 0.00049 degrees are 1.764 seconds: the decimal field rounds them to 0,
    // the seconds field shows 1. A longitude of 200 stays as it is in decimals but becomes 160
    // west. A location of the default type shows zeros instead of its numbers.
    const Case kCases[] = {
        // South is the second tab of the latitude, east that of the longitude.
        {{-33.5, 151.25, 58}, "-33.5 ", "151.25 ", "58 ", "33 30 0 1", "151 15 0 1"},
        {{0.00049, 200, 1.005}, "0 ", "200 ", "1.01 ", "0 0 1 0", "160 0 0 0"},
        {{46.5475, 7.9806, 3463, Location::Type::Default}, "0 ", "0 ", "0 ", "0 0 0 0", "0 0 0 1"},
    };
    for (const Case& c : kCases) {
        Show(c.location);
        EXPECT_EQ(Texts(entry->latitude.ddd), c.latitude);
        EXPECT_EQ(Texts(entry->longitude.ddd), c.longitude);
        EXPECT_EQ(Texts(entry->elevation.ddd), c.elevation);
        EXPECT_EQ(Texts(entry->latitude.dms), c.latitudeParts);
        EXPECT_EQ(Texts(entry->longitude.dms), c.longitudeParts);
        EXPECT_EQ(Texts(entry->elevation.dms), c.elevation);
    }
}

TEST_F(CoordinateTest, WhatNobodyChangedStaysExact) {
    const Location place(46.54752891, -7.98061234, 3463.127);
    Show(place, 3.28);
    TapTab(*entry->tabControl, "1");
    TapTab(*entry->tabControl, "0");
    // The fields show fewer decimals than this, so the value cannot have been read back from them.
    EXPECT_EQ(entry->GetLocation().Latitude, place.Latitude);
    EXPECT_EQ(entry->GetLocation().Longitude, place.Longitude);
    EXPECT_DOUBLE_EQ(entry->GetLocation().Altitude, place.Altitude);
}

TEST_F(CoordinateTest, TypedValuesFollowIntoTheOtherWay) {
    Show({10, 20, 30});
    std::string mode;
    entry->ModeChanged.Add([&](const std::string& name) { mode = name; });
    Enter(Field(entry->latitude.ddd), "45.500001");  // as maps write it
    TapTab(*entry->tabControl, "1");
    EXPECT_EQ(mode, "1");
    // The rest of 0.000001 degrees is 0.0036 seconds and shows as 0.
    EXPECT_EQ(Texts(entry->latitude.dms), "45 30 0 0");
    EXPECT_EQ(Texts(entry->longitude.dms), "20 0 0 1");

    isValid.reset();
    TapTab(*entry->latitude.dms->switcher, "1");
    EXPECT_EQ(isValid, true) << "another hemisphere is a change";
    TapTab(*entry->longitude.dms->switcher, "0");
    Enter(Field(entry->longitude.dms, 1), "30");
    // Exactly -45.5: once the line is edited here, the value comes from the visible parts and the
    // tiny rest is gone.
    EXPECT_EQ(entry->GetLocation().Latitude, -45.5);
    // 20 degrees and 30 minutes, made negative by the western tab.
    EXPECT_EQ(entry->GetLocation().Longitude, -20.5);
    TapTab(*entry->tabControl, "0");
    EXPECT_EQ(Texts(entry->latitude.ddd), "-45.5 ");
}

TEST_F(CoordinateTest, EmptyFieldsBringThePlaceBackInTheOtherWay) {
    Show({10, 20, 30});
    for (const auto* line : {&entry->latitude, &entry->longitude, &entry->elevation}) Enter(Field(line->ddd), "");
    TapTab(*entry->tabControl, "1");
    // Nothing can be converted from an empty field, so the place first shown is used.
    EXPECT_EQ(Texts(entry->latitude.dms), "10 0 0 0");
}

// Each line falls back by itself: the longitude typed correctly is carried over although its
// neighbours are not numbers.
TEST_F(CoordinateTest, AMistypedCoordinateIsInTheOtherWayWhatItWasBefore) {
    Show({10, 20, 30});
    Enter(Field(entry->latitude.ddd), "38.78.04");
    Enter(Field(entry->longitude.ddd), "-9.5");
    Enter(Field(entry->elevation.ddd), "1.200.5");
    TapTab(*entry->tabControl, "1");
    EXPECT_EQ(Texts(entry->latitude.dms), "10 0 0 0");
    EXPECT_EQ(Texts(entry->longitude.dms), "9 30 0 0");
    EXPECT_EQ(Texts(entry->elevation.dms), "30 ");

    Enter(Field(entry->latitude.dms), "8.5");  // degrees are whole here
    // The minutes are fine, but one bad part spoils the whole line, so they are dropped too.
    Enter(Field(entry->latitude.dms, 1), "42");
    TapTab(*entry->tabControl, "0");
    EXPECT_EQ(Texts(entry->latitude.ddd), "10 ");

    // This is a number but beyond 90 degrees, and is treated like a mistyped one.
    Enter(Field(entry->latitude.ddd), "350");  // without its point
    TapTab(*entry->tabControl, "1");
    EXPECT_EQ(Texts(entry->latitude.dms), "10 0 0 0");
    EXPECT_EQ(entry->GetLocation().Latitude, 10);
}

TEST_F(CoordinateTest, OnlyTheElevationMayBeMissing) {
    Show({10, 20, 30}, 3);
    Enter(Field(entry->elevation.ddd), "300");
    // The typed height is divided by the unit: 300 / 3.
    EXPECT_DOUBLE_EQ(entry->GetLocation().Altitude, 100);
    Enter(Field(entry->elevation.ddd), "");
    EXPECT_EQ(isValid, true);
    Enter(Field(entry->latitude.ddd), "90.5");
    EXPECT_EQ(isValid, false);
    Enter(Field(entry->latitude.ddd), "");
    EXPECT_EQ(isValid, false);
    Enter(Field(entry->latitude.ddd), "-90");
    EXPECT_EQ(isValid, true);
}

TEST_F(CoordinateTest, TakesAllTheDecimalsThatAMapCopies) {
    Show({10, 20, 30});
    Enter(Field(entry->latitude.ddd), "40.74844205447612");
    Enter(Field(entry->longitude.ddd), "-73.985664408111573");
    EXPECT_EQ(isValid, true);
    // The typed digits are kept in full, even though a shown place is rounded to a few decimals.
    EXPECT_DOUBLE_EQ(entry->GetLocation().Longitude, -73.985664408111573);
}

TEST_F(CoordinateTest, ReturnAndTabWalkThroughTheFields) {
    Show({10, 20, 30});
    const auto press = [](Key key) {
        Global<Input>().PressKey(key);
        Frame();
        Global<Input>().ReleaseKey(key);
        Frame(2);
    };
    Tap(Field(entry->latitude.ddd).Position());
    press(Key::Return);
    EXPECT_TRUE(Field(entry->longitude.ddd).GetFocus());
    press(Key::Tab);
    EXPECT_TRUE(Field(entry->elevation.ddd).GetFocus());
    // Shift is let go within the same frame as the key goes down, so its state has to be taken
    // from the moment of the press.
    const auto pressWithShift = [&](Key key) {
        Global<Input>().SetShift(true);
        Global<Input>().PressKey(key);
        Global<Input>().SetShift(false);  // quick hands
        Frame(3);
    };
    pressWithShift(Key::Tab);
    EXPECT_TRUE(Field(entry->longitude.ddd).GetFocus()) << "with Shift backwards";
    press(Key::Tab);
    press(Key::Return);
    // Return in the last field gives up the focus instead of starting over.
    EXPECT_FALSE(Field(entry->elevation.ddd).GetFocus());

    Tap(Field(entry->latitude.ddd).Position());
    pressWithShift(Key::Tab);
    EXPECT_TRUE(Field(entry->latitude.ddd).GetFocus()) << "none comes before it";
    Frame(30);
    Tap(entry->latitude.title->Position());
    EXPECT_FALSE(Field(entry->latitude.ddd).GetFocus()) << "a touch beside the fields puts the keyboard away";
}

TEST_F(CoordinateTest, EveryDigitHasRoomInANarrowBox) {
    Show({-12.5, 151.9, 0}, 1, "1");
    for (const float width : {296.0f, 256.0f}) {
        // The screen is 1000 pixels wide, so this scale makes the entry as many points wide as the
        // loop asks for.
        root->forcedScale = 1000 / width;
        root->SetForcedScaleRecursive(1000 / width);
        Frame(2);
        ASSERT_NEAR(entry->Size(true).x, width, 1e-3);
        for (std::size_t i = 0; i < 3; ++i) {
            const EditText& field = Field(entry->longitude.dms, i);
            SpriteText& text =
                *root->Object().Instantiate(MakeLabel({.text = i == 0 ? "180" : "59"}), "text").Get<SpriteText>();
            EXPECT_GE(field.Size(true).x, text.designSize.x) << width << ' ' << i;
        }
    }
}

TEST_F(CoordinateTest, NoHemisphereIsCutWhereItHasTwoCharacters) {
    Show({-12.5, 151.9, 0}, 1, "1");
    AnimatedTabControl& bar = *entry->latitude.dms->switcher;
    for (const auto& [north, south] : {std::pair("北緯", "南緯"), std::pair("북위", "남위")}) {
        bar.Init({north, south});
        Frame(2);
        // A latitude below zero selects the second tab, so north is found on its unselected label
        // and south on the selected one. A label cut for lack of room would no longer equal its
        // name.
        EXPECT_EQ(GetChildRecursively<SpriteText>(bar, "off")->DisplayString(), north);
        EXPECT_EQ(GetChild<SpriteText>(*bar.GetSelected(), "on")->DisplayString(), south);
    }
}

}  // namespace
}  // namespace Tovu::Interface
