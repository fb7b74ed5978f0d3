/*
 * Writes the names of the layers along the axis of a body that is cut open. AddLayerNames makes a
 * fixed set of tags once, each for one layer index. In each update a tag hides itself first, then
 * looks for an open interior and, if that has its layer, takes its place on the screen. ShownAxis
 * decides how strongly it shows there.
 */
#include "gallery/space/SpaceLayers.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/Texts.h"
#include "mathlib/MathEx.h"
#include "sky/render/surfaces/InteriorSurface.h"
#include "sky/render/surfaces/Interiors.h"

namespace Tovu::Sky {
namespace {

using Engine::SceneObject;
using Engine::Vector2;
using Interface::Control;
using Interface::SpriteText;

// Layers beyond this number get no name.
constexpr std::size_t kMostLayers = 5;
constexpr float kLineHeight = 14;  // thinner layers have no room for a name

// How much one sees of the axis, where both faces of the cut meet: nothing from behind.
float ShownAxis(const InteriorSurface& inside, const Interior& interior) {
    constexpr double kSoft = 5;                                      // degrees
    const MathLib::Vector3D eye = inside.InverseTransformPoint({});  // the viewer stands at the origin of the scene
    const double longitude = std::atan2(eye.z, eye.x) * MathLib::MathEx::Rad2Deg;
    // Brings the difference into -180 to 180, so that 10 and 350 are 20 apart. With an angle of
    // 90, a viewer 2 degrees inside an edge gets 2 / 5 = 0.4; outside the cut the part is negative
    // and ends as 0.
    const double fromEdge = std::remainder(interior.opensAt - longitude, 360);
    const double part = std::min(fromEdge, inside.angle - fromEdge) / kSoft;
    // The first factor stays 0 until the cut is 0.8 open, and is 0.5 at 0.9.
    return std::clamp(5 * inside.Opened() - 4, 0.0f, 1.0f) * static_cast<float>(std::clamp(part, 0.0, 1.0));
}

// Stands on the axis of the body.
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
        // Layers run from the middle outwards, so each begins where the one before it ends. The
        // innermost reaches through to the other side, which puts its name at the centre.
        const Vector2 inner = layer == 0 ? at(-shown.radius) : at(interior.layers[layer - 1].radius);
        borderMin = outer + inner;  // twice the way to their middle
        if (Length(outer - inner) >= kLineHeight) alpha = ShownAxis(inside, interior);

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
