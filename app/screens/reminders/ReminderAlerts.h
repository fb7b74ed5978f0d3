#pragma once

#include <string>

#include "app/screens/reminders/Notification.h"
#include "app/screens/search/ResultItemTable.h"
#include "common/interface/fields/EditText.h"
#include "common/screens/alerts/Alert.h"

// What is asked about reminders. An alert manager makes each of them from its path.
namespace Tovu::Quenvar::UI {

// A reminder that opened the application: shall its sky be shown?
class AlertNotification : public Interface::Alerts::Alert {
public:
    static constexpr const char* Path = "Templates/Interface/Alert/AlertNotification";

    Engine::Ref<Control> eventData;  // holds all of the following
    Engine::Ref<Interface::SpriteText> eventName;
    Engine::Ref<Interface::SpriteText> eventTime;
    Engine::Ref<Interface::SpriteText> eventLocation;
    Engine::Ref<Calculator::ResultItemTable> eventTable;

    const NotificationRef& Notification() const { return notification_; }
    void SetNotification(NotificationRef notification);

    std::string ClassName() const override { return "AlertNotification"; }
    void OnCreate() override;
    void OnPause(bool paused) override;

protected:
    virtual void UpdateEventData(const Quenvar::Notification& notification);
    void UpdateMainEventData(const Quenvar::Notification& notification);
    virtual void LocalizeAlert();
    void UpdateLayout() override;

private:
    NotificationRef notification_;
};

// The field of an alert. It is above everything else, hence only there while the alert stands still; without a text the
// alert has no use for its main button.
class NameField {
public:
    static constexpr float kHeight = 48;
    static constexpr float kLineBelow = 24;

    Engine::Ref<Interface::EditText> editText;
    Engine::Ref<Interface::Control> buttonOkCover;
    Engine::Ref<Interface::SpriteText> missingText;  // says what the button waits for

    std::string Text() const { return editText->GetText(); }
    void Init(Interface::Button& buttonOk, const std::string& placeholder);
    // Ready to type in.
    void Show(bool isVisible);
    void CheckText();

private:
    Engine::Ref<Interface::Button> buttonOk_;
};

// Gives a new reminder its name.
class AlertEditNotification : public AlertNotification {
public:
    static constexpr const char* Path = "Templates/Interface/Alert/AlertEditNotification";

    Engine::Ref<Control> editTextControl;  // around the field
    NameField field;

    std::string NotificationName() const { return field.Text(); }

    std::string ClassName() const override { return "AlertEditNotification"; }
    void OnLayout() override;

protected:
    void DidOpen() override;
    void WillClose() override;
    void UpdateEventData(const Quenvar::Notification& notification) override { UpdateMainEventData(notification); }
    void LocalizeAlert() override;
    void UpdateLayout() override;
};

// Gives a reminder another name.
class AlertEditField : public Interface::Alerts::Alert {
public:
    static constexpr const char* Path = "Templates/Interface/Alert/AlertEditField";

    NameField field;

    std::string EditText() const { return field.Text(); }
    void SetEditText(const std::string& text);

    std::string ClassName() const override { return "AlertEditField"; }
    void OnCreate() override;
    void OnLayout() override;

protected:
    void DidOpen() override;
    void WillClose() override;
};

class AlertDeleteNotification : public Interface::Alerts::Alert {
public:
    static constexpr const char* Path = "Templates/Interface/Alert/AlertDeleteNotification";

    std::string ClassName() const override { return "AlertDeleteNotification"; }
    void OnCreate() override;
};

void BuildAlertNotification(Engine::SceneObject& object);
void BuildAlertEditNotification(Engine::SceneObject& object);
void BuildAlertEditField(Engine::SceneObject& object);
void BuildAlertDeleteNotification(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
