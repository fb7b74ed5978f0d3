/*
 * Makes the basic pieces that other templates put together: icons, wait wheels, boxes, glass and
 * shadows, and rounds the corners of pictures. Each template copies its options and applies them
 * when it is run on an object. Boxes and masks take their corners from textures named after the
 * radius, so a radius must be one that has such a texture.
 */
#include "common/interface/templates/Pictures.h"

#include <fmt/format.h>

#include "common/interface/display/Shadow.h"
#include "common/interface/display/SimpleWaitWheel.h"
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

Engine::Template MakeWaitWheel(float size, const std::string& colorTag) {
    return [size, colorTag](Engine::SceneObject& object) {
        auto& wheel = object.Add<SimpleWaitWheel>();
        wheel.designSize = {size, size};
        wheel.textureName = "wait";
        wheel.colorTag = colorTag;
    };
}

Engine::Template MakeBox(const BoxOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& box = object.Add<Sprite9>();
        box.anchor = {Anchor::BothSides, Anchor::BothSides};
        box.colorTag = options.colorTag;
        // Square corners need no texture, so the box is done here. isFrame has no effect then: the
        // whole area is filled.
        if (options.radius == 0) {
            box.uv_size = {1, 1};
            return;
        }
        // Radius 12 gives "box12", or "frame12" for a frame. The borders equal the radius, so that
        // the corners keep their shape when the box is stretched.
        box.textureName = fmt::format("{}{}", options.isFrame ? "frame" : "box", options.radius);
        box.SetBorders(static_cast<float>(options.radius));
    };
}

Engine::Template MakeGlass(int radius) {
    return [radius](Engine::SceneObject& object) {
        object.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
        object.Instantiate(MakeBox({.radius = radius, .colorTag = "GlassBackground"}), "Pane");
        // With radius 0 MakeBox would fill the edge like a plain box and cover the pane.
        if (radius != 0) {
            object.Instantiate(MakeBox({.radius = radius, .isFrame = true, .colorTag = "GlassEdge"}), "Edge");
        }
    };
}

Engine::Template MakeShadow(const ShadowOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& shadow = object.Add<Shadow>();
        shadow.blur = options.blur;
        shadow.strength = options.strength;
        shadow.radius = options.radius;
        shadow.drop = options.drop;
        shadow.colorTag = "Shadow";
    };
}

// Uses the filled box of the same radius as mask. Unlike MakeBox it has no case for 0, which would
// ask for "box0". Each call makes a new material, so pictures with different radii don't disturb
// each other.
void SetRoundMask(MaskedSprite& picture, int radius) {
    const auto material = std::make_shared<Engine::Material>("MaskedSprite");
    material->SetTexture("_MaskTex", AppropriateTexture(fmt::format("box{}", radius), kInterfaceTextures, 1));
    picture.SetMaterial(material);
    picture.SetMaskBorders(static_cast<float>(radius));
}

}  // namespace Tovu::Interface
