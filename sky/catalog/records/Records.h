#pragma once

#include <optional>
#include <string>

#include "sky/catalog/records/OrbitalElements.h"
#include "sky/catalog/records/SkyObjectType.h"

// What the catalogue says about the bodies of the solar system, one plain record for each. Lengths are kilometres.
namespace Tovu::Sky {

// Where the 3D model or the texture of a small body comes from.
enum class SourceType {
    Local = 0,
    Server = 1,
};

namespace Data {

struct SkyObject {
    int Id = 0;
    std::string Name;
    std::string L10nTag;  // the key of the name in the languages of the interface
};

// The Sun, a planet or a moon.
struct Planet : SkyObject {
    static constexpr SkyObjectType Type = SkyObjectType::Planet;

    std::optional<int> ParentId;
    double Radius = 0;
    double Albedo = 0;
    bool Selectable = false;
    bool HasMissions = false;
    std::optional<bool> HasModel;
};

struct EllipticalObject : SkyObject, HasOrbitalElements {
    std::optional<double> Radius;
    std::optional<double> Albedo;
    std::optional<SourceType> ModelType;
    std::optional<SourceType> TextureType;
};

struct Asteroid : EllipticalObject {
    static constexpr SkyObjectType Type = SkyObjectType::Asteroid;
};

struct Dwarf : EllipticalObject {
    static constexpr SkyObjectType Type = SkyObjectType::Dwarf;
};

}  // namespace Data
}  // namespace Tovu::Sky
