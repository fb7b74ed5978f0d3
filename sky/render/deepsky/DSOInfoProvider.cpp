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

// Open clusters with many hundreds of stars, by their numbers in the New General Catalogue.
constexpr int kRichClusters[] = {188, 2099, 2168, 2360, 2437, 2477, 2506, 2682, 3532, 6494, 6705, 6939, 7654, 7789};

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

std::optional<Objects::DSOGlobularInfo> DSOInfoProvider::GlobularInfo(int id) const {
    constexpr double kNear = 45;  // arcminutes: the stars of so large a cluster are bright, and in the catalogue
    constexpr int kOpen = 13, kRich = 14;
    const auto record = records_->Get<Data::DeepSpace>(id);
    const bool isOpen = record && record->DeepSpaceType == DeepSpaceType::OpenStarCluster;
    if (!isOpen) return Get<Objects::DSOGlobularInfo>(id);
    const bool isRich = std::ranges::find(kRichClusters, record->Catalogs.NGC.value_or(0)) != std::end(kRichClusters);
    if (!isRich && record->MajorSize.value_or(0) > kNear) return {};
    return Objects::DSOGlobularInfo{id, 0, isRich ? kRich : kOpen};
}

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
        turn = turn * QuaternionD::EulerDeg(37.0 * id, 101.0 * id, 0);  // no two look the same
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
