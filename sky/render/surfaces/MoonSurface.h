#pragma once

#include "sky/render/surfaces/SolidSurface.h"

namespace Tovu::Sky {

// The Earth's shadow where the Moon is, in Earth radii.
struct EarthShadow {
    EarthShadow(double sunRadius, double earthRadius, double moonRadius, double earthToSun, double earthToMoon);

    double umbra;
    double penumbra;
};

// The Earth's Moon: in the Earth's light by night, and red in its shadow.
class MoonSurface : public SolidSurface {
public:
    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateMaterial() override;

private:
    void BeforeDraw(const Engine::Camera& camera);

    std::shared_ptr<Engine::Texture> earthShadow_;
    Engine::Subscription beforeDraw_;
};

}  // namespace Tovu::Sky
