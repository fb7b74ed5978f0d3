#include "sky/render/deepsky/DSOInfoProvider.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

using InfoType = Objects::DSOMainInfo::InfoType;
using MathLib::QuaternionD;
using MathLib::Vector3D;

namespace {

// How high a disc is for its width.
constexpr double kThickness = 0.2;

// The pole of a galaxy's model is its y axis, its longest one x. To an eye that looks along z, with north up and west
// to the right.
QuaternionD TurnOfGalaxy(const Data::DeepSpace& galaxy, bool isDisc) {
    const double a = std::max(galaxy.MajorSize.value_or(1), 1e-3);
    const double flatness = std::clamp(galaxy.MinorSize.value_or(a) / a, kThickness, 1.0);
    const double facing = std::sqrt((flatness * flatness - kThickness * kThickness) / (1 - kThickness * kThickness));
    const double tilt = isDisc ? std::acos(std::min(facing, 1.0)) : std::numbers::pi / 2;
    const double fromNorth = galaxy.OrientationAngle.value_or(0) * MathLib::MathEx::Deg2Rad;
    // At first its pole is up and its long side lies across.
    return QuaternionD::ZRotation(fromNorth + std::numbers::pi / 2) *
           QuaternionD::XRotation(tilt - std::numbers::pi / 2);
}

}  // namespace

std::optional<Objects::DSOMainInfo> DSOInfoProvider::TransformInfo(int id) const {
    const auto record = records_->Get<Data::DeepSpace>(id);
    if (!record) return {};
    Objects::DSOMainInfo info;
    info.Id = id;
    const Vector3D direction = SkyUtils::RaDecToWorld(record->Ra, record->Dec);
    QuaternionD turn = QuaternionD::LookRotation(direction, SkyUtils::RaDecToWorld(0, 90));
    if (const auto galaxy = GalaxyInfo(id)) {
        info.Type = InfoType::Galaxy;
        turn = turn * TurnOfGalaxy(*record, !galaxy->TypeName.starts_with("E"));
    } else if (GlobularInfo(id)) {
        info.Type = InfoType::Globular;
    } else if (NebulaInfo(id)) {
        info.Type = InfoType::Tomography;
    }
    // The record has the way back.
    const auto [axis, angle] = turn.Inverse().GetAxisAngle();
    info.Axis = Engine::Vector3(axis);
    info.Angle = static_cast<float>(angle * MathLib::MathEx::Rad2Deg);
    return info;
}

}  // namespace Tovu::Sky
