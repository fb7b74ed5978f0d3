#include "gallery/space/SpaceLayers.h"

#include <algorithm>
#include <string>

#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/Texts.h"
#include "sky/render/surfaces/InteriorSurface.h"
#include "sky/render/surfaces/Interiors.h"

namespace Tovu::Sky {
namespace {

using Engine::SceneObject;
using Engine::Vector2;
using Interface::Control;
using Interface::SpriteText;

constexpr std::size_t kMostLayers = 5;
constexpr float kLineHeight = 14;  // thinner layers have no room for a name

// Stands on the axis of the body, where both faces of the cut meet.
struct LayerTag : Control {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;
    Space* space = nullptr;
    std::size_t layer = 0;
    SpriteText* bright = nullptr;
    SpriteText* dark = nullptr;

    void OnUpdate() override {
        alpha = 0;
        const InteriorSurface* inside = space->modes.Inside();
        const Interior* interior = inside ? InteriorOf(space->flight.Target()->name) : nullptr;
        if (interior && layer < interior->layers.size()) Stand(*inside, *interior);
    }

    void Stand(const InteriorSurface& inside, const Interior& interior) {
        const auto at = [&](float radius) {
            return inside.LocalPointToScreenCentered({0, -radius / interior.Radius(), 0}) / PixelScale();
        };
        const Interior::Layer& shown = interior.layers[layer];
        const Vector2 outer = at(shown.radius);
        const Vector2 inner = layer == 0 ? at(-shown.radius) : at(interior.layers[layer - 1].radius);
        borderMin = outer + inner;  // twice the way to their middle
        if (Length(outer - inner) >= kLineHeight) alpha = std::clamp(5 * inside.Opened() - 4, 0.0f, 1.0f);

        const bool isLight = shown.inner.g + shown.outer.g > 1.05f;
        bright->Object().SetActive(!isLight);
        dark->Object().SetActive(isLight);
        (isLight ? dark : bright)->SetText(Localization::Localize(std::string("LAYER_") + shown.name, "astroterms"));
    }
};

}  // namespace

void AddLayerNames(Space& space) {
    for (std::size_t i = 0; i < kMostLayers; ++i) {
        SceneObject& object = space.names->Object().AddChild("Layer");
        auto& tag = object.Add<LayerTag>();
        tag.space = &space;
        tag.layer = i;
        tag.designSize = {200, kLineHeight};
        const auto text = [&](const char* color) {
            return object.Instantiate(Interface::MakeLabel({.colorTag = color, .sizeTag = "SizeCaption"}), "Text")
                .Get<SpriteText>();
        };
        tag.bright = text("Text");
        tag.dark = text("ScreenBackground");
    }
}

}  // namespace Tovu::Sky
