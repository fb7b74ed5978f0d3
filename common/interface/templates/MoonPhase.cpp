/*
 * Builds a square control for the Moon: an icon of the same size, which gets a material of its own
 * and becomes the control's sprite.
 */
#include "common/interface/templates/MoonPhase.h"

#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/templates/Pictures.h"
#include "engine/render/Material.h"

namespace Tovu::Interface {

Engine::Template MakeMoonPhase(float size) {
    return [size](Engine::SceneObject& object) {
        auto& moon = object.Add<MoonPhaseControl>();
        moon.designSize = {size, size};
        auto& disc = *object.Instantiate(MakeIcon({.picture = "moonDisc", .colorTag = "Text", .size = size}), "Disc")
                          .Get<SpriteBase>();
        // Made anew for each moon, so none shares its material with another.
        disc.material = std::make_shared<Engine::Material>("MoonDisc");
        moon.sprite = &disc;
    };
}

}  // namespace Tovu::Interface
