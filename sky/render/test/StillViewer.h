/*
 * Gives tests a viewer with a fixed place and turn, so code that needs an IViewer can run without
 * a camera. A test writes place and turn directly, and the conversions into the scene are worked
 * out from them at each call, with nothing stored in between. The conversions back and the
 * questions about lens, screen and visibility give empty values, zero, false or null, so code
 * whose result depends on those needs a fuller viewer.
 */
#pragma once

#include "sky/model/frames/IViewer.h"

namespace Tovu::Sky {

// A viewer that stands somewhere, turned or not, and answers nothing else.
struct StillViewer : IViewer {
    Vector3D place;
    QuaternionD turn;

    Engine::Vector3 AstroToScene(const Vector3D& position, bool, bool ignoreViewerPosition) const override {
        // The place is taken off before the turn is undone: with place {10, 0, 0} and no turn,
        // {12, 0, 0} becomes {2, 0, 0}. Subtracting before the conversion to Engine::Vector3 keeps
        // small offsets exact far from the origin.
        return Engine::Vector3(turn.Inverse() * (ignoreViewerPosition ? position : position - place));
    }
    Engine::Quaternion AstroToScene(const QuaternionD& rotation, bool) const override {
        return Engine::Quaternion(turn.Inverse() * rotation);
    }
    Vector3D SceneToAstro(const Engine::Vector3&, bool, bool) const override { return {}; }
    QuaternionD SceneToAstro(const Engine::Quaternion&, bool) const override { return {}; }

    Vector3D Position() const override { return place; }
    Vector3D ZeroPoint() const override { return {}; }
    QuaternionD Rotation() const override { return turn; }
    Vector3D Forward() const override { return {}; }
    Vector3D Up() const override { return {}; }
    float UniversalFieldOfView() const override { return 0; }
    float FieldOfView() const override { return 0; }
    float Scale() const override { return 0; }
    float MaxFOV() const override { return 0; }
    double UniversalTan() const override { return 0; }
    double Tan() const override { return 0; }
    double UniversalCos() const override { return 0; }
    double Near() const override { return 0; }
    double Far() const override { return 0; }
    double FarMNear() const override { return 0; }
    float Height() const override { return 0; }
    float UniversalHeight() const override { return 0; }
    Vector3D WorldToScreenCenteredPoint(const Vector3D&) const override { return {}; }
    const SkyObject* TrackedObject() const override { return nullptr; }
    bool IsNeeded(const SkyObject&) const override { return false; }
    bool IsVisible(const SkyObject&, double) const override { return false; }
    float PixelSize(const SkyObject&, double) const override { return 0; }
    double SurfaceRadius(const SkyObject&, double) const override { return 0; }
    double TargetFov(const SkyObject&) const override { return 0; }
    int LODNumber(const SolarObject&, double) const override { return 0; }
    float LODCoef(const SolarObject&, double, float, float) const override { return 0; }
    float TrajectoryAlpha(const ITrajectoryObject&) const override { return 0; }
};

}  // namespace Tovu::Sky
