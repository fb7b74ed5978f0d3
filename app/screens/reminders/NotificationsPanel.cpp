/*
 * Shows the provider's reminders as rows of a list and passes what a row asks for up to the
 * panel's owner. Rows hold no reminder of their own: they are addressed by their index in the
 * provider's list, which is read anew each time. Edit and removal leave as events carrying a
 * completion, and the answer changes the provider first and then resets the rows. A wish to scroll
 * waits in the panel until it opens, then in the list until its next layout.
 */
#include "app/screens/reminders/NotificationsPanel.h"

#include <algorithm>

#include "common/foundation/device/SafeZones.h"
#include "common/interface/display/UIUtils.h"

namespace Tovu::Quenvar::UI::Notifications {

using Interface::Button;
using Interface::Control;

namespace {

constexpr float kSide = 12;
constexpr float kWidest = 560;

}  // namespace

// --- A row

void NotificationCell::SetNotification(const Notification& notification) {
    title->SetText(notification.Name());
    time->SetText(notification.FormatTime());
    location->SetText(notification.FormatLocation());
    dataTable->SetData(notification.Data());
}

void NotificationCell::Layout(const Control* parent) {
    // Centres the row once the parent is wide enough: 800 gives (800 - 560) / 2 = 120 on both
    // sides and leaves 560. At 400 the result is -80, so the margin of 12 holds.
    borderMin.x = borderMax.x = std::max(kSide, (parent->Size(true).x - kWidest) / 2);
    ListItem::Layout(parent);
}

// --- The list

void NotificationsList::SetNotificationProvider(Quenvar::NotificationProvider* provider) {
    // Setting the same provider again leaves the rows alone. Another one, or null, resets them.
    if (provider == provider_) return;
    provider_ = provider;
    KineticList::ResetContent();
}

int NotificationsList::ItemCount(int /*section*/) const {
    // Without a provider there are no rows, and so no index for which CreateItem would have to
    // read one.
    return provider_ ? static_cast<int>(provider_->Notifications().size()) : 0;
}

Control* NotificationsList::CreateItem(int section, int index) {
    Engine::SceneObject& object = Object().Instantiate(itemCellTemplate, "Reminder");
    Interface::UIUtils::ChangeStyleRecursively(object);
    auto& cell = *object.Get<NotificationCell>();
    cell.SetNotification(*provider_->Notifications()[static_cast<std::size_t>(index)]);
    // A click on the row uses the index it was made with, while the two buttons look theirs up
    // when pressed, through IndexOf.
    cell.OnButtonClick.Add([this, section, index](Button&) { OnItemClick(section, index); });
    cell.editButton->OnButtonClick.Add([this, &cell](Button&) { Edit(cell); });
    cell.removeButton->OnButtonClick.Add([this, &cell](Button&) { Remove(cell); });
    return &cell;
}

void NotificationsList::OnItemClick(int /*section*/, int index) {
    NotificationSelected(provider_->Notifications()[static_cast<std::size_t>(index)]);
}

std::optional<int> NotificationsList::IndexOf(const NotificationCell& cell) const {
    for (const auto& [index, control] : VisibleItems()) {
        if (control.Get() == &cell) return index.second;
    }
    // The row is not among the visible ones; Edit and Remove then do nothing.
    return std::nullopt;
}

// The answers come after the row may have gone, and even the list.
void NotificationsList::Edit(const NotificationCell& cell) {
    const auto index = IndexOf(cell);
    if (!index) return;
    // The reminder itself is kept for the answer, not its index, which may belong to another one
    // by then.
    const NotificationRef notification = provider_->Notifications()[static_cast<std::size_t>(*index)];
    NotificationEdited(notification,
                       [self = Engine::Ref<NotificationsList>(this), notification](const std::string& name) {
                           if (!self || !self->provider_) return;
                           // The provider's list refers to this same object, so the new name is
                           // already in it when UpdateNotification keeps the list.
                           notification->SetName(name);
                           self->provider_->UpdateNotification();
                           self->ResetContent();
                       });
}

void NotificationsList::Remove(const NotificationCell& cell) {
    const auto index = IndexOf(cell);
    if (!index) return;
    const NotificationRef notification = provider_->Notifications()[static_cast<std::size_t>(*index)];
    NotificationRemoved(notification, [self = Engine::Ref<NotificationsList>(this), notification](bool success) {
        if (!success || !self || !self->provider_) return;
        self->provider_->RemoveNotification(notification);
        self->ResetContent();
    });
}

void NotificationsList::OnLayout() {
    // The wish is emptied before it is carried out, so it scrolls once and later layouts leave the
    // person's position alone. Without a provider it stays for a later layout.
    if (scrollToParams_ && provider_) Scroll(*std::exchange(scrollToParams_, std::nullopt));
    ListControl::OnLayout();
}

void NotificationsList::Scroll(const SkyParams& param) {
    const auto all = provider_->Notifications();
    auto found = std::ranges::find(all, provider_->Notification(param));
    // No reminder of that moment gives null, which is not found in the list. The search for the
    // first one not earlier relies on the order by time: with Jd 10, 20 and 30, a wish for 15 goes
    // to index 1, and one for 35 does not scroll.
    if (found == all.end()) {
        found = std::ranges::find_if(
            all, [&](const NotificationRef& notification) { return notification->Param().Jd >= param.Jd; });
    }
    if (found != all.end()) ScrollToItem(0, static_cast<int>(found - all.begin()), false);
}

// --- The page

void NotificationsPanel::OnCreate() {
    Panel::OnCreate();
    navigation->rightControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Close(); });
    // The list's events are repeated as the panel's own, so the owner need not know the list. The
    // completions pass through unchanged.
    list->NotificationSelected.Add([this](const NotificationRef& notification) { NotificationSelected(notification); });
    list->NotificationEdited.Add([this](const NotificationRef& notification, const EditCompletion& completion) {
        NotificationEdited(notification, completion);
    });
    list->NotificationRemoved.Add([this](const NotificationRef& notification, const RemoveCompletion& completion) {
        NotificationRemoved(notification, completion);
    });
}

