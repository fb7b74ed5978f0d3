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
    // Whether other numbers make way for it.
    bool isMain = false;
    // Whether it shows where there is room for every third hour only.
    bool isThird = false;

    void SetText(const std::string& text);
    void Set(Engine::Camera& camera);
    void SetAngle(float radians);
    void SetAlpha(float value) { OwnMaterial().SetFloat("_Alpha", value); }
    void SetBringCloser(float value);
    // Makes way for a more important one.
    void SetHidden(bool hidden) { Text().Renderer().SetEnabled(!hidden); }
    // A name stands to the right of its point, or to the left; further down when others stand there.
    void SetSide(bool isLeft, float down);
    // A number stands this much further to the right.
    void SetAside(float right);
    // The point on the screen, in pixels, and the letters: of a name at one of its sides, and of a number in a
    // direction of length 1.
    Engine::Rect BoxOfPoint(Engine::Vector2 point) const;
    Engine::Rect BoxBeside(Engine::Vector2 point, bool isLeft) const;
    Engine::Rect BoxTowards(Engine::Vector2 point, Engine::Vector2 direction) const;

    void OnUpdate() override { Face(); }

private:
    void Face();
    float PointWidth() const;
    float Distance() const;  // from the point

    Engine::Ref<Engine::Camera> mainCamera_;
    Engine::Vector2 size_;  // in pixels
};

}  // namespace Tovu::Quenvar
