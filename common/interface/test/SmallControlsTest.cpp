/*
 * Tests several small controls that share no state, each built by hand below the root. Most are
 * put together in an Instantiate callback, where parts and start values are set before the call
 * returns, and then tapped or changed through their methods. Tests that depend on layout or on a
 * movement let frames pass before they check.
 */
#include <gtest/gtest.h>

#include <string>

#include "common/interface/buttons/MultistateButton.h"
#include "common/interface/buttons/RadiobuttonGroup.h"
#include "common/interface/buttons/SwitcherTexts.h"
#include "common/interface/buttons/TextButton.h"
#include "common/interface/buttons/TwoLabelSwitcher.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/render/Material.h"

namespace Tovu::Interface {
namespace {

class SmallControlsTest : public InterfaceTest {};

TEST_F(SmallControlsTest, ATapOnTheChosenRadioBoxKeepsIt) {
    std::string calls;
    RadiobuttonGroup* group = nullptr;
    root->Object().Instantiate(
        [&](Engine::SceneObject& object) {
            object.Add<Control>();
            group = &object.Add<RadiobuttonGroup>();
            for (const char* name : {"a", "b"}) {
                auto& box = object.AddChild(name).Add<CheckBox>();
                box.forcedScale = 1;
                box.designSize = {100, 100};
                // The box is centred, so a border on one side shifts it by half: -200 puts box a
                // around -100, where the tap goes.
                box.borderMin.x = *name == 'a' ? -200.0f : 200.0f;
                group->checkboxes.emplace_back(&box);
            }
        },
        "group");
    group->SelectionChanged.Add([&](CheckBox& box) { calls += box.Name(); });
    Frame();
    const auto state = [&] {
        return std::string(group->checkboxes[0]->GetOn() ? "A" : "a") + (group->checkboxes[1]->GetOn() ? "B" : "b");
    };
    Tap({-100, 0});
    EXPECT_EQ(state(), "Ab");
    Tap({-100, 0});
    EXPECT_EQ(state(), "Ab");
    Tap({100, 0});
    EXPECT_EQ(state(), "aB");
    // The second tap on box a changed nothing and told nothing, so only two names are here.
    EXPECT_EQ(calls, "ab");
}

TEST_F(SmallControlsTest, AMultistateButtonShowsTheButtonOfItsState) {
    MultistateButton* states = nullptr;
    root->Object().Instantiate(
        [&](Engine::SceneObject& object) {
            states = &object.Add<MultistateButton>();
            // Has to be set in the callback, as the right button is already expected when
            // Instantiate returns, without a frame.
            states->startState = 1;
            for (int i = 0; i < 3; ++i) states->stateButtons.emplace_back(&object.AddChild("b").Add<Button>());
        },
        "states");
    const auto shown = [&] {
        std::string result;
        for (const auto& button : states->stateButtons) result += button->Object().IsActive() ? '1' : '0';
        return result;
    };
    EXPECT_EQ(shown(), "010");
    states->ChangeState(2);
    EXPECT_EQ(shown(), "001");
    // A state without a button is accepted and hides them all.
    states->ChangeState(7);
    EXPECT_EQ(shown(), "000");
}

TEST_F(SmallControlsTest, MoonsSideBySideKeepTheirOwnLight) {
    const auto material = std::make_shared<Engine::Material>("MoonDisc");
    MoonPhaseControl* moons[2];
    for (MoonPhaseControl*& moon : moons) {
        moon = &Make<MoonPhaseControl>(*root, "moon");
        auto& sprite = moon->Object().AddChild("Sprite").Add<Sprite>();
        // Both sprites get the same material object. Setting the second moon's light must not
        // change the first one's, so each is read through its sprite's ActualMaterial.
        sprite.material = material;
        moon->sprite = &sprite;
    }
    moons[0]->UpdateState(0, 0);
    // Both arguments are a quarter turn in radians. The light, along z at an angle of 0, then
    // comes along x, and the sprite itself is turned as well.
    moons[1]->UpdateState(1.5707963f, 1.5707963f);
    Frame();
    const auto light = [&](int i) { return moons[i]->sprite->ActualMaterial()->GetVector("_Light"); };
    EXPECT_NEAR(light(0).z, 1, 1e-6);
    EXPECT_NEAR(light(1).x, 1, 1e-6);
    EXPECT_NEAR(light(1).z, 0, 1e-6);
    // A quarter turn takes what was on the right to the top.
    const Engine::Vector3 right = moons[1]->sprite->Object().Rotation() * Engine::Vector3{1, 0, 0};
    EXPECT_NEAR(right.y, 1, 1e-6);
}

TEST_F(SmallControlsTest, TheKnobOfATwoLabelSwitcherMovesToTheTappedSide) {
    TwoLabelSwitcher* switcher = nullptr;
    root->Object().Instantiate(
        [&](Engine::SceneObject& object) {
            switcher = &object.Add<TwoLabelSwitcher>();
            switcher->designSize = {200, 60};
            auto& knob = object.AddChild("knob").Add<Control>();
            knob.anchor[0] = Anchor::MinSide;
            knob.designSize = {100, 60};
            switcher->knob = &knob;
            switcher->leftLabel = &object.AddChild("left").Add<SpriteText>();
            switcher->rightLabel = &object.AddChild("right").Add<SpriteText>();
            auto& button = object.AddChild("button").Add<Button>();
            // The button covers the whole switcher, so a tap in its middle reaches it.
            button.anchor = {Anchor::BothSides, Anchor::BothSides};
            button.SetMouseControl(true);
            switcher->button = &button;
        },
        "switcher");
    switcher->SetForcedScaleRecursive(1);
    std::string calls;
    switcher->OnStateChanged.Add([&](TwoLabelSwitcher&, bool right) { calls += right ? "right " : "left "; });
    Frame();
    // A knob of 100 in a switcher of 200 has its centre at -50 on the left and at 50 on the right.
    EXPECT_FLOAT_EQ(switcher->knob->Position().x, -50);
    EXPECT_EQ(switcher->leftLabel->borderMin.x, 50);
    EXPECT_EQ(switcher->rightLabel->borderMax.x, 50);
    Tap({0, 0});
    // The knob slides, so its new place is checked only after enough frames.
    Frame(20);
    EXPECT_FLOAT_EQ(switcher->knob->Position().x, 50);
    EXPECT_EQ(switcher->rightLabel->colorTag, "SwitcherLabelOn");
    EXPECT_EQ(switcher->leftLabel->colorTag, "SwitcherLabelOff");
    // The switcher is on the right already, so this call adds no event.
    switcher->UserSetOn(true);
    EXPECT_EQ(calls, "right ");
}

TEST_F(SmallControlsTest, TabsPlacedByHandGetTheirTextsOnBothLooks) {
    auto& texts = root->Object().AddChild("texts").Add<SwitcherTexts>();
    for (auto* looks : {&texts.tabOnText, &texts.tabOffText}) {
        for (int i = 0; i < 2; ++i) looks->emplace_back(&Make<SpriteText>(*root, "label"));
    }
    texts.texts = {"COMPASS_N", "COMPASS_SW"};
    Frame();
    EXPECT_EQ(texts.tabOnText[1]->Text(), "SW");
    EXPECT_EQ(texts.tabOffText[1]->Text(), "SW");
}

TEST_F(SmallControlsTest, ATextButtonIsAsWideAsItsTextAndShowsItsIconWhenAsked) {
    TextButton* button = nullptr;
    root->Object().Instantiate(
        [&](Engine::SceneObject& object) {
            button = &object.Add<TextButton>();
            button->designSize.y = 48;
            auto& text = object.AddChild("Text").Add<SpriteText>();
            text.anchor = {Anchor::BothSides, Anchor::BothSides};
            text.borderMin.x = text.borderMax.x = 8;
            text.SetBaseCharacterSize(18);
            auto& icon = object.AddChild("Icon").Add<Sprite>();
            icon.anchor[0] = Anchor::MaxSide;
            icon.designSize = {24, 24};
        },
        "button");
    button->SetForcedScaleRecursive(1);
    for (const char* text : {"Ok", "Share this night with friends"}) {
        button->SetText(text);
        // The text, 8 at both sides, 16 more, and the icon.
        const float needed = button->GetTextWidth(text) + 32 + 18;
        EXPECT_LE(button->Width(), needed);
        EXPECT_GT(button->Width(), needed - 4);
        // The width is rounded down to a multiple of 4: a need of 75 would give 72. That is why it
        // may fall short by less than 4.
        EXPECT_EQ(std::fmod(button->Width(), 4), 0);
    }
    // The minimum applies when the text is set, so SetText has to follow it.
    button->minWidth = 300;
    button->SetText("Ok");
    EXPECT_EQ(button->Width(), 300);

    const auto& icon = *GetChild<Sprite>(*button, "Icon");
    Frame(3);
    EXPECT_FALSE(icon.Object().IsActive());
    button->SetIconActive(true);
    Frame(3);
    EXPECT_TRUE(icon.Object().IsActive());
    // The icon was made 24 wide; the button shrinks it to 18, the character size of its text.
    EXPECT_EQ(icon.Size(), (Vector2{18, 18}));
    button->SetColor({1, 0, 0, 1});
    // The colour reaches the icon at once, without a frame.
    EXPECT_EQ(icon.color, button->Color());
}

}  // namespace
}  // namespace Tovu::Interface
