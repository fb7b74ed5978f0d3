#pragma once

#include <memory>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Tovu::Interface {

// Frosted glass: copies a picture of the screen to where its camera draws and blurs rectangles of it. Stands on the
// camera's object and works after the camera has drawn.
//
//   auto& blur = camera.Add<BlurManager>();
//   blur.screenTexture = picture;
//   blur.SetBlurredRects({{.x = 0, .y = 100, .width = 400, .height = 56}});
//
// While the rectangles stay the same, what was blurred once is drawn again.
class BlurManager : public Engine::Component {
public:
    // In pixels from the upper left corner, y down.
    struct BlurredRect {
        float x = 0;
        float y = 0;
        float width = 0;
        float height = 0;
        float intensity = 1;  // how much of the sharp picture it covers
        friend bool operator==(const BlurredRect&, const BlurredRect&) = default;
    };
    enum class BlurType { StandardGauss, FastGauss, SimpleBlur };

    Engine::Event<BlurManager&> onBeginBlur;
    Engine::Event<BlurManager&> onEndBlur;

    std::shared_ptr<Engine::Texture> screenTexture;
    BlurType blurType = BlurType::FastGauss;
    int blurIterations = 3;
    int downsample = 2;  // how many times smaller the blurred picture is
    float blurSize = 3;
    float blurSpread = 0.6f;  // by which SimpleBlur reaches farther with each iteration

    const std::vector<BlurredRect>& BlurredRects() const { return rects_; }
    void SetBlurredRects(std::vector<BlurredRect> rects);

    // A rectangle in whole pixels, the area with a margin that flows into it, and the size of the smaller picture.
    struct WorkArea {
        Engine::Rect inner;
        Engine::Rect whole;
        int width;
        int height;
    };
    WorkArea AreaOf(const BlurredRect& rect) const;

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnPostRender(const std::shared_ptr<Engine::RenderTexture>& target);
    std::shared_ptr<Engine::RenderTexture> Blur(const WorkArea& area) const;

    std::vector<BlurredRect> rects_;
    std::vector<BlurredRect> lastRects_;
    std::vector<std::shared_ptr<Engine::RenderTexture>> buffers_;  // one for each of the last rectangles
    Engine::Subscription afterRender_;
    Engine::Subscription picturesLost_;
};

}  // namespace Tovu::Interface
