#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Ref.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

// How much each channel of a mask's texture counts.
namespace MaskChannel {

inline constexpr Engine::Color alpha{0, 0, 0, 1};
inline constexpr Engine::Color red{1, 0, 0, 0};
inline constexpr Engine::Color green{0, 1, 0, 0};
inline constexpr Engine::Color blue{0, 0, 1, 0};
inline constexpr Engine::Color gray{1 / 3.0f, 1 / 3.0f, 1 / 3.0f, 0};
}  // namespace MaskChannel

// Where a mask lies and what it shows, as the shader "SoftMask" wants it. A rectangle holds its low corner and then its
// high one.
struct MaterialParameters {
    Engine::Vector4 maskRect;  // pixels from the middle of the screen
    Engine::Vector4 maskRectUV{0, 0, 1, 1};
    Engine::Color maskChannelWeights = MaskChannel::alpha;
    Engine::Matrix4x4 worldToMask;
    std::shared_ptr<Engine::Texture> texture;  // null for a mask that lets everything through

    void Apply(Engine::Material& material) const;
    // What the mask lets through at a place, measured like its rectangle; nothing if its texture cannot be read.
    std::optional<float> SampleMask(Engine::Vector2 place) const;
};

// Makes the sprite on the same object a soft mask: other objects show as far as it covers them. Their materials need
// the shader "SoftMask", and all that share such a material are masked alike.
class SpriteMask : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::SceneObject>> maskedObjects;
    Engine::Color channelWeights = MaskChannel::alpha;

    // After the layout.
    void OnLateUpdate() override;

    MaterialParameters Parameters() const;
};

}  // namespace Tovu::Interface
