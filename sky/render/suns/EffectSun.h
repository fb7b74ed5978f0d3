#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/math/Rect.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// The glare of a star in the picture of the camera "ObserverCamera": what of its disc is in sight, spread over its
// surroundings. So a planet's edge hides it softly. The object has a renderer whose bounds hold the star and its glare.
// Runs where VisualState supports it.
class EffectSun : public Engine::Component {
public:
    // Set in the template.
    float border = 0;                                    // pixels around those bounds
    std::shared_ptr<const Engine::Shader> maskShader;    // draws the disc, and black what covers it
    std::shared_ptr<const Engine::Shader> effectShader;  // passes 0 and 1 spread it, pass 2 adds it to the picture
    float largest = 1e9f;  // radius in halves of the screen: from there on a star does not blind
    int downsample = 2;
    Engine::RenderTexture::DepthBuffer depthBuffer = Engine::RenderTexture::DepthBuffer::Bits24;
    int blurIterations = 2;
    float blurSize = 0.01f;  // from pixel to pixel that are mixed, as a part of the mask

    void OnStart() override;
    void OnDisable() override {
        mask_.reset();
        half_.reset();
    }

    // In pixels, for a part of the screen.
    struct Size {
        int width;
        int height;
        friend bool operator==(const Size&, const Size&) = default;
    };
    static Size MaskSize(const Engine::Rect& part, int downsample);

private:
    float SizeFor(const Engine::Camera& observer) const;
    void DrawMask(const Engine::Camera& observer);
    void Blur();
    void AddGlare();

    Engine::Camera* maskCamera_ = nullptr;
    std::unique_ptr<Engine::Material> effect_;
    std::shared_ptr<Engine::RenderTexture> mask_;
    std::shared_ptr<Engine::RenderTexture> half_;  // spread across only
    Engine::Rect part_;                            // of the screen
    Engine::Subscription beforeRender_;
    Engine::Subscription afterScene_;
};

}  // namespace Tovu::Sky
