/*
 * Supplies a navigator and a viewer with fixed answers for render tests. The navigator puts
 * everything at zero, so positions are heliocentric. The viewer turns sky positions into scene
 * positions by subtracting its own place, adds it again on the way back, and reports size, radius
 * and visibility from plain fields that a test may change between frames.
 */
#pragma once

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "sky/model/frames/INavigator.h"
#include "sky/model/test/StillViewer.h"

namespace Tovu::Sky {

// Places count from the Sun.
struct SunNavigator : INavigator {
    using Vector3D = MathLib::Vector3D;
    Vector3D Position(double) const override { return {}; }
    Vector3D Center(double) const override { return {}; }
    Vector3D Forward(double) const override { return {}; }
    Vector3D Up(double) const override { return {}; }
    MathLib::QuaternionD LookRotation(double) const override { return {}; }
    MathLib::QuaternionD PlanetLocalRotation(double) const override { return {}; }
};

// Stands at the origin of the scene, which has the axes of the sky, near a globe that is as large as it is told.
struct GlobeViewer : StillViewer {
    float pixels = 100;
    double radius = 1;
    bool isVisible = true;

    Engine::Vector3 AstroToScene(const Vector3D& position, bool, bool ignoreViewerPosition) const override {
        // Subtracts in double before narrowing to float, so a viewer near a distant globe keeps
        // the small difference.
        return Engine::Vector3(ignoreViewerPosition ? position : position - place);
    }
    Engine::Quaternion AstroToScene(const QuaternionD& rotation, bool) const override {
        return Engine::Quaternion(rotation);
    }
    Vector3D SceneToAstro(const Engine::Vector3& position, bool, bool ignoreViewerPosition) const override {
        return ignoreViewerPosition ? Vector3D(position) : Vector3D(position) + place;
    }
    QuaternionD SceneToAstro(const Engine::Quaternion& rotation, bool) const override { return rotation; }
    Vector3D WorldToScreenCenteredPoint(const Vector3D& world) const override {
        const Vector3D seen = turn.Inverse() * (world - place);
        // An offset of tan at depth 1 lands at half the height, the picture's edge. With height
        // 100 and tan 0.02, an offset of 0.01 gives 25 pixels. Depth must not be zero; a negative
        // one means behind the viewer.
        const double scale = Height() / 2 / tan / seen.z;
        return {seen.x * scale, seen.y * scale, seen.z};
    }
    float Height() const override { return static_cast<float>(Engine::Global<Engine::Screen>().Height()); }
    double SurfaceRadius(const SkyObject&, double) const override { return radius; }
    float PixelSize(const SkyObject&, double) const override { return pixels; }
    bool IsVisible(const SkyObject&, double) const override { return isVisible; }
};

}  // namespace Tovu::Sky