void NotificationsPanel::ScrollToParams(const SkyParams& param) {
    if (IsOpened() || IsOpening()) {
        list->ScrollToParams(param);
    } else {
        scrollToParams_ = param;
    }
}

void NotificationsPanel::WillOpen() {
    Panel::WillOpen();
    // Past reminders go first, so that the rows and the scroll target come from the same shortened
    // list.
    ForgetPast();
    if (scrollToParams_) list->ScrollToParams(*std::exchange(scrollToParams_, std::nullopt));
}

// The page may have stayed open overnight.
void NotificationsPanel::OnPause(bool paused) {
    // Only on return, and not for a closed page, which does this in WillOpen anyway.
    if (!paused && !IsClosed()) ForgetPast();
}

void NotificationsPanel::ForgetPast() {
    if (auto* provider = NotificationProvider()) provider->UpdateNotificationList();
    list->KineticList::ResetContent();
}

void NotificationsPanel::UpdateAppearanceProgress(float progress) {
    animator->UpdateAppearance(progress, IsOpening());
}

// Rows pass below the system's bar, the last one comes to rest above it.
void NotificationsPanel::OnLayout() {
    // Insets come in pixels: 102 at a scale of 3 make 34 units. The list then reaches 34 below its
    // area, and the same 34 as inset keep the last row clear of the bar.
    list->maxInset = GetInterfaceSafeZoneInsets().bottom / PixelScale();
    list->borderMin.y = -list->maxInset;
    const bool isEmpty = !NotificationProvider() || NotificationProvider()->Notifications().empty();
    if (emptyText->Object().IsActive() != isEmpty) emptyText->SetActive(isEmpty);
}

}  // namespace Tovu::Quenvar::UI::Notifications
