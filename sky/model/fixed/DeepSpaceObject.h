#pragma once

#include <optional>

#include "common/foundation/device/PixelScale.h"
#include "sky/catalog/records/Records.h"
#include "sky/model/fixed/StaticObject.h"

namespace Tovu::Sky {

// A galaxy, a nebula or a cluster.
class DeepSpaceObject : public StaticObject {
public:
    // By which it is named and drawn.
    enum class GlobalType { Galaxy = 0, Cluster = 1, Nebula = 2, Other = 3 };

    DeepSpaceObject() = default;
    explicit DeepSpaceObject(const Data::DeepSpace& record);

    Sky::DeepSpaceType DeepSpaceType = DeepSpaceType::Galaxy;
    std::optional<int> ConstellationId;
    std::optional<double> MajorSize;  // arcminutes
    std::optional<double> MinorSize;
    std::optional<double> OrientationAngle;  // of the major axis, from north to east
    DeepSpaceCatalogCollection Catalogs;
    // Below this it is drawn as a point.
    float MinPixelSize = 20 * PixelScale(1);

    SkyObjectType type() const override { return SkyObjectType::DeepSpace; }
    using StaticObject::TargetFov;
    double TargetFov() const override { return 2 * AngularDiameter(); }

    // The mean of both sides, degrees; an arcminute when nobody knows.
    float AngularDiameter() const;
    GlobalType GlobalObjectType() const { return GlobalTypeOf(DeepSpaceType); }
    static GlobalType GlobalTypeOf(Sky::DeepSpaceType type);
};

}  // namespace Tovu::Sky
