/*
 * Two ways to bring a picture on screen, both of which report through PictureReady and PictureHid.
 * The fading one keeps the new texture in front_ and the old one in back_ until the fade ends, and
 * queues what arrives meanwhile; OnUpdate moves the fade and then takes the next from the queue.
 * The simple one swaps the texture of a single sprite at once.
 */
#include "common/content/pictures/Animators.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::Media {

// --- Fades

void AlphaAnimator::OnCreate() {
    if (!view) return;
    resized_ = view->SizeChanged.Subscribe([this](Vector2 size) { ViewSizeChanged(size); });
    // Reports the present size too, as the subscription only tells of later changes.
    ViewSizeChanged(view->Size());
}

void AlphaAnimator::ResetView() {
    exposition_.clear();
    // The handler goes before the stop, so that stopping cannot run FinishFade for a picture that
    // is being dropped.
    fade_.OnFinish.Clear();
    fade_.StopAnimation();
    front_ = back_ = nullptr;
    if (!view) return;
    for (SpriteBase* sprite : {view->Front(), view->Back()}) {
        if (sprite) sprite->alpha = 0;
    }
}

void AlphaAnimator::Animate(const MaterialPtr& material, const TexturePtr& texture, bool force) {
    if (force) {
        SetTexture(material, texture, 1);
    } else if (fade_.Processing()) {
        exposition_.emplace_back(material, texture);
    } else {
        Display(material, texture);
    }
}

void AlphaAnimator::SetTexture(const MaterialPtr& material, const TexturePtr& texture, float alpha) {
    back_ = std::exchange(front_, texture);
    if (!view) return;
    view->ShowInFront(material, texture);
    if (view->Front()) view->Front()->alpha = alpha;
}

void AlphaAnimator::Display(const MaterialPtr& material, const TexturePtr& texture) {
    SetTexture(material, texture, 0);
    fade_.OnFinish.Assign([this] { FinishFade(); });
    // Without an older picture there is nothing to fade from, so the first one takes 0 seconds and
    // the next one effectTime. Both end in FinishFade.
    fade_.StartAnimation(1, 0, MathLib::Curve::Linear, alphaEffect && back_ ? effectTime : 0);
}

void AlphaAnimator::FinishFade() {
    if (view && view->Front()) view->Front()->alpha = 1;
    if (view && view->Back()) view->Back()->alpha = 0;
    // Both textures are taken out before the reports, since a listener may ask for another picture
    // and change the fields.
    const TexturePtr shown = front_;
    if (const TexturePtr hidden = std::exchange(back_, nullptr)) PictureHid(hidden);
    PictureReady(shown);
}

void AlphaAnimator::OnUpdate() {
    if (permission && !permission->AnimationAllowed()) return;
    if (fade_.Processing()) {
        const float alpha = fade_.Update(Engine::Global<Engine::Clock>().FrameTime());
        // The update may have ended the fade, and then FinishFade has already set the final alpha.
        if (fade_.Processing() && view && view->Front()) view->Front()->alpha = alpha;
    } else if (!exposition_.empty()) {
        // Copies the pair, because pop_front destroys the entry.
        const auto [material, texture] = exposition_.front();
        exposition_.pop_front();
        Display(material, texture);
    }
}

// --- At once

void SimpleAnimator::OnCreate() {
    // A picture may have been set before this call, and then the sprite stays visible.
    if (sprite && !shown_) sprite->SetActive(false);
}

void SimpleAnimator::ResetView() {
    shown_ = nullptr;
    if (sprite) sprite->SetActive(false);
}

void SimpleAnimator::Animate(const MaterialPtr& material, const TexturePtr& texture, bool) {
    if (!sprite) return;
    ShowPicture(*sprite, material, texture);
    sprite->SetActive(true);
    if (const TexturePtr hidden = std::exchange(shown_, texture)) PictureHid(hidden);
    PictureReady(texture);
}

void SimpleAnimator::OnLayout() {
    if (Size() != previousSize_) {
        previousSize_ = Size();
        ViewSizeChanged(Size());
    }
    // Runs on every layout, as the picture can change while the size does not.
    Scale(sprite.Get(), SizeOf(shown_));
}

}  // namespace Tovu::Interface::Media
