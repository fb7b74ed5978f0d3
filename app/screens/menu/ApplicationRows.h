#pragma once

#include <optional>
#include <string>

#include "common/foundation/basics/Json.h"
#include "common/screens/menus/ActionRows.h"
#include "common/screens/menus/MenuDescription.h"
#include "common/screens/menus/TextRows.h"
#include "common/screens/menus/ValueRows.h"

// The rows that only this application's menus have.
namespace Tovu::Quenvar::UI::Menu {

// By the "type" of a description: "mainMenuItem", "moreAppsItem", "appItem", "coloredSwitcher", "richCopyright". Null
// for any other, and for an application that is not there.
Interface::Menu::MenuItemPtr CreateApplicationRow(const std::string& type, const Json& row);

// A row of the side menu. It is lit while the page that it leads to is open.
class MainMenuItem : public Interface::Menu::SimpleMenuItem {
public:
    using SimpleMenuItem::SimpleMenuItem;
    void Init(Interface::Menu::IMenuController& controller, Interface::Control& list) override;
    void Update(Interface::Control& list) override;
    float Space() const override { return 40; }

private:
    void SwitchColor(bool isOn);

    std::optional<bool> isOn_;  // as it was shown last
};

// Leads to the maker's page in the store.
class MoreAppsItem : public Interface::Menu::SimpleMenuItem {
public:
    explicit MoreAppsItem(Interface::Menu::ActionRowOptions options);
};

// Leads to the page of one of the maker's other applications.
class AppsMenuItem : public Interface::Menu::SimpleMenuItem {
public:
    explicit AppsMenuItem(const Service::Apps::AppInfo& app);
    float Space() const override { return isVisible_ ? control_->designSize.y : 0; }
};

// A switch whose text is lit while it is on.
class ColoredSwitcherMenuItem : public Interface::Menu::SwitcherMenuItem {
public:
    using SwitcherMenuItem::SwitcherMenuItem;
    void Update(Interface::Control& list) override;

private:
    std::optional<bool> isOn_;
};

// The legal notice, with the version and the year.
class RichCopyrightMenuItem : public Interface::Menu::CopyrightMenuItem {
public:
    using CopyrightMenuItem::CopyrightMenuItem;
    void Init(Interface::Menu::IMenuController& controller, Interface::Control& list) override;
};

}  // namespace Tovu::Quenvar::UI::Menu
