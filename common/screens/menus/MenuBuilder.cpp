/*
 * Finds and instantiates the templates of menu controls, and applies the current style to each new
 * object before handing it out.
 */
#include "common/interface/display/UIUtils.h"
#include "common/screens/menus/MenuContracts.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::Menu::MenuBuilder {

bool Exists(const std::string& path) {
    return Engine::Global<Engine::Templates>().Find(kTemplates + path);
}

Engine::SceneObject& CreateObject(const std::string& path, Engine::SceneObject& parent, bool isEnabled) {
    auto* object = Engine::Global<Engine::Templates>().Instantiate(kTemplates + path, parent);
    // Instantiate gives null when there is no template; the exception spares callers, who get a
    // reference, a check of their own.
    if (!object) throw std::invalid_argument("There is no template at " + path);
    UIUtils::ChangeStyleRecursively(*object);
    if (!isEnabled) {
        for (Control* control : object->GetAllBelow<Control>()) control->SetMouseControl(false);
    }
    return *object;
}

}  // namespace Tovu::Interface::Menu::MenuBuilder
