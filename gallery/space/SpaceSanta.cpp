/*
 * Shows the sleigh near the Earth on one night and carries the viewer along on request. Move does
 * the work of each frame: it switches the sleigh on or off, sets its course about the Earth and,
 * while someone rides along, lets Follow overwrite the viewer's place and turn. The stored lens_
 * is also the sign of riding along, so Join and Leave only have to set and clear it. OnCreate has
 * to come first, since Join and Move use the sleigh that it builds.
 */
#include "gallery/space/SpaceSanta.h"

#include <cmath>
#include <utility>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/render/travellers/SantaTemplate.h"

namespace Tovu::Sky {

using Engine::Global;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

namespace {

// What of a direction is at right angles to another one.
Vector3D Across(const Vector3D& direction, const Vector3D& other) {
    // Other must have length 1, or the product would not take away exactly the part along it.
    return (direction - other * Vector3D::Dot(direction, other)).Normalized();
}

}  // namespace

void SpaceSanta::OnCreate() {
    ServiceInitializer::RegisterInstance<ISantaObjects>(this);
    host_.GetSelectedObject = [this] { return lens_ ? &santa_ : nullptr; };
    host_.GetColorByKey = [](std::string_view key, std::string_view) {
        return key == "SantaColor" ? Engine::Color{1, 0.9f, 0.74f} : Engine::Color();
    };
    sleigh_ = &Object().Instantiate(BuildSanta, "Santa");
}

void SpaceSanta::OnDestroy() {
    ServiceInitializer::UnregisterInstance(this);
}

bool SpaceSanta::IsHisNight(double jd) {
    // Julian days begin at noon, so rounding down keeps one whole night together: 2460669.3 is the
    // evening of 24 December 2024, and its night counts until 2460670.0, noon on the 25th.
    const Astronomy::AstroDate noonBefore(std::floor(jd), {});
    return noonBefore.month == 12 && noonBefore.day == 24;
}

void SpaceSanta::Join() {
    if (!sleigh_->IsActive()) return;
    // Restores the lens of an earlier ride first; joining twice would otherwise store 60 as the
    // viewer's own field of view.
    Leave();
    flight_.Look(earth_);
    lens_ = viewer_.fieldOfView;
    viewer_.fieldOfView = 60;
}

void SpaceSanta::Leave() {
    if (lens_) viewer_.fieldOfView = *lens_;
    lens_.reset();
}

void SpaceSanta::Move(double jd) {
    constexpr double kInSight = 1000;  // from farther away there is nothing of him to be seen
    const double distance = Vector3D::Distance(earth_.GetPosition(jd, viewer_.navigator), viewer_.place);
    sleigh_->SetActive(IsHisNight(jd) && distance < kInSight);
    if (!sleigh_->IsActive()) return Leave();
    // He comes highest over the evening side of the night.
    const Vector3D earth = earth_.GetPosition(jd, viewer_.navigator);
    // The Sun is at the origin, so the Earth's own direction points to its midnight side; the turn
    // leads from there.
    const Vector3D evening = QuaternionD::AngleAxis(40 * Deg2Rad, Vector3D::up) * earth.Normalized();
    const Vector3D east = Vector3D::Cross(evening, Vector3D::up).Normalized();
    santa_.Update(earth, QuaternionD::LookRotation(east, evening), viewer_);
    // Both places count from the Earth, so its own way around the Sun does not enter into the
    // direction of flight.
    const Vector3D before = std::exchange(place_, santa_.GetPosition(jd, viewer_.navigator) - earth);
    if (lens_) Follow((place_ - before).Normalized());
    Object().SetPosition(viewer_.AstroToScene(earth, true, false));
}

// Beyond him and to the side: so both he and the Earth are in view, wherever he flies.
void SpaceSanta::Follow(const Vector3D& ahead) {
    constexpr double kDistance = 4.2;
    const Vector3D fromEarth = place_.Normalized();
    const Vector3D up = Across(fromEarth, ahead);
    // Up, ahead and their cross product are at right angles to each other, so the offset keeps its
    // shape whatever the course.
    const Vector3D beside = up * 0.8 + Vector3D::Cross(up, ahead) * 0.6 + ahead * 0.35;
    const Vector3D toViewer = (fromEarth * 0.74 + Across(beside, fromEarth) * 0.67) * kDistance;
    viewer_.place = santa_.GetPosition(0, Vector3D::zero) + toViewer;
    const Vector3D toEarth = -(place_ + toViewer).Normalized();
    // Looks between the sleigh and the Earth, with more weight on the sleigh.
    viewer_.turn = QuaternionD::LookRotation((toEarth * 0.36 - toViewer.Normalized() * 0.64).Normalized(), fromEarth);
}

}  // namespace Tovu::Sky
