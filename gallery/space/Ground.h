#pragma once

#include "engine/base/Event.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "mathlib/Vector3D.h"

namespace Tovu::Sky {

// What the air adds to all that stands behind it, as it comes out on the screen. It is that of a dark night at first.
struct Air {
    Engine::Color horizon{28 / 255.0f, 37 / 255.0f, 46 / 255.0f};
    Engine::Color above{0, 0, 0};
    Engine::Color glow{0, 0, 0, 0};  // of a dusk, low on the side of the Sun
    float depth = 0.11f;             // how high the light at the horizon reaches, in radians
};

// Hills under the sky of a place, and the light of the air above them. It covers whatever has set.
class Ground : public Engine::Component {
public:
    double latitude = 0;  // degrees
    double longitude = 0;

    // Without a place, where the device is; and nowhere for who stands already.
    void Stand(double lat, double lon);
    void Leave();
    bool IsStanding() const;

    // Nothing is, below the hills.
    static bool IsUp(const MathLib::Vector3D& direction, const MathLib::Vector3D& zenith);
    // By the Earth's mean turn, which is enough for hills.
    MathLib::Vector3D Zenith(double jd) const;

    void Show(const MathLib::Vector3D& zenith, float alpha, const Air& air = {});
    // Its glare is as bright as a white surface or more.
    void ShowSun(const MathLib::Vector3D& sun, const Engine::Color& glare);
    // Its halo is strongest at 1.
    void ShowMoon(const MathLib::Vector3D& moon, double halo);

    void OnCreate() override;

private:
    std::shared_ptr<Engine::Material> material_ = std::make_shared<Engine::Material>("Space/Hills");
    Engine::Subscription moved_;  // the device, while one stands where it is
};

}  // namespace Tovu::Sky
