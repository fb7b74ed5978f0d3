/*
 * Furnishes an existing panel as a page that covers the screen, at once and not as a template. The
 * background and the bar hang directly on the panel and reach its edges, while the content lies in
 * an area clear of notches. The animator gets pointers to all three, so they must live as long as
 * it does.
 */
#include "common/interface/templates/FullPage.h"

#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/panels/PanelAnimator.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Interface {

using Engine::SceneObject;

FullPage MakeFullPage(Panel& panel, TitleBarOptions options) {
    SceneObject& object = panel.Object();
    panel.anchor = {Anchor::BothSides, Anchor::BothSides};
    panel.SetMouseControl(true);  // what lies below is out of reach
    SceneObject& background = object.AddChild("Background");
    background.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
    background.Instantiate(MakeShadow(kPageShadow), "Shadow");
    background.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Box");

    SceneObject& area = object.AddChild("Safe area");
    area.Add<SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    auto& content = area.AddChild("Content").Add<Control>();
    content.anchor = {Anchor::BothSides, Anchor::BothSides};
    // With a top inset of 24 points, the content starts at 24 + 56 = 80, just where a bar without
    // a search field ends.
    content.borderMax.y = kTitleBarHeight;

    // Options are a copy, so the caller's stay as they are.
    options.isTopmost = true;
    auto& bar = *object.Instantiate(MakeTitleBar(options), "Bar").Get<NavigationBar>();
    bar.ForceInit();
    bar.SetMouseControl(true);  // so are the buttons of bars below

    SceneObject& stages = object.AddChild("Animator");
    auto& titles = stages.Add<NavigationAnimator>();
    titles.navigation = &bar;
    auto& animator = stages.Add<PanelAnimator>();
    animator.background = background.Get<Control>();
    animator.content = &content;
    animator.navigation = &bar;
    animator.navigationAnimator = &titles;
    return {animator, bar, content};
}

}  // namespace Tovu::Interface
