/*
 * Opens the menu by its button, then turns the screen on its side while the menu stays open, and
 * compares the widths before and after.
 */
#include "gallery/app/MenuScene.h"

#include "app/screens/menu/MenuView.h"
#include "app/templates/Templates.h"
#include "common/interface/buttons/Button.h"
#include "common/screens/menus/MenuTemplates.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class MenuSceneTest : public Sky::SkySceneTest {};

TEST_F(MenuSceneTest, TheMenuIsAsWideOnAPhoneThatWasTurned) {
    RegisterTemplates();
    auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildMenuScene, "Scene");
    Frame(2);
    auto& open = *scene.Find("Interface/Safe area/OpenMenu")->Get<Interface::Button>();
    open.OnButtonClick(open);
    Frame(60);
    const auto& menu = *scene.GetBelow<MenuView>();
    // Kept as a number, since the same menu is measured again after the turn.
    const float upright = menu.Size(true).x;
    Engine::Global<Engine::Screen>().Set(1280, 720, 320, {});
    Frame(2);
    // Only growth is limited: from 300, a width of 319 would pass and 320 would not.
    EXPECT_LT(menu.Size(true).x, upright + 20) << "with the margin of that side";
}

}  // namespace
}  // namespace Tovu::Quenvar
