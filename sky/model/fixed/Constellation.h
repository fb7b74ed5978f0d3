#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "sky/catalog/records/Records.h"
#include "sky/model/fixed/StaticObject.h"

namespace Tovu::Sky {

// A figure of stars: a constellation or an asterism. It may have a picture, with a centre and a size of its own.
class Constellation : public StaticObject {
public:
    // How far away figures are drawn in the scene.
    static constexpr float MagicDistance = 40;

    Constellation() = default;
    explicit Constellation(const Data::Constellation& record);

    std::string LatinName;
    int NumberOfStars = 0;
    ConstellationType Type = ConstellationType::Regular;
    std::vector<int> StarIds;
    std::vector<std::pair<int, int>> StarPairs;  // the lines between them
    std::string Model;
    float Scale = 0;
    float ImageRa = 0;   // hours
    float ImageDec = 0;  // degrees
    float Angle = 0;     // by which the picture is turned, degrees
    // As it is drawn at the moment.
    float Brightness = 0;

    SkyObjectType type() const override { return SkyObjectType::Constellation; }
    // It has no way of its own through the sky.
    std::shared_ptr<ITrajectoryObject> CreateRelativeTrajectoryObject(
        std::shared_ptr<const INavigator>) const override {
        return nullptr;
    }

    Vector3D ImageDirection() const;
    double RadiusInScene() const;
    // The field of view that the figure fills.
    using StaticObject::TargetFov;
    double TargetFov() const override;
    // From 0 to 1: a figure fades while the view goes into it.
    float ScaleBrightness(double currentUniversalFov) const;
};

}  // namespace Tovu::Sky
