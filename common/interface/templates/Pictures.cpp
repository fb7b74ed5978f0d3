#include "common/interface/templates/Pictures.h"

#include <fmt/format.h>

#include "common/interface/display/Sprite9.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {

Engine::Template MakeIcon(const IconOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& icon = object.Add<Sprite>();
        icon.designSize = {options.size, options.size};
        icon.roundPixel = true;
        icon.textureName = options.picture;
        icon.colorTag = options.colorTag;
    };
}

Engine::Template MakeBox(const BoxOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& box = object.Add<Sprite9>();
        box.anchor = {Anchor::BothSides, Anchor::BothSides};
        box.colorTag = options.colorTag;
        if (options.radius == 0) {
            box.uv_size = {1, 1};
            return;
        }
        box.textureName = fmt::format("{}{}", options.isFrame ? "frame" : "box", options.radius);
        box.SetBorders(static_cast<float>(options.radius));
    };
}

Engine::Template MakeShadow() {
    return [](Engine::SceneObject& object) {
        constexpr float kReach = 12;
        auto& shadow = object.Add<Sprite9>();
        shadow.anchor = {Anchor::BothSides, Anchor::BothSides};
        shadow.borderMin = {-kReach, -kReach - 4};
        shadow.borderMax = {-kReach, -kReach + 4};
        shadow.textureName = "shadow";
        shadow.SetBorders(2 * kReach);
    };
}

void SetRoundMask(MaskedSprite& picture, int radius) {
    const auto material = std::make_shared<Engine::Material>("MaskedSprite");
    material->SetTexture("_MaskTex",
                         AppropriateResource<Engine::Texture>(fmt::format("box{}", radius), kInterfaceTextures, 1));
    picture.SetMaterial(material);
    picture.SetMaskBorders(static_cast<float>(radius));
}

}  // namespace Tovu::Interface
