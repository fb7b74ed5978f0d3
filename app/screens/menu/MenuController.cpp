/*
 * Turns the names that menu rows carry into values and actions, and keeps track of the row that is
 * lit. The constructor fills two tables, parameters_ and menuActions_, and Value, SetValue and
 * PerformAction look names up there. AddReminderList, AddFAQ and AddDescription add what needs a
 * loaded page, so they must run before a row asks for it. The lit row is the back of
 * highlightedMenuViewItems_, which opening and closing panels reorder, while currentView_ holds
 * the name that rows see.
 */
#include "app/screens/menu/MenuController.h"

#include <array>
#include <stdexcept>
#include <string_view>

#include "app/screens/menu/ApplicationRows.h"
#include "app/screens/menu/DescriptionList.h"
#include "app/screens/menu/MenuPages.h"
#include "app/screens/menu/MenuView.h"
#include "app/screens/reminders/ReminderList.h"
#include "common/foundation/startup/Identity.h"
#include "common/services/links/Market.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Quenvar::UI::Menu {
namespace {

using Engine::Global;
using Interface::SeparatorState;
using Interface::Menu::MenuValue;

constexpr const char* kSkyRow = "MENU_QUENVAR_BUTTON";

// Which row stands for a panel; none for most.
std::string_view RowOf(const Interface::Panel& panel) {
    // The keys must equal what ClassName() returns; a panel that is missing here, such as
    // SettingsView, leaves the lit row alone when it opens. The rows are views of literals, so
    // they stay valid after the function returns.
    static constexpr std::array<std::pair<std::string_view, std::string_view>, 6> kRows = {{
        {"ReminderView", "MENU_REMINDER_BUTTON"},
        {"HelpView", "MENU_HELP_BUTTON"},
        {"NotificationsPanel", "MENU_NOTIFICATIONS_BUTTON"},
        {"CalibrationView", "MENU_CALIBRATION_BUTTON"},
        {"CalculatorPanel", "MENU_CALCULATOR_BUTTON"},
        {"OurAppsView", "MENU_OURAPPS_BUTTON"},
    }};
    const std::string name = panel.ClassName();
    for (const auto& [panelName, row] : kRows) {
        if (panelName == name) return row;
    }
    return {};
}

// An empty host gives an empty address instead of a bare path. Both users read that as "no video":
// the row is hidden and "OpenVideo" does nothing.
std::string TutorialAddress() {
    const std::string host = Paths::MediaGalleryURL();
    return host.empty() ? host : Engine::Files::Join(host, "videos/quenvar-tutorial/video.m3u8");
}

}  // namespace

// The lambdas stored below capture this, so the controller must stay at its address for as long as
// it is used, and the States must outlive it.
MenuController::MenuController(States& states) : states_(states), highlightedMenuViewItems_{kSkyRow} {
    Interface::Menu::MenuUtils::SetCustomCreator(CreateApplicationRow);
    InitParameters();
    InitActions();
    currentView_ = highlightedMenuViewItems_.back();
}

// --- Values

void MenuController::AddFlag(const std::string& name, bool States::*flag) {
    // A pointer to member lets one pair of lambdas serve whichever flag is named. std::get<bool>
    // finds a bool here, because SetValue has compared the kinds before it calls the setter.
    parameters_[name] = {.getter = [this, flag] { return states_.*flag; },
                         .setter = [this, flag](const MenuValue& value) { states_.*flag = std::get<bool>(value); }};
}

void MenuController::InitParameters() {
    AddFlag("AddressLookups", &States::IsAddressLookups);
    AddFlag("ElevationLookups", &States::IsElevationLookups);
    AddFlag("QuickLocation", &States::IsQuickLocation);
    AddFlag("TrueNorth", &States::IsTrueNorth);
    // States keeps a bool, but the row deals in the names of its two choices, which BuildUnits
    // gives to its check boxes. Any string other than "Imperial" sets metric.
    parameters_["Imperial"] = {
        .getter = [this] { return std::string(states_.IsImperial ? "Imperial" : "Metric"); },
        .setter = [this](const MenuValue& value) { states_.IsImperial = std::get<std::string>(value) == "Imperial"; }};
    parameters_["CurrentView"] = {
        .getter = [this] { return currentView_; },
        .setter = [this](const MenuValue& value) { currentView_ = std::get<std::string>(value); }};
    // Registered before the list exists, so reading it is an error until AddReminderList has run.
    // The empty setter makes SetValue refuse it.
    parameters_["ReminderAlert"] = {.getter =
                                        [this] {
                                            if (!reminderList_) throw std::logic_error("There is no reminder list");
                                            return reminderList_->CurrentAlertText();
                                        },
                                    .setter = {}};
}

const MenuController::MenuParameter& MenuController::Parameter(const std::string& name) const {
    const auto found = parameters_.find(name);
    if (found == parameters_.end()) throw std::invalid_argument("Invalid menu parameter: " + name);
    return found->second;
}

MenuValue MenuController::Value(const std::string& name) const {
    return Parameter(name).getter();
}

void MenuController::SetValue(const std::string& name, const MenuValue& value) {
    const MenuParameter& parameter = Parameter(name);
    // The getter's present value tells which kind is expected: a string for "TrueNorth" throws and
    // changes nothing. The setter is tested first, so for "ReminderAlert" the getter, which can
    // throw an error of its own, does not run.
    if (!parameter.setter || parameter.getter().index() != value.index()) {
        throw std::invalid_argument("Invalid menu parameter: " + name);
    }
    parameter.setter(value);
    states_.Save();
}

// --- Actions

