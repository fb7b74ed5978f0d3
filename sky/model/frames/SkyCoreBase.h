#pragma once

#include <functional>

#include "engine/math/Matrix.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// What the model asks of the 3D sky, where there is one: its host sets these questions, once and before other threads
// start. Without a host there is no viewer and nothing is selected.
struct SkyCoreBase {
    static inline std::function<const IViewer*()> GetViewer;
    static inline std::function<const INavigator*()> GetNavigator;
    static inline std::function<const SkyObject*()> GetSelectedObject;
    static inline std::function<bool()> GetProjectionHighQuality;
    static inline std::function<double()> GetAngleForCaptions;
    static inline std::function<void(BaseSurface&)> OnSurfaceEnabled;
    static inline std::function<void(BaseSurface&)> OnSurfaceDisabled;

    static const IViewer* Viewer() { return GetViewer ? GetViewer() : nullptr; }
    static const INavigator* Navigator() { return GetNavigator ? GetNavigator() : nullptr; }
    static const SkyObject* SelectedObject() { return GetSelectedObject ? GetSelectedObject() : nullptr; }
    // Whether every body is drawn by a matrix of its own, see UpdateMatrix.
    static bool ProjectionHighQuality() { return GetProjectionHighQuality && GetProjectionHighQuality(); }
    static double AngleForCaptions() { return GetAngleForCaptions ? GetAngleForCaptions() : 0; }
    static void SurfaceEnabled(BaseSurface& surface) {
        if (OnSurfaceEnabled) OnSurfaceEnabled(surface);
    }
    static void SurfaceDisabled(BaseSurface& surface) {
        if (OnSurfaceDisabled) OnSurfaceDisabled(surface);
    }

    // Whether somebody looks at the object: it is selected, followed, or its information is open or was before.
    static bool IsBusy(const SkyObject& object);

    // From an object's own axes to the screen, for a part of space of its own: it begins at `near` and is `farMNear`
    // deep. All steps are taken in double precision, so that nothing trembles however far away it is. No element
    // is greater than 1.
    static Engine::Matrix4x4 UpdateMatrix(const IViewer& viewer, const MathLib::Vector3D& cameraPos,
                                          const Engine::Matrix4x4& objLocalToWorld, double near, double farMNear);
};

}  // namespace Tovu::Sky
