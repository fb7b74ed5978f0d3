#include "mathlib/QuaternionD.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "mathlib/MathEx.h"

namespace Tovu::MathLib {

QuaternionD QuaternionD::AngleAxis(double angle, const Vector3D& axis) {
    const double length = axis.Magnitude();
    if (!(length > 0)) return identity;
    const Vector3D v = axis * (std::sin(angle / 2) / length);
    return {v.x, v.y, v.z, std::cos(angle / 2)};
}

QuaternionD QuaternionD::XRotation(double radians) {
    return {std::sin(radians / 2), 0, 0, std::cos(radians / 2)};
}

QuaternionD QuaternionD::YRotation(double radians) {
    return {0, std::sin(radians / 2), 0, std::cos(radians / 2)};
}

QuaternionD QuaternionD::ZRotation(double radians) {
    return {0, 0, std::sin(radians / 2), std::cos(radians / 2)};
}

QuaternionD QuaternionD::EulerRad(double pitch, double yaw, double roll) {
    return (YRotation(yaw) * XRotation(pitch) * ZRotation(roll)).Normalized();
}

QuaternionD QuaternionD::EulerDeg(double pitch, double yaw, double roll) {
    return EulerRad(pitch * MathEx::Deg2Rad, yaw * MathEx::Deg2Rad, roll * MathEx::Deg2Rad);
}

QuaternionD QuaternionD::LookRotation(const Vector3D& forward, const Vector3D& up) {
    // The images of the three axes; from them the rotation, by way of its largest component.
    const Vector3D x = Vector3D::Cross(up, forward).Normalized();
    const Vector3D y = Vector3D::Cross(forward, x);
    const Vector3D& z = forward;
    const double trace = x.x + y.y + z.z;
    if (trace > 0) {
        const double r = std::sqrt(trace + 1);
        const double k = 0.5 / r;
        return {(y.z - z.y) * k, (z.x - x.z) * k, (x.y - y.x) * k, r / 2};
    }
    if (x.x >= y.y && x.x >= z.z) {
        const double r = std::sqrt(1 + x.x - y.y - z.z);
        const double k = 0.5 / r;
        return {r / 2, (x.y + y.x) * k, (x.z + z.x) * k, (y.z - z.y) * k};
    }
    if (y.y > z.z) {
        const double r = std::sqrt(1 + y.y - x.x - z.z);
        const double k = 0.5 / r;
        return {(y.x + x.y) * k, r / 2, (z.y + y.z) * k, (z.x - x.z) * k};
    }
    const double r = std::sqrt(1 + z.z - x.x - y.y);
    const double k = 0.5 / r;
    return {(z.x + x.z) * k, (z.y + y.z) * k, r / 2, (x.y - y.x) * k};
}

QuaternionD QuaternionD::FromToRotation(const Vector3D& from, const Vector3D& to) {
    const Vector3D axis = Vector3D::Cross(from, to);
    const QuaternionD q{axis.x, axis.y, axis.z, Vector3D::Dot(from, to) + 1};
    return Dot(q, q) > 0 ? q.Normalized() : identity;
}

QuaternionD QuaternionD::Normalized() const {
    const double length = std::sqrt(Dot(*this, *this));
    return {x / length, y / length, z / length, w / length};
}

double QuaternionD::Angle(const QuaternionD& a, const QuaternionD& b) {
    return MathEx::ToPi(2 * std::acos(std::min(std::abs(Dot(a, b)), 1.0)));
}

QuaternionD::AxisAngle QuaternionD::GetAxisAngle() const {
    const Vector3D v{x, y, z};
    const double length = v.Magnitude();
    if (!(length > 0)) return {Vector3D::forward, 0};
    const double angle = -1 < w && w < 1 ? 2 * std::acos(w) : 0;
    return {v / length, MathEx::ToPi(angle)};
}

QuaternionD::AxisAngle QuaternionD::GetAxisAngleAbs() const {
    const AxisAngle turn = GetAxisAngle();
    return turn.angle < 0 ? AxisAngle{-turn.axis, -turn.angle} : turn;
}

QuaternionD QuaternionD::Slerp(const QuaternionD& from, QuaternionD to, double t) {
    double cosine = Dot(from, to);
    if (cosine < 0) {
        to = to * -1;
        cosine = -cosine;
    }
    if (1 - cosine <= 1e-6) return from * (1 - t) + to * t;
    const double angle = std::acos(cosine);
    return from * (std::sin((1 - t) * angle) / std::sin(angle)) + to * (std::sin(t * angle) / std::sin(angle));
}

QuaternionD QuaternionD::SlerpAbs(const QuaternionD& from, const QuaternionD& to, double t) {
    const AxisAngle turn = (Inverse(from) * to).GetAxisAngleAbs();
    return from * AngleAxis(turn.angle * t, turn.axis);
}

Vector3D QuaternionD::EulerAngles() const {
    const Engine::EulerAnglesOf<double> angles(x, y, z, w);
    return {angles.x, angles.y, angles.z};
}

QuaternionD QuaternionD::SetUp(const QuaternionD& q, const Vector3D& up) {
    return LookRotation(q * Vector3D::forward, up);
}

QuaternionD QuaternionD::SetVertical(const QuaternionD& q, const Vector3D& up) {
    const Vector3D ownUp = q * Vector3D::up;
    const Vector3D forward = q * Vector3D::forward;
    const Vector3D wanted = (up - forward * Vector3D::Dot(up, forward)).Normalized();
    return FromToRotation(Vector3D::Dot(ownUp, wanted) > 0 ? ownUp : -ownUp, wanted) * q;
}

std::string QuaternionD::ToString(int decimals) const {
    return fmt::format("({:.{}f}, {:.{}f}, {:.{}f}, {:.{}f})", x, decimals, y, decimals, z, decimals, w, decimals);
}

}  // namespace Tovu::MathLib
