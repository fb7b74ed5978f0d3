#pragma once

#include <array>
#include <memory>

#include "engine/base/Event.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// Turns what the camera on the same object sees into a photograph. The camera draws light, in which a white surface
// under the Sun is a little more than 1; the screen gets its picture, exposed once for all that it shows.
class Darkroom : public Engine::Component {
public:
    void OnCreate() override;
    // Follows the size of the screen.
    void OnLateUpdate() override;

    // The light that comes out as this colour on the screen: for lines and other marks among the bodies.
    static Engine::Color LightFor(const Engine::Color& shown);

private:
    using Picture = std::shared_ptr<Engine::RenderTexture>;
    // What the lens spreads, blurred in two steps.
    struct Glow {
        const char* name;
        Picture half;
        Picture whole;
    };

    // Goes through one step in each of the first frames, which stay dark.
    void Practise();
    void Develop(const Engine::Camera& camera);

    static constexpr std::size_t kSteps = 5;
    std::size_t practised_ = 0;
    Picture light_;
    std::array<Glow, 3> glows_{{{"_NearGlow", {}, {}}, {"_Glow", {}, {}}, {"_FarGlow", {}, {}}}};
    std::shared_ptr<Engine::Material> develop_ = std::make_shared<Engine::Material>("Space/Develop");
    std::shared_ptr<Engine::Material> blur_ = std::make_shared<Engine::Material>("Blur");
    Engine::Subscription before_;
    Engine::Subscription after_;
};

}  // namespace Tovu::Sky
