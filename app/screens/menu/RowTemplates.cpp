/*
 * Registers the builders from which the application's menus are put together, each under the name
 * by which a menu asks for it. RegisterRowTemplates adds the shared templates first and then its
 * own below the same root, and has to run before a menu that uses them is built. A builder
 * receives an empty object and adds the control, sizes and pictures of one row, header or icon to
 * it.
 */
#include "app/screens/menu/RowTemplates.h"

#include <string>

#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/TabControl.h"
#include "common/interface/lists/ListItem.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/menus/MenuContracts.h"
#include "common/screens/menus/MenuTemplates.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar::UI::Menu {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::ListItem;

constexpr float kIcon = 22;
constexpr float kApplicationIcon = 36;
constexpr float kMargin = 16;

// The title stands near the rows that it belongs to.
void BuildHeader(SceneObject& object) {
    auto& header = object.Add<Control>();
    // Index 0 of an anchor is the horizontal direction and 1 the vertical. The header stretches
    // sideways only, and its height stays that of designSize.
    header.anchor[0] = Anchor::BothSides;
    header.designSize.y = kSectionHeader;
    header.SetMouseControl(true);  // otherwise a tap would reach the row below
    object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
    auto& title =
        *object
             .Instantiate(
                 Interface::MakeText({.sizeTag = "SizeLabel", .bold = true, .left = kMargin, .right = kMargin}),
                 "title")
             .Get<Interface::SpriteText>();
    // Counted from the bottom: 8 of air and 24 of title, which leaves 24 of the 56 in
    // kSectionHeader as the gap above.
    title.anchor[1] = Anchor::MinSide;
    title.designSize.y = 24;
    title.borderMin.y = 8;
}

void BuildRichCopyright(SceneObject& object) {
    auto& area = object.Add<Control>();
    area.anchor[0] = Anchor::BothSides;
    area.designSize.y = 72;
    auto& notice =
        *object
             .Instantiate(Interface::MakeText({.colorTag = "TextFaint", .sizeTag = "SizeCaption", .left = kMargin}),
                          "Text")
             .Get<Interface::SpriteText>();
    notice.richText = true;
    notice.multiline = true;
    // The text takes 40 of the 72 and stands 16 above the bottom, so 16 remain over it as well.
    notice.anchor[1] = Anchor::MinSide;
    notice.designSize.y = 40;
    notice.borderMin.y = kMargin;
}

Engine::Template MakeAppRow(float behindIcon) {
    // The builder runs later, when a row is made, so it keeps its own copy of the number.
    return [behindIcon](SceneObject& object) {
        // Builds the common row first: it adds the ListItem that is fetched below, and the sizes
        // set here then replace its own.
        Interface::MakeListItem({})(object);
        auto& row = *object.Get<ListItem>();
        row.designSize.y = 72;
        row.leftBorderFull = behindIcon;
    };
}

// One of two, named as the value that it stands for.
void BuildUnits(SceneObject& object) {
    constexpr float kHeight = 60;
    constexpr float kWidth = 140;
    auto& units = object.Add<Interface::TabControl>();
    units.anchor[0] = Anchor::BothSides;
    units.designSize.y = kHeight;
    float x = kMargin;
    for (const auto& [name, text] :
         {std::pair("Metric", "SETTINGS_METRIC"), std::pair("Imperial", "SETTINGS_IMPERIAL")}) {
        // The text is looked up when the row is built, so it is in the language of that moment and
        // not of the registration.
        const Engine::Template choice = Interface::MakeChoice({.text = Localization::Localize(text), .width = kWidth});
        // The object's name is the value itself, "Metric" or "Imperial", as the controller's
        // "Imperial" parameter gives and takes it. A new name here needs the same change there.
        auto& unit = *object.Instantiate(choice, name).Get<Interface::CheckBox>();
        unit.anchor[0] = Anchor::MinSide;
        unit.borderMin.x = x;
        // The first choice begins at 16 and the second at 16 + 140 + 8 = 164, so the pair ends at
        // 304.
        x += kWidth + 8;
    }
}

void BuildAppsIcon(SceneObject& object) {
    // Draws nothing; it only holds a place of this size.
    object.Add<Control>().designSize = {48, 48};
}

}  // namespace

void RegisterRowTemplates() {
    Interface::Menu::RegisterMenuTemplates();
    const std::string root = Interface::Menu::MenuBuilder::kTemplates;
    auto& templates = Engine::Global<Engine::Templates>();
    // The controller returns this same name from GetMenuSectionHeaderPath.
    templates.Register(root + "Header", BuildHeader);
    templates.Register(root + "Menu/RichCopyright", BuildRichCopyright);
    // The two kinds of application row differ only in where the part behind the icon begins.
    templates.Register(root + "Menu/OurApps/MoreAppsListItem", MakeAppRow(56));
    templates.Register(root + "Menu/OurApps/AppsListItem", MakeAppRow(80));
    templates.Register(root + "Menu/Icons/AppsIcon", BuildAppsIcon);
    templates.Register(root + "Settings/Imperial", BuildUnits);
    templates.Register(root + "Menu/Icons/ReminderCheck",
                       Interface::MakeIcon({.picture = "check", .colorTag = "Accent", .size = kIcon}));
    for (const char* icon : {"apps", "bell", "compass", "duration", "eye", "help", "info", "mail", "play", "search",
                             "settings", "share", "sky"}) {
        // The picture's name is also the last part of the template's: "bell" becomes
        // "Menu/Icons/bell" below the root. A further icon of this kind needs only its name in the
        // list.
        templates.Register(root + "Menu/Icons/" + icon, Interface::MakeIcon({.picture = icon, .size = kIcon}));
    }
    // Of our other applications, by the names that they have in the list of them.
    for (const char* icon : {"orrery", "passes", "tides"}) {
        templates.Register(root + "Menu/Icons/" + icon,
                           Interface::MakeIcon({.picture = icon, .colorTag = "Accent", .size = kApplicationIcon}));
    }
}

}  // namespace Tovu::Quenvar::UI::Menu
