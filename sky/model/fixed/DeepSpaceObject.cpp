/*
 * Fills an object from its catalogue record and derives from it an angular size and a broad class.
 * Gaps in the record are settled here, so that callers get a usable number in either case.
 */
#include "sky/model/fixed/DeepSpaceObject.h"

#include <algorithm>
#include <limits>

namespace Tovu::Sky {

DeepSpaceObject::DeepSpaceObject(const Data::DeepSpace& record)
    : StaticObject(record, record.Distance),
      DeepSpaceType(record.DeepSpaceType),
      ConstellationId(record.ConstellationId),
      MajorSize(record.MajorSize),
      MinorSize(record.MinorSize),
      OrientationAngle(record.OrientationAngle),
      Catalogs(record.Catalogs) {
    // Infinity compares as fainter than any real magnitude, so the marker value is not taken for a
    // measured one.
    if (record.Magnitude >= Data::DeepSpace::UnknownMagnitude) SetMagnitude(std::numeric_limits<float>::infinity());
}

float DeepSpaceObject::AngularDiameter() const {
    constexpr double unknown = 1;  // arcminutes
    const double a = std::max(MajorSize.value_or(0), 0.0), b = std::max(MinorSize.value_or(0), 0.0);
    // With one side known, the sum is just that side. Sides of 10 and 6 give 8 arcminutes, 10
    // alone gives 10, and none gives 0, which the next line replaces.
    const double mean = a > 0 && b > 0 ? (a + b) / 2 : a + b;
    return static_cast<float>((mean > 0 ? mean : unknown) / 60);
}

DeepSpaceObject::GlobalType DeepSpaceObject::GlobalTypeOf(Sky::DeepSpaceType type) {
    switch (type) {
        using enum Sky::DeepSpaceType;
        case Galaxy:
        case ActiveGalaxy:
        case RadioGalaxy:
        case InteractingGalaxy:
        case PartOfGalaxy:
            return GlobalType::Galaxy;
        case StarCluster:
        case OpenStarCluster:
        case GlobularStarCluster:
            return GlobalType::Cluster;
        case Nebula:
        case PlanetaryNebula:
        case DarkNebula:
        case ReflectionNebula:
        case BipolarNebula:
        case EmissionNebula:
        case PossiblePlanetaryNebula:
        case ProtoplanetaryNebula:
            return GlobalType::Nebula;
        // A type added to the enumeration lands here until it gets a case above.
        default:
            return GlobalType::Other;
    }
}

}  // namespace Tovu::Sky
