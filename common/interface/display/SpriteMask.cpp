/*
 * Passes the rectangle, texture and channel weights of the sprite on this object to the materials
 * of the masked objects, anew at every late update. Parameters gathers them from the sprite, and
 * Apply writes them into a material. SampleMask looks the same values up in the texture's pixels,
 * for code that asks about a single place.
 */
#include "common/interface/display/SpriteMask.h"

#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "engine/base/Global.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Interface {

void MaterialParameters::Apply(Engine::Material& material) const {
    // White takes the place of a missing texture: with any weights of MaskChannel, its channels
    // add up to 1.
    material.SetTexture("_TovuMask", texture ? texture : Engine::WhiteTexture());
    material.SetVector("_TovuMask_Rect", maskRect);
    material.SetVector("_TovuMask_UVRect", maskRectUV);
    material.SetColor("_TovuMask_ChannelWeights", maskChannelWeights);
    material.SetMatrix("_TovuMask_WorldToMask", worldToMask);
}

std::optional<float> MaterialParameters::SampleMask(Vector2 place) const {
    if (!texture || texture->Pixels().empty()) return std::nullopt;
    // Carries a place over to the texture: with edges at -50 and 50 that stand for 0 and 1, place
    // 0 gives 0 + 50 / 100 * 1 = 0.5.
    const auto map = [](float v, float low, float high, float uvLow, float uvHigh) {
        return uvLow + (v - low) / (high - low) * (uvHigh - uvLow);
    };
    const Engine::Color mask = texture->Sample({map(place.x, maskRect.x, maskRect.z, maskRectUV.x, maskRectUV.z),
                                                map(place.y, maskRect.y, maskRect.w, maskRectUV.y, maskRectUV.w)});
    const Engine::Color weighted = mask * maskChannelWeights;
    return weighted.r + weighted.g + weighted.b + weighted.a;
}

MaterialParameters SpriteMask::Parameters() const {
    MaterialParameters result;
    result.worldToMask = Object().WorldToLocal();
    result.maskChannelWeights = channelWeights;
    // Without a sprite, the texture stays null, and Apply falls back to white.
    if (auto* sprite = Object().Get<SpriteBase>()) {
        const Vector2 half = sprite->Size() / 2;
        const Vector2 low = sprite->Position() - half;
        const Vector2 high = sprite->Position() + half;
        const Engine::Rect uv = sprite->UvRect();
        result.maskRect = {low.x, low.y, high.x, high.y};
        result.maskRectUV = {uv.x, uv.y, uv.Right(), uv.Top()};
        result.texture = sprite->ActualMaterial()->MainTexture();
    }
    return result;
}

void SpriteMask::OnLateUpdate() {
    const MaterialParameters parameters = Parameters();
    for (const Engine::Ref<Engine::SceneObject>& object : maskedObjects) {
        if (!object || !object->IsActiveInHierarchy()) continue;
        auto* text = object->Get<SpriteText>();
        // A text is drawn by the mesh on its child object, so its renderer is looked for there.
        auto* renderer = text ? &text->TextMesh().Renderer() : object->Get<Engine::MeshRenderer>();
        const auto material = renderer ? renderer->SharedMaterial() : nullptr;
        if (material) parameters.Apply(*material);
    }
}

}  // namespace Tovu::Interface
