/*
 * Builds the full pages that are made of menus and keeps the bar of the tabbed ones in step with
 * the tab on show. The templates at the end run first: BuildPage adds the view and hands it the
 * bar, animator and content area that its methods rely on. OnStart then connects the buttons and
 * opens the first tab, and OnUpdate changes the title while a new tab slides in.
 */
#include "app/screens/menu/MenuPages.h"

#include <algorithm>

#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/FullPage.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::Button;
using Interface::SpriteText;

// Null when the centre of the bar holds something other than a text. ShowTitle allows for that;
// BuildSettingsView relies on there being one.
SpriteText* TitleOf(const Interface::NavigationBar& bar) {
    return dynamic_cast<SpriteText*>(bar.centerControl.Get());
}

template <class T>
T& BuildPage(SceneObject& object, const Interface::TitleBarOptions& bar) {
    auto& view = object.Add<T>();
    const Interface::FullPage page = MakeFullPage(view, bar);
    view.openingTime = 0.4f;
    view.panelAnimator = &page.animator;
    view.navigationBar = &page.bar;
    view.safeZoneControl = &page.content;
    view.topInset = 8;
    // Rows pass below the system's bar.
    page.content.Parent()->Object().Get<Interface::SafeZoneControl>()->forcedBottomSafeZone =
        Interface::SafeZoneControl::ForcedState::ForcedDisabled;
    return view;
}

}  // namespace

void MenuPage::UpdateAppearanceProgress(float progress) {
    // The animator gets the direction as well as the progress, since opening and closing pass
    // through the same values. This replaces the handling in NewMenuView and does not add to it.
    panelAnimator->UpdateAppearance(progress, IsOpening());
}

// --- With several tabs

void TabbedMenuPage::OnStart() {
    // Must come first, because the lines below reach into the bar's left and right controls.
    navigationBar->ForceInit();
    const auto onClick = [](const Engine::Ref<Interface::Control>& button, std::function<void()> action) {
        button->Object().Get<Button>()->OnButtonClick.Add([action](Button&) { action(); });
    };
    onClick(navigationBar->rightControl, [this] { Close(); });
    onClick(navigationBar->leftControl, [this] { OnBackButtonPressed(); });
    ShowTitle(titles_.front().tab);
    OpenItem(titles_.front().tab, {.immediately = true, .createDefaultBar = false});
}

void TabbedMenuPage::OnUpdate() {
    MenuPage::OnUpdate();
    // The title changes in the middle of the slide: at 0.4 the old one still stands, at 0.6 the
    // new one. Later frames ask for the same tab, and ShowTitle returns at once.
    if (IsListAnimating() && SlidePart() > 0.5f) ShowTitle(CurrentTab()->Name());
}

void TabbedMenuPage::ShowTitle(const std::string& tab) {
    if (tab == shownTab_) return;
    shownTab_ = tab;
    const auto title = std::ranges::find(titles_, tab, &Title::tab);
    SpriteText* text = TitleOf(*navigationBar);
    // A tab without an entry in titles_ keeps the previous title, but the buttons below still
    // switch for it.
    if (text && title != titles_.end()) text->SetText(Localization::Localize(title->key));
    const bool isFirst = tab == titles_.front().tab;
    // The first tab has nothing to go back to, so it offers close; the others offer back. One of
    // the two buttons is active at a time.
    navigationBar->leftControl->SetActive(!isFirst);
    navigationBar->rightControl->SetActive(isFirst);
}

// The first entry is the tab that OnStart opens. The names must match those of the menu's
// description and, for "SUBMENU_REMINDER", that of AddReminderList.
SettingsView::SettingsView()
    : TabbedMenuPage({{"MENU_SETTINGS", "SETTINGS_MAIN_TITLE"}, {"SUBMENU_REMINDER", "REMINDER_MAIN_TITLE"}}) {}

HelpView::HelpView()
    : TabbedMenuPage({{"HELP_MENU", "HELP_MAIN_TITLE"},
                      {"HELP_FAQ", "HELP_FAQ_TITLE"},
                      {"HELP_DESCRIPTION", "HELP_DESCRIPTION_TITLE"}}) {}

// --- Other applications

void OurAppsView::OnStart() {
    navigationBar->rightControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Close(); });
    // Here the bar goes to OpenItem together with a title, whereas on the tabbed pages ShowTitle
    // writes it.
    OpenItem(startItem,
             {.title = "OURAPPS_MAIN_TITLE", .immediately = true, .createDefaultBar = false, .bar = navigationBar});
}

// --- Templates

void BuildSettingsView(SceneObject& object) {
    const auto& view = BuildPage<SettingsView>(object, {.left = "back", .right = "close"});
    SpriteText& title = *TitleOf(*view.navigationBar);
    title.inCapitals = false;
    title.SetCharacterSizeTag("SizeTitle");
}

void BuildHelpView(SceneObject& object) {
    BuildPage<HelpView>(object, {.left = "back", .right = "close"});
}

void BuildOurAppsView(SceneObject& object) {
    BuildPage<OurAppsView>(object, {.left = "", .right = "close"});
}

}  // namespace Tovu::Quenvar
