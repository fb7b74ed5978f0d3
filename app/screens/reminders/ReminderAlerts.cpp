/*
 * Fills the alerts about reminders with texts and fits them to the screen. AlertNotification shows
 * a reminder, and AlertEditNotification builds on it with a field for the name in place of the
 * message. The other two stand on the plain Alert. Both alerts with a field share NameField: Init
 * must run first because it stores the button that CheckText switches, then the field is shown
 * after opening, checked with each layout and hidden before closing.
 */
#include "app/screens/reminders/ReminderAlerts.h"

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

using Localization::Localize;

namespace {

// Keys of one alert: "<prefix>_TITLE", "<prefix>_OK", "<prefix>_CANCEL".
void SetTexts(Interface::Alerts::Alert& alert, const std::string& prefix) {
    alert.SetTitle(Localize(prefix + "_TITLE"));
    alert.SetOkTitle(Localize(prefix + "_OK"));
    alert.SetCancelTitle(Localize(prefix + "_CANCEL"));
}

}  // namespace

// --- The reminder

void AlertNotification::OnCreate() {
    Alert::OnCreate();
    // A virtual call: AlertEditNotification has no OnCreate of its own and prepares its field in
    // its LocalizeAlert.
    LocalizeAlert();
}

void AlertNotification::LocalizeAlert() {
    SetTexts(*this, "PUSH_OPEN_ALERT");
    SetText(Localize("PUSH_OPEN_ALERT_MESSAGE"));
}

// Meanwhile the moment may have passed, or the person may have chosen other clocks.
void AlertNotification::OnPause(bool paused) {
    // An alert that has not been given a reminder yet has nothing to refresh.
    if (!paused && notification_) UpdateEventData(*notification_);
}

// The reminder must not be null, as it is read at once. The texts come before the layout, since a
// passed moment also changes the title.
void AlertNotification::SetNotification(NotificationRef notification) {
    notification_ = std::move(notification);
    UpdateEventData(*notification_);
    UpdateLayout();
}

void AlertNotification::UpdateEventData(const Quenvar::Notification& notification) {
    const bool isPast = notification.Param().Jd < TimeUtils::GetNowJD();
    if (isPast) SetTitle(Localize("DefaultNotificationName"));
    eventName->SetText(notification.Name());
    UpdateMainEventData(notification);
}

void AlertNotification::UpdateMainEventData(const Quenvar::Notification& notification) {
    eventTime->SetText(notification.FormatTime());
    eventLocation->SetText(notification.FormatLocation());
    eventTable->SetData(notification.Data());
}

// The message leaves room for the reminder below it. On the lowest screens there is only room for the reminder.
void AlertNotification::UpdateLayout() {
    Alert::UpdateLayout();
    // The height between the outer borders. Zero or less means that the size is not known yet, and
    // then the message counts as fitting.
    const float room = Size(true).y - 2 * boxOuterBorders.y;
    const bool hasMessage = !Text().empty() && (room <= 0 || boxSize_.y <= room);
    const float message = Text().empty() ? 0 : alertText->borderMax.y + alertText->designSize.y;
    eventData->borderMax.y = (hasMessage ? message : 0) + noTitleBorder;
    // Only made invisible, so its size and borders remain for the next measuring.
    alertText->alpha = hasMessage ? 1.0f : 0.0f;
    if (hasMessage || Text().empty()) return;
    // The base has measured with the message, so its share is taken off again. With a room of 280,
    // a box of 300 and a message of 60, the message goes and the box becomes 240.
    boxSize_.y = WholePixel(boxSize_.y - message);
    ShowBoxSize();
}

// --- The field

void NameField::Init(Interface::Button& buttonOk, const std::string& placeholder) {
    // Stored first, because CheckText below already uses it.
    buttonOk_ = &buttonOk;
    editText->Placeholder()->SetText(placeholder);
    editText->returnKey = Interface::EditText::ReturnKeyType::Done;
    Show(false);
    CheckText();
}

