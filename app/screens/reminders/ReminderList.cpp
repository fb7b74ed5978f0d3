/*
 * Shows the five reminder lead times as a list with a check mark on the chosen row, both as a bare
 * list and as a page with a close button. The choice lives in States as a row number; the list
 * holds only a pointer to it, so Init has to come before anything that reads the choice. A click
 * writes the number, saves it and rebuilds the rows, which read the check mark back from States.
 * The page rebuilds them on opening too.
 */
#include "app/screens/reminders/ReminderList.h"

#include <array>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/lists/ListItem.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/FullPage.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Quenvar {
namespace {

using Interface::Anchor;
using Interface::ListItem;

// The position here is both the row and the number kept in States, so a new order would change
// what a saved choice means. Each entry also ends a localization key.
constexpr std::array kAlerts{"BEFORE_5MIN", "BEFORE_15MIN", "BEFORE_30MIN", "BEFORE_1H", "BEFORE_2H"};

// The index goes unchecked and must be 0 to 4; 3 gives the text for "SETTINGS_REMINDER_BEFORE_1H".
std::string TextOf(int index) {
    return Localization::Localize(std::string("SETTINGS_REMINDER_") + kAlerts[static_cast<std::size_t>(index)]);
}

}  // namespace

ReminderList::ReminderList() {
    anchor = {Anchor::BothSides, Anchor::BothSides};
    discreteMagnet = false;
    SetMouseControl(true);
}

void ReminderList::Init(States& states) {
    states_ = &states;
    // Comes after the pointer is set, because ItemCount reports no rows while it is null.
    KineticList::ResetContent();
}

// A number that an older or a newer version may have stored stands for the first row, as it does for the reminders.
int ReminderList::Chosen() const {
    const int state = states_->ChosenReminder();
    return state >= 0 && state < static_cast<int>(kAlerts.size()) ? state : 0;
}

std::string ReminderList::CurrentAlertText() const {
    return TextOf(Chosen());
}

// Rows may pass below the system's bar; the last one comes to rest above it.
void ReminderList::OnLayout() {
    maxInset = CoveredSize();
    ListControl::OnLayout();
}

int ReminderList::ItemCount(int /*section*/) const {
    return states_ ? static_cast<int>(kAlerts.size()) : 0;
}

float ReminderList::GetItemSpace(int /*section*/, int /*index*/) const {
    return ListItem::Height;
}

Interface::Control* ReminderList::CreateItem(int section, int index) {
    auto& row = *Object().Instantiate(Interface::MakeListItem({.text = TextOf(index)}), "Row").Get<ListItem>();
    const auto check = Interface::MakeIcon({.picture = "check", .colorTag = "Accent"});
    row.SetRight(row.Object().Instantiate(check, "Check").Get<Interface::Control>());
    row.Right()->SetActive(index == Chosen());
    row.SetBottomSeparatorState(IsLastItemInSection(section, index) ? Interface::SeparatorState::None
                                                                    : Interface::SeparatorState::Bordered);
    // The indices are captured by value, since the click comes long after this call has returned.
    row.OnButtonClick.Add([this, section, index](Interface::Button&) { OnItemClick(section, index); });
    Interface::UIUtils::ChangeStyleRecursively(row.Object());
    return &row;
}

void ReminderList::OnItemClick(int /*section*/, int index) {
    // Compares with the stored number, not with Chosen(): if 7 is stored, the first row has the
    // check mark, yet a click on it still writes 0.
    if (index != states_->ChosenReminder()) {
        states_->SetChosenReminder(index);
        states_->Save();
    }
    KineticList::ResetContent();
    ScrollToItem(0, 1, false);
}

// --- The page

void ReminderView::OnCreate() {
    Panel::OnCreate();
    navigationBar->rightControl->Object().Get<Interface::Button>()->OnButtonClick.Add(
        [this](Interface::Button&) { Close(); });
}

// Somebody may have chosen another one in the settings.
void ReminderView::WillOpen() {
    Panel::WillOpen();
    reminderList->KineticList::ResetContent();
}

void ReminderView::UpdateAppearanceProgress(float progress) {
    panelAnimator->UpdateAppearance(progress, IsOpening());
}

// Init is not called here, so the list stays empty until the caller hands over the States.
void BuildReminderView(Engine::SceneObject& object) {
    auto& view = object.Add<ReminderView>();
    const std::string title = InCapitals(Localization::Localize("REMINDER_MAIN_TITLE"));
    const Interface::FullPage page = MakeFullPage(view, {.title = title, .left = "", .right = "close"});
    view.openingTime = 0.4f;
    view.panelAnimator = &page.animator;
    view.navigationBar = &page.bar;
    view.reminderList = &page.content.Object().AddChild("List").Add<ReminderList>();
    Interface::UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar
