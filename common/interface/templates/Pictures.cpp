#include "common/interface/templates/Pictures.h"

#include "common/interface/SpriteBase.h"

namespace Tovu::Interface {

Engine::Template MakeIcon(const IconOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& icon = object.Add<Sprite>();
        icon.DesignSize = {options.size, options.size};
        icon.roundPixel = true;
        icon.textureName = options.picture;
        icon.colorTag = options.colorTag;
    };
}

}  // namespace Tovu::Interface
