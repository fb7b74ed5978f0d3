#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {

// The globe of a star that somebody has come near to. It stands at the distance 1 from the viewer, in the star's
// direction, and grows: the template "Templates/StarSurface".
//
//   surface.color = star.Color();
//   surface.Object().SetPosition(direction);
//   surface.Object().SetActive(true);
//   surface.size = 0.1f;
//   surface.LoadResources();  // each frame: a larger one has more detail
class StarSurface : public Engine::Component {
public:
    static constexpr int kMaxLods = 4;

    Engine::Color color;
    float size = 0.001f;  // its radius
    // Set in the template.
    std::vector<std::string> shaders;  // by level; an empty one stands for the next lower
    std::string meshPrefix;
    std::string textureName;
    float speed = 0.3f;                    // of the detail that moves over it
    Engine::MeshRenderer* halo = nullptr;  // the light around it; may be absent

    // Whether there is something to draw.
    bool IsReady() const { return currentLOD_ >= 0; }
    // Its width in pixels.
    float PixelSize() const;
    int LODNumber() const;
    static int LevelOf(float pixelSize);
    static const std::string& ResourcesByLOD(int level, const std::vector<std::string>& names);

    void LoadResources();
    // Only while the object is not active.
    void UnloadResources();

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void LoadingComplete(const std::shared_ptr<LodMeshAndMaterial>& loaded);
    void UpdateTransformation();
    void UpdateMaterial();
    void BeforeDraw(const Engine::Camera& camera);

    int currentLOD_ = -1;
    int targetLOD_ = -1;
    MeshAndMaterialWork work_;
    LodPtr<Engine::Mesh> lodMesh_;
    LodPtr<Engine::Material> lodMaterial_;
    std::shared_ptr<Engine::Texture> gradient_;
    Engine::Subscription beforeDraw_;
};

void RegisterStarSurfaceTemplate();

}  // namespace Tovu::Sky
