/*
 * Checks a text field that lies over a control: where touches reach it, when its events arrive,
 * how its placeholder and clear button follow the text, and what closes the keyboard. Add builds a
 * field with both children, and the tests then tap, type or press keys and look at the text and
 * the focus. SetText changes the text at once, but listeners hear of it at the next dispatch, so
 * checks that depend on them need a Frame first.
 */
#include "common/interface/fields/EditText.h"

#include "common/interface/buttons/Button.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::Input;
using Engine::Key;

class EditTextTest : public InterfaceTest {
protected:
    EditText& Add(Engine::Vector2 size, Engine::Vector2 place = {}) {
        EditText* made = nullptr;
        // The children are added inside the building function, so that they are there when the
        // field first looks for them by name.
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                made = &object.Add<EditText>();
                made->designSize = size;
                // Controls are centred, and a border on one side moves them by half its size;
                // twice the place therefore gives the place itself.
                made->borderMin = place * 2.0f;
                made->forcedScale = 1;
                made->textSize = 16;
                auto& hint = object.AddChild("PlaceHolder").Add<SpriteText>();
                hint.SetText("Place");
                auto& clear = object.AddChild("ClearButton").Add<Button>();
                clear.forcedScale = 1;
                clear.designSize = {40, 40};
                // The button's middle moves by (200 + 40) / 2 = 120 for a field 200 wide, so it
                // covers 100 to 140, right next to the field's edge.
                clear.borderMin.x = size.x + 40;  // beside the field
                clear.SetMouseControl(true);
            },
            "field");
        Frame();
        return *made;
    }
    static void Type(const std::string& text) {
        Global<Input>().Type(text);
        Frame();
    }
    static void PressKey(Key key) {
        // Press and release need a frame each, so that the input sees the key go down and come up
        // again.
        Global<Input>().PressKey(key);
        Frame();
        Global<Input>().ReleaseKey(key);
        Frame();
    }
};

TEST_F(EditTextTest, TheFieldLiesExactlyOverTheControl) {
    Global<Engine::Screen>().Set(1080, 1920, 320, {});
    EditText& field = Add({200, 50});
    const auto takes = [&](Engine::Vector2 pixel) {
        // Takes the focus away first, or a hit from the call before would pass for one of this
        // touch.
        field.TurnKeyboard(false);
        Global<Input>().PressTouch(1, pixel);
        Frame();
        Lift();
        Frame();
        return field.GetFocus();
    };
    // The screen's middle is (540, 960), so the field covers 440 to 640 and 935 to 985. The first
    // pixel belongs to it, the one at the far end doesn't.
    EXPECT_TRUE(takes({440, 935}));
    EXPECT_TRUE(takes({639, 984}));
    EXPECT_FALSE(takes({439, 935}));
    EXPECT_FALSE(takes({440, 934}));
    EXPECT_FALSE(takes({640, 984}));
    EXPECT_FALSE(takes({639, 985}));
}

TEST_F(EditTextTest, ATemplateMaySetItsText) {
    // The text is set while the object is still being built, before the first frame.
    const auto build = [](Engine::SceneObject& object) { object.Add<EditText>().SetText("Bern"); };
    const auto& field = *root->Object().Instantiate(build, "field").Get<EditText>();
    Frame();
    EXPECT_EQ(field.GetText(), "Bern");
}

TEST_F(EditTextTest, EventsArriveOneDispatchLater) {
    EditText& field = Add({200, 50});
    std::string heard;
    field.OnTextChanged.Add([&](EditText&, const std::string& text) { heard += text + " "; });
    field.SetText("Bern");
    EXPECT_EQ(field.GetText(), "Bern");
    EXPECT_EQ(heard, "");
    Frame();
    EXPECT_EQ(heard, "Bern ");
    field.SetText("Thun");
    // The event is still waiting at this point. Destroying the field must drop it, or listeners
    // would get a reference to a field that is gone.
    field.Object().Destroy();
    Frame();
    EXPECT_EQ(heard, "Bern ") << "nobody is there any more";
}

TEST_F(EditTextTest, BackspaceChangesOnlyTheFocusedField) {
    EditText& first = Add({200, 50}, {0, 100});
    EditText& second = Add({200, 50}, {0, -100});
    first.SetText("12");
    second.SetText("34");
    // 10 points from the right edge of the first field. Both fields hold text, so a key that went
    // to the wrong one would show.
    Tap({90, 100});
    PressKey(Key::Backspace);
    EXPECT_EQ(first.GetText(), "1");
    EXPECT_EQ(second.GetText(), "34");
}

