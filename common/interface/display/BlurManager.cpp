/*
 * Draws a stored picture of the screen to the camera's target and lays blurred pieces of it on
 * top. The camera's AfterRender event starts each round: OnPostRender has Blur make one small
 * buffer for each rectangle if the cache is empty or the rectangles differ from the last ones,
 * then copies the sharp picture and draws the buffers over it. SetBlurredRects stores the list and
 * reports a change between none and some.
 */
#include "common/interface/display/BlurManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/foundation/device/ActiveRenderTexture.h"
#include "common/interface/display/GLExt.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::Graphics;
using Engine::Material;
using Engine::Rect;
using Engine::RenderTexture;

// What the blur shader does in its passes.
enum Pass { kSmaller = 0, kStandard = 1, kFast = 3, kFourTaps = 5 };

// The part of a picture below a rectangle that counts from the top.
Rect Part(const Rect& area, float width, float height) {
    // Texture coordinates count from the bottom, so the rectangle's lower edge is subtracted from
    // 1: an edge 200 down in a picture 800 high gives 0.75.
    return {area.x / width, 1 - area.Top() / height, area.width / width, area.height / height};
}

}  // namespace

void BlurManager::OnEnable() {
    auto* camera = Object().Get<Engine::Camera>();
    if (!camera) return;
    afterRender_ = camera->AfterRender.Subscribe([this](Engine::Camera& from) { OnPostRender(from.Target()); });
    // An empty cache makes the next OnPostRender blur all rectangles anew.
    picturesLost_ = Global<Graphics>().PicturesLost.Subscribe([this] { buffers_.clear(); });
}

void BlurManager::OnDisable() {
    afterRender_.Cancel();
    picturesLost_.Cancel();
    buffers_.clear();
}

void BlurManager::SetBlurredRects(std::vector<BlurredRect> rects) {
    const bool wasActive = !rects_.empty();
    rects_ = std::move(rects);
    // Replacing one filled list by another raises no event, nor does an empty one by an empty one.
    // Handlers already see the new list.
    if (wasActive == !rects_.empty()) return;
    wasActive ? onEndBlur(*this) : onBeginBlur(*this);
}

BlurManager::WorkArea BlurManager::AreaOf(const BlurredRect& rect) const {
    const Rect inner = RoundToInt({rect.x, rect.y, rect.width, rect.height});
    const float margin = 2 * blurSize;
    const Rect whole{inner.x - margin, inner.y - margin, inner.width + 2 * margin, inner.height + 2 * margin};
    const auto smaller = [this](float length) {
        // Rounded up and at least 1, so that a buffer always has a pixel: with blurSize 3 and
        // downsample 2, a width of 400 grows to 412 and gives 206.
        return std::max(1, Engine::Truncate<int>(std::ceil(length / static_cast<float>(std::max(1, downsample)))));
    };
    return {inner, whole, smaller(whole.width), smaller(whole.height)};
}

void BlurManager::OnPostRender(const std::shared_ptr<RenderTexture>& target) {
    if (rects_.empty() || !screenTexture) {
        buffers_.clear();
        return;
    }
    if (buffers_.empty() || rects_ != lastRects_) {
        buffers_.clear();
        // The buffers are made in the order of the rectangles, since the drawing below pairs them
        // by index.
        for (const BlurredRect& rect : rects_) buffers_.push_back(Blur(AreaOf(rect)));
        lastRects_ = rects_;
    }
    auto& graphics = Global<Graphics>();
    graphics.Blit(screenTexture, target);

    const ActiveRenderTexture active(target);
    const auto width = static_cast<float>(screenTexture->Width());
    const auto height = static_cast<float>(screenTexture->Height());
    graphics.SetPixelMatrix(0, width, 0, height);
    for (std::size_t i = 0; i < rects_.size(); ++i) {
        const WorkArea area = AreaOf(rects_[i]);
        const Rect& inner = area.inner;
        // The margin is left out of the drawing: with blurSize 3 the inner part begins 6 pixels
        // into the whole area.
        const Rect inBuffer{inner.x - area.whole.x, inner.y - area.whole.y, inner.width, inner.height};
        Material glass("Sprite");
        glass.SetMainTexture(buffers_[i]);
        graphics.DrawQuad({.place = {inner.x, height - inner.Top(), inner.width, inner.height},
                           .uv = Part(inBuffer, area.whole.width, area.whole.height),
                           .color = {1, 1, 1, rects_[i].intensity}},
                          glass);
    }
}

std::shared_ptr<RenderTexture> BlurManager::Blur(const WorkArea& area) const {
    auto& graphics = Global<Graphics>();
    const auto make = [&] { return RenderTexture::Temporary(area.width, area.height); };
    Material material("Blur");
    std::shared_ptr<RenderTexture> buffer = make();
    {
        const ActiveRenderTexture active(buffer);
        material.SetMainTexture(screenTexture);
        graphics.DrawQuad({.place = {0, 0, static_cast<float>(area.width), static_cast<float>(area.height)},
                           .uv = Part(area.whole, static_cast<float>(screenTexture->Width()),
                                      static_cast<float>(screenTexture->Height()))},
                          material, kSmaller);
    }
    const auto run = [&](int pass) {
        // Each pass reads the last buffer and writes to a new one, because a texture cannot be
        // sampled while it is the target.
        std::shared_ptr<RenderTexture> next = make();
        graphics.Blit(buffer, next, material, pass);
        buffer = std::move(next);
    };
    for (int i = 0; i < blurIterations; ++i) {
        const auto iteration = static_cast<float>(i);
        if (blurType == BlurType::SimpleBlur) {
            // With a blurSpread of 0.6 the offsets of three iterations are 0.5, 1.1 and 1.7.
            material.SetVector("_Parameter", {blurSpread * iteration + 0.5f, 0, 0, 0});
            run(kFourTaps);
            continue;
        }
        // blurSize is meant for the full picture and is brought to the scale of the buffer: 3 with
        // a downsample of 2 reaches 1.5, then 2.5 and 3.5.
        const float reach = blurSize / static_cast<float>(std::max(1, downsample)) + iteration;
        material.SetVector("_Parameter", {reach, -reach, 0, 0});
        const int vertical = blurType == BlurType::FastGauss ? kFast : kStandard;
        run(vertical);
        // The second pass of each Gauss has the number after its first: 1 and 2 for the standard
        // one, 3 and 4 for the fast one.
        run(vertical + 1);
    }
    return buffer;
}

}  // namespace Tovu::Interface
