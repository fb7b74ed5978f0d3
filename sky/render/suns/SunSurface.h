#pragma once

#include "mathlib/AnimatedEntity.h"
#include "sky/render/bodies/SolarBodyProvider.h"
#include "sky/render/surfaces/SolidSurface.h"

namespace Tovu::Sky {

// The Sun's globe with maps: two layers of detail that move against each other, and a glow before it.
class SunSurface : public SolidSurface {
public:
    // Set in the template.
    float speed = 0.3f;
    Engine::MeshRenderer* glow = nullptr;  // may be absent

    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateMaterial() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

    // So that a flat object of radius 1 covers a sphere as the camera sees it, and stands `shift` before its edge.
    // Nothing changes for a camera inside the sphere, which is logged.
    static void PlaceObjectBeforeCamera(Engine::SceneObject& object, float radius, float shift,
                                        const Engine::Vector3& camera, const Engine::Vector3& center);
    // The same for the glow of a star.
    static void PlaceGlow(Engine::SceneObject& glow, const SolarBodyProvider& star, const Engine::Vector3& center);
    // The two layers of detail of a star at a level.
    static LodResourceLoaderObject::TextureParams DetailOf(int level);

protected:
    void ConfigureLoader() override;
    void UpdateColors(const Engine::Color& color) override;
    Engine::Color ShownColor() const override;

private:
    void BeforeDraw(const Engine::Camera& camera);

    std::shared_ptr<Engine::Texture> gradient_;
    MathLib::AnimatedFloat glowVisibility_;
    Engine::Subscription beforeDraw_;
};

}  // namespace Tovu::Sky
