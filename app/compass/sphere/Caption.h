#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/math/Rect.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Quenvar {

// A text with a material of its own kind.
class UsualText : public Engine::Component {
public:
    std::shared_ptr<Engine::Material> textMaterial;

    void OnCreate() override;

protected:
    Engine::TextMesh& Text();
    Engine::Material& OwnMaterial() { return *Text().Renderer().OwnMaterial(); }

private:
    Engine::TextMesh* text_ = nullptr;
};

// A name beside a point of the sky. It always faces the camera.
class Caption : public UsualText {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    // How much nearer to the camera it is drawn than its point.
    float bringCloser = 0.1f;

    void SetText(const std::string& text);
    void Set(Engine::Camera& camera);
    void SetAngle(float radians);
    void SetAlpha(float value) { OwnMaterial().SetFloat("_Alpha", value); }
    void SetBringCloser(float value);
    // Where it shows on the screen for a point that is seen there; it stands to its right.
    Engine::Rect FrameBeside(Engine::Vector2 point) const;
    // Makes way for a more important one.
    void SetHidden(bool hidden) { Text().Renderer().SetEnabled(!hidden); }

    void OnUpdate() override { Face(); }

private:
    void Face();

    Engine::Ref<Engine::Camera> mainCamera_;
    Engine::Vector2 size_;  // in pixels
};

}  // namespace Tovu::Quenvar
