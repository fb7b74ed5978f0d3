/*
 * Builds the controls one taps, as templates that copy their options and furnish an object later.
 * Each puts a button component on the object and gives it one child for each state, named
 * "normal", "pressed", "disabled", "on" or "off"; other code finds the children by these names.
 * Push buttons share AddLooks, which draws every state as a whole from a table of colours and lets
 * the caller fill in the icon or text. Where a text and an icon stand together on such a button, a
 * Caption arranges them anew at each layout.
 */
#include "common/interface/templates/Buttons.h"

#include <algorithm>
#include <string_view>

#include "common/interface/buttons/CheckBox.h"
#include "common/interface/buttons/TextButton.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr int kCorner = 12;
constexpr float kMark = 24;
constexpr float kIcon = 24;
constexpr float kTextInset = 16;

struct Colors {
    const char* box;  // empty for none
    const char* ink;
};
struct LookColors {
    Colors normal;
    Colors pressed;
    Colors disabled;
};

// The value of the look is the index, so the rows must keep the order of ButtonLook, and a new
// look needs its row at the same place. The table is static, which keeps the returned reference
// valid.
const LookColors& ColorsOf(ButtonLook look) {
    static constexpr LookColors kLooks[] = {
        {{"MainButton", "TextOnAccent"}, {"MainButtonPressed", "TextOnAccent"}, {"ButtonDisabled", "TextFaint"}},
        {{"ButtonNormal", "Text"}, {"ButtonPressed", "Text"}, {"ButtonDisabled", "TextFaint"}},
        {{"", "IconNormal"}, {"AccentTint", "Accent"}, {"", "IconDisabled"}},
    };
    return kLooks[static_cast<std::size_t>(look)];
}

// Each look is whole, its box and what stands on it.
template <class Content>
void AddLooks(SceneObject& button, ButtonLook look, const Content& content) {
    const LookColors& colors = ColorsOf(look);
    // Content is run here, once for each state, and not kept, so callers may capture their locals
    // by reference.
    const auto add = [&](const char* name, const Colors& c) {
        SceneObject& part = AddFilling(button, name).Object();
        if (*c.box) part.Instantiate(MakeBox({.radius = kCorner, .colorTag = c.box}), "Box");
        content(part, c.ink);
    };
    // MakeBarTextButton looks for "normal" by this name.
    add("normal", colors.normal);
    add("pressed", colors.pressed);
    add("disabled", colors.disabled);
}

// Centres an icon and a text as one. The icon gives way to a text that would be cut.
struct Caption : Control {
    // AddCaption sets both; OnLayout uses them unchecked, so they must be there before the first
    // layout.
    Control* icon = nullptr;
    SpriteText* text = nullptr;

    // A button 160 wide leaves a room of 144, of which icon and gap take 34. A measured width of
    // 101 fits into the other 110: beside is (144 - 34 - 101) / 2 = 4.5, and the text starts at
    // 38.5. At 120 the icon still stays, because 110 is more than 0.85 * 120 = 102, and the text
    // has to shrink. At 130 it would need 110.5, so the icon goes and the text is centred alone, 7
    // from either side.
    void OnLayout() override {
        constexpr float kGap = 10;
        constexpr float kSmallest = 0.85f;  // of a text that shrinks
        // Measures again only when the text or its base size has changed; the room may change at
        // any layout and is read each time.
        if (measured != text->Text() || size != text->BaseCharacterSize()) {
            measured = text->Text();
            size = text->BaseCharacterSize();
            width = text->GetTextWidthForCharacterSize(measured, size) + 1;
        }
        const float room = Size(true).x;
        const bool hasIcon = room - kIcon - kGap > kSmallest * width;
        const float before = hasIcon ? kIcon + kGap : 0;
        // Never negative, so a text that is too wide starts at the edge and not outside it.
        const float beside = std::max(0.0f, room - before - width) / 2;
        // Hidden by alpha alone, so that a later layout with more room can bring it back.
        icon->alpha = hasIcon ? 1.0f : 0.0f;
        icon->borderMin.x = beside;
        text->borderMin.x = beside + before;
        text->borderMax.x = beside;
    }

    // The text and size for which width holds.
    std::string measured;
    float size = 0;
    float width = 0;
};

// Without a picture the text is centred by its own alignment and needs no Caption. With one, its
// borders are left to Caption, which overwrites them at each layout.
void AddCaption(SceneObject& part, const ButtonOptions& options, const char* ink) {
    TextOptions look{.text = options.text, .colorTag = ink, .sizeTag = "SizeLabel"};
    if (options.picture.empty()) {
        look.alignment = SpriteText::HorizontalAlignment::Center;
        look.left = look.right = kTextInset;
        part.Instantiate(MakeText(look), "Text");
        return;
    }
    auto& caption = part.AddChild("Caption").Add<Caption>();
    caption.anchor = {Anchor::BothSides, Anchor::BothSides};
    caption.borderMin.x = caption.borderMax.x = kTextInset / 2;
    caption.icon = caption.Object()
                       .Instantiate(MakeIcon({.picture = options.picture, .colorTag = ink, .size = kIcon}), "Icon")
                       .Get<Control>();
    // Caption moves the icon by its left border, which counts from the left side.
    caption.icon->anchor[0] = Anchor::MinSide;
    caption.text = caption.Object().Instantiate(MakeText(look), "Text").Get<SpriteText>();
}

}  // namespace

Engine::Template MakeButton(const ButtonOptions& options) {
    return [options](SceneObject& object) {
        auto& button = object.Add<ButtonDisabled>();
        button.designSize = {options.width, kControlHeight};
        button.SetMouseControl(true);
        AddLooks(object, options.look, [&](SceneObject& part, const char* ink) { AddCaption(part, options, ink); });
    };
}

