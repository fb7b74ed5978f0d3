/*
 * Builds the page of buttons from top to bottom, with y as a running position that each block
 * moves on by its own height. Push buttons and icon buttons come in three states side by side,
 * then text buttons, then check boxes next to radio buttons, then choices. The first text button
 * also gets a component that swaps its text and colour on a click, by a queue of animation steps
 * that it moves forward on each update.
 */
#include "common/interface/buttons/RadiobuttonGroup.h"
#include "common/interface/buttons/TextButton.h"
#include "common/interface/look/StepAnimator.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Buttons.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

// Shows a button in its states: as it is, pressed, and out of use.
void AddStates(Engine::SceneObject& page, const Engine::Template& build, Vector2 place, float step) {
    // Gives back the ButtonDisabled of the new sample, so the template has to put that component
    // on its root object.
    const auto add = [&](int column) {
        return AddSample(page, build, place + Vector2{step * static_cast<float>(column), 0})
            .Object()
            .Get<ButtonDisabled>();
    };
    add(0);
    add(1)->SetPressed(true);
    add(2)->SetEnabled(false);
}

// Tells in turn how soon something is; the text fades while the frame grows or shrinks around it.
class Changing : public Engine::Component {
public:
    void OnStart() override {
        Object().Get<TextButton>()->OnButtonClick.Add([this](Button&) { Change(); });
    }
    void OnUpdate() override {
        // Empty until the first click. Nothing else drives the steps, so without this call the
        // text would stay as it is.
        if (change_) change_->Update(Engine::Global<Engine::Clock>().FrameTime());
    }

private:
    void Change() {
        auto& button = *Object().Get<TextButton>();
        const auto fade = [&button](float alpha) { button.SetTextAlpha(alpha); };
        const auto fadeFrame = [&button](float alpha) { button.SetBorderAlpha(alpha); };
        // Takes the old value and flips the member: the first click finds true and leads to
        // "Soon", the second finds false and leads back to "Now".
        const bool isNow = std::exchange(isNow_, !isNow_);
        // Runs from a later update, when Change has long returned, so isNow has to be a copy.
        const auto turn = [&button, isNow] {
            button.SetText(isNow ? "Soon" : "Now");
            button.SetColor(Engine::Global<Styles>().ColorByKey(isNow ? "MilkyWayColor" : "SunColor"));
        };
        constexpr float kSpeed = 5;
        // Fades out, swaps text and colour while the text can't be seen, then fades in. The first
        // step starts from the alphas the button has at that moment, so a click during a running
        // change doesn't make it jump. The frame goes down to 0.3 and not to 0, so it stays
        // visible while its size changes.
        change_ = StepAnimator::Queue(
            StepAnimator::Parallel(StepAnimator::Lerp(button.TextAlpha(), 0, kSpeed, fade),
                                   StepAnimator::Lerp(button.BorderAlpha(), 0.3f, kSpeed, fadeFrame)),
            StepAnimator::Single(turn),
            StepAnimator::Parallel(StepAnimator::Lerp(0, 1, kSpeed, fade),
                                   StepAnimator::Lerp(0.3f, 1, kSpeed, fadeFrame)));
    }

    StepAnimator::Pointer change_;
    bool isNow_ = true;
};

}  // namespace

void BuildButtonsPage(Engine::SceneObject& page) {
    float y = 16;
    const float columns[] = {0, 100, 200};
    const char* const states[] = {"At rest", "Pressed", "Out of use"};
    for (int i = 0; i < 3; ++i) AddCaption(page, states[i], {columns[i], y});
    y += 20;
    for (const ButtonLook look : {ButtonLook::Accent, ButtonLook::Raised, ButtonLook::Plain}) {
        // The step of 100 matches the columns of the captions above: 88 of button and 12 of gap.
        AddStates(page, MakeButton({.text = "Save", .look = look, .width = 88}), {0, y}, 100);
        y += 60;
    }
    for (const ButtonLook look : {ButtonLook::Plain, ButtonLook::Raised}) {
        AddStates(page, MakeIconButton({.picture = look == ButtonLook::Plain ? "share" : "crosshair", .look = look}),
                  {20, y}, 100);
        y += 60;
    }

    AddCaption(page, "As wide as their texts; touch the first", {0, y + 16});
    y += 36;
    AddSample(page, MakeTextButton({.text = "Now", .colorTag = "SunColor"}), {0, y}).Object().Add<Changing>();
    auto& withIcon = AddSample(page, MakeTextButton({.text = "Tonight", .picture = "chevronRight"}), {82, y});
    withIcon.Object().Get<TextButton>()->SetIconActive(true);
    AddSample(page, MakeTextButton({.text = "Next", .colorTag = "MoonColor"}), {208, y});

    AddCaption(page, "Several of many, one of many", {0, y + 80});
    // The caption's middle is 80 below the row of text buttons, the first check box 12 below that.
    y += 92;
    const char* const layers[] = {"Sun", "Moon", "Milky Way"};
    const char* const horizons[] = {"Flat", "Terrain", "Sea"};
    auto& group = page.AddChild("Horizon").Add<RadiobuttonGroup>();
    for (int i = 0; i < 3; ++i) {
        const float line = y + 48 * static_cast<float>(i);
        auto& box = *AddSample(page, MakeCheckBox({.text = layers[i]}), {0, line}).Object().Get<CheckBoxDisabled>();
        auto& radio = *AddSample(page, MakeCheckBox({.text = horizons[i], .isRadio = true}), {152, line})
                           .Object()
                           .Get<CheckBoxDisabled>();
        // Only the radio buttons join the group; the check boxes beside them can be on together.
        group.checkboxes.emplace_back(&radio);
        // One width for both, whatever their texts: the left column ends at 136, 16 before the
        // radio buttons begin.
        box.designSize.x = radio.designSize.x = 136;
        box.SetOn(i == 0);
        // The third check box is out of use, while the third radio button can still be chosen.
        box.SetEnabled(i != 2);
        radio.SetOn(i == 0);
    }

    // Three lines of 48 make 144, and 12 of gap.
    y += 156;
    AddSample(page, MakeChoice({.text = "Month"}), {0, y});
    AddSample(page, MakeChoice({.text = "Half year"}), {80, y}).Object().Get<CheckBox>()->SetOn(true);
    AddSample(page, MakeChoice({.picture = "sunrise"}), {188, y}).Object().Get<CheckBox>()->SetOn(true);
    AddSample(page, MakeChoice({.picture = "sunset"}), {240, y});
}

}  // namespace Tovu::Interface
