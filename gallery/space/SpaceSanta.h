#pragma once

#include <optional>

#include "gallery/space/SpaceFlight.h"
#include "sky/model/fixed/Santa.h"
#include "sky/model/frames/SkyHost.h"

namespace Tovu::Sky {

// The sleigh that flies about the Earth in the night after 24 December, and whoever goes along with it.
class SpaceSanta : public Engine::Component, public ISantaObjects {
public:
    SpaceSanta(SpaceFlight& flight, SpaceViewer& viewer, const SolarObject& earth)
        : flight_(flight), viewer_(viewer), earth_(earth) {}

    Sky::Santa& Santa() override { return santa_; }
    void Join();
    void Leave();
    bool IsJoined() const { return lens_.has_value(); }
    // To be called in each frame once the viewer stands somewhere.
    void Move(double jd);

    void OnCreate() override;
    void OnDestroy() override;

private:
    using Vector3D = MathLib::Vector3D;

    static bool IsHisNight(double jd);
    void Follow(const Vector3D& ahead);

    SpaceFlight& flight_;
    SpaceViewer& viewer_;
    const SolarObject& earth_;
    Sky::Santa santa_;
    Engine::SceneObject* sleigh_ = nullptr;
    Vector3D place_;             // from the Earth
    std::optional<float> lens_;  // of the viewer, before he joined
    SkyHost host_;
};

}  // namespace Tovu::Sky