void MenuController::InitActions() {
    const std::pair<const char*, Engine::Event<>*> kEvents[] = {
        {"OpenQuenvar", &QuenvarViewSelected},
        {"OpenNotifications", &NotificationsViewSelected},
        {"OpenCalculator", &CalculatorViewSelected},
        {"OpenCalibration", &CalibrationViewSelected},
        {"OpenSettings", &SettingsViewSelected},
        {"OpenReminder", &ReminderViewSelected},
        {"Share", &ShareSelected},
        {"SendFeedback", &FeedbackSelected},
        {"OpenOurApps", &OurAppsSelected},
        {"OpenHelp", &HelpSelected},
    };
    for (const auto& [name, event] : kEvents) {
        // Copies the pointer and not the event, so handlers that are added after construction are
        // called too.
        menuActions_[name] = [event = event](const std::string&) { (*event)(); };
    }
    menuActions_["OpenMarket"] = [](const std::string& app) { Market::OpenMarket(app, "menu", "Quenvar"); };
    menuActions_["OpenVideo"] = [](const std::string&) {
        // The address is asked for at the tap, not when the table is filled, so a host that
        // becomes known later still counts.
        if (const std::string address = TutorialAddress(); !address.empty()) {
            Global<Engine::DeviceServices>().system.PlayVideo(address);
        }
    };
}

void MenuController::PerformAction(const std::string& name, const std::string& parameter) {
    const auto action = menuActions_.find(name);
    if (action == menuActions_.end()) throw std::invalid_argument("Invalid menu action: " + name);
    action->second(parameter);
}

// No action here gives a result, so whatever name is asked for counts as unknown.
bool MenuController::PerformResultAction(const std::string& name, const std::string&) {
    throw std::invalid_argument("Invalid menu action: " + name);
}

void MenuController::AddTab(HelpView& helpView, const std::string& action, const std::string& tab) {
    // The table can outlive the page, so the view is held in a Ref and tested at each tap. Calling
    // this again for a page that was loaded anew replaces the old action.
    menuActions_[action] = [view = Engine::Ref(&helpView), tab](const std::string&) {
        if (view) view->OpenItem(tab, {.createDefaultBar = false});
    };
}

void MenuController::AddReminderList(SettingsView& settingsView) {
    reminderList_ = &settingsView.Object().AddChild("ReminderList").Add<ReminderList>();
    reminderList_->Init(states_);
    // The name must be the one that SettingsView lists with its titles, otherwise the bar keeps
    // the previous title when this tab opens.
    settingsView.AddChild("SUBMENU_REMINDER", *reminderList_, false);
}

void MenuController::AddFAQ(HelpView& helpView) {
    AddTab(helpView, "OpenFAQ", "HELP_FAQ");
    menuActions_["ScrollToRow"] = [view = Engine::Ref(&helpView)](const std::string& row) {
        // A row's parameter is text. When no index can be read from it, the tap is ignored.
        const auto index = Interface::Menu::MenuUtils::ParseIndex(row);
        if (view && index) view->ScrollToRow(*index);
    };
}

void MenuController::AddDescription(HelpView& helpView) {
    auto& list = helpView.Object().AddChild("Description").Add<DescriptionList>();
    list.Init();
    // The tab's name ties three places together: this child, the action below that opens it, and
    // the title in HelpView.
    helpView.AddChild("HELP_DESCRIPTION", list, false);
    AddTab(helpView, "OpenDescription", "HELP_DESCRIPTION");
}

// --- Looks

// Old systems cannot play the video.
bool MenuController::IsItemVisible(const std::string& name) const {
    constexpr int kLastWithoutVideo = 20;
    if (name != "HELP_VIDEO") return true;
    const int level = Global<Engine::DeviceServices>().facts.apiLevel;
    // Levels 1 to 20 hide the row; 0 and everything from 21 up show it, provided that there is an
    // address.
    return !TutorialAddress().empty() && (level == 0 || level > kLastWithoutVideo);
}

SeparatorState MenuController::ItemSeparatorState(Interface::Menu::SeparatorPosition position,
                                                  const Interface::Menu::SeparatorArgs& args) const {
    // Lines are drawn only below rows, and not below the last: in a section of 4, the row with
    // index 3 gets none.
    if (position == Interface::Menu::SeparatorPosition::Top || args.index == args.sectionLength - 1) {
        return SeparatorState::None;
    }
    const std::string name = args.currentItem ? args.currentItem->Name() : "";
    // What these say belongs to the row below.
    return name == "UnitSystem" || name == "NotificationRange" ? SeparatorState::None : SeparatorState::Bordered;
}

// --- The row that is lit

void MenuController::OnPanelWillOpen(const Interface::Panel& panel) {
    const std::string row(RowOf(panel));
    if (row.empty()) return;
    // Removing the row before adding it keeps each row in the list once and moves it to the end.
    // With sky, help and reminder in the list, opening help again gives sky, reminder, help.
    std::erase(highlightedMenuViewItems_, row);
    highlightedMenuViewItems_.push_back(row);
    currentView_ = row;
}

void MenuController::OnPanelDidClose(const Interface::Panel& panel) {
    // The side menu has no row of its own. Without this return, closing it would reset
    // currentView_ to the last row in the list and undo what SetCurrentView had set.
    if (dynamic_cast<const MenuView*>(&panel)) return;
    // The panel need not be the last one opened: closing reminders beneath help takes out their
    // row, and help stays lit.
    std::erase(highlightedMenuViewItems_, RowOf(panel));
    currentView_ = highlightedMenuViewItems_.back();  // the sky's row never leaves
}

std::string MenuFile(const std::string& name) {
    return Engine::Files::Join(Global<Engine::Folders>().ReadOnlyData(), "Menus/" + name);
}

}  // namespace Tovu::Quenvar::UI::Menu
