#pragma once

#include <optional>

#include "engine/math/Vector.h"
#include "sky/catalog/records/Records.h"
#include "sky/render/travellers/TemplateSurface.h"

namespace Tovu::Sky {

// A spacecraft. Its shadows are lit by the body below, and softer over its night side.
class MissionSurface : public TemplateSurface {
public:
    // Soft light and that of the Sun.
    Engine::Vector2 shadowIntensityOnDarkSide{0.5f, 0.5f};
    Engine::Vector2 shadowIntensityOnLightSide{0.2f, 0.8f};

    void UpdateMaterial() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

protected:
    void ConfigureLoader() override;

private:
    // What the catalogue knows of a satellite of the Earth; null for any other spacecraft.
    const Data::Satellite* SatelliteData() const;
    std::string ModelTag() const;

    mutable std::optional<std::shared_ptr<const Data::Satellite>> satelliteData_;  // once somebody has asked
};

// The ground on which a spacecraft stands. It shows at the very end of the way there.
class FakeLandSurface : public TemplateSurface {
public:
    // How far the viewer has come, from 0 to 1.
    float FlyShift() const;
    void UpdateMaterial() override;

protected:
    void ConfigureLoader() override;
};

// Stands for all spacecraft of a body, which the host shows and hides with it.
class MissionsSurface : public BaseSurface {
public:
    void UpdateTransformation(const Engine::Matrix4x4&) override {}

protected:
    void OnEnableSurface() override;
    void OnDisableSurface() override;
};

}  // namespace Tovu::Sky
