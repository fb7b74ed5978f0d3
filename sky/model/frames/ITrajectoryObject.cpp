/*
 * Fits a depth range around one object, wide enough for its surroundings.
 */
#include "sky/model/frames/ITrajectoryObject.h"

#include <algorithm>

#include "sky/model/frames/IViewer.h"

namespace Tovu::Sky {

ITrajectoryObject::NearFar ITrajectoryObject::GetLocalNearFar(const Vector3D& objectPos, const IViewer& viewer,
                                                              double space) {
    const double distance = Vector3D::Distance(objectPos, viewer.Position());
    // At distance 100, cosine 0.5 and space 10, near is 40 unless Near() is greater, and the range
    // ends at 110.
    const double near = std::max(viewer.Near(), distance * viewer.UniversalCos() - space);
    return {near, distance + space - near};
}

}  // namespace Tovu::Sky
