#pragma once

#include "engine/scene/SceneObject.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"
#include "sky/model/frames/ITimeData.h"

namespace Tovu::Sky {

// What a body and its surfaces ask about their object in each frame. It needs the viewer and the navigator of the 3D
// sky.
class SolarBodyProvider {
public:
    using Vector3D = MathLib::Vector3D;

    SolarBodyProvider(const SolarObject& object, const ITimeData& time) : object_(&object), time_(time) {}

    const SolarObject& Object() const { return *object_; }
    void SetObject(const SolarObject& object) { object_ = &object; }
    double Jd() const;

    int LODNumber() const;
    Vector3D Position() const;
    MathLib::QuaternionD Rotation() const;
    // Of the Sun.
    Vector3D LightPosition() const;
    Vector3D LightDirection() const;
    float PixelSize() const;
    double SurfaceRadius() const;
    // Whether what stands around the body is drawn as if it were nearer, once it is small.
    bool UseFakeDistance() const { return true; }

    // How far a probe stands above the place on which it has landed, in the scene.
    Engine::Vector3 Shift() const;
    // From the axes of a scene object that shows the body to the screen.
    Engine::Matrix4x4 Matrix(const Engine::SceneObject& place) const;
    // The same for a model whose parts cover each other by depth. It has a space of its own, no deeper than itself, and
    // lies before all models that stand farther away.
    Engine::Matrix4x4 ModelMatrix(const Engine::SceneObject& place) const;

private:
    // Where the viewer stands for a scene object: what the scene lost with its single precision comes back here.
    Vector3D Eye(const Engine::SceneObject& place) const;

    const SolarObject* object_;
    const ITimeData& time_;
};

}  // namespace Tovu::Sky
