#pragma once

#include <memory>
#include <optional>

#include "sky/render/deepsky/DeepSpaceImageSceneObject.h"
#include "sky/render/deepsky/IDSOInfoProvider.h"
#include "sky/render/deepsky/TomographyCamera.h"

namespace Tovu::Sky {

// A nebula with a model of its gas in space. While the information about an object is open, that takes the place of the
// picture, and can be turned; afterwards its resources go again.
class TomographySceneObject : public DeepSpaceImageSceneObject {
public:
    // Parts of the template: who draws the volume, and the plate that shows what was drawn.
    TomographyCamera* tomographyCamera = nullptr;
    Engine::MeshRenderer* infoBody = nullptr;

    void OnUpdate() override;
    void Rotate(const MathLib::QuaternionD& rotation) override;

protected:
    void UpdateColor(const Engine::Color& color, Alphas alphas) override;

private:
    void CheckInfoBody();
    void LoadInfoResources(bool fullGrid);
    void StartCamera();
    void UseGrid();
    void ShowInfoBody();
    void Release();
    void UpdateVolumeRotation();

    LodPtr<Engine::Material> lodMaterial_;
    LodPtr<Engine::Mesh> lodMesh_;
    std::optional<Objects::DSONebulaInfo> info_;
    Engine::Quaternion tomographyRotation_;
    bool isWanted_ = false;  // as it was in the last frame
    bool useFullGrid_ = false;
    bool showTomography_ = false;
    float fade_ = 0;  // from the picture to the volume
};

}  // namespace Tovu::Sky