TEST_F(EditTextTest, PlaceholderAndClearButtonFollowTheText) {
    EditText& field = Add({200, 50});
    const auto* clear = GetChild<Button>(field, "ClearButton");
    EXPECT_TRUE(field.Placeholder()->Object().IsActive());
    // The button is hidden through its alpha and the placeholder through its active state, so they
    // are checked in different ways.
    EXPECT_EQ(clear->alpha, 0);
    Tap({0, 0});
    Type("Z");
    // Type has run one frame already; the second leaves time for the change to reach the
    // placeholder and the button.
    Frame();
    EXPECT_FALSE(field.Placeholder()->Object().IsActive());
    EXPECT_EQ(clear->alpha, 1);
    Tap(clear->Position());
    Frame();
    EXPECT_EQ(field.GetText(), "");
    EXPECT_TRUE(field.Placeholder()->Object().IsActive());
    EXPECT_EQ(clear->alpha, 0);
}

TEST_F(EditTextTest, TheReturnKeyHidesTheKeyboardUnlessToldOtherwise) {
    EditText& field = Add({200, 50});
    Tap({0, 0});
    // A handler that returns false keeps the keyboard open; without a handler the key closes it.
    field.OnReturn = [](EditText&) { return false; };
    PressKey(Key::Return);
    EXPECT_TRUE(field.GetFocus());
    field.OnReturn = nullptr;
    PressKey(Key::Return);
    EXPECT_FALSE(field.GetFocus());
}

TEST_F(EditTextTest, TheBackKeyPutsTheKeyboardAwayBeforeItLeavesThePage) {
    int backs = 0;
    const auto heard = Global<HardwareInputManager>().BackPressed.Subscribe([&] { ++backs; });
    EditText& field = Add({200, 40});
    Tap({0, 0});
    Type("Ber");
    PressKey(Key::Escape);
    // The field uses up the first press, so the page doesn't hear it. The typed text stays.
    EXPECT_EQ(backs, 0);
    EXPECT_FALSE(field.GetFocus());
    EXPECT_EQ(field.GetText(), "Ber");
    PressKey(Key::Escape);
    EXPECT_EQ(backs, 1);
}

TEST_F(EditTextTest, AHiddenControlShowsNoField) {
    EditText& field = Add({200, 50});
    const auto isThere = [&] {
        field.TurnKeyboard(false);
        Tap({0, 0});
        return field.GetFocus();
    };
    EXPECT_TRUE(isThere());
    field.SetActive(false);
    EXPECT_FALSE(isThere());
    field.SetActive(true);
    // Each way of hiding is tried alone, so the one before is undone first.
    field.SetVisibility(false);
    EXPECT_FALSE(isThere());
    field.SetVisibility(true);
    root->alpha = 0;
    // The parent's alpha reaches the field with the next frame, whereas the two setters above work
    // at once.
    Frame();
    EXPECT_FALSE(isThere());
}

TEST_F(EditTextTest, NoKeyboardStaysBehindAPageThatHasGone) {
    EditText& field = Add({200, 50});
    field.SetVisibility(false);  // the page begins to go
    // The keyboard is asked for while the field is already invisible. Deactivating it has to drop
    // the focus all the same.
    field.TurnKeyboard(true);
    field.SetActive(false);
    EXPECT_FALSE(field.GetFocus());
}

TEST_F(EditTextTest, RefusesLongerTexts) {
    EditText& field = Add({200, 50});
    field.maxCharacters = 5;
    field.SetText("12345");
    field.SetText("123456");
    EXPECT_EQ(field.GetText(), "12345");
    Tap({0, 0});
    // The limit holds for typing as well as for SetText: a field with 5 of 5 characters drops the
    // 6.
    Type("6");
    EXPECT_EQ(field.GetText(), "12345");
}

TEST_F(EditTextTest, ATapAnywhereOnItsBoxOpensTheKeyboard) {
    Engine::SceneObject& box = root->Object().Instantiate(MakeField({.icon = "search", .hasClearButton = true}), "box");
    root->SetForcedScaleRecursive(1);
    auto& edit = *box.Find("Edit")->Get<EditText>();
    edit.SetText("Tekapo");
    // The clear button appears through the text's event, so it needs these frames before it can be
    // tapped.
    Frame(2);
    Tap(box.Find("Icon")->Get<Control>()->Position());
    // The icon is a neighbour of the field in the box, not a part of it, and still passes the tap
    // on.
    EXPECT_TRUE(edit.GetFocus());
    Tap(box.Find("Edit/ClearButton")->Get<Control>()->Position());
    EXPECT_EQ(edit.GetText(), "");
}

}  // namespace
}  // namespace Tovu::Interface