void NameField::Show(bool isVisible) {
    editText->SetVisibility(isVisible);
    editText->TurnKeyboard(isVisible);
}

void NameField::CheckText() {
    const bool isEmpty = Text().empty();
    // The button takes touches exactly when there is a text, so differing values mean that nothing
    // has to change. An empty text with an active button gives true and true: the button goes off,
    // and the cover and the hint appear.
    if (buttonOk_->MouseControl() != isEmpty) return;
    buttonOk_->SetMouseControl(!isEmpty);
    buttonOkCover->SetActive(isEmpty);
    missingText->SetActive(isEmpty);
}

// --- A new reminder

void AlertEditNotification::LocalizeAlert() {
    SetTexts(*this, "NOTIFICATION_CREATE_ALERT");
    field.Init(*buttonOk, Localize("NOTIFICATION_CREATE_ALERT_PLACEHOLDER"));
}

void AlertEditNotification::DidOpen() {
    AlertNotification::DidOpen();
    field.Show(true);
}

void AlertEditNotification::WillClose() {
    field.Show(false);
    AlertNotification::WillClose();
}

void AlertEditNotification::OnLayout() {
    AlertNotification::OnLayout();
    // Nothing here listens to the typing; the text is compared anew with each layout instead.
    field.CheckText();
}

// On the lowest screens there is no room for the line below the field.
void AlertEditNotification::UpdateLayout() {
    // Skips AlertNotification's version, which places the block below a message. Here it lies
    // below the field.
    Alert::UpdateLayout();
    const float room = Size(true).y - 2 * boxOuterBorders.y;
    editTextControl->borderMax.y = HasTitle() ? 0 : noTitleBorder;
    // Tries the full field of 72 first, then 48 without the line. With a title of 50, a gap of 16,
    // a block of 130 and a lower border of 70 the box is 338 high; a room of 320 is too low for
    // that, and the second try gives 314. The second result stays even if it does not fit either.
    for (const bool hasLine : {true, false}) {
        field.missingText->alpha = hasLine ? 1.0f : 0.0f;
        editTextControl->designSize.y = NameField::kHeight + (hasLine ? NameField::kLineBelow : 0);
        eventData->borderMax.y = editTextControl->borderMax.y + editTextControl->designSize.y + noTitleBorder;
        boxSize_.y = WholePixel((HasTitle() ? initialTitleDesignSize_.y : 0) + eventData->borderMax.y +
                                eventData->designSize.y + eventData->borderMin.y);
        if (room <= 0 || boxSize_.y <= room) break;
    }
    ShowBoxSize();
}

// --- Another name

void AlertEditField::OnCreate() {
    Alert::OnCreate();
    SetTexts(*this, "NOTIFICATION_EDIT_ALERT");
    field.Init(*buttonOk, Localize("NOTIFICATION_EDIT_ALERT_PLACEHOLDER"));
}

// Call it after OnCreate, since the check needs the button from Init. Checking at once makes the
// button usable without waiting for a layout.
void AlertEditField::SetEditText(const std::string& text) {
    field.editText->SetText(text);
    field.CheckText();
}

void AlertEditField::DidOpen() {
    field.Show(true);  // first, so that who listens finds it ready
    Alert::DidOpen();
}

void AlertEditField::WillClose() {
    field.Show(false);
    Alert::WillClose();
}

void AlertEditField::OnLayout() {
    Alert::OnLayout();
    field.CheckText();
}

// --- No reminder

void AlertDeleteNotification::OnCreate() {
    // Shows fixed texts and holds no reminder, so whoever opens it has to remember which one is
    // meant.
    Alert::OnCreate();
    SetTexts(*this, "NOTIFICATION_REMOVE_ALERT");
    SetText(Localize("NOTIFICATION_REMOVE_ALERT_MESSAGE"));
}

}  // namespace Tovu::Quenvar::UI
