#pragma once

#include <array>
#include <memory>

#include "engine/math/Color.h"
#include "sky/render/bodies/SkySceneObject.h"
#include "sky/render/lines/LineMesh.h"
#include "sky/render/travellers/SatelliteSurface.h"

namespace Tovu::Sky {

// An Earth satellite in the scene: a point, or its model once that is at least twice as large. While the clock runs
// fast, it draws a short tail behind it.
//
//   auto& station = *sky.Instantiate(BuildSatellite, "").Get<SatelliteSceneObject>();
//   station.Create(satellite, time);
//   station.UpdateColors(white, grey, white);
//   station.UpdateVisibility();  // in each frame, also while its object is inactive
class SatelliteSceneObject : public SkySceneObject {
public:
    // From the template; there may be no model.
    SatellitePointSurface* point = nullptr;
    SatelliteModelSurface* model = nullptr;
    PlainLineMesh* tail = nullptr;

    void Create(std::shared_ptr<Satellite> satellite, const ITimeData& time);
    void UpdateVisibility();
    void UpdateColors(const Engine::Color& pointColor, const Engine::Color& tailColor, const Engine::Color& modelColor);

    const SkyObject* GetSkyObject() const override;
    void OnEnable() override { Restart(0); }
    void OnPause(bool paused) override;

private:
    using Vector3D = MathLib::Vector3D;

    // The tail begins anew.
    void Restart(float alpha);
    // Below 0 it is at once what it should become.
    void UpdateAlpha(bool isSelected, bool isActive);
    void UpdateSurface(bool isVisible);
    void ShowModel(bool isModel);
    void UpdateTail(bool isSelected, bool isActive);
    Vector3D Position() const;
    Vector3D ParentPosition() const;

    std::shared_ptr<Satellite> satellite_;
    const ITimeData* time_ = nullptr;
    Engine::Color pointColor_;
    Engine::Color tailColor_;
    Engine::Color modelColor_;
    Engine::Color shownColor_{0, 0, 0, 0};
    float alpha_ = 0;
    double lastJd_ = 0;
    std::array<Vector3D, 8> tailPath_;  // a ring, from the parent
    int tailStart_ = 0;                 // the next one to be written
    int tailWasVisible_ = 0;            // for so many more calls it counts as visible
};

}  // namespace Tovu::Sky
