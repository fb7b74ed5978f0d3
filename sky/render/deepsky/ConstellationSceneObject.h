#pragma once

#include <memory>

#include "engine/render/MeshRenderer.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/ITimeData.h"
#include "sky/render/bodies/SkySceneObject.h"
#include "sky/render/resources/LodResource.h"

namespace Tovu::Sky {

// The figure that people see in the stars of a constellation, as a drawing among them. It also decides how bright the
// constellation is, for whoever draws its lines and its name.
//
//   auto& figure = *templates.Instantiate("Templates/Constellation", sky)->Get<ConstellationSceneObject>();
//   figure.Create(orion, time);
//   figure.UpdateParameters(isShown, color);  // in each frame
class ConstellationSceneObject : public SkySceneObject {
public:
    // Part of the template.
    Engine::MeshRenderer* image = nullptr;

    void Create(std::shared_ptr<Constellation> constellation, const ITimeData& time);
    void UpdateParameters(bool targetVisible, const Engine::Color& imageColor);
    // Loads the drawing, or gives it back.
    void SetImageState(bool shown);

    const SkyObject* GetSkyObject() const override { return constellation_.get(); }
    const LodPtr<Engine::Mesh>& ImageLodMesh() const { return imageLodMesh_; }
    void SetImageLodMesh(LodPtr<Engine::Mesh> mesh);
    // Takes over a drawing that shows already.
    void SetLodMesh(LodPtr<Engine::Mesh> mesh, float alpha);

    void OnUpdate() override;
    void OnDisable() override;

private:
    void SetTransform();

    std::shared_ptr<Constellation> constellation_;
    const ITimeData* time_ = nullptr;
    LodPtr<Engine::Mesh> imageLodMesh_;
    bool isLoading_ = false;
    bool hasFailed_ = false;  // then nobody tries again
    float alpha_ = 0;
};

}  // namespace Tovu::Sky
