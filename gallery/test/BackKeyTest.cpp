/*
 * Opens gallery scenes under the scene's root and sends the hardware back key, to check what it
 * closes and what it leaves alone. Open registers the templates, builds a scene and gives it 60
 * frames; Back fires the global event of the key and turns 90 more, so that a test looks at the
 * end of a movement and not at its middle. A table, the legend and a question must go, while a
 * scene with a single page has to keep it.
 */
#include "gallery/interface/BackKey.h"

#include "app/legend/LegendController.h"
#include "app/tables/TableController.h"
#include "app/templates/Templates.h"
#include "common/interface/buttons/Button.h"
#include "common/screens/alerts/AlertManager.h"
#include "gallery/app/AlertsScene.h"
#include "gallery/app/LegendScene.h"
#include "gallery/app/NotificationsTest.h"
#include "gallery/app/SearchScene.h"
#include "gallery/app/TablesScene.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class BackKeyTest : public Sky::SkySceneTest {
protected:
    static Engine::SceneObject& Open(const Engine::Template& scene) {
        RegisterTemplates();
        auto& made = Engine::Global<Engine::Scene>().Root().Instantiate(scene, "Scene");
        Frame(60);
        return made;
    }
    static void Back() {
        Engine::Global<Interface::HardwareInputManager>().BackPressed();
        Frame(90);
    }
};

TEST_F(BackKeyTest, ClosesATable) {
    auto& scene = Open(BuildTablesScene);
    const auto& tables = *scene.GetBelow<UI::Tables::TableController>();
    auto& button = *scene.Find("Safe area/Sun_DayInfo")->Get<Interface::Button>();
    button.OnButtonClick(button);
    Frame(90);
    ASSERT_EQ(tables.ShowProgress(), 1);
    Back();
    EXPECT_EQ(tables.ShowProgress(), 0);
}

TEST_F(BackKeyTest, ClosesATableAndThenTheLegend) {
    auto& scene = Open(BuildLegendScene);
    const auto& tables = *scene.GetBelow<UI::Tables::TableController>();
    auto& legend = *scene.GetBelow<UI::LegendController>();
    legend.MoveToLeft(0);
    Frame(120);
    legend.OpenTable(TableKind::Sun_DayInfo);
    Frame(90);
    ASSERT_EQ(tables.ShowProgress(), 1);
    Back();
    EXPECT_EQ(tables.ShowProgress(), 0);
    // The table lay above the legend and took the first press, so it needs a second one to reach
    // the legend.
    Back();
    EXPECT_FALSE(legend.IsShown());
}

TEST_F(BackKeyTest, ClosesAQuestion) {
    auto& scene = Open(BuildAlertsScene);
    const auto& alerts = *scene.GetBelow<Interface::Alerts::AlertManager>();
    // This is the point (-260, 580).
    Tap({100 - 360, 640 - 60});  // the first button
    Frame(60);
    ASSERT_TRUE(alerts.IsAnyOpened());
    Back();
    EXPECT_FALSE(alerts.IsAnyOpened());
}

// Behind which there is nothing.
TEST_F(BackKeyTest, LeavesNoSceneWithoutItsOnlyPage) {
    for (const Engine::Template& build : {Engine::Template(BuildSearchScene), {BuildNotificationsTestScene}}) {
        auto& scene = Open(build);
        auto& page = *scene.GetBelow<Interface::Panel>();
        Back();
        EXPECT_TRUE(page.IsOpened());
        // Closing it directly, without the key, must also end with the page open again.
        page.Close();
        Frame(90);
        EXPECT_TRUE(page.IsOpened());
        // Both scenes hang under the same root, so the first has to go before the next one opens.
        scene.Destroy();
        Frame();
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
