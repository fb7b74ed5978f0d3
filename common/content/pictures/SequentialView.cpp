/*
 * Lets two sprites take turns: a new texture goes to the one at the back, which then becomes the
 * front, so the former picture stays underneath during a fade. Each sprite is placed by the size
 * of its own texture, at once when shown and again at layout. The blurred variant also draws a
 * small, softened copy of the front picture into a third sprite.
 */
#include "common/content/pictures/SequentialView.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/render/Graphics.h"
#include "engine/render/Material.h"

namespace Tovu::Interface::Media {

void SequentialView::ShowInFront(const MaterialPtr& material, const TexturePtr& texture) {
    // Swapped first, so that Front is the sprite to be overwritten; the very first picture goes to
    // sprite1.
    firstInFront_ = !firstInFront_;
    SpriteBase* front = Front();
    if (!front) return;
    if (const SpriteBase* back = Back(); back && front->Object().IndexInParent() < back->Object().IndexInParent()) {
        front->Object().SetIndexInParent(back->Object().IndexInParent());
    }
    ShowPicture(*front, material, texture);
    (firstInFront_ ? textureSize1_ : textureSize2_) = SizeOf(texture);
    Scale(front, SizeOf(texture));
}

void SequentialView::OnLayout() {
    if (Size() != previousSize_) {
        // Stored before the event, so each change of size is reported once.
        previousSize_ = Size();
        SizeChanged(Size());
    }
    Scale(sprite1.Get(), textureSize1_);
    Scale(sprite2.Get(), textureSize2_);
    for (SpriteBase* sprite : {sprite1.Get(), sprite2.Get()}) {
        // Alpha is read at layout, so a sprite that has faded out is switched off there.
        if (sprite) sprite->SetActive(sprite->alpha > 0 && sprite->optionalTexture);
    }
}

// --- Blurred

void BlurredSequentialView::ShowInFront(const MaterialPtr& material, const TexturePtr& texture) {
    SequentialView::ShowInFront(material, texture);
    if (!blurImageSprite || !texture) return;
    const auto show = [=, this] { ShowPicture(*blurImageSprite, material, Blurred(texture)); };
    show();
    // A render texture can lose its content, so the same function makes the copy again from the
    // original, which its capture keeps alive.
    picturesLost_ = Engine::Global<Engine::Graphics>().PicturesLost.Subscribe(show);
}

TexturePtr BlurredSequentialView::Blurred(const TexturePtr& texture) const {
    // A texture of 1200x600 becomes 200x100 with a downsample of 6; the minimum of 1 serves
    // textures smaller than that.
    const int width = std::max(1, texture->Width() / downsample);
    const int height = std::max(1, texture->Height() / downsample);
    auto& graphics = Engine::Global<Engine::Graphics>();
    const auto blurred = std::make_shared<Engine::RenderTexture>(width, height);
    graphics.Blit(texture, blurred);
    const auto other = Engine::RenderTexture::Temporary(width, height);
    Material blur("Blur");
    for (int i = 0; i < blurIterations; ++i) {
        // The reach grows by one each round: for a width of 200 and a blurSize of 0.01 it is 2,
        // then 3.
        const auto wider = static_cast<float>(i);
        blur.SetVector("_Parameter", {blurSize * static_cast<float>(width) + wider,
                                      blurSize * static_cast<float>(height) + wider, 0, 1});
        graphics.Blit(blurred, other, blur, 1);
        // The second pass writes back, so every round ends in the texture that is returned, and
        // the temporary one is only a stopover.
        graphics.Blit(other, blurred, blur, 2);
    }
    return blurred;
}

void BlurredSequentialView::Scale(SpriteBase* sprite, Vector2 textureSize) {
    FillWithPicture(sprite, textureSize, *this, 1.1f - 0.1f * modeProgress);
    // The layout comes here for both sprites, but the blurred copy must follow the front picture
    // alone.
    if (sprite != Front() || !blurImageSprite) return;
    FillWithPicture(blurImageSprite.Get(), textureSize, *this, 1.1f - 0.1f * modeProgress);
    blurImageSprite->alpha = modeProgress;
    blurImageSprite->SetActive(modeProgress > 0);
}

}  // namespace Tovu::Interface::Media
