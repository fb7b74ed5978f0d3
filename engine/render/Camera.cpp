/*
 * Turns a camera's settings and the place of its object into matrices, and converts points between
 * world, viewport and screen. PixelViewport settles which whole pixels of the target are used,
 * ProjectionMatrix takes the aspect from it, and the conversions combine both with ViewMatrix.
 * Nothing is cached, so a changed setting counts from the next call. While enabled, the camera
 * stands in ActiveCameras as a plain pointer, which OnDisable has to take out before the camera
 * goes away.
 */
#include "engine/render/Camera.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/math/Rounding.h"
#include "engine/render/ActiveCameras.h"
#include "engine/render/Graphics.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

void Camera::OnEnable() {
    Global<ActiveCameras>().all.push_back(this);
}

void Camera::OnDisable() {
    std::erase(Global<ActiveCameras>().all, this);
}

void Camera::SetOrthographic(float halfHeight) {
    view_.isOrthographic = true;
    view_.halfHeight = halfHeight;
}

void Camera::SetPerspective(float fieldOfView) {
    view_.isOrthographic = false;
    view_.fieldOfView = fieldOfView;
}

void Camera::SetRange(float near, float far) {
    view_.near = near;
    view_.far = far;
}

Vector2 Camera::TargetSize() const {
    if (view_.target) return {static_cast<float>(view_.target->Width()), static_cast<float>(view_.target->Height())};
    return Global<Screen>().Size();
}

void Camera::SetViewport(const Rect& normalized) {
    view_.viewport = normalized;
    view_.viewportIsInPixels = false;
}

void Camera::SetPixelViewport(const Rect& pixels) {
    view_.viewport = pixels;
    view_.viewportIsInPixels = true;
}

Rect Camera::PixelViewport() const {
    const Vector2 size = TargetSize();
    const Vector2 scale = view_.viewportIsInPixels ? Vector2{1, 1} : size;
    // Edges are rounded, not sizes, so neighbouring viewports meet exactly. On a target 101 wide,
    // 0 to 0.3 becomes the pixels 0 to 30, and 0.3 to 1 becomes 30 to 101.
    const auto edge = [](float place, float most) { return std::clamp(RoundHalfUp(place), 0.0f, most); };
    const float left = edge(view_.viewport.x * scale.x, size.x);
    const float bottom = edge(view_.viewport.y * scale.y, size.y);
    return {left, bottom, std::max(edge(view_.viewport.Right() * scale.x, size.x) - left, 0.0f),
            std::max(edge(view_.viewport.Top() * scale.y, size.y) - bottom, 0.0f)};
}

Rect Camera::Viewport() const {
    const Vector2 size = TargetSize();
    const Rect pixels = PixelViewport();
    return {pixels.x / size.x, pixels.y / size.y, pixels.width / size.x, pixels.height / size.y};
}

Matrix4x4 Camera::ViewMatrix() const {
    const Quaternion back = Object().Rotation().Inverse();
    // The inverse of the object's turn and move. Its scale is left out, so a scaled object does
    // not change the picture.
    Matrix4x4 view = Matrix4x4::TRS(back * -Object().Position(), back, {1, 1, 1});
    // The object looks along +z, but the projection expects -z ahead: a point 10 units in front
    // gets z = -10.
    for (float& element : view.m[2]) element = -element;
    return view;
}

Matrix4x4 Camera::ProjectionMatrix() const {
    if (view_.ownProjection) return *view_.ownProjection;
    const Rect viewport = PixelViewport();
    // A viewport without height would divide by zero.
    const float aspect = viewport.height > 0 ? viewport.width / viewport.height : 1;
    const float depth = view_.far - view_.near;
    if (view_.isOrthographic) {
        // Maps distances from near to far onto -1 to 1: with near 1 and far 11, z = -1 gives 0.2 -
        // 1.2 = -1, and z = -11 gives 2.2 - 1.2 = 1.
        return {{{1 / (view_.halfHeight * aspect), 0, 0, 0},
                 {0, 1 / view_.halfHeight, 0, 0},
                 {0, 0, -2 / depth, -(view_.far + view_.near) / depth},
                 {0, 0, 0, 1}}};
    }
    // Dividing by 360 instead of 180 halves the angle: 90 degrees give tan(45°) and a reach of 1.
    const float reach = 1 / std::tan(view_.fieldOfView * std::numbers::pi_v<float> / 360);
    return {{{reach / aspect, 0, 0, 0},
             {0, reach, 0, 0},
             {0, 0, -(view_.far + view_.near) / depth, -2 * view_.far * view_.near / depth},
             {0, 0, -1, 0}}};
}

Vector3 Camera::WorldToViewport(const Vector3& world) const {
    const Vector4 seen = ViewMatrix() * Vector4{world.x, world.y, world.z, 1};
    const Vector4 clip = ProjectionMatrix() * seen;
    // The z is the distance in front of the camera, not the projected depth. It is negative behind
    // the camera, where the perspective matrix above also mirrors x and y.
    return {(clip.x / clip.w + 1) / 2, (clip.y / clip.w + 1) / 2, -seen.z};
}

Vector3 Camera::ViewportToWorld(const Vector3& viewport) const {
    const Matrix4x4 projection = ProjectionMatrix();
    // A point straight ahead at the wanted distance tells which z and w belong to it. Multiplying
    // by that w undoes the perspective division: x = 0.75 at a distance of 10 gives 0.5 * 10 = 5.
    const Vector4 middle = projection * Vector4{0, 0, -viewport.z, 1};
    const Vector4 clip{(viewport.x * 2 - 1) * middle.w, (viewport.y * 2 - 1) * middle.w, middle.z, middle.w};
    const Vector4 world = (projection * ViewMatrix()).Inverse() * clip;
    return world.XYZ() / world.w;
}

Vector3 Camera::ScreenToViewport(const Vector3& screen) const {
    const Rect viewport = PixelViewport();
    return {(screen.x - viewport.x) / viewport.width, (screen.y - viewport.y) / viewport.height, screen.z};
}

Vector3 Camera::ViewportToScreen(const Vector3& point) const {
    const Rect viewport = PixelViewport();
    return {viewport.x + point.x * viewport.width, viewport.y + point.y * viewport.height, point.z};
}

Vector3 Camera::WorldToScreen(const Vector3& world) const {
    return ViewportToScreen(WorldToViewport(world));
}

Vector3 Camera::ScreenToWorld(const Vector3& screen) const {
    return ViewportToWorld(ScreenToViewport(screen));
}

Ray Camera::ScreenRay(Vector2 screen) const {
    const Vector3 start = ScreenToWorld({screen.x, screen.y, view_.near});
    // A second point one unit deeper gives the direction. That serves both kinds of camera:
    // parallel rays for an orthographic one, spreading rays for a perspective one.
    return {start, Normalized(ScreenToWorld({screen.x, screen.y, view_.near + 1}) - start)};
}

void Camera::CopyFrom(const Camera& other) {
    // This includes the shared target and an own projection, but not the listeners of the events.
    view_ = other.view_;
    Object().SetPosition(other.Object().Position());
    Object().SetRotation(other.Object().Rotation());
}

void Camera::Render(const std::shared_ptr<const Shader>& replacement) {
    Global<Graphics>().Draw(*this, replacement);
}

}  // namespace Engine
