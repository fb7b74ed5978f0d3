/*
 * Builds the page of reminders and its rows in code, and connects the parts to the fields that
 * NotificationsPanel and NotificationCell work with. BuildNotificationsPanel makes the page once
 * and gives the list BuildCell as its template, which the list instantiates for each row. A part
 * that is left unconnected here would be missing when the panel's OnCreate or OnLayout, or the
 * cell's SetNotification, uses it.
 */
#include "app/screens/reminders/NotificationsPanel.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/FullPage.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Quenvar::UI::Notifications {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::SpriteText;
using Localization::Localize;

// The three lines of text end 74 below the card's top and the table keeps 12 free at the bottom,
// so 78 remain for the table. A change of any of these must fit the others.
constexpr float kCard = 164;
constexpr float kGap = 10;  // between cards
constexpr float kMargin = 16;
constexpr float kButton = 44;
// Makes 100: the buttons reach 8 + 44 + 44 = 96 inwards from the right edge, which leaves 4 before
// the text.
constexpr float kButtons = 2 * kButton + 12;  // what the texts beside them leave free

// The top is measured downwards from the card's upper edge to that of the line. The options come
// by value because the left margin is set in them.
SpriteText& AddLine(SceneObject& card, const char* name, Interface::TextOptions options, float top, float height) {
    options.left = kMargin;
    auto& line = *card.Instantiate(Interface::MakeText(options), name).Get<SpriteText>();
    line.anchor[1] = Anchor::MaxSide;
    line.designSize.y = height;
    line.borderMax.y = top;
    return line;
}

Interface::Button& AddButton(SceneObject& card, const char* name, const char* picture, float right) {
    SceneObject& object = card.Instantiate(Interface::MakeIconButton({.picture = picture}), name);
    // The colour belongs to the sprite below the child "normal", so the icon button's template
    // must keep a child of that name.
    object.Find("normal")->GetBelow<Interface::SpriteBase>()->colorTag = "TextQuiet";
    auto& button = *object.Get<Interface::Button>();
    button.anchor = {Anchor::MaxSide, Anchor::MaxSide};
    button.designSize = {kButton, kButton};
    button.borderMax = {right, 20};
    return button;
}

void BuildCell(SceneObject& object) {
    auto& cell = object.Add<NotificationCell>();
    cell.anchor[0] = Anchor::BothSides;
    cell.SetMouseControl(true);
    SceneObject& card = object.AddChild("Card");
    card.Add<Control>().anchor = {Anchor::BothSides, Anchor::MaxSide};
    card.Get<Control>()->designSize.y = kCard;
    card.Instantiate(Interface::MakeBox({.radius = 16}), "Box");
    SceneObject& pressed = card.Instantiate(Interface::MakeBox({.radius = 16, .colorTag = "PressedVeil"}), "Pressed");
    // Only the pressed state has an object of its own. The box belongs to neither state and stays
    // visible in both.
    cell.SetButtonStates(nullptr, &pressed);

    cell.title = &AddLine(card, "Name", {.sizeTag = "SizeLabel", .bold = true, .right = kMargin}, 10, 24);
    cell.time = &AddLine(card, "Time", {.colorTag = "Accent", .sizeTag = "SizeSmall", .right = kButtons}, 34, 20);
    cell.location =
        &AddLine(card, "Place", {.colorTag = "TextQuiet", .sizeTag = "SizeSmall", .right = kMargin}, 54, 20);
    // Starts where the other button ends, 8 + 44 = 52 from the right edge.
    cell.editButton = &AddButton(card, "Edit", "edit", 8 + kButton);
    cell.removeButton = &AddButton(card, "Remove", "trash", 8);

    SceneObject& table = card.Instantiate(Calculator::MakeResultItemTable(), "Sky");
    cell.dataTable = table.Get<Calculator::ResultItemTable>();
    cell.dataTable->borderMin = {kMargin, 12};
    cell.dataTable->borderMax.x = kMargin;
}

}  // namespace

void BuildNotificationsPanel(SceneObject& object) {
    auto& panel = object.Add<NotificationsPanel>();
    const Interface::FullPage page =
        MakeFullPage(panel, {.title = InCapitals(Localize("NOTIFICATIONS_MAIN_TITLE")), .left = "", .right = "close"});
    panel.openingTime = 0.4f;
    panel.animator = &page.animator;
    panel.navigation = &page.bar;

    panel.list = &page.content.Object().AddChild("List").Add<NotificationsList>();
    panel.list->anchor = {Anchor::BothSides, Anchor::BothSides};
    panel.list->minInset = 8;
    panel.list->discreteMagnet = false;
    panel.list->SetMouseControl(true);
    panel.list->itemCellTemplate = BuildCell;
    // The distance from one row to the next, 164 + 10 = 174. The card itself is only 164 high,
    // which leaves the gap.
    panel.list->itemSpace = kCard + kGap;

    const Interface::TextOptions quiet{.text = Localize("NOTIFICATION_EMPTY_DESCRIPTION"),
                                       .colorTag = "TextQuiet",
                                       .alignment = SpriteText::HorizontalAlignment::Center};
    // Lies in the same content as the list; the panel's OnLayout switches it on and off with the
    // number of reminders.
    panel.emptyText = page.content.Object().Instantiate(Interface::MakeParagraph(quiet), "Empty").Get<SpriteText>();
    panel.emptyText->anchor = {Anchor::Center, Anchor::Center};
    panel.emptyText->designSize.x = 264;
    // A child of the text, so it appears and goes together with it. Its top is 64 above the
    // text's, and with a height of 48 that leaves 16 between them.
    SceneObject& bell = panel.emptyText->Object().Instantiate(
        Interface::MakeIcon({.picture = "bell", .colorTag = "TextFaint", .size = 48}), "Bell");
    bell.Get<Control>()->anchor[1] = Anchor::MaxSide;
    bell.Get<Control>()->borderMax.y = -64;
    // Comes last to reach everything made above. The rows do not exist yet, which is why
    // CreateItem does the same for each of them.
    Interface::UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar::UI::Notifications
