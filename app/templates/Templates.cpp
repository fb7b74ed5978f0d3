/*
 * Ties the path of each interface template to the function that fills a scene object with it, and
 * hands these pairs to the engine's global template registry. The pairs stand in one constant
 * table, which RegisterTemplates walks from top to bottom once the menu's row templates have been
 * registered by their own function. The loop passes on the address of a builder without calling
 * it, so it needs no scene object.
 */
#include "app/templates/Templates.h"

#include <string>

#include "app/compass/controls/CalibrationView.h"
#include "app/compass/orientation/ARTarget.h"
#include "app/compass/sphere/Elements.h"
#include "app/legend/LegendTemplate.h"
#include "app/screens/intro/IntroMultipage.h"
#include "app/screens/main/AlertPolicy.h"
#include "app/screens/menu/DescriptionList.h"
#include "app/screens/menu/MenuPages.h"
#include "app/screens/menu/MenuView.h"
#include "app/screens/menu/RowTemplates.h"
#include "app/screens/places/AlertLocationSetCoordinates.h"
#include "app/screens/places/LocationPickPanel.h"
#include "app/screens/reminders/AlertSetDateTime.h"
#include "app/screens/reminders/NotificationsPanel.h"
#include "app/screens/reminders/ReminderAlerts.h"
#include "app/screens/reminders/ReminderList.h"
#include "app/screens/search/CalculatorPanel.h"
#include "app/tables/TableController.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar {

namespace {

// A plain pair of pointers, so the table can be a compile-time constant. The path is not copied
// here and has to point to text that lives as long as the table, such as a literal.
struct Entry {
    const char* path;  // below "Templates/Interface/"
    // Takes free functions, but nothing that carries state of its own, such as a lambda with
    // captures.
    void (*build)(Engine::SceneObject&);
};

// Views that publish a Path constant are listed by it, so a change there is followed here by
// itself. The literal paths have to be kept in step by hand with the code that asks for them.
constexpr Entry kTemplates[] = {
    {"Compass/LineCurve", Elements::BuildLine},
    {"Compass/LineSingle", Elements::BuildGroundLine},
    {"Compass/LineDynamic", Elements::BuildDynamicLine},
    {"Compass/SimplePoint", Elements::BuildPoint},
    {"Compass/VolumePoint", Elements::BuildVolumePoint},
    {"Compass/LabelRegular", Elements::BuildRegularLabel},
    {"Compass/LabelBold", Elements::BuildBoldLabel},
    {"Compass/Arrow", Elements::BuildArrow},
    {"Compass/Horizon", Elements::BuildHorizon},
    {"Compass/Grid", Elements::BuildGrid},
    {"Compass/MilkyWay", Elements::BuildMilkyWay},
    {"Compass/Target", UI::Controls::BuildARTarget},
    {"Compass/AimSight", Elements::BuildAimSight},
    {"Compass/Gradient", Elements::BuildGradient},
    {"Compass/Zenith", Elements::BuildZenith},
    {"Compass/Nadir", Elements::BuildNadir},
    {"Tables", UI::Tables::BuildTables},
    {CalibrationView::Path, BuildCalibrationView},
    {UI::Calculator::CalculatorPanel::Path, UI::Calculator::BuildCalculatorPanel},
    {"Alert/AlertPolicy", UI::BuildAlertPolicy},
    {"TimeMachine", UI::BuildTimeMachine},
    {"Locations/LocationPickPanel", UI::BuildLocationPickPanel},
    {"Alert/AlertSetCoordinates", UI::BuildAlertSetCoordinates},
    {"Intro/IntroMultipage", UI::BuildIntroMultipage},
    {MenuView::Path, BuildMenuView},
    {"Menu/ShadowPanel", BuildShadowPanel},
    {SettingsView::Path, BuildSettingsView},
    {HelpView::Path, BuildHelpView},
    {OurAppsView::Path, BuildOurAppsView},
    {"Help/DescriptionItem", UI::BuildDescriptionItem},
    {"Legend", UI::BuildLegend},
    {"Alert/AlertSetDateTime", UI::BuildAlertSetDateTime},
    {"Alert/AlertNotification", UI::BuildAlertNotification},
    {"Alert/AlertEditNotification", UI::BuildAlertEditNotification},
    {"Alert/AlertEditField", UI::BuildAlertEditField},
    {"Alert/AlertDeleteNotification", UI::BuildAlertDeleteNotification},
    {"Notifications/NotificationsPanel", UI::Notifications::BuildNotificationsPanel},
    {"Menu/ReminderView", BuildReminderView},
};

}  // namespace

void RegisterTemplates() {
    UI::Menu::RegisterRowTemplates();
    for (const Entry& entry : kTemplates) {
        // The prefix becomes a std::string first because two char pointers cannot be added.
        // "Tables", for example, is registered as "Templates/Interface/Tables".
        Engine::Global<Engine::Templates>().Register(std::string("Templates/Interface/") + entry.path, entry.build);
    }
}

}  // namespace Tovu::Quenvar
