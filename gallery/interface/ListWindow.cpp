/*
 * Fills a control with a clipping panel and eight rows that stick out of it, so that its clipped
 * or faded edges can be seen. The control must already have its Control component with the design
 * width set, because the rows take their width from it.
 */
#include "gallery/interface/ListWindow.h"

#include <fmt/format.h>

#include "common/interface/control/FadeClippingPanel.h"
#include "common/interface/templates/Pictures.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"

namespace Tovu::Interface {

using Engine::SceneObject;

void AddListWindow(SceneObject& control, const Engine::FadeWidths& fade) {
    // The panel takes the control's full size. A default fade passes on whatever widths FadeWidths
    // starts with.
    control.Instantiate(
        [&](SceneObject& object) {
            auto& panel = object.Add<FadeClippingPanel>();
            panel.anchor = {Anchor::BothSides, Anchor::BothSides};
            panel.leftFade = fade.left;
            panel.rightFade = fade.right;
            panel.topFade = fade.top;
            panel.bottomFade = fade.bottom;
        },
        "Panel");
    SceneObject& rows = control.AddChild("Rows");
    rows.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
    const float width = control.Get<Control>()->designSize.x + 24;
    for (int i = 0; i < 8; ++i) {
        SceneObject& row = rows.AddChild("Row");
        // Rows start 12 left of the control and are 24 wider, so they stick out by 12 on each
        // side. The first begins 18 above the top. They are 32 high and 36 apart, so the last ends
        // at 7 * 36 - 18 + 32 = 266, and a control must be lower than that to cut it off.
        PlaceOnPage(row.Add<Control>(), {-12, static_cast<float>(i) * 36 - 18, width, 32});
        row.Instantiate(MakeBox({.radius = 8, .colorTag = "ButtonPressed"}), "Background");
        // The hours run from 18 to 23 and begin again: the seventh row reads 18:30, not 24:30.
        AddCaption(row, fmt::format("{:02}:30  Row {}", 18 + i % 6, i + 1), {36, 16}, "SizeBody", "Text");
    }
    // Comes after the loop so that the rows and their children are all there to be moved to the
    // layer.
    rows.SetLayerOfSubtree(Engine::LayerByName("List"));
}

}  // namespace Tovu::Interface
