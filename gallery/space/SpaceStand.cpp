/*
 * Works out how to look at a body: which way is up, from where angles about it count, how high to
 * stand and, for comets, how far away. The constructor picks the axes by the kind of body, and
 * Frame makes a rotation of them.
 */
#include "gallery/space/SpaceStand.h"

#include <algorithm>
#include <cmath>

#include "mathlib/MathEx.h"
#include "sky/model/bodies/CometSolarObject.h"

namespace Tovu::Sky {
namespace {

// The body that a spacecraft is at; null for all others.
const SolarObject* BodyBelow(const SolarObject& body, double jd) {
    return SpaceStand::IsCraft(body) ? body.Parent(jd) : nullptr;
}

}  // namespace

SpaceStand::SpaceStand(const SolarObject& body, double jd) {
    const Vector3D fromSun = body.GetPosition(jd, Vector3D::zero);
    noon = -fromSun;
    if (body.type() == SkyObjectType::Comet) {
        // Up points away from the Sun here, so noon cannot point towards it: Frame would have
        // nothing left across. The normal of the orbit takes its place, from the motion within
        // 0.01 days.
        up = fromSun.Normalized();
        noon = Vector3D::Cross(fromSun, fromSun - body.GetPosition(jd - 0.01, Vector3D::zero));
    }
    if (const SolarObject* below = BodyBelow(body, jd)) {
        up = (fromSun - below->GetPosition(jd, Vector3D::zero)).Normalized();
    }
}

MathLib::QuaternionD SpaceStand::Frame() const {
    // Only the part of noon at right angles to up counts; if there is none, the frame stays
    // unturned.
    const Vector3D across = noon - up * Vector3D::Dot(noon, up);
    return across.SqrMagnitude() > 0 ? MathLib::QuaternionD::LookRotation(across.Normalized(), up)
                                     : MathLib::QuaternionD();
}

bool SpaceStand::IsCraft(const SolarObject& body) {
    using enum SkyObjectType;
    return body.type() == Mission || body.type() == Satellite || body.type() == UFO;
}

bool SpaceStand::IsOnGround(const SolarObject& body, double jd) {
    const SolarOrbit* orbit = body.OrbitByJd(jd);
    return orbit && orbit->orbitType == SolarOrbit::OrbitType::Stationary;
}

double SpaceStand::AltitudeOver(const SolarObject& body, double jd) {
    if (IsOnGround(body, jd)) return 5;
    const SolarObject* below = BodyBelow(body, jd);
    if (!below) return 12;
    // The edge of that body lies behind it.
    const double part = std::min(below->Radius() / body.LocalPosition(jd).Magnitude(), 1.0);
    return std::min(std::acos(part) * MathLib::MathEx::Rad2Deg - 1, 30.0);
}

// A comet is as large as its coma, which fills a tenth of the view.
std::optional<double> SpaceStand::DistanceOf(const SolarObject& body, double jd, const SpaceViewer& viewer) {
    const auto* comet = dynamic_cast<const CometSolarObject*>(&body);
    if (!comet || !comet->MayTailBeVisible(jd)) return std::nullopt;
    const double fromSun = comet->GetPosition(jd, Vector3D::zero).Magnitude();
    const auto coma = comet->GetComaParameters(jd, viewer.navigator, fromSun);
    return coma.diameter / coma.scale / (0.1 * viewer.Tan());
}

}  // namespace Tovu::Sky
