#pragma once

#include "engine/render/Camera.h"

// Between a camera's screen points, which count from the bottom left of its picture, and centred ones, which count from
// the middle as positions of controls do. A third component, the distance from the camera, stays as it is.
namespace Tovu::Interface {

inline Engine::Vector3 CameraMiddle(const Engine::Camera& camera) {
    return camera.PixelViewport().Center();
}

inline Engine::Vector3 ScreenToScreenCenteredPoint(const Engine::Camera& camera, const Engine::Vector3& point) {
    return point - CameraMiddle(camera);
}
inline Engine::Vector3 ScreenCenteredToScreenPoint(const Engine::Camera& camera, const Engine::Vector3& point) {
    return point + CameraMiddle(camera);
}
inline Engine::Vector3 WorldToScreenCenteredPoint(const Engine::Camera& camera, const Engine::Vector3& world) {
    return ScreenToScreenCenteredPoint(camera, camera.WorldToScreen(world));
}
inline Engine::Vector3 ScreenCenteredToWorldPoint(const Engine::Camera& camera, const Engine::Vector3& point) {
    return camera.ScreenToWorld(ScreenCenteredToScreenPoint(camera, point));
}
inline Engine::Vector3 ViewportToScreenCenteredPoint(const Engine::Camera& camera, const Engine::Vector3& viewport) {
    return ScreenToScreenCenteredPoint(camera, camera.ViewportToScreen(viewport));
}
inline Engine::Vector3 ScreenCenteredToViewportPoint(const Engine::Camera& camera, const Engine::Vector3& point) {
    return camera.ScreenToViewport(ScreenCenteredToScreenPoint(camera, point));
}
// From a viewport that runs from -1 to 1.
inline Engine::Vector3 ScreenCenteredViewPortToScreenPoint(const Engine::Camera& camera, const Engine::Vector3& point) {
    return camera.ViewportToScreen({(point.x + 1) / 2, (point.y + 1) / 2, point.z});
}

}  // namespace Tovu::Interface
