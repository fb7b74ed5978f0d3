/*
 * Hands a colour lookup to each Colored component below an object, so that its tag becomes a
 * colour; ChangeStyleRecursively uses the same walk with the global Styles as the lookup.
 */
#include "common/interface/UIUtils.h"

#include "common/interface/Control.h"
#include "common/interface/Styles.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::UIUtils {

void ColorizeRecursively(Engine::SceneObject& root, const ColorByKey& colorByKey) {
    for (Colored* control : root.GetAllBelow<Colored>()) control->ColorizeByTag(colorByKey);
}

void ChangeStyleRecursively(Engine::SceneObject& root) {
    const Styles& styles = Engine::Global<Styles>();
    ColorizeRecursively(root, [&](const std::string& tag) { return styles.ColorByKey(tag); });
}

}  // namespace Tovu::Interface::UIUtils
