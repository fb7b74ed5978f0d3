#pragma once

#include <memory>
#include <optional>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

class Shader;

struct Ray {
    Vector3 origin;
    Vector3 direction;  // of length 1
    Vector3 At(float distance) const { return origin + direction * distance; }
};

enum class ClearMode { Color, DepthOnly, Nothing };

// Looks along its object's z axis, y up, in a left-handed world.
//
// An orthographic camera draws an interface: by distance from far to near, then in the order of the scene's tree,
// without depth test, cut to clip areas. A perspective one draws solid objects with depth test, then transparent ones
// from far to near. Screen points are pixels from the bottom left of the target with the distance from the camera as z.
class Camera final : public Component {
public:
    bool IsOrthographic() const { return view_.isOrthographic; }
    // Half of the visible height, in units of the world.
    float HalfHeight() const { return view_.halfHeight; }
    void SetOrthographic(float halfHeight);
    // Vertical, in degrees.
    float FieldOfView() const { return view_.fieldOfView; }
    void SetPerspective(float fieldOfView);

    float Near() const { return view_.near; }
    float Far() const { return view_.far; }
    void SetRange(float near, float far);

    // Cameras draw from the lowest depth to the highest; with the same depth, the one that was enabled first.
    float Depth() const { return view_.depth; }
    void SetDepth(float depth) { view_.depth = depth; }
    // One bit for each render layer, see LayerMask().
    unsigned Layers() const { return view_.layers; }
    void SetLayers(unsigned mask) { view_.layers = mask; }
    ClearMode Clear() const { return view_.clear; }
    void SetClear(ClearMode mode) { view_.clear = mode; }
    Color Background() const { return view_.background; }
    void SetBackground(const Color& color) { view_.background = color; }

    // Null for the screen.
    const std::shared_ptr<RenderTexture>& Target() const { return view_.target; }
    void SetTarget(std::shared_ptr<RenderTexture> target) { view_.target = std::move(target); }

    // The part of the target that it draws to: 0 to 1, or pixels. Both read as what is really used, in whole pixels
    // inside the target.
    Rect Viewport() const;
    void SetViewport(const Rect& normalized);
    Rect PixelViewport() const;
    void SetPixelViewport(const Rect& pixels);
    Vector2 TargetSize() const;

    // From the world to the camera, which looks along its own -z here, and on to the corners -1 and 1 of the picture.
    Matrix4x4 ViewMatrix() const;
    Matrix4x4 ProjectionMatrix() const;
    // Replaces the projection until ResetProjection().
    void SetProjectionMatrix(const Matrix4x4& matrix) { view_.ownProjection = matrix; }
    void ResetProjection() { view_.ownProjection.reset(); }

    Vector3 WorldToScreen(const Vector3& world) const;
    Vector3 ScreenToWorld(const Vector3& screen) const;
    // 0 to 1 across the camera's viewport.
    Vector3 WorldToViewport(const Vector3& world) const;
    Vector3 ViewportToWorld(const Vector3& viewport) const;
    Vector3 ScreenToViewport(const Vector3& screen) const;
    Vector3 ViewportToScreen(const Vector3& viewport) const;
    Ray ScreenRay(Vector2 screen) const;

    Event<Camera&> BeforeRender;
    // The scene is drawn and its target is still open: for what adds to the picture.
    Event<Camera&> AfterScene;
    // The picture is ready.
    Event<Camera&> AfterRender;

    // Stands where another camera stands and sees what it sees, with all its settings.
    void CopyFrom(const Camera& other);

    // Draws outside the order of the frame, active or not. With a replacement, all materials lend it their values, and
    // it draws what it replaces, see `#pragma replaces`; nothing else shows.
    void Render(const std::shared_ptr<const Shader>& replacement = nullptr);

    void OnEnable() override;
    void OnDisable() override;

private:
    struct View {
        bool isOrthographic = false;
        float halfHeight = 5;
        float fieldOfView = 60;
        float near = 0.3f;
        float far = 1000;
        float depth = 0;
        unsigned layers = ~0u;
        ClearMode clear = ClearMode::Color;
        Color background{0, 0, 0, 1};
        std::shared_ptr<RenderTexture> target;
        Rect viewport{0, 0, 1, 1};
        bool viewportIsInPixels = false;
        std::optional<Matrix4x4> ownProjection;
    };
    View view_;
};

}  // namespace Engine
