/*
 * Builds the alerts about reminders. Each builder lets FillAlert make the common frame first,
 * because the added parts hang on its message area and main button. The reminder's block and the
 * name field are then added with their heights summed up, and the alert's borders are widened by
 * these sums. The UpdateLayout methods of the alerts read the same heights again, so a size
 * changed here also moves things there.
 */
#include "app/screens/reminders/ReminderAlerts.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/alerts/AlertTemplates.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::SpriteText;

constexpr float kMargin = 20;
constexpr float kName = 26;
constexpr float kLine = 20;
constexpr float kAboveTable = 8;

// The parent's height is the running total: each line starts where the last one ended and then
// adds its own height. With a name the tops are 0, 26 and 46 and the total is 66, so the order of
// the calls is the order on the screen. The parent needs a Control already.
SpriteText& AddLine(SceneObject& parent, const char* name, const Interface::TextOptions& options, float height) {
    auto& area = *parent.Get<Control>();
    auto& line = *parent.Instantiate(Interface::MakeText(options), name).Get<SpriteText>();
    line.anchor[1] = Anchor::MaxSide;
    line.designSize.y = height;
    line.borderMax.y = area.designSize.y;
    area.designSize.y += height;
    return line;
}

// When, where, and how the sky looks then.
void AddEventData(AlertNotification& alert, bool hasName) {
    SceneObject& data = alert.messageControl->Object().AddChild("Reminder");
    alert.eventData = &data.Add<Control>();
    alert.eventData->anchor = {Anchor::BothSides, Anchor::MaxSide};
    alert.eventData->borderMin.x = alert.eventData->borderMax.x = kMargin;
    // Without a name this field stays unset, and AlertEditNotification therefore fills the block
    // without touching it.
    if (hasName) alert.eventName = &AddLine(data, "Name", {.sizeTag = "SizeLabel", .bold = true}, kName);
    alert.eventTime = &AddLine(data, "Time", {.colorTag = "Accent", .sizeTag = "SizeSmall"}, kLine);
    alert.eventLocation = &AddLine(data, "Place", {.colorTag = "TextQuiet", .sizeTag = "SizeSmall"}, kLine);
    alert.eventTable = data.Instantiate(Calculator::MakeResultItemTable(), "Sky").Get<Calculator::ResultItemTable>();
    // Adds the gap and the table to the lines: 66 + 8 with a name or 40 + 8 without, plus the
    // table's height.
    alert.eventData->designSize.y += kAboveTable + alert.eventTable->designSize.y;
}

// A field at the top of the message, with a line below it.
Control& AddNameField(Interface::Alerts::Alert& alert, NameField& field) {
    auto& area = alert.messageControl->Object().AddChild("Name").Add<Control>();
    area.anchor = {Anchor::BothSides, Anchor::MaxSide};
    area.borderMin.x = area.borderMax.x = kMargin;
    SceneObject& entry = area.Object().Instantiate(Interface::MakeField({}), "Field");
    entry.Get<Control>()->anchor[1] = Anchor::MaxSide;
    field.editText = entry.Find("Edit")->Get<Interface::EditText>();
    // Makes 48 + 24 = 72. The line of 20 sits at the lower edge, which leaves 4 between it and the
    // field.
    area.designSize.y = NameField::kHeight + NameField::kLineBelow;
    const Interface::TextOptions look{
        .text = Localization::Localize("NOTIFICATION_NAME_MISSING"), .colorTag = "TextQuiet", .sizeTag = "SizeSmall"};
    field.missingText = area.Object().Instantiate(Interface::MakeText(look), "Missing").Get<SpriteText>();
    field.missingText->anchor[1] = Anchor::MinSide;
    field.missingText->designSize.y = kLine;

    SceneObject& cover =
        alert.buttonOk->Object().Instantiate(Interface::MakeBox({.radius = 12, .colorTag = "ButtonDisabled"}), "Cover");
    field.buttonOkCover = cover.Get<Control>();
    // The cover takes the borders of the part that holds the caption, so that it lies over just
    // that face of the button.
    const Control& face = *alert.buttonOkCaption->Parent();
    field.buttonOkCover->borderMin = face.borderMin;
    field.buttonOkCover->borderMax = face.borderMax;
    return area;
}

}  // namespace

void BuildAlertNotification(SceneObject& object) {
    auto& alert = object.Add<AlertNotification>();
    Interface::Alerts::FillAlert(alert, {});
    AddEventData(alert, true);
    // Reserves room below the message for the block and the gap above it. The block must be
    // complete by now, as its height is read here.
    alert.alertText->borderMin.y += alert.eventData->designSize.y + alert.noTitleBorder;
}

void BuildAlertEditNotification(SceneObject& object) {
    auto& alert = object.Add<AlertEditNotification>();
    Interface::Alerts::FillAlert(alert, {});
    AddEventData(alert, false);
    // This alert computes its height from the block and not from the message, so the block takes
    // over the message's lower border.
    alert.eventData->borderMin.y = alert.alertText->borderMin.y;
    alert.editTextControl = &AddNameField(alert, alert.field);
}

void BuildAlertEditField(SceneObject& object) {
    auto& alert = object.Add<AlertEditField>();
    Interface::Alerts::FillAlert(alert, {});
    // The message makes room for the whole field, 72, including the line below it.
    alert.alertText->borderMin.y += AddNameField(alert, alert.field).designSize.y;
}

void BuildAlertDeleteNotification(SceneObject& object) {
    auto& alert = object.Add<AlertDeleteNotification>();
    // Has no parts of its own; OnCreate gives it its texts.
    Interface::Alerts::FillAlert(alert, {.removes = true});
}

}  // namespace Tovu::Quenvar::UI
