/*
 * Finds the hint control of the scene by its tag and passes a text on to the hint of the wanted
 * place.
 */
#include "common/interface/buttons/HintControl.h"

#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {

HintControl* HintControl::Instance() {
    const Engine::SceneObject* object = Engine::Global<Engine::Scene>().FindByTag(Tag);
    return object ? object->Get<HintControl>() : nullptr;
}

void HintControl::Show(HintType place, const std::string& text, const std::string& colorTag) {
    // A place without a hint shows nothing; one beyond the list throws.
    if (const auto& hint = hints.at(static_cast<std::size_t>(place))) hint->Show(text, timeLive, colorTag);
}

void HintControl::ShowText(HintType place, const std::string& key) {
    // Without a hint control in the scene nothing happens.
    if (HintControl* hints = Instance()) hints->Show(place, Localization::Localize(key));
}

}  // namespace Tovu::Interface
