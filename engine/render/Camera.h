#pragma once

#include <memory>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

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
    bool IsOrthographic() const { return isOrthographic_; }
    // Half of the visible height, in units of the world.
    float HalfHeight() const { return halfHeight_; }
    void SetOrthographic(float halfHeight);
    // Vertical, in degrees.
    float FieldOfView() const { return fieldOfView_; }
    void SetPerspective(float fieldOfView);

    float Near() const { return near_; }
    float Far() const { return far_; }
    void SetRange(float near, float far);

    // Cameras draw from the lowest depth to the highest; with the same depth, the one that was enabled first.
    float Depth() const { return depth_; }
    void SetDepth(float depth) { depth_ = depth; }
    // One bit for each render layer, see LayerMask().
    unsigned Layers() const { return layers_; }
    void SetLayers(unsigned mask) { layers_ = mask; }
    ClearMode Clear() const { return clear_; }
    void SetClear(ClearMode mode) { clear_ = mode; }
    Color Background() const { return background_; }
    void SetBackground(const Color& color) { background_ = color; }

    // Null for the screen.
    const std::shared_ptr<RenderTexture>& Target() const { return target_; }
    void SetTarget(std::shared_ptr<RenderTexture> target) { target_ = std::move(target); }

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
    void SetProjectionMatrix(const Matrix4x4& matrix);
    void ResetProjection() { hasOwnProjection_ = false; }

    Vector3 WorldToScreen(const Vector3& world) const;
    Vector3 ScreenToWorld(const Vector3& screen) const;
    // 0 to 1 across the camera's viewport.
    Vector3 WorldToViewport(const Vector3& world) const;
    Vector3 ViewportToWorld(const Vector3& viewport) const;
    Vector3 ScreenToViewport(const Vector3& screen) const;
    Vector3 ViewportToScreen(const Vector3& viewport) const;
    Ray ScreenRay(Vector2 screen) const;

    Event<Camera&> BeforeRender;
    Event<Camera&> AfterRender;

    // Draws outside the order of the frame, active or not.
    void Render();

    void OnEnable() override;
    void OnDisable() override;

private:
    bool isOrthographic_ = false;
    float halfHeight_ = 5;
    float fieldOfView_ = 60;
    float near_ = 0.3f;
    float far_ = 1000;
    float depth_ = 0;
    unsigned layers_ = ~0u;
    ClearMode clear_ = ClearMode::Color;
    Color background_{0, 0, 0, 1};
    std::shared_ptr<RenderTexture> target_;
    Rect viewport_{0, 0, 1, 1};
    bool viewportIsInPixels_ = false;
    Matrix4x4 ownProjection_;
    bool hasOwnProjection_ = false;
};

}  // namespace Engine
