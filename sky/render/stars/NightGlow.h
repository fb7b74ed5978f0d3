#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "mathlib/Vector3D.h"

namespace Tovu::Sky {

// The light behind the stars, as an eye sees it in the dark: the sky's own, and the Milky Way, which shows only when
// one looks.
class NightGlow : public Engine::Component {
public:
    static constexpr Engine::Color kDarkPlace{5 / 255.0f, 8 / 255.0f, 15 / 255.0f};

    Engine::Color sky = kDarkPlace;  // as it comes out on the screen
    float galaxy = 1;

    // For materials whose shaders include "Space/Sight".
    static void WriteView(Engine::Material& material);
    static Engine::Vector4 ToVector(const MathLib::Vector3D& direction);

    void OnCreate() override;
    void OnUpdate() override;

private:
    std::shared_ptr<Engine::Material> material_ = std::make_shared<Engine::Material>("Space/NightSky");
};

}  // namespace Tovu::Sky
