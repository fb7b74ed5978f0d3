/*
 * Shows two effects: rows that fade out at the edges of a window over a landscape, once at top and
 * bottom and once at the sides, and one panel drawn at three sizes. Each window stacks a masked
 * picture and the list in one object; each panel holds the same content and differs in its place
 * alone.
 */
#include "common/interface/control/ScalingPanel.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/templates/Pictures.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/ListWindow.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

// Rows that run out of a window over a picture.
void AddFadingRows(SceneObject& page, const Engine::Rect& place, const Engine::FadeWidths& fade) {
    SceneObject& window = page.AddChild("Window");
    PlaceOnPage(window.Add<Control>(), place);
    auto& ground = window.AddChild("Ground").Add<MaskedSprite>();
    ground.anchor = {Anchor::BothSides, Anchor::BothSides};
    // Three pixels for each point: a window of 136 by 200 gets a picture of 408 by 600.
    ground.optionalTexture = MakeLandscape(static_cast<int>(place.width) * 3, static_cast<int>(place.height) * 3);
    SetRoundMask(ground, 12);
    AddListWindow(window, fade);
}

void AddScaled(SceneObject& page, const Engine::Rect& place) {
    page.Instantiate(
        [&](SceneObject& object) {
            auto& panel = object.Add<ScalingPanel>();
            PlaceOnPage(panel, place);
            // The size for which the content below is laid out. Its places are points in these 160
            // by 80, whatever size the panel has on the page.
            panel.initialSize = {160, 80};
            object.Instantiate(MakeBox({.radius = 12}), "Background");
            PlaceOnPage(
                *object.Instantiate(MakeIcon({.picture = "moon", .colorTag = "MoonColor"}), "Icon").Get<Control>(),
                {16, 28, 24, 24});
            AddCaption(object, "61 % lit", {56, 40}, "SizeLabel", "Text");
        },
        "Scaled");
}

}  // namespace

void BuildFadesPage(SceneObject& page) {
    AddFadingRows(page, {0, 8, 136, 200}, {.bottom = 56, .top = 56});
    AddFadingRows(page, {152, 8, 136, 200}, {.left = 40, .right = 40});
    AddCaption(page, "The same panel at 0.75, 1 and 1.5", {0, 240});
    // Widths of 120, 160 and 240 against 160 give 0.75, 1 and 1.5. The heights keep the ratio of 2
    // to 1.
    AddScaled(page, {0, 264, 120, 60});
    AddScaled(page, {128, 264, 160, 80});
    AddScaled(page, {0, 360, 240, 120});
}

}  // namespace Tovu::Interface
