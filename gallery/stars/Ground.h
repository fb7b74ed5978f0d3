#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "mathlib/Vector3D.h"

namespace Tovu::Sky {

// Hills under the sky of a place, and the light of the air above them. It covers whatever has set.
class Ground : public Engine::Component {
public:
    double latitude = 0;  // degrees
    double longitude = 0;

    // By the Earth's mean turn, which is enough for hills.
    MathLib::Vector3D Zenith(double jd) const;
    void Show(const MathLib::Vector3D& zenith, float alpha);

    void OnCreate() override;

private:
    std::shared_ptr<Engine::Material> material_ = std::make_shared<Engine::Material>("Space/Hills");
};

}  // namespace Tovu::Sky
