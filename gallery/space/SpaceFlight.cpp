#include "gallery/space/SpaceFlight.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

constexpr double kSeconds = 6;         // of a flight
constexpr double kWidth = 0.88;        // of the screen, for a body that one visits
constexpr double kSaturnsRing = 2.35;  // its reach in radii
constexpr int kSaturn = 6;
constexpr double kNearest = 1.05;

// A smooth step between two moments.
double Step(double t, double from, double to) {
    const double x = std::clamp((t - from) / (to - from), 0.0, 1.0);
    return x * x * x * (x * (6 * x - 15) + 10);
}

Vector3D Between(const Vector3D& from, const Vector3D& to, double part) {
    const QuaternionD turn = QuaternionD::FromToRotation(from.Normalized(), to.Normalized());
    return QuaternionD::Slerp({}, turn, part) * from.Normalized();
}

}  // namespace

double SpaceFlight::Reach(const SolarObject& body) {
    return body.type() == SkyObjectType::Planet && body.id == kSaturn ? kSaturnsRing : 1;
}

SpaceFlight::Stay SpaceFlight::Beside(const SolarObject& body) const {
    const auto& screen = Engine::Global<Engine::Screen>();
    const double shorter = std::min(1.0, static_cast<double>(screen.Width()) / screen.Height());
    Stay stay{&body};
    stay.radii = Reach(body) * std::hypot(1, 1 / (kWidth * shorter * viewer_.Tan()));
    return stay;
}

void SpaceFlight::Look(const SolarObject& body, const SolarObject* from) {
    stay_ = Beside(body);
    stay_.from = from;
    left_ = 0;
}

void SpaceFlight::FlyTo(const SolarObject& body) {
    if (!stay_.body || stay_.body == &body) return Look(body);
    start_ = stay_;
    stay_ = Beside(body);
    left_ = 1;
}

void SpaceFlight::SetSide(double azimuth, double altitude) {
    stay_.from = nullptr;
    stay_.azimuth = azimuth;
    stay_.altitude = std::clamp(altitude, -89.0, 89.0);
}

void SpaceFlight::Turn(double azimuth, double altitude) {
    SetSide(stay_.azimuth + azimuth, stay_.altitude + altitude);
}

void SpaceFlight::SetDistance(double radii) {
    stay_.radii = std::clamp(radii, kNearest, 1e7);
}

void SpaceFlight::SetLens(double degrees) {
    const double before = viewer_.Tan();
    viewer_.fieldOfView = static_cast<float>(std::clamp(degrees, 0.001, 120.0));
    SetDistance(stay_.radii * before / viewer_.Tan());
}

Vector3D SpaceFlight::Offset(const Stay& stay, double jd) const {
    const Vector3D center = Center(stay, jd);
    const double distance = stay.radii * stay.body->Radius();
    if (stay.from) return (stay.from->GetPosition(jd, viewer_.navigator) - center).Normalized() * distance;
    const double noon = center.SqrMagnitude() > 0 ? std::atan2(-center.x, -center.z) : 0;
    return QuaternionD::YRotation(noon + stay.azimuth * MathLib::MathEx::Deg2Rad) *
           QuaternionD::XRotation(-stay.altitude * MathLib::MathEx::Deg2Rad) * Vector3D::forward * distance;
}

// Away from the one body, ever faster, and in the same way towards the other. It goes around both.
Vector3D SpaceFlight::OnTheWay(double jd, double done) const {
    const Vector3D from = Center(start_, jd);
    const Vector3D to = Center(stay_, jd);
    const double half = Vector3D::Distance(from, to) / 2;
    const auto leave = [&](const Stay& stay, const Vector3D& ahead, double t) {
        const Vector3D offset = Offset(stay, jd);
        const double nearest = offset.Magnitude();
        return Between(offset, ahead, Step(t, 0, 0.8)) * (nearest * std::pow(half / nearest, t));
    };
    if (done < 0.5) return from + leave(start_, to - from, 2 * done);
    return to + leave(stay_, from - to, 2 - 2 * done);
}

void SpaceFlight::Update(double jd, float seconds) {
    if (!stay_.body) return;
    left_ = std::max(left_ - seconds / kSeconds, 0.0);
    const Vector3D center = Center(stay_, jd);
    if (left_ == 0) {
        const Vector3D offset = Offset(stay_, jd);
        viewer_.place = center + offset;
        viewer_.turn = QuaternionD::LookRotation(-offset.Normalized());
    } else {
        const double done = Step(1 - left_, -0.3, 1.3);
        const double edge = Step(0, -0.3, 1.3);
        const double part = (done - edge) / (1 - 2 * edge);
        viewer_.place = OnTheWay(jd, part);
        const Vector3D back = Center(start_, jd) - viewer_.place;
        viewer_.turn = QuaternionD::LookRotation(Between(back, center - viewer_.place, Step(part, 0.02, 0.2)));
    }
    viewer_.tracked = stay_.body;
}

}  // namespace Tovu::Sky
