/*
 * Builds a page of four buttons that show hints and two more that swap a pair of cards. A hint
 * button looks up the shared HintControl at the moment of the click and passes it its own copy of
 * one table entry. The card buttons start one Animation in opposite directions, and a Bubble names
 * the state through the callback given with each start. Cards, bubble and hint control belong to
 * the page's objects, so the handlers may hold references to them after the page is built.
 */
#include "common/interface/buttons/HintControl.h"
#include "common/interface/buttons/TabsAnimator.h"
#include "common/interface/display/Bubble.h"
#include "common/interface/templates/Hints.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

// Two cards as wide as the screen, of which one shows.
Animation& AddCards(SceneObject& page, float y) {
    SceneObject& cards = page.AddChild("Cards");
    // Each tab fills the whole width, and the box inside it stands in by 16 on both sides. Text
    // and box are children of the tab, so they move and hide with it.
    const auto add = [&](const char* text, const char* colorTag) {
        SceneObject& tab = cards.AddChild(text);
        auto& control = tab.Add<Control>();
        control.anchor = {Anchor::BothSides, Anchor::BothSides};
        SceneObject& card = tab.Instantiate(MakeBox({.colorTag = colorTag}), "Card");
        card.Get<Control>()->borderMin.x = card.Get<Control>()->borderMax.x = 16;
        tab.Instantiate(MakeText({.text = text, .alignment = SpriteText::HorizontalAlignment::Center}), "Text");
        return &control;
    };
    // The borders of -16 push the strip out past both sides of the page by as much as each card
    // stands in, so the visible boxes line up with the page again.
    auto& place = cards.Add<Control>();
    place.anchor = {Anchor::BothSides, Anchor::MaxSide};
    place.borderMin.x = place.borderMax.x = -16;
    place.borderMax.y = y;
    place.designSize.y = 64;
    auto& animator = cards.Add<TabsAnimator>();
    animator.tab0 = add("Sunrise at 06:12", "SunTint");
    animator.tab1 = add("Moonrise at 21:40", "MoonTint");
    // Both tabs take the same place, so the second must start hidden or the two texts would
    // overlap.
    animator.tab1->Object().SetActive(false);
    auto& animation = cards.Add<Animation>();
    animation.animator = &animator;
    animation.animationTime = 0.4f;
    return animation;
}

void BuildBubble(SceneObject& object) {
    // The text starts as "Out", the state in which the first card shows.
    object.Add<Bubble>().designSize = {64, 32};
    object.Instantiate(MakeBox({.colorTag = "HintBackground"}), "Box");
    object.Instantiate(MakeText({.text = "Out", .alignment = SpriteText::HorizontalAlignment::Center}), "Text");
}

}  // namespace

void BuildHintsPage(SceneObject& page) {
    const struct {
        const char* button;
        HintType place;
        const char* text;
        const char* colorTag;
    } kHints[] = {
        {"Sun", HintType::Top, "Golden hour on", "SunColor"},
        {"Moon", HintType::Top, "Moon path off", "MoonColor"},
        {"Scale", HintType::BottomMainScreen, "Hours", ""},
        {"Table", HintType::BottomTableScreen, "Nights without a Moon", ""},
    };
    for (int i = 0; i < 4; ++i) {
        // Two columns 152 apart and two rows 60 apart: i = 3 gives column 1 and row 1, which is
        // {152, 220}.
        const Vector2 place{152 * static_cast<float>(i % 2), 160 + 60 * static_cast<float>(i / 2)};
        // The entry is copied into the handler because kHints is gone once this function returns.
        // Its pointers stay valid, as they point to string literals.
        AddButton(page, {.text = kHints[i].button, .width = 136}, place, [hint = kHints[i]] {
            if (HintControl* hints = HintControl::Instance()) hints->Show(hint.place, hint.text, hint.colorTag);
        });
    }

    AddCaption(page, "Two states", {0, 312});
    Animation& cards = AddCards(page, 328);
    Bubble& state = *AddSample(page, BuildBubble, {224, 288}).Object().Get<Bubble>();
    // The bubble changes in the callback handed to the animation, not in the click handler itself.
    AddButton(page, {.text = "In", .width = 136}, {0, 404},
              [&cards, &state] { cards.StartInAnimation([&state] { state.SetText("In"); }); });
    AddButton(page, {.text = "Out", .width = 136}, {152, 404},
              [&cards, &state] { cards.StartOutAnimation([&state] { state.SetText("Out"); }); });
    // The hint control can come after its buttons, since they ask for the instance only when
    // clicked and do nothing if there is none.
    page.Instantiate(MakeHintControl(), "Hints").SetLocalPosition({0, 0, -10});
}

}  // namespace Tovu::Interface
