/*
 * Projects the box around a rendered object onto a camera's picture, and joins the names of an
 * object and its parents into a path.
 */
#include "common/interface/meshes/SceneObjectExtensions.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {

Engine::Rect GetObjectScreenRect(const Engine::SceneObject& object, const Engine::Camera& camera, float border) {
    const auto* renderer = object.Get<Engine::MeshRenderer>();
    if (!renderer) return {};
    const Engine::Rect picture = camera.PixelViewport();
    // The limits start inside out, left at the right edge and right at the left one, so that each
    // corner can only move them apart.
    float left = picture.Right();
    float right = picture.x;
    float bottom = picture.Top();
    float top = picture.y;
    const Engine::Bounds bounds = renderer->WorldBounds();
    bool isInFront = false;
    for (int corner = 0; corner < 8; ++corner) {
        // The three bits of the number pick the signs: corner 5, binary 101, lies at +x, -y, +z.
        const Engine::Vector3 reach{corner & 1 ? bounds.extents.x : -bounds.extents.x,
                                    corner & 2 ? bounds.extents.y : -bounds.extents.y,
                                    corner & 4 ? bounds.extents.z : -bounds.extents.z};
        const Engine::Vector3 place = camera.WorldToScreen(bounds.center + reach);
        // Perspective would mirror a point behind the camera and spoil the limits, so only the
        // corners in front count. An orthographic camera has no such flip and keeps them all.
        if (!camera.IsOrthographic() && place.z <= 0) continue;
        isInFront = true;
        left = std::min(left, place.x);
        right = std::max(right, place.x);
        bottom = std::min(bottom, place.y);
        top = std::max(top, place.y);
    }
    if (!isInFront) return {};
    const auto across = [&](float x) { return std::clamp(x, picture.x, picture.Right()); };
    const auto along = [&](float y) { return std::clamp(y, picture.y, picture.Top()); };
    // The width is taken from edges already cut: in a picture from 0 to 100, limits of 90 and 120
    // with a border of 5 give 85 and a width of 15.
    left = across(left - border);
    bottom = along(bottom - border);
    return {left, bottom, across(right + border) - left, along(top + border) - bottom};
}

std::string FullName(const Engine::SceneObject& object) {
    const Engine::SceneObject* above = object.Parent();
    // The scene's root ends the path and is not named in it.
    const bool isOutermost = !above || above == &Engine::Global<Engine::Scene>().Root();
    return isOutermost ? object.Name() : FullName(*above) + "/" + object.Name();
}

}  // namespace Tovu::Interface
