/*
 * Answers the questions of a path's drawer from the body that makes it. A chosen parent overrides
 * the body's own, and the position, focus, period and size all follow that choice through
 * TrajectoryParent. Segments and own parents are looked up at the body's calculation time, while
 * positions take the plain date.
 */
#include "sky/model/bodies/SolarTrajectoryObject.h"

#include <algorithm>

#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky {

using MathLib::Vector3D;

// Segments begin and end on the time scale of their theories, as the places do.
const SolarOrbit* SolarTrajectoryObject::TrajectoryOrbit(double jd) const {
    return solar_.OrbitByJd(solar_.CalculationTime(jd));
}

const SolarObject* SolarTrajectoryObject::TrajectoryParent(double jd) const {
    return userParent_ ? userParent_ : solar_.Parent(solar_.CalculationTime(jd));
}

Vector3D SolarTrajectoryObject::TrajectoryPosition(double jd) const {
    const SolarObject *own = solar_.Parent(solar_.CalculationTime(jd)), *drawn = TrajectoryParent(jd);
    Vector3D position = solar_.LocalPosition(jd);
    // Also true when both are null, as for a body without a parent. They differ only when a parent
    // was chosen, so the drawn one is not null below.
    if (own == drawn) return position;
    // From the own parent's frame to the common one, then to that of the chosen parent.
    if (own) position += own->GetPosition(jd, Vector3D::zero);
    return position - drawn->GetPosition(jd, Vector3D::zero);
}

Vector3D SolarTrajectoryObject::TrajectoryFocus(double jd, const IViewer& viewer) const {
    const SolarObject* parent = TrajectoryParent(jd);
    if (!parent) return -viewer.ZeroPoint();
    const INavigator* navigator = SkyCoreBase::Navigator();
    return navigator ? parent->GetPosition(jd, *navigator) : parent->GetPosition(jd, Vector3D::zero);
}

const SolarObject& SolarTrajectoryObject::ReferenceObject(double jd) const {
    const SolarObject* body = &solar_;
    const bool circlesItsParent = body->type() != SkyObjectType::Mission && !userParent_;
    if (circlesItsParent || body->type() == SkyObjectType::Satellite) return *body;
    const SolarObject* target = TrajectoryParent(jd);
    // Climbs until the next parent is the target, the Sun or none. For a moon drawn around the
    // Sun, the first parent is its planet, which becomes the body; the next is the Sun, so the
    // planet is returned. A mission around its own parent stops at once and is its own reference.
    for (const SolarObject* parent = body->Parent(jd); parent && parent != target && !parent->IsSun();
         parent = body->Parent(jd)) {
        body = parent;
    }
    return *body;
}

double SolarTrajectoryObject::TrajectoryPeriod(double jd) const {
    // The cap keeps a very long or endless period within what is drawn; the size below is held in
    // the same way.
    return std::min(ReferenceObject(jd).Period(jd), RenderShared::MaxPeriod);
}

double SolarTrajectoryObject::TrajectorySize(double jd) const {
    return std::min(ReferenceObject(jd).OrbitSize(jd), RenderShared::MaxSize);
}

double SolarTrajectoryObject::TrajectoryObjectSize(double) const {
    return solar_.SurfaceRadiusAtMaximalZoom();
}

ITrajectoryObject::NearFar SolarTrajectoryObject::TrajectoryLocalNearFar(const Vector3D&, double,
                                                                         const IViewer& viewer) const {
    return solar_.GetLocalNearFar(viewer);
}

}  // namespace Tovu::Sky
