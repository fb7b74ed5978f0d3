#pragma once

#include "common/content/pictures/Scaler.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface::Media {

// Two pictures, one over the other. Each new one comes to the front; how far it covers the other is its alpha.
class SequentialView : public Scaler {
public:
    Engine::Ref<SpriteBase> sprite1;
    Engine::Ref<SpriteBase> sprite2;
    Engine::Event<Vector2> SizeChanged;  // in pixels

    SpriteBase* Front() const { return firstInFront_ ? sprite1.Get() : sprite2.Get(); }
    SpriteBase* Back() const { return firstInFront_ ? sprite2.Get() : sprite1.Get(); }

    virtual void ShowInFront(const MaterialPtr& material, const TexturePtr& texture);

    void OnLayout() override;

private:
    bool firstInFront_ = false;
    Vector2 textureSize1_;
    Vector2 textureSize2_;
    Vector2 previousSize_;
};

// The same with a blurred copy of the front picture, a quiet ground for texts. It appears by the progress of the mode,
// while the pictures draw back a little.
class BlurredSequentialView : public SequentialView {
public:
    Engine::Ref<Sprite> blurImageSprite;
    int downsample = 6;
    int blurIterations = 2;
    float blurSize = 0.01f;  // of the small copy

    void ShowInFront(const MaterialPtr& material, const TexturePtr& texture) override;

protected:
    void Scale(SpriteBase* sprite, Vector2 textureSize) override;

private:
    TexturePtr Blurred(const TexturePtr& texture) const;

    Engine::Subscription picturesLost_;
};

}  // namespace Tovu::Interface::Media