Engine::Template MakeIconButton(const IconButtonOptions& options) {
    return [options](SceneObject& object) {
        auto& button = object.Add<ButtonDisabled>();
        button.designSize = {kControlHeight, kControlHeight};
        button.SetMouseControl(true);
        AddLooks(object, options.look, [&](SceneObject& part, const char* ink) {
            part.Instantiate(MakeIcon({.picture = options.picture, .colorTag = ink}), "Icon");
        });
    };
}

Engine::Template MakeTextButton(const TextButtonOptions& options) {
    return [options](SceneObject& object) {
        auto& button = object.Add<TextButton>();
        // Only the height is set here; the width is left to TextButton.
        button.designSize.y = kControlHeight;
        button.SetMouseControl(true);
        object.Instantiate(MakeBox({.radius = kCorner, .isFrame = true, .colorTag = options.colorTag}), "Border");
        object.Instantiate(MakeBox({.radius = kCorner, .colorTag = "PressedVeil"}), "pressed");
        object.Instantiate(MakeText({.text = options.text,
                                     .colorTag = options.colorTag,
                                     .sizeTag = "SizeLabel",
                                     .alignment = SpriteText::HorizontalAlignment::Center,
                                     .left = 12,
                                     .right = 12}),
                           "Text");
        // Without a picture there is no child "Icon" at all.
        if (options.picture.empty()) return;
        SceneObject& icon =
            object.Instantiate(MakeIcon({.picture = options.picture, .colorTag = options.colorTag}), "Icon");
        icon.Get<Control>()->anchor[0] = Anchor::MaxSide;
        icon.Get<Control>()->borderMax.x = 14;
    };
}

Engine::Template MakeCheckBox(const CheckBoxOptions& options) {
    return [options](SceneObject& object) {
        auto& box = object.Add<CheckBoxDisabled>();
        // Without a text the control is only as wide as its mark, 24, but keeps its full height.
        box.designSize = {options.text.empty() ? kMark : 240, kControlHeight};
        const auto addMark = [](SceneObject& parent, const char* name, const IconOptions& icon) {
            auto& mark = *parent.Instantiate(MakeIcon(icon), name).Get<Control>();
            mark.anchor[0] = Anchor::MinSide;
            // Centres icons of any size on the same point, 12 from the left. The pressed circle of
            // 48 gets (24 - 48) / 2 = -12 and so sticks out by 12 on both sides of the mark.
            mark.borderMin.x = (kMark - icon.size) / 2;
        };
        const auto addLook = [&](const char* name, const char* state, const char* color, const char* ink) {
            SceneObject& look = AddFilling(object, name).Object();
            addMark(look, "Mark",
                    {.picture = (options.isRadio ? "radioBox" : "checkBox") + std::string(state), .colorTag = color});
            if (options.text.empty()) return;
            // The text starts 16 behind the mark, which ends at 24.
            look.Instantiate(MakeText({.text = options.text, .colorTag = ink, .sizeTag = "SizeLabel", .left = 40}),
                             "Text");
        };
        addMark(object, "pressed", {.picture = "circle", .colorTag = "AccentTint", .size = kControlHeight});
        addLook("off", "Off", "TextQuiet", "Text");
        addLook("on", "On", "Accent", "Text");
        addLook("disabled", "Off", "Border", "TextFaint");
    };
}

Engine::Template MakeChoice(const ChoiceOptions& options) {
    return [options](SceneObject& object) {
        constexpr float kTouch = 44;
        constexpr float kMargin = 2;  // from the touch area to the frame
        constexpr float kPadding = 12;
        auto& choice = object.Add<CheckBox>();
        choice.designSize = {kTouch, kTouch};
        choice.SetMouseControl(true);
        const auto addLook = [&](const char* name, const char* edge, const char* ink) -> Control& {
            Control& look = AddFilling(object, name);
            look.borderMin.y = look.borderMax.y = kMargin;
            // Compared as a string_view, since == on two char pointers would compare addresses.
            if (std::string_view(name) == "on") {
                look.Object().Instantiate(MakeBox({.radius = kCorner, .colorTag = "AccentTint"}), "Box");
            }
            look.Object().Instantiate(MakeBox({.radius = kCorner, .isFrame = true, .colorTag = edge}), "Frame");
            // A picture takes the place of the text and leaves the width at 44.
            if (!options.picture.empty()) {
                look.Object().Instantiate(MakeIcon({.picture = options.picture, .colorTag = ink}), "Icon");
                return look;
            }
            const auto& text =
                *look.Object().Instantiate(MakeLabel({.text = options.text, .colorTag = ink}), "Text").Get<Control>();
            // A label 50 wide gives 50 + 24 = 74; one of 15 would give 39 and is raised to 44.
            // Both looks carry the same text, so the second call finds the same width.
            choice.designSize.x = std::max(kTouch, text.designSize.x + 2 * kPadding);
            return look;
        };
        addLook("off", "Border", "TextQuiet");
        addLook("on", "Accent", "Accent");
        Control& pressed = AddFilling(object, "pressed");
        pressed.borderMin.y = pressed.borderMax.y = kMargin;
        pressed.Object().Instantiate(MakeBox({.radius = kCorner, .colorTag = "PressedVeil"}), "Box");
        // Stands after the looks, which would otherwise replace a given width by that of the text.
        if (options.width != 0) choice.designSize.x = options.width;
    };
}

}  // namespace Tovu::Interface
