#include "common/interface/display/Shadow.h"

#include "engine/render/Material.h"

namespace Tovu::Interface {
namespace {

constexpr Engine::PropertyName kInsets{"_Insets"};
constexpr Engine::PropertyName kShape{"_Shape"};

}  // namespace

void Shadow::OnCreate() {
    uv_size = {1, 1};
    material = std::make_shared<Engine::Material>("Shadow");
    if (!isBelowBar) {
        anchor = {Anchor::BothSides, Anchor::BothSides};
        borderMin = {-blur, -blur - drop};
        borderMax = {-blur, -blur + drop};
    }
    Sprite::OnCreate();
}

void Shadow::OnLayout() {
    const float scale = PixelScale();
    const float reach = blur * scale;
    // The edges of the box, seen from those of the sprite, and how soft and how round it is.
    const Engine::Vector4 insets = isBelowBar ? Engine::Vector4{-4 * reach, reach / 2, -4 * reach, -4 * reach}
                                              : Engine::Vector4{reach, reach, reach, reach};
    OwnMaterial().SetVector(kInsets, insets);
    OwnMaterial().SetVector(kShape, {isBelowBar ? reach / 4 : reach / 2, radius * scale, strength, 0});
    Sprite::OnLayout();
}

}  // namespace Tovu::Interface
