/*
 * Stands in for the real viewer, so that tests can set by hand what the code under test reads from
 * it. Place and turn drive the conversions into the scene; the plain fields answer for the lens,
 * the depth range and the tracked object. The remaining questions get a constant zero, false or
 * empty value, so a test that depends on one of them needs more than this viewer.
 */
#pragma once

#include "sky/model/frames/IViewer.h"

namespace Tovu::Sky {

// A viewer that stands somewhere, turned or not, and sees so much.
struct StillViewer : IViewer {
    Vector3D place;
    QuaternionD turn;
    double tan = 0, cos = 0, near = 0, farMNear = 0;
    // Not owned: the test keeps the object alive for as long as it is read here.
    const SkyObject* tracked = nullptr;

    Engine::Vector3 AstroToScene(const Vector3D& position, bool, bool ignoreViewerPosition) const override {
        // The place is taken off first, then the turn undone: for a viewer who looks to +x, a
        // point one unit further along +x ends up one unit straight ahead.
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
    Vector3D Forward() const override { return turn * Vector3D::forward; }
    Vector3D Up() const override { return {}; }
    float UniversalFieldOfView() const override { return 0; }
    float FieldOfView() const override { return 0; }
    float Scale() const override { return 0; }
    float MaxFOV() const override { return 0; }
    // Both tangents come from the one field, so a test can't tell them apart.
    double UniversalTan() const override { return tan; }
    double Tan() const override { return tan; }
    double UniversalCos() const override { return cos; }
    double Near() const override { return near; }
    // Stays 0 whatever near and farMNear say; the depth range has to be read from those two.
    double Far() const override { return 0; }
    double FarMNear() const override { return farMNear; }
    float Height() const override { return 0; }
    float UniversalHeight() const override { return 0; }
    Vector3D WorldToScreenCenteredPoint(const Vector3D&) const override { return {}; }
    const SkyObject* TrackedObject() const override { return tracked; }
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
