#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

class BaseBody;

// One layer of a body: the globe, its clouds, a ring. It stands on a child object of the body, with a renderer and a
// material of its own. The body tells it where it is on the screen and when to show.
class BaseSurface : public Engine::Component {
public:
    using Vector3D = MathLib::Vector3D;

    Engine::Color mainColor;
    float opacity = 1;
    // When a show or a hide has ended.
    std::function<void()> VisibilityChangeFinished;

    virtual void Init(BaseBody& body, const std::string& tag);

    // Both report their end through VisibilityChangeFinished.
    virtual void Show();
    virtual void Hide();
    // The one of them that an action of the body asks for.
    void Launch(bool open);

    virtual void LoadResources() {}
    virtual void UnloadResources() {}
    virtual bool IsReady() const { return true; }

    // From the mesh to the screen.
    virtual void UpdateTransformation(const Engine::Matrix4x4& mvp1);
    virtual void UpdateMaterial() {}

    // Everything fades to this colour, as far as its coverage says.
    void UpdateFadeColor(const Engine::Color& color);
    bool EnabledFadeColor() const;
    void SetEnabledFadeColor(bool enabled);

protected:
    virtual void ConfigureLoader() {}
    // Before a show and before a hide.
    virtual void OnEnableSurface() {}
    virtual void OnDisableSurface() {}

    void OnShowDone() const;
    void OnHideDone();

    BaseBody& Body() const { return *body_; }
    const SolarObject& Solar() const;
    double Jd() const;
    const std::string& MainTag() const { return tag_; }
    Engine::MeshRenderer& Renderer() const;
    // Nobody else has it. Null until there is something to draw.
    Engine::Material* Material() const;

    // Tells all materials of a renderer how its mesh comes to the screen, and where the viewer is.
    static void PlaceMesh(const Engine::MeshRenderer& renderer, const Engine::Matrix4x4& mvp1);

    // A direction of the sky in the surface's own axes.
    Engine::Vector3 ToLocal(const Vector3D& direction) const;

private:
    BaseBody* body_ = nullptr;
    std::string tag_;
    mutable Engine::MeshRenderer* renderer_ = nullptr;
    bool fades_ = false;
    Engine::Color fadeColor_{0, 0, 0, 0};
};

}  // namespace Tovu::Sky
