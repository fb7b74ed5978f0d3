/*
 * Turns the JSON descriptions of menu rows into the items that are special to this application.
 * CreateApplicationRow picks a maker by type, and the maker reads the fields it needs. After that
 * the menu drives the items: Init prepares a row, and Update compares the controller's value with
 * the one shown last. Colours are set as tags and then applied by a pass over the row, which is
 * skipped while nothing has changed.
 */
#include "app/screens/menu/ApplicationRows.h"

#include <functional>
#include <map>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Versions.h"
#include "common/foundation/texts/CalendarTime.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI::Menu {
namespace {

using Engine::Global;
using Interface::Control;
using Interface::ListItem;
using Interface::Menu::ActionRowOptions;
using Interface::Menu::IMenuController;
using Interface::Menu::MenuItemPtr;
using Interface::Menu::MenuUtils::GetString;

// Keeps a row without a description apart from one whose description is empty.
std::optional<std::string> Description(const Json& row) {
    return row.contains("description") ? std::optional(GetString(row, "description")) : std::nullopt;
}

ActionRowOptions ReadAction(const Json& row) {
    return {.text = GetString(row, "text"),
            .textColorTag = GetString(row, "textColorTag"),
            .comment = {},
            .description = Description(row),
            .icon = GetString(row, "icon"),
            .button = GetString(row, "button"),
            .action = GetString(row, "action"),
            .parameter = GetString(row, "parameter")};
}

// Gives null if the application is unknown or has no icon to show. Index "1" asks for application
// 0; an index that can't be parsed counts as 0 and asks for -1.
MenuItemPtr CreateApp(const Json& row) {
    const int index = Interface::Menu::MenuUtils::ParseIndex(GetString(row, "index")).value_or(0);  // from 1 on
    const auto* app = Global<Service::Apps::OurApps>().GetAppInfo(index - 1);
    if (!app || !AppsMenuItem::IsIconAvailable(app->icon.name)) return nullptr;
    return std::make_unique<AppsMenuItem>(*app);
}

// What is on has the colour of the accent.
const char* ColorTag(bool isOn) {
    return isOn ? "ListItemOnColor" : "ListItemOffColor";
}

}  // namespace

MenuItemPtr CreateApplicationRow(const std::string& type, const Json& row) {
    using std::make_unique;
    // Built once, at the first call. A new type of row needs an entry here.
    static const std::map<std::string, std::function<MenuItemPtr(const Json&)>, std::less<>> kTypes = {
        {"mainMenuItem", [](const Json& fields) { return make_unique<MainMenuItem>(ReadAction(fields)); }},
        {"moreAppsItem", [](const Json& fields) { return make_unique<MoreAppsItem>(ReadAction(fields)); }},
        {"appItem", CreateApp},
        {"coloredSwitcher",
         [](const Json& fields) {
             return make_unique<ColoredSwitcherMenuItem>(GetString(fields, "text"), GetString(fields, "name"),
                                                         GetString(fields, "comment"), Description(fields));
         }},
        {"richCopyright",
         [](const Json& fields) { return make_unique<RichCopyrightMenuItem>(GetString(fields, "text")); }},
    };
    const auto known = kTypes.find(type);
    // Null can mean an unknown type or, for "appItem", an application that can't be shown; the
    // caller sees no difference.
    return known == kTypes.end() ? nullptr : known->second(row);
}

// --- The side menu

void MainMenuItem::Init(IMenuController& controller, Control& list) {
    // The base class goes first, as the lines below work on control_.
    SimpleMenuItem::Init(controller, list);
    if (const Control* icon = control_->Left()) {
        // Centres the icon in the space on the left: 56 wide with an icon of 24 gives an offset of
        // 16.
        control_->offset = (control_->leftBorderFull - icon->designSize.x) / 2;  // below the button of the title bar
        control_->UpdateBorders();
    }
}

void MainMenuItem::Update(Control&) {
    // Stands before the early return, so it is repeated at each update, even if the colour stays.
    control_->SetBottomSeparatorState(Interface::SeparatorState::None);
    const bool isOn = controller_->GetValue<std::string>("CurrentView") == Name();
    // At the first update isOn_ is empty and equals neither true nor false, so the row gets its
    // colour then in any case.
    if (isOn_ == isOn) return;
    isOn_ = isOn;
    SwitchColor(isOn);
}

void MainMenuItem::SwitchColor(bool isOn) {
    control_->text->colorTag = ColorTag(isOn);
    const Control* holder = control_->Left();
    // A row may have no holder or no sprite in it; then the text alone changes colour.
    if (auto* icon = holder ? holder->Object().GetBelow<Interface::SpriteBase>() : nullptr) {
        icon->colorTag = ColorTag(isOn);
    }
    // The tags are mere names; this pass looks up their colours and applies them.
    Interface::UIUtils::ChangeStyleRecursively(control_->Object());
}

// --- Other applications

MoreAppsItem::MoreAppsItem(ActionRowOptions options) : SimpleMenuItem(std::move(options)) {
    // ReadAction may have filled it from the JSON; this kind of row goes without.
    options_.description.reset();
    rowTemplate_ = "Menu/OurApps/MoreAppsListItem";
}

// The row shows the title, while the action "OpenMarket" gets the name as its parameter.
AppsMenuItem::AppsMenuItem(const Service::Apps::AppInfo& app)
    : SimpleMenuItem({.text = app.title, .icon = app.icon.name, .action = "OpenMarket", .parameter = app.name}) {
    rowTemplate_ = "Menu/OurApps/AppsListItem";
    iconHolderTemplate_ = "AppsIcon";
}

// --- Switches

void ColoredSwitcherMenuItem::Update(Control& list) {
    // The base class brings the switch up to date first; the colour of the text follows.
    SwitcherMenuItem::Update(list);
    const bool isOn = controller_->GetValue<bool>(Name());
    if (isOn_ == isOn) return;
    isOn_ = isOn;
    ListItem& row = *CurrentItem();
    row.text->colorTag = ColorTag(isOn);
    Interface::UIUtils::ChangeStyleRecursively(row.Object());
}

// --- The legal notice

void RichCopyrightMenuItem::Init(IMenuController&, Control& list) {
    const auto& versions = Global<Versions>();
    const std::string version = versions.version.ToString();
    const bool hasHash = versions.gitHash != "Unknown";  // as it is in a build of a developer
    const int year = CalendarTime::Local(Global<Engine::Clock>().Utc()).year;
    // Localized before the replacing, since the placeholders stand in the translation and each
    // language may put them where it likes.
    std::string text = Localization::Localize(text_);
    // Version 2.1.0 with hash ab12 becomes "2.1.0 ab12"; without a known hash it is "2.1.0".
    text = Replace(std::move(text), "%VERSION%", hasHash ? version + " " + versions.gitHash : version);
    // The colour goes into the text as hex digits, so it is a fixed value here and not a tag.
    text = Replace(std::move(text), "%COLOR%", Interface::Hex(Global<Interface::Styles>().ColorByKey(ColorTag(true))));
    text = Replace(std::move(text), "%YEAR%", std::to_string(year));

    control_ = &Interface::Menu::MenuBuilder::Create("Menu/RichCopyright", list);
    control_->initialSize = control_->designSize;
    // If the template has no child "Text", the row keeps what the template shows.
    if (auto* notice = Interface::GetChildRecursively<Interface::SpriteText>(*control_, "Text")) notice->SetText(text);
    control_->Object().SetActive(false);
}

}  // namespace Tovu::Quenvar::UI::Menu
