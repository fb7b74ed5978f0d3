/*
 * Builds a control that holds three hints, one for each place at the edge of the main view.
 * MakeHintControl gives each hint its edge and distance. MakeHint puts a shadow, a box and a label
 * under the hint's object and hands the same three to the animator that the hint's Animation
 * drives.
 */
#include "common/interface/templates/Hints.h"

#include "common/interface/buttons/HintControl.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

// At its edge of the screen.
Engine::Template MakeHint(Anchor edge, float distance) {
    return [=](SceneObject& object) {
        auto& hint = object.Add<Hint>();
        hint.anchor[1] = edge;
        hint.borderMin.y = hint.borderMax.y = distance;
        hint.defaultColorTag = "Text";
        // Later children lie over earlier ones, so the order is shadow, box, text.
        SceneObject& shadow = object.Instantiate(MakeShadow(kHintShadow), "Shadow");
        SceneObject& box = object.Instantiate(MakeBox({.radius = 12, .colorTag = "HintBackground"}), "Box");
        SceneObject& text = object.Instantiate(MakeLabel({.colorTag = "Text", .sizeTag = "SizeLabel"}), "Text");
        hint.text = text.Get<SpriteText>();

        auto& animator = object.Add<HintAnimator>();
        animator.content = {shadow.Get<Control>(), box.Get<Control>(), text.Get<Control>()};
        auto& animation = object.Add<Animation>();
        // Animator and animation sit on the hint's own object, which is why plain pointers join
        // them.
        animation.animator = &animator;
        animation.animationTime = 0.25f;
        hint.animation = &animation;
    };
}

}  // namespace

Engine::Template MakeHintControl() {
    return [](SceneObject& object) {
        object.SetTag(HintControl::Tag);
        auto& control = object.Add<HintControl>();
        control.anchor = {Anchor::BothSides, Anchor::BothSides};
        const auto add = [&](HintType place, const char* name, Anchor edge, float distance) {
            // The place serves as the index, so its value must lie within hints. Top hangs 172
            // below the upper edge, BottomMainScreen stands 224 above the lower one.
            control.hints[static_cast<std::size_t>(place)] =
                object.Instantiate(MakeHint(edge, distance), name).Get<Hint>();
        };
        add(HintType::Top, "Top", Anchor::MaxSide, 172);
        add(HintType::BottomMainScreen, "BottomMainScreen", Anchor::MinSide, 224);
        add(HintType::BottomTableScreen, "BottomTableScreen", Anchor::MinSide, 72);
    };
}

}  // namespace Tovu::Interface
