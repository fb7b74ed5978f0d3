/*
 * Builds the bars at the top of pages as templates, functions that keep a copy of their options
 * and furnish an object when it is made. MakeTitleBar picks the kind of bar, hands it templates
 * for the two buttons and the title, and adds the search row last, since that row changes what was
 * set before. Buttons, title and search field are placed from the lower edge of the bar, so a
 * topmost bar can grow upwards behind the status bar without moving them.
 */
#include "common/interface/templates/Bars.h"

#include "common/foundation/device/SafeZones.h"
#include "common/interface/display/Shadow.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/panels/NavigationContainer.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kButtonInset = 4;
constexpr float kSearchHeight = 56;

// Keeps its parts clear of notches and system bars.
struct TopmostBar : NavigationBar {
    float height = kTitleBarHeight;  // below the status bar

    // Division by PixelScale() turns the insets into points: 48 pixels on top at a scale of 2 make
    // a bar of 56 + 24 = 80. The height and the outer borders are written afresh at each layout,
    // so a value set on them from outside does not last; change height instead.
    void Layout(const Control* parent) override {
        const Engine::Insets insets = GetInterfaceSafeZoneInsets();
        designSize.y = height + insets.top / PixelScale();
        if (leftControl) leftControl->borderMin.x = kButtonInset + insets.left / PixelScale();
        if (rightControl) rightControl->borderMax.x = kButtonInset + insets.right / PixelScale();
        NavigationBar::Layout(parent);
    }
};

// At either end, standing on the bottom of a bar that may reach up behind the status bar.
void PlaceInBar(Control& button) {
    button.anchor[1] = Anchor::MinSide;
    button.borderMin = {kButtonInset, kButtonInset};
    button.borderMax.x = kButtonInset;
}

// Lifts the three parts by 56 and makes a bar of 56 one of 112, with the field in the row gained
// below. ForceInit comes first, because the parts must exist before they can be lifted.
void AddSearchField(NavigationBar& bar) {
    bar.ForceInit();
    for (const auto& part : {bar.leftControl, bar.centerControl, bar.rightControl}) {
        if (part) part->borderMin.y += kSearchHeight;
    }
    bar.designSize.y += kSearchHeight;
    // Otherwise the next Layout would take the added row away again.
    if (auto* topmost = dynamic_cast<TopmostBar*>(&bar)) topmost->height = bar.designSize.y;
    auto& field =
        *bar.Object().Instantiate(MakeField({.icon = "search", .hasClearButton = true}), "SearchBar").Get<Control>();
    // The field is 48 high and stands 8 above the edge, which fills the row of 56.
    field.anchor[1] = Anchor::MinSide;
    field.borderMin = {16, 8};
    field.borderMax.x = 16;
}

}  // namespace

Engine::Template MakeBarButton(const std::string& picture) {
    if (picture.empty()) return {};
    return [picture](SceneObject& object) {
        MakeIconButton({.picture = picture})(object);
        PlaceInBar(*object.Get<Control>());
    };
}

Engine::Template MakeBarTextButton(const std::string& text) {
    return [text](SceneObject& object) {
        MakeButton({.text = text, .look = ButtonLook::Plain})(object);
        auto& caption = *object.Find("normal")->GetBelow<SpriteText>();
        caption.colorTag = "Accent";
        auto& button = *object.Get<Control>();
        // A text 50 wide between borders of 16 gives 50 + 16 + 16 + 1 = 83. It is measured in the
        // normal look, which is found by the name that MakeButton gave it.
        button.designSize.x = caption.GetTextWidth(text) + caption.borderMin.x + caption.borderMax.x + 1;
        PlaceInBar(button);
    };
}

Engine::Template MakeTitleBar(const TitleBarOptions& options) {
    return [options](SceneObject& object) {
        NavigationBar& bar = options.isTopmost ? object.Add<TopmostBar>() : object.Add<NavigationBar>();
        bar.anchor = {Anchor::BothSides, Anchor::MaxSide};
        bar.designSize.y = kTitleBarHeight;
        bar.leftSpace = bar.rightSpace = 8;
        bar.leftObject = {"Left", MakeBarButton(options.left)};
        bar.rightObject = {"Right", MakeBarButton(options.right)};
        bar.centerObject = {
            "Title", [title = options.title](SceneObject& part) {
                MakeText({.text = title, .sizeTag = "SizeBar", .alignment = SpriteText::HorizontalAlignment::Center})(
                    part);
                auto& text = *part.Get<SpriteText>();
                text.inCapitals = true;
                // Keeps the title in the lowest 56 points, level with the buttons, however far the
                // bar reaches up.
                text.anchor[1] = Anchor::MinSide;
                text.designSize.y = kTitleBarHeight;
            }};
        object.Instantiate(MakeBox({.radius = 0, .colorTag = "CardBackground"}), "Background");
        // Needs the templates and the height set above, as it has the parts made and adds to that
        // height.
        if (options.hasSearchField) AddSearchField(bar);
    };
}

Engine::Template MakeBarShadow(const ShadowOptions& options) {
    return [options](SceneObject& object) {
        auto& shadow = object.Add<Shadow>();
        shadow.isBelowBar = true;
        shadow.blur = options.blur;
        shadow.strength = options.strength;
        shadow.colorTag = "Shadow";
        shadow.anchor = {Anchor::BothSides, Anchor::MinSide};
        shadow.designSize.y = options.blur;
    };
}

Engine::Template MakeNavigationContainer() {
    return [](SceneObject& object) {
        object.SetTag(NavigationContainer::Tag);
        auto& container = object.Add<NavigationContainer>();
        container.anchor = {Anchor::BothSides, Anchor::MaxSide};
        container.gradient = MakeBarShadow(kPageShadow);
    };
}

}  // namespace Tovu::Interface
