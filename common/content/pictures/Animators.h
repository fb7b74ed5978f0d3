#pragma once

#include <deque>
#include <utility>

#include "common/content/pictures/IAnimator.h"
#include "common/content/pictures/SequentialView.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface::Media {

// Fades each picture in over the one before. Those that come meanwhile wait for their turn.
class AlphaAnimator : public Engine::Component, public IAnimator {
public:
    Engine::Ref<SequentialView> view;
    bool alphaEffect = true;
    float effectTime = 0.3f;  // seconds
    Engine::Ref<AnimationPermission> permission;

    void ResetView() override;
    void Animate(const MaterialPtr& material, const TexturePtr& texture, bool force) override;

    void OnCreate() override;
    void OnUpdate() override;

private:
    void SetTexture(const MaterialPtr& material, const TexturePtr& texture, float alpha);
    void Display(const MaterialPtr& material, const TexturePtr& texture);
    void FinishFade();

    std::deque<std::pair<MaterialPtr, TexturePtr>> exposition_;
    MathLib::AnimatedFloat fade_;
    TexturePtr front_;
    TexturePtr back_;
    Engine::Subscription resized_;
};

// Puts each picture in the place of the one before.
class SimpleAnimator : public Scaler, public IAnimator {
public:
    Engine::Ref<SpriteBase> sprite;

    void ResetView() override;
    void Animate(const MaterialPtr& material, const TexturePtr& texture, bool force) override;

    void OnCreate() override;
    void OnLayout() override;

private:
    TexturePtr shown_;
    Vector2 previousSize_;
};

}  // namespace Tovu::Interface::Media
