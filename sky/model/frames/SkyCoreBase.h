#pragma once

#include "engine/math/Matrix.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"
#include "sky/model/frames/SkyHost.h"

namespace Tovu::Sky {

// The answers of the host of the 3D sky, and what follows from them.
struct SkyCoreBase {
    static const IViewer* Viewer() { return SkyHost::Ask(&SkyHost::GetViewer); }
    static const INavigator* Navigator() { return SkyHost::Ask(&SkyHost::GetNavigator); }
    static const SkyObject* SelectedObject() { return SkyHost::Ask(&SkyHost::GetSelectedObject); }
    static bool ProjectionHighQuality() { return SkyHost::Ask(&SkyHost::GetProjectionHighQuality); }
    static double AngleForCaptions() { return SkyHost::Ask(&SkyHost::GetAngleForCaptions); }
    static void SurfaceEnabled(BaseSurface& surface) { SkyHost::Ask(&SkyHost::OnSurfaceEnabled, surface); }
    static void SurfaceDisabled(BaseSurface& surface) { SkyHost::Ask(&SkyHost::OnSurfaceDisabled, surface); }

    // Whether somebody looks at the object: it is selected, followed, or its information is open or was before.
    static bool IsBusy(const SkyObject& object);

    // From an object's own axes to the screen, for a part of space of its own: it begins at `near` and is `farMNear`
    // deep. All steps are taken in double precision, so that nothing trembles however far away it is. No element
    // is greater than 1.
    static Engine::Matrix4x4 UpdateMatrix(const IViewer& viewer, const MathLib::Vector3D& cameraPos,
                                          const Engine::Matrix4x4& objLocalToWorld, double near, double farMNear);
};

}  // namespace Tovu::Sky
